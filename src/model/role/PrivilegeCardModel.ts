import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import type { Reward } from '../item/SItem';

export interface MonthCardRow {
  id: CardType;
  /** The price in real money. */
  goodsPrice: number;
  /** The product that the publisher is told to sell. */
  goodsId: number;
  /** The reward for buying the card. */
  activiteReward: readonly Reward[];
  dailyReward: readonly Reward[];
  /** The privileges of the card, separated by `<br>`. */
  describe: string;
  /** Not 0 if items are recycled automatically while the player has the card. */
  autoRecovery: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    MonthCard: Table<MonthCardRow>;
  }
}

export const CardType = { MOUNTH: 1, SUPERME: 2 } as const;
export type CardType = (typeof CardType)[keyof typeof CardType];

/** A privilege card, and whether the player has it. */
export interface SPrivilegeCard {
  type: number;
  /** 1 if the player has ever bought it. */
  flag: 0 | 1;
  /** When the card expires, in seconds of the server's clock; 0 if it was never bought. */
  endTime: number;
  /** Not 0 if the player has claimed today's reward. */
  dailyGet: number;
  cfg: MonthCardRow;
}

const DAY_SECONDS = 86_400;

/**
 * The privilege cards. A player buys a card for some time. It gives him a daily reward and privileges: for example, his
 * items are recycled automatically.
 */
export class PrivilegeCardModel extends BaseClass {
  private cards: readonly SPrivilegeCard[] = [];

  getPrivilegeCardData(): readonly SPrivilegeCard[] {
    if (this.cards.length > 0) return this.cards;
    const rows = Object.values(ConfigData.ins().MonthCard);
    this.cards = rows.map((cfg) => ({ type: cfg.id, flag: 0, endTime: 0, dailyGet: 0, cfg }));
    return this.cards;
  }

  /** Takes over the state of a card from the server. Unknown cards are ignored. */
  take(type: number, endTime: number, dailyGet: number): void {
    const card = this.getPrivilegeCardData().find((each) => each.type === type);
    if (card) {
      card.endTime = endTime;
      card.dailyGet = dailyGet;
      card.flag = endTime > 0 ? 1 : 0;
    }
  }

  /** Whether the player can claim the daily reward of a card. */
  checkRedPoint(): boolean {
    return this.getPrivilegeCardData().some(
      ({ type, dailyGet }) => dailyGet === 0 && this.getPrivilegeCardFlag(type),
    );
  }

  /** Whether the player has a card that hasn't expired. */
  getPrivilegeCardFlag(type: number): boolean {
    const card = this.getPrivilegeCardData().find((each) => each.type === type);
    return card?.flag === 1 && card.endTime > GConst.MY_LOGIN_INFO.serverTime;
  }

  /** Whether the player's card lets drops be picked up automatically. */
  checkAutoPick(): boolean {
    return this.getPrivilegeCardFlag(CardType.MOUNTH);
  }

  /** Whether one of the player's cards lets items be recycled automatically. */
  checkAutoRecover(): boolean {
    return this.getPrivilegeCardData().some(
      ({ type, cfg }) => cfg.autoRecovery > 0 && this.getPrivilegeCardFlag(type),
    );
  }

  /** Writes a remaining time in days, for example "3天". */
  getLessTimes(seconds: number): string {
    return seconds < DAY_SECONDS ? '不足一天' : `${Math.floor(seconds / DAY_SECONDS)}天`;
  }
}
