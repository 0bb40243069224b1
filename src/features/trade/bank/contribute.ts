import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { TradeModel } from './TradeModel';
import { TradeRecordEvent } from './TradeRecordEvent';
import { TradeService } from './TradeService';
import { TradingBankWin } from './TradingBankWin';

/** Registers the trading bank, where players sell items to each other and bid for those of the server. */
export function contribute(): void {
  const { windows, icons, services } = registries;
  windows.register(GConst.WINDOW_MODULE_TRADE_BLANK, TradingBankWin);
  icons.add(
    GConst.WINDOW_MODULE_TRADE_BLANK,
    { hasRed: () => TradeModel.ins().checkRedPoint() },
    TradeRecordEvent.UPDATE_TRADE_RECORD,
  );
  services.add('trading bank', () => TradeService.ins());
}
