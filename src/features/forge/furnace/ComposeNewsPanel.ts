import { ColorConst } from '../../../core/ColorConst';
import { ItemConst } from '../../../core/constants/ItemConst';
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import {
  type UI_ComLeftItem,
  type UI_ComNodeItem,
  UI_ComposeNewsPanel,
  type UI_Materialitem,
} from '../../../gen/Furnace';
import { ComposeModel } from '../../../model/equipment/ComposeModel';
import { FurnaceService } from '../../../model/equipment/FurnaceService';
import { BagModel } from '../../../model/item/BagModel';
import type { Cost } from '../../../model/item/cost';
import { allMaterials, costsOf, type ItemsComposeRow } from '../../../model/item/recipes';
import { itemOf } from '../../../model/item/SItem';
import { canPay, showCost } from '../../../ui/costs';
import { ResultEffect } from '../../../ui/ResultEffect';
import { flyFrom } from '../../../ui/rewards';
import { ComposeLines } from './ComposeLines';

/** Number of the page for equipment. To make equipment, the client sends another request than for other items. */
const EQUIPMENT_PAGE = 2;
/** Kinds of lines in the list of groups. */
const Level = { main: 1, group: 2 } as const;
/** Width of a line, and its height for groups (`main`) and subgroups (`group`), in pixels. */
const LINE = { width: 168, main: 58, group: 50 };
/** Position of the effect for a success. */
const EFFECT = { x: 770, y: 350 };
/** Horizontal centre of the list of materials. */
const MATERIALS_X = 770;
/** Number of materials that are visible without scrolling. */
const MOST_MATERIALS = 4;
/** Where a new piece starts its flight into the bag, relative to its cell. */
const FLIGHT_FROM = 20;
/** How the materials are shown. Worn pieces count as materials, too. */
const COST_LOOK = {
  colors: [ColorConst.GREEN, ColorConst.RED],
  has: ComposeModel.ins().isCanComByItemId,
} as const;

const indexOfTarget = (rows: readonly ItemsComposeRow[], target?: number) =>
  rows.findIndex(({ targetId }) => targetId === target);

/** Whether a recipe replaces a worn piece by a better one for the same slot. Then it needs no free cell in the pack. */
function replacesWornPiece(row: ItemsComposeRow): boolean {
  const slot = itemOf(row.targetId).partIndex;
  const materials = allMaterials(row);
  const worn = BagModel.ins().getContainerList(BagModel.ID_EQUIP);
  return worn.some(
    (piece) => piece.partIndex === slot && materials.some(([material]) => material === piece.configId),
  );
}

/** The page of the furnace on which the player makes items: the groups of recipes, the recipes, and their materials. */
export class ComposeNewsPanel extends UI_ComposeNewsPanel {
  /** The number of the page, from 1. It decides which recipes are listed. */
  private comType = 0;
  private readonly lines = new ComposeLines();
  /** The recipes of the open subgroup. */
  private equipComAry: readonly ItemsComposeRow[] = [];
  /** The chosen recipe. */
  private currData: ItemsComposeRow | undefined;
  /** Index of the chosen recipe. */
  private sIdx = 0;
  /** The item that the player has asked the server to make. */
  private currTargetId = 0;
  private effect: ResultEffect | null = null;

  /** Shows or clears the page. `target` is the item whose recipe is chosen first; 0 for none. */
  initPanel(isShown: boolean, target = 0, comType = 1): void {
    if (!this.effect) this.wire();
    if (isShown) {
      this.comType = comType;
      this.updateTabList();
      this.initCompose(target);
      return;
    }
    this.effect?.stop();
    this.lines.clear();
    this.m_tabList.numItems = 0;
    this.fillTargets([]);
  }

  /** Finds the groups of recipes again. They depend on the player's job and level. */
  updateTabList(): void {
    this.currData = undefined;
    this.lines.build(this.comType);
  }

  /** Opens the subgroup of an item, a given subgroup, or else the first one in which the player can make something. */
  initCompose(target = 0, group = 0): void {
    const line = this.lines.open(this.comType, target, group);
    this.clickItem(line);
  }

  /** Updates the page after the player's items or his money have changed. */
  upPanel(reselects = true): void {
    this.lines.recount(this.comType);
    this.showCost();
    this.m_tabList.refresh();
    if (!reselects || !this.currData) return;
    const { type, secondType, targetId } = this.currData;
    // Some recipes appear only when the player has a certain item, so the chosen one may have moved in the list.
    const rows = ComposeModel.ins().getEquipAry(type, secondType, this.comType);
    this.fillTargets(rows, indexOfTarget(rows, targetId));
  }

  /** Updates the page after the server has answered a request to make an item. A `result` of 0 means success. */
  updateCompose(result: number): void {
    if (result !== 0) return;
    this.effect?.play();
    const isBook = this.comType !== EQUIPMENT_PAGE && BagModel.ins().isSkillBook(this.currTargetId);
    if (isBook) {
      const { openGroupId } = this.lines;
      this.showTarget(undefined);
      if (openGroupId) this.initCompose(-1, openGroupId);
      return;
    }
    if (this.comType === EQUIPMENT_PAGE) flyFrom(this.m_equip, this.currTargetId, FLIGHT_FROM);
    this.m_equipList.refresh();
    this.showCost();
  }

  /**
   * Updates the checkbox that switches off the red dot for the chosen item. With `rebuilds`, also updates the groups.
   */
  upCheckShow(rebuilds = false): void {
    const target = this.currData?.targetId;
    if (target === undefined) return;
    this.m_checkBtn.selected = ComposeModel.ins().isNoTips(target);
    if (rebuilds) this.initCompose(target);
  }

