import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { BingJiaWin } from './BingJiaWin';

/** Brings fate items, whose powers melt into what is worn. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_BING_JIA, BingJiaWin);
}
