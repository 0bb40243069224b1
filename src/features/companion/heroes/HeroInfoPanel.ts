import { notices } from '../../../core/notices';
import { type UI_CostButton, type UI_HeroAttNode, UI_HeroInfoPanel } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { starRow } from '../../../model/companion/heroTables';
import { type AttRow, getAttAry } from '../../../model/item/attributeRows';
import { BagModel } from '../../../model/item/BagModel';
import { itemOf } from '../../../model/item/SItem';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { TipManager } from '../../../ui/tips/TipManager';
import type { HeroPnl } from './HeroPnl';

const Growth = { growing: 0, top: 1, alone: 2 } as const;
const ROWS_IN_VIEW = 4;
const [ROW_EFFECT, RISE_EFFECT] = [42, 82];
const ROW = { x: 20, y: -195, height: 32 };

/** The second name of an attribute, or the only one that it has. */
export const labelOf = ({ name, name2 }: AttRow): string => (name2 || name).trim();

/** What the formation gives, and the level that all companions share. */
export class HeroInfoPanel extends UI_HeroInfoPanel {
  /** Items that change what is seen here. */
  checkMids: number[] = [];
  /** The chosen material; 0 for none yet. */
  private itemId = 0;
  private attributes: AttRow[] = [];
  /** One for the rise, and one for each row in view. */
  private lights: UiEffect[] = [];

  get hero(): HeroPnl {
    return this.m_hero as HeroPnl;
  }

  initPanel(open = true, _heroId = -1): void {
    this.hero.initPanel(open);
    if (open) {
      this.checkMids = HeroModel.ins().matersAry.map(([item]) => item);
      this.m_costList.numItems = this.checkMids.length;
      this.upPanel(true);
      return;
    }
    this.itemId = 0;
    this.m_costList.clearSelection();
    for (const light of this.lights) light.clear();
  }

  /** Shows everything anew; with `choose`, also a material that the bag still has. */
  upPanel(choose = false): void {
    const model = HeroModel.ins();
    const sums = model.getZhengAttvo();
    const first = model.getZhengInfo(1);
    const isAlone = model.hasZhenHero() === 0;
    this.hero.setData(isAlone ? null : first);
    this.m_huan.m_attValue1.text = `${sums.grow / 10_000}`;
    this.m_huan.visible = !isAlone && first !== null && starRow(first.id, first.star) !== undefined;
    const isTop = this.showLevel();
    this.m_c1.selectedIndex = isAlone ? Growth.alone : isTop ? Growth.top : Growth.growing;
    this.m_c2.selectedIndex = sums.has ? 1 : 0;
    this.m_huanHurt.m_attValue1.text = `${sums.hurtValue}`;
    this.attributes = sums.has ? getAttAry(sums, true, false, '-') : [];
    this.m_list_att.numItems = this.attributes.length;
    this.m_list_att.scrollable = this.attributes.length > ROWS_IN_VIEW;
    if (choose) this.upMaterList();
    else this.m_costList.refresh();
    this.hero.upRed();
  }

  /** The bag has changed: when the chosen material is used up, another one is chosen. */
  upMaterList(): void {
    const has = (item: number) => BagModel.ins().getItemCount(item) > 0;
    if (this.itemId <= 0 || !has(this.itemId))
      this.itemId = this.checkMids.find(has) ?? (this.itemId || (this.checkMids[0] ?? 0));
    this.m_costList.selectedIndex = this.checkMids.indexOf(this.itemId);
    this.m_costList.refresh();
  }

  /** Celebrates a new level. */
  onUpBack(): void {
    const [rise, ...rows] = this.lights;
    for (const [i, light] of rows.slice(0, this.attributes.length).entries())
      light.play(ROW_EFFECT, { x: ROW.x, y: ROW.y + i * ROW.height });
    rise.play(RISE_EFFECT);
  }

  protected override onConstruct(): void {
    this.lights = Array.from({ length: 1 + ROWS_IN_VIEW }, () => new UiEffect(this.m_mode));
    this.hero.m_c2.selectedIndex = 0;
    this.m_huan.m_attName1.text = '幻神成长:';
    this.m_huanHurt.m_attName1.text = '幻神伤害:';
    this.m_list_att.itemRenderer = (i, cell) => {
      const row = cell as UI_HeroAttNode;
      row.m_attName1.text = `${labelOf(this.attributes[i])}:`;
      row.m_attValue1.text = `${this.attributes[i].value}`;
    };
    this.m_costList.itemRenderer = (i, cell) => this.showMaterial(this.checkMids[i], cell as UI_CostButton);
    this.m_costList.listen<{ index: number }>('clickItem', this, ({ index }) => this.onMaterial(index));
    this.m_useBtn.onClick(this, () => this.spend(() => 1));
    this.m_autoBtn.onClick(this, () => this.spend((item, exp) => this.mostOf(item, exp)));
  }

  /** @returns whether there is no higher level. */
  private showLevel(): boolean {
    const model = HeroModel.ins();
    const { heroLv: level, heroExp } = model;
    this.m_levelTxt.setVar('level', level);
    const needed = model.getHeroLevelCfg(level)?.exp ?? 0;
    const isTop = model.getHeroLevelCfg(level + 1) === undefined;
    this.m_exp.max = Math.max(needed, 1);
    this.m_exp.value = isTop ? this.m_exp.max : heroExp;
    return isTop;
  }

  private showMaterial(id: number, cell: UI_CostButton): void {
    const face = cell.m_item as ItemGrid;
    face.isShowClickTips = false;
    face.setData(itemOf(id, 0));
    cell.m_numTxt.text = `${BagModel.ins().getItemCount(id)}`;
  }

  private onMaterial(index: number): void {
    const id = this.checkMids[index];
    if (id === this.itemId) TipManager.ins().showPopItemTip(itemOf(id));
    this.itemId = id;
    this.m_costList.selectedIndex = index;
  }

  private mostOf(item: number, exp: number): number {
    const model = HeroModel.ins();
    return model.getUpUseNum(0, item, exp, model.heroExp, model.heroLv);
  }

  private spend(count: (item: number, exp: number) => number): void {
    const model = HeroModel.ins();
    const chosen = model.matersAry.find(([item]) => item === this.itemId);
    if (!chosen) return;
    const [item, exp] = chosen;
    if (!model.isHeroCanLv()) notices.tip(model.lvStr);
    else if (BagModel.ins().getItemCount(item) <= 0) TipManager.ins().showObtainAlert(item);
    else HeroService.ins().onUpLevel(0, item, count(item, exp));
  }
}
