import { ColorConst } from '../../../core/ColorConst';
import { ItemConst } from '../../../core/constants/ItemConst';
import { GameEvent } from '../../../core/events/GameEvent';
import { MovieUIType } from '../../../core/kinds';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { ResUrl } from '../../../core/ResUrl';
import { Lang } from '../../../core/texts/Lang';
import { type UI_MaterialComNode, UI_Quenching } from '../../../gen/Strength';
import { QUENCH_SLOTS, QUENCHED, StrengthenModel } from '../../../model/equipment/StrengthenModel';
import type { EquipQuenchRow } from '../../../model/equipment/strengthRows';
import type { Cost } from '../../../model/item/cost';
import { EquipTexts } from '../../../model/item/EquipTexts';
import { itemOf } from '../../../model/item/SItem';
import type { PictureLoader } from '../../../toolkit';
import { canPay, showCost, showNeed } from '../../../ui/costs';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { GrowthLines } from '../../../ui/GrowthLines';
import { ResultEffect } from '../../../ui/ResultEffect';
import { StrengthAllService } from './StrengthAllService';

/** Pages of the panel: the slot has a next level, it has the highest one, or no piece is worn in it. */
const State = { open: 0, top: 1, bare: 2 } as const;
/** Pages for skills: one skill, the present and the next one, or none. */
const Skills = { one: 0, two: 1, bare: 2 } as const;

/** Position and size of the piece, by the index of the tab. */
const PLACES = [
  { scaleX: 1, x: 10, y: 0 },
  { scaleX: 1, x: -40, y: -120 },
  { scaleX: 0.9, x: 5, y: -80 },
  { scaleX: 0.8, x: -10, y: -210 },
  { scaleX: 0.7, x: 10, y: -260 },
  { scaleX: 0.8, x: 10, y: -100 },
];

const skillTip = (name: string, text: string): string => `${name}<br>${text}`;
/** Names the quenching level at which a skill is unlocked. */
const unlockText = ({ level }: EquipQuenchRow): string => `(${level}级解锁)`;

/** The page on which the player quenches six special slots. Their pieces get attributes, and later a skill. */
export class QuenchingPanel extends UI_Quenching {
  /** Number of the shown slot, from 1; −1 for none. */
  private currSolt = -1;
  /** Number of the slot that the player has quenched last; 0 for none. */
  private sentSolt = 0;
  /** Description of the slot's present skill. */
  private currSkillTips = '';
  /** Description of the slot's next skill. */
  private nextSkillTips = '';
  /** Materials for the next level. */
  private itemAry: EquipQuenchRow['costItem'] = [];
  /** Gold for the next level. */
  private price: Cost = [ItemConst.JIN_BI, 0];
  /** Shows the piece of the slot. */
  private piece!: UiEffect;
  private readonly upeff = new ResultEffect(this, 350, 222);
  private lines!: GrowthLines;

  protected override onConstruct(): void {
    this.piece = new UiEffect(this.m_model);
    this.lines = new GrowthLines(
      [
        [this.m_attName1, this.m_attValue1, this.m_nextValue1],
        [this.m_attName2, this.m_attValue2, this.m_nextValue2],
        [this.m_attName3, this.m_attValue3, this.m_nextValue3],
        [this.m_attName4, this.m_attValue4, this.m_nextValue4],
      ],
      this.m_c4,
    );
    this.m_c1.listen('change', this, this.onTab);
    this.m_surnBtn.onClick(this, this.quench);
    for (const skill of [this.m_endSkill, this.m_imgSkill2])
      skill.onClick(this, () => this.explain(this.nextSkillTips));
    this.m_imgSkill1.onClick(this, () => this.explain(this.currSkillTips));
    this.m_itemList.itemRenderer = (i, cell) => this.showMaterial(i, cell);
    this.m_item2.setData(itemOf(ItemConst.JIN_BI));
  }

  /** Shows the page, or clears it if `open` is false. */
  initPanel(open = true): void {
    if (open) {
      this.updatePanel();
      return;
    }
    this.currSolt = -1;
    this.piece.clear();
    this.upeff.stop();
    this.currSkillTips = '';
    this.nextSkillTips = '';
  }

  /** Updates the page after the pack or the worn equipment has changed. The same slot stays visible. */
  updateItems(): void {
    this.showRed();
    this.onTab();
  }

  /** Shows the slot that the player should quench first. If he can't quench any, shows the first one with a piece. */
  updatePanel(): void {
    const model = StrengthenModel.ins();
    this.showLevels();
    this.showRed();
    const ready = model.getMinQueSoltRed();
    const worn = QUENCH_SLOTS.find((id) => model.hasQuechByInven(id + QUENCHED));
    const slot = ready > 0 ? ready : (worn ?? 1);
    const index = slot - 1;
    if (this.m_c1.selectedIndex === index) this.onTab();
    else this.m_c1.selectedIndex = index;
  }

  /** Updates the price and the red dot after the player's gold has changed. */
  upGoldTxt(): void {
    showNeed(this.m_countTxt, this.price, { needOnly: true });
    this.showRed();
  }

  /**
   * Updates the page after the server has answered a request. A `result` of 0 means success. Then shows the slot that
   * the player should quench next, unless he has chosen one himself meanwhile.
   */
  upResult(result = 0): void {
    if (result !== 0) return;
    if (this.currSolt === this.sentSolt) this.updatePanel();
    else this.updateLevels();
    this.upeff.play();
  }

