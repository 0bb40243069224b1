import { contribute as bank } from './bank/contribute';
import { contribute as market } from './market/contribute';
import { contribute as shop } from './shop/contribute';

/** Registers the trading bank, the market and the shop. */
export function contribute(): void {
  bank();
  market();
  shop();
}
