import { contribute as bank } from './bank/contribute';
import { contribute as market } from './market/contribute';
import { contribute as shop } from './shop/contribute';

/** Brings buying and selling. */
export function contribute(): void {
  bank();
  market();
  shop();
}
