import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { ItemCdEvent } from '../item/events';
import { RING_WAIT } from '../skill/OwnBuffs';
import { SkillModel } from '../skill/SkillModel';
import { ownWorn, Suit } from './Suit';

/** The kind of the pearls' suit in `EquipSuitInfo`. */
const PEARLS = 3;

/** Knows the special rings and the suit of pearls around them. */
export class EquipSuitModel extends BaseClass {
  static readonly startIdx = 74;
  static readonly taoEndIdx = 79;

  private isWaiting = false;

  // The suit

  getMinTaoLv(): number {
    return new Suit(ownWorn, EquipSuitModel.startIdx).tier;
  }

  /** What a tier of the suit adds. */
  getEquipSuitInfo(tier: number): object | undefined {
    return firstBy(ConfigData.ins().EquipSuitInfo, { suitType: PEARLS, suitAdvance: tier });
  }

  // Changed rings

  /** Milliseconds until another ring can be put on a slot. */
  getCdById(slot: number): number {
    const wait = SkillModel.ins()
      .getBuffAry()
      .find(([id, , , , at]) => id === RING_WAIT && at === slot);
    return slot > 0 && wait ? Math.max(wait[1], 0) : 0;
  }

  getMaxCdTime(): number {
    return ConfigData.ins().Buff[RING_WAIT]?.duration ?? 0;
  }

  /** The own buffs have changed: cells of rings that wait must know it. */
  updateCd(): void {
    const wasWaiting = this.isWaiting;
    this.isWaiting = SkillModel.ins()
      .getBuffAry()
      .some(([id]) => id === RING_WAIT);
    if (this.isWaiting || wasWaiting) Observer.ins().notify(ItemCdEvent.UPDATE_CD);
  }
}
