import type { UI_WindowFrame1 } from '../../../gen/Shop';
import { MoneyWindowFrame } from '../../../ui/MoneyWindowFrame';

/** The frame of the shop window, which shows the player's money. */
export class ShopMoneyBar extends MoneyWindowFrame {}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_WindowFrame1.URL]: ShopMoneyBar;
  }
}
