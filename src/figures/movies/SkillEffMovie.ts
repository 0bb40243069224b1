import { type Direction, SkillStage, StateInputType } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import { Tween } from '../../engine';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { SkillModel } from '../../model/skill/SkillModel';
import { PoolAnimation } from '../PoolAnimation';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { SceneSkillEffPro, type StageLook } from '../records';
import { UIMovie } from './UIMovie';

/** A stage of a skill, as the tables describe it. */
interface StageEffect extends StageLook {
  /** The stage, a value of `SkillStage`. */
  readonly s: number;
  /** Whether the stage has no picture. */
  isEmpty(): boolean;
  getResourceID(direction: Direction): string;
}

/** The figure to which an effect flies. */
interface Target {
  readonly id: number;
  readonly x: number;
  readonly y: number;
  isDead(): boolean;
}

/** A parent that removes effects when too many of the same kind play in it. */
interface EffectPlace {
  filterReapeatSkill?(effect: SkillEffMovie): void;
  onRemoveSkillRecorde?(effect: SkillEffMovie): void;
}

/** `subType` of skills whose effects are drawn for both sides, so they are never mirrored. */
const NEVER_MIRRORED = 2;

/**
 * The effect of one stage of a skill. It may wait, then it flies to its target or plays on the spot, and goes
 * back to the pool.
 */
export class SkillEffMovie extends UIMovie {
  /** Pixels above the target's feet to which effects fly. */
  static readonly gap = 45;

  readonly info = new SceneSkillEffPro();
  /** When the skill was cast. Set by the code that creates the movie. */
  bornTime = 0;
  skillId = 0;
  /** Milliseconds that the effect waits before it starts. */
  delayTime = 0;
  /** Name of the sprite sheet. It tells whether two effects look the same. */
  resFileName = '';

  private stage: StageEffect | null = null;
  private target: Target | null = null;
  /** Id of the target when the effect began. Figures come from a pool: one with another id is another figure. */
  private targetId = 0;
  /** The place to which the effect flies, in pixels. */
  private readonly aim = { x: 0, y: 0 };
  /** For the stage `fly`, how many milliseconds it lasts; for other stages, how often the effect plays. */
  private costTime = 0;

  constructor() {
    super();
    this.onceRecycle = true;
    // Don't count who uses the sprite sheet: these effects are too short and frequent.
    this.mainBody.recycleRes = false;
  }

  /**
   * Shows a stage of a skill after `delay` milliseconds. An effect of the stage `fly` moves to the
   * target, or to the aimed place if there is no target; `inPlace` keeps it where it is. `costTime` is the duration of
   * the stage `fly` in milliseconds; for other stages, how often the effect plays.
   */
  showSkill(
    stage: StageEffect | null | undefined,
    direction: Direction,
    _startX: number,
    _startY: number,
    aimX: number,
    aimY: number,
    target: Target | null = null,
    _sound = true,
    delay = 0,
    costTime = 0,
    inPlace = false,
  ): void {
    if (!stage || stage.isEmpty()) {
      this.recycle();
      return;
    }
    this.stopMove();
    this.rotation = 0;
    this.stage = stage;
    this.target = target;
    this.targetId = target?.id ?? 0;
    this.costTime = costTime;
    this.delayTime = delay;
    this.resFileName = stage.getResourceID(direction);
    this.info.info = stage;
    this.info.dir = direction;
    this.info.actionValue = StateInputType.idle;
    this.parts.dir = direction;
    this.takeAim(target?.x ?? aimX, target?.y ?? aimY);
    const isFlying = stage.s === SkillStage.fly && !inPlace;
    if (isFlying && costTime <= 0) {
      this.recycle();
      return;
    }
    const start = isFlying ? this.fly : this.playStage;
    this.visible = !isFlying && delay <= 0;
    if (delay > 0) TimerManager.once(delay, this, start);
    else start.call(this);
  }

  /** Plays the sprite sheet of its stage. The folder is always that of skills. */
  override play(id: number | string, _folder?: string, repeat = false, onEnd?: (() => void) | null): void {
    this.visible = true;
    this.info.resID = Number(id);
    const url = AvatarResUtil.ins().getClothUrlByInfo(this.info);
    if (url) this.playUrl(url, repeat, onEnd, this.isMirrored());
  }

  /** Ends the flight and all timers. */
  stopMove(): void {
    Tween.kill(this);
    TimerManager.clearAll(this);
  }

  override reset(): void {
    super.reset();
    this.stage = null;
    this.target = null;
    this.rotation = 0;
    this.costTime = 0;
    this.delayTime = 0;
    this.resFileName = '';
    this.info.info = null;
  }

  override recycle(): void {
    if (!this.parts.isRepeat) (this.parent as EffectPlace | null)?.onRemoveSkillRecorde?.(this);
    this.stopMove();
    this.skillId = 0;
    this.bornTime = 0;
    super.recycle();
    this.onceRecycle = true;
  }

  /** Plays the effect on the spot: for a time if the stage is `fly`, otherwise a number of times. */
  private playStage(): void {
    const { stage, costTime } = this;
    if (!stage) return;
    (this.parent as EffectPlace | null)?.filterReapeatSkill?.(this);
    if (stage.s === SkillStage.fly && costTime > 0) {
      this.play(stage.r, undefined, true);
      TimerManager.once(costTime, this, this.recycle);
      return;
    }
    this.playNum(costTime);
    this.play(stage.r, undefined, costTime > 1);
  }

  private fly(): void {
    const { stage, target, aim } = this;
    if (!stage) return;
    // The target may have moved during the delay. If it has gone, the effect flies to where it was.
    const isTargetThere = target !== null && target.id === this.targetId && !target.isDead();
    if (isTargetThere) this.takeAim(target.x, target.y);
    this.play(stage.r, undefined, true);
    // An effect that is drawn in one direction only is turned toward its aim.
    if (stage.n === 1) this.angle = 90 + ZelMapUtil.getAngle(this.x, this.y, aim.x, aim.y);
    Tween.to<SkillEffMovie>(this, { x: aim.x, y: aim.y }, this.costTime, { onEnd: () => this.recycle() });
  }

  private takeAim(x: number, y: number): void {
    this.aim.x = x;
    this.aim.y = y - SkillEffMovie.gap;
  }

  private isMirrored(): boolean {
    const subType = SkillModel.ins().records.getSkill(this.skillId)?.cfgInfo?.subType;
    return subType !== NEVER_MIRRORED || this.stage?.s === SkillStage.fly;
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    SkillEffMovie: SkillEffMovie;
  }
}

PoolAnimation.register('SkillEffMovie', SkillEffMovie);
