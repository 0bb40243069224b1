import { ConfigData } from '../../core/ConfigData';
import { notices } from '../../core/notices';
import { featurePopups } from '../../core/windows/featurePopups';
import { FurnaceService } from '../../model/equipment/FurnaceService';
import { YaoShuangEquipModel } from '../../model/equipment/YaoShuangEquipModel';
import { BagModel } from '../../model/item/BagModel';
import { firstMissing } from '../../model/item/cost';
import { costsOf } from '../../model/item/recipes';
import { RoleModel } from '../../model/role/RoleModel';

/** The turn dialog's page for something that can't be made yet. */
const COMPOSE = 3;

type Outcome = 'sent' | 'refused' | 'diamonds';

/** Makes a branded piece, or leads the player to what is missing and back to the piece. */
export function composeBranded(
  made: number,
  needTurn: number,
  showMissing: (itemId: number) => void,
): Outcome {
  const { zslevel, diamond } = RoleModel.ins().info;
  if (zslevel < needTurn) {
    featurePopups.open('TurnNoAlert', (alert) => alert.upAlert(made, COMPOSE, needTurn));
    return 'refused';
  }
  const row = ConfigData.ins().ItemsCompose[made];
  if (!row) return 'refused';
  const materials = row.item.filter(([id]) => !BagModel.ins().isItemEquip(id));
  const missing = firstMissing(costsOf({ ...row, item: materials }));
  if (missing !== undefined) {
    showMissing(missing);
    return 'refused';
  }
  if (row.consumeDiamond > diamond) {
    notices.tip('所需钻石不足');
    return 'diamonds';
  }
  if (!FurnaceService.ins().makePiece(made)) return 'refused';
  YaoShuangEquipModel.ins().yaoshuangComId = made;
  return 'sent';
}
