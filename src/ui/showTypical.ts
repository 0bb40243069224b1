import { ConfigData } from '../core/ConfigData';
import { BagModel } from '../model/item/BagModel';
import { itemOf } from '../model/item/SItem';
import { RoleModel } from '../model/role/RoleModel';
import { TipManager } from './tips/TipManager';

/** Shows a piece that would fit an empty slot, and how to get one. */
export function showTypical(slot: number, isOther = false): void {
  const { equipId = [] } = ConfigData.ins().ItemWay[slot] ?? {};
  if (slot <= 0 || equipId.length === 0) return;
  const piece = itemOf(equipId[RoleModel.ins().info.job] || equipId[0]);
  piece.containerId = BagModel.ID_PACK;
  piece.isOther = isOther;
  TipManager.ins().showPopItemTip(piece, slot);
}
