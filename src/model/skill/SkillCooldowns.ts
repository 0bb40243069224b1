import { ConfigData } from '../../core/ConfigData';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { Clock } from '../../engine';
import { LONGEST_ANSWER_MS } from '../../net/Question';
import type { LSkill } from './LSkill';
import { SkillEvent } from './SkillEvent';
import { SkillModel } from './SkillModel';
import { sharedPause } from './sharedPause';

/** Milliseconds between two updates of the cooldowns. */
const GAP = 20;
/** Row of `CommonParams` with the pause between two skills of companions. */
const HERO_PAUSE_ROW = 90;

/**
 * The cooldowns of all skills. After each cast, all other skills pause for a short time. This pause is part of the
 * cooldown that blocks a skill (`remainTime`), but not of the cooldown that the skill bar shows (`cdDic`).
 */
export class SkillCooldowns {
  /** Milliseconds that the skill bar shows, by the skill's id; 0 when the cooldown is over. */
  readonly cdDic = new Map<number, number>();
  /** The skills that aren't ready. */
  private readonly cooling = new Set<LSkill>();
  private lastTick = 0;
  private isRunning = false;
  /** Time of the last cast that the server hasn't answered yet; null if it has answered all. */
  private sentAt: number | null = null;
  /** The skills whose last cast the server hasn't answered yet, and until when they wait for the answer. */
  private readonly waiting = new Map<LSkill, number>();

  /**
   * Stores that a cast was sent to the server (`on` is true) or answered. Until the answer, the player can't cast
   * another skill, but he never waits longer than the pause after a cast.
   */
  isUseSkill(on: boolean): void {
    this.sentAt = on ? Clock.now : null;
  }

  /** Milliseconds until another skill can be cast, because the server hasn't answered the last cast. */
  getPause(): number {
    if (this.sentAt === null) return 0;
    const left = this.sentAt + sharedPause() - Clock.now;
    if (left > 0) return left;
    this.isUseSkill(false);
    return 0;
  }

  /**
   * A cast of this skill was sent. The cooldown begins with the server's answer, and until then the skill isn't ready.
   * The answer may be lost, so the skill waits no longer than its cooldown lasts. Plain attacks don't wait.
   */
  waitForAnswer(id: number): void {
    const skill = SkillModel.ins().records.getSkill(id);
    if (!skill || skill.cfgInfo.generalAttack) return;
    this.waiting.set(skill, Clock.now + Math.min(skill.cfgInfo.cd, LONGEST_ANSWER_MS));
  }

  /** The server has answered or refused the cast of this skill; without `skill`, no cast will be answered any more. */
  stopWaiting(skill?: LSkill): void {
    if (skill) this.waiting.delete(skill);
    else this.waiting.clear();
  }

  /** Milliseconds until a skill is ready: the rest of its cooldown, or of the wait for the server's answer. */
  getTimeLeft(skill: LSkill): number {
    return Math.max(skill.remainTime, (this.waiting.get(skill) ?? 0) - Clock.now);
  }

  /** The server has answered a cast. Starts the cooldown of the skill; without an id only the cast is over. */
  startCD(id = 0, milliseconds = 0): void {
    this.isUseSkill(false);
    if (id > 0) this.start(id, milliseconds);
    this.openStart();
  }

  private start(id: number, milliseconds: number): void {
    const { records, atHand } = SkillModel.ins();
    const skill = records.getSkill(id);
    const isHero = records.isHeroSkill(id);
    const isDemonForm = skill?.groupId === records.moshengSkillGroup;
    const pause = sharedPause();
    // After a companion's skill, the skills of all companions pause for a longer time.
    const heroPause = isHero ? (getHeroPause() ?? pause) : pause;
    const ownPause = isHero && !isDemonForm ? heroPause : pause;

    this.show(id, ownPause, milliseconds);
    for (const otherId of atHand) {
      const other = otherId === id ? undefined : records.getSkill(otherId);
      if (!other) continue;
      const otherPause = records.isHeroSkill(otherId) ? heroPause : pause;
      if (other.remainTime < otherPause) this.cool(other, otherPause);
    }
    if (!skill) return;
    this.stopWaiting(skill);
    this.cool(skill, Math.max(milliseconds, ownPause));
    Observer.ins().notify(SkillEvent.UPDATE_CD_SKILL, [id]);
  }

  private cool(skill: LSkill, milliseconds: number): void {
    skill.cdTimes = milliseconds;
    skill.remainTime = milliseconds;
    this.cooling.add(skill);
  }

  /**
   * Shows a cooldown on the skill bar. If the bar already shows one that is at least as long as the pause, it stays.
   */
  private show(id: number, pause: number, milliseconds: number): void {
    if ((this.cdDic.get(id) ?? 0) < pause) this.cdDic.set(id, Math.max(milliseconds, pause));
  }

  private openStart(): void {
    if (this.isRunning) return;
    this.isRunning = true;
    this.lastTick = Clock.now;
    TimerManager.loop(GAP, this, this.onTimerHanders);
  }

  /** Reduces all cooldowns by the time that has really passed, so that late calls don't make them longer. */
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

/** Milliseconds between two skills of companions; `undefined` if the tables don't say it. */
function getHeroPause(): number | undefined {
  return ConfigData.ins().CommonParams[HERO_PAUSE_ROW]?.Params?.[0];
}
