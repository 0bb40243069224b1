import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { ItemCdEvent } from '../item/events';
import { BuffPart, RING_WAIT } from '../skill/OwnBuffs';
import { SkillModel } from '../skill/SkillModel';
import { ownWorn, Suit } from './Suit';

/** The `suitType` of the pearls in the table `EquipSuitInfo`. */
const PEARLS = 3;

/** The special rings, and the suit of pearls around them. */
export class EquipSuitModel extends BaseClass {
  /** The first slot of the pearls. */
  static readonly startIdx = 74;
  /** The last slot of the pearls. */
  static readonly taoEndIdx = 79;

  private isWaiting = false;

  // The suit that six pearls form

  /** The grade of the player's suit of pearls; 0 while a pearl is missing. */
  getMinTaoLv(): number {
    return new Suit(ownWorn, EquipSuitModel.startIdx).tier;
  }

  /** The attributes that a suit of pearls of a grade adds. */
  getEquipSuitInfo(grade: number): object | undefined {
    return firstBy(ConfigData.ins().EquipSuitInfo, { suitType: PEARLS, suitAdvance: grade });
  }

  // The cooldown of a slot after its ring was changed

  /** Milliseconds until the player can put another ring into a slot. */
  getCdById(slot: number): number {
    if (slot <= 0) return 0;
    const cooldown = SkillModel.ins()
      .getBuffAry()
      .find((buff) => buff[BuffPart.id] === RING_WAIT && buff[BuffPart.extra] === slot);
    return cooldown ? Math.max(cooldown[BuffPart.left], 0) : 0;
  }

  getMaxCdTime(): number {
    return ConfigData.ins().Buff[RING_WAIT]?.duration ?? 0;
  }

  /** Tells the windows to update the cooldowns of rings after the player's buffs have changed. */
  updateCd(): void {
    const wasWaiting = this.isWaiting;
    this.isWaiting = SkillModel.ins()
      .getBuffAry()
      .some(([id]) => id === RING_WAIT);
    if (this.isWaiting || wasWaiting) Observer.ins().notify(ItemCdEvent.UPDATE_CD);
  }
}
