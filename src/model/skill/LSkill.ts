import { Hook } from '../../core/Hook';
import { type JsonObject, parseObject } from '../../core/parseJson';
import { TimerManager } from '../../core/TimerManager';
import { LSkillEffect } from './LSkillEffect';
import type { SkillsRow } from './skillTables';

/** Bit of `useSkill`: the skill can be cast while the player is silenced. */
const IN_SILENCE = 1;
/** Bit of `useSkill`: the skill can be cast while the player is paralysed. */
const IN_PARALYSIS = 2;

/** Returns the effect for a stage of a skill; `undefined` if the table has none. */
const makeEffect = (stage: number, values?: readonly number[]) =>
  values?.length ? new LSkillEffect(stage, values) : undefined;

/** Whether a skill does no damage. Returns false if there is no skill. */
export const isHarmless = (skill: LSkill | undefined): boolean =>
  skill !== undefined && !skill.cfgInfo.hurtKind;

/** A skill at one of its levels, with its cooldown. There is one for every row of `Skills`, learned or not. */
export class LSkill {
  /** Runs when a skill is ready that the player has tried to cast too early. */
  static readonly ready = new Hook<[skill: number]>();

  readonly id: number;
  /** Id of the skill's group. All levels of a skill belong to the same group. */
  readonly groupId: number;
  readonly level: number;
  /** Which targets the skill can have: a `SkillLockType`. */
  readonly isl: number;
  /** Range in cells. */
  readonly sr: number;
  /** Whether a silenced player can cast the skill. */
  readonly useInSilence: boolean;
  /** Whether a paralysed player can cast the skill. */
  readonly useInMabi: boolean;
  /** Data about the creature that the skill summons. */
  readonly summomPramas: JsonObject;
  /** Effect of the cast. */
  readonly res1: LSkillEffect | undefined;
  /** Effect that flies to the target. */
  readonly res2: LSkillEffect | undefined;
  /** Effect on the target that is hit. */
  readonly res3: LSkillEffect | undefined;
  /** Effect that stays on the map. */
  readonly res4: LSkillEffect | undefined;
  /** Replaces `res3` when the skill hits twice. */
  readonly resDoubleReplace: LSkillEffect | undefined;

  /** Milliseconds until the skill can be cast again; 0 if it can be cast now. */
  remainTime = 0;
  /** Milliseconds of the last cooldown. */
  private cdLength = 0;

  constructor(readonly cfgInfo: SkillsRow) {
    this.id = cfgInfo.id;
    this.groupId = cfgInfo.originSkill;
    this.level = cfgInfo.id - cfgInfo.initSkill + 1;
    this.isl = cfgInfo.isLocked;
    this.sr = cfgInfo.range;
    this.useInSilence = (cfgInfo.useSkill & IN_SILENCE) > 0;
    this.useInMabi = (cfgInfo.useSkill & IN_PARALYSIS) > 0;
    this.summomPramas = cfgInfo.summomPramas ? (parseObject(cfgInfo.summomPramas) ?? {}) : {};
    this.res1 = makeEffect(1, cfgInfo.expression1);
    this.res2 = makeEffect(2, cfgInfo.expression2);
    this.res3 = makeEffect(3, cfgInfo.expression3);
    this.res4 = makeEffect(4, cfgInfo.expression4);
    this.resDoubleReplace = makeEffect(5, cfgInfo.expressionReplace);
  }

  /** Length of the last cooldown in milliseconds. Setting it below 0 restores the length of the table. */
  get cdTimes(): number {
    return this.cdLength < 0 ? this.cfgInfo.cd : this.cdLength;
  }

  set cdTimes(milliseconds: number) {
    this.cdLength = milliseconds;
  }

  /** Always 0: skills don't cost mana. */
  getCostMp(): number {
    return 0;
  }

  /**
   * Runs `ready` as soon as the skill is ready, or now if it is. `left` is the time until then in milliseconds. Call
   * this when the player has tried to cast the skill.
   */
  startUseSkillCd(left = this.remainTime): void {
    TimerManager.clear(this, this.reportReady);
    if (left > 0) TimerManager.once(left, this, this.reportReady);
    else this.reportReady();
  }

  private reportReady(): void {
    LSkill.ready.run(this.id);
  }
}
