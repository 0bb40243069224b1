import { AssectFloorEnum } from '../core/enums';
import { MyselfEvent } from '../core/events/MyselfEvent';
import { AnimaType, MovieUIType } from '../core/kinds';
import { Observer } from '../core/Observer';
import { ResUrl } from '../core/ResUrl';
import { TimerManager } from '../core/TimerManager';
import { DisplayNode } from '../engine';
import { SceneAvatar } from '../figures/avatar/SceneAvatar';
import { ScenePlayer } from '../figures/avatar/ScenePlayer';
import { SkillEffects } from '../figures/avatar/SkillEffects';
import { ConItemNameMgr } from '../figures/drops/ConItemNameMgr';
import { DropItem } from '../figures/drops/DropItem';
import type { DropItemEff } from '../figures/drops/DropItemEff';
import type { SceneMovie } from '../figures/movies/SceneMovie';
import { SkillEffMovie } from '../figures/movies/SkillEffMovie';
import { PoolAnimation } from '../figures/PoolAnimation';
import { SceneEffectPro } from '../figures/records';
import { SceneUnit } from '../figures/SceneUnit';
import type { Cell } from '../grid/AStar';
import { ZelAstar } from '../grid/ZelAstar';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { SettingDataEvent } from '../model/settings/SettingDataEvent';
import { AddingQueue } from './AddingQueue';
import { SceneObjEvent } from './events';
import { GroundMarks } from './GroundMarks';
import { AVATARS, cellKey, FIGHTERS, SceneTables } from './SceneTables';

const SORT_MS = 400;
/** Mounts that are there when the map opens come without their effect. */
const MOUNT_EFFECT_MS = 3000;
const REMOVE_MINE_MS = 800;
const SAFE_BORDER = 13;
const SAFE_BORDER_Y = -39;
/** The gate of the town stays free of the border's lights. */
const GATE: Cell = { x: 87, y: 107 };
const GATE_REACH = 3;

const { Player, Monster: MonsterKind, Pet, Port, NPC, ITEM } = AnimaType;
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

const isPooled = (node: DisplayNode): node is SceneUnit | SkillEffMovie =>
  node instanceof SceneUnit || node instanceof SkillEffMovie;

/** Everything that stands on the map: by kind and id to find it, and on floors to see it. */
export class SceneAssets extends SceneTables {
  /** Whether mounts come and go with an effect. */
  showMountEff = false;
  canPassPlayer = true;
  canPassMonster = true;

  private readonly floors = new Map<AssectFloorEnum, DisplayNode>();
  /** Lights under items, by the item's id. */
  private readonly dropGlows = new Map<number, DropItemEff>();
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
    const { Bottom, Item, Avatar, SkillEff } = AssectFloorEnum;
    for (const kind of [Bottom, Item, Avatar, SkillEff]) {
      const floor = this.addChild(new DisplayNode());
      floor.sortableChildren = floor.touchable = kind === Avatar;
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
    this.dropGlows.get(glow.id)?.recycle();
    this.dropGlows.set(glow.id, glow);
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

  /** What stands on a cell blocks it, so the block goes with it. The own player is in nobody's way. */
  moveBlock(avatar: SceneAvatar, x: number, y: number): void {
    if (avatar.isMe()) return;
    const { type, logicPos } = avatar;
    this.setDynamicBlock2(type, logicPos.x, logicPos.y, false);
    this.setDynamicBlock2(type, x, y, !avatar.isDead());
  }

  /** Puts somebody on another cell, where he stands. */
  place(avatar: SceneAvatar, x: number, y: number): void {
    this.moveBlock(avatar, x, y);
    avatar.resetIdle();
    Object.assign(avatar.logicPos, { x, y });
    avatar.updatePos();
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
    // Those who came before the map knew nothing of what hides them.
    for (const kind of AVATARS)
      for (const avatar of this.all(kind)) if (avatar instanceof SceneAvatar) avatar.checkAlpha();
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

  get hasGrid(): boolean {
    return this.marks.hasGrid;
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
    this.arrivals.clear();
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
    const { id, posData } = item;
    this.dropGlows.get(id)?.recycle();
    this.dropGlows.delete(id);
    if (this.drops.get(posData) !== item) return;
    this.drops.delete(posData);
    // It may have hidden another one on its cell.
    const next = (this.all(ITEM) as DropItem[]).find((other) => other.posData === posData);
    if (next) this.drops.set(posData, next);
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
      ConItemNameMgr.ins().showItemName(item);
      item.onSettingOne();
    }
  }
}
