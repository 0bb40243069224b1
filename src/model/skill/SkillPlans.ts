import { ConfigData, type Table } from '../../core/ConfigData';
import type { JsonObject } from '../../core/parseJson';
import { HERO_KEYS } from './heroKeys';
import type { LearnedSkills } from './LearnedSkills';

/** A kind of maps. The player chooses a skill plan for each kind. */
interface AssemblyRow {
  id: number;
  name: string;
  /** Ids of the maps. */
  mapid: number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    assembly: Table<AssemblyRow>;
  }
}

/** Number of skills in a plan, which is also the number of slots on the skill bar. */
export const SKILLS = 5;
/** Number of companions' skills in a plan. */
export const HERO_SKILLS = 3;

const FIRST_PLAN = 1;

/** The skills of each plan, by the plan's number. An id of 0 is an empty slot. */
type PlanLists = Record<number, number[]>;

const emptyList = (length: number) => Array<number>(length).fill(0);

/** Returns the skills of a plan. A plan that doesn't exist yet is added as a copy of the first plan. */
function getOrAddList(plans: PlanLists, plan: number, length: number): number[] {
  if (plan !== FIRST_PLAN) plans[plan] ??= plans[FIRST_PLAN]?.slice() ?? emptyList(length);
  return plans[plan] ?? emptyList(length);
}

/** Reads stored plans. Entries that aren't lists are left out. */
function readPlans(stored: object): PlanLists {
  const plans: PlanLists = {};
  for (const [plan, list] of Object.entries(stored)) {
    if (Array.isArray(list)) plans[Number(plan)] = list.map(Number);
  }
  return plans;
}

/**
 * The player's three skill plans. A plan contains the skills of the skill bar and those of the companions in the
 * formation. The player can choose which plan is used on which maps.
 */
export class SkillPlans {
  /** Number of the plan that the player uses. */
  currUseSkillPlan = FIRST_PLAN;
  /** Number of the plan that the window shows. */
  currUISkillPlan = FIRST_PLAN;
  /** The skills of the skill bar in each plan. */
  skillSetDic: PlanLists = {};
  /** The companions' skills in each plan. */
  heroSkillSetDic: PlanLists = {};
  /** The plan for each kind of maps, by the id of its `AssemblyRow`. */
  scenePlanDic: Record<number, number> = {};
  /** The plan for each map, by the map's id. */
  mapPlanDic: Record<number, number> = {};
  /** Whether the plans are stored on the server. Before that, the first plan follows the quick keys. */
  hasSkillSetData = false;
  private scenes: AssemblyRow[] | undefined;

  constructor(private readonly skills: LearnedSkills) {}

  /** The skills on the skill bar, which are the skills of the present plan. */
  get inUse(): readonly number[] {
    return this.getSkillSetByType(this.currUseSkillPlan);
  }

  getSkillSetByType(plan: number): number[] {
    return getOrAddList(this.skillSetDic, plan, SKILLS);
  }

  getHeroSkillSetByType(plan: number): number[] {
    return getOrAddList(this.heroSkillSetDic, plan, HERO_SKILLS);
  }

  /** Puts a skill into a slot of a plan, and removes it from the plan's other slots. Id 0 empties the slot. */
  saveSkillSet(plan: number, slot: number, id: number): void {
    this.skillSetDic[plan] ??= emptyList(SKILLS);
    this.put(this.skillSetDic[plan], slot, id);
  }

  /**
   * Puts a companion's skill into a slot of a plan, and removes it from the plan's other slots. Id 0 empties the slot.
   */
  saveHeroSkillSet(plan: number, slot: number, id: number): void {
    this.heroSkillSetDic[plan] ??= emptyList(HERO_SKILLS);
    this.put(this.heroSkillSetDic[plan], slot, id);
  }

  clearSkillByType(plan: number, id: number): void {
    this.remove(this.skillSetDic[plan], id);
  }

  clearHeroSkillByType(plan: number, id: number): void {
    this.remove(this.heroSkillSetDic[plan], id);
  }

  /** Whether a plan contains a skill, at any level. */
  isSkillZhuangPei(id: number, plan: number): boolean {
    return this.holds(this.getSkillSetByType(plan), id) || this.holds(this.getHeroSkillSetByType(plan), id);
  }

  /** Whether the player can use a skill with his present plan. */
  theSkillCanUse(id: number): boolean {
    const isSpecial = id === this.skills.zhuanSkillId1 || id === this.skills.zhuanSkillId2;
    return isSpecial || this.holds(this.inUse, id);
  }

  /** Forgets the plans if they were made for another job. The quick keys decide about the first plan again. */
  forgetOtherJob(): void {
    const ids = Object.values(this.skillSetDic).flat();
    if (!ids.some((id) => this.skills.records.isOfOtherJob(id))) return;
    this.skillSetDic = {};
    this.hasSkillSetData = false;
  }

