import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { JobEnum } from '../../core/enums';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Hook } from '../../core/Hook';
import { AnimaType } from '../../core/kinds';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { Lang } from '../../core/texts/Lang';
import { WindowManager } from '../../core/windows/WindowManager';
import type { Monster } from '../../figures/avatar/Monster';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import type { SceneNpc } from '../../figures/avatar/SceneNpc';
import type { ScenePlayer } from '../../figures/avatar/ScenePlayer';
import { ConItemNameMgr } from '../../figures/drops/ConItemNameMgr';
import type { DropItem } from '../../figures/drops/DropItem';
import type { SceneUnit } from '../../figures/SceneUnit';
import { isFlagFightMode } from '../../model/map/mapKinds';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneObjEvent } from '../../world/events';
import { lead } from '../../world/lead';
import { PkModeService } from '../../world/PkModeService';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { canAttakMonsterByPKModel, canAttakPlayerByPKModel, isProtected } from '../battle/attackRules';

/** Value of `npcDis` for NPCs to whom the player walks before they talk. */
const WALK_FIRST = 2;

const isPlayer = (object: SceneUnit | null): object is ScenePlayer => object?.type === AnimaType.Player;
const isMonster = (object: SceneUnit | null): object is Monster => object?.type === AnimaType.Monster;
const isFighter = (object: SceneUnit | null): object is SceneFightAvatar =>
  isPlayer(object) || isMonster(object);

/** Whether the pointer can touch an object, by its kind. Other kinds are never touched. */
const TOUCHABLE: Partial<Record<AnimaType, (object: SceneUnit) => boolean>> = {
  [AnimaType.ITEM]: () => true,
  [AnimaType.Port]: () => true,
  [AnimaType.Collection]: () => true,
  [AnimaType.NPC]: (npc) => (npc as SceneNpc).info?.cantouch ?? false,
  [AnimaType.Player]: (player) => player !== BaseSceneManager.myPlayer && !(player as ScenePlayer).isDead(),
  [AnimaType.Monster]: (monster) => canClickMonster(monster as Monster),
};

/** Whether the player can click a monster. A summoned monster can be clicked if its owner may be attacked. */
function canClickMonster(monster: Monster): boolean {
  const { info } = monster;
  if (!info || info.isMine || info.type === AnimaType.SceneHero || monster.isDead()) return false;
  const owner = BaseSceneManager.assets.getPlayer(info.ownerId);
  return !owner || canAttakPlayerByPKModel(owner);
}

/**
 * Knows what is under the pointer and whom the own player has as his target, and handles clicks on objects of the
 * map.
 */
export class TargetSelectManager extends BaseClass {
  static readonly dropClicked = new Hook<[drop: DropItem]>();
  /** The player has clicked another player or a monster, who is his target now. */
  static readonly fighterClicked = new Hook<[fighter: SceneFightAvatar]>();
  /** Runs when a player or monster is no longer the target. */
  static readonly released = new Hook<[id: number]>();

