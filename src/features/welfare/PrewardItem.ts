/*
 * Draws a chest's items for SignInPanel and remembers which box it drew last.
 */
import { UI_Component9 } from '../../gen/Benefits';
import { showRewards } from '../../ui/rewards';
import type { SignBox } from './records';

/** A small preview of the items in a chest. */
export class PrewardItem extends UI_Component9 {
  private box: SignBox | undefined;

  show(box: SignBox): void {
    // Compares references, so pointing at the same chest again doesn't rebuild the list.
    if (box === this.box) return;
    this.box = box;
    showRewards(this.m_itemlist, box.items);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_Component9.URL]: PrewardItem;
  }
}
