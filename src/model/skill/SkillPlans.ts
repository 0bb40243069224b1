import { ConfigData, type Table } from '../../core/ConfigData';
import type { JsonObject } from '../../core/parseJson';
import { HERO_KEYS } from './heroKeys';
import type { LearnedSkills } from './LearnedSkills';

interface AssemblyRow {
  id: number;
  name: string;
  /** Maps that share its plan. */
  mapid: number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    assembly: Table<AssemblyRow>;
  }
}

/** Places of a plan. */
export const SKILLS = 5;
export const HERO_SKILLS = 3;

const FIRST_PLAN = 1;

/** Skill ids by plan, 0 for an empty place. */
type PlanLists = Record<number, number[]>;

const empty = (length: number) => Array<number>(length).fill(0);

/** A plan that was never made begins as the first one. */
function listOf(plans: PlanLists, plan: number, length: number): number[] {
  if (plan !== FIRST_PLAN) plans[plan] ??= plans[FIRST_PLAN]?.slice() ?? empty(length);
  return plans[plan] ?? empty(length);
}

const readPlans = (stored: object): PlanLists =>
  Object.fromEntries(
    Object.entries(stored).flatMap(([plan, list]) => (Array.isArray(list) ? [[plan, list.map(Number)]] : [])),
  );

/** The three plans of skills for the bar and of companions' skills, and which map uses which. */
export class SkillPlans {
  /** The plan in use, and the one that the window shows. */
  currUseSkillPlan = FIRST_PLAN;
  currUISkillPlan = FIRST_PLAN;
  skillSetDic: PlanLists = {};
  heroSkillSetDic: PlanLists = {};
  /** Plans by the row of `assembly`, and by map. */
  scenePlanDic: Record<number, number> = {};
  mapPlanDic: Record<number, number> = {};
  /** The plans are the server's. */
  hasSkillSetData = false;
  private scenes: AssemblyRow[] | undefined;

  constructor(private readonly skills: LearnedSkills) {}

  /** The skills of the bar: those of the plan in use. */
  get inUse(): readonly number[] {
    return this.getSkillSetByType(this.currUseSkillPlan);
  }

  getSkillSetByType(plan: number): number[] {
    return listOf(this.skillSetDic, plan, SKILLS);
  }

  getHeroSkillSetByType(plan: number): number[] {
    return listOf(this.heroSkillSetDic, plan, HERO_SKILLS);
  }

  saveSkillSet(plan: number, slot: number, id: number): void {
    this.save(this.skillSetDic, plan, slot, id, SKILLS);
  }

  saveHeroSkillSet(plan: number, place: number, id: number): void {
    this.save(this.heroSkillSetDic, plan, place, id, HERO_SKILLS);
  }

  clearSkillByType(plan: number, id: number): void {
    this.remove(this.skillSetDic[plan], id);
  }

  clearHeroSkillByType(plan: number, id: number): void {
    this.remove(this.heroSkillSetDic[plan], id);
  }

  isSkillZhuangPei(id: number, plan: number): boolean {
    return this.holds(this.getSkillSetByType(plan), id) || this.holds(this.getHeroSkillSetByType(plan), id);
  }

  /** Whether the plan in use allows the skill. */
  theSkillCanUse(id: number): boolean {
    const isSpecial = id === this.skills.zhuanSkillId1 || id === this.skills.zhuanSkillId2;
    return isSpecial || this.holds(this.inUse, id);
  }

  /** The plans were made for another job: what lies on the quick keys takes their place. */
  forgetOtherJob(): void {
    const all = Object.values(this.skillSetDic).flat();
    if (!all.some((id) => this.skills.records.isOfOtherJob(id))) return;
    this.skillSetDic = {};
    this.hasSkillSetData = false;
  }

  /** Skills take the ids under which they are cast now; those that the player no longer has leave the plans. */
  renew(): void {
    for (const list of Object.values(this.skillSetDic))
      for (const [place, id] of list.entries())
        if (id > 0) list[place] = Math.max(this.skills.changeMaxId(id), 0);
    // The server's list needn't name the skills of companions.
    for (const list of Object.values(this.heroSkillSetDic))
      for (const [place, id] of list.entries()) list[place] = Math.max(this.skills.changeMaxId(id), id);
  }

  /** A new skill that came onto a quick key joins the plan in use, there or at the first free place. */
  join(key: number, id: number): boolean {
    const { inUse } = this;
    const place = inUse[key] === 0 ? key : inUse.indexOf(0);
    if (!this.hasSkillSetData || key >= SKILLS || place < 0 || this.holds(inUse, id)) return false;
    this.saveSkillSet(this.currUseSkillPlan, place, id);
    return true;
  }

  /** Whether a plan has the skill, at whatever level. */
  holds(list: readonly number[], id: number): boolean {
    return list.some((one) => this.skills.records.isSameSkill(one, id));
  }

  /** Puts a skill at a place, away from any other. */
  private save(plans: PlanLists, plan: number, place: number, id: number, length: number): void {
    const list = plans[plan] ?? empty(length);
    const before =
      id > 0 ? list.findIndex((one, i) => i !== place && this.skills.records.isSameSkill(one, id)) : -1;
    if (before >= 0) list[before] = 0;
    list[place] = id;
    plans[plan] = list;
  }

  private remove(list: number[] = [], id: number): void {
    const place = list.findIndex((one) => this.skills.records.isSameSkill(one, id));
    if (place >= 0) list[place] = 0;
  }

  /** Fills the first plan with what lies on the quick keys; the others begin as that. */
  makeFirstPlan(skillAt: (index: number) => number): void {
    this.skillSetDic = { [FIRST_PLAN]: Array.from({ length: SKILLS }, (_, slot) => skillAt(slot)) };
    this.heroSkillSetDic[FIRST_PLAN] = HERO_KEYS.map(skillAt);
    this.initScenePlan();
  }

  /** Takes over stored plans; without any, every map uses the first one. */
  takePlans({ plan, hSkill, skill, scene }: JsonObject): void {
    if (plan) this.currUseSkillPlan = Number(plan);
    if (hSkill) this.heroSkillSetDic = readPlans(hSkill);
    if (skill) this.skillSetDic = readPlans(skill);
    if (scene)
      this.scenePlanDic = Object.fromEntries(Object.entries(scene).map(([id, one]) => [id, Number(one)]));
    if (plan || hSkill || skill || scene) {
      this.upScenePlan();
      this.hasSkillSetData = true;
    } else this.initScenePlan();
  }

  getScenList(): readonly AssemblyRow[] {
    this.scenes ??= Object.values(ConfigData.ins().assembly).sort((a, b) => a.id - b.id);
    return this.scenes;
  }

  /** Kinds of maps for which none was chosen use the first plan. */
  initScenePlan(): void {
    for (const { id } of this.getScenList()) this.getScenePlan(id);
  }

  saveScenePlan(scene: number, plan: number): void {
    this.scenePlanDic[scene] = plan;
    for (const map of ConfigData.ins().assembly[scene]?.mapid ?? []) this.mapPlanDic[map] = plan;
  }

  upScenePlan(): void {
    this.mapPlanDic = {};
    for (const [scene, plan] of Object.entries(this.scenePlanDic)) this.saveScenePlan(Number(scene), plan);
  }

  getScenePlan(scene: number): number {
    if (!this.scenePlanDic[scene]) this.saveScenePlan(scene, FIRST_PLAN);
    return this.scenePlanDic[scene];
  }

  getSkillPlanByMap(map: number): number {
    return this.mapPlanDic[map] ?? -1;
  }
}
