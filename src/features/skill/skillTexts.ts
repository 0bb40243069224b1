import { ColorConst } from '../../core/ColorConst';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Lang } from '../../core/texts/Lang';
import { RoleModel } from '../../model/role/RoleModel';
import { booksFor, canLearn } from '../../model/skill/learning';
import { SkillModel } from '../../model/skill/SkillModel';
import { SkillService } from '../../model/skill/SkillService';
import type { SkillLevelRow, SkillsRow } from '../../model/skill/skillTables';
import { canPay } from '../../ui/costs';

const { UI_GREEN, UI_GRAY, UI_LIGHT } = ColorConst;

/** Whether a skill has a slot: none, the plain attack (which needs none), or a slot of the skill bar. */
const Place = { none: 0, attack: 1, placed: 2 } as const;

export const cooldownText = ({ cd }: SkillsRow): string => (cd === 0 ? '无' : `${cd / 1000}秒`);

/** The table row for a level of a skill. The first level has the id `initSkill`, and each next level the next id. */
export const levelRow = ({ initSkill }: SkillsRow, level: number): SkillLevelRow | undefined =>
  SkillModel.ins().records.getSkillUpVoByLevel(initSkill + level - 1, 1);

/** Number of levels to describe in a list; 0 if the table has no descriptions for this skill. */
export function listedLevels({ id, cMax }: SkillsRow): number {
  const description = SkillModel.ins().records.getSkillUpVoByLevel(id, 1)?.skillLevelDes ?? '';
  return description === '' || description === '0' ? 0 : cMax;
}

/** The description of a level, and its colour: grey until the player has reached the level. */
export function levelLook(row: SkillLevelRow, isReached: boolean): { text: string; color: string } {
  const text = row.skillLevelDes.replaceAll('{0}', isReached ? UI_GREEN : UI_GRAY);
  return { text, color: isReached ? UI_LIGHT : UI_GRAY };
}

/** Returns a value of `Place`. Until the player has enough skills for plans, it is always "none". */
export function placeOf(row: SkillsRow): number {
  if (!SkillModel.ins().learned.canPlan) return Place.none;
  if (row.generalAttack === 1) return Place.attack;
  return SkillModel.ins().hasUseSkillId(row.id) ? Place.placed : Place.none;
}

/** Says which level or reincarnation level the player needs to learn a skill. */
export function needText({ needLevel = 0, spquiredLevel = 0 }: SkillsRow): string {
  const { level, zslevel } = RoleModel.ins().info;
  if (needLevel === 0 && zslevel < spquiredLevel) return Lang.get('skill_Tips2', spquiredLevel);
  if (spquiredLevel === 0 && level < needLevel) return Lang.get('skill_Tips3', needLevel);
  return Lang.get('skill_Tips1', spquiredLevel, needLevel);
}

/** Asks the server for a skill or its next level. If the player can't learn that yet, shows him the reason. */
export function learn(row: SkillsRow): void {
  if (GConst.IS_SPANBATTLE) {
    notices.tip('跨服地图内不可升级技能');
    return;
  }
  if (!canLearn(row)) {
    notices.tip(needText(row));
    return;
  }
  const model = SkillModel.ins();
  const isLearned = model.learned.hasSkill(row.id);
  if (!canPay(booksFor(row.id, isLearned))) return;
  const id = isLearned ? row.id + 1 : row.id;
  // The request names an awakened skill by the id of its normal form.
  const normalId = row.yesorno > 0 ? model.records.getJueSkillId(id) : -1;
  SkillService.ins().learn(normalId > 0 ? normalId : id);
}
