import { ColorConst } from '../../core/ColorConst';
import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ResUrl } from '../../core/ResUrl';
import { Lang } from '../../core/texts/Lang';
import { BaseView } from '../../core/windows/BaseView';
import { popups } from '../../core/windows/popups';
import { WindowManager } from '../../core/windows/WindowManager';
import { Stage } from '../../engine';
import { UI_SkillNewsTips, type UI_SkillTxtNode } from '../../gen/Common1';
import { HeroModel } from '../../model/companion/HeroModel';
import { HeroService } from '../../model/companion/HeroService';
import { HERO_KEYS } from '../../model/skill/heroKeys';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { SkillService } from '../../model/skill/SkillService';
import { skillSpots } from '../../model/skill/skillSpots';
import type { SkillsRow } from '../../model/skill/skillTables';
import { cooldownText, levelLook, levelRow, listedLevels } from './skillTexts';

/** Row of `CommonParams` with the names of the kinds of skills. */
const KINDS = 74;
/** Height of a line in the list of levels, in pixels. */
const ROW_HEIGHT = 38;
/** Space between the description and the levels, in pixels. */
const BELOW_TEXT = 15;
/** Space below the last line, in pixels. */
const BELOW_ALL = 9;
/** A skill can be moved to a slot when its cooldown has less than this many milliseconds left. */
const COOLING_MS = 1000;

/** How far the tip is moved from the middle of the screen to the right, measured in widths of the tip. */
const SIDES: Readonly<Record<string, number>> = { left: -1, center: 0, right: 1 };

/** The tip of a skill. If the skill is the player's own and has no slot yet, a button puts it into a free one. */
export class SkillNewsTips extends BaseView<UI_SkillNewsTips> {
  private _skillId = -1;
  /** The level to describe; −1 for the player's own level. */
  private _level = -1;
  /** Where the tip opens: "left", "center" or "right". */
  private _algin = 'center';
  /** Whether the skill was clicked in the list of companion skills. */
  private _isSkillSet = false;
  /** Whether the tip describes the player's own level of the skill. */
  private isMy = false;
  /** The described level, with the levels that equipment adds. */
  private cLv = 0;
  private row: SkillsRow | undefined;
  /** Pixels between the title of the levels and their list. */
  private listTop = 0;

  constructor() {
    super(UI_SkillNewsTips);
    this.name = GConst.POPKEY;
    this.modal = true;
    this.isClearRes = false;
  }

  override InitUI(): void {
    const { view } = this;
    view.m_list.renderOwner = this;
    view.m_list.itemRenderer = this.showLevel;
    view.m_titleTxt.m_nameTxt.text = '技能描述';
    view.m_skillTile.m_nameTxt.text = '升级效果';
    view.m_addBtn.onClick(this, this.onAddSkillHander);
    this.listTop = view.m_list.y - view.m_skillTile.y;
  }

  /** Sets the skill to describe. `level` is −1 for the player's own level; `place` is "left", "center" or "right". */
  upSkillData(id: number, level = -1, place = 'center', forCompanions = false): void {
    this._skillId = id;
    this._level = level;
    this._algin = place;
    this._isSkillSet = forCompanions;
    if (this.view) this.fill();
  }

  override onShown(): void {
    this.fill();
  }

  override onHide(): void {
    this._skillId = -1;
    this.isMy = false;
  }

  private fill(): void {
    const model = SkillModel.ins();
    const row = model.records.getSkillNewById(this._skillId);
    if (!row) return;
    this.row = row;
    const { view } = this;
    const isCompanions = model.records.isHeroSkill(row.id);
    const isPassive = row.subType === 0;
    view.m_c1.selectedIndex = row.skillSigns;
    view.m_c3.selectedIndex = isCompanions ? 1 : 0;
    view.m_c4.selectedIndex = isCompanions && isPassive ? 1 : 0;
    view.m_skill.url = ResUrl.getUiImageUrl(row.initSkill, 'skill', isCompanions);
    view.m_nameTxt.text = row.name;
    view.m_typeTxt.text = `${ConfigData.ins().CommonParams[KINDS]?.Params2?.[row.skillTypeDes - 1] ?? ''}`;
    view.m_cdTxt.text = cooldownText(row);
    view.m_danTxt.text = isPassive || row.skillSignsDes === '0' ? '' : row.skillSignsDes;

    this.showLevelText(row, isCompanions);
    this.showButton(row);
    this.layOut(row, isPassive);
  }

  /** Writes the level, and the description for that level. */
  private showLevelText(row: SkillsRow, isCompanions: boolean): void {
    const { view } = this;
    const { learned, records } = SkillModel.ins();
    this.isMy = this._level < 0;
    const ownLevel = learned.hasSkill(row.id) ? records.getSkillLv(row.id) : 1;
    const level = this.isMy ? ownLevel : this._level;
    const bonus = this.isMy ? Math.max(learned.getOtherSkillLv(row.originSkill, row.id), 0) : 0;
    const levelText = bonus > 0 ? `${level}+${bonus}级` : `${level}级`;
    view.m_level2Txt.text = isCompanions ? '' : levelText;
    view.m_level3Txt.text = isCompanions ? `${level}` : '';
    const describedLevel = Math.max(level, 1);
    view.m_desTxt.text = records.getSkillDec(row.id, describedLevel).replaceAll('{0}', ColorConst.UI_GREEN);
    this.cLv = describedLevel + bonus;
  }

