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
import { SceneCollectPro, SceneCreaturePro, type SceneMonsterPro, SSceneHeroVO } from '../figures/records';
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
/** The kinds of objects that react to the pointer, in the order in which they are searched. */
const UNDER_POINTER = [NPC, Collection, MonsterKind, Player, Port, ITEM];

/** A player or monster near the own player, for the key that changes the target. */
interface Near {
  /** 1 for a monster, 0 for a player. */
  s: 0 | 1;
  id: number;
  /** Distance from the own player in cells. */
  d: number;
}

const isDead = (object: SceneUnit) => object instanceof SceneAvatar && object.isDead();
const isSummoned = (object: SceneUnit) => object instanceof Monster && (object.info?.ownerId ?? 0) > 0;
const isMine = (object: SceneUnit) => object instanceof Monster && object.info?.isMine === true;
/** Key of a cell in maps and sets. */
export const cellKey = (x: number, y: number) => `${x}_${y}`;

declare module '../core/ConfigData' {
  interface ConfigTables {
    /** Monsters in the trials for a second job. Automatic fights ignore those of type 1. */
    MergeDummy: Table<{ mapId: number; monsterId: number; type: number }>;
  }
}

/** `type` of the rows of `MergeDummy` that automatic fights ignore. */
const DUMMY = 1;

function isMergeDummy(object: SceneUnit): boolean {
  if (!(object instanceof Monster)) return false;
  const cells = { mapId: GConst.curSceneId, monsterId: object.info?.entry ?? 0, type: DUMMY };
  return firstBy(ConfigData.ins().MergeDummy, cells) !== undefined;
}

/** Finds objects on the map: by kind and id, under the pointer, and the nearest ones. */
export class SceneTables extends DisplayNode {
  /**
   * All objects, by kind and id. They are listed by rising id, so the lower id wins when two objects are
   * equally near.
   */
  protected tables: Partial<Record<AnimaType, Record<number, SceneUnit>>> = {};
  /** The drop on each cell, by `cellKey`. When there are several, it is the newest one. */
  protected readonly drops = new Map<string, DropItem>();
  /** Players and monsters that the server has announced, but whose figures aren't built yet. */
  readonly arrivals = new Arrivals();

  /** The object with an id. If its figure isn't built yet, it is built now. */
  getObj(id: number, kind: AnimaType): SceneUnit | undefined {
    if (!id) return undefined;
    this.arrivals.buildNow(id, kind);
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
    return this.findFirst(id, FIGHTERS) as SceneFightAvatar | undefined;
  }

  getAvatarSkill(id: number): SceneFightAvatar | SceneHero | undefined {
    return this.findFirst(id, SKILLED) as SceneFightAvatar | SceneHero | undefined;
  }

  getAvatarCanMove(id: number): SceneAvatar | undefined {
    return this.findFirst(id, MOVERS) as SceneAvatar | undefined;
  }

  getAvatarAll(id: number): SceneAvatar | undefined {
    return this.findFirst(id, AVATARS) as SceneAvatar | undefined;
  }

  getAllAnimation(id: number): SceneUnit | undefined {
    return this.findFirst(id, ANIMATED);
  }

  getUnitAll(id: number): SceneUnit | undefined {
    return this.findFirst(id, ALL);
  }

  /** The companion of a player. With `look` it must also have this look. */
  getHeroByPlayerId(owner: number, look?: number): SceneHero | undefined {
    const isWanted = ({ info }: SceneUnit) => {
      if (!(info instanceof SSceneHeroVO) || info.ownerId !== owner) return false;
      return look === undefined || info.resID === look;
    };
    return this.listAll(Hero).find(isWanted) as SceneHero | undefined;
  }

  /**
   * The objects of a kind that are shown. With `all` false, dead objects and the own player's beasts are left
   * out.
   */
  getObjsByType(kind: AnimaType, all = true): SceneUnit[] {
    const shown = this.listAll(kind).filter(({ parent }) => parent !== null);
    return all ? shown : shown.filter((object) => !isDead(object) && !isMine(object));
  }

  getAvatarsByType(kind: AnimaType): SceneAvatar[] {
    return this.getObjsByType(kind).filter(
      (object): object is SceneAvatar => object instanceof SceneAvatar && object.info?.type === kind,
    );
  }

  /** Whether the only thing that blocks a cell is the own player's companion, pet or beast. */
  isBlockedByOwn(cell: Readonly<Cell>): boolean {
    if (!ZelAstar.isOnHookMonsterPoint(cell)) return false;
    const onCell = MOVERS.flatMap((kind) => this.listAll(kind)).filter(
      (object) => !isDead(object) && object.logicPos.x === cell.x && object.logicPos.y === cell.y,
    );
    return onCell.length > 0 && onCell.every(({ info }) => info instanceof SceneCreaturePro && info.isMine);
  }

