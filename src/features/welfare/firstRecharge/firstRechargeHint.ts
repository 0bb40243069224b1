import { ConfigData } from '../../../core/ConfigData';
import { TaskEvent } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { UI_pushWin } from '../../../gen/Sponsorgift';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { type Shown, whenCalm } from '../../../ui/whenCalm';
import { SponsorGiftPushWin } from './SponsorGiftPushWin';

/** Row of `CommonParams` that lists at which points of the main tasks the pop-up opens. */
const TASK_STATES = 115;
/** Milliseconds to wait after a change of the main task before the pop-up may open. */
const AFTER_TASK_MS = 100;
/** Position of the pop-up relative to the icon of the gifts, in pixels. */
const SHIFT = { x: -75, y: 78 };

/**
 * Opens a pop-up that advertises the gifts for the first payment, at certain points of the main tasks. Players who
 * have already paid don't see it.
 */
export const firstRechargeHint = {
  popup: null as SponsorGiftPushWin | null,

  start(): void {
    Observer.ins().register(
      TaskEvent.MAIN_TASK_CHANGE,
      firstRechargeHint,
      firstRechargeHint.onTaskChange,
      [],
    );
  },

  onTaskChange(): void {
    TimerManager.once(AFTER_TASK_MS, firstRechargeHint, firstRechargeHint.check);
  },

  check(): void {
    const { onTaskChange, isDue, open } = firstRechargeHint;
    if (ActivityModel.ins().firstRechargeDone())
      Observer.ins().off(TaskEvent.MAIN_TASK_CHANGE, firstRechargeHint, onTaskChange);
    else if (isDue())
      whenCalm({ owner: firstRechargeHint, view: UI_pushWin, show: open, besideFights: true });
  },

  isDue(): boolean {
    const model = ActivityModel.ins();
    const states = ConfigData.ins().CommonParams[TASK_STATES]?.Params ?? [];
    return !model.firstRechargeDone() && model.checkCondition(states);
  },

  /** Opens the pop-up. Returns null if the icon of the gifts isn't shown, or if the pop-up isn't needed any more. */
  open(): Shown | null {
    const icon = registries.icons.placeOf(GConst.WINDOW_MODULE_SUPPORTGIFT);
    if (!icon || !firstRechargeHint.isDue()) return null;
    firstRechargeHint.popup ??= new SponsorGiftPushWin();
    const { popup } = firstRechargeHint;
    popup.setXY(icon.x + SHIFT.x, icon.y + SHIFT.y);
    popup.show();
    return popup;
  },
};
