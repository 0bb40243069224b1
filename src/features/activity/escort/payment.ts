import { EscortModel } from '../../../model/map/EscortModel';
import { YaBiaoRewardView } from './YaBiaoRewardView';

let window: YaBiaoRewardView | undefined;

/** Shows what the last cart has brought. */
export function openYaBiaoRewardAlert(): void {
  const held = EscortModel.ins().biaoCheResultInfo;
  if (!held) return;
  window ??= new YaBiaoRewardView();
  window.open(held);
}
