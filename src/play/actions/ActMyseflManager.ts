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

/** What can be clicked on the map. */
type Clicked = SceneUnit | SceneItemName;

/** What more may be said of something to do. */
interface Order {
  /** The boss that it is about. */
  boss?: number;
  /** Link that takes the player there, should he not want to walk. */
  jump?: string;
  /** What leads the player by himself wants it: wherever he is bound stays. */
  isAutomatic?: boolean;
}

const STROKES: readonly string[] = [
  EnumPlayerAction.EXECUTE_ACTION_ATTACK_ONCE,
  EnumPlayerAction.EXECUTE_ACTION_ATTACK_TRACE,
  EnumPlayerAction.EXECUTE_ACTION_ATTACK_SKILL,
  EnumPlayerAction.EXECUTE_ACTION_ATTACK_NULL,
];
/** What is done on the way, and leads nobody off it. */
const ON_THE_WAY: readonly string[] = [...STROKES, EnumPlayerAction.EXECUTE_ACTION_PICK];

/** Runs what the door lets in. */
interface Executer {
  readonly goal: ExeActionInfo;
  isAttackAction(): boolean;
  execute(record: ExeActionInfo): void;
  start(): void;
  reset(): void;
  /** The step, strike or cast that was under way is over. */
  onActionDone(): void;
  onSocketClose(): void;
}

/**
 * The one door through which the own player is told to do something. It also holds the lock of a step or a
 * strike: until it is over, no new one starts.
 */
export class ActMyseflManager extends BaseClass {
  /** The own player can act on a map that has loaded. */
  static readonly mapReady = new Hook();
  /** The player sets out to talk to somebody. */
  static readonly callsOn = new Hook();

  /** Enters itself when the map is made. */
  executer: Executer | null = null;
  /** What the pointer is over. */
  curMouseUnder: SceneUnit | null = null;
  /** Set around the second click on the same target. */
  isDoubleClick = false;
  private lockedAt = 0;
  private lockedFor = 0;
  private isStarted = false;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(operationEvents.CHANGE_MAP, this, this.onChangeScene);
    bus.register(SceneEvent.SCENE_OBJECT_LOAD, this, this.onChangeScene);
    bus.register(SOCKET_CLOSE, this, this.onClose);
  }

  /** A click on something of the scene; without an object, on what the pointer is over. */
  parseAction(object: Clicked | null, attacks = false): void {
    const target = object ?? this.curMouseUnder;
    if (!target || BaseSceneManager.myPlayer.isDead() || TaskTraceModel.ins().isGetPreView) return;
    GConst.curAutoTraceNpcId = -1;
    const action = this.chooseAction(target, attacks);
    if (!action) return;
    const entry = target instanceof Monster ? (target.info?.entry ?? 0) : 0;
    const { x, y } = { ...ZelMapUtil.toLogicByXY(target.x, target.y) };
    this.executeAction(action, GConst.curSceneId, x, y, target.id, 0, null, { boss: entry });
  }

  executeAction(
    action: ActionName,
    scene = -1,
    x = 0,
    y = 0,
    target = 0,
    skill = 0,
    wayPoints: readonly Cell[] | null = null,
    { boss = 0, jump = '', isAutomatic = false }: Order = {},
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
      Object.assign(record, { sceneId: npc.sceneID, tx: npc.x, ty: npc.y });
      ActMyseflManager.callsOn.run();
    }
    Object.assign(record, { pathPoints: wayPoints, jump });
    // Whoever clicks again on where he is going to wants nothing else.
    const goesOn = isAutomatic || ON_THE_WAY.includes(action) || this.executer?.goal.equil(record);
    if (!goesOn) journey.cancel();
    if (STROKES.includes(action) && lead.type === null) lead.begun.run(false);
    this.execute(record);
    const isHunt = action === EnumPlayerAction.KILL_MONSTER_ENTRYID && target !== 0;
    Observer.ins().notify(GameEvent.XUNLU_KILL_BOSS, [isHunt ? target : boss]);
    Observer.ins().notify(SceneEvent.UPDATE_ATTACK, [target]);
  }

  createAction(action: ActionName, scene = -1, x = 0, y = 0, target = 0, skill = 0): ExeActionInfo {
    return Object.assign(ExeActionInfo.getNewInfo(), {
      action,
      sceneId: scene < 1 ? GConst.curSceneId : scene,
      tx: x,
      ty: y,
      targetId: target,
      skillId: skill,
    });
  }

  execute(record: ExeActionInfo): void {
    this.executer?.execute(record);
  }

  /** Locks the player's doings for that many milliseconds; 0 frees them. */
  startExecute(milliseconds: number): void {
    this.lockedAt = Clock.now;
    this.lockedFor = Math.max(milliseconds, 0);
    if (this.lockedFor > 0) TimerManager.once(this.lockedFor, this, this.checkEnd);
    else TimerManager.clear(this, this.checkEnd);
  }

  isExecute(): boolean {
    // Timers may fire a trace of a millisecond early.
    return Clock.now - this.lockedAt < this.lockedFor - 0.5;
  }

  /** Map or own record have come; the player can act when both are there. */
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

  private checkEnd(): void {
    if (!BaseSceneManager.isWorking || this.lockedFor <= 0 || this.isExecute()) return;
    if (!lead.isMouseDown) this.lockedFor = 0;
    this.executer?.onActionDone();
  }

  private chooseAction(target: Clicked, attacks: boolean): EnumPlayerAction | null {
    if (target instanceof Monster) {
      Observer.ins().notify(operationEvents.SHOW_BOSS_PANEL, [target]);
      return attacks ? EnumPlayerAction.EXECUTE_ACTION_ATTACK_TRACE : null;
    }
    if (target instanceof ScenePlayer) {
      if (target.isMe()) return null;
      const goesOn = (attacks || this.isDoubleClick) && SettingModel.ins().data.continueAttack;
      if (goesOn) return EnumPlayerAction.EXECUTE_ACTION_ATTACK_TRACE;
      return attacks ? EnumPlayerAction.EXECUTE_ACTION_ATTACK_ONCE : null;
    }
    if (target instanceof SceneNpc) {
      GConst.curAutoTraceNpcId = target.id;
      return EnumPlayerAction.TEXTLINK_TRACE_NPC;
    }
    if (target instanceof ScenePort) return EnumPlayerAction.EXECUTE_ACTION_TRANSIT;
    if (target instanceof DropItem || target instanceof SceneItemName)
      return EnumPlayerAction.EXECUTE_ACTION_PICK;
    return target instanceof SceneCollect ? EnumPlayerAction.TEXTLINK_TRACE_COLLECT : null;
  }

  private onClose(): void {
    this.executer?.onSocketClose();
  }
}
