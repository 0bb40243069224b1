/*
 * Shows one online gift as counting, claimable or claimed, and sends the claim for it. `setData`
 * stores the gift and its claimed flag, and `showTime` derives the rest from the online time in
 * BenefitsModel. OnlineAwardPanel repeats `showTime` every second, but the claimed flag changes
 * only through `setData`.
 */
import { operationEvents } from '../../core/events/operationEvents';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { daysAndClockText, largestUnitText } from '../../core/texts/times';
import { ZelLang } from '../../core/texts/ZelLang';
import { UI_Component8 } from '../../gen/Benefits';
import { M2666Server } from '../../net/M2666Server';
import { flyListitemToPackage, hasRoomFor, showRewards } from '../../ui/rewards';
import { BenefitsModel } from './BenefitsModel';
import type { OnlineAward } from './records';

/** The pages of the row's layout. They depend on the state of the gift. */
const State = { counting: 0, claimable: 1, claimed: 2 } as const;

/** A row with a gift that the player gets after some time online. */
export class OnlineItem extends UI_Component8 {
  private award: OnlineAward | null = null;
  private isClaimed = false;

  protected override onConstruct(): void {
    this.award = null;
    this.m_getAwardBtn.onClick(this, this.claim);
  }

  setData(award: OnlineAward, isClaimed: boolean): void {
    this.award = award;
    this.isClaimed = isClaimed;
    this.m_tip.text = ZelLang.getLang('online_award_tip') + largestUnitText(award.needtime);
    showRewards(this.m_list, award.items);
    this.showTime();
  }

  /** Updates the progress bar and the remaining time. */
  showTime(): void {
    const { award } = this;
    if (!award) return;
    const { onlineTime } = BenefitsModel.ins();
    const secondsLeft = award.needtime - onlineTime;
    // With a `needtime` of 600 and 450 seconds online, 150 are left, so the gift is counting. From
    // 600 seconds on, it is claimable.
    this.m_c1.selectedIndex = this.getState(secondsLeft);
    this.m_progress.max = award.needtime;
    // The online time keeps growing after the gift is due, so it is capped at the bar's maximum.
    this.m_progress.value = Math.min(onlineTime, award.needtime);
    if (secondsLeft > 0) this.m_needTime.text = daysAndClockText(secondsLeft);
  }

  private getState(secondsLeft: number): number {
    // This must come before the time check, or a claimed gift whose time is up would look
    // claimable again.
    if (this.isClaimed) return State.claimed;
    return secondsLeft > 0 ? State.counting : State.claimable;
  }

  private claim(): void {
    const { award } = this;
    if (!award) return;
    if (!hasRoomFor(award.items)) {
      notices.tip(ZelLang.getLang('pack_err_6'));
      Observer.ins().notify(operationEvents.OPEN_PACKFULL_WINDOW);
      return;
    }
    // The gift is identified by its `type`, not by its row, because the panel moves claimed gifts
    // to the end.
    const wasSent = M2666Server.ins().askOnce(6, 2, award.type);
    if (wasSent) flyListitemToPackage(this.m_list, award.items);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_Component8.URL]: OnlineItem;
  }
}
