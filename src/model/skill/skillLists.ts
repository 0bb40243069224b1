import { ConfigData } from '../../core/ConfigData';
import { RoleModel } from '../role/RoleModel';
import type { SkillRecords } from './SkillRecords';
import type { SkillsRow } from './skillTables';

const FOR_PLANS = 1;
/** `type` of skills that are listed on the second tab whatever their job. */
const FOR_ALL = 2;

/** What the lists ask of the player's skills. */
interface ShownSkills {
  readonly records: SkillRecords;
  /** The skill of a group that windows show; −1 when unlearned. */
  getUISkillId(group: number): number;
}

function isOfJob({ job: code }: SkillsRow, job: number, merged: number): boolean {
  const tens = Math.floor(code / 10);
  return tens === 0 || code === 10 * job || (tens === job && code % 10 === merged);
}

/** Whether a row may stand for its skill in the lists for learning. */
function isLearnable(skills: ShownSkills, row: SkillsRow, isOfRole: boolean, tab: number): boolean {
  const shown = skills.getUISkillId(row.originSkill);
  if (tab === 0 && row.id !== (shown > 0 ? shown : row.initSkill)) return false;
  if (tab === 1 && row.type === FOR_ALL) return true;
  if (row.type !== tab + 1 || !isOfRole) return false;
  // Of a normal and an awakened form, the awakened one shows as soon as it is learned.
  const partner = skills.records.getJueSkillId(row.id);
  if (partner < 0) return true;
  if (row.yesorno > 0) return shown > 0;
  const other = skills.records.getSkillNewById(partner);
  return !other || skills.getUISkillId(other.initSkill) < 0;
}

/** The rows of a tab in the order in which windows list them. */
export function listSkills(
  skills: ShownSkills,
  tab: number,
  job: number,
  passive: number,
  mode: number,
): SkillsRow[] {
  const { info } = RoleModel.ins();
  const [ofJob, merged] = job < 0 ? [info.job, info.job_blend] : [job, 0];
  const isListed = (row: SkillsRow): boolean => {
    if (row.type === 0) return false;
    const isOfRole = isOfJob(row, ofJob, merged);
    if (mode !== FOR_PLANS)
      return !(passive === 1 && row.subType === 0) && isLearnable(skills, row, isOfRole, tab);
    const isFree = row.yesorno2 !== 1 && row.type === tab + 1 && row.generalAttack !== 1;
    return isFree && isOfRole && row.id === skills.getUISkillId(row.originSkill);
  };
  return Object.values(ConfigData.ins().Skills)
    .filter(isListed)
    .sort((a, b) => a.index - b.index);
}
