import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { BingJiaWin } from './BingJiaWin';

/** Registers the window for fate items, which add attributes to a piece of equipment. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_BING_JIA, BingJiaWin);
}
