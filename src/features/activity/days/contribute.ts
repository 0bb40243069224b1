import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { DailyActivityView } from './DailyActivityView';
import { DailyService } from './DailyService';

/** Brings the calendar of the day. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_DAILY_ACTIVITY, DailyActivityView);
  registries.services.add(56, 'activities of the day', () => DailyService.ins());
}
