import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { allBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { settings } from '../../net/settings';
import { GiftState, type Gifts, isClaimed } from './gifts';
import { openSite } from './openSite';
import { PelvuPlatEvent } from './platEvents';

export interface MemberPelvuRow {
  id: number;
  /** 1 for a title, 2 and 3 for gifts. */
  giftType: number;
  /** Years and kind of the membership that it asks for. */
  isyesr: number;
  parameters: number;
  items: Gifts;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    MemberPelvu: Table<MemberPelvuRow>;
  }
}

/** What one platform gives its members, by kind and years of the membership. */
export class PelvuMemberModel extends BaseClass {
  isvip = 0;
  isyear = 0;
  vastype = 0;
  giftflag = 0;
  /** How each gift stands, once the server has told it. */
  readonly sData = new Map<number, number>();

  setSerData(flags: number): void {
    this.giftflag = flags;
    this.checkRed();
  }

  getGiftConfig(giftType: number): readonly MemberPelvuRow[] {
    return allBy(ConfigData.ins().MemberPelvu, { giftType });
  }

  checkRed(): void {
    for (const row of Object.values(ConfigData.ins().MemberPelvu)) this.sData.set(row.id, this.stateOf(row));
    Observer.ins().notify(PelvuPlatEvent.UPDATE_PLATPELVU);
    Observer.ins().notify(operationEvents.ACTIVITY_RED_UPDATE);
  }

  hasDue(giftType: number): boolean {
    return this.getGiftConfig(giftType).some(({ id }) => this.sData.get(id) === GiftState.due);
  }

  /** Every gift of that kind has been taken. */
  isOver(giftType: number): boolean {
    return this.getGiftConfig(giftType).every(({ id }) => this.sData.get(id) === GiftState.claimed);
  }

  getRed(): boolean {
    return [...this.sData.values()].includes(GiftState.due);
  }

  /** Where the membership is bought. */
  openWeb(): void {
    openSite(settings.sites.pelvuMember);
  }

  private stateOf(row: MemberPelvuRow): number {
    if (isClaimed(this.giftflag, row)) return GiftState.claimed;
    const isAllowed =
      this.isvip > 0 &&
      this.isyear >= row.isyesr &&
      (this.vastype >= row.parameters || this.isyear > row.isyesr);
    return isAllowed ? GiftState.due : GiftState.closed;
  }
}
