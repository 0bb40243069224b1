import { hasBit } from '../../core/bits';
import { filledUnitsText } from '../../core/texts/times';
import { Panel } from '../../core/windows/Panel';
import { UI_Component7 } from '../../gen/Benefits';
import { M2666Server } from '../../net/M2666Server';
import { BenefitsEvent } from './BenefitsEvent';
import { BenefitsModel } from './BenefitsModel';
import type { OnlineAward } from './records';

const SECOND_MS = 1000;

/** The page with the gifts for the time that the player has been online today. */
export class OnlineAwardPanel extends Panel(UI_Component7) {
  /** The gifts in the order of the list. */
  private awards: readonly OnlineAward[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) => cell.setData(this.awards[i], this.isClaimed(this.awards[i]));
  }

  override onShown(): void {
    this.scope.on(BenefitsEvent.GET_ONLINE_AWAED_MESSAGE, this.onUpdatePanel);
    this.scope.loop(SECOND_MS, this.updateTimes);
    M2666Server.ins().ask(6, 1);
    this.onUpdatePanel();
  }

  /** Lists the gifts. Claimed ones come last. */
  onUpdatePanel(): void {
    const { onlineData } = BenefitsModel.ins();
    if (!onlineData) return;
    const { price } = onlineData.data;
    const claimed = price.filter((award) => this.isClaimed(award));
    const unclaimed = price.filter((award) => !this.isClaimed(award));
    this.awards = [...unclaimed, ...claimed];
    this.m_list.numItems = this.awards.length;
    this.showTime();
  }

  /** Updates the remaining time of each gift, once a second. */
  private updateTimes(): void {
    if (this.awards.length === 0) return;
    for (const i of this.awards.keys()) this.m_list.getItem(i)?.showTime();
    this.showTime();
  }

  private isClaimed({ type }: OnlineAward): boolean {
    return hasBit(BenefitsModel.ins().onlineData?.data.flag ?? 0, type - 1);
  }

  private showTime(): void {
    this.m_time.text = filledUnitsText(BenefitsModel.ins().onlineTime);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_Component7.URL]: OnlineAwardPanel;
  }
}
