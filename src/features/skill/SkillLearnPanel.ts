import { ColorConst } from '../../core/ColorConst';
import { ResUrl } from '../../core/ResUrl';
import { type UI_SkillBtn, type UI_SkillLvNode, UI_SkillView } from '../../gen/Skill';
import { booksFor, canLearn } from '../../model/skill/learning';
import { SkillModel } from '../../model/skill/SkillModel';
import type { SkillsRow } from '../../model/skill/skillTables';
import type { ItemClick, UiObject } from '../../toolkit';
import { showCosts } from '../../ui/costs';
import type { SkillSetSlot } from './SkillSetSlot';
import * as texts from './skillTexts';

const { UI_GREEN, UI_GRAY, UI_LIGHT, UI_RED, UI_CHENG_1 } = ColorConst;
/** What the lower half of the panel offers. */
const Page = { closed: 0, learn: 1, raise: 2, highest: 3 } as const;

/** Skills that the list shows at once. */
const ROWS = 6;
const REMOVED = -1;

interface Levels {
  own: number;
  bonus: number;
}

/** Lists the skills of the own job and teaches them. */
export class SkillLearnPanel extends UI_SkillView {
  private currSkillAry: SkillsRow[] = [];
  private currSIx = REMOVED;
  private currLv = 0;

  protected override onConstruct(): void {
    for (const list of [this.m_skilllist, this.m_skillLvList]) list.renderOwner = this;
    this.m_skilllist.itemRenderer = this.showRow;
    this.m_skillLvList.itemRenderer = this.showLevel;
    this.m_skilllist.listen<ItemClick>('clickItem', this, ({ index }) => this.select(index));
    this.m_upBtn.onClick(this, this.learn);
  }

  private get currSVo(): SkillsRow | undefined {
    return this.currSkillAry[this.currSIx];
  }

  /** Shows the skills, and of them the wanted one or the first that can be learned. */
  initPanel(skillId: number): void {
    this.currSkillAry = SkillModel.ins().learned.getSkillUIByTab(0);
    if (skillId > 0) this.currSIx = this.currSkillAry.findIndex(({ id }) => id === skillId);
    this.upViewInfo();
  }

  onRemove(): void {
    this.currSIx = REMOVED;
  }

  upViewInfo(): void {
    this.currSkillAry = SkillModel.ins().learned.getSkillUIByTab(0);
    this.m_skilllist.scrollable = this.currSkillAry.length > ROWS;
    this.m_skilllist.numItems = this.currSkillAry.length;
    if (this.currSIx < 0) {
      const due = this.currSkillAry.findIndex(({ id }) => SkillModel.ins().hasRed(id));
      this.currSIx = Math.max(due, 0);
    }
    this.select(this.currSIx);
  }

  /** A skill has a new level. */
  onAddSkill(skillId: number): void {
    const row = SkillModel.ins().records.getSkillNewById(skillId);
    const at = this.currSkillAry.findIndex(({ initSkill }) => initSkill === row?.initSkill);
    if (row && at >= 0) this.currSkillAry[at] = row;
    this.onBagUpHander();
  }

  /** There are more or fewer books. */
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
    const { currSVo: skill } = this;
    if (skill) texts.learn(skill);
  }

  private levelsOf({ id, originSkill }: SkillsRow): Levels {
    return {
      own: SkillModel.ins().records.getSkillLv(id),
      bonus: SkillModel.ins().learned.getOtherSkillLv(originSkill, id),
    };
  }

  // The list

  private showRow(index: number, cell: UiObject): void {
    const row = cell as UI_SkillBtn;
    const skill = this.currSkillAry[index];
    const isLearned = SkillModel.ins().learned.getUISkillId(skill.originSkill) > 0;
    const isDue = SkillModel.ins().hasRed(skill.id);
    row.m_c1.selectedIndex = isLearned ? 1 : 0;
    row.m_c2.selectedIndex = skill.subType === 0 ? 1 : 0;
    row.m_c3.selectedIndex = texts.placeOf(skill);
    row.m_c4.selectedIndex = 0;
    row.m_c5.selectedIndex = isLearned && skill.yesorno > 0 ? 1 : 0;
    row.m_skillName.text = skill.name;
    const icon = row.m_icons as SkillSetSlot;
    icon.setSkillId(skill.id);
    icon.grayed = !isLearned;
    const [text, color] = isLearned ? this.learnedText(skill) : this.unlearnedText(skill, isDue);
    row.m_levTxt.text = text;
    row.m_levTxt.color = color;
    row.m_red.visible = isDue;
  }

  private learnedText(skill: SkillsRow): [text: string, color: string] {
    const { own, bonus } = this.levelsOf(skill);
    return bonus > 0 ? [`${own}+${bonus}级`, UI_GREEN] : [`${own}级`, UI_LIGHT];
  }

  private unlearnedText(skill: SkillsRow, isDue: boolean): [text: string, color: string] {
    if (canLearn(skill)) return isDue ? ['可学习', UI_GREEN] : ['未学习', UI_RED];
    const { spquiredLevel: turn, needLevel: level } = skill;
    return [`${turn > 0 ? `${turn}转` : ''}${level > 0 ? `${level}级` : ''}可学`, UI_RED];
  }

  // The chosen skill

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

  /** What it takes to get on. */
  private showNext(skill: SkillsRow, isLearned: boolean, own: number): void {
    let page: number = isLearned ? Page.raise : Page.learn;
    if (isLearned && own >= skill.cMax) page = Page.highest;
    if (!isLearned && !canLearn(skill)) page = Page.closed;
    this.m_c1.selectedIndex = page;
    this.m_lvMsgTxt.text = page === Page.closed ? texts.needText(skill) : '';
    this.m_upBtn.title = isLearned ? '升级' : '学习';
    showCosts(
      this.m_materList,
      page === Page.learn || page === Page.raise ? booksFor(skill.id, isLearned) : [],
    );
  }

  private showLevel(index: number, cell: UiObject): void {
    const node = cell as UI_SkillLvNode;
    const level = index + 1;
    const row = this.currSVo && texts.levelRow(this.currSVo, level);
    if (!row) return;
    const isReached = level <= this.currLv;
    const { text, color } = texts.levelLook(row, isReached);
    node.m_levelTxt.text = `${level}级`;
    node.m_dec.text = text;
    node.m_levelTxt.color = node.m_dec.color = color;
    node.m_c1.selectedIndex = isReached ? 0 : 1;
  }
}
