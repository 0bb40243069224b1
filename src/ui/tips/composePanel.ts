import { ColorConst } from '../../core/ColorConst';
import { ConfigData } from '../../core/ConfigData';
import type { UI_YaoShuangUp } from '../../gen/Common1';
import { BagModel } from '../../model/item/BagModel';
import type { ItemsComposeRow } from '../../model/item/recipes';
import { itemOf } from '../../model/item/SItem';
import { RoleModel } from '../../model/role/RoleModel';
import type { ItemBigGrid } from '../cells/ItemBigGrid';
import { showNeed } from '../costs';
import { TipManager, type TipsToReturnTo } from './TipManager';

/** What a branded piece is made into, and where the pop-up of what is missing comes back to. */
export interface Compose {
  /** The piece that is made; −1 for none. */
  made: number;
  returnTo: TipsToReturnTo | null;
}

const [THIS, NEXT] = [0, 1];
const [TURN, FREE] = [0, 1];

export const composeRow = (made: number): ItemsComposeRow | undefined => ConfigData.ins().ItemsCompose[made];

/** Shows what it takes to make the piece: a turn of the player, and money or a material. */
export function fillCompose(
  panel: UI_YaoShuangUp,
  row: ItemsComposeRow,
  shown: number,
  { made, returnTo }: Compose,
  cost: readonly [itemId: number, count: number],
): void {
  const { zslevel } = RoleModel.ins().info;
  const [id] = cost;
  panel.m_c1.selectedIndex = made === shown ? THIS : NEXT;
  panel.m_c2.selectedIndex = row.needTurn > 0 ? TURN : FREE;
  panel.m_turnTxt.text = row.needTurn > 0 ? `角色${row.needTurn}转` : '';
  panel.m_turnTxt.color = zslevel >= row.needTurn ? ColorConst.UI_GREEN : ColorConst.UI_RED;
  showNeed(panel.m_numTxt, cost);
  const cell = panel.m_item as ItemBigGrid;
  cell.isShowClickTips = false;
  cell.setData(itemOf(id, 0));
  cell.setClick(panel, () => TipManager.ins().showObtainAlert(id, true, returnTo));
}

/** What a piece of the branded four is paid with: the first thing that is no equipment. */
export const materialOf = ({ item }: ItemsComposeRow): readonly [itemId: number, count: number] | undefined =>
  item.find(([id]) => !BagModel.ins().isItemEquip(id));
