import { ConfigData } from '../../core/ConfigData';
import { notices } from '../../core/notices';
import { featurePopups } from '../../core/windows/featurePopups';
import { FurnaceService } from '../../model/equipment/FurnaceService';
import { YaoShuangEquipModel } from '../../model/equipment/YaoShuangEquipModel';
import { BagModel } from '../../model/item/BagModel';
import { firstMissing } from '../../model/item/cost';
import { allMaterials, costsOf } from '../../model/item/recipes';
import { RoleModel } from '../../model/role/RoleModel';

/** Page of the pop-up `TurnNoAlert` that says that the player can't make a piece yet. */
const COMPOSE_PAGE = 3;

/** 'sent': the server was asked to make the piece. 'diamonds': the player has too few diamonds. */
type Outcome = 'sent' | 'refused' | 'diamonds';

/**
 * Asks the server to make a branded piece. If the player's reincarnation level is too low, a pop-up tells him. If a
 * material is missing, `showMissing` is called with its id.
 */
export function composeBranded(
  made: number,
  needTurn: number,
  showMissing: (itemId: number) => void,
): Outcome {
  const { zslevel, diamond } = RoleModel.ins().info;
  if (zslevel < needTurn) {
    featurePopups.open('TurnNoAlert', (alert) => alert.upAlert(made, COMPOSE_PAGE, needTurn));
    return 'refused';
  }
  const row = ConfigData.ins().ItemsCompose[made];
  if (!row) return 'refused';
  // Only other materials are checked here, not pieces of equipment.
  const materials = allMaterials(row).filter(([id]) => !BagModel.ins().isItemEquip(id));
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
