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
import { bindSkillWindows } from './SkillBinderEx';
import { byWeight, type SkillTuiJianBtn } from './SkillTuiJianBtn';

/** What a player can use of a recommended set of skills. */
interface LearnedPart {
  /** Skills that he has learned, the most important first, at most one for each slot. */
  skills: number[];
  /** Names of skills that he hasn't learned although they are among the most important of the set. */
  missing: string[];
}

/** The id of a skill at the player's own level; −1 if he hasn't learned the skill. */
function currentOf({ type }: SkillsRow, skill: number): number {
  const model = SkillModel.ins();
  if (type === OF_COMPANIONS)
    return getHasHeroSkill().find((id) => model.records.isSameSkill(id, skill)) ?? -1;
  return model.learned.changeMaxId(skill);
}

/** Finds out which skills of a set the player can put into his slots. `slots` is their number. */
export function chooseLearned(set: RecommendRow['skillid'], slots: number): LearnedPart {
  const model = SkillModel.ins();
  const part: LearnedPart = { skills: [], missing: [] };
  for (const [position, skill] of byWeight(set).entries()) {
    const row = model.records.getSkillNewById(skill);
    if (!row) continue;
    const current = currentOf(row, skill);
    if (current > 0) part.skills.push(current);
    else if (position < slots) part.missing.push(row.name);
    if (part.skills.length === slots) break;
  }
  return part;
}

/** Recommends sets of skills for the player's job, and puts the chosen set into the shown plan. */
export class SkillKeyWin extends BaseView<UI_SkillTuiJianView> {
  private rows: RecommendRow[] = [];
  /** True while a set is being put into the plan, so that a double click doesn't do it twice. */
  private isSetting = false;

  constructor() {
    super(UI_SkillTuiJianView);
    this.modal = true;
    this.isClearRes = false;
    bindSkillWindows();
  }

  override InitUI(): void {
    this.setCloseButton(this.view.m_frame.getChild('closeButton'));
    this.view.m_list.itemRenderer = (i: number, cell: SkillTuiJianBtn) => cell.setData(this.rows[i]);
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

  /** Uses the chosen set. If the player lacks some of its important skills, he is asked first. */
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
    // The skill bar and the companions on the map show the plan in use, so they change only with that plan.
    if (plan === model.plans.currUseSkillPlan) {
      Observer.ins().notify(SkillEvent.UP_QUICK_SKILL_PANEL);
      Observer.ins().notify(SkillEvent.PLAN_CHOSEN);
    }
    this.hide();
  }
}
