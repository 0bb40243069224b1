import { ColorConst } from '../../core/ColorConst';
import { ConfigData } from '../../core/ConfigData';
import type { UI_YaoShuangUp } from '../../gen/Common1';
import { BagModel } from '../../model/item/BagModel';
import { allMaterials, type ItemsComposeRow } from '../../model/item/recipes';
import { itemOf } from '../../model/item/SItem';
import { RoleModel } from '../../model/role/RoleModel';
import { showNeed } from '../costs';
import { TipManager, type TipsToReturnTo } from './TipManager';

/** The branded piece that a tip offers to make. */
export interface Compose {
  /** Id of the piece; −1 for none. */
  made: number;
  /** The pop-up that opens again after the player has looked at a material; null for none. */
  returnTo: TipsToReturnTo | null;
}

type ItemCount = readonly [itemId: number, count: number];

/** Whether the player can make the shown piece or the next one: a page of the controller `m_c1`. */
const MadePage = { shown: 0, next: 1 } as const;
/** Whether the player needs a reincarnation level to make the piece: a page of the controller `m_c2`. */
const LevelPage = { needed: 0, none: 1 } as const;

/** The recipe of a branded piece. */
export const composeRow = (made: number): ItemsComposeRow | undefined => ConfigData.ins().ItemsCompose[made];

/**
 * Shows what the player needs to make a branded piece: a reincarnation level, and the item `cost`. `shown` is the id of
 * the piece whose tip is open.
 */
export function fillCompose(
  panel: UI_YaoShuangUp,
  { needTurn }: ItemsComposeRow,
  shown: number,
  { made, returnTo }: Compose,
  cost: ItemCount,
): void {
  const { zslevel } = RoleModel.ins().info;
  const needsLevel = needTurn > 0;
  panel.m_c1.selectedIndex = made === shown ? MadePage.shown : MadePage.next;
  panel.m_c2.selectedIndex = needsLevel ? LevelPage.needed : LevelPage.none;
  panel.m_turnTxt.text = needsLevel ? `角色${needTurn}转` : '';
  panel.m_turnTxt.color = zslevel >= needTurn ? ColorConst.UI_GREEN : ColorConst.UI_RED;
  showNeed(panel.m_numTxt, cost);
  const [costId] = cost;
  const cell = panel.m_item;
  cell.isShowClickTips = false;
  cell.setData(itemOf(costId, 0));
  cell.setClick(panel, () => TipManager.ins().showObtainAlert(costId, true, returnTo));
}

/** The material of a piece of the branded set of four: the first item of the recipe that isn't equipment. */
export const materialOf = (row: ItemsComposeRow): ItemCount | undefined =>
  allMaterials(row).find(([id]) => !BagModel.ins().isItemEquip(id));
