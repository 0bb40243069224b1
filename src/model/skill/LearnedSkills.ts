import { ConfigData } from '../../core/ConfigData';
import type { HarmSkill } from '../../core/enums';
import type { JsonObject } from '../../core/parseJson';
import { RoleModel } from '../role/RoleModel';
import { HookSkills } from './HookSkills';
import type { LSkill } from './LSkill';
import type { SkillRecords } from './SkillRecords';
import { listSkills } from './skillLists';
import { OF_COMPANIONS, type SkillsRow } from './skillTables';

/**
 * Row of `CommonParams` with each job's reincarnation skill: for every job the skill, and the level and reincarnation
 * level from which the skill bar shows it.
 */
const REBIRTH_SKILLS = 118;

/** Why the server's list contains a skill. */
enum Source {
  /** The player has learned this level. */
  learned = 0,
  /** The level of a learned skill together with the levels that equipment adds. */
  bonus = 1,
  /** The skill has been awakened. */
  awakened = 2,
}

/** A companion's skill that the player can cast. */
interface HeroSkill {
  id: number;
  level: number;
  train: number;
}

/** The skills that the player has learned. */
export class LearnedSkills {
  /** Learned skills by id. A skill with bonus levels has two entries: the learned level and the resulting one. */
  readonly skillList = new Map<number, LSkill>();
  /** For each group the level with which the skill is cast, including bonus levels. */
  readonly learnLastGroup = new Map<number, LSkill>();
  /** For each group the id that windows show: the learned level, without bonus levels. */
  readonly skillInitData = new Map<number, number>();
  /** Companions' skills by id. */
  readonly heroList = new Map<number, HeroSkill>();
  /** Number of learned skills that can be put into skill plans (the player's choices of skills for the skill bar). */
  hasSkillNum = 0;
  /** Number of skills that the player must have learned before he can make skill plans. */
  readonly totlnum = 6;
  /** Number of skills on quick keys. */
  hasQueSkillNum = 0;
  /** The highest level of any skill. */
  maxLevel = 0;
  /** Ids of new skills whose icons are still flying to the skill bar. Until then the bar doesn't show them. */
  noShowSkill: number[] = [];
  /** Whether the server's list of learned skills has arrived. */
  hasSkillData = false;

  /** Id of the job's reincarnation skill. */
  zhuanSkillId1 = 0;
  /** Level from which the skill bar shows the job's reincarnation skill. */
  zhuan1Lv = 0;
  /** Reincarnation level from which the skill bar shows the job's reincarnation skill. */
  zhuan1Turn = 0;
  /** Whether the player has learned the reincarnation skill. */
  hasZhuanSkill1 = false;
  /** Id of the skill that the player gets when he merges his job with a second one. */
  zhuanSkillId2 = 0;
  /** Whether the player has learned the skill of the merged job. */
  hasZhuanSkill2 = false;

  /** The job to which `zhuanSkillId1` belongs. */
  private rebirthJob = 0;
  private learned: LSkill[] = [];
  private readonly hooks = new HookSkills();

  constructor(readonly records: SkillRecords) {}

  /** Whether the player has enough skills for skill plans. */
  get canPlan(): boolean {
    return this.hasSkillNum >= this.totlnum;
  }

  /** The skills that automatic fights use. */
  get onHookSkillGroup(): Readonly<Record<HarmSkill, readonly LSkill[]>> {
    return this.hooks.lists;
  }

  /** Finds the reincarnation skill of the player's job. */
  initZhuanCfg(): void {
    const { job } = RoleModel.ins().info;
    if (job === 0 || (this.zhuanSkillId1 > 0 && job === this.rebirthJob)) return;
    const params = ConfigData.ins().CommonParams[REBIRTH_SKILLS]?.Params ?? [];
    const start = 3 * (job - 1);
    const [skill = 0, level = 0, reincarnation = 0] = params.slice(start, start + 3);
    this.rebirthJob = job;
    this.zhuan1Lv = level;
    this.zhuan1Turn = reincarnation;
    this.zhuanSkillId1 = this.getZhuanSkillId(skill);
  }

  /** Forgets all skills until the server's next list arrives. */
  resetSkillList(): void {
    this.hasSkillData = false;
    this.skillList.clear();
    this.learnLastGroup.clear();
    this.hooks.clear();
    this.learned = [];
  }

  /** Reads the server's list of learned skills. */
  setSkillServerData({ list }: JsonObject): void {
    if (!Array.isArray(list)) return;
    this.hasSkillData = true;
    this.learned = [];
    this.skillInitData.clear();
    this.hooks.clear();
    this.hasSkillNum = 0;
    this.hasZhuanSkill1 = false;
    this.hasZhuanSkill2 = false;
    for (const entry of list) {
      const skill = this.records.getSkill(Number(entry?.id));
      if (skill) this.addFromServer(skill, entry.intensify, Number(entry.level) || 0);
    }
    this.hooks.sort();
  }

