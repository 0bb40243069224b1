import { ConfigData, type Table } from '../core/ConfigData';
import { GConst } from '../core/GConst';
import { AnimaType } from '../core/kinds';
import { firstBy } from '../core/lookups';
import { DisplayNode, Stage } from '../engine';
import { around } from '../figures/around';
import { Monster } from '../figures/avatar/Monster';
import { SceneAvatar } from '../figures/avatar/SceneAvatar';
import { SceneFightAvatar } from '../figures/avatar/SceneFightAvatar';
import type { SceneHero } from '../figures/avatar/SceneHero';
import type { ScenePlayer } from '../figures/avatar/ScenePlayer';
import type { DropItem } from '../figures/drops/DropItem';
import type { SceneCollect } from '../figures/movies/SceneCollect';
import { SceneCreaturePro, type SceneMonsterPro, SSceneHeroVO } from '../figures/records';
import type { SceneUnit } from '../figures/SceneUnit';
import type { Cell } from '../grid/AStar';
import { ZelAstar } from '../grid/ZelAstar';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { WorldBossModel } from '../model/boss/WorldBossModel';
import { Arrivals } from './Arrivals';
import { BaseSceneManager } from './BaseSceneManager';
import { lead } from './lead';

const {
  Player,
  Monster: MonsterKind,
  Effect,
  Pet,
  Port,
  NPC,
  ITEM,
  IMG,
  Collection,
  SceneHero: Hero,
} = AnimaType;
export const FIGHTERS: readonly AnimaType[] = [Player, MonsterKind];
const SKILLED = [...FIGHTERS, Hero];
const MOVERS = [...FIGHTERS, Pet, Hero];
export const AVATARS = [...MOVERS, NPC];
const ANIMATED = [...AVATARS, Port, Effect, Collection];
const ALL = [...ANIMATED, ITEM, IMG];
const UNDER_POINTER = [NPC, Collection, MonsterKind, Player, Port, ITEM];

/** A fighter near the own player, for cycling through them. */
interface Near {
  /** 1 for a monster. */
  s: 0 | 1;
  id: number;
  d: number;
}

const isDead = (object: SceneUnit) => object instanceof SceneAvatar && object.isDead();
const isSummoned = (object: SceneUnit) => object instanceof Monster && (object.info?.ownerId ?? 0) > 0;
const isMine = (object: SceneUnit) => object instanceof Monster && object.info?.isMine === true;
export const cellKey = (x: number, y: number) => `${x}_${y}`;

declare module '../core/ConfigData' {
  interface ConfigTables {
    /** Monsters of the trials for a second job; those of type 1 aren't attacked by themselves. */
    MergeDummy: Table<{ mapId: number; monsterId: number; type: number }>;
  }
}

const DUMMY = 1;
const isMergeDummy = (entry: number) =>
  firstBy(ConfigData.ins().MergeDummy, { mapId: GConst.curSceneId, monsterId: entry, type: DUMMY }) !==
  undefined;

/** Finds those on the map: by kind and id, under the pointer, and the nearest of them. */
export class SceneTables extends DisplayNode {
  /** Keys that are whole numbers are walked in rising order: the lower id wins a tie. */
  protected tables: Partial<Record<AnimaType, Record<number, SceneUnit>>> = {};
  protected readonly drops = new Map<string, DropItem>();
  /** Those whom the server has told of, but who aren't built yet. */
  readonly arrivals = new Arrivals();

  getObj(id: number, kind: AnimaType): SceneUnit | undefined {
    if (!id) return undefined;
    this.arrivals.call(id, kind);
    return this.tables[kind]?.[id];
  }

  getPlayer(id: number): ScenePlayer | undefined {
    return this.getObj(id, Player) as ScenePlayer | undefined;
  }

  getMonster(id: number): Monster | undefined {
    return this.getObj(id, MonsterKind) as Monster | undefined;
  }

  getItem(id: number): DropItem | undefined {
    return this.getObj(id, ITEM) as DropItem | undefined;
  }