  /** The drop on each cell, by column and row, for example `51_50`. */
  getDropIds(): ReadonlyMap<string, DropItem> {
    return this.drops;
  }

  /**
   * The place on the map, in whole pixels, at which the player points. While a finger holds the map, it is
   * the place of that finger, whatever other fingers touch.
   */
  getMousePos(): Cell {
    const place = lead.isMouseDown ? lead.pressPlace : { x: Stage.pointerX, y: Stage.pointerY };
    const { x, y } = this.fromStage(place.x, place.y);
    return { x: Math.trunc(x), y: Math.trunc(y) };
  }

  /** The cell at which the player points. */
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

  /** The target for an automatic fight: the boss of the main task if it is here, otherwise the nearest object. */
  findNearObj(kind: AnimaType, suits: (object: SceneUnit) => boolean = () => true): SceneUnit | null {
    const candidates = this.listTargets(kind).filter((object) => suits(object) && !isMergeDummy(object));
    const bossName = WorldBossModel.ins().nameOnTaskMap;
    const boss = bossName && candidates.find(({ info }) => info?.name === bossName);
    return boss || findNearest(candidates);
  }

  /** The object nearest to a cell, at most `range` cells away. */
  findDistanceObj(kind: AnimaType, { x, y }: Readonly<Cell>, range: number): SceneUnit | null {
    const cellsAway = ({ info }: SceneUnit) =>
      info ? ZelMapUtil.getDistanceByPos(info.x, info.y, x, y) : Number.POSITIVE_INFINITY;
    const isTombstone = ({ info }: SceneUnit) => info instanceof SceneCollectPro && info.isDeadState;
    const candidates = this.listTargets(kind).filter(
      (object) => cellsAway(object) <= range && !isTombstone(object),
    );
    return findLeast(candidates, cellsAway);
  }

  /** The object nearest to the own player among those on the given cells. */
  findPointsNearObj(kind: AnimaType, cells: readonly Readonly<Cell>[]): SceneUnit | null {
    const wanted = new Set(cells.map(({ x, y }) => cellKey(x, y)));
    return findNearest(
      this.listTargets(kind).filter(({ logicPos }) => wanted.has(cellKey(logicPos.x, logicPos.y))),
    );
  }

  /** The nearest monster of one kind. `entry` is the id of this kind in the table `CreatureProto`. */
  findNearMonsterByEnetry(entry: number): Monster | null {
    const candidates = this.listTargets(MonsterKind).filter(
      ({ info }) => (info as SceneMonsterPro | null)?.entry === entry,
    );
    return findNearest(candidates) as Monster | null;
  }

  /** All living objects of a kind, the nearest first. The own player and his beasts are left out. */
  findNearObjs(kind: AnimaType): SceneUnit[] {
    const others = this.getObjsByType(kind, false).filter((object) => object !== BaseSceneManager.myPlayer);
    return others.sort((a, b) => pixelsAway(a) - pixelsAway(b));
  }

  /** All living objects at most `range` cells from `centre`. With `onlyFoes`, only those that the player may attack. */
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

  /**
   * The players or monsters at most `range` cells from the own player, the nearest first. Those on his own
   * cell are left out.
   */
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

  /** All objects of a kind, also those that aren't on the screen yet. */
  protected listAll(kind: AnimaType): SceneUnit[] {
    return Object.values(this.tables[kind] ?? {});
  }

  /** The object with an id. The kinds are searched in their order. */
  private findFirst(id: number, kinds: readonly AnimaType[]): SceneUnit | undefined {
    for (const kind of kinds) {
      const object = this.getObj(id, kind);
      if (object) return object;
    }
    return undefined;
  }

  /** The objects that can be a target: no dead ones, no summoned beasts, and not the own player. */
  private listTargets(kind: AnimaType): SceneUnit[] {
    const { myPlayer } = BaseSceneManager;
    return this.getObjsByType(kind).filter(
      (object) => object !== myPlayer && !isDead(object) && !isSummoned(object),
    );
  }
}

/** Distance from the own player. */
function pixelsAway({ x, y }: SceneUnit): number {
  const { myPlayer } = BaseSceneManager;
  return ZelMapUtil.getDistanceByPos(x, y, myPlayer.x, myPlayer.y);
}

/** Whether the own player may attack an object. Objects that don't fight count as well. */
const isFoe = (object: SceneUnit) => !(object instanceof SceneFightAvatar) || around.canAttack(object);

const findNearest = (objects: readonly SceneUnit[]) => findLeast(objects, pixelsAway);

/** The object with the lowest value of `measure`, and the first one of several; null when there is none. */
function findLeast(objects: readonly SceneUnit[], measure: (object: SceneUnit) => number): SceneUnit | null {
  let best: SceneUnit | null = null;
  let lowest = Number.POSITIVE_INFINITY;
  for (const object of objects) {
    const value = measure(object);
    if (value >= lowest) continue;
    best = object;
    lowest = value;
  }
  return best;
}