  /** The player has learned a skill or has raised its level. */
  upSkill({ id }: { id: number; level: number }): void {
    const skill = this.records.getSkill(id);
    if (!skill) return;
    const before = this.learnLastGroup.get(skill.groupId);
    if (before) {
      this.skillList.delete(before.id);
      const i = this.learned.findIndex(({ groupId }) => groupId === skill.groupId);
      if (i >= 0) this.learned.splice(i, 1);
      // Automatic fights use a new skill only after the server has sent its next list.
      this.hooks.upgrade(skill);
    }
    this.addSkill(skill);
    this.skillInitData.set(skill.groupId, id);
  }

  deleteSkillId(id: number): void {
    const skill = this.records.getSkill(id);
    if (!skill) return;
    this.hooks.remove(skill);
    this.skillList.delete(id);
    this.learned = this.learned.filter((entry) => entry !== skill);
    this.learnLastGroup.delete(skill.groupId);
  }

  resetHeroSkill(): void {
    this.heroList.clear();
  }

  upHeroSkill(record: HeroSkill): void {
    this.heroList.set(record.id, record);
  }

  getSkillList(): readonly LSkill[] {
    return this.learned;
  }

  /** Whether the player has a skill at exactly this level. Companions' skills count, too. */
  hasSkill(id: number): boolean {
    return this.skillList.has(id) || this.heroList.has(id);
  }

  getServerSkill(id: number): LSkill | undefined {
    return this.skillList.get(id);
  }

  /** The skill of a group at the level with which it is cast. */
  getSkillByGroup(group: number): LSkill | undefined {
    return this.learnLastGroup.get(group);
  }

  getSkillIdByGroup(group: number): number {
    return this.getSkillByGroup(group)?.id ?? 0;
  }

  /** The id that windows show for a group: the learned level; −1 if the skill isn't learned. */
  getUISkillId(group: number): number {
    return this.skillInitData.get(group) ?? -1;
  }

  /** Number of levels that equipment adds to a skill. `id` is the learned level. */
  getOtherSkillLv(group: number, id: number): number {
    const latest = this.getSkillByGroup(group);
    return latest ? latest.id - id : 0;
  }

  /** The id with which a skill is cast now: its highest level, or its awakened form. −1 if the skill isn't learned. */
  changeMaxId(id: number): number {
    const latest = this.getSkillByGroup(this.records.getSkillGroup(id) ?? 0);
    if (!latest) return -1;
    const partner = this.records.getJueSkillId(latest.id);
    const isNormal = latest.cfgInfo.yesorno === 0 && latest.cfgInfo.type !== OF_COMPANIONS;
    return isNormal && partner > 0 && this.hasSkill(partner) ? partner : latest.id;
  }

  /** The level with which a skill is cast; `id` itself if the skill isn't learned. */
  getZhuanSkillId(id: number): number {
    return this.getSkillIdByGroup(this.records.getSkillNewById(id)?.originSkill ?? 0) || id;
  }

  /**
   * Skills for a list in a window. `tab` counts from 0. Without a `job`, the player's own is meant. `passive` 1 leaves
   * passive skills out. `mode` 1 lists only learned skills that can be put into a plan.
   */
  getSkillUIByTab(tab = 0, job = -1, passive = -1, mode = 0): SkillsRow[] {
    return listSkills(this, { tab, job, passive, mode });
  }

  private addFromServer(skill: LSkill, source: Source, level: number): void {
    const { id, groupId, cfgInfo } = skill;
    const partner = this.records.getJueSkillId(id);
    switch (source) {
      case Source.learned:
        this.countLearned(skill);
        this.hooks.join(skill, partner);
        break;
      case Source.bonus:
        // Equipment adds levels only to skills that the player has learned.
        if (!this.learnLastGroup.has(groupId)) return;
        this.hooks.join(skill, partner);
        break;
      case Source.awakened:
        if (cfgInfo.subType !== 0) this.hooks.joinForm(skill, partner);
        break;
      default:
        return;
    }
    this.addSkill(skill);
    // Windows show the learned level, without the levels that equipment adds.
    if (source !== Source.bonus) this.skillInitData.set(groupId, id);
    if (source !== Source.awakened) this.maxLevel = Math.max(this.maxLevel, level);
  }

  private addSkill(skill: LSkill): void {
    this.skillList.set(skill.id, skill);
    this.learnLastGroup.set(skill.groupId, skill);
    this.learned.push(skill);
  }

  /** Counts a learned skill for the skill plans, and checks whether it is one of the two special skills. */
  private countLearned({ id, groupId, cfgInfo }: LSkill): void {
    const isOfDemonForm = cfgInfo.initSkill === this.records.moshengSkillGroup;
    if (!this.records.isHeroSkill(id) && !isOfDemonForm && cfgInfo.yesorno === 0) this.hasSkillNum++;
    if (groupId === this.records.getSkillGroup(this.zhuanSkillId1)) {
      this.zhuanSkillId1 = id;
      this.hasZhuanSkill1 = true;
    }
    if (groupId === this.records.getSkillGroup(this.zhuanSkillId2)) {
      this.zhuanSkillId2 = id;
      this.hasZhuanSkill2 = true;
    }
  }
}
