import { notices } from '../../core/notices';
import { EscortModel } from './EscortModel';
import { IllusionStay } from './IllusionStay';

/**
 * True when nothing holds the player on this map. Else it says what does; where the player may choose, `leave` runs
 * once he agrees.
 */
export function mayLeaveMap(leave: () => void): boolean {
  const stay = IllusionStay.ins();
  if (stay.isInMultiTreasureMap()) {
    stay.showExitConfirmAlert(leave);
    return false;
  }
  if (!EscortModel.ins().isYaBiaoing()) return true;
  notices.tip('当前正在运镖，无法切换地图');
  return false;
}
