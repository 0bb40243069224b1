import { Hook } from '../../core/Hook';
import { type JsonObject, parseObject } from '../../core/parseJson';
import { TimerManager } from '../../core/TimerManager';
import { LSkillEffect } from './LSkillEffect';
import type { SkillsRow } from './skillTables';

const IN_SILENCE = 1;
const IN_PARALYSIS = 2;

const stage = (number: number, values?: readonly number[]) =>
  values?.length ? new LSkillEffect(number, values) : undefined;

/** A skill at one of its levels, learned or not, with what is left of its cooldown. */
export class LSkill {
  /** A skill that somebody wanted to cast too early is ready now. */
  static readonly ready = new Hook<[skill: number]>();

  readonly id: number;
  readonly groupId: number;
  readonly level: number;
  /** Whom it is for: a `SkillLockType`. */
  readonly isl: number;
  /** Range in cells. */
  readonly sr: number;
  /** States in which it may be cast all the same. */
  readonly useInSilence: boolean;
  readonly useInMabi: boolean;
  readonly summomPramas: JsonObject;
  /** The cast, the flight, the hit, and what stays. */
  readonly res1: LSkillEffect | undefined;
  readonly res2: LSkillEffect | undefined;
  readonly res3: LSkillEffect | undefined;
  readonly res4: LSkillEffect | undefined;
  /** In place of the hit when the skill strikes doubly. */
  readonly resDoubleReplace: LSkillEffect | undefined;

  /** Milliseconds until it is ready. */
  remainTime = 0;
  private cdLength = 0;

  constructor(readonly cfgInfo: SkillsRow) {
    this.id = cfgInfo.id;
    this.groupId = cfgInfo.originSkill;
    this.level = cfgInfo.id - cfgInfo.initSkill + 1;
    this.isl = cfgInfo.isLocked;
    this.sr = cfgInfo.range;
    this.useInSilence = (cfgInfo.useSkill & IN_SILENCE) > 0;
    this.useInMabi = (cfgInfo.useSkill & IN_PARALYSIS) > 0;
    this.summomPramas = (cfgInfo.summomPramas && parseObject(cfgInfo.summomPramas)) || {};
    this.res1 = stage(1, cfgInfo.expression1);
    this.res2 = stage(2, cfgInfo.expression2);
    this.res3 = stage(3, cfgInfo.expression3);
    this.res4 = stage(4, cfgInfo.expression4);
    this.resDoubleReplace = stage(5, cfgInfo.expressionReplace);
  }

  /** Length of the cooldown that was started last; below 0, that of the table. */
  get cdTimes(): number {
    return this.cdLength < 0 ? this.cfgInfo.cd : this.cdLength;
  }

  set cdTimes(milliseconds: number) {
    this.cdLength = milliseconds;
  }

  getCostMp(): number {
    return 0;
  }

  /** Somebody wanted to cast it too early: tells when it is ready. */
  startUseSkillCd(): void {
    TimerManager.clear(this, this.reportReady);
    if (this.remainTime > 0) TimerManager.once(this.remainTime, this, this.reportReady);
    else this.reportReady();
  }

  private reportReady(): void {
    LSkill.ready.run(this.id);
  }
}
