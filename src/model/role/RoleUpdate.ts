import { MyselfEvent } from '../../core/events/MyselfEvent';
import { Observer } from '../../core/Observer';
import { MergeJobEvent } from './MergeJobEvent';
import type { RoleVo } from './RoleVo';
import { type AttributeGain, gainPictures, roleHooks } from './roleHooks';

// Items whose icons stand for money.
const GOLD_ICON = 1019000;
const INGOT_ICON = 1019095;
const DIAMOND_ICON = 1010080;

/** A gain of at least this much gold is shown with an icon. */
const GOLD_ICON_FROM = 2000;
/** A gain of at least this many diamonds is shown with an icon. */
const DIAMOND_ICON_FROM = 500;

/** The command that sends changes of the player's data. */
const UPDATE_COMMAND = 1401;
/** The command that sends all of the player's data. */
const WHOLE_RECORD_COMMAND = 1400;

/** How much the two ends of an attribute range have risen. */
interface RangeGain {
  min: number;
  max: number;
}

/** An attribute that is a range from one number to another. */
interface AttributeRange {
  /** The server's key for the lower end. */
  low: string;
  /** The server's key for the higher end. */
  high: string;
  /** The job that the range matters to; 0 for every job. */
  job: number;
  /** The key under which a gain is shown. */
  gain: string;
  isAttack: boolean;
}

const RANGES: readonly AttributeRange[] = [
  { low: 'minAttack', high: 'maxAttack', job: 1, gain: 'maxAttack', isAttack: true },
  { low: 'minMagicAttack', high: 'maxMagicAttack', job: 2, gain: 'maxMagicAttack', isAttack: true },
  { low: 'minTao', high: 'maxTao', job: 3, gain: 'maxTao', isAttack: true },
  { low: 'minCutAttack', high: 'maxCutAttack', job: 0, gain: 'attribute_Cut', isAttack: false },
  { low: 'minDefence', high: 'maxDefence', job: 0, gain: 'maxDefence', isAttack: false },
  { low: 'minMagicDefence', high: 'maxMagicDefence', job: 0, gain: 'maxMagicDefence', isAttack: false },
];

/** Attributes whose gains are shown only to one job, with the number of the job. */
const JOB_ONLY: Record<string, number> = { attackAdd: 1, magicAttackAdd: 2, taoAttackAdd: 3 };

/** The highest health, mana and inner force, with the keys under which their gains are shown. */
const POOLS: Record<string, string> = { maxHp: 'hp', maxMp: 'mana', maxInter: 'inter' };
/** The present health, mana and inner force. They change in every fight, so their gains aren't shown. */
const SILENT = new Set(['inter', 'hp', 'mp']);

/**
 * Applies changes that the server has sent to the own player's data, and tells windows what he has gained. Each value
 * is stored in the field that has the server's key as its name, but in lower case. Gains are recognised only by the
 * exact spelling of the server's key.
 */
export class RoleUpdate {
  private readonly gains: AttributeGain[] = [];
  /** How much each range has risen, by the key under which its gain is shown. */
  private readonly rangeGains = new Map<string, RangeGain>();
  private isMoneyChanged = false;
  private isJobMerged = false;

  constructor(
    private readonly role: RoleVo,
    private readonly command: number,
  ) {}

  /** Applies all changes, and removes them from the given object. */
  apply(changes: Record<string, unknown>): void {
    for (const [key, value] of Object.entries(changes)) {
      delete changes[key];
      const stored = this.role.store(key, value);
      if (stored && stored.before !== value) this.react(key, Number(stored.before), Number(value));
    }
    if (this.isJobMerged) Observer.ins().notify(MergeJobEvent.MergeJobUpdate);
    this.addRangeGains();
    if (this.gains.length > 0 && this.command === UPDATE_COMMAND) this.showGains();
    if (this.command === WHOLE_RECORD_COMMAND) this.role.isinit = false;
    if (this.isMoneyChanged) Observer.ins().notify(MyselfEvent.MONEY_CHANGE);
    Observer.ins().notify(MyselfEvent.MYPRO_UPDATE);
  }

  /** Shows the gained attributes, but not those of the first update after the login. */
  private showGains(): void {
    this.role.isTheFist++;
    if (this.role.isTheFist > 1) roleHooks.attributesGained.run(this.gains);
  }

  private react(key: string, before: number, now: number): void {
    const gain = now - before;
    if (this.reactToMoney(key, gain) || this.recordRangeGain(key, gain) || SILENT.has(key)) return;
    if (key in POOLS) {
      if (gain > 0 && before !== 0) this.gains.push({ key: POOLS[key], value: gain });
    } else if (key === 'job_blend') {
      this.isJobMerged = true;
    } else if (key === 'guildid') {
      if (now === 0) roleHooks.leftGuild.run();
    } else if (gain > 0 && gainPictures.has(key) && this.isForOwnJob(key)) {
      this.gains.push({ key, value: gain });
    }
  }

  private isForOwnJob(key: string): boolean {
    const job = JOB_ONLY[key];
    return job === undefined || job === this.role.job;
  }

  /** Shows gained money. Returns false if the key belongs to something else. */
  private reactToMoney(key: string, gain: number): boolean {
    const isShown = gain > 0 && !this.role.isinit;
    switch (key) {
      case 'gold':
        if (isShown) roleHooks.gainText.run(`获得 金币 x ${gain}`);
        if (isShown && gain >= GOLD_ICON_FROM) roleHooks.gainIcon.run(GOLD_ICON);
        break;
      case 'ingot':
        if (isShown) {
          roleHooks.gainText.run(`获得 元宝 x ${gain}`);
          roleHooks.gainIcon.run(INGOT_ICON);
        }
        break;
      case 'bind_ingot':
        if (isShown) roleHooks.gainIcon.run(INGOT_ICON);
        break;
      case 'diamond':
        if (isShown && gain >= DIAMOND_ICON_FROM) roleHooks.gainIcon.run(DIAMOND_ICON);
        break;
      default:
        return false;
    }
    this.isMoneyChanged = true;
    return true;
  }

  /** Remembers how much one end of a range has risen. Returns false if the key belongs to something else. */
  private recordRangeGain(key: string, gain: number): boolean {
    const range = RANGES.find(({ low, high }) => key === low || key === high);
    if (!range) return false;
    if (range.job !== 0 && range.job !== this.role.job) return true;
    const recorded = this.rangeGains.get(range.gain) ?? { min: 0, max: 0 };
    recorded[key === range.low ? 'min' : 'max'] = gain;
    this.rangeGains.set(range.gain, recorded);
    return true;
  }

  /** Adds the gains of ranges after all keys have been read, because both ends are shown together. */
  private addRangeGains(): void {
    for (const { gain, job, isAttack } of RANGES) {
      const range = this.rangeGains.get(gain);
      if (!range || range.max <= 0 || (job !== 0 && job !== this.role.job)) continue;
      this.gains.push({ key: gain, value: `${range.min}-${range.max}` });
      if (isAttack) Observer.ins().notify(MyselfEvent.MY_ATTACK);
      if (gain === 'attribute_Cut' && !this.role.isinit) roleHooks.cutDamageGained.run(range.max);
    }
  }
}
