import { GConst } from '../../../core/GConst';
import { ForgeModel } from '../../../model/equipment/ForgeModel';
import { BagModel } from '../../../model/item/BagModel';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { StuntModel } from '../../../model/role/StuntModel';
import { SkillModel } from '../../../model/skill/SkillModel';
import { GrowService } from '../../growth/souls/GrowService';

/** The goal of a task. */
export interface TaskGoal {
  /** Number for what the player must do, for example reach a level. */
  taskType: number;
  /** The number that the player must reach. */
  taskNum: number;
  /** For some tasks, the id of what is counted, for example of an item. */
  taskNum2: number;
}

const role = () => RoleModel.ins().info;
/** Number of the item type for equipment. */
const EQUIPMENT = 1;
/** The first ten slots of the worn items are for ordinary equipment. */
const LAST_ORDINARY_SLOT = 10;

/**
 * The player's last attack value outside the sky tower. Inside this dungeon, his attack is different and doesn't
 * count.
 */
let attack = 0;

function getAttack(): number {
  const { job, maxattack, maxmagicattack, maxtao } = role();
  if (GConst.curSceneId !== GConst.SCENE_TOWER) attack = [0, maxattack, maxmagicattack, maxtao][job] ?? 0;
  return attack;
}

/** The sum of the levels to which the player has strengthened his ordinary equipment. */
function sumStrengthening(): number {
  let sum = 0;
  for (const item of BagModel.ins().getContainerList(BagModel.ID_EQUIP)) {
    const { type = 0, inventorytype: slot = 0 } = item?.getLocalInfo ?? {};
    const isOrdinary = type === EQUIPMENT && slot >= 1 && slot <= LAST_ORDINARY_SLOT;
    if (isOrdinary) sum += item?.sLevel ?? 0;
  }
  return sum;
}

function getHighestSkillLevel(): number {
  const skills = [...SkillModel.ins().learned.skillList.values()];
  return Math.max(0, ...skills.map(({ level }) => level));
}

/** Type of the tasks that require an attack value. The progress isn't limited to the goal. */
const ATTACK = 1;
/** Functions that return how far the player has got, by the type of the task. `id` says what is counted. */
const COUNTERS: Record<number, (id: number) => number> = {
  3: () => role().zslevel,
  4: () => MyDetailService.ins().medal.level ?? 0,
  5: (id) => ForgeModel.ins().getGodEquipLevelById(id),
  6: () => GrowService.ins().neiGong?.level ?? 0,
  7: sumStrengthening,
  8: (id) => StuntModel.ins().getStuntLevelById(id) ?? 0,
  11: () => role().level,
  13: getHighestSkillLevel,
};

/** How far the player has got with a task; undefined if only the server knows it. */
export function countProgress({ taskType, taskNum, taskNum2 }: TaskGoal): number | undefined {
  if (taskType === ATTACK) return getAttack();
  const count = COUNTERS[taskType]?.(taskNum2);
  return count === undefined ? undefined : Math.min(count, taskNum);
}
