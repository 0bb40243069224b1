import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { Lang } from '../../core/texts/Lang';
import { BaseView } from '../../core/windows/BaseView';
import { UI_SkillTuiJianView } from '../../gen/Skill';
import { getHasHeroSkill } from '../../model/companion/heroLists';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { type RecommendRow, SkillModel } from '../../model/skill/SkillModel';
import { HERO_SKILLS, SKILLS } from '../../model/skill/SkillPlans';
import { SkillService } from '../../model/skill/SkillService';
import { OF_COMPANIONS, type SkillsRow } from '../../model/skill/skillTables';
import type { UiObject } from '../../toolkit';
import { bindSkillWindows } from './SkillBinderEx';
import { byWeight, type SkillTuiJianBtn } from './SkillTuiJianBtn';

interface Choice {
  /** Learned skills of the set, as many as there are slots. */
  skills: number[];
  /** Names of the most important ones that aren't learned. */
  missing: string[];
}

/** The id under which the player has a skill; −1 for none. */
function currentOf({ type }: SkillsRow, skill: number): number {
  const model = SkillModel.ins();
  if (type === OF_COMPANIONS)
    return getHasHeroSkill().find((id) => model.records.isSameSkill(id, skill)) ?? -1;
  return model.learned.changeMaxId(skill);
}

export function chooseLearned(pairs: RecommendRow['skillid'], most: number): Choice {
  const model = SkillModel.ins();
  const choice: Choice = { skills: [], missing: [] };
  for (const [position, skill] of byWeight(pairs).entries()) {
    const row = model.records.getSkillNewById(skill);
    if (!row) continue;
    const current = currentOf(row, skill);
    if (current > 0) choice.skills.push(current);
    else if (position < most) choice.missing.push(row.name);
    if (choice.skills.length === most) break;
  }
  return choice;
}

/** Offers sets of skills that suit the own job, and puts one into the shown plan. */
export class SkillKeyWin extends BaseView<UI_SkillTuiJianView> {
  private rows: RecommendRow[] = [];
  private isSetting = false;

  constructor() {
    super(UI_SkillTuiJianView);
    this.modal = true;
    this.isClearRes = false;
    bindSkillWindows();
  }

  override InitUI(): void {
    this.setCloseButton(this.view.m_frame.getChild('closeButton'));
    this.view.m_list.itemRenderer = (i: number, cell: UiObject) =>
      (cell as SkillTuiJianBtn).setData(this.rows[i]);
    this.view.m_sureBtn.onClick(this, this.use);
    this.center(true);
  }

  override onShown(): void {
    this.rows = [...SkillModel.ins().getJobkeyList()].sort((a, b) => a.type2 - b.type2);
    this.view.m_list.numItems = this.rows.length;
    this.view.m_list.selectedIndex = 0;
  }

  override onHide(): void {
    this.isSetting = false;
  }

  private use(): void {
    const row = this.rows[this.view.m_list.selectedIndex];
    if (this.isSetting || !row) return;
    this.isSetting = true;
    const wheel = chooseLearned(row.skillid, SKILLS);
    const heroes = chooseLearned(row.heroskillid, HERO_SKILLS);
    const apply = () => this.apply(wheel.skills, heroes.skills);
    const missing = [...wheel.missing, ...heroes.missing];
    if (missing.length === 0) {
      apply();
      return;
    }
    const names = missing.map((name) => `${name}&nbsp;`).join('');
    notices.confirm(Lang.get('skill_tishi2', names), this, apply);
    this.isSetting = false;
  }

  private apply(skills: readonly number[], heroes: readonly number[]): void {
    const model = SkillModel.ins();
    const plan = model.plans.currUISkillPlan;
    for (let i = 0; i < SKILLS; i++) model.plans.saveSkillSet(plan, i, skills[i] ?? 0);
    for (let i = 0; i < HERO_SKILLS; i++) model.plans.saveHeroSkillSet(plan, i, heroes[i] ?? 0);
    Observer.ins().notify(SkillEvent.UP_SKILL_SET_PANEL_HERO_SKILL);
    Observer.ins().notify(SkillEvent.UP_SKILL_SET_PANEL_SKILL);
    SkillService.ins().savePlans();
    // What lies on the bar and who stands beside the player follow the plan in use.
    if (plan === model.plans.currUseSkillPlan) {
      Observer.ins().notify(SkillEvent.UP_QUICK_SKILL_PANEL);
      Observer.ins().notify(SkillEvent.PLAN_CHOSEN);
    }
    this.hide();
  }
}
