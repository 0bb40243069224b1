import { MoveType } from '../../src/core/enums';
import { Observer } from '../../src/core/Observer';
import { SceneMonsterPro, ScenePlayerPro } from '../../src/figures/records';
import type { Cell } from '../../src/grid/AStar';
import { ZelAstar } from '../../src/grid/ZelAstar';
import { ZelMapUtil } from '../../src/grid/ZelMapUtil';
import { MapManager } from '../../src/play/MapManager';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { SceneObjEvent } from '../../src/world/events';

const CLOTHES = [1001, 1002, 1003, 1004, 1005, 1006];
const SWORDS = [310011, 310012, 310013, 310014, 310015];
const SHIELDS = [320001, 320002];
const HATS = [4001, 4002];
const MONSTERS = [2001, 2002, 2003, 2004, 2005, 2006];
const FIRST_ID = 900_000;

const pick = <T>(list: readonly T[], index: number) => list[index % list.length];

/** Free cells that the camera sees, as evenly spread as the count wants. */
export function placesInView(count: number): Cell[] {
  const { x, y, width, height } = MapManager.ins().getCurLogicRect();
  const free: Cell[] = [];
  for (let row = y + 2; row < y + height - 2; row++)
    for (let column = x + 2; column < x + width - 2; column++)
      if (!ZelAstar.isBlock({ x: column, y: row })) free.push({ x: column, y: row });
  return Array.from({ length: count }, (_, i) => free[Math.floor((i * free.length) / count)]);
}

/** Half players in four layers, half monsters, each with a name of its own. */
export function records(places: readonly Cell[], from = 0): (ScenePlayerPro | SceneMonsterPro)[] {
  return places.map(({ x, y }, i) => {
    const n = from + i;
    const common = { id: FIRST_ID + n, x, y, dir: n % 8, hp: 400 + n, maxhp: 1000, movespeed: 600 };
    if (n % 2) {
      const look = pick(MONSTERS, n >> 1);
      return Object.assign(new SceneMonsterPro(), common, { name: `野兽${n}`, entry: look, clothtid: look });
    }
    return Object.assign(new ScenePlayerPro(), common, {
      name: `侠客${n}`,
      faction: `行会${n % 20}`,
      clothtid: pick(CLOTHES, n >> 1),
      swordid: pick(SWORDS, n >> 1),
      shieldid: pick(SHIELDS, n >> 1),
      hatid: pick(HATS, n >> 2),
      level: 40,
    });
  });
}

/** One step to a free cell, as the server tells of it; figures stay near where they began. */
export function step(id: number, home: Readonly<Cell>, turn: number): void {
  const avatar = BaseSceneManager.assets.getAvatarCanMove(id);
  if (!avatar) return;
  for (let i = 0; i < 8; i++) {
    const to = ZelMapUtil.getPos(home, (turn + i) % 8, turn % 2);
    if (ZelAstar.isBlock(to)) continue;
    Observer.ins().notify(SceneObjEvent.SECENE_MOVE_OTHER, [id, to.x, to.y, MoveType.Walk]);
    return;
  }
}
