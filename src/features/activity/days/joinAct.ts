import type { BaseView } from '../../../core/windows/BaseView';
import type { DailyActRow } from '../../../model/day/DailyActRow';
import { joinActivity } from '../../../ui/joinRoutes';

/** Brings the player to an activity of the table. */
export function joinAct({ id, mapid, xy: [x = 0, y = 0] }: DailyActRow, from?: BaseView | null): void {
  joinActivity(id, from, mapid > 0 ? { scene: mapid, x, y } : undefined);
}
