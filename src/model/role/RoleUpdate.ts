import { MyselfEvent } from '../../core/events/MyselfEvent';
import { Observer } from '../../core/Observer';
import { MergeJobEvent } from './MergeJobEvent';
import type { RoleVo } from './RoleVo';
import { type AttributeGain, gainPictures, roleHooks } from './roleHooks';

/** Items that stand for money where an icon is shown. */
const GOLD_ICON = 1019000;
const INGOT_ICON = 1019095;
const DIAMOND_ICON = 1010080;

const GOLD_ICON_FROM = 2000;
const DIAMOND_ICON_FROM = 500;

const UPDATE_COMMAND = 1401;
const WHOLE_RECORD_COMMAND = 1400;

type Range = { min: number; max: number };

/** The two keys of each attribute range, the gain they show as, and the job that cares (0: every job). */
const RANGES = [
  { low: 'minAttack', high: 'maxAttack', job: 1, gain: 'maxAttack', attack: true },
  { low: 'minMagicAttack', high: 'maxMagicAttack', job: 2, gain: 'maxMagicAttack', attack: true },
  { low: 'minTao', high: 'maxTao', job: 3, gain: 'maxTao', attack: true },
  { low: 'minCutAttack', high: 'maxCutAttack', job: 0, gain: 'attribute_Cut', attack: false },
  { low: 'minDefence', high: 'maxDefence', job: 0, gain: 'maxDefence', attack: false },
  { low: 'minMagicDefence', high: 'maxMagicDefence', job: 0, gain: 'maxMagicDefence', attack: false },
] as const;

/** Attributes that only one job is told of. */
const JOB_ONLY: Record<string, number> = { attackAdd: 1, magicAttackAdd: 2, taoAttackAdd: 3 };

const GROWING_POOLS: Record<string, string> = { maxHp: 'hp', maxMp: 'mana', maxInter: 'inter' };
const SILENT = new Set(['inter', 'hp', 'mp']);

/**
 * Applies one record of changes to the own role and says what the player gained by it.
 * Reactions go by the key exactly as the server spells it, storage by any letter case.
 */
export class RoleUpdate {
  private readonly gains: AttributeGain[] = [];
  private readonly ranges = new Map<string, Range>();
  private moneyChanged = false;
  private jobMerged = false;

  constructor(
    private readonly role: RoleVo,
    private readonly command: number,
  ) {}

  apply(changes: Record<string, unknown>): void {
    for (const [key, value] of Object.entries(changes)) {
      delete changes[key];
      const stored = this.role.store(key, value);
      if (stored && stored.before !== value) this.react(key, Number(stored.before), Number(value));
    }
    if (this.jobMerged) Observer.ins().notify(MergeJobEvent.MergeJobUpdate);
    this.addRangeGains();
    if (this.gains.length > 0 && this.command === UPDATE_COMMAND) {
      this.role.isTheFist++;
      if (this.role.isTheFist > 1) roleHooks.attributesGained.run(this.gains);
    }
    if (this.command === WHOLE_RECORD_COMMAND) this.role.isinit = false;
    if (this.moneyChanged) Observer.ins().notify(MyselfEvent.MONEY_CHANGE);
    Observer.ins().notify(MyselfEvent.MYPRO_UPDATE);
  }

  private react(key: string, before: number, now: number): void {
    const gain = now - before;
    if (this.reactToMoney(key, gain) || this.noteRange(key, gain) || SILENT.has(key)) return;
    if (key in GROWING_POOLS) {
      if (gain > 0 && before !== 0) this.gains.push({ key: GROWING_POOLS[key], value: gain });
    } else if (key === 'job_blend') {
      this.jobMerged = true;
    } else if (key === 'guildid') {
      if (now === 0) roleHooks.leftGuild.run();
    } else if (gain > 0 && gainPictures.has(key) && (JOB_ONLY[key] ?? this.role.job) === this.role.job) {
      this.gains.push({ key, value: gain });
    }
  }

  private reactToMoney(key: string, gain: number): boolean {
    const show = gain > 0 && !this.role.isinit;
    switch (key) {
      case 'gold':
        if (show) roleHooks.gainText.run(`获得 金币 x ${gain}`);
        if (show && gain >= GOLD_ICON_FROM) roleHooks.gainIcon.run(GOLD_ICON);
        break;
      case 'ingot':
        if (show) {
          roleHooks.gainText.run(`获得 元宝 x ${gain}`);
          roleHooks.gainIcon.run(INGOT_ICON);
        }
        break;
      case 'bind_ingot':
        if (show) roleHooks.gainIcon.run(INGOT_ICON);
        break;
      case 'diamond':
        if (show && gain >= DIAMOND_ICON_FROM) roleHooks.gainIcon.run(DIAMOND_ICON);
        break;
      default:
        return false;
    }
    this.moneyChanged = true;
    return true;
  }

  private noteRange(key: string, gain: number): boolean {
    const range = RANGES.find(({ low, high }) => key === low || key === high);
    if (!range) return false;
    if (range.job !== 0 && range.job !== this.role.job) return true;
    const noted = this.ranges.get(range.gain) ?? { min: 0, max: 0 };
    noted[key === range.low ? 'min' : 'max'] = gain;
    this.ranges.set(range.gain, noted);
    return true;
  }

  private addRangeGains(): void {
    for (const { gain, job, attack } of RANGES) {
      const range = this.ranges.get(gain);
      if (!range || range.max <= 0 || (job !== 0 && job !== this.role.job)) continue;
      this.gains.push({ key: gain, value: `${range.min}-${range.max}` });
      if (attack) Observer.ins().notify(MyselfEvent.MY_ATTACK);
      if (gain === 'attribute_Cut' && !this.role.isinit) roleHooks.cutDamageGained.run(range.max);
    }
  }
}