  /** Updates all plans to the present levels of the player's skills, and removes skills that he no longer has. */
  renew(): void {
    for (const list of Object.values(this.skillSetDic)) {
      for (const [slot, id] of list.entries()) {
        if (id > 0) list[slot] = Math.max(this.skills.changeMaxId(id), 0);
      }
    }
    // The server's list of learned skills may lack companions' skills, so these stay in the plans.
    for (const list of Object.values(this.heroSkillSetDic)) {
      for (const [slot, id] of list.entries()) list[slot] = Math.max(this.skills.changeMaxId(id), id);
    }
  }

  /**
   * Adds a new skill from a quick key to the present plan: to the slot with the same number, or else to the first empty
   * one. Returns whether the plan has changed.
   */
  join(key: number, id: number): boolean {
    const { inUse } = this;
    const slot = inUse[key] === 0 ? key : inUse.indexOf(0);
    if (!this.hasSkillSetData || key >= SKILLS || slot < 0 || this.holds(inUse, id)) return false;
    this.saveSkillSet(this.currUseSkillPlan, slot, id);
    return true;
  }

  /** Whether a list contains a skill, at any level. */
  holds(list: readonly number[], id: number): boolean {
    return list.some((entry) => this.skills.records.isSameSkill(entry, id));
  }

  private put(list: number[], slot: number, id: number): void {
    if (id > 0) {
      const isInOtherSlot = (entry: number, i: number) =>
        i !== slot && this.skills.records.isSameSkill(entry, id);
      const slotBefore = list.findIndex(isInOtherSlot);
      if (slotBefore >= 0) list[slotBefore] = 0;
    }
    list[slot] = id;
  }

  private remove(list: number[] = [], id: number): void {
    const slot = list.findIndex((entry) => this.skills.records.isSameSkill(entry, id));
    if (slot >= 0) list[slot] = 0;
  }

  /** Fills the first plan with the skills on the quick keys. `skillAt` returns the skill on a quick key, or 0. */
  makeFirstPlan(skillAt: (index: number) => number): void {
    this.skillSetDic = { [FIRST_PLAN]: Array.from({ length: SKILLS }, (_, slot) => skillAt(slot)) };
    this.heroSkillSetDic[FIRST_PLAN] = HERO_KEYS.map(skillAt);
    this.initScenePlan();
  }

  /** Reads the stored plans. If there are none, every map uses the first plan. */
  takePlans({ plan, hSkill, skill, scene }: JsonObject): void {
    if (plan) this.currUseSkillPlan = Number(plan);
    if (hSkill) this.heroSkillSetDic = readPlans(hSkill);
    if (skill) this.skillSetDic = readPlans(skill);
    if (scene) {
      const entries = Object.entries(scene).map(([id, mapPlan]) => [id, Number(mapPlan)]);
      this.scenePlanDic = Object.fromEntries(entries);
    }
    if (plan || hSkill || skill || scene) {
      this.upScenePlan();
      this.hasSkillSetData = true;
    } else this.initScenePlan();
  }

  /** The kinds of maps, ordered by id. */
  getScenList(): readonly AssemblyRow[] {
    this.scenes ??= Object.values(ConfigData.ins().assembly).sort((a, b) => a.id - b.id);
    return this.scenes;
  }

  /** Lets all kinds of maps without a plan use the first one. */
  initScenePlan(): void {
    for (const { id } of this.getScenList()) this.setDefaultPlan(id);
  }

  /** Chooses the plan for a kind of maps. */
  saveScenePlan(scene: number, plan: number): void {
    this.scenePlanDic[scene] = plan;
    for (const map of ConfigData.ins().assembly[scene]?.mapid ?? []) this.mapPlanDic[map] = plan;
  }

  /** Makes `mapPlanDic` anew from `scenePlanDic`. */
  upScenePlan(): void {
    this.mapPlanDic = {};
    for (const [scene, plan] of Object.entries(this.scenePlanDic)) this.saveScenePlan(Number(scene), plan);
  }

  /** The plan for a kind of maps. If none was chosen, the first plan is chosen now. */
  getScenePlan(scene: number): number {
    this.setDefaultPlan(scene);
    return this.scenePlanDic[scene];
  }

  /** Chooses the first plan for a kind of maps, unless the player has already chosen a plan for it. */
  private setDefaultPlan(scene: number): void {
    if (!this.scenePlanDic[scene]) this.saveScenePlan(scene, FIRST_PLAN);
  }

  /** The plan for a map; −1 if it belongs to no kind. */
  getSkillPlanByMap(map: number): number {
    return this.mapPlanDic[map] ?? -1;
  }
}
