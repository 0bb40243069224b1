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

/** Milliseconds between two sorts of the figures by depth. */
const SORT_MS = 400;
/**
 * For this time after a map has loaded, mounting shows no effect, because players who already ride would show
 * it, too.
 */
const MOUNT_EFFECT_MS = 3000;
/** How long the own player's dead beasts lie on the ground. */
const REMOVE_MINE_MS = 800;
/** Effect on the cells at the border of the safe area. */
const SAFE_BORDER = 13;
/** Position of the border's effect, in pixels below the middle of the cell. */
const SAFE_BORDER_Y = -39;
/** The cell of the main city's gate. No border of the safe area is drawn near it. */
const GATE: Cell = { x: 87, y: 107 };
/** Largest distance from the gate, in cells, at which the border isn't drawn. */
const GATE_REACH = 3;

const { Player, Monster: MonsterKind, Pet, Port, NPC, ITEM } = AnimaType;
/** The kinds of objects that are shown at once. All others wait in the `AddingQueue`. */
const AT_ONCE = [NPC, ITEM, Port];

/** The kinds of figures that must react when a setting changes, by the setting's key. */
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

/** All objects on the map. It lists them, and shows them on floors that lie over each other. */
export class SceneAssets extends SceneTables {
  /** Whether mounting and dismounting show an effect. */
  showMountEff = false;
  /** Whether players can walk through other players on this map. */
  canPassPlayer = true;
  /** Whether players can walk through monsters, companions and pets on this map. */
  canPassMonster = true;

  private readonly floors = new Map<AssectFloorEnum, DisplayNode>();
  /** The glow on the ground under materials, by the id of the drop. */
  private readonly dropGlows = new Map<number, DropItemEff>();
  /** Owners of the timers that remove the own player's dead beasts, by the beast's id. */
  private readonly removalTimers = new Map<number, object>();
  private readonly queue = new AddingQueue((object, atBottom, floor) => this.put(object, atBottom, floor));
  private readonly marks: GroundMarks;
  private readonly skillEffects = new SkillEffects(
    ({ parent }) =>
      parent === this.getFloor(AssectFloorEnum.Item) || parent === this.getFloor(AssectFloorEnum.SkillEff),
    (effect, other) => effect.x === other.x && effect.y === other.y,
  );

  constructor() {
    super();
    const { Bottom, Item, Avatar, SkillEff } = AssectFloorEnum;
    for (const kind of [Bottom, Item, Avatar, SkillEff]) {
      const floor = this.addChild(new DisplayNode());
      const isAvatarFloor = kind === Avatar;
      floor.sortableChildren = isAvatarFloor;
      floor.touchable = isAvatarFloor;
      this.floors.set(kind, floor);
    }
    this.marks = new GroundMarks(this.getFloor(Bottom));
  }

  /** Lists an object and shows it, most kinds a few frames later. It replaces another object with the same id. */
  addObj(object: SceneUnit | null | undefined, atBottom = false, floor = AssectFloorEnum.Avatar): void {
    if (!object) return;
    const { id, type } = object;
    this.cancelRemoval(id);
    const previous = this.getObj(id, type);
    if (previous && previous !== object) this.removeObj(id, type);
    (this.tables[type] ??= {})[id] = object;
    if (AT_ONCE.includes(type)) this.put(object, atBottom, floor);
    else this.queue.add(object, atBottom, floor);
  }

  /** Takes an object off the map and gives it back to the pool. Without a kind, all kinds are searched for the id. */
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

  /** Removes a dead beast of the own player after a moment. It stays if it is added again before. */
  delayRemoveMine(id: number): void {
    this.cancelRemoval(id);
    const timerOwner = {};
    this.removalTimers.set(id, timerOwner);
    TimerManager.once(REMOVE_MINE_MS, timerOwner, () => {
      this.removalTimers.delete(id);
      this.removeObj(id);
    });
  }

  addDropItem(item: DropItem, x: number, y: number): void {
    item.posData = cellKey(x, y);
    this.drops.set(item.posData, item);
    this.addObj(item, false, AssectFloorEnum.Item);
  }

  /** Adds the glow under a drop. It has the same id as the drop. */
  addDropItemEff(glow: DropItemEff, x: number, y: number): void {
    glow.posData = cellKey(x, y);
    this.dropGlows.get(glow.id)?.recycle();
    this.dropGlows.set(glow.id, glow);
    this.getFloor(AssectFloorEnum.Item).addChildAt(glow, 0);
  }

  /** Adds the effect of a skill on the ground, below the figures or above them. */
  addSkillEff(effect: SkillEffMovie, underAvatars = false): void {
    this.skillEffects.add(effect);
    if (underAvatars) this.getFloor(AssectFloorEnum.Item).addChildAt(effect, 0);
    else this.getFloor(AssectFloorEnum.SkillEff).addChild(effect);
  }

  removeSkilEff(effect: SkillEffMovie): void {
    this.skillEffects.remove(effect);
  }

