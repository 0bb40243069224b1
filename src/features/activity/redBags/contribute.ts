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
/** Players below this level don't see the animation. */
const RAIN_LEVEL = 90;

/** Adds the rain of red bags: its reminder, and the animation when it begins. */
export function contribute(): void {
  registries.windows.register(RAIN, RedBagRainAniView);
  Observer.ins().register(operationEvents.REDBAGRAIN_DOWNTIME, showRain, (_state, start) => planRain(start));
}

/** The server has announced a rain. `start` is in server seconds. */
function planRain(start: number): void {
  const secondsToStart = Math.max(start - GConst.MY_LOGIN_INFO.serverTime, 0);
  TimerManager.once(secondsToStart * 1000, showRain, showRain, [start]);
  const activity = ConfigData.ins().DailyAct[RED_BAGS];
  if (activity && secondsToStart > 0) remind(activity, { id: RED_BAGS, isRed: 1, time: start });
}

/** Shows the animation as soon as that doesn't disturb the player, unless the rain is over by then. */
function showRain(start: number): void {
  if (RoleModel.ins().info.level < RAIN_LEVEL) return;
  const show = () => {
    if (GConst.MY_LOGIN_INFO.serverTime >= start + RED_SECONDS) return null;
    WindowManager.ins().openWindowEx(RAIN);
    return WindowManager.ins().getShown(RAIN);
  };
  whenCalm({ owner: showRain, view: UI_RedBagRainAniView, show });
}
