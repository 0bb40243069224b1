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

/**
 * Time between the end of a step and the moment the figure stands still. If the next step comes earlier, the
 * figure walks on.
 */
const SETTLE_MS = 35;

/** The properties of a figure that `Walk` uses. */
interface Walker extends SceneUnit {
  isMe(): boolean;
  isDead(): boolean;
  playState(request: StateInput): void;
  resetIdle(): void;
  stopTween(): void;
  onUpdatePos(): void;
  onMoveDone(): void;
}

/** Moves a figure from cell to cell. */
export class Walk {
  /** True from the start of a step until the figure stands still. */
  isMoving = false;
  // Store these functions, in order not to create new ones for every step.
  private readonly onMoved = () => this.avatar.onUpdatePos();
  private readonly onArrived = () => this.avatar.onMoveDone();

  constructor(private readonly avatar: Walker) {}

  /**
   * Milliseconds that a move takes. It depends on the pixels that are left, because the figure may not stand
   * in the middle of its cell.
   */
  getTime({ tx, ty, speedAdd, moveType }: ExeActionInfo): number {
    const { avatar } = this;
    if (ZelMapUtil.getDistance(avatar.logicPos, { x: tx, y: ty }) === 0) return 0;
    const { x, y } = ZelMapUtil.toLocalByXY(tx, ty);
    const [pixels, isAcross] = ZelMapUtil.getDistanceDirByPos(avatar.x, avatar.y, x, y);
    const cell = isAcross ? ZelMapUtil.getGridWidth() : ZelMapUtil.getGridHeight();
    const usualTime = avatar.info instanceof SceneCreaturePro ? avatar.info.movespeed : GConst.TIME_MOVE_ONCE;
    const walkTime = usualTime + speedAdd;
    const timePerCell = moveType === MoveType.Run ? walkTime / 2 : walkTime;
    return Math.floor((timePerCell * pixels) / cell);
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
    // While the page is hidden there are no frames in which the figure could move.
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
    // Only the own player's move is reported in every frame. There may be hundreds of other figures.
    const onUpdate = avatar.isMe() ? this.onMoved : undefined;
    Tween.to<DisplayNode>(avatar, { x, y }, time, { onUpdate, onEnd: this.onArrived });
  }

  /** A step has ended: the figure stands still a moment later, unless the next step comes before. */
  end(): void {
    TimerManager.once(SETTLE_MS, this, this.settle);
  }

  /** Stops the figure where it is. */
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
