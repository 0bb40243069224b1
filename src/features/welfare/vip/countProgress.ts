import { GConst } from '../../../core/GConst';
import { ForgeModel } from '../../../model/equipment/ForgeModel';
import { BagModel } from '../../../model/item/BagModel';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { StuntModel } from '../../../model/role/StuntModel';
import { SkillModel } from '../../../model/skill/SkillModel';
import { GrowService } from '../../growth/souls/GrowService';

/** What the player must do for a task. */
export interface TaskGoal {
  /** The kind of task. */
  taskType: number;
  /** The number that the player must reach. */
  taskNum: number;
  /** For some kinds: the id of the thing that is counted. */
  taskNum2: number;
}

const role = () => RoleModel.ins().info;
/** The kind of item that can be worn. */
const EQUIPMENT = 1;
/** The first ten slots hold the ordinary equipment. */
const LAST_ORDINARY_SLOT = 10;

/** The player's attack when he was last seen outside the sky tower, where his attack is different. */
let attack = 0;

function getAttack(): number {
  const { job, maxattack, maxmagicattack, maxtao } = role();
  if (GConst.curSceneId !== GConst.SCENE_TOWER) attack = [0, maxattack, maxmagicattack, maxtao][job] ?? 0;
  return attack;
}

/** The sum of the strengthening levels of the ordinary equipment that the player wears. */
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

/** The kind of task that requires an attack value. Its progress may exceed the goal. */
const ATTACK = 1;
/** Functions that return the player's progress, by the kind of task. `id` is the thing that is counted. */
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

/** Returns the player's progress in a task; `undefined` if only the server can count it. */
export function countProgress({ taskType, taskNum, taskNum2 }: TaskGoal): number | undefined {
  if (taskType === ATTACK) return getAttack();
  const count = COUNTERS[taskType]?.(taskNum2);
  return count === undefined ? undefined : Math.min(count, taskNum);
}
