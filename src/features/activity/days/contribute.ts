import { DailyEvent } from '../../../core/events/DailyEvent';
import { ExpCopyEvent } from '../../../core/events/ExpCopyEvent';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { DailyActivityView } from './DailyActivityView';
import { DailyService } from './DailyService';
import { dailyIcon } from './dailyIcon';
import { ExperAllWin } from './ExperAllWin';

/** Brings the calendar of the day. */
export function contribute(): void {
  const { icons, windows } = registries;
  windows.register(GConst.WINDOW_MODULE_DAILY_ACTIVITY, DailyActivityView);
  windows.register(GConst.WINDOW_RICHANGHUOYUE, ExperAllWin);
  icons.add(
    GConst.WINDOW_RICHANGHUOYUE,
    dailyIcon,
    ...[ExpCopyEvent.GET_LIVELY_DATA, ExpCopyEvent.UPDATE_ROLE_ENERGY, DailyEvent.GET_ACTIVITY_OPEN],
  );
  registries.services.add(56, 'activities of the day', () => DailyService.ins());
}
