import type { DailyActRow } from '../../../model/day/DailyActRow';
import { joinActivity } from '../../../ui/joinRoutes';

/** Brings the player to an activity of the table. */
export function joinAct({ id, mapid, xy: [x = 0, y = 0] }: DailyActRow, done?: () => void): void {
  joinActivity(id, done, mapid > 0 ? { scene: mapid, x, y } : undefined);
}
