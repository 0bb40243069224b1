/*
 * Enters the market in the shared registries, which hold its window, its icon, its service and a
 * call for the start of the game.
 */
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { MARKET_ACTIVITY } from './MarketCfgModel';
import { MarketService } from './MarketService';
import { MarketView } from './MarketView';

/** Registers the market, which is open for some days only. */
export function contribute(): void {
  const { windows, icons, services, startGame } = registries;
  windows.register(GConst.WINDOW_MARKET, MarketView);
  // A function and not a value, so each check reads the activity's present state.
  icons.add(GConst.WINDOW_MARKET, { isShown: () => ActivityModel.ins().getActivityOpen(MARKET_ACTIVITY) });
  services.add('market', () => MarketService.ins());
  startGame.add('market', () => MarketService.ins().onBuyData());
}
