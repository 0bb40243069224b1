import { ColorConst } from '../../core/ColorConst';
import { ResUrl } from '../../core/ResUrl';
import { type UI_SkillBtn, type UI_SkillLvNode, UI_SkillView } from '../../gen/Skill';
import { booksFor, canLearn } from '../../model/skill/learning';
import { SkillModel } from '../../model/skill/SkillModel';
import type { SkillsRow } from '../../model/skill/skillTables';
import { showCosts } from '../../ui/costs';
import * as texts from './skillTexts';

const { UI_GREEN, UI_GRAY, UI_LIGHT, UI_RED, UI_CHENG_1 } = ColorConst;
/** Pages of the lower half of the panel. */
const Page = {
  /** The player can't learn the skill yet. */
  closed: 0,
  learn: 1,
  raise: 2,
  /** The skill has its highest level. */
  highest: 3,
} as const;

/** Number of skills that the list shows without scrolling. */
const ROWS = 6;
/** Index that stands for "no skill". */
const NONE = -1;

/** The level of a skill has two parts. */
interface Levels {
  /** The level that the player has learned. */
  own: number;
  /** Levels that equipment adds. */
  bonus: number;
}

/** The page on which the player learns the skills of his job and raises their levels. */
export class SkillLearnPanel extends UI_SkillView {
  /** The skills in the list. */
  private currSkillAry: SkillsRow[] = [];
  /** Index of the chosen skill; −1 for none. */
  private currSIx = NONE;
  /** Level of the chosen skill, with the levels that equipment adds; 0 if the player hasn't learned it. */
  private currLv = 0;

  protected override onConstruct(): void {
    for (const list of [this.m_skilllist, this.m_skillLvList]) list.renderOwner = this;
    this.m_skilllist.itemRenderer = this.showRow;
    this.m_skillLvList.itemRenderer = this.showLevel;
    this.m_skilllist.listen('clickItem', this, ({ index }) => this.select(index));
    this.m_upBtn.onClick(this, this.learn);
  }

  private get currSVo(): SkillsRow | undefined {
    return this.currSkillAry[this.currSIx];
  }

  /** Shows the skills, and chooses `skillId`. If it is 0, the first skill with a red dot is chosen. */
  initPanel(skillId: number): void {
    this.currSkillAry = SkillModel.ins().learned.getSkillUIByTab(0);
    if (skillId > 0) this.currSIx = this.currSkillAry.findIndex(({ id }) => id === skillId);
    this.upViewInfo();
    this.m_skilllist.scrollTo(this.currSIx);
  }

  onRemove(): void {
    this.currSIx = NONE;
  }

  /** Lists the skills again, for example after a skill was learned. */
  upViewInfo(): void {
    this.currSkillAry = SkillModel.ins().learned.getSkillUIByTab(0);
    this.m_skilllist.scrollable = this.currSkillAry.length > ROWS;
    this.m_skilllist.numItems = this.currSkillAry.length;
    if (this.currSIx < 0) {
      const firstRed = this.currSkillAry.findIndex(({ id }) => SkillModel.ins().hasRed(id));
      this.currSIx = Math.max(firstRed, 0);
    }
    this.select(this.currSIx);
  }

  /** Shows the new level of a skill. Each level has an id and a table row of its own. */
  onAddSkill(skillId: number): void {
    const row = SkillModel.ins().records.getSkillNewById(skillId);
    const index = this.currSkillAry.findIndex(({ initSkill }) => initSkill === row?.initSkill);
    if (row && index >= 0) this.currSkillAry[index] = row;
    this.onBagUpHander();
  }

  /** Updates the page after the bag has changed, because the player may have more or fewer skill books. */
  onBagUpHander(): void {
    this.m_skilllist.refresh();
    if (this.currSIx >= 0) this.showDetail();
  }

  private select(index: number): void {
    this.currSIx = index;
    this.m_skilllist.selectedIndex = index;
    this.showDetail();
  }

  private learn(): void {
    const skill = this.currSVo;
    if (skill) texts.learn(skill);
  }

  private levelsOf({ id, originSkill }: SkillsRow): Levels {
    return {
      own: SkillModel.ins().records.getSkillLv(id),
      bonus: SkillModel.ins().learned.getOtherSkillLv(originSkill, id),
    };
  }

