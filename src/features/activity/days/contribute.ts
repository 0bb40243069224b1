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

/** The sub-command with which the client asks the server to take the player to an activity. */
const JOIN = { type: 18, sub: 2 };
/** The text of the request to join, by the route of the activity. */
const JOIN_TEXTS: Readonly<Record<number, string>> = { [RED_BAGS]: '1', 115: '2' };
/** Routes of activities whose map players can enter only after the beginning. */
const CLOSED_BEFORE_START = [109, 119];

/** Adds the activities of the day: their windows, the reminders, and how players join them. */
export function contribute(): void {
  const { icons, windows, services } = registries;
  windows.register(GConst.WINDOW_MODULE_DAILY_ACTIVITY, DailyActivityView);
  windows.register(GConst.WINDOW_RICHANGHUOYUE, ExperAllWin);
  windows.register(GConst.WINDOW_MODULE_DAILY_TIP, DailyTipView);
  windows.register(GConst.WINDOW_MODULE_ACTIVITYCOPYVIEW, ActivityCopyView);
  icons.add(
    GConst.WINDOW_RICHANGHUOYUE,
    dailyIcon,
    ExpCopyEvent.GET_LIVELY_DATA,
    ExpCopyEvent.UPDATE_ROLE_ENERGY,
    DailyEvent.GET_ACTIVITY_OPEN,
  );
  services.add('activities of the day', () => DailyService.ins());
  Observer.ins().register(operationEvents.SCENE_FIRST_ENTER, registries, () => new ActivityWatch().start());
  addJoinRoutes();
  addPeerlessTower();
  addChasm();
}

function addJoinRoutes(): void {
  for (const [route, text] of Object.entries(JOIN_TEXTS))
    joinRoutes.set(Number(route), { join: () => M2666Server.ins().ask(JOIN.type, JOIN.sub, text) });
  for (const route of CLOSED_BEFORE_START) {
    joinRoutes.set(route, {
      refusal: () => (DailyModel.ins().mayJoin(route) ? undefined : '活动尚未开始！'),
    });
  }
}
