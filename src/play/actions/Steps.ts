import { MoveType } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { type Direction, StateInputType } from '../../core/kinds';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { Clock, type Motion, Tween } from '../../engine';
import { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import { StateInput } from '../../figures/avatar/StateInput';
import type { Cell } from '../../grid/AStar';
import { ZelAstar } from '../../grid/ZelAstar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { RoleModel } from '../../model/role/RoleModel';
import { SiegeWarModel } from '../../model/war/SiegeWarModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneObjEvent } from '../../world/events';
import { lead } from '../../world/lead';
import type { PlayerMyself } from '../../world/PlayerMyself';
import { SceneService } from '../../world/SceneService';
import { NewSkillManager } from '../skill/NewSkillManager';
import { ActMyseflManager } from './ActMyseflManager';
import type { GoalPlanner } from './GoalPlanner';
import type { Runner } from './Runner';
import { safeZone } from './SafeZone';

/**
 * The longest step, in cells. A longer one was planned before the server moved the player elsewhere, and is dropped.
 */
const LONGEST_STEP = 2;

/** The part of `ActExecuter` that this class needs besides `Runner`. */
interface StepRunner extends Runner {
  readonly planner: GoalPlanner;
  /** Whether the player can act. If he can't, his goal is forgotten. */
  canExtAction(): boolean;
  /** The player has begun a step to another cell. */
  onStepTaken(): void;
}

/**
 * Moves the own player step by step. The server is told of each step when it begins, and must answer before the next
 * one can begin.
 */
export class Steps {
  /**
   * The movement of the figure during the present step. It is over when the step ends or something stops the figure.
   */
  private motion: Motion | null = null;
  /** A new step had to wait for the server's answer to the last one. It starts when the answer arrives. */
  private awaitsAnswer = false;
  /** The player is no longer on the way that was planned, so its steps begin at the wrong cell. */
  isOffCourse = false;
  /** How many steps in a row the server has refused. */
  private refusals = 0;
  /**
   * Whether the player has been told why he can't leave the safe area. It prevents that the message repeats with each
   * try.
   */
  private wasToldWhy = false;
  /** When the present step ends, by `Clock.now`. */
  private endsAt = 0;
  /**
   * Milliseconds between the end of the last step and this frame. The next step starts that much farther on, so that
   * the player moves evenly. 0 unless a step has ended in this frame.
   */
  private overdue = 0;

  constructor(private readonly executer: StepRunner) {}

  private get me(): PlayerMyself {
    return BaseSceneManager.myPlayer;
  }

  /** Whether the figure is moving to another cell. */
  get isMoving(): boolean {
    return this.motion?.over === false;
  }

  /** Whether a new step may start now. If it has to wait for the server's answer, it starts then. */
  moveCheck(): boolean {
    if (this.me.lockMove) {
      Logger.log('移动太频繁');
      this.awaitsAnswer = true;
      return false;
    }
    return this.isFree();
  }

  /** Whether nothing holds the player on his cell. A step that has no answer yet doesn't count. */
  private isFree(): boolean {
    const { me } = this;
    if (!this.executer.canExtAction()) return false;
    return !me.notMoveInStates() && !lead.isLock && !NewSkillManager.ins().currSpeciaSkill;
  }

  /**
   * Before a siege begins, players can't leave the safe area. Returns true if the cell is outside, and tells the
   * player why he can't go there.
   */
  refuseEntry(x: number, y: number): boolean {
    const isClosed =
      GConst.curSceneId === GConst.SCENE_GC_W &&
      SiegeWarModel.ins().isGuildWarPreShowTime() &&
      !ZelAstar.isSafePoint(x, y);
    if (isClosed && !this.wasToldWhy) notices.tip('攻城战未开始，无法自由出入安全区');
    this.wasToldWhy = isClosed;
    return isClosed;
  }

  /**
   * Returns the next step toward a cell, one or two cells long. It leads around an obstacle. `pixelX` and `pixelY`
   * are the exact place toward which the player moves. Returns null if the player is there or no way exists.
   */
  getAMoveInfoToPoint(x: number, y: number, pixelX?: number, pixelY?: number): ExeActionInfo | null {
    const { me } = this;
    const goal = { x, y };
    const distance = ZelMapUtil.getDistance(me.logicPos, goal);
    if (distance === 0) return null;
    const direction =
      pixelX === undefined || pixelY === undefined
        ? ZelMapUtil.getDirByPoint(me.logicPos, goal)
        : ZelMapUtil.getDirByXY(me.x, me.y, pixelX, pixelY);
    const near = ZelMapUtil.getPos(me.logicPos, direction, 1);
    let step: Cell | undefined = near;
    if (ZelAstar.isBlock(near)) {
      step = this.executer.planner.findWay(1, goal, MoveType.Walk)?.paths[0];
      // If no way leads around the player's own followers, he walks through them.
      if (!step && BaseSceneManager.assets.isBlockedByOwn(near)) step = near;
    } else if (distance > 2) {
      const next = ZelMapUtil.getPos(me.logicPos, direction, 2);
      if (!ZelAstar.isBlock(next)) step = next;
    }
    return step ? ExeActionInfo.step(step.x, step.y, MoveType.Run) : null;
  }

  /**
   * Returns a step in a direction, at most `most` cells long. It leads around a figure if the cell behind it is free,
   * and through the player's own followers. Null if the way is blocked.
   */
  findStepToward(direction: Direction, most: 1 | 2): ExeActionInfo | null {
    const { logicPos } = this.me;
    const near = ZelMapUtil.getPos(logicPos, direction, 1);
    const far = ZelMapUtil.getPos(logicPos, direction, 2);
    const reachesFar = most === 2 && !ZelAstar.isBlock(far);
    if (ZelAstar.isBlock(near)) {
      if (reachesFar) return this.getAMoveInfoToPoint(far.x, far.y);
      if (!BaseSceneManager.assets.isBlockedByOwn(near)) return null;
    }
    const { x, y } = reachesFar ? far : near;
    return ExeActionInfo.step(x, y, MoveType.Run);
  }

  /** Returns the next step toward the pointer, or null if the player can't get nearer. */
  findStepToPointer(): ExeActionInfo | null {
    const { assets } = BaseSceneManager;
    const { x, y } = assets.getMouseLogicPos();
    const pointer = assets.getMousePos();
    return this.getAMoveInfoToPoint(x, y, pointer.x, pointer.y);
  }

  /**
   * Takes a step that the player steers. If he walks on in the same direction, or an attack lasts, the step starts
   * after that. If he turns, it starts at once. It replaces a step that still waits. Returns false if he can't go
   * there now.
   */
  takeManualStep(step: ExeActionInfo): boolean {
    const { me, executer } = this;
    const { tx, ty } = step;
    const isNear = ZelMapUtil.getDistance(me.logicPos, { x: tx, y: ty }) <= LONGEST_STEP;
    if (!isNear || !this.isFree() || this.refuseEntry(tx, ty)) {
      step.recyle();
      return false;
    }
    const keepsDirection =
      this.isMoving && ZelMapUtil.getDirByXY(me.logicPos.x, me.logicPos.y, tx, ty) === me.getDir();
    if (keepsDirection || me.lockMove || this.isAttacking || this.isFigureBehind) {
      this.awaitsAnswer ||= me.lockMove;
      executer.agenda.delay(step);
    } else {
      this.start(step);
      // If the player still has a goal, the way there must be planned anew.
      this.isOffCourse = true;
    }
    return true;
  }

  /**
   * Whether the figure is more than one cell behind the cell that the server knows. A turn must wait then, because
   * the distance would grow with each turn.
   */
  private get isFigureBehind(): boolean {
    const { me } = this;
    return this.isMoving && ZelMapUtil.getDistance(ZelMapUtil.toLogicByXY(me.x, me.y), me.logicPos) > 1;
  }

  /** Whether an attack or cast lasts. A player who was hit and staggers can move. */
  private get isAttacking(): boolean {
    return (
      !this.isMoving && ActMyseflManager.ins().isExecute() && this.me.getStateInput() !== StateInputType.stuck
    );
  }

  /** Takes the next step of a way, or puts it back if the player is still busy. */
  doMove(step: ExeActionInfo): void {
    if (this.isMoving || this.isAttacking) this.executer.agenda.putFirst(step);
    else this.start(step);
  }

  private start(step: ExeActionInfo): void {
    const { me, executer } = this;
    const { tx, ty } = step;
    if (tx !== me.logicPos.x || ty !== me.logicPos.y) {
      me.lockMove = true;
      const type = step.moveType || MoveType.Run;
      SceneService.ins().sendMove(tx, ty, type);
      Logger.log('移动目标：', me.logicPos.x, me.logicPos.y, tx, ty);
      this.walk(tx, ty, type);
      executer.onStepTaken();
    } else {
      // The player is on that cell already: the step ends with the next frame.
      TimerManager.frameOnce(1, this, this.endEmptyStep);
    }
    step.recyle();
  }

  private endEmptyStep(): void {
    if (!this.isMoving && !ActMyseflManager.ins().isExecute()) this.executer.onActionDone();
  }

  /**
   * The server has refused a step. Returns how many it has refused in a row: the more, the longer the player waits
   * before he tries again.
   */
  recordRefusal(): number {
    this.isOffCourse = true;
    this.refusals++;
    return this.refusals;
  }

  /**
   * The server has accepted a step, and says on which cell the player is. If that isn't the expected one, he walks
   * there.
   */
  onAnswer(x: number, y: number, type: MoveType): void {
    this.refusals = 0;
    const { logicPos } = this.me;
    if (x !== logicPos.x || y !== logicPos.y) {
      Logger.log('onObjectrMove：服务器校正移动', type);
      this.walk(x, y, type);
      this.isOffCourse = true;
    } else if (this.awaitsAnswer && !ActMyseflManager.ins().isExecute()) {
      this.awaitsAnswer = false;
      this.executer.onActionDone();
    }
  }

  /** Stops the figure where it is. */
  clear(): void {
    if (this.isMoving) Tween.kill(this.me);
  }

  /** Moves the figure to a cell. */
  private walk(x: number, y: number, type: MoveType): void {
    const { me } = this;
    const end = { ...ZelMapUtil.toLocalByXY(x, y) };
    const [pixels, isHorizontal] = ZelMapUtil.getDistanceDirByPos(me.x, me.y, end.x, end.y);
    const cells = pixels / (isHorizontal ? ZelMapUtil.getGridWidth() : ZelMapUtil.getGridHeight());
    // Milliseconds for one cell.
    const { movespeed } = RoleModel.ins().info;
    const time = Math.floor(cells * (type === MoveType.Run ? movespeed / 2 : movespeed));
    const direction = ZelMapUtil.getDirByXY(me.x, me.y, end.x, end.y);
    const elapsed = Math.min(this.overdue, time);
    const timeLeft = time - elapsed;
    ActMyseflManager.ins().startExecute(timeLeft);
    me.logicPos.x = x;
    me.logicPos.y = y;
    const action = type === MoveType.Run ? StateInputType.run : StateInputType.walk;
    me.handState(StateInput.create(action, direction));
    this.endsAt = Clock.now + timeLeft;
    if (elapsed > 0) {
      const part = elapsed / time;
      const startX = me.x + (end.x - me.x) * part;
      const startY = me.y + (end.y - me.y) * part;
      me.position.set(Math.trunc(startX), Math.trunc(startY));
      BaseSceneManager.updateMyLocalPos();
    }
    this.motion = Tween.to<PlayerMyself>(me, end, timeLeft, {
      // The camera follows the player. If it stopped between two pixels, the names and the ground would blur.
      wholePixels: true,
      onUpdate: BaseSceneManager.updateMyLocalPos,
      onEnd: this.moveOver,
    });
  }

  /** The figure has reached the cell: ends the step. */
  private readonly moveOver = () => {
    this.overdue = Math.max(Clock.now - this.endsAt, 0);
    if (!ActMyseflManager.ins().isExecute()) this.executer.onActionDone();
    this.overdue = 0;
    Observer.ins().notify(SceneObjEvent.MAINPLAYER_UPDATE_POS);
    safeZone.check(this.me.logicPos);
  };
}
