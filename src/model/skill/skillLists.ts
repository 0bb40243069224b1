import { ConfigData } from '../../core/ConfigData';
import { RoleModel } from '../role/RoleModel';
import type { SkillRecords } from './SkillRecords';
import type { SkillsRow } from './skillTables';

/** `mode` of lists from which the player chooses skills for a plan. */
const FOR_PLANS = 1;
/** `type` of skills that the second tab lists for all jobs. */
const FOR_ALL = 2;

/** The part of `LearnedSkills` that the lists need. */
interface ShownSkills {
  readonly records: SkillRecords;
  getUISkillId(group: number): number;
}

/** Which skills a list shows. `LearnedSkills.getSkillUIByTab` explains the values. */
interface ListOptions {
  tab: number;
  job: number;
  passive: number;
  mode: number;
}

/** Whether a skill belongs to a job. The tens of its `job` are the job (0 for all), the units the merged job. */
function isOfJob({ job: code }: SkillsRow, job: number, merged: number): boolean {
  const tens = Math.floor(code / 10);
  return tens === 0 || code === 10 * job || (tens === job && code % 10 === merged);
}

/** Whether a list for learning contains a row. Of all levels and forms of a skill, it contains only one. */
function isLearnable(skills: ShownSkills, row: SkillsRow, isOfRole: boolean, tab: number): boolean {
  const shown = skills.getUISkillId(row.originSkill);
  if (tab === 0 && row.id !== (shown > 0 ? shown : row.initSkill)) return false;
  if (tab === 1 && row.type === FOR_ALL) return true;
  if (row.type !== tab + 1 || !isOfRole) return false;
  // If a skill has two forms, the normal one is listed until the awakened one is learned.
  const partner = skills.records.getJueSkillId(row.id);
  if (partner < 0) return true;
  if (row.yesorno > 0) return shown > 0;
  const other = skills.records.getSkillNewById(partner);
  return !other || skills.getUISkillId(other.initSkill) < 0;
}

/** The skills of a list, in the order in which windows show them. */
export function listSkills(skills: ShownSkills, { tab, job, passive, mode }: ListOptions): SkillsRow[] {
  const { info } = RoleModel.ins();
  const isOwnJob = job < 0;
  const listedJob = isOwnJob ? info.job : job;
  const mergedJob = isOwnJob ? info.job_blend : 0;
  const isListed = (row: SkillsRow): boolean => {
    if (row.type === 0) return false;
    const isRightJob = isOfJob(row, listedJob, mergedJob);
    if (mode === FOR_PLANS) return isRightJob && canBePlanned(skills, row, tab);
    const isExcluded = passive === 1 && row.subType === 0;
    return !isExcluded && isLearnable(skills, row, isRightJob, tab);
  };
  const rows = Object.values(ConfigData.ins().Skills).filter(isListed);
  return rows.sort((a, b) => a.index - b.index);
}

/** Whether a row is the learned level of a skill that can be put into a skill plan. */
function canBePlanned(skills: ShownSkills, row: SkillsRow, tab: number): boolean {
  const isAllowed = row.yesorno2 !== 1 && row.type === tab + 1 && row.generalAttack !== 1;
  return isAllowed && row.id === skills.getUISkillId(row.originSkill);
}
