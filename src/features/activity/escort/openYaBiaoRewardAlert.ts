import { EscortModel } from '../../../model/map/EscortModel';
import { YaBiaoRewardView } from './YaBiaoRewardView';

let window: YaBiaoRewardView | undefined;

/** Opens the window with the reward for the last cart, if the player hasn't claimed it yet. */
export function openYaBiaoRewardAlert(): void {
  const { biaoCheResultInfo: result } = EscortModel.ins();
  if (!result) return;
  window ??= new YaBiaoRewardView();
  window.open(result);
}
