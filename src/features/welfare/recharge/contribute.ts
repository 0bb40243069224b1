import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { DailyRechargeEvent } from '../../../core/events/DailyRechargeEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { dayData } from '../../../model/day/dayData';
import { DailyRechargeModel } from './DailyRechargeModel';
import { DailyRechargeService } from './DailyRechargeService';
import { DailyRechargeView } from './DailyRechargeView';
import { TimeLimitRechargeModel } from './TimeLimitRechargeModel';
import { TimeLimitRechargeView } from './TimeLimitRechargeView';

/** Brings the rewards for recharging, and the offer of half a day. */
export function contribute(): void {
  const { windows, icons, services } = registries;
  windows.register(GConst.WINDOW_MODULE_DAILY_RECHARGE, DailyRechargeView);
  windows.register(GConst.WINDOW_MODULE_TIME_LIMIT_CZ, TimeLimitRechargeView);
  services.add('recharge rewards', () => DailyRechargeService.ins());
  dayData.received.add(({ rechargeFlag }) => DailyRechargeModel.ins().setFlag(rechargeFlag));
  dayData.begun.add(() => DailyRechargeService.ins().askForRewards());
  icons.add(
    GConst.WINDOW_MODULE_DAILY_RECHARGE,
    { hasRed: () => DailyRechargeModel.ins().hasDailyRecharge() },
    ActivityEvent.GET_MY_MONEY,
    DailyRechargeEvent.GET_DAILY_RECHARGE_DATA,
  );
  const offer = () => TimeLimitRechargeModel.ins();
  icons.add(
    GConst.WINDOW_MODULE_TIME_LIMIT_CZ,
    {
      isShown: () => offer().isHeld(),
      hasRed: () => !offer().isOpen,
      time: () => offer().getTimeText(),
      click: ({ mid }) => {
        offer().isOpen = true;
        icons.refresh();
        ViewOpenManager.ins().openWindow(mid);
      },
    },
    operationEvents.UPDATE_ACTIVITY_ICON,
  );
}
