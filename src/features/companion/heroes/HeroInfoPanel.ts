import { notices } from '../../../core/notices';
import { type UI_CostButton, type UI_HeroAttNode, UI_HeroInfoPanel } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { starRow } from '../../../model/companion/heroTables';
import type { AttRow } from '../../../model/item/attributeRows';
import { BagModel } from '../../../model/item/BagModel';
import { itemOf } from '../../../model/item/SItem';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { TipManager } from '../../../ui/tips/TipManager';
import { heroAttributes, labelOf } from './heroAttributes';

/** Pages of the panel. `alone`: no companion is in the formation. */
const Growth = { growing: 0, highestLevel: 1, alone: 2 } as const;
/** With more attributes than this, their list can be scrolled. */
const VISIBLE_ROWS = 4;
/** Id of the effect that plays over each visible attribute after a new level. */
const ROW_EFFECT = 42;
/** Id of the effect that plays over the companion after a new level. */
const LEVEL_EFFECT = 82;
/** Position of the first attribute's effect, and the distance to the next one. */
const ROW = { x: 20, y: -195, height: 32 };

/** The page with the level of all companions and the attributes of the formation. */
export class HeroInfoPanel extends UI_HeroInfoPanel {
  /** Ids of the materials: the page changes when the player gets or uses one. */
  checkMids: number[] = [];
  /** Id of the chosen material; 0 for none. */
  private itemId = 0;
  private attributes: AttRow[] = [];
  private levelLight!: UiEffect;
  private rowLights: UiEffect[] = [];

  initPanel(open = true, _heroId = -1): void {
    this.m_hero.initPanel(open);
    if (open) {
      this.checkMids = HeroModel.ins().matersAry.map(([item]) => item);
      this.m_costList.numItems = this.checkMids.length;
      this.upPanel(true);
      return;
    }
    this.itemId = 0;
    this.m_costList.clearSelection();
    for (const light of [this.levelLight, ...this.rowLights]) light.clear();
  }

  /** Shows all data again. With `choose`, another material is chosen if the present one is used up. */
  upPanel(choose = false): void {
    const model = HeroModel.ins();
    const sums = model.getZhengAttvo();
    const first = model.getZhengInfo(1);
    const isAlone = model.hasZhenHero() === 0;
    this.m_hero.setData(isAlone ? null : first);
    this.m_huan.m_attValue1.text = `${sums.grow / 10_000}`;
    this.m_huan.visible = !isAlone && first !== null && starRow(first.id, first.star) !== undefined;
    const { isHighest } = this;
    this.showLevel();
    for (const button of [this.m_useBtn, this.m_autoBtn]) button.grayed = isHighest;
    const growth = isHighest ? Growth.highestLevel : Growth.growing;
    this.m_c1.selectedIndex = isAlone ? Growth.alone : growth;
    this.m_c2.selectedIndex = sums.has ? 1 : 0;
    this.m_huanHurt.m_attValue1.text = `${sums.hurtValue}`;
    this.attributes = sums.has ? heroAttributes(sums) : [];
    this.m_list_att.numItems = this.attributes.length;
    this.m_list_att.scrollable = this.attributes.length > VISIBLE_ROWS;
    if (choose) this.upMaterList();
    else this.m_costList.refresh();
    this.m_hero.upRed();
  }

  /** Shows how many materials the player has. If the chosen one is used up, the first one that he has is chosen. */
  upMaterList(): void {
    if (this.itemId <= 0 || !hasItem(this.itemId)) {
      const available = this.checkMids.find(hasItem);
      if (available !== undefined) this.itemId = available;
      else if (this.itemId === 0) this.itemId = this.checkMids[0] ?? 0;
    }
    this.m_costList.selectedIndex = this.checkMids.indexOf(this.itemId);
    this.m_costList.refresh();
  }

  /** Plays the effects for a new level. */
  onUpBack(): void {
    for (const [i, light] of this.rowLights.slice(0, this.attributes.length).entries())
      light.play(ROW_EFFECT, { x: ROW.x, y: ROW.y + i * ROW.height });
    this.levelLight.play(LEVEL_EFFECT);
  }

  protected override onConstruct(): void {
    this.levelLight = new UiEffect(this.m_mode);
    this.rowLights = Array.from({ length: VISIBLE_ROWS }, () => new UiEffect(this.m_mode));
    this.m_hero.m_c2.selectedIndex = 0;
    this.m_huan.m_attName1.text = '幻神成长:';
    this.m_huanHurt.m_attName1.text = '幻神伤害:';
    this.m_list_att.itemRenderer = (i, cell) => this.showAttribute(this.attributes[i], cell);
    this.m_costList.itemRenderer = (i, cell) => this.showMaterial(this.checkMids[i], cell);
    this.m_costList.listen('clickItem', this, ({ index }) => this.onMaterial(index));
    this.m_useBtn.onClick(this, () => this.useMaterial({ asManyAsPossible: false }));
    this.m_autoBtn.onClick(this, () => this.useMaterial({ asManyAsPossible: true }));
  }

  /** Whether the companions have the highest level. */
  private get isHighest(): boolean {
    const model = HeroModel.ins();
    return model.getHeroLevelCfg(model.heroLv + 1) === undefined;
  }

  /** Shows the companions' level and experience. */
  private showLevel(): void {
    const model = HeroModel.ins();
    const { heroLv: level, heroExp } = model;
    this.m_levelTxt.setVar('level', level);
    const needed = model.getHeroLevelCfg(level)?.exp ?? 0;
    this.m_exp.visible = !this.isHighest;
    this.m_exp.max = Math.max(needed, 1);
    this.m_exp.value = heroExp;
  }

  private showAttribute(attribute: AttRow, cell: UI_HeroAttNode): void {
    cell.m_attName1.text = `${labelOf(attribute)}:`;
    cell.m_attValue1.text = `${attribute.value}`;
  }

  private showMaterial(id: number, cell: UI_CostButton): void {
    const itemCell = cell.m_item;
    itemCell.isShowClickTips = false;
    itemCell.setData(itemOf(id, 0));
    cell.m_numTxt.text = `${BagModel.ins().getItemCount(id)}`;
  }

  /** Chooses a material. A click on the chosen one shows its tip. */
  private onMaterial(index: number): void {
    const id = this.checkMids[index];
    if (id === this.itemId) TipManager.ins().showPopItemTip(itemOf(id));
    this.itemId = id;
    this.m_costList.selectedIndex = index;
  }

  /**
   * Uses one of the chosen material, or as many as the companions can take. Says what is missing if they can't level
   * up.
   */
  private useMaterial({ asManyAsPossible }: { asManyAsPossible: boolean }): void {
    const model = HeroModel.ins();
    const chosen = model.matersAry.find(([item]) => item === this.itemId);
    if (!chosen) return;
    const [item, exp] = chosen;
    if (this.isHighest) {
      notices.tip('幻神已达最高等级');
    } else if (!model.isHeroCanLv()) {
      notices.tip(model.lvStr);
    } else if (!hasItem(item)) {
      TipManager.ins().showObtainAlert(item);
    } else {
      const count = asManyAsPossible ? model.getUpUseNum(0, item, exp, model.heroExp, model.heroLv) : 1;
      HeroService.ins().onUpLevel(0, item, count);
    }
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_HeroInfoPanel.URL]: HeroInfoPanel;
  }
}

const hasItem = (item: number): boolean => BagModel.ins().getItemCount(item) > 0;
