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

/** Townspeople with this reach are walked to like any other target. */
const WALKED_TO = 2;

const isPlayer = (object: SceneUnit | null): object is ScenePlayer => object?.type === AnimaType.Player;
const isMonster = (object: SceneUnit | null): object is Monster => object?.type === AnimaType.Monster;
const isFighter = (object: SceneUnit | null): object is SceneFightAvatar =>
  isPlayer(object) || isMonster(object);

/** What the pointer can be over, and when. */
const TOUCHABLE: Partial<Record<AnimaType, (object: SceneUnit) => boolean>> = {
  [AnimaType.ITEM]: () => true,
  [AnimaType.Port]: () => true,
  [AnimaType.Collection]: () => true,
  [AnimaType.NPC]: (npc) => (npc as SceneNpc).info?.cantouch ?? false,
  [AnimaType.Player]: (player) => player !== BaseSceneManager.myPlayer && !(player as ScenePlayer).isDead(),
  [AnimaType.Monster]: (monster) => isOpenTo(monster as Monster),
};

/** Whose summoned monsters can be touched may be attacked itself. */
function isOpenTo(monster: Monster): boolean {
  const { info } = monster;
  if (!info || info.isMine || info.type === AnimaType.SceneHero || monster.isDead()) return false;
  const owner = BaseSceneManager.assets.getPlayer(info.ownerId);
  return !owner || canAttakPlayerByPKModel(owner);
}

/** Whom the pointer is over, whom the own player has locked to fight, and what a click on somebody does. */
export class TargetSelectManager extends BaseClass {
  static readonly dropClicked = new Hook<[drop: DropItem]>();
  /** A player or monster was clicked, and is the target now. */
  static readonly fighterClicked = new Hook<[fighter: SceneFightAvatar]>();
  /** Somebody is the target no longer. */
  static readonly released = new Hook<[id: number]>();

  private lockId = 0;
  private locked: SceneFightAvatar | null = null;
  private hovered: SceneUnit | null = null;
  /** Mages and taoists attack whom they click a second time. */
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

  /** The target while it lives and shows; one that doesn't is released. */
  getLockObj(): SceneFightAvatar | null {
    const { lockId } = this;
    if (lockId === 0) return null;
    const avatar = BaseSceneManager.assets.getAvatarFight(lockId);
    if (avatar?.onStage && !avatar.isDead()) return avatar;
    this.lock(lockId, false);
    return null;
  }

  /** There is one lock: a new one takes the place of the old. */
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

