import { ConfigData } from '../../core/ConfigData';
import type { HarmSkill } from '../../core/enums';
import type { JsonObject } from '../../core/parseJson';
import { RoleModel } from '../role/RoleModel';
import { HookSkills } from './HookSkills';
import type { LSkill } from './LSkill';
import type { SkillRecords } from './SkillRecords';
import { listSkills } from './skillLists';
import { OF_COMPANIONS, type SkillsRow } from './skillTables';

/** Row of `CommonParams`. */
const REBIRTH_SKILLS = 118;

/** How a skill of the server's list was come by. */
enum Source {
  learned = 0,
  /** Levels that equipment adds to a learned skill. */
  bonus = 1,
  awakened = 2,
}

/** The skill of a companion. */
interface HeroSkill {
  id: number;
  level: number;
  train: number;
}

/** What the own player has learned of all the skills that there are. */
export class LearnedSkills {
  /** Learned skills by id; a skill with added levels is here twice. */
  readonly skillList = new Map<number, LSkill>();
  /** The highest learned level of each group. */
  readonly learnLastGroup = new Map<number, LSkill>();
  /** The level of each group that windows show, without added ones. */
  readonly skillInitData = new Map<number, number>();
  readonly heroList = new Map<number, HeroSkill>();
  /** Skills that plans can hold. */
  hasSkillNum = 0;
  /** With as many of them there are plans. */
  readonly totlnum = 6;
  /** Skills on quick keys. */
  hasQueSkillNum = 0;
  maxLevel = 0;
  /** New skills whose icons are still on their way to the skill bar. */
  noShowSkill: number[] = [];
  /** The server has told what the player has learned. */
  hasSkillData = false;

  /** The skill of rebirth: from which level and turn on the bar shows it, and whether it is learned. */
  zhuanSkillId1 = 0;
  zhuan1Lv = 0;
  zhuan1Turn = 0;
  hasZhuanSkill1 = false;
  /** The skill of the merged job. */
  zhuanSkillId2 = 0;
  hasZhuanSkill2 = false;

  /** The job whose skill of rebirth is known. */
  private rebirthJob = 0;
  private learned: LSkill[] = [];
  private readonly hooks = new HookSkills();

  constructor(readonly records: SkillRecords) {}

  /** Whether there are skills enough to choose from: then plans hold them. */
  get canPlan(): boolean {
    return this.hasSkillNum >= this.totlnum;
  }

  get onHookSkillGroup(): Readonly<Record<HarmSkill, readonly LSkill[]>> {
    return this.hooks.lists;
  }

  /** Finds the job's skill of rebirth, and from when on the bar shows it. */
  initZhuanCfg(): void {
    const { job } = RoleModel.ins().info;
    if (job === 0 || (this.zhuanSkillId1 > 0 && job === this.rebirthJob)) return;
    const first = 3 * (job - 1);
    const [skill = 0, level = 0, turn = 0] =
      ConfigData.ins().CommonParams[REBIRTH_SKILLS]?.Params?.slice(first, first + 3) ?? [];
    this.rebirthJob = job;
    this.zhuan1Lv = level;
    this.zhuan1Turn = turn;
    this.zhuanSkillId1 = this.getZhuanSkillId(skill);
  }

  resetSkillList(): void {
    this.hasSkillData = false;
    this.skillList.clear();
    this.learnLastGroup.clear();
    this.hooks.clear();
    this.learned = [];
  }

  /** Takes over the server's list of learned skills. */
  setSkillServerData({ list }: JsonObject): void {
    if (!Array.isArray(list)) return;
    this.hasSkillData = true;
    this.learned = [];
    this.skillInitData.clear();
    this.hooks.clear();
    this.hasSkillNum = 0;
    this.hasZhuanSkill1 = this.hasZhuanSkill2 = false;
    for (const entry of list) {
      const skill = this.records.getSkill(Number(entry?.id));
      if (skill) this.take(skill, entry.intensify, Number(entry.level) || 0);
    }
    this.hooks.sort();
  }

