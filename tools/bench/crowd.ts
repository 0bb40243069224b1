import { MoveType } from '../../src/core/enums';
import { Observer } from '../../src/core/Observer';
import { SceneMonsterPro, ScenePlayerPro } from '../../src/figures/records';
import type { Cell } from '../../src/grid/AStar';
import { ZelAstar } from '../../src/grid/ZelAstar';
import { ZelMapUtil } from '../../src/grid/ZelMapUtil';
import { MapManager } from '../../src/play/MapManager';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { SceneObjEvent } from '../../src/world/events';

// Ids of sprite sheets.
const CLOTHES = [1001, 1002, 1003, 1004, 1005, 1006];
const SWORDS = [310011, 310012, 310013, 310014, 310015];
const SHIELDS = [320001, 320002];
const HATS = [4001, 4002];
const MONSTERS = [2001, 2002, 2003, 2004, 2005, 2006];

/** Ids of the figures begin here, above those of the practice server. */
const FIRST_ID = 900_000;
const DIRECTIONS = 8;

/** Takes an entry of a list. After the last entry, it begins again with the first. */
const pick = <T>(list: readonly T[], index: number) => list[index % list.length];

/** Finds free cells on the screen, spread evenly. */
export function findPlacesInView(count: number): Cell[] {
  const { x, y, width, height } = MapManager.ins().getCurLogicRect();
  const free: Cell[] = [];
  for (let row = y + 2; row < y + height - 2; row++) {
    for (let column = x + 2; column < x + width - 2; column++) {
      if (!ZelAstar.isBlock({ x: column, y: row })) free.push({ x: column, y: row });
    }
  }
  return Array.from({ length: count }, (_, i) => free[Math.floor((i * free.length) / count)]);
}

/**
 * Makes the records with which the server announces figures: by turns a player, drawn with clothes, sword, shield and
 * hat, and a monster. `firstNumber` is the number of the first figure; names and ids depend on it.
 */
export function makeRecords(places: readonly Cell[], firstNumber = 0): (ScenePlayerPro | SceneMonsterPro)[] {
  return places.map(({ x, y }, i) => {
    const number = firstNumber + i;
    const common = {
      id: FIRST_ID + number,
      x,
      y,
      dir: number % DIRECTIONS,
      hp: 400 + number,
      maxhp: 1000,
      movespeed: 600,
    };
    const isMonster = number % 2 === 1;
    return isMonster ? makeMonster(number, common) : makePlayer(number, common);
  });
}

function makeMonster(number: number, common: object): SceneMonsterPro {
  const sheet = pick(MONSTERS, number >> 1);
  return Object.assign(new SceneMonsterPro(), common, {
    name: `野兽${number}`,
    entry: sheet,
    clothtid: sheet,
  });
}

function makePlayer(number: number, common: object): ScenePlayerPro {
  return Object.assign(new ScenePlayerPro(), common, {
    name: `侠客${number}`,
    faction: `行会${number % 20}`,
    clothtid: pick(CLOTHES, number >> 1),
    swordid: pick(SWORDS, number >> 1),
    shieldid: pick(SHIELDS, number >> 1),
    hatid: pick(HATS, number >> 2),
    level: 40,
  });
}

/**
 * Moves a figure one cell, as if the server had announced the step. The target is `home` or a free cell beside it, so that
 * figures stay in view. `turn` counts the steps and decides on the direction.
 */
export function walkNearHome(id: number, home: Readonly<Cell>, turn: number): void {
  const avatar = BaseSceneManager.assets.getAvatarCanMove(id);
  if (!avatar) return;
  const distance = turn % 2;
  for (let i = 0; i < DIRECTIONS; i++) {
    const target = ZelMapUtil.getPos(home, (turn + i) % DIRECTIONS, distance);
    if (ZelAstar.isBlock(target)) continue;
    Observer.ins().notify(SceneObjEvent.SECENE_MOVE_OTHER, [id, target.x, target.y, MoveType.Walk]);
    return;
  }
}