  getCollectObj(id: number): SceneCollect | undefined {
    return this.getObj(id, Collection) as SceneCollect | undefined;
  }

  isItemExsit(id: number): boolean {
    return this.getItem(id) !== undefined;
  }

  getAvatarFight(id: number): SceneFightAvatar | undefined {
    return this.first(id, FIGHTERS) as SceneFightAvatar | undefined;
  }

  getAvatarSkill(id: number): SceneFightAvatar | SceneHero | undefined {
    return this.first(id, SKILLED) as SceneFightAvatar | SceneHero | undefined;
  }

  getAvatarCanMove(id: number): SceneAvatar | undefined {
    return this.first(id, MOVERS) as SceneAvatar | undefined;
  }

  getAvatarAll(id: number): SceneAvatar | undefined {
    return this.first(id, AVATARS) as SceneAvatar | undefined;
  }

  getAllAnimation(id: number): SceneUnit | undefined {
    return this.first(id, ANIMATED);
  }

  getUnitAll(id: number): SceneUnit | undefined {
    return this.first(id, ALL);
  }

  getHeroByPlayerId(owner: number, look?: number): SceneHero | undefined {
    return this.all(Hero).find(
      ({ info }) =>
        info instanceof SSceneHeroVO && info.ownerId === owner && (look === undefined || info.resID === look),
    ) as SceneHero | undefined;
  }

  /** Those who show; `all` false leaves out the dead and the own summons. */
  getObjsByType(kind: AnimaType, all = true): SceneUnit[] {
    const shown = this.all(kind).filter(({ parent }) => parent !== null);
    return all ? shown : shown.filter((object) => !isDead(object) && !isMine(object));
  }

  getAvatarsByType(kind: AnimaType): SceneAvatar[] {
    return this.getObjsByType(kind).filter(
      (object): object is SceneAvatar => object instanceof SceneAvatar && object.info?.type === kind,
    );
  }

  /** Whether only the player's own companions, pets and beasts block a cell. */
  isBlockedByOwn(cell: Readonly<Cell>): boolean {
    if (!ZelAstar.isOnHookMonsterPoint(cell)) return false;
    const there = MOVERS.flatMap((kind) => this.all(kind)).filter(
      (one) => !isDead(one) && one.logicPos.x === cell.x && one.logicPos.y === cell.y,
    );
    return there.length > 0 && there.every(({ info }) => info instanceof SceneCreaturePro && info.isMine);
  }

  getDropIds(): ReadonlyMap<string, DropItem> {
    return this.drops;
  }

  /** The pointer's place on the map, in whole pixels; of several fingers, that of the one that holds the map. */
  getMousePos(): Cell {
    const at = lead.isMouseDown ? lead.pressPlace : { x: Stage.pointerX, y: Stage.pointerY };
    const { x, y } = this.fromStage(at.x, at.y);
    return { x: Math.trunc(x), y: Math.trunc(y) };
  }

  getMouseLogicPos(): Cell {
    const { x, y } = this.getMousePos();
    return { ...ZelMapUtil.toLogicByXY(x, y) };
  }

  getObjectsUnderMouse(): SceneUnit[] {
    return UNDER_POINTER.flatMap((kind) => this.getOjbsUnderMouseByType(kind));
  }

  getOjbsUnderMouseByType(kind: AnimaType): SceneUnit[] {
    const { pointerX, pointerY } = Stage;
    return this.getObjsByType(kind).filter((object) => object.hitTestPoint(pointerX, pointerY));
  }

  // Who is nearest

  findNearObj(kind: AnimaType, suits: (one: SceneUnit) => boolean = () => true): SceneUnit | null {
    const list = this.rivals(kind).filter(
      (one) => suits(one) && !(one instanceof Monster && isMergeDummy(one.info?.entry ?? 0)),
    );
    const wanted = WorldBossModel.ins().nameOnTaskMap;
    const boss = wanted && list.find(({ info }) => info?.name === wanted);
    return boss || this.nearest(list);
  }

