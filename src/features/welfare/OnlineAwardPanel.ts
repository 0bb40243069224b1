import { GOperation } from '../../core/GOperation';
import { UI_Component7 } from '../../gen/Benefits';
import { M2666Server } from '../../net/M2666Server';
import { BenefitsModel, hasBit } from './BenefitsModel';
import type { OnlineItem } from './OnlineItem';
import type { OnlineAward } from './records';

/** Gifts for the time online today. */
export class OnlineAwardPanel extends UI_Component7 {
  private awards: readonly OnlineAward[] = [];

  initPanel(): void {
    this.m_list.itemRenderer = (i, cell) =>
      (cell as OnlineItem).setData(this.awards[i], this.isClaimed(this.awards[i]));
  }

  updatePanel(): void {
    M2666Server.ins().reqCMD2666(6, 1);
    this.onUpdatePanel();
  }

  /** Gifts still to be had come first. */
  onUpdatePanel(): void {
    const { isShow, onlineData } = BenefitsModel.ins();
    if (!isShow || !onlineData) return;
    const { price } = onlineData.data;
    this.awards = [
      ...price.filter((award) => !this.isClaimed(award)),
      ...price.filter((award) => this.isClaimed(award)),
    ];
    this.m_list.numItems = this.awards.length;
    this.showTime();
  }

  /** Every second while the window shows. */
  tick(): void {
    if (this.awards.length === 0) return;
    for (const i of this.awards.keys()) (this.m_list.getItem(i) as OnlineItem | null)?.showTime();
    this.showTime();
  }

  private isClaimed({ type }: OnlineAward): boolean {
    return hasBit(BenefitsModel.ins().onlineData?.data.flag ?? 0, type - 1);
  }

  private showTime(): void {
    this.m_time.text = GOperation.getFormatTime(BenefitsModel.ins().onlineTime);
  }
}
