import { ItemConst } from '../../../core/constants/ItemConst';
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { type UI_MaterialComNode, UI_Strength } from '../../../gen/Strength';
import { StrengthenModel } from '../../../model/equipment/StrengthenModel';
import type { Cost } from '../../../model/item/cost';
import { itemOf } from '../../../model/item/SItem';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { canPay, showNeed } from '../../../ui/costs';
import { GrowthLines } from '../../../ui/GrowthLines';
import { ResultEffect } from '../../../ui/ResultEffect';
import { StrengthAllService } from './StrengthAllService';
import { StrengthMaterialAlert } from './StrengthMaterialAlert';

const State = { open: 0, top: 1 } as const;
/** Cells for luck items; one stays free for more. */
const LEAST_CELLS = 3;
const FULL = 100;
/** Results from here on say that the server refused. */
const REFUSED = 2;

/** Strengthens ten slots with gold; luck items make it likely. */
export class StrengthPanel extends UI_Strength {
  private currSolt = -1;
  private currLevel = 0;
  /** Chosen luck items: how many, and which cells of the picker. */
  private selecteNum = 0;
  private selecteIdx: readonly number[] = [];
  /** Percent that one luck item adds, and what all of them make. */
  private danSucess = 0;
  private sucess = 0;
  private needConfigId = 0;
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
    this.m_itemList.itemRenderer = (i, cell) => this.showMaterial(i, cell as UI_MaterialComNode);
    this.m_itemList.listen('clickItem', this, this.openPicker);
    (this.m_item4 as ItemGrid).setData(itemOf(ItemConst.JIN_BI));
  }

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

  /** Shows the slot that should be strengthened first. */
  updatePanel(): void {
    for (const [i, button] of this.equipList.entries())
      button.m_levelTxt.text = `+${StrengthenModel.ins().getStrenthLevel(i + 1)}`;
    this.showSolt(StrengthenModel.ins().getMinStrenSolt());
  }

  /** The pack has changed: the chosen slot stays. */
  updateItems(): void {
    this.showSolt(this.currSolt);
  }

  /** The player's gold has changed. */
  upGoldTxt(): void {
    showNeed(this.m_countTxt, this.price, { needOnly: true });
    this.m_itemList.refresh();
    this.showRed();
  }

  /** How a strengthening ended: 0 well, 1 without effect. */
  upResult(result = 0): void {
    if (result >= REFUSED) return;
    this.clearChoice();
    this.updatePanel();
    this.effect.play(result);
  }

  private get equipList() {
    return [
      ...[this.m_equip1, this.m_equip2, this.m_equip3, this.m_equip4, this.m_equip5],
      ...[this.m_equip6, this.m_equip7, this.m_equip8, this.m_equip9, this.m_equip10],
    ];
  }

  private onSolt(slot: number): void {
    if (slot !== this.currSolt) this.showSolt(slot);
  }

  private showSolt(slot: number): void {
    const model = StrengthenModel.ins();
    // Another slot may take other luck items.
    if (slot !== this.currSolt) this.clearChoice();
    for (const [i, button] of this.equipList.entries()) button.selected = i + 1 === slot;
    const level = model.getStrenthLevel(slot);
    this.currSolt = slot;
    this.currLevel = level;
    this.m_equip.icon = `ui://Strength/equip_${slot}`;
    this.m_equip.m_levelTxt.text = `+${level}`;
    this.m_soltNameTxt.url = `ui://Strength/font_${slot}`;
    const row = model.getStrenthCfg(slot, level);
    if (row) {
      const next = model.getStrenthCfg(slot, level + 1);
      this.m_currLv.text = `+${level}`;
      this.lines.show(level, row, next);
      this.m_c1.selectedIndex = next ? State.open : State.top;
      this.m_othersTxt.visible = this.equipList.some(
        (_slot, i) => model.getStrenthCfg(i + 1, model.getStrenthLevel(i + 1) + 1) !== undefined,
      );
      if (next) {
        this.m_nextLv.text = `+${level + 1}`;
        this.price = [ItemConst.JIN_BI, row.goldCost];
        this.needConfigId = row.luckItem;
        this.danSucess = row.luckRate / FULL;
        this.upSucess();
        this.upGoldTxt();
      }
    }
    this.showRed();
  }

  private upSucess(): void {
    this.sucess = Math.min(this.selecteNum * this.danSucess, FULL);
    this.m_successTxt.text = `成功率：${this.sucess}%`;
    this.m_itemList.numItems = Math.max(this.selecteNum + 1, LEAST_CELLS);
  }

  private clearChoice(): void {
    this.choose([]);
  }

  private choose(cells: readonly number[]): void {
    this.selecteIdx = cells;
    this.selecteNum = cells.length;
    this.upSucess();
  }

  private showMaterial(index: number, cell: UI_MaterialComNode): void {
    const isFilled = index < this.selecteNum;
    const grid = cell.m_item as ItemGrid;
    grid.isShowClickTips = false;
    grid.setData(isFilled ? itemOf(this.needConfigId) : null);
    cell.m_c1.selectedIndex = isFilled ? 1 : 0;
    const isRed = index === 0 && !isFilled && StrengthenModel.ins().hasStrenRed(this.currSolt);
    cell.m_isRed.selectedIndex = isRed ? 1 : 0;
  }

  private openPicker(): void {
    this.alert ??= new StrengthMaterialAlert();
    this.alert.upMaterial(this.currSolt, this.currLevel, [...this.selecteIdx], this.choose, this);
    this.alert.show();
  }

  private strengthen(): void {
    if (this.sucess <= 0) notices.tip(Lang.get('strengthen_tips3'));
    else if (canPay([this.price]) && StrengthAllService.ins().strengthen(this.currSolt, this.selecteNum))
      this.clearChoice();
  }

  private showRed(): void {
    const model = StrengthenModel.ins();
    const first = model.getMinStrenSolt();
    const isRed = model.hasStrenRed(first);
    for (const [i, button] of this.equipList.entries())
      button.m_isRed.selectedIndex = isRed && i + 1 === first ? 1 : 0;
  }
}
