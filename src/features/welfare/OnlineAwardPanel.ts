import { hasBit } from '../../core/bits';
import { filledUnitsText } from '../../core/texts/times';
import { Panel } from '../../core/windows/Panel';
import { UI_Component7 } from '../../gen/Benefits';
import { M2666Server } from '../../net/M2666Server';
import { BenefitsEvent } from './BenefitsEvent';
import { BenefitsModel } from './BenefitsModel';
import type { OnlineItem } from './OnlineItem';
import type { OnlineAward } from './records';

const SECOND = 1000;

/** Gifts for the time online today. */
export class OnlineAwardPanel extends Panel(UI_Component7) {
  private awards: readonly OnlineAward[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) =>
      (cell as OnlineItem).setData(this.awards[i], this.isClaimed(this.awards[i]));
  }

  override onShown(): void {
    this.scope.on(BenefitsEvent.GET_ONLINE_AWAED_MESSAGE, this.onUpdatePanel);
    this.scope.loop(SECOND, this.tick);
    M2666Server.ins().ask(6, 1);
    this.onUpdatePanel();
  }

  /** Gifts still to be had come first. */
  onUpdatePanel(): void {
    const { onlineData } = BenefitsModel.ins();
    if (!onlineData) return;
    const { price } = onlineData.data;
    this.awards = [
      ...price.filter((award) => !this.isClaimed(award)),
      ...price.filter((award) => this.isClaimed(award)),
    ];
    this.m_list.numItems = this.awards.length;
    this.showTime();
  }

  private tick(): void {
    if (this.awards.length === 0) return;
    for (const i of this.awards.keys()) (this.m_list.getItem(i) as OnlineItem | null)?.showTime();
    this.showTime();
  }

  private isClaimed({ type }: OnlineAward): boolean {
    return hasBit(BenefitsModel.ins().onlineData?.data.flag ?? 0, type - 1);
  }

  private showTime(): void {
    this.m_time.text = filledUnitsText(BenefitsModel.ins().onlineTime);
  }
}