  /** Sets up the lists, and connects the buttons with their handlers. */
  private wire(): void {
    this.effect = new ResultEffect(this, EFFECT.x, EFFECT.y);
    this.m_tabList.itemRenderer = (i, row) => this.showLine(i, row);
    this.m_equipList.itemRenderer = (i, row) => this.showRecipe(i, row);
    this.m_maList.itemRenderer = (i, row) => this.showMaterial(i, row);
    for (const list of [this.m_tabList, this.m_equipList, this.m_maList]) list.setVirtual();
    this.m_tabList.listen('clickItem', this, ({ index }) => this.clickItem(index));
    this.m_equipList.listen('clickItem', this, ({ index }) => this.clickTarget(index));
    this.m_checkBtn.onClick(this, this.onCheck);
    this.m_comBtn.onClick(this, this.onComposeHander);
  }

  private showLine(index: number, row: UI_ComLeftItem): void {
    const { btntype, state, name, num } = this.lines.list[index];
    row.setSize(LINE.width, btntype === Level.main ? LINE.main : LINE.group);
    row.m_bg.url = `ui://Furnace/btn${btntype}_${state}`;
    row.m_title.text = name;
    row.m_title.color = state === 1 ? ColorConst.UI_COM_SEL_COLOR : ColorConst.UI_COM_DEF_COLOR;
    row.m_c1.selectedIndex = num > 0 ? 1 : 0;
  }

  /** Handles a click on a line. The recipe that was chosen before stays chosen if the open subgroup has it. */
  private clickItem(index: number): void {
    const group = this.lines.click(index);
    if (group === 'same') return;
    this.m_tabList.numItems = this.lines.list.length;
    const { one = 0, two = 0 } = group ?? {};
    const rows = group ? ComposeModel.ins().getEquipAry(one, two, this.comType) : [];
    const current = indexOfTarget(rows, this.currData?.targetId);
    this.fillTargets(rows, current >= 0 ? current : indexOfTarget(rows, this.lines.initItemId));
    if (rows.length > 0) this.m_equipList.scrollTo(this.sIdx);
  }

  /** Lists recipes, and chooses the one at `index`, or else the first. */
  private fillTargets(rows: readonly ItemsComposeRow[], index = 0): void {
    this.equipComAry = rows;
    this.m_equipList.numItems = rows.length;
    const chosen = index > 0 && index < rows.length ? index : 0;
    this.m_equipList.selectedIndex = rows.length > 0 ? chosen : -1;
    this.clickTarget(chosen);
  }

  private showRecipe(index: number, row: UI_ComNodeItem): void {
    const { targetId, targetName } = this.equipComAry[index];
    const cell = row.m_item;
    cell.isShowClickTips = false;
    cell.setData(itemOf(targetId));
    row.m_nameTxt.text = targetName;
    row.m_c1.selectedIndex = ComposeModel.ins().isCanCom(targetId) ? 1 : 0;
  }

  private clickTarget(index: number): void {
    this.sIdx = index;
    this.showTarget(this.equipComAry[index]);
  }

  private showTarget(row: ItemsComposeRow | undefined): void {
    this.currData = row;
    const item = row && itemOf(row.targetId);
    this.m_equip.setData(item);
    this.m_nameTxt.text = item?.name ?? '';
    this.m_c1.selectedIndex = row ? 1 : 0;
    this.showCost();
    this.upCheckShow();
  }

  /** Lists the materials, and shows the price in ingots or gold. */
  private showCost(): void {
    const { consumeGold = 0, consumeIngot = 0 } = this.currData ?? {};
    this.m_maList.numItems = this.currData ? allMaterials(this.currData).length : 0;
    this.m_maList.resizeToFit(MOST_MATERIALS);
    this.m_maList.x = MATERIALS_X - this.m_maList.width / 2;
    this.m_maList.refresh();
    const price: Cost =
      consumeIngot > 0 ? [ItemConst.YUAN_BAO, consumeIngot] : [ItemConst.JIN_BI, consumeGold];
    const hasPrice = price[1] > 0;
    this.m_maItem1.visible = hasPrice;
    this.m_numTxt.visible = hasPrice;
    if (!hasPrice) return;
    showCost({ m_item: this.m_maItem1, m_numTxt: this.m_numTxt }, price, { ...COST_LOOK, needOnly: true });
  }

  private showMaterial(index: number, row: UI_Materialitem): void {
    const cost = this.currData?.item[index] ?? [0, 0];
    const item = itemOf(cost[0]);
    showCost(row, cost, COST_LOOK);
    row.m_nameTxt.text = item.name;
    row.m_nameTxt.color = item.getLocalInfo?.field4 ?? ColorConst.WHITE;
  }

  /** Switches the red dot for the chosen item on or off. */
  private onCheck(): void {
    const { m_checkBtn, currData } = this;
    if (currData) FurnaceService.ins().muteRecipe(currData.targetId, m_checkBtn.selected);
    else m_checkBtn.selected = false;
  }

  /** Makes the chosen item if the player has the materials and a free cell in the pack. */
  private onComposeHander(): void {
    const row = this.currData;
    if (!row) {
      notices.tip(Lang.get('composeTips1'));
      return;
    }
    if (!canPay(costsOf(row), undefined, COST_LOOK.has)) return;
    if (BagModel.ins().residueGridNum() < 1 && !replacesWornPiece(row)) {
      notices.tip(Lang.get('error_1710_10'));
      return;
    }
    const isEquipment = this.comType === EQUIPMENT_PAGE || BagModel.ins().isItemEquip(row.targetId);
    const { targetId } = row;
    const furnace = FurnaceService.ins();
    const isSent = isEquipment ? furnace.makePiece(targetId) : furnace.compose(targetId);
    if (isSent) this.currTargetId = targetId;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ComposeNewsPanel.URL]: ComposeNewsPanel;
  }
}
