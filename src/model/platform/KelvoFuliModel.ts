import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { allBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { numberOf, parseObject } from '../../core/parseJson';
import { GiftState, type Gifts, isClaimed } from './gifts';
import { KelvoFuliEvent } from './platEvents';

/** A gift for members of the platform. */
interface MemberKelvoRow {
  id: number;
  /** A value of `KelvoGift`. */
  type: number;
  /** Membership levels that get this gift. */
  level: readonly [lowest: number, highest: number];
  item: Gifts;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    MemberKelvo: Table<MemberKelvoRow>;
  }
}

/** What the gifts are for: a membership level, a registered phone, a registered identity, or a card. */
export const KelvoGift = { level: 1, phone: 2, identity: 3, card: 4 } as const;

/** The gifts of the platform Kelvo for its members. */
export class KelvoFuliModel extends BaseClass {
  /** State of the gift for a registered identity: a value of `GiftState`. */
  nameisget = 0;
  /** State of the gift for a registered phone: a value of `GiftState`. */
  phoneisget = 0;
  memberlevel = 0;
  /** One bit for each claimed gift for a membership level. */
  memberFlag = 0;
  /** Whether a gift for a membership level can be claimed. */
  redLevel = false;

  /** Reads the server's message about the player's membership. */
  setSerData(text: string): void {
    const state = parseObject(text);
    if (!state) return;
    this.nameisget = numberOf(state.name_isget);
    this.phoneisget = numberOf(state.phone_isget);
    this.memberlevel = numberOf(state.vip_level);
    this.memberFlag = numberOf(state.flag);
    this.checkKelvoFuliRed();
  }

  /** The gifts of a kind, each with its state. */
  getCfgDataArr(type: number): { info: MemberKelvoRow; state: number }[] {
    return allBy(ConfigData.ins().MemberKelvo, { type }).map((info) => ({ info, state: this.stateOf(info) }));
  }

  /** Checks again whether a gift can be claimed, and announces the new state. */
  checkKelvoFuliRed(): void {
    this.redLevel = this.getCfgDataArr(KelvoGift.level).some(({ state }) => state === GiftState.due);
    Observer.ins().notify(KelvoFuliEvent.FULI_INFO);
    Observer.ins().notify(operationEvents.ACTIVITY_RED_UPDATE);
  }

  isHasRedTip(): boolean {
    return this.redLevel;
  }

  private stateOf(row: MemberKelvoRow): number {
    if (row.type === KelvoGift.phone) return this.phoneisget;
    if (row.type === KelvoGift.identity) return this.nameisget;
    if (row.type !== KelvoGift.level) return GiftState.due;
    if (isClaimed(this.memberFlag, row)) return GiftState.claimed;
    return this.memberlevel >= row.level[0] ? GiftState.due : GiftState.closed;
  }
}
