import { notices } from '../../core/notices';
import { neighbours } from '../neighbours';

/**
 * True when nothing holds the player on this map. Else it says what does; where the player may choose, `leave` runs
 * once he agrees.
 */
export function mayLeaveMap(leave: () => void): boolean {
  const { activity } = neighbours;
  if (activity.isInMultiTreasureMap()) {
    activity.showExitConfirmAlert(activity, leave);
    return false;
  }
  if (!activity.isYaBiaoing()) return true;
  notices.tip('当前正在运镖，无法切换地图');
  return false;
}
