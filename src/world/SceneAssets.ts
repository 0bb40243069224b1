import { BattleManager } from '../combat/battle/BattleManager';
import { SettingDataEvent } from '../combat/settings/SettingDataEvent';
import { AssectFloorEnum } from '../core/enums';
import { MyselfEvent } from '../core/events/MyselfEvent';
import { Observer } from '../core/Observer';
import { ResUrl } from '../core/ResUrl';
import { TimerManager } from '../core/TimerManager';
import { DisplayNode, Stage } from '../engine';
import { Monster } from '../scene/avatar/Monster';
import { SceneAvatar } from '../scene/avatar/SceneAvatar';
import type { SceneFightAvatar } from '../scene/avatar/SceneFightAvatar';
import type { SceneHero } from '../scene/avatar/SceneHero';
import { ScenePlayer } from '../scene/avatar/ScenePlayer';
import { SkillEffects } from '../scene/avatar/SkillEffects';
import { ConItemNameMgr } from '../scene/drops/ConItemNameMgr';
import { DropItem } from '../scene/drops/DropItem';
import type { DropItemEff } from '../scene/drops/DropItemEff';
import { AnimaType, MovieUIType } from '../scene/kinds';
import type { SceneCollect } from '../scene/movies/SceneCollect';
import type { SceneMovie } from '../scene/movies/SceneMovie';
import { SkillEffMovie } from '../scene/movies/SkillEffMovie';
import { PoolAnimation } from '../scene/PoolAnimation';
import { SceneEffectPro, type SceneMonsterPro, SSceneHeroVO } from '../scene/records';
import { SceneUnit } from '../scene/SceneUnit';
import { AddingQueue } from './AddingQueue';
import { BaseSceneManager } from './BaseSceneManager';
import { SceneObjEvent } from './events';
import { GroundMarks } from './GroundMarks';
import { neighbours } from './neighbours';
import type { Cell } from './path/AStar';
import { ZelAstar } from './path/ZelAstar';
import { ZelMapUtil } from './path/ZelMapUtil';

const SORT_MS = 400;
/** Mounts that are there when the map opens come without their effect. */
const MOUNT_EFFECT_MS = 3000;
const REMOVE_MINE_MS = 800;
const SAFE_BORDER = 13;
const SAFE_BORDER_Y = -39;
/** The gate of the town stays free of the border's lights. */
const GATE: Cell = { x: 87, y: 107 };
const GATE_REACH = 3;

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
const FIGHTERS = [Player, MonsterKind];
const SKILLED = [...FIGHTERS, Hero];
const MOVERS = [...FIGHTERS, Pet, Hero];
const AVATARS = [...MOVERS, NPC];
const ANIMATED = [...AVATARS, Port, Effect, Collection];
const ALL = [...ANIMATED, ITEM, IMG];
const UNDER_POINTER = [NPC, Collection, MonsterKind, Player, Port, ITEM];
const AT_ONCE = [NPC, ITEM, Port];

/** Whom a display setting is about. */
const SETTING_KINDS: Record<string, readonly AnimaType[]> = {
  showTitle: [Player],
  showOtherDragon: [Player],
  showAllPlayer: [Player],
  showMyFaction: [Player],
  showflagFightOtherTeam: [Player],
  showOtherPet: [Pet],
  showCallMonster: [MonsterKind, Pet],
  showMonsterName: [MonsterKind, Pet],
};

/** A fighter near the own player, for cycling through them. */
export interface Near {
  /** 1 for a monster. */
  s: 0 | 1;
  id: number;
  d: number;
}

const isDead = (object: SceneUnit) => object instanceof SceneAvatar && object.isDead();
const isSummoned = (object: SceneUnit) => object instanceof Monster && (object.info?.ownerId ?? 0) > 0;
const isMine = (object: SceneUnit) => object instanceof Monster && object.info?.isMine === true;
const isPooled = (node: DisplayNode): node is SceneUnit | SkillEffMovie =>
  node instanceof SceneUnit || node instanceof SkillEffMovie;
const cellKey = (x: number, y: number) => `${x}_${y}`;

/** Everything that stands on the map: by kind and id to find it, and on floors to see it. */
export class SceneAssets extends DisplayNode {
  /** Whether mounts come and go with an effect. */
  showMountEff = false;
  canPassPlayer = true;
  canPassMonster = true;

