import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { BingJiaWin } from './BingJiaWin';

/** Registers the window for fate items. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_BING_JIA, BingJiaWin);
}
