import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { featurePopups } from '../../core/featurePopups';
import { notices } from '../../core/notices';
import { BagModel } from '../../model/item/BagModel';
import { neighbours } from '../../model/neighbours';
import { RoleModel } from '../../model/role/RoleModel';
import { TipManager, type TipsToReturnTo } from '../TipManager';

/** The turn dialog's page for something that can't be made yet. */
const COMPOSE = 3;

type Outcome = 'sent' | 'refused' | 'diamonds';

/** Makes a branded piece, or leads the player to what is missing and back to the piece. */
export function composeBranded(made: number, needTurn: number, returnTo: TipsToReturnTo | null): Outcome {
  const { zslevel, gold, ingot, diamond } = RoleModel.ins().info;
  if (zslevel < needTurn) {
    featurePopups.open('TurnNoAlert', (alert) => alert.upAlert(made, COMPOSE, needTurn));
    return 'refused';
  }
  const row = ConfigData.ins.ItemsCompose[made];
  if (!row) return 'refused';
  const bag = BagModel.ins;
  const [missing] = [
    ...row.item
      .filter(([id, count]) => !bag.isItemEquip(id) && bag.getItemCount(id) < count)
      .map(([id]) => id),
    ...(row.consumeGold > gold ? [ItemConst.JIN_BI] : []),
    ...(row.consumeIngot > ingot ? [ItemConst.YUAN_BAO] : []),
  ];
  if (missing !== undefined) {
    TipManager.ins.showObtainAlert(missing, true, returnTo);
    return 'refused';
  }
  if (row.consumeDiamond > diamond) {
    notices.tip('所需钻石不足');
    return 'diamonds';
  }
  neighbours.forge.composeYaoShuang(made);
  return 'sent';
}