  /** Shows the button if the skill has no slot and a slot is free. */
  private showButton(row: SkillsRow): void {
    const model = SkillModel.ins();
    const isPlaced = model.hasUseSkillId(row.id);
    const isLearned = model.learned.hasSkill(row.id);
    const { m_addBtn, m_c2 } = this.view;
    m_c2.selectedIndex = this.isMy && !this._isSkillSet && isLearned && isPlaced ? 1 : 0;
    if (!this.isMy || isPlaced) m_addBtn.visible = false;
    else if (this._isSkillSet) m_addBtn.visible = HeroModel.ins().getHeroGridIdx() > 0;
    else m_addBtn.visible = isLearned && row.generalAttack !== 1 && model.getSkillKey() >= 0;
  }

  /** Fits the height of the tip to its texts, and moves the tip to its place on the screen. */
  private layOut(row: SkillsRow, isPassive: boolean): void {
    const { view, _algin } = this;
    const levels = isPassive ? 0 : listedLevels(row);
    const below = view.m_desTxt.y + view.m_desTxt.height + BELOW_TEXT;
    view.m_skillTile.visible = levels > 0;
    view.m_skillTile.y = below;
    const top = levels > 0 ? below + this.listTop : below;
    const height = top + ROW_HEIGHT * levels + BELOW_ALL;
    // The window must be as high as the view, because only a click outside of the window closes it. Setting the height
    // of the window also changes the view, so the view comes last.
    this.height = height;
    view.height = height;
    view.m_list.y = top;
    view.m_list.height = ROW_HEIGHT * levels;
    view.m_list.numItems = levels;
    const side = SIDES[_algin] ?? SIDES.right;
    const x = (Stage.width - view.width) / 2 + side * view.width;
    this.setXY(Math.trunc(x), Math.trunc((Stage.height - view.height) / 2));
  }

  private showLevel(index: number, node: UI_SkillTxtNode): void {
    const level = index + 1;
    const row = this.row && levelRow(this.row, level);
    if (!row) return;
    const { text, color } = levelLook(row, level <= this.cLv);
    node.m_levelTxt.text = `${level}级`;
    node.m_decTxt.text = text;
    node.m_levelTxt.color = color;
    node.m_decTxt.color = color;
  }

  private onAddSkillHander(): void {
    const { row } = this;
    if (!this.isMy || !row) return;
    if (this._isSkillSet) this.putOnHeroSlot(row);
    else if (!this.putOnSlot(row)) return;
    popups.closeTop();
  }

  /** Puts a skill into the first free slot of the skill bar. Returns false if its cooldown prevents that. */
  private putOnSlot({ id, initSkill }: SkillsRow): boolean {
    const model = SkillModel.ins();
    if (!model.learned.hasSkill(id)) return true;
    if ((model.records.getSkill(id)?.remainTime ?? 0) >= COOLING_MS) {
      notices.tip(Lang.get('skill_Tips5'));
      return false;
    }
    const slot = model.getSkillKey();
    if (slot < 0) return true;
    const { CLICK_POS: from, Q_UI_POSS: places } = skillSpots;
    if (from && WindowManager.ins().isShow(GConst.WINDOW_MODULE_SKILL)) {
      const icon = ResUrl.getUiImageUrl(initSkill, 'skill');
      notices.flyPicture(icon, from.x, from.y, places[slot + 1] ?? null);
    }
    SkillService.ins().placeSkill(slot, id);
    return true;
  }

  /** Puts a companion skill into the first free slot of the shown plan. */
  private putOnHeroSlot({ id, initSkill }: SkillsRow): void {
    const model = SkillModel.ins();
    const slot = HeroModel.ins().getHeroGridIdx();
    if (slot <= 0) return;
    const place = HERO_KEYS.indexOf(slot);
    const plan = model.plans.currUISkillPlan;
    if (plan === model.plans.currUseSkillPlan) {
      const hero = HeroModel.ins().getHeroIdBySkill(id);
      HeroService.ins().onReqShangZheng(place + 1, hero);
      const { CLICK_POS_HERO: from, Q_UI_POSS: places } = skillSpots;
      const icon = ResUrl.getUiImageUrl(initSkill, 'skill', true);
      if (from) notices.flyPicture(icon, from.x, from.y, places[slot] ?? null);
    }
    model.plans.clearHeroSkillByType(plan, id);
    model.plans.saveHeroSkillSet(plan, place, id);
    Observer.ins().notify(SkillEvent.UP_SKILL_SET_PANEL_HERO_SKILL);
  }
}