  private showRow(index: number, row: UI_SkillBtn): void {
    const skill = this.currSkillAry[index];
    const isLearned = SkillModel.ins().learned.getUISkillId(skill.originSkill) > 0;
    const hasRed = SkillModel.ins().hasRed(skill.id);
    row.m_c1.selectedIndex = isLearned ? 1 : 0;
    row.m_c2.selectedIndex = skill.subType === 0 ? 1 : 0;
    row.m_c3.selectedIndex = texts.placeOf(skill);
    row.m_c4.selectedIndex = 0;
    row.m_c5.selectedIndex = isLearned && skill.yesorno > 0 ? 1 : 0;
    row.m_skillName.text = skill.name;
    const icon = row.m_icons;
    icon.setSkillId(skill.id);
    icon.grayed = !isLearned;
    const [text, color] = isLearned ? this.learnedText(skill) : this.unlearnedText(skill, hasRed);
    row.m_levTxt.text = text;
    row.m_levTxt.color = color;
    row.m_red.visible = hasRed;
  }

  /** The level of a learned skill, for example "3+1级" if equipment adds a level. */
  private learnedText(skill: SkillsRow): [text: string, color: string] {
    const { own, bonus } = this.levelsOf(skill);
    return bonus > 0 ? [`${own}+${bonus}级`, UI_GREEN] : [`${own}级`, UI_LIGHT];
  }

  /** The text for a skill that isn't learned: whether the player can learn it, or which level he needs first. */
  private unlearnedText(skill: SkillsRow, hasRed: boolean): [text: string, color: string] {
    if (canLearn(skill)) return hasRed ? ['可学习', UI_GREEN] : ['未学习', UI_RED];
    const { spquiredLevel: reincarnation = 0, needLevel: level = 0 } = skill;
    const reincarnationText = reincarnation > 0 ? `${reincarnation}转` : '';
    const levelText = level > 0 ? `${level}级` : '';
    return [`${reincarnationText}${levelText}可学`, UI_RED];
  }

  private showDetail(): void {
    const skill = this.currSVo;
    if (!skill) return;
    const isLearned = SkillModel.ins().learned.hasSkill(skill.id);
    const { own, bonus } = this.levelsOf(skill);
    this.currLv = isLearned ? own + bonus : 0;
    this.m_c3.selectedIndex = skill.skillSigns;
    this.m_danTxt.text = skill.skillSignsDes === '0' ? '' : skill.skillSignsDes;
    this.m_level.text = skill.name;
    this.m_cdTitle.visible = skill.subType !== 0;
    this.m_cdTxt.text = skill.subType === 0 ? '' : texts.cooldownText(skill);
    this.m_cdTxt.color = isLearned ? UI_GREEN : UI_GRAY;
    this.m_skillIcon.url = ResUrl.getUiImageUrl(skill.initSkill, 'skill');
    this.m_skillIcon.grayed = !isLearned;
    this.m_c4.selectedIndex = skill.yesorno > 0 ? 1 : 0;
    this.m_c2.selectedIndex = texts.placeOf(skill);
    this.m_lvTxt.text = isLearned ? this.learnedText(skill)[0] : '未学习';
    this.m_lvTxt.color = isLearned ? UI_CHENG_1 : UI_RED;
    const level = isLearned ? Math.min(this.currLv, skill.cMax) : 1;
    this.m_decTxt.text = SkillModel.ins().records.getSkillDec(skill.id, level).replaceAll('{0}', UI_GREEN);
    this.showNext(skill, isLearned, own);
    const levels = texts.listedLevels(skill);
    this.m_skillNameTxt.visible = levels > 0;
    this.m_skillLvList.numItems = levels;
  }

  /** Shows what the player needs to learn the skill or its next level. */
  private showNext(skill: SkillsRow, isLearned: boolean, own: number): void {
    let page: number = isLearned ? Page.raise : Page.learn;
    if (isLearned && own >= skill.cMax) page = Page.highest;
    if (!isLearned && !canLearn(skill)) page = Page.closed;
    const needsBooks = page === Page.learn || page === Page.raise;
    this.m_c1.selectedIndex = page;
    this.m_lvMsgTxt.text = page === Page.closed ? texts.needText(skill) : '';
    this.m_upBtn.title = isLearned ? '升级' : '学习';
    showCosts(this.m_materList, needsBooks ? booksFor(skill.id, isLearned) : []);
  }

  /** Writes what one level of the chosen skill does. */
  private showLevel(index: number, node: UI_SkillLvNode): void {
    const level = index + 1;
    const row = this.currSVo && texts.levelRow(this.currSVo, level);
    if (!row) return;
    const isReached = level <= this.currLv;
    const { text, color } = texts.levelLook(row, isReached);
    node.m_levelTxt.text = `${level}级`;
    node.m_dec.text = text;
    node.m_levelTxt.color = color;
    node.m_dec.color = color;
    node.m_c1.selectedIndex = isReached ? 0 : 1;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_SkillView.URL]: SkillLearnPanel;
  }
}
