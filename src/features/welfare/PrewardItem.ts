import { UI_Component9 } from '../../gen/Benefits';
import { showRewards } from '../../ui/rewards';
import type { SignBox } from './records';

/** What is in a chest. */
export class PrewardItem extends UI_Component9 {
  private box = -1;

  show(index: number, { items }: SignBox): void {
    if (index === this.box) return;
    this.box = index;
    showRewards(this.m_itemlist, items);
  }
}
