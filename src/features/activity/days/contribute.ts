import { DailyEvent } from '../../../core/events/DailyEvent';
import { ExpCopyEvent } from '../../../core/events/ExpCopyEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { M2666Server } from '../../../net/M2666Server';
import { joinRoutes, RED_BAGS } from '../../../ui/joinRoutes';
import { ActivityCopyView } from './ActivityCopyView';
import { ActivityWatch } from './ActivityWatch';
import { addChasm } from './chasm';
import { DailyActivityView } from './DailyActivityView';
import { DailyModel } from './DailyModel';
import { DailyService } from './DailyService';
import { DailyTipView } from './DailyTipView';
import { dailyIcon } from './dailyIcon';
import { ExperAllWin } from './ExperAllWin';
import { addPeerlessTower } from './peerlessTower';

/** Brings the calendar of the day. */
export function contribute(): void {
  const { icons, windows } = registries;
  windows.register(GConst.WINDOW_MODULE_DAILY_ACTIVITY, DailyActivityView);
  windows.register(GConst.WINDOW_RICHANGHUOYUE, ExperAllWin);
  windows.register(GConst.WINDOW_MODULE_DAILY_TIP, DailyTipView);
  windows.register(GConst.WINDOW_MODULE_ACTIVITYCOPYVIEW, ActivityCopyView);
  icons.add(
    GConst.WINDOW_RICHANGHUOYUE,
    dailyIcon,
    ...[ExpCopyEvent.GET_LIVELY_DATA, ExpCopyEvent.UPDATE_ROLE_ENERGY, DailyEvent.GET_ACTIVITY_OPEN],
  );
  registries.services.add('activities of the day', () => DailyService.ins());
  Observer.ins().register(operationEvents.SCENE_FIRST_ENTER, registries, () => new ActivityWatch().start());
  answerRoutes();
  addPeerlessTower();
  addChasm();
}

/** Activities to which the server leads by itself, and the words that ask for them. */
const ASKED_FOR: Readonly<Record<number, string>> = { [RED_BAGS]: '1', 115: '2' };
/** Places to which nobody goes before it has begun. */
const HELD = [109, 119];

function answerRoutes(): void {
  for (const [route, text] of Object.entries(ASKED_FOR))
    joinRoutes.set(Number(route), { join: () => M2666Server.ins().ask(18, 2, text) });
  for (const route of HELD)
    joinRoutes.set(route, {
      refusal: () => (DailyModel.ins().mayJoin(route) ? undefined : '活动尚未开始！'),
    });
}