  /** A skill was learned or has a higher level. */
  upSkill({ id }: { id: number; level: number }): void {
    const skill = this.records.getSkill(id);
    if (!skill) return;
    const before = this.learnLastGroup.get(skill.groupId);
    if (before) {
      this.skillList.delete(before.id);
      const i = this.learned.findIndex(({ groupId }) => groupId === skill.groupId);
      if (i >= 0) this.learned.splice(i, 1);
      // A new skill comes into automatic fights with the next list.
      this.hooks.upgrade(skill);
    }
    this.keep(skill);
    this.skillInitData.set(skill.groupId, id);
  }

  deleteSkillId(id: number): void {
    const skill = this.records.getSkill(id);
    if (!skill) return;
    this.hooks.remove(skill);
    this.skillList.delete(id);
    this.learned = this.learned.filter((one) => one !== skill);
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

  hasSkill(id: number): boolean {
    return this.skillList.has(id) || this.heroList.has(id);
  }

  getServerSkill(id: number): LSkill | undefined {
    return this.skillList.get(id);
  }

  getSkillByGroup(group: number): LSkill | undefined {
    return this.learnLastGroup.get(group);
  }

  getSkillIdByGroup(group: number): number {
    return this.getSkillByGroup(group)?.id ?? 0;
  }

  getUISkillId(group: number): number {
    return this.skillInitData.get(group) ?? -1;
  }

  /** Levels that are added to a learned one. */
  getOtherSkillLv(group: number, id: number): number {
    const latest = this.getSkillByGroup(group);
    return latest ? latest.id - id : 0;
  }

  /** The id under which a skill is cast now: its highest level, or its awakened form; −1 when unlearned. */
  changeMaxId(id: number): number {
    const latest = this.getSkillByGroup(this.records.getSkillGroup(id) ?? 0);
    if (!latest) return -1;
    const partner = this.records.getJueSkillId(latest.id);
    const isNormal = latest.cfgInfo.yesorno === 0 && latest.cfgInfo.type !== OF_COMPANIONS;
    return isNormal && partner > 0 && this.hasSkill(partner) ? partner : latest.id;
  }

  getZhuanSkillId(id: number): number {
    return this.getSkillIdByGroup(this.records.getSkillNewById(id)?.originSkill ?? 0) || id;
  }

  /** Rows for the lists of the skill windows: a tab, of the own job or another; mode 1 for making plans. */
  getSkillUIByTab(tab = 0, job = -1, passive = -1, mode = 0): SkillsRow[] {
    return listSkills(this, tab, job, passive, mode);
  }

  private take(skill: LSkill, source: Source, level: number): void {
    const { id, groupId, cfgInfo } = skill;
    const isOver = source === Source.bonus && this.learnLastGroup.has(groupId);
    if (source !== Source.learned && source !== Source.awakened && !isOver) return;
    if (source === Source.learned) this.count(skill);
    if (source !== Source.awakened) {
      this.maxLevel = Math.max(this.maxLevel, level);
      this.hooks.join(skill, this.records.getJueSkillId(id));
    } else if (cfgInfo.subType !== 0) this.hooks.joinForm(skill, this.records.getJueSkillId(id));
    this.keep(skill);
    if (source !== Source.bonus) this.skillInitData.set(groupId, id);
  }

  private keep(skill: LSkill): void {
    this.skillList.set(skill.id, skill);
    this.learnLastGroup.set(skill.groupId, skill);
    this.learned.push(skill);
  }

  private count({ id, groupId, cfgInfo }: LSkill): void {
    const isOfForm = cfgInfo.initSkill === this.records.moshengSkillGroup;
    if (!this.records.isHeroSkill(id) && !isOfForm && cfgInfo.yesorno === 0) this.hasSkillNum++;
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
