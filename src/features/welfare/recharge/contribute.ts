/*
 * Connects the two recharge features with the registries for services, windows and icons. The day
 * data and the service's answers fill the models. The icons read those models through callbacks,
 * so they see the state at the time of the call, not at registration.
 */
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

const DAILY = GConst.WINDOW_MODULE_DAILY_RECHARGE;
const TIME_LIMIT = GConst.WINDOW_MODULE_TIME_LIMIT_CZ;

/** Registers the rewards for daily payments (recharges), and the special offer that lasts half a day. */
export function contribute(): void {
  registries.services.add('recharge rewards', () => DailyRechargeService.ins());
  addDailyRecharge();
  addTimeLimitOffer();
}

function addDailyRecharge(): void {
  const { windows, icons } = registries;
  windows.register(DAILY, DailyRechargeView);
  dayData.received.add(({ rechargeFlag }) => DailyRechargeModel.ins().setFlag(rechargeFlag));
  // The day data passes on only the flag here. The amount paid today and the number of recharge
  // days come with the answer to this request.
  dayData.begun.add(() => DailyRechargeService.ins().askForRewards());
  icons.add(
    DAILY,
    { hasRed: () => DailyRechargeModel.ins().hasDailyRecharge() },
    ActivityEvent.GET_MY_MONEY,
    DailyRechargeEvent.GET_DAILY_RECHARGE_DATA,
  );
}

function addTimeLimitOffer(): void {
  const { windows, icons } = registries;
  const model = () => TimeLimitRechargeModel.ins();
  windows.register(TIME_LIMIT, TimeLimitRechargeView);
  icons.add(
    TIME_LIMIT,
    {
      // Both ends count: an offer that starts at 1000 is shown up to and including 44200.
      isShown: () => model().isRunning(),
      hasRed: () => !model().isOpen,
      time: () => model().getTimeText(),
      click: openTimeLimitOffer,
    },
    operationEvents.UPDATE_ACTIVITY_ICON,
  );
}

/** Opens the window of the special offer, and removes the red dot from its icon. */
function openTimeLimitOffer(): void {
  TimeLimitRechargeModel.ins().isOpen = true;
  // `hasRed` reads `isOpen`, and setting that field sends no event, so the refresh must come after
  // it.
  registries.icons.refresh();
  ViewOpenManager.ins().openWindow(TIME_LIMIT);
}