  findDistanceObj(kind: AnimaType, { x, y }: Readonly<Cell>, range: number): SceneUnit | null {
    const steps = ({ info }: SceneUnit) =>
      info ? ZelMapUtil.getDistanceByPos(info.x, info.y, x, y) : Number.POSITIVE_INFINITY;
    const list = this.rivals(kind).filter(
      (object) => steps(object) <= range && !Reflect.get(object.info ?? {}, 'isDeadState'),
    );
    return least(list, steps);
  }

  findPointsNearObj(kind: AnimaType, cells: readonly Readonly<Cell>[]): SceneUnit | null {
    const wanted = new Set(cells.map(({ x, y }) => cellKey(x, y)));
    return this.nearest(
      this.rivals(kind).filter(({ logicPos }) => wanted.has(cellKey(logicPos.x, logicPos.y))),
    );
  }

  findNearMonsterByEnetry(entry: number): Monster | null {
    const list = this.rivals(MonsterKind).filter(
      ({ info }) => (info as SceneMonsterPro | null)?.entry === entry,
    );
    return this.nearest(list) as Monster | null;
  }

  findNearObjs(kind: AnimaType): SceneUnit[] {
    const list = this.getObjsByType(kind, false).filter((object) => object !== BaseSceneManager.myPlayer);
    return list.sort((a, b) => pixelsAway(a) - pixelsAway(b));
  }

  findNearObjsGridNum(
    kind: AnimaType,
    range = 1,
    centre: Readonly<Cell> = BaseSceneManager.myPlayer.logicPos,
    onlyFoes = true,
  ): SceneUnit[] {
    return this.getObjsByType(kind).filter((object) => {
      if (isDead(object) || (onlyFoes && !isFoe(object))) return false;
      return ZelMapUtil.getDistance(ZelMapUtil.toLogicByXY(object.x, object.y), centre) <= range;
    });
  }

  getDisObjArr(range: number, kind: AnimaType): Near[] {
    const { myPlayer } = BaseSceneManager;
    const isPlayer = kind === Player;
    return this.getObjsByType(isPlayer ? Player : MonsterKind, false)
      .filter((object) => object !== myPlayer)
      .map(
        (object): Near => ({
          s: isPlayer ? 0 : 1,
          id: object.id,
          d: ZelMapUtil.getDistance(object.logicPos, myPlayer.logicPos),
        }),
      )
      .filter(({ d }) => d > 0 && d <= range)
      .sort((a, b) => a.d - b.d);
  }

  protected all(kind: AnimaType): SceneUnit[] {
    return Object.values(this.tables[kind] ?? {});
  }

  private first(id: number, kinds: readonly AnimaType[]): SceneUnit | undefined {
    for (const kind of kinds) {
      const object = this.getObj(id, kind);
      if (object) return object;
    }
    return undefined;
  }

  /** Whom one may seek: nobody dead, no summons, not oneself. */
  private rivals(kind: AnimaType): SceneUnit[] {
    const { myPlayer } = BaseSceneManager;
    return this.getObjsByType(kind).filter(
      (object) => object !== myPlayer && !isDead(object) && !isSummoned(object),
    );
  }

  private nearest(list: readonly SceneUnit[]): SceneUnit | null {
    return least(list, pixelsAway);
  }
}

function pixelsAway({ x, y }: SceneUnit): number {
  const { myPlayer } = BaseSceneManager;
  return ZelMapUtil.getDistanceByPos(x, y, myPlayer.x, myPlayer.y);
}

const isFoe = (object: SceneUnit) => !(object instanceof SceneFightAvatar) || around.canAttack(object);

/** The first of those with the lowest measure. */
function least<T>(list: readonly T[], measure: (one: T) => number): T | null {
  let best: T | null = null;
  let lowest = Number.POSITIVE_INFINITY;
  for (const one of list) {
    const value = measure(one);
    if (value >= lowest) continue;
    best = one;
    lowest = value;
  }
  return best;
}
