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

/** Pays at the one who waits for the cart, as often as the player comes until he has taken it. */
export function showBiaoCheReward(npc: number): boolean {
  const { biaoCheResultInfo, npcId } = EscortModel.ins();
  if (!biaoCheResultInfo || npc !== npcId) return false;
  openYaBiaoRewardAlert();
  return true;
}
