import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import type { Reward } from '../item/SItem';

export interface MonthCardRow {
  id: CardType;
  /** In the money that players pay with. */
  goodsPrice: number;
  /** What the purchase names it by. */
  goodsId: number;
  activiteReward: readonly Reward[];
  dailyReward: readonly Reward[];
  /** Its privileges, separated by `<br>`. */
  describe: string;
  /** Any number but 0 has things recycled by themselves. */
  autoRecovery: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    MonthCard: Table<MonthCardRow>;
  }
}

export const CardType = { MOUNTH: 1, SUPERME: 2 } as const;
export type CardType = (typeof CardType)[keyof typeof CardType];

/** How one kind of card stands. */
export interface SPrivilegeCard {
  type: number;
  /** 1 once it was bought. */
  flag: 0 | 1;
  /** Until when it is valid, by the server's clock; 0 for one that was never bought. */
  endTime: number;
  /** Any number but 0 when today's reward was taken. */
  dailyGet: number;
  cfg: MonthCardRow;
}

const DAY = 86_400;

/** The cards of privilege: which of them the player holds, and what they allow. */
export class PrivilegeCardModel extends BaseClass {
  private cards: readonly SPrivilegeCard[] = [];

  getPrivilegeCardData(): readonly SPrivilegeCard[] {
    if (this.cards.length === 0)
      this.cards = Object.values(ConfigData.ins().MonthCard).map((cfg) => ({
        ...{ type: cfg.id, flag: 0, endTime: 0, dailyGet: 0, cfg },
      }));
    return this.cards;
  }

  /** What the server tells of a kind; one that isn't known here is passed over. */
  take(type: number, endTime: number, dailyGet: number): void {
    const card = this.getPrivilegeCardData().find((one) => one.type === type);
    if (card) Object.assign(card, { endTime, dailyGet, flag: endTime > 0 ? 1 : 0 });
  }

  /** A held card has its reward of the day still to give. */
  checkRedPoint(): boolean {
    return this.getPrivilegeCardData().some(
      ({ type, dailyGet }) => dailyGet === 0 && this.getPrivilegeCardFlag(type),
    );
  }

  /** The player holds a valid card of that kind. */
  getPrivilegeCardFlag(type: number): boolean {
    const card = this.getPrivilegeCardData().find((one) => one.type === type);
    return card?.flag === 1 && card.endTime > GConst.MY_LOGIN_INFO.serverTime;
  }

  /** Things are picked up by themselves. */
  checkAutoPick(): boolean {
    return this.getPrivilegeCardFlag(CardType.MOUNTH);
  }

  /** Things are recycled by themselves. */
  checkAutoRecover(): boolean {
    return this.getPrivilegeCardData().some(
      ({ type, cfg }) => cfg.autoRecovery !== 0 && this.getPrivilegeCardFlag(type),
    );
  }

  getLessTimes(seconds: number): string {
    return seconds < DAY ? '不足一天' : `${Math.floor(seconds / DAY)}天`;
  }
}