  private readonly floors = new Map<AssectFloorEnum, DisplayNode>();
  /** Keys that are whole numbers are walked in rising order: the lower id wins a tie. */
  private tables: Partial<Record<AnimaType, Record<number, SceneUnit>>> = {};
  private readonly drops = new Map<string, DropItem>();
  private readonly dropGlows = new Map<string, DropItemEff>();
  private readonly leaving = new Map<number, object>();
  private readonly queue = new AddingQueue((object, atBottom, floor) => this.put(object, atBottom, floor));
  private readonly marks: GroundMarks;
  private readonly skillEffects = new SkillEffects(
    ({ parent }) =>
      parent === this.floor(AssectFloorEnum.Item) || parent === this.floor(AssectFloorEnum.SkillEff),
    (one, other) => one.x === other.x && one.y === other.y,
  );

  constructor() {
    super();
    this.touchable = false;
    const { Bottom, Item, Avatar, SkillEff } = AssectFloorEnum;
    for (const kind of [Bottom, Item, Avatar, SkillEff]) {
      const floor = this.addChild(new DisplayNode());
      floor.sortableChildren = kind === Avatar;
      this.floors.set(kind, floor);
    }
    this.marks = new GroundMarks(this.floor(Bottom));
  }

  // Coming and going

  /** Most are shown a few at a time, so that a crowd doesn't hold up a frame. */
  addObj(object: SceneUnit | null | undefined, atBottom = false, floor = AssectFloorEnum.Avatar): void {
    if (!object) return;
    const { id, type } = object;
    this.cancelRemoval(id);
    const there = this.getObj(id, type);
    if (there && there !== object) this.removeObj(id, type);
    (this.tables[type] ??= {})[id] = object;
    if (AT_ONCE.includes(type)) this.put(object, atBottom, floor);
    else this.queue.add(object, atBottom, floor);
  }

  removeObj(id: number, kind?: AnimaType): void {
    const type = kind ?? this.getUnitAll(id)?.type;
    if (type === undefined) return;
    const object = this.getObj(id, type);
    if (!object) return;
    delete this.tables[type]?.[id];
    if (FIGHTERS.includes(type)) Observer.ins().notify(SceneObjEvent.REMOVE_OBJ_SERVER, [id]);
    if (object instanceof DropItem) this.forgetDrop(object);
    this.queue.remove(object);
    object.removeSelf();
    object.recycle();
    Observer.ins().notify(SceneObjEvent.REMOVE_OBJ, [id, type]);
  }

  /** The own player's summons lie a moment before they are gone, unless they are called anew. */
  delayRemoveMine(id: number): void {
    this.cancelRemoval(id);
    const owner = {};
    this.leaving.set(id, owner);
    TimerManager.once(REMOVE_MINE_MS, owner, () => {
      this.leaving.delete(id);
      this.removeObj(id);
    });
  }

  addDropItem(item: DropItem, x: number, y: number): void {
    item.posData = cellKey(x, y);
    this.drops.set(item.posData, item);
    this.addObj(item, false, AssectFloorEnum.Item);
  }

  /** The light lies under the items; it shares its item's id. */
  addDropItemEff(glow: DropItemEff, x: number, y: number): void {
    glow.posData = cellKey(x, y);
    this.dropGlows.get(glow.posData)?.recycle();
    this.dropGlows.set(glow.posData, glow);
    this.floor(AssectFloorEnum.Item).addChildAt(glow, 0);
  }

  addSkillEff(effect: SkillEffMovie, underAvatars = false): void {
    this.skillEffects.add(effect);
    if (underAvatars) this.floor(AssectFloorEnum.Item).addChildAt(effect, 0);
    else this.floor(AssectFloorEnum.SkillEff).addChild(effect);
  }

  removeSkilEff(effect: SkillEffMovie): void {
    this.skillEffects.remove(effect);
  }

  playEffect(
    url: string,
    x: number,
    y: number,
    loop = false,
    done: (() => void) | null = null,
    floor = AssectFloorEnum.Bottom,
  ): SceneMovie {
    const movie = PoolAnimation.createSceneMovie();
    movie.position.set(x, y);
    this.floor(floor).addChild(movie);
    movie.playUrl(url, loop, done);
    return movie;
  }

  // Finding

