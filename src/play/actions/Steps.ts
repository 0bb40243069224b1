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

/** A step that was to go farther begins where the player no longer is. */
const LONGEST_STEP = 2;

interface StepRunner extends Runner {
  readonly planner: GoalPlanner;
  /** False when the player can't act at all. */
  canExtAction(): boolean;
  onStepTaken(): void;
}

/** The own player's feet: one step at a time, each told to the server, which answers before the next. */
export class Steps {
  /** The step that is under way. Whatever stops the figure ends it. */
  private motion: Motion | null = null;
  /** A step was refused because the last one has no answer yet: it starts with the answer. */
  private awaitsAnswer = false;
  /** The server has put the player elsewhere: the steps that were planned begin in the wrong place. */
  isOffCourse = false;
  /** Steps that the server has refused, one after the other. */
  private refusals = 0;
  /** He has been told why he can't go on; until he does. */
  private isTurnedBack = false;
  /** When the step that is under way is over. */
  private endsAt = 0;
  /** Milliseconds of this frame that came after the end of the last step: the next one has used them. */
  private late = 0;

  constructor(private readonly executer: StepRunner) {}

  private get me(): PlayerMyself {
    return BaseSceneManager.myPlayer;
  }

  get isMoving(): boolean {
    return this.motion?.over === false;
  }

  /** Whether a new step may start now. */
  moveCheck(): boolean {
    if (this.me.lockMove) {
      Logger.log('移动太频繁');
      this.awaitsAnswer = true;
      return false;
    }
    return this.mayWalk();
  }

  /** Whether the player may go anywhere, be it after the step that has no answer yet. */
  private mayWalk(): boolean {
    const { me } = this;
    if (!this.executer.canExtAction()) return false;
    return !me.notMoveInStates() && !lead.isLock && !NewSkillManager.ins().currSpeciaSkill;
  }

  /** Before a siege begins nobody leaves the safe area; says so. */
  mayEnter(x: number, y: number): boolean {
    const isClosed =
      GConst.curSceneId === GConst.SCENE_GC_W &&
      SiegeWarModel.ins().isGuildWarPreShowTime() &&
      !ZelAstar.isSafePoint(x, y);
    if (isClosed && !this.isTurnedBack) notices.tip('攻城战未开始，无法自由出入安全区');
    this.isTurnedBack = isClosed;
    return !isClosed;
  }

  /** One step toward a cell, one or two cells long; around what is in the way. */
  getAMoveInfoToPoint(x: number, y: number, pixelX?: number, pixelY?: number): ExeActionInfo | null {
    const { me } = this;
    const goal = { x, y };
    const far = ZelMapUtil.getDistance(me.logicPos, goal);
    if (far === 0) return null;
    const direction =
      pixelX === undefined || pixelY === undefined
        ? ZelMapUtil.getDirByPoint(me.logicPos, goal)
        : ZelMapUtil.getDirByXY(me.x, me.y, pixelX, pixelY);
    const near = ZelMapUtil.getPos(me.logicPos, direction, 1);
    let step: Cell | undefined = near;
    if (ZelAstar.isBlock(near)) {
      step = this.executer.planner.findWay(1, goal, MoveType.Walk)?.paths[0];
      // Where no way leads around his own followers, the player walks through them.
      if (!step && BaseSceneManager.assets.isBlockedByOwn(near)) step = near;
    } else if (far > 2) {
      const next = ZelMapUtil.getPos(me.logicPos, direction, 2);
      if (!ZelAstar.isBlock(next)) step = next;
    }
    return step ? ExeActionInfo.step(step.x, step.y, MoveType.Run) : null;
  }

  /** One step that way; around what stands in front of a free cell, and through the player's own followers. */
  toward(direction: Direction, most: 1 | 2): ExeActionInfo | null {
    const { logicPos } = this.me;
    const near = ZelMapUtil.getPos(logicPos, direction, 1);
    const far = ZelMapUtil.getPos(logicPos, direction, 2);
    const reachesFar = most === 2 && !ZelAstar.isBlock(far);
    const isBlocked = ZelAstar.isBlock(near);
    if (isBlocked && reachesFar) return this.getAMoveInfoToPoint(far.x, far.y);
    if (isBlocked && !BaseSceneManager.assets.isBlockedByOwn(near)) return null;
    const { x, y } = reachesFar ? far : near;
    return ExeActionInfo.step(x, y, MoveType.Run);
  }

