import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { allBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { settings } from '../../net/settings';
import { GiftState, type Gifts, isClaimed } from './gifts';
import { openSite } from './openSite';
import { PelvuPlatEvent } from './platEvents';

/** A gift for members of the platform. */
export interface MemberPelvuRow {
  id: number;
  /** 1 for a title, 2 and 3 for items. */
  giftType: number;
  /** The lowest `isyear` that gets this gift. */
  isyesr: number;
  /** The lowest `vastype` that gets this gift. A player with a higher `isyear` gets it with any `vastype`. */
  parameters: number;
  items: Gifts;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    MemberPelvu: Table<MemberPelvuRow>;
  }
}

/** The gifts of the platform Pelvu for its members. */
export class PelvuMemberModel extends BaseClass {
  /** Above 0 if the player is a member. */
  isvip = 0;
  /** Value of the player's yearly membership; 0 for none. */
  isyear = 0;
  /** Kind of the membership. */
  vastype = 0;
  /** One bit for each claimed gift. */
  giftflag = 0;
  /** State of each gift (a value of `GiftState`) by its id. Empty until the server has sent the claimed gifts. */
  readonly sData = new Map<number, number>();

  /** Sets which gifts are claimed. */
  setSerData(flags: number): void {
    this.giftflag = flags;
    this.checkRed();
  }

  getGiftConfig(giftType: number): readonly MemberPelvuRow[] {
    return allBy(ConfigData.ins().MemberPelvu, { giftType });
  }

  /** Calculates the state of all gifts, and announces it. */
  checkRed(): void {
    for (const row of Object.values(ConfigData.ins().MemberPelvu)) this.sData.set(row.id, this.stateOf(row));
    Observer.ins().notify(PelvuPlatEvent.UPDATE_PLATPELVU);
    Observer.ins().notify(operationEvents.ACTIVITY_RED_UPDATE);
  }

  /** Whether a gift of a type can be claimed. */
  hasDue(giftType: number): boolean {
    return this.getGiftConfig(giftType).some(({ id }) => this.sData.get(id) === GiftState.due);
  }

  /** Whether all gifts of a type are claimed. */
  isOver(giftType: number): boolean {
    return this.getGiftConfig(giftType).every(({ id }) => this.sData.get(id) === GiftState.claimed);
  }

  /** Whether any gift can be claimed. */
  getRed(): boolean {
    return [...this.sData.values()].includes(GiftState.due);
  }

  /** Opens the page where players buy the membership. */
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