  getObj(id: number, kind: AnimaType): SceneUnit | undefined {
    return id ? this.tables[kind]?.[id] : undefined;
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

  getDropIds(): ReadonlyMap<string, DropItem> {
    return this.drops;
  }

  /** The pointer's place on the map, in whole pixels. */
  getMousePos(): Cell {
    const { x, y } = this.fromStage(Stage.pointerX, Stage.pointerY);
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

  findNearObj(kind: AnimaType): SceneUnit | null {
    const { task, forge } = neighbours;
    const list = this.rivals(kind).filter(
      (one) => !(one instanceof Monster && forge.isMergeDummy(one.info?.entry ?? 0)),
    );
    const boss = task.isWorldBossMap() && list.find(({ info }) => info?.name === task.bossName);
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

  // The scene

  /** Who can be walked through here, from the scene's flags. */
  setSceneFlag(flags: number): void {
    const everybody = (flags & 1) !== 0;
    this.canPassPlayer = everybody || (flags & 2) !== 0;
    this.canPassMonster = everybody || (flags & 4) !== 0;
  }

  /** Somebody stands on a cell, or leaves it. */
  setDynamicBlock2(kind: AnimaType, x: number, y: number, blocked: boolean): void {
    if (!(kind === Player ? this.canPassPlayer : this.canPassMonster))
      ZelAstar.setDynamicBlock(x, y, blocked);
  }

  setSafeBorders(cells: readonly Readonly<Cell>[]): void {
    for (const cell of cells) {
      if (ZelMapUtil.getDistance(cell, GATE) <= GATE_REACH) continue;
      const { x, y } = ZelMapUtil.toLocal(cell);
      this.playEffect(ResUrl.getEffByDir(SAFE_BORDER, MovieUIType.SceneEff), x, y + SAFE_BORDER_Y, true);
    }
  }

  mapLoadOver(): void {
    for (const player of this.all(Player)) if (player instanceof ScenePlayer) player.setMount();
    TimerManager.once(MOUNT_EFFECT_MS, this, this.allowMountEffects);
  }

  start(): void {
    TimerManager.loop(SORT_MS, this, this.sort);
    const bus = Observer.ins();
    bus.register(SettingDataEvent.SaveOneSuccess, this, this.onSettingOne);
    bus.register(MyselfEvent.SETTING_PICK_CHANGE_ITEM, this, this.onPickSettings);
    bus.register(MyselfEvent.SETTING_PICK_CHANGE_TYPE, this, this.onPickSettings);
    this.marks.start();
  }

  drawGrid(on: boolean): void {
    this.marks.drawGrid(on);
  }

  /** The own player's health is low. Nothing is drawn for it. */
  showLastBlood(): void {}

  /** The scene is left: everybody goes back to the pool. */
  reset(): void {
    TimerManager.clearAll(this);
    Observer.ins().offAllCaller(this);
    this.marks.reset();
    this.showMountEff = false;
    this.skillEffects.clear();
    for (const object of this.queue.clear()) object.recycle();
    for (const floor of this.floors.values())
      for (const child of floor.removeChildren()) if (isPooled(child)) child.recycle();
    this.tables = {};
    this.drops.clear();
    this.dropGlows.clear();
    for (const id of [...this.leaving.keys()]) this.cancelRemoval(id);
  }

  private floor(kind: AssectFloorEnum): DisplayNode {
    return this.floors.get(kind) as DisplayNode;
  }

  private put(object: SceneUnit, atBottom: boolean, kind: AssectFloorEnum): void {
    const floor = this.floor(object instanceof SkillEffMovie ? AssectFloorEnum.SkillEff : kind);
    object.zIndex = atBottom ? -1 : object.y;
    if (atBottom) floor.addChildAt(object, 0);
    else floor.addChild(object);
  }

  /** Lower on the screen is nearer to the eye; effects of the map lie behind everybody. */
  private sort(): void {
    for (const child of this.floor(AssectFloorEnum.Avatar).children) {
      const info = child instanceof SceneUnit ? child.info : null;
      child.zIndex = info instanceof SceneEffectPro && info.isAt0 ? -1 : child.y;
    }
  }

  private forgetDrop(item: DropItem): void {
    const { posData } = item;
    this.dropGlows.get(posData)?.recycle();
    this.dropGlows.delete(posData);
    if (this.drops.get(posData) === item) this.drops.delete(posData);
  }

  private cancelRemoval(id: number): void {
    const owner = this.leaving.get(id);
    if (!owner) return;
    TimerManager.clearAll(owner);
    this.leaving.delete(id);
  }

  private allowMountEffects(): void {
    this.showMountEff = true;
  }

  private onSettingOne(key: string, value: unknown): void {
    for (const kind of SETTING_KINDS[key] ?? [])
      for (const avatar of this.getAvatarsByType(kind)) avatar.onSettingOne(key, value);
    if (key === 'areaOnHook' || key === 'mapOnhook') this.marks.onOnhookChange();
  }

  private onPickSettings(): void {
    for (const item of this.getObjsByType(ITEM)) {
      if (!(item instanceof DropItem)) continue;
      ConItemNameMgr.ins.showItemName(item);
      item.onSettingOne();
    }
  }

  private all(kind: AnimaType): SceneUnit[] {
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

function isFoe(object: SceneUnit): boolean {
  if (object instanceof ScenePlayer) return BattleManager.ins.canAttakPlayerByPKModel(object);
  if (object instanceof Monster) return BattleManager.ins.canAttakMonsterByPKModel(object);
  return true;
}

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
