import type { BaseView } from '../../../core/windows/BaseView';
import type { DailyActRow } from '../../../model/day/DailyActRow';
import { joinActivity } from '../../../ui/joinRoutes';
import { DailyModel } from './DailyModel';

/**
 * Takes the player to an activity of the table `DailyAct`. The window `from` closes when he has joined. An activity that
 * takes place twice a day has two rows, but only one route, which the server's list names.
 */
export function joinAct({ id, mapid, xy: [x = 0, y = 0] }: DailyActRow, from?: BaseView | null): void {
  const route = DailyModel.ins().getDailyListById(id)?.route || id;
  const place = mapid > 0 ? { scene: mapid, x, y } : undefined;
  joinActivity(route, from, place);
}
