/*
 * Hands the investment window, a service, a first request for investments and an icon to the
 * shared registries. Apart from the window class they go in as functions, so running this fetches
 * neither the service nor the model; that happens when one of the functions is called.
 */
import { InvestEvent } from '../../../core/events/InvestEvent';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { InvestModel } from './InvestModel';
import { InvestmentView } from './InvestmentView';
import { InvestService } from './InvestService';

/** Registers the investment plans: the player pays once, and gets rewards for his progress. */
export function contribute(): void {
  const { windows, icons, services, firstMap } = registries;
  windows.register(GConst.WINDOW_MODULE_MONEY_INVESTED, InvestmentView);
  services.add('investments', () => InvestService.ins());
  firstMap.add('investments', () => InvestService.ins().askForInvestments());
  const model = () => InvestModel.ins();
  icons.add(
    GConst.WINDOW_MODULE_MONEY_INVESTED,
    {
      isShown: () => model().hasInvestIcon(),
      hasRed: () => model().hasRed(),
      time: () => model().getInvestStr(),
    },
    InvestEvent.GET_INVESTMENT_INFO,
  );
}
