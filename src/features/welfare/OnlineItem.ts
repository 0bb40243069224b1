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

const State = { counting: 0, due: 1, claimed: 2 } as const;

/** A gift for so much time online. */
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

  /** Draws how long it still takes. */
  showTime(): void {
    const { award, isClaimed } = this;
    if (!award) return;
    const { onlineTime } = BenefitsModel.ins();
    const isDue = onlineTime >= award.needtime;
    this.m_c1.selectedIndex = isClaimed ? State.claimed : isDue ? State.due : State.counting;
    this.m_progress.max = award.needtime;
    this.m_progress.value = Math.min(onlineTime, award.needtime);
    if (!isDue) this.m_needTime.text = daysAndClockText(award.needtime - onlineTime);
  }

  private claim(): void {
    const { award } = this;
    if (!award) return;
    if (!hasRoomFor(award.items)) {
      notices.tip(ZelLang.getLang('pack_err_6'));
      Observer.ins().notify(operationEvents.OPEN_PACKFULL_WINDOW);
      return;
    }
    if (M2666Server.ins().askOnce(6, 2, award.type)) flyListitemToPackage(this.m_list, award.items);
  }
}