  /** Id of the target; 0 for none. */
  private lockId = 0;
  private locked: SceneFightAvatar | null = null;
  /** Id of the player who was chosen as the target before the new attack mode has arrived; 0 for none. */
  private protectedId = 0;
  /** What is under the pointer; null for nothing. */
  private hovered: SceneUnit | null = null;
  /** The last player or monster that was clicked. When a mage or taoist clicks it again, he attacks it. */
  private lastClicked: SceneFightAvatar | null = null;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(SceneObjEvent.REMOVE_OBJ, this, this.onGone);
    bus.register(SceneObjEvent.DEAD_PLAYER, this, this.onGone);
    bus.register(SceneObjEvent.DEAD_MONSTER, this, this.onGone);
    bus.register(operationEvents.PK_MODE_CHANGED, this, this.onPkMode);
    bus.register(operationEvents.PRESS_SHIFT, this, this.onShift);
  }

  get curLock(): SceneFightAvatar | null {
    return this.locked;
  }

  get curMouseUnder(): SceneUnit | null {
    return this.hovered;
  }

  /** Returns the target; null for none. A target that is dead or has left the map is released. */
  getLockObj(): SceneFightAvatar | null {
    const { lockId } = this;
    if (lockId === 0) return null;
    const avatar = BaseSceneManager.assets.getAvatarFight(lockId);
    if (avatar?.onStage && !avatar.isDead()) return avatar;
    this.lock(lockId, false);
    return null;
  }

  /** Makes a player or monster the target, or releases it. A new target replaces the old one. */
  lock(id: number, on: boolean): void {
    if (id === 0 || on === (id === this.lockId)) return;
    const avatar = BaseSceneManager.assets.getAvatarFight(id) ?? null;
    if (!on) {
      this.lockId = 0;
      this.locked = null;
      avatar?.setBeLocked(false);
      TargetSelectManager.released.run(id);
      return;
    }
    if (avatar?.info?.isHero || avatar?.info?.isMine) return;
    this.lock(this.lockId, false);
    this.lockId = id;
    this.locked = avatar;
    avatar?.setBeLocked(true);
  }

  /**
   * Makes a player or monster the target, and shows who it is. With `act` the own player also does what a click on it
   * starts; with `attack` he attacks.
   */
  changeLockTarget(avatar: SceneFightAvatar, attack: boolean, act: boolean): void {
    if (!isFighter(avatar) || avatar.id === 0 || avatar.isDead() || avatar.info?.isMine) return;
    if (avatar.id !== this.lockId) {
      // During a fight, a click on somebody whom the attack mode protects doesn't change the target.
      const isFighting = lead.type !== null || (ActMyseflManager.ins().executer?.isAttackAction() ?? false);
      if (attack || !isFighting || !isProtected(avatar)) this.lock(avatar.id, true);
      if (isPlayer(avatar)) showPlayer(avatar);
      // An automatic fight that attacks a monster leaves the window of a player open.
      else if (!attack || lead.type === null)
        WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_CHECH_SMALL_PLAYER);
    }
    if (act) ActMyseflManager.ins().parseAction(avatar, attack);
  }

  /** Handles a click on an object: selects it and starts the usual action. With `attack` the own player attacks it. */
  lockTargetHandler(object: SceneUnit, attack = false): void {
    this.doSelectOnMouseOver(object, true);
    if (isFighter(object)) this.changeLockTarget(object, attack, true);
    else ActMyseflManager.ins().parseAction(object, attack);
  }

  changeLock(avatar: SceneFightAvatar | null): void {
    if (avatar && !avatar.isDead()) this.lock(avatar.id, true);
  }

  /**
   * Chooses the nearest monster or player that may be attacked as the target, and the next one with each further
   * call. Returns false if there is none.
   */
  autoChangeTarget(monsters = true): boolean {
    const list = monsters ? findEnemyMonsters() : findEnemyPlayers();
    const next = list[(list.findIndex(({ id }) => id === this.lockId) + 1) % list.length];
    if (!next || next.isDead()) return false;
    this.lockTargetHandler(next);
    this.lock(next.id, true);
    this.protectedId = isProtected(next) ? next.id : 0;
    return true;
  }

  /** Marks an object as the one under the pointer. `over` is false when the pointer has left it. */
  doSelectOnMouseOver(object: SceneUnit | null, over: boolean): void {
    const isShown = object?.onStage;
    if (object && isShown && !over) {
      object.mouseOut();
      return;
    }
    const next = isShown ? object : null;
    if (next === this.hovered) return;
    this.hovered?.mouseOut();
    this.hovered = next;
    ActMyseflManager.ins().curMouseUnder = next;
    next?.mouseOver();
  }

  /** Finds and marks the object under the pointer. The names of drops lie above all figures. */
  checkObjUnserMouse(): SceneUnit | null {
    const { assets } = BaseSceneManager;
    const label = ConItemNameMgr.ins().getSceneItemNameUnderMouse();
    const object = label
      ? assets.getItem(label.id)
      : assets.getObjectsUnderMouse().find((unit) => unit.onStage && TOUCHABLE[unit.type]?.(unit));
    this.doSelectOnMouseOver(object ?? null, true);
    return this.hovered;
  }

  /** Handles a click that hit no other object during an automatic action: goes to the NPC under the pointer, if any. */
  checkNpcUnserMouse(): void {
    const [npc] = BaseSceneManager.assets.getOjbsUnderMouseByType(AnimaType.NPC) as SceneNpc[];
    if (!npc?.info) return;
    if (npc.info.info.npcDis === WALK_FIRST) this.lockTargetHandler(npc);
    else TaskTraceModel.ins().clickNpc(npc.id);
  }

  /**
   * Starts the attack of a mage or taoist who has clicked the same target twice, however slowly. `double` says that
   * it was a quick double click.
   */
  checkCustomAttack(object: SceneUnit | null, double: boolean): void {
    const fighter = isFighter(object) ? object : null;
    if (GConst.MYJOB === JobEnum.Warrior || object !== fighter) return;
    const { lastClicked } = this;
    if (lastClicked && (double || fighter === lastClicked)) {
      const parser = ActMyseflManager.ins();
      parser.isDoubleClick = true;
      parser.parseAction(fighter, true);
      parser.isDoubleClick = false;
    }
    if (!double) this.lastClicked = fighter;
  }

  /** Handles a click on an object. Returns false if there is none, so that the click is for the ground. */
  mouseClickSceneUnit(object: SceneUnit | null, shift = false): boolean {
    if (!object) return false;
    this.protectedId = 0;
    if (object.type === AnimaType.ITEM) {
      TargetSelectManager.dropClicked.run(object as DropItem);
    } else if (object.type === AnimaType.NPC) {
      this.clickNpc(object as SceneNpc, shift);
    } else {
      this.lockTargetHandler(object, shift);
      if (isFighter(object)) TargetSelectManager.fighterClicked.run(object);
    }
    return true;
  }

  reset(): void {
    this.lastClicked = null;
    this.doSelectOnMouseOver(null, false);
    this.lock(this.lockId, false);
  }

  private clickNpc(npc: SceneNpc, shift: boolean): void {
    const row = npc.info?.info;
    if (!row) return;
    if (row.npcDis === WALK_FIRST) this.lockTargetHandler(npc, shift);
    else TaskTraceModel.ins().clickNpc(row.id);
  }

  /** Forgets a player, monster or other object that has died or left the map. */
  private onGone(id: number, _kind?: AnimaType): void {
    const isGone = (object: SceneUnit | null) => object !== null && (object.id === id || !object.onStage);
    this.lock(id, false);
    if (isGone(this.hovered)) this.doSelectOnMouseOver(null, false);
    if (isGone(this.lastClicked)) this.lastClicked = null;
  }

  /** Lets a warrior attack his target, because the player has pressed Shift. */
  private onShift(): void {
    const isBusy = lead.isAutoDoding || BaseSceneManager.myPlayer.isFighting();
    if (GConst.MYJOB === JobEnum.Warrior && !isBusy)
      ActMyseflManager.ins().parseAction(this.getLockObj(), true);
  }

  /** The attack mode has changed: updates the ring around the target, whose colour says whether it may be attacked. */
  private onPkMode(): void {
    // An automatic fight may have given up this target, because the old mode protected it.
    this.changeLock(BaseSceneManager.assets.getAvatarFight(this.protectedId) ?? null);
    this.protectedId = 0;
    if (isPlayer(this.locked)) this.locked.setBeLocked(true);
  }
}

