import { ConfigData } from '../../core/ConfigData';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { Clock } from '../../engine';
import type { LSkill } from './LSkill';
import { SkillEvent } from './SkillEvent';
import { SkillModel } from './SkillModel';
import { sharedPause } from './sharedPause';

const GAP = 20;
const HERO_PAUSE_ROW = 90;

/**
 * Counts down what is left of the skills' cooldowns. Each skill has two: its own, which forbids the cast, and
 * one to show, which the pauses that other skills impose leave alone.
 */
export class SkillCooldowns {
  /** Milliseconds to show, by skill; an entry stays when it is over. */
  readonly cdDic = new Map<number, number>();
  private readonly cooling = new Set<LSkill>();
  private lastTick = 0;
  private isRunning = false;
  /** When the last skill was sent whose answer is still due. */
  private sentAt: number | null = null;

  /** Every skill is held back between sending one and the server's answer, but no longer than the pause. */
  isUseSkill(on: boolean): void {
    this.sentAt = on ? Clock.now : null;
  }

  /** Milliseconds for which the skill sent last still holds back the others. */
  getPause(): number {
    if (this.sentAt === null) return 0;
    const left = this.sentAt + sharedPause() - Clock.now;
    if (left > 0) return left;
    this.isUseSkill(false);
    return 0;
  }

  startCD(id = 0, milliseconds = 0): void {
    this.isUseSkill(false);
    if (id > 0) this.start(id, milliseconds);
    this.openStart();
  }

  private start(id: number, milliseconds: number): void {
    const model = SkillModel.ins();
    const record = model.records.getSkill(id);
    const pause = sharedPause();
    const ofHeroes: number | undefined = ConfigData.ins().CommonParams[HERO_PAUSE_ROW]?.Params?.[0];
    const isHero = model.records.isHeroSkill(id);
    const isForm = record?.groupId === model.records.moshengSkillGroup;
    const heroPause = isHero && ofHeroes !== undefined ? ofHeroes : pause;
    const ownPause = isHero && !isForm ? heroPause : pause;

    this.show(id, ownPause, milliseconds);
    for (const one of model.atHand) {
      const other = one === id ? undefined : model.records.getSkill(one);
      if (!other) continue;
      const least = model.records.isHeroSkill(other.id) ? heroPause : pause;
      if (other.remainTime < least) this.cool(other, least);
    }
    if (!record) return;
    this.cool(record, Math.max(milliseconds, ownPause));
    Observer.ins().notify(SkillEvent.UPDATE_CD_SKILL, [id]);
  }

  private cool(skill: LSkill, milliseconds: number): void {
    skill.cdTimes = skill.remainTime = milliseconds;
    this.cooling.add(skill);
  }

  private show(id: number, pause: number, milliseconds: number): void {
    if ((this.cdDic.get(id) ?? 0) < pause) this.cdDic.set(id, Math.max(milliseconds, pause));
  }

  private openStart(): void {
    if (this.isRunning) return;
    this.isRunning = true;
    this.lastTick = Clock.now;
    TimerManager.loop(GAP, this, this.onTimerHanders);
  }

  /** Takes off the time that has really passed: late ticks make no cooldown longer. */
  private onTimerHanders(): void {
    const passed = Clock.now - this.lastTick;
    this.lastTick = Clock.now;
    const wasCooling = this.cooling.size > 0;
    for (const skill of this.cooling) {
      skill.remainTime = Math.max(skill.remainTime - passed, 0);
      if (skill.remainTime === 0) this.cooling.delete(skill);
    }
    let isShowing = false;
    for (const [id, left] of this.cdDic) {
      if (left === 0) continue;
      this.cdDic.set(id, Math.max(left - passed, 0));
      if (left > passed) isShowing = true;
    }
    Observer.ins().notify(SkillEvent.UPDATE_SHOW_SKILL_CD);
    if (!wasCooling && !isShowing) this.closeSkillTimer();
  }

  private closeSkillTimer(): void {
    this.isRunning = false;
    TimerManager.clear(this, this.onTimerHanders);
  }
}
