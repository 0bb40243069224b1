import { ItemConst } from '../../../core/constants/ItemConst';
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { type UI_MaterialComNode, UI_Strength } from '../../../gen/Strength';
import { StrengthenModel } from '../../../model/equipment/StrengthenModel';
import type { EquipStrengthenRow } from '../../../model/equipment/strengthRows';
import { BagModel } from '../../../model/item/BagModel';
import type { Cost } from '../../../model/item/cost';
import { itemOf } from '../../../model/item/SItem';
import { canPay, showNeed } from '../../../ui/costs';
import { GrowthLines } from '../../../ui/GrowthLines';
import { ResultEffect } from '../../../ui/ResultEffect';
import { StrengthAllService } from './StrengthAllService';
import { chosenAmong, StrengthMaterialAlert } from './StrengthMaterialAlert';

/** Pages of the panel: the slot has a next level, or it has the highest one. */
const State = { open: 0, top: 1 } as const;
/** The smallest number of cells for luck items. There is always an empty cell, in which the player can add more. */
const LEAST_CELLS = 3;
/** A chance of success of 100 percent. */
const FULL = 100;
/** The smallest result that means "refused". Lower results mean success (0) and failure (1). */
const REFUSED = 2;

/** The page on which the player strengthens ten slots. It costs gold, and luck items raise the chance of success. */
export class StrengthPanel extends UI_Strength {
  /** Number of the shown slot, from 1. */
  private currSolt = -1;
  /** Number of the slot that the player has strengthened last; 0 for none. */
  private sentSolt = 0;
  private currLevel = 0;
  /** Number of chosen luck items. */
  private selecteNum = 0;
  /** Indices of the cells in the pop-up from which the luck items were chosen. */
  private selecteIdx: readonly number[] = [];
  /** Percentage that one luck item adds to the chance of success. */
  private danSucess = 0;
  /** The chance of success in percent. */
  private sucess = 0;
  /** Id of the luck item that the slot needs. */
  private needConfigId = 0;
  /** Gold for the next level. */
  private price: Cost = [ItemConst.JIN_BI, 0];
  private alert: StrengthMaterialAlert | null = null;
  private readonly effect = new ResultEffect(this, 280, 281);
  private lines!: GrowthLines;

  protected override onConstruct(): void {
    this.lines = new GrowthLines(
      [
        [this.m_attName1, this.m_attValue1, this.m_nextValue1],
        [this.m_attName2, this.m_attValue2, this.m_nextValue2],
        [this.m_attName3, this.m_attValue3, this.m_nextValue3],
        [this.m_attName4, this.m_attValue4, this.m_nextValue4],
        [this.m_attName5, this.m_attValue5, this.m_nextValue5],
      ],
      this.m_c2,
    );
    this.m_strenBtn.onClick(this, this.strengthen);
    for (const [i, button] of this.equipList.entries()) button.onClick(this, () => this.onSolt(i + 1));
    this.m_itemList.itemRenderer = (i, cell) => this.showMaterial(i, cell);
    this.m_itemList.listen('clickItem', this, this.openPicker);
    this.m_item4.setData(itemOf(ItemConst.JIN_BI));
  }

  /** Shows the page, or clears it if `open` is false. */
  initPanel(open = true): void {
    if (open) {
      this.updatePanel();
      return;
    }
    this.clearChoice();
    this.currSolt = 0;
    this.alert?.hideImmediately();
    this.effect.stop();
  }

  /** Shows the slot that the player should strengthen first. */
  updatePanel(): void {
    this.showLevels();
    this.showSolt(StrengthenModel.ins().getMinStrenSolt());
  }

  /** Updates the page after the pack has changed. The same slot stays visible. */
  updateItems(): void {
    const luckItems = BagModel.ins().getItemCount(this.needConfigId);
    this.choose(chosenAmong(luckItems, this.selecteIdx));
    this.showSolt(this.currSolt);
  }

  /** Updates the price and the red dot after the player's gold has changed. */
  upGoldTxt(): void {
    showNeed(this.m_countTxt, this.price, { needOnly: true });
    this.m_itemList.refresh();
    this.showRed();
  }

  /**
   * Updates the page after the server has answered a request: 0 for success, 1 for failure, other numbers if it was
   * refused. Then shows the slot that the player should strengthen next, unless he has chosen one himself meanwhile.
   */
  upResult(result = 0): void {
    if (result >= REFUSED) return;
    const isPicking = this.alert?.isShowing === true;
    if (this.currSolt === this.sentSolt && !isPicking) {
      this.clearChoice();
      this.updatePanel();
    } else {
      this.showLevels();
      this.showSolt(this.currSolt);
      // The last request has taken luck items, and the next level may need other ones.
      if (isPicking) this.fillPicker();
    }
    this.effect.play(result);
  }