  /** Plays an effect at a place on the map, in pixels. `done` runs at its end. */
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
    this.getFloor(floor).addChild(movie);
    movie.playUrl(url, loop, done);
    return movie;
  }

  /** Reads from the map's flags which figures players can walk through. */
  setSceneFlag(flags: number): void {
    const canPassAll = (flags & 1) !== 0;
    this.canPassPlayer = canPassAll || (flags & 2) !== 0;
    this.canPassMonster = canPassAll || (flags & 4) !== 0;
  }

  /** Blocks or frees the cell of a figure, unless players can walk through figures of its kind. */
  setDynamicBlock2(kind: AnimaType, x: number, y: number, blocked: boolean): void {
    const canPass = kind === Player ? this.canPassPlayer : this.canPassMonster;
    if (!canPass) ZelAstar.setDynamicBlock(x, y, blocked);
  }

  /** A figure goes to another cell: frees the old one and blocks the new one. The own player never blocks a cell. */
  moveBlock(avatar: SceneAvatar, x: number, y: number): void {
    if (avatar.isMe()) return;
    const { type, logicPos } = avatar;
    this.setDynamicBlock2(type, logicPos.x, logicPos.y, false);
    this.setDynamicBlock2(type, x, y, !avatar.isDead());
  }

  /** Puts a figure on another cell at once, without showing a walk. */
  place(avatar: SceneAvatar, x: number, y: number): void {
    this.moveBlock(avatar, x, y);
    avatar.resetIdle();
    avatar.logicPos.x = x;
    avatar.logicPos.y = y;
    avatar.updatePos();
  }

  /** Shows an effect on each cell at the border of the safe area. */
  setSafeBorders(cells: readonly Readonly<Cell>[]): void {
    for (const cell of cells) {
      if (ZelMapUtil.getDistance(cell, GATE) <= GATE_REACH) continue;
      const { x, y } = ZelMapUtil.toLocal(cell);
      this.playEffect(ResUrl.getEffByDir(SAFE_BORDER, MovieUIType.SceneEff), x, y + SAFE_BORDER_Y, true);
    }
  }

  /** The walk grid has arrived: updates the figures that came before it. */
  mapLoadOver(): void {
    for (const player of this.listAll(Player)) {
      if (player instanceof ScenePlayer) player.setMount();
    }
    // Figures that came before the grid don't know yet whether they stand behind a building.
    for (const kind of AVATARS) {
      for (const avatar of this.listAll(kind)) {
        if (avatar instanceof SceneAvatar) avatar.checkAlpha();
      }
    }
    TimerManager.once(MOUNT_EFFECT_MS, this, this.allowMountEffects);
  }

  /** Another map begins: starts the tasks that run regularly, such as sorting the figures by depth. */
  start(): void {
    TimerManager.loop(SORT_MS, this, this.sort);
    const bus = Observer.ins();
    bus.register(SettingDataEvent.SaveOneSuccess, this, this.onSettingOne);
    bus.register(MyselfEvent.SETTING_PICK_CHANGE_ITEM, this, this.onPickSettings);
    bus.register(MyselfEvent.SETTING_PICK_CHANGE_TYPE, this, this.onPickSettings);
    this.marks.start();
  }

  /** Whether the grid of cells for testers is shown. */
  get hasGrid(): boolean {
    return this.marks.hasGrid;
  }

  drawGrid(on: boolean): void {
    this.marks.drawGrid(on);
  }

  /** Runs when the own player's health is low. Nothing is shown for it. */
  showLastBlood(): void {}

  /** The player leaves the map: gives all objects back to the pool. */
  reset(): void {
    TimerManager.clearAll(this);
    Observer.ins().offAllCaller(this);
    this.marks.reset();
    this.showMountEff = false;
    this.skillEffects.clear();
    this.arrivals.clear();
    for (const object of this.queue.clear()) object.recycle();
    for (const floor of this.floors.values()) {
      for (const child of floor.removeChildren()) {
        if (isPooled(child)) child.recycle();
      }
    }
    this.tables = {};
    this.drops.clear();
    this.dropGlows.clear();
    for (const id of [...this.removalTimers.keys()]) this.cancelRemoval(id);
  }

  private getFloor(kind: AssectFloorEnum): DisplayNode {
    return this.floors.get(kind) as DisplayNode;
  }

  /** Puts an object on its floor, where the player sees it. */
  private put(object: SceneUnit, atBottom: boolean, kind: AssectFloorEnum): void {
    const floor = this.getFloor(object instanceof SkillEffMovie ? AssectFloorEnum.SkillEff : kind);
    object.zIndex = atBottom ? -1 : object.y;
    if (atBottom) floor.addChildAt(object, 0);
    else floor.addChild(object);
  }

  /**
   * Sorts the figures by depth: those lower on the screen cover the others, and effects of the map lie behind
   * all.
   */
  private sort(): void {
    for (const child of this.getFloor(AssectFloorEnum.Avatar).children) {
      const info = child instanceof SceneUnit ? child.info : null;
      child.zIndex = info instanceof SceneEffectPro && info.isAt0 ? -1 : child.y;
    }
  }

  /** A drop is taken off the map: removes its glow, and frees its cell in the list. */
  private forgetDrop(item: DropItem): void {
    const { id, posData } = item;
    this.dropGlows.get(id)?.recycle();
    this.dropGlows.delete(id);
    if (this.drops.get(posData) !== item) return;
    this.drops.delete(posData);
    // Another drop may lie on the same cell: it takes the place in the list.
    const next = (this.listAll(ITEM) as DropItem[]).find((other) => other.posData === posData);
    if (next) this.drops.set(posData, next);
  }

  private cancelRemoval(id: number): void {
    const timerOwner = this.removalTimers.get(id);
    if (!timerOwner) return;
    TimerManager.clearAll(timerOwner);
    this.removalTimers.delete(id);
  }

  private allowMountEffects(): void {
    this.showMountEff = true;
  }

  private onSettingOne(key: string, value: unknown): void {
    for (const kind of SETTING_KINDS[key] ?? []) {
      for (const avatar of this.getAvatarsByType(kind)) avatar.onSettingOne(key, value);
    }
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
