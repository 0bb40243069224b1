import { type Direction, SkillStage, StateInputType } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import { Tween } from '../../engine';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { SkillModel } from '../../model/skill/SkillModel';
import { PoolAnimation } from '../PoolAnimation';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { SceneSkillEffPro, type StageLook } from '../records';
import { UIMovie } from './UIMovie';

/** One stage of a skill as the tables describe it. */
interface StageEffect extends StageLook {
  /** A `SkillStage`. */
  readonly s: number;
  isEmpty(): boolean;
  getResourceID(direction: Direction): string;
}

/** Whom an effect flies to. */
interface Target {
  readonly id: number;
  readonly x: number;
  readonly y: number;
  isDead(): boolean;
}

/** What the place where an effect plays does about many of them. */
interface EffectPlace {
  filterReapeatSkill?(effect: SkillEffMovie): void;
  onRemoveSkillRecorde?(effect: SkillEffMovie): void;
}

/** Skills of this kind are drawn for both sides. */
const NEVER_MIRRORED = 2;

/** One stage of a skill's effect: it may wait, fly to its target, play some times, and then it is gone. */
export class SkillEffMovie extends UIMovie {
  /** Missiles aim this far above the target's feet. */
  static readonly gap = 45;

  readonly info = new SceneSkillEffPro();
  /** When the skill was cast; whoever makes the movie sets it. */
  bornTime = 0;
  skillId = 0;
  delayTime = 0;
  resFileName = '';

  private stage: StageEffect | null = null;
  private target: Target | null = null;
  /** Figures are used again: under another id it is somebody else. */
  private targetId = 0;
  private readonly aim = { x: 0, y: 0 };
  /** Passes to play, or the milliseconds of a flight or of one that stays in place. */
  private costTime = 0;

  constructor() {
    super();
    this.onceRecycle = true;
    // They are so many and so short that their sheets stay.
    this.mainBody.recycleRes = false;
  }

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
    Object.assign(this, { stage, target, targetId: target?.id, costTime, delayTime: delay });
    this.resFileName = stage.getResourceID(direction);
    Object.assign(this.info, { info: stage, dir: direction, actionValue: StateInputType.idle });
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

  /** Plays the sheet of its stage, whatever the folder. */
  override play(id: number | string, _folder?: string, repeat = false, onEnd?: (() => void) | null): void {
    this.visible = true;
    this.info.resID = Number(id);
    const url = AvatarResUtil.ins().getClothUrlByInfo(this.info);
    if (url) this.playUrl(url, repeat, onEnd, this.isMirrored());
  }

  stopMove(): void {
    Tween.kill(this);
    TimerManager.clearAll(this);
  }

  override reset(): void {
    super.reset();
    this.stage = this.target = null;
    this.rotation = this.costTime = this.delayTime = 0;
    this.resFileName = '';
    this.info.info = null;
  }

  override recycle(): void {
    if (!this.parts.isRepeat) (this.parent as EffectPlace | null)?.onRemoveSkillRecorde?.(this);
    this.stopMove();
    this.skillId = this.bornTime = 0;
    super.recycle();
    this.onceRecycle = true;
  }

  private playStage(): void {
    const { stage, costTime } = this;
    if (!stage) return;
    (this.parent as EffectPlace | null)?.filterReapeatSkill?.(this);
    const staysFor = stage.s === SkillStage.fly ? costTime : 0;
    if (staysFor === 0) this.playNum(costTime);
    this.play(stage.r, undefined, staysFor > 0 || costTime > 1);
    if (staysFor > 0) TimerManager.once(staysFor, this, this.recycle);
  }

  private fly(): void {
    const { stage, target, aim } = this;
    if (!stage) return;
    if (target && target.id === this.targetId && !target.isDead()) this.takeAim(target.x, target.y);
    this.play(stage.r, undefined, true);
    // What is drawn in one direction only flies with its tip ahead.
    if (stage.n === 1) this.angle = 90 + ZelMapUtil.getAngle(this.x, this.y, aim.x, aim.y);
    Tween.to<SkillEffMovie>(this, { x: aim.x, y: aim.y }, this.costTime, { onEnd: () => this.recycle() });
  }

  private takeAim(x: number, y: number): void {
    this.aim.x = x;
    this.aim.y = y - SkillEffMovie.gap;
  }

  private isMirrored(): boolean {
    const isTwoSided = SkillModel.ins().records.getSkill(this.skillId)?.cfgInfo.subType === NEVER_MIRRORED;
    return !isTwoSided || this.stage?.s === SkillStage.fly;
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    SkillEffMovie: SkillEffMovie;
  }
}

PoolAnimation.register('SkillEffMovie', SkillEffMovie);