/** Opens the small window that describes a player, if the map allows it. */
function showPlayer(player: ScenePlayer): void {
  const isAllowed = ConfigData.ins().WorldMapInfo[GConst.curSceneId]?.isLookInfo;
  if (!isAllowed && !isFlagFightMode()) {
    notices.tip(Lang.get('lookinfo_tips'));
    return;
  }
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_CHECH_SMALL_PLAYER, player.info);
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BOSS_BLOOD);
}

/** Returns the objects of a kind near the player, the nearest first. */
function listAround<T extends SceneFightAvatar>(kind: AnimaType): T[] {
  const { assets } = BaseSceneManager;
  return assets
    .getDisObjArr(GConst.MAX_GRID_DISTANCE, kind)
    .map(({ id }) => assets.getObj(id, kind) as T | undefined)
    .filter((avatar): avatar is T => avatar !== undefined);
}

const findEnemyMonsters = () =>
  listAround<Monster>(AnimaType.Monster).filter((monster) => canAttakMonsterByPKModel(monster));

/**
 * Returns the players that may be attacked. In the peaceful attack mode that is nobody: then the mode is changed
 * first, so that all players are targets.
 */
function findEnemyPlayers(): ScenePlayer[] {
  const players = listAround<ScenePlayer>(AnimaType.Player);
  if (GConst.pkMode !== GConst.PK_MODE0) return players.filter((player) => canAttakPlayerByPKModel(player));
  if (players.length === 0) return [];
  const hasChanged = PkModeService.ins().change(GConst.PK_MODE1);
  return hasChanged ? players : [];
}
