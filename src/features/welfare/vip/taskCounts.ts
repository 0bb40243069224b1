import { GConst } from '../../../core/GConst';
import { ForgeModel } from '../../../model/equipment/ForgeModel';
import { BagModel } from '../../../model/item/BagModel';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { StuntModel } from '../../../model/role/StuntModel';
import { SkillModel } from '../../../model/skill/SkillModel';
import { GrowService } from '../../growth/souls/GrowService';

/** What a task asks for. */
export interface TaskAim {
  taskType: number;
  taskNum: number;
  /** What a few kinds count besides. */
  taskNum2: number;
}

const role = () => RoleModel.ins().info;
const EQUIPMENT = 1;
const LAST_BASE_SLOT = 10;

/** The attack last seen outside the tower, where it is another one. */
let attack = 0;

function countAttack(): number {
  const { job, maxattack, maxmagicattack, maxtao } = role();
  if (GConst.curSceneId !== GConst.SCENE_TOWER) attack = [0, maxattack, maxmagicattack, maxtao][job] ?? 0;
  return attack;
}

const countStrengthened = () =>
  BagModel.ins()
    .getContainerList(BagModel.ID_EQUIP)
    .reduce((sum, item) => {
      const { type = 0, inventorytype = 0 } = item?.getLocalInfo ?? {};
      const isBase = type === EQUIPMENT && inventorytype >= 1 && inventorytype <= LAST_BASE_SLOT;
      return isBase ? sum + (item?.sLevel ?? 0) : sum;
    }, 0);

/** What tasks count that the client knows itself, by their kind. */
const COUNTS: Record<number, (what: number) => number> = {
  3: () => role().zslevel,
  4: () => MyDetailService.ins().medal.level ?? 0,
  5: (piece) => ForgeModel.ins().getGodEquipLevelById(piece),
  6: () => GrowService.ins().neiGong?.level ?? 0,
  7: countStrengthened,
  8: (symbol) => StuntModel.ins().getStuntLevelById(symbol) ?? 0,
  11: () => role().level,
  13: () => Math.max(0, ...[...SkillModel.ins().learned.skillList.values()].map(({ level }) => level)),
};
const ATTACK = 1;

/** How far a task is; nothing when only the server knows. */
export function taskCounts({ taskType, taskNum, taskNum2 }: TaskAim): number | undefined {
  if (taskType === ATTACK) return countAttack();
  const count = COUNTS[taskType]?.(taskNum2);
  return count === undefined ? undefined : Math.min(count, taskNum);
}
