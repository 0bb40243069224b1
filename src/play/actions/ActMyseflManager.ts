import { BaseClass } from '../../core/BaseClass';
import { EnumPlayerAction } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Hook } from '../../core/Hook';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { ZelLang } from '../../core/texts/ZelLang';
import { Clock } from '../../engine';
import { type ActionName, ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import { Monster } from '../../figures/avatar/Monster';
import { SceneNpc } from '../../figures/avatar/SceneNpc';
import { ScenePlayer } from '../../figures/avatar/ScenePlayer';
import { DropItem } from '../../figures/drops/DropItem';
import { SceneItemName } from '../../figures/drops/SceneItemName';
import { SceneCollect } from '../../figures/movies/SceneCollect';
import { ScenePort } from '../../figures/movies/ScenePort';
import type { SceneUnit } from '../../figures/SceneUnit';
import type { Cell } from '../../grid/AStar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { journey } from '../../model/map/journey';
import { SettingModel } from '../../model/settings/SettingModel';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { SOCKET_CLOSE } from '../../net/CSSocket';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { SceneEvent } from '../../world/events';
import { lead } from '../../world/lead';
import { OtherActManager } from '../../world/OtherActManager';

/** Everything on the map that the player can click. */
type Clicked = SceneUnit | SceneItemName;

interface ActionDetails {
  /** Entry of the boss to which the action leads; 0 for none. */
  boss?: number;
  /** A link that takes the player to the goal at once, for players who don't want to walk. */
  jump?: string;
}

/** Attacks that become a goal. An attack into the air never does. */
export const ATTACKS: readonly string[] = [
  EnumPlayerAction.EXECUTE_ACTION_ATTACK_ONCE,
  EnumPlayerAction.EXECUTE_ACTION_ATTACK_TRACE,
  EnumPlayerAction.EXECUTE_ACTION_ATTACK_SKILL,
];
/** Actions that only interrupt what the player does: he goes on after them. */
const INTERRUPTIONS: readonly string[] = [
  ...ATTACKS,
  EnumPlayerAction.EXECUTE_ACTION_ATTACK_NULL,
  EnumPlayerAction.EXECUTE_ACTION_PICK,
];
/** Clicks on the ground. `ActExecuter` runs `lead.begun` for them, but only if the player can walk there. */
const GROUND_CLICKS: readonly string[] = [
  EnumPlayerAction.MOUSE_CLICK_TARGET_MOVE,
  EnumPlayerAction.EXECUTE_MOVE_ONCE_MOUSE,
];
/** Ways to the monsters of a task. 挂机 goes on there. */
const TASK_HUNTS: readonly string[] = [
  EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT,
  EnumPlayerAction.AUTO_RAND_KILL_MONSTER,
];

/** The part of `ActExecuter` that this class needs. */
interface Executer {
  readonly goal: ExeActionInfo;
  isAttackAction(): boolean;
  execute(record: ExeActionInfo): void;
  start(): void;
  reset(): void;
  /** A step, attack or cast has ended: starts what follows. */
  onActionDone(): void;
  onSocketClose(): void;
}

/**
 * Every action of the own player starts here, except the steps that he steers with a key, the joystick or a held mouse
 * button (`input/manual.ts`). This class also holds the lock: while a step, attack or cast lasts, no new one starts.
 */
export class ActMyseflManager extends BaseClass {
  /** The map and the player's own data have loaded, so that he can act. */
  static readonly mapReady = new Hook();
  /** The player begins to walk to an NPC. */
  static readonly walksToNpc = new Hook();

  /** `ActExecuter` sets itself here; null before the first map. */
  executer: Executer | null = null;
  /** What is under the pointer; null for nothing. */
  curMouseUnder: SceneUnit | null = null;
  /** True while the second click on the same target is being handled. */
  isDoubleClick = false;
  /** When the lock began, by `Clock.now`. */
  private lockedAt = 0;
  /** Length of the lock in milliseconds; 0 for none. */
  private lockedFor = 0;
  private isStarted = false;
  /** Whether `automatically` is running. */
  private isAutomatic = false;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(operationEvents.CHANGE_MAP, this, this.onChangeScene);
    bus.register(SceneEvent.SCENE_OBJECT_LOAD, this, this.onChangeScene);
    bus.register(SOCKET_CLOSE, this, this.onClose);
  }

  /**
   * Handles a click on `object`, or if it is null, on what is under the pointer. With `attacks` a click on a player
   * or monster starts an attack.
   */
  parseAction(object: Clicked | null, attacks = false): void {
    const target = object ?? this.curMouseUnder;
    if (!target || BaseSceneManager.myPlayer.isDead() || TaskTraceModel.ins().isGetPreView) return;
    GConst.curAutoTraceNpcId = target instanceof SceneNpc ? target.id : -1;
    if (target instanceof Monster) Observer.ins().notify(operationEvents.SHOW_BOSS_PANEL, [target]);
    const action = this.chooseAction(target, attacks);
    if (!action) return;
    const entry = target instanceof Monster ? (target.info?.entry ?? 0) : 0;
    const { x, y } = ZelMapUtil.toLogicByXY(target.x, target.y);
    this.executeAction(action, GConst.curSceneId, x, y, target.id, 0, null, { boss: entry });
  }

  /**
   * Runs `act`, which starts actions that the game has chosen, for example during an automatic fight. All other actions
   * count as the player's own choice.
   */
  automatically(act: () => void): void {
    const wasAutomatic = this.isAutomatic;
    this.isAutomatic = true;
    try {
      act();
    } finally {
      this.isAutomatic = wasAutomatic;
    }
  }

  /** Starts an action. `scene` is the id of the map, −1 or 0 for the present one; `x` and `y` are a cell of it. */
  executeAction(
    action: ActionName,
    scene = -1,
    x = 0,
    y = 0,
    target = 0,
    skill = 0,
    wayPoints: readonly Cell[] | null = null,
    { boss = 0, jump = '' }: ActionDetails = {},
  ): void {
    if (BaseSceneManager.myPlayer.isDead()) {
      Observer.ins().notify(SceneEvent.UPDATE_ATTACK, [0]);
      Logger.log('死亡状态下禁止操作');
      return;
    }
    const record = this.createAction(action, scene, x, y, target, skill);
    const isGiven = action === EnumPlayerAction.EXECUTE_ACTION_SET_PATHS;
    if (action === EnumPlayerAction.TEXTLINK_TRACE_NPC || isGiven) {
      const npc = ClientMovieManager.ins().getNpcInfo(target);
      if (!npc || (isGiven && !wayPoints)) {
        if (isGiven && wayPoints) notices.tip(ZelLang.getLang('err_tonpc'));
        record.recyle();
        return;
      }
      record.sceneId = npc.sceneID;
      record.tx = npc.x;
      record.ty = npc.y;
      ActMyseflManager.walksToNpc.run();
    }
    record.pathPoints = wayPoints;
    record.jump = jump;
    if (ATTACKS.includes(action) && lead.type === null) lead.begun.run(false);
    if (this.isAutomatic || INTERRUPTIONS.includes(action)) this.execute(record);
    else this.executeChoice(record);
    const isHunt = action === EnumPlayerAction.KILL_MONSTER_ENTRYID && target !== 0;
    Observer.ins().notify(GameEvent.XUNLU_KILL_BOSS, [isHunt ? target : boss]);
    Observer.ins().notify(SceneEvent.UPDATE_ATTACK, [target]);
  }

  /** Creates the record of an action, without starting it. */
  createAction(action: ActionName, scene = -1, x = 0, y = 0, target = 0, skill = 0): ExeActionInfo {
    const record = ExeActionInfo.getNewInfo();
    record.action = action;
    record.sceneId = scene < 1 ? GConst.curSceneId : scene;
    record.tx = x;
    record.ty = y;
    record.targetId = target;
    record.skillId = skill;
    return record;
  }

  /** Starts an action that `createAction` has created. */
  execute(record: ExeActionInfo): void {
    this.executer?.execute(record);
  }

  /** Lets no new action start for some milliseconds. 0 ends the lock. */
  startExecute(milliseconds: number): void {
    this.lockedAt = Clock.now;
    this.lockedFor = Math.max(milliseconds, 0);
    if (this.lockedFor > 0) TimerManager.once(this.lockedFor, this, this.checkEnd);
    else TimerManager.clear(this, this.checkEnd);
  }

  /** Whether a step, attack or cast still lasts. */
  isExecute(): boolean {
    // Timers may fire a fraction of a millisecond early.
    return Clock.now - this.lockedAt < this.lockedFor - 0.5;
  }

  /** Runs when the map or the player's own data have loaded. When both are there, the player can act. */
  onChangeScene(): void {
    if (!BaseSceneManager.isReady) return;
    this.start();
    journey.arrive();
    ActMyseflManager.mapReady.run();
  }

  start(): void {
    if (this.isStarted) return;
    this.isStarted = true;
    this.executer?.start();
    OtherActManager.ins().start();
  }

  reset(): void {
    this.isStarted = false;
    journey.forgetPurpose();
    this.startExecute(0);
    this.executer?.reset();
    OtherActManager.ins().reset();
  }

  /** Starts an action that the player has chosen, on the map or in a window. */
  private executeChoice(record: ExeActionInfo): void {
    const { action, sceneId } = record;
    // A second click on the present goal cancels neither the journey nor the task for which the player travels.
    const isSecondClick = this.executer?.goal.equil(record) ?? false;
    const goesOn = isSecondClick && journey.goal !== 0 && !journey.isSettingOut;
    if (!isSecondClick) journey.cancel();
    const isOnThisMap = sceneId === GConst.curSceneId;
    if (isOnThisMap) this.endOtherGoals(action, goesOn);
    this.execute(record);
    // A player who can't leave the map, or is asked first and stays, goes on with what he was doing.
    if (!isOnThisMap && journey.goal !== 0) this.endOtherGoals(action);
  }

  /**
   * Ends the automatic fight, and everything else that would lead the player away from the goal of his action. `goesOn` says
   * that he was on a journey to this goal already.
   */
  private endOtherGoals(action: ActionName, goesOn = false): void {
    if (GROUND_CLICKS.includes(action)) return;
    if (!TASK_HUNTS.includes(action)) lead.stop.run();
    lead.begun.run(true, goesOn);
  }

  /** The time of the lock is over. */
  private checkEnd(): void {
    if (!BaseSceneManager.isWorking || this.lockedFor <= 0 || this.isExecute()) return;
    if (!lead.isMouseDown) this.lockedFor = 0;
    this.executer?.onActionDone();
  }

  /** The action that a click on `target` starts; null for none. */
  private chooseAction(target: Clicked, attacks: boolean): EnumPlayerAction | null {
    if (target instanceof Monster) return attacks ? EnumPlayerAction.EXECUTE_ACTION_ATTACK_TRACE : null;
    if (target instanceof ScenePlayer) {
      if (target.isMe()) return null;
      const attacksOn = (attacks || this.isDoubleClick) && SettingModel.ins().data.continueAttack;
      if (attacksOn) return EnumPlayerAction.EXECUTE_ACTION_ATTACK_TRACE;
      return attacks ? EnumPlayerAction.EXECUTE_ACTION_ATTACK_ONCE : null;
    }
    if (target instanceof SceneNpc) return EnumPlayerAction.TEXTLINK_TRACE_NPC;
    if (target instanceof ScenePort) return EnumPlayerAction.EXECUTE_ACTION_TRANSIT;
    if (target instanceof DropItem || target instanceof SceneItemName)
      return EnumPlayerAction.EXECUTE_ACTION_PICK;
    return target instanceof SceneCollect ? EnumPlayerAction.TEXTLINK_TRACE_COLLECT : null;
  }

  private onClose(): void {
    this.executer?.onSocketClose();
  }
}