  /** The step toward the pointer. */
  toPointer(): ExeActionInfo | null {
    const { assets } = BaseSceneManager;
    const { x, y } = assets.getMouseLogicPos();
    const pointer = assets.getMousePos();
    return this.getAMoveInfoToPoint(x, y, pointer.x, pointer.y);
  }

  /**
   * Takes a step that the player's hands ask for: at once, also off the end of the one that is under way, or when that
   * or a stroke is over. It takes the place of the last one that waits. @returns false when he can go nowhere now.
   */
  steer(step: ExeActionInfo): boolean {
    const { me, executer } = this;
    const { tx, ty } = step;
    const isNear = ZelMapUtil.getDistance(me.logicPos, { x: tx, y: ty }) <= LONGEST_STEP;
    if (!isNear || !this.mayWalk() || !this.mayEnter(tx, ty)) {
      step.recyle();
      return false;
    }
    const goesOn =
      this.isMoving && ZelMapUtil.getDirByXY(me.logicPos.x, me.logicPos.y, tx, ty) === me.getDir();
    if (goesOn || me.lockMove || this.isBusy || this.isAhead) {
      this.awaitsAnswer ||= me.lockMove;
      executer.agenda.delay(step);
    } else {
      this.start(step);
      // Wherever he is bound, the way there begins elsewhere now.
      this.isOffCourse = true;
    }
    return true;
  }

  /** The figure has hardly left: with each turn that began now its place would run farther ahead of what is seen. */
  private get isAhead(): boolean {
    const { me } = this;
    return this.isMoving && ZelMapUtil.getDistance(ZelMapUtil.toLogicByXY(me.x, me.y), me.logicPos) > 1;
  }

  /** A stroke or cast is under way; a blow that was taken holds nobody. */
  private get isBusy(): boolean {
    return (
      !this.isMoving && ActMyseflManager.ins().isExecute() && this.me.getStateInput() !== StateInputType.stuck
    );
  }

  /** Takes the next step of a way, now or after what is under way. */
  doMove(step: ExeActionInfo): void {
    if (this.isMoving || this.isBusy) this.executer.agenda.putFirst(step);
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
    } else TimerManager.frameOnce(1, this, this.goOn);
    step.recyle();
  }

  /** A step that leads nowhere is over at once. */
  private goOn(): void {
    if (!this.isMoving && !ActMyseflManager.ins().isExecute()) this.executer.onActionDone();
  }

  /** The server has put the player back. @returns how often in a row: each time he waits longer with the next step. */
  countRefusal(): number {
    this.isOffCourse = true;
    return ++this.refusals;
  }

  /** The server knows the player on that cell, after a step of that kind. */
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

  /** Stops where the player is. */
  clear(): void {
    if (this.isMoving) Tween.kill(this.me);
  }

  private walk(x: number, y: number, type: MoveType): void {
    const { me } = this;
    const place = { ...ZelMapUtil.toLocalByXY(x, y) };
    const [pixels, isAcross] = ZelMapUtil.getDistanceDirByPos(me.x, me.y, place.x, place.y);
    const cells = pixels / (isAcross ? ZelMapUtil.getGridWidth() : ZelMapUtil.getGridHeight());
    const { movespeed } = RoleModel.ins().info;
    const time = Math.floor(cells * (type === MoveType.Run ? movespeed / 2 : movespeed));
    const direction = ZelMapUtil.getDirByXY(me.x, me.y, place.x, place.y);
    const used = Math.min(this.late, time);
    const left = time - used;
    ActMyseflManager.ins().startExecute(left);
    me.logicPos.x = x;
    me.logicPos.y = y;
    const action = type === MoveType.Run ? StateInputType.run : StateInputType.walk;
    me.handState(StateInput.create(action, direction));
    this.endsAt = Clock.now + left;
    if (used > 0) {
      const part = used / time;
      const [x, y] = [me.x + (place.x - me.x) * part, me.y + (place.y - me.y) * part];
      me.position.set(Math.trunc(x), Math.trunc(y));
      BaseSceneManager.updateMyLocalPos();
    }
    this.motion = Tween.to<PlayerMyself>(me, place, left, {
      // The camera follows: between pixels, all names and the ground would blur.
      wholePixels: true,
      onUpdate: BaseSceneManager.updateMyLocalPos,
      onEnd: this.moveOver,
    });
  }

  private readonly moveOver = () => {
    this.late = Math.max(Clock.now - this.endsAt, 0);
    if (!ActMyseflManager.ins().isExecute()) this.executer.onActionDone();
    this.late = 0;
    Observer.ins().notify(SceneObjEvent.MAINPLAYER_UPDATE_POS);
    safeZone.check(this.me.logicPos);
  };
}
