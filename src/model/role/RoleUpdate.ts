import { MyselfEvent } from '../../core/events/MyselfEvent';
import { Observer } from '../../core/Observer';
import { MergeJobEvent } from './MergeJobEvent';
import type { RoleVo } from './RoleVo';
import { type AttributeGain, gainPictures, roleHooks } from './roleHooks';

/** How gains of one kind of money are shown. */
interface MoneyGain {
  /** The name of the money in a text about the gain. Without a name, no text is shown. */
  name?: string;
  /** The item whose icon stands for the money. */
  icon: number;
  /** The icon is shown for gains of at least this much. */
  iconFrom: number;
}

/** The kinds of money, by the server's key. */
const MONEY = new Map<string, MoneyGain>([
  ['gold', { name: '金币', icon: 1019000, iconFrom: 2000 }],
  ['ingot', { name: '元宝', icon: 1019095, iconFrom: 0 }],
  ['bind_ingot', { icon: 1019095, iconFrom: 0 }],
  ['diamond', { icon: 1010080, iconFrom: 500 }],
]);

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
  shownAs: string;
  isAttack: boolean;
}

const RANGES: readonly AttributeRange[] = [
  { low: 'minAttack', high: 'maxAttack', job: 1, shownAs: 'maxAttack', isAttack: true },
  { low: 'minMagicAttack', high: 'maxMagicAttack', job: 2, shownAs: 'maxMagicAttack', isAttack: true },
  { low: 'minTao', high: 'maxTao', job: 3, shownAs: 'maxTao', isAttack: true },
  { low: 'minCutAttack', high: 'maxCutAttack', job: 0, shownAs: 'attribute_Cut', isAttack: false },
  { low: 'minDefence', high: 'maxDefence', job: 0, shownAs: 'maxDefence', isAttack: false },
  { low: 'minMagicDefence', high: 'maxMagicDefence', job: 0, shownAs: 'maxMagicDefence', isAttack: false },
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

  /** Reacts to a changed value. Gains of attributes are only recorded here; `apply` shows them together. */
  private react(key: string, before: number, now: number): void {
    const gain = now - before;
    const money = MONEY.get(key);
    const range = RANGES.find(({ low, high }) => key === low || key === high);
    if (money) {
      this.isMoneyChanged = true;
      if (gain > 0 && !this.role.isinit) showMoneyGain(money, gain);
    } else if (range) {
      this.recordRangeGain(range, key, gain);
    } else if (key in POOLS) {
      if (gain > 0 && before !== 0) this.gains.push({ key: POOLS[key], value: gain });
    } else if (key === 'job_blend') {
      this.isJobMerged = true;
    } else if (key === 'guildid') {
      if (now === 0) roleHooks.leftGuild.run();
    } else if (gain > 0 && this.isShown(key)) {
      this.gains.push({ key, value: gain });
    }
  }

  /** Whether gains of an attribute are shown to the player. */
  private isShown(key: string): boolean {
    return !SILENT.has(key) && gainPictures.has(key) && this.isForOwnJob(key);
  }

  private isForOwnJob(key: string): boolean {
    const job = JOB_ONLY[key];
    return job === undefined || job === this.role.job;
  }

  /** Remembers how much one end of a range has risen, if the range matters to the player's job. */
  private recordRangeGain({ low, job, shownAs }: AttributeRange, key: string, gain: number): void {
    if (job !== 0 && job !== this.role.job) return;
    const recorded = this.rangeGains.get(shownAs) ?? { min: 0, max: 0 };
    if (key === low) recorded.min = gain;
    else recorded.max = gain;
    this.rangeGains.set(shownAs, recorded);
  }

  /** Adds the gains of ranges after all keys have been read, because both ends are shown together. */
  private addRangeGains(): void {
    for (const { shownAs, job, isAttack } of RANGES) {
      const range = this.rangeGains.get(shownAs);
      if (!range || range.max <= 0 || (job !== 0 && job !== this.role.job)) continue;
      this.gains.push({ key: shownAs, value: `${range.min}-${range.max}` });
      if (isAttack) Observer.ins().notify(MyselfEvent.MY_ATTACK);
      if (shownAs === 'attribute_Cut' && !this.role.isinit) roleHooks.cutDamageGained.run(range.max);
    }
  }
}

function showMoneyGain({ name, icon, iconFrom }: MoneyGain, gain: number): void {
  if (name) roleHooks.gainText.run(`获得 ${name} x ${gain}`);
  if (gain >= iconFrom) roleHooks.gainIcon.run(icon);
}
