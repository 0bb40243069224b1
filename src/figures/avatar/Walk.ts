import { MoveType } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { StateInputType } from '../../core/kinds';
import { Logger } from '../../core/Logger';
import { TimerManager } from '../../core/TimerManager';
import { type DisplayNode, Tween } from '../../engine';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { SceneCreaturePro } from '../records';
import type { SceneUnit } from '../SceneUnit';
import type { ExeActionInfo } from './ExeActionInfo';
import { StateInput } from './StateInput';

/** A step that follows within this time keeps the figure walking. */
const SETTLE_MS = 35;

/** A figure that can walk. */
interface Walker extends SceneUnit {
  isMe(): boolean;
  isDead(): boolean;
  playState(request: StateInput): void;
  resetIdle(): void;
  stopTween(): void;
  onUpdatePos(): void;
  onMoveDone(): void;
}

/** Takes a figure from one cell to the next. */
export class Walk {
  /** Between the start of a step and the moment the figure stands again. */
  isMoving = false;
  // One of each for all steps.
  private readonly moved = () => this.avatar.onUpdatePos();
  private readonly arrived = () => this.avatar.onMoveDone();

  constructor(private readonly avatar: Walker) {}

  /** Milliseconds that a move takes: a step that begins off the middle of its cell takes less or more. */
  getTime({ tx, ty, speedAdd, moveType }: ExeActionInfo): number {
    const { avatar } = this;
    if (ZelMapUtil.getDistance(avatar.logicPos, { x: tx, y: ty }) === 0) return 0;
    const { x, y } = ZelMapUtil.toLocalByXY(tx, ty);
    const [pixels, isAcross] = ZelMapUtil.getDistanceDirByPos(avatar.x, avatar.y, x, y);
    const cell = isAcross ? ZelMapUtil.getGridWidth() : ZelMapUtil.getGridHeight();
    const own = avatar.info instanceof SceneCreaturePro ? avatar.info.movespeed : GConst.TIME_MOVE_ONCE;
    const speed = moveType === MoveType.Run ? (own + speedAdd) / 2 : own + speedAdd;
    return Math.floor((speed * pixels) / cell);
  }

  start(move: ExeActionInfo): void {
    const { avatar } = this;
    const { logicPos } = avatar;
    const { tx, ty, moveType, dir } = move;
    if (logicPos.x === tx && logicPos.y === ty) {
      Logger.log('Avatar原地移动。。。');
      return;
    }
    avatar.stopTween();
    TimerManager.clear(this, this.settle);
    if (GConst.isBackStage) {
      logicPos.x = tx;
      logicPos.y = ty;
      avatar.updatePos();
      avatar.onMoveDone();
      return;
    }
    this.isMoving = true;
    const type = moveType === MoveType.Walk ? StateInputType.walk : StateInputType.run;
    avatar.playState(StateInput.create(type, dir));
    const time = this.getTime(move);
    logicPos.x = tx;
    logicPos.y = ty;
    const { x, y } = ZelMapUtil.toLocalByXY(tx, ty);
    // Only the own player is followed frame by frame; of the others there may be hundreds.
    const onUpdate = avatar.isMe() ? this.moved : undefined;
    Tween.to<DisplayNode>(avatar, { x, y }, time, { onUpdate, onEnd: this.arrived });
  }

  /** A step is done: the figure stands soon, unless the next one follows. */
  end(): void {
    TimerManager.once(SETTLE_MS, this, this.settle);
  }

  /** Ends it where the figure is. */
  stop(): void {
    this.avatar.stopTween();
    TimerManager.clear(this, this.settle);
    this.isMoving = false;
  }

  private settle(): void {
    this.isMoving = false;
    if (!this.avatar.isDead()) this.avatar.resetIdle();
  }
}
