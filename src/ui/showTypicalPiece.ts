import { ConfigData } from '../core/ConfigData';
import { BagModel } from '../model/item/BagModel';
import { itemOf } from '../model/item/SItem';
import { RoleModel } from '../model/role/RoleModel';
import { TipManager } from './tips/TipManager';

/**
 * Shows the player what he could wear in an empty equipment slot: the tip of a typical piece for his job, with the ways
 * to get it. `isOther` is for the slots of another player; the tip then has no menu of actions.
 */
export function showTypicalPiece(slot: number, { isOther = false } = {}): void {
  const pieces = ConfigData.ins().ItemWay[slot]?.equipId ?? [];
  if (slot <= 0 || pieces.length === 0) return;
  const piece = itemOf(pieces[RoleModel.ins().info.job] || pieces[0]);
  piece.containerId = BagModel.ID_PACK;
  piece.isOther = isOther;
  TipManager.ins().showPopItemTip(piece, slot);
}
