import { EscortModel } from '../../../model/map/EscortModel';
import { expectUnasked } from '../../../ui/whenCalm';
import { YaBiaoRewardView } from './YaBiaoRewardView';

let window: YaBiaoRewardView | undefined;

/** Opens the window with the reward for the last cart, if the player hasn't claimed it yet. */
export function openYaBiaoRewardAlert(): void {
  const result = EscortModel.ins().biaoCheResultInfo;
  if (!result) return;
  window ??= new YaBiaoRewardView();
  // The character has walked to the NPC by itself. If the player isn't there, his main task goes on.
  expectUnasked(window);
  window.open(result);
}
