import type { BaseView } from '../../../core/windows/BaseView';
import type { DailyActRow } from '../../../model/day/DailyActRow';
import { joinActivity } from '../../../ui/joinRoutes';
import { DailyModel } from './DailyModel';

/** Brings the player to an activity of the table. One that is held again has a row of its own, and the same way. */
export function joinAct({ id, mapid, xy: [x = 0, y = 0] }: DailyActRow, from?: BaseView | null): void {
  const route = DailyModel.ins().getDailyListById(id)?.route || id;
  joinActivity(route, from, mapid > 0 ? { scene: mapid, x, y } : undefined);
}