  /** Updates the page after the levels have changed. The same slot stays visible. */
  updateLevels(): void {
    this.showLevels();
    this.updateItems();
  }

  private showLevels(): void {
    for (const [i, tab] of this.tabs.entries())
      tab.m_levelTxt.text = `+${StrengthenModel.ins().getQuechLevel(i + 1)}`;
  }

  private get tabs() {
    return [this.m_tab1, this.m_tab2, this.m_tab3, this.m_tab4, this.m_tab5, this.m_tab6];
  }

  private onTab(): void {
    const id = this.m_c1.selectedIndex + 1;
    this.m_equipNameTxt.text = EquipTexts.ins().getSuitName(id + QUENCHED);
    this.showSolt(id);
  }

  private showSolt(id: number): void {
    const model = StrengthenModel.ins();
    this.currSolt = id;
    const level = model.getQuechLevel(id);
    const row = model.getQuechCfg(id, level);
    if (!row) return;
    if (row.inshow < 0) this.piece.clear();
    else this.piece.loop(row.inshow, PLACES[id - 1], MovieUIType.Showa);
    if (!model.hasQuechByInven(id + QUENCHED)) {
      this.m_c2.selectedIndex = State.bare;
      this.m_c3.selectedIndex = Skills.bare;
      return;
    }
    const next = model.getQuechCfg(id, level + 1);
    this.m_currLv.text = `+${level}`;
    this.lines.show(level, row, next);
    if (row.skillLv.length > 0) this.showSkill(row, next !== undefined);
    else this.showComingSkill(id);
    this.m_c2.selectedIndex = next ? State.open : State.top;
    if (!next) {
      this.m_othersTxt.visible = QUENCH_SLOTS.some(hasNextLevel);
      this.m_c3.selectedIndex = Skills.one;
      return;
    }
    this.m_nextLv.text = `+${level + 1}`;
    this.price = [ItemConst.JIN_BI, row.goldCost];
    this.itemAry = row.costItem;
    this.m_itemList.numItems = row.costItem.length;
    this.upGoldTxt();
  }

  /** Shows the skill of the slot, and the same skill at its next level. */
  private showSkill(row: EquipQuenchRow, hasNext: boolean): void {
    const [icon, level] = row.skillLv;
    this.currSkillTips = skillTip(row.skillName, row.text);
    this.m_skillName1.text = row.skillName;
    this.showIcon(this.m_imgSkill1, icon, false);
    const next = hasNext ? StrengthenModel.ins().getQuechSkillVo(row.id, level + 1) : undefined;
    if (next) {
      this.m_lockTxt2.text = unlockText(next);
      this.m_skillName2.text = next.skillName;
      this.nextSkillTips = skillTip(next.skillName, next.text);
      this.showIcon(this.m_imgSkill2, icon, true);
      this.m_c3.selectedIndex = Skills.two;
      return;
    }
    // The skill has its highest level.
    this.nextSkillTips = this.currSkillTips;
    this.m_skillManTxt.text = this.currSkillTips;
    this.showIcon(this.m_endSkill, icon, false);
    this.m_c3.selectedIndex = Skills.one;
  }

  /** Shows the skill that the slot will get at a later level. */
  private showComingSkill(id: number): void {
    const row = StrengthenModel.ins().getQuechSkillBySolt(id);
    this.m_c3.selectedIndex = Skills.one;
    this.currSkillTips = '';
    this.nextSkillTips = row ? comingSkillTip(row) : '';
    this.m_skillManTxt.text = this.nextSkillTips;
    this.showIcon(this.m_endSkill, row?.skillLv[0], true);
  }

  private showIcon(place: PictureLoader, icon: number | undefined, isGrey: boolean): void {
    place.url = icon === undefined ? '' : ResUrl.getUiImageUrl(icon, 'skill');
    place.grayed = isGrey;
  }

  /** Shows the description of a skill. */
  private explain(text: string): void {
    if (text) Observer.ins().notify(GameEvent.SHOW_BASE_TIPS, text);
  }

  private showMaterial(index: number, cell: UI_MaterialComNode): void {
    cell.m_c1.selectedIndex = 1;
    showCost(cell, this.itemAry[index]);
  }

  /** Quenches the slot if a piece is worn in it and the player can pay. */
  private quench(): void {
    if (!StrengthenModel.ins().hasQuechByInven(this.currSolt + QUENCHED)) {
      notices.tip(Lang.get('quench_tips1'));
      return;
    }
    if (!canPay([...this.itemAry, this.price])) return;
    if (StrengthAllService.ins().quench(this.currSolt)) this.sentSolt = this.currSolt;
  }

  /** Shows a red dot on the slot that the player should quench first. */
  private showRed(): void {
    const first = StrengthenModel.ins().getMinQueSoltRed();
    for (const [i, tab] of this.tabs.entries()) tab.m_red.selectedIndex = i + 1 === first ? 1 : 0;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Quenching.URL]: QuenchingPanel;
  }
}

/** Whether a slot can still be quenched. */
function hasNextLevel(id: number): boolean {
  const model = StrengthenModel.ins();
  return model.getQuechCfg(id, model.getQuechLevel(id) + 1) !== undefined;
}

/** Describes a skill that the slot doesn't have yet, with the level that unlocks it. */
function comingSkillTip(row: EquipQuenchRow): string {
  const name = `${row.skillName}<font color='${ColorConst.UI_RED}'>${unlockText(row)}</font>`;
  return skillTip(name, row.text);
}
