import { ConfigData } from '../../../core/ConfigData';
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { TaskEvent } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { UI_pushWin } from '../../../gen/Sponsorgift';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { dayData } from '../../../model/day/dayData';
import { RechargeService } from '../../../model/day/RechargeService';
import { type Shown, whenCalm } from '../../../ui/whenCalm';
import { SponsorGiftPushWin } from './SponsorGiftPushWin';
import { SponsorGiftWin } from './SponsorGiftWin';

/** States of the main task at which the gift is pointed to. */
const STATES = 115;
const AFTER_TASK_MS = 100;
const FROM_ICON = { x: -75, y: 78 };

/** Points to the gift when a task is at the right place and nothing was recharged yet. */
const hint = {
  window: null as SponsorGiftPushWin | null,

  onTask(): void {
    TimerManager.once(AFTER_TASK_MS, hint, hint.show);
  },

  show(): void {
    if (ActivityModel.ins().firstRechargeDone())
      Observer.ins().off(TaskEvent.MAIN_TASK_CHANGE, hint, hint.onTask);
    else if (hint.isDue()) whenCalm({ owner: hint, view: UI_pushWin, show: hint.open, besideFights: true });
  },

  isDue(): boolean {
    const model = ActivityModel.ins();
    const states = ConfigData.ins().CommonParams[STATES]?.Params ?? [];
    return !model.firstRechargeDone() && model.checkCondition(states);
  },

  open(): Shown | null {
    const icon = registries.icons.placeOf(GConst.WINDOW_MODULE_SUPPORTGIFT);
    if (!icon || !hint.isDue()) return null;
    hint.window ??= new SponsorGiftPushWin();
    hint.window.setXY(icon.x + FROM_ICON.x, icon.y + FROM_ICON.y);
    hint.window.show();
    return hint.window;
  },
};

/** Brings the gifts for the first recharge. */
export function contribute(): void {
  const { windows, icons } = registries;
  windows.register(GConst.WINDOW_MODULE_SUPPORTGIFT, SponsorGiftWin);
  icons.add(
    GConst.WINDOW_MODULE_SUPPORTGIFT,
    { isShown: () => ActivityModel.ins().isOpenSupportGift(), hasRed: () => ActivityModel.ins().isRed(true) },
    ActivityEvent.GET_SHOW_CHONG,
  );
  dayData.turned.add(() => RechargeService.ins().askForFirstGifts());
  registries.enterGameScene.add('first recharge', () =>
    Observer.ins().register(TaskEvent.MAIN_TASK_CHANGE, hint, hint.onTask, []),
  );
}
