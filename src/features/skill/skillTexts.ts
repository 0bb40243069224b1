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

/** Pages that say where a skill stands: free, the plain attack, on a quick key. */
const Place = { free: 0, attack: 1, placed: 2 } as const;

export const cooldownText = ({ cd }: SkillsRow): string => (cd === 0 ? '无' : `${cd / 1000}秒`);

/** The table's row for a level of a skill, which counts from its first id. */
export const levelRow = ({ initSkill }: SkillsRow, level: number): SkillLevelRow | undefined =>
  SkillModel.ins().records.getSkillUpVoByLevel(initSkill + level - 1, 1);

/** The number of levels to list: none for a skill whose levels have no text. */
export function listedLevels({ id, cMax }: SkillsRow): number {
  const effect = SkillModel.ins().records.getSkillUpVoByLevel(id, 1)?.skillLevelDes ?? '';
  return effect === '' || effect === '0' ? 0 : cMax;
}

/** What a level brings, bright once it is reached. */
export function levelLook(row: SkillLevelRow, isReached: boolean): { text: string; color: string } {
  const text = row.skillLevelDes.replaceAll('{0}', isReached ? UI_GREEN : UI_GRAY);
  return { text, color: isReached ? UI_LIGHT : UI_GRAY };
}

export function placeOf(row: SkillsRow): number {
  if (!SkillModel.ins().learned.canPlan) return Place.free;
  if (row.generalAttack === 1) return Place.attack;
  return SkillModel.ins().hasUseSkillId(row.id) ? Place.placed : Place.free;
}

/** Why a skill can't be learned yet. */
export function needText({ needLevel, spquiredLevel }: SkillsRow): string {
  const { level, zslevel } = RoleModel.ins().info;
  if (needLevel === 0 && zslevel < spquiredLevel) return Lang.get('skill_Tips2', spquiredLevel);
  if (spquiredLevel === 0 && level < needLevel) return Lang.get('skill_Tips3', needLevel);
  return Lang.get('skill_Tips1', spquiredLevel, needLevel);
}

/** Learns a skill, or raises its level. */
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
  const partner = row.yesorno > 0 ? model.records.getJueSkillId(id) : -1;
  SkillService.ins().learn(partner > 0 ? partner : id);
}