  /** Locks a player or monster, shows who it is, and may go for it at once. */
  changeLockTarget(avatar: SceneFightAvatar, attack: boolean, act: boolean): void {
    if (!isFighter(avatar) || avatar.id === 0 || avatar.isDead() || avatar.info?.isMine) return;
    if (avatar.id !== this.lockId) {
      // A look at a bystander leaves a fight with its target.
      const isFighting = lead.type !== null || (ActMyseflManager.ins().executer?.isAttackAction() ?? false);
      if (attack || !isFighting || !isProtected(avatar)) this.lock(avatar.id, true);
      if (isPlayer(avatar)) showPlayer(avatar);
      // Whoever fights by himself may look at somebody meanwhile.
      else if (!attack || lead.type === null)
        WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_CHECH_SMALL_PLAYER);
    }
    if (act) ActMyseflManager.ins().parseAction(avatar, attack);
  }

  lockTargetHandler(object: SceneUnit, attack = false): void {
    this.doSelectOnMouseOver(object, true);
    if (isFighter(object)) this.changeLockTarget(object, attack, true);
    else ActMyseflManager.ins().parseAction(object, attack);
  }

  changeLock(avatar: SceneFightAvatar | null): void {
    if (avatar && !avatar.isDead()) this.lock(avatar.id, true);
  }

  /** Locks the nearest one that may be attacked, and the next of them each time. */
  autoChangeTarget(monsters = true): boolean {
    const list = monsters ? listMonsters() : listPlayers();
    const next = list[(list.findIndex(({ id }) => id === this.lockId) + 1) % list.length];
    if (!next || next.isDead()) return false;
    this.lockTargetHandler(next);
    return true;
  }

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

  /** Finds what the pointer is over. The names of drops lie above everybody. */
  checkObjUnserMouse(): SceneUnit | null {
    const { assets } = BaseSceneManager;
    const label = ConItemNameMgr.ins().getSceneItemNameUnderMouse();
    const object = label
      ? assets.getItem(label.id)
      : assets.getObjectsUnderMouse().find((one) => one.onStage && TOUCHABLE[one.type]?.(one));
    this.doSelectOnMouseOver(object ?? null, true);
    return this.hovered;
  }

  /** While the player fights or walks by itself a single click still reaches townspeople. */
  checkNpcUnserMouse(): void {
    const [npc] = BaseSceneManager.assets.getOjbsUnderMouseByType(AnimaType.NPC) as SceneNpc[];
    if (!npc?.info) return;
    if (npc.info.info.npcDis === WALKED_TO) {
      lead.stop.run();
      this.lockTargetHandler(npc);
    } else {
      TaskTraceModel.ins().clickNpc(npc.id);
    }
  }

  /** Mages and taoists attack by clicking twice, at whatever pace. */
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

  /** @returns false when the click is for the ground. */
  mouseClickSceneUnit(object: SceneUnit | null, shift = false): boolean {
    if (!object) return false;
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
    if (row.npcDis === WALKED_TO) this.lockTargetHandler(npc, shift);
    else TaskTraceModel.ins().clickNpc(row.id);
  }

  /** Somebody has died or left the map. */
  private onGone(id: number, _kind?: AnimaType): void {
    const isOver = (object: SceneUnit | null) => object !== null && (object.id === id || !object.onStage);
    this.lock(id, false);
    if (isOver(this.hovered)) this.doSelectOnMouseOver(null, false);
    if (isOver(this.lastClicked)) this.lastClicked = null;
  }

  /** The warrior's attack key. */
  private onShift(): void {
    const isBusy = lead.isAutoDoding || BaseSceneManager.myPlayer.isFighting();
    if (GConst.MYJOB === JobEnum.Warrior && !isBusy)
      ActMyseflManager.ins().parseAction(this.getLockObj(), true);
  }

  /** The ring's colour says whether a player may be attacked. */
  private onPkMode(): void {
    if (isPlayer(this.locked)) this.locked.setBeLocked(true);
  }
}

function showPlayer(player: ScenePlayer): void {
  const isOpen = ConfigData.ins().WorldMapInfo[GConst.curSceneId]?.isLookInfo;
  if (!isOpen && !isFlagFightMode()) {
    notices.tip(Lang.get('lookinfo_tips'));
    return;
  }
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_CHECH_SMALL_PLAYER, player.info);
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BOSS_BLOOD);
}

/** Nearest first. */
function listAround<T extends SceneFightAvatar>(kind: AnimaType): T[] {
  const { assets } = BaseSceneManager;
  return assets
    .getDisObjArr(GConst.MAX_GRID_DISTANCE, kind)
    .map(({ id }) => assets.getObj(id, kind) as T | undefined)
    .filter((one): one is T => one !== undefined);
}

const listMonsters = () =>
  listAround<Monster>(AnimaType.Monster).filter((one) => canAttakMonsterByPKModel(one));

/** In peace nobody may be attacked: whoever looks for a player wants to fight, and everybody is a target. */
function listPlayers(): ScenePlayer[] {
  const players = listAround<ScenePlayer>(AnimaType.Player);
  if (GConst.pkMode !== GConst.PK_MODE0) return players.filter((one) => canAttakPlayerByPKModel(one));
  const goes = players.length > 0 && PkModeService.ins().change(GConst.PK_MODE1);
  return goes ? players : [];
}