  private get equipList() {
    return [
      this.m_equip1,
      this.m_equip2,
      this.m_equip3,
      this.m_equip4,
      this.m_equip5,
      this.m_equip6,
      this.m_equip7,
      this.m_equip8,
      this.m_equip9,
      this.m_equip10,
    ];
  }

  private showLevels(): void {
    for (const [i, button] of this.equipList.entries())
      button.m_levelTxt.text = `+${StrengthenModel.ins().getStrenthLevel(i + 1)}`;
  }

  private onSolt(slot: number): void {
    if (slot !== this.currSolt) this.showSolt(slot);
  }

  private showSolt(slot: number): void {
    const model = StrengthenModel.ins();
    // Forget the chosen luck items, because another slot may need other ones.
    if (slot !== this.currSolt) this.clearChoice();
    for (const [i, button] of this.equipList.entries()) button.selected = i + 1 === slot;
    const level = model.getStrenthLevel(slot);
    this.currSolt = slot;
    this.currLevel = level;
    this.m_equip.icon = `ui://Strength/equip_${slot}`;
    this.m_equip.m_levelTxt.text = `+${level}`;
    this.m_soltNameTxt.url = `ui://Strength/font_${slot}`;
    const row = model.getStrenthCfg(slot, level);
    if (row) this.showLevel(row, model.getStrenthCfg(slot, level + 1));
    this.showRed();
  }

  /** Shows the attributes of a slot, and the price of its next level. `next` is undefined at the highest level. */
  private showLevel(row: EquipStrengthenRow, next: EquipStrengthenRow | undefined): void {
    const level = this.currLevel;
    this.m_currLv.text = `+${level}`;
    this.lines.show(level, row, next);
    this.m_c1.selectedIndex = next ? State.open : State.top;
    this.m_othersTxt.visible = this.equipList.some((_button, i) => hasNextLevel(i + 1));
    if (!next) return;
    this.m_nextLv.text = `+${level + 1}`;
    this.price = [ItemConst.JIN_BI, row.goldCost];
    this.needConfigId = row.luckItem;
    this.danSucess = row.luckRate / FULL;
    this.upSucess();
    this.upGoldTxt();
  }

  /** Shows the chance of success and the chosen luck items. */
  private upSucess(): void {
    this.sucess = Math.min(this.selecteNum * this.danSucess, FULL);
    this.m_successTxt.text = `成功率：${this.sucess}%`;
    this.m_itemList.numItems = Math.max(this.selecteNum + 1, LEAST_CELLS);
  }

  private clearChoice(): void {
    this.choose([]);
  }

  /** Chooses luck items. `cells` are the indices of their cells in the pop-up. */
  private choose(cells: readonly number[]): void {
    this.selecteIdx = cells;
    this.selecteNum = cells.length;
    this.upSucess();
  }

  /** Shows a chosen luck item, or an empty cell. */
  private showMaterial(index: number, cell: UI_MaterialComNode): void {
    const isFilled = index < this.selecteNum;
    const grid = cell.m_item;
    grid.isShowClickTips = false;
    grid.setData(isFilled ? itemOf(this.needConfigId) : null);
    cell.m_c1.selectedIndex = isFilled ? 1 : 0;
    const isRed = index === 0 && !isFilled && StrengthenModel.ins().hasStrenRed(this.currSolt);
    cell.m_isRed.selectedIndex = isRed ? 1 : 0;
  }

  private openPicker(): void {
    this.alert ??= new StrengthMaterialAlert();
    this.fillPicker();
    this.alert.show();
  }

  private fillPicker(): void {
    this.alert?.upMaterial(this.currSolt, this.currLevel, [...this.selecteIdx], this.choose, this);
  }

  /** Strengthens the slot if luck items are chosen and the player has enough gold. */
  private strengthen(): void {
    // The last request has taken the luck items. The player must see its result first.
    if (StrengthAllService.ins().isStrengthening) {
      notices.tip('请不要频繁点击');
      return;
    }
    if (this.sucess <= 0) {
      notices.tip(Lang.get('strengthen_tips3'));
      return;
    }
    if (!canPay([this.price])) return;
    const isSent = StrengthAllService.ins().strengthen(this.currSolt, this.selecteNum);
    if (!isSent) return;
    this.sentSolt = this.currSolt;
    this.clearChoice();
  }

  /** Shows a red dot on the slot that the player should strengthen first. */
  private showRed(): void {
    const model = StrengthenModel.ins();
    const first = model.getMinStrenSolt();
    const isRed = model.hasStrenRed(first);
    for (const [i, button] of this.equipList.entries())
      button.m_isRed.selectedIndex = isRed && i + 1 === first ? 1 : 0;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Strength.URL]: StrengthPanel;
  }
}

/** Whether a slot can still be strengthened. */
function hasNextLevel(slot: number): boolean {
  const model = StrengthenModel.ins();
  return model.getStrenthCfg(slot, model.getStrenthLevel(slot) + 1) !== undefined;
}
