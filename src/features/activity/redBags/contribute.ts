import { ConfigData } from '../../../core/ConfigData';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_RedBagRainAniView } from '../../../gen/MainUI';
import { RoleModel } from '../../../model/role/RoleModel';
import { RED_BAGS } from '../../../ui/joinRoutes';
import { whenCalm } from '../../../ui/whenCalm';
import { RED_SECONDS, remind } from '../days/reminders';
import { RedBagRainAniView } from './RedBagRainAniView';

const RAIN = GConst.WINDOW_MODULE_REDBAGRAINANIVIEW;
/** From this level on players see red bags rain. */
const RAIN_LEVEL = 90;

/** Brings the rain of red bags, and announces it. */
export function contribute(): void {
  registries.windows.register(RAIN, RedBagRainAniView);
  Observer.ins().register(operationEvents.REDBAGRAIN_DOWNTIME, rain, (...[, time]) => {
    const wait = Math.max(time - GConst.MY_LOGIN_INFO.serverTime, 0);
    TimerManager.once(wait * 1000, rain, rain, [time]);
    const row = ConfigData.ins().DailyAct[RED_BAGS];
    if (row && wait > 0) remind(row, { id: RED_BAGS, isRed: 1, time });
  });
}

function rain(start: number): void {
  if (RoleModel.ins().info.level < RAIN_LEVEL) return;
  whenCalm({
    owner: rain,
    view: UI_RedBagRainAniView,
    show: () => {
      if (GConst.MY_LOGIN_INFO.serverTime >= start + RED_SECONDS) return null;
      WindowManager.ins().openWindowEx(RAIN);
      return WindowManager.ins().getShown(RAIN);
    },
  });
}
