import { SkillLockType } from '../../core/enums';
import { Monster } from '../../figures/avatar/Monster';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import { ScenePlayer } from '../../figures/avatar/ScenePlayer';
import type { Cell } from '../../grid/AStar';
import type { LSkill } from '../../model/skill/LSkill';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead } from '../../world/lead';
import {
  canAttackTargetByModel,
  canAttakMonsterByPKModel,
  canAttakPlayerByPKModel,
} from '../battle/attackRules';
import { TargetSelectManager } from '../target/TargetSelectManager';

/** Where a cast goes, and at whom: 0 for nobody. */
interface Aim {
  cell: Readonly<Cell>;
  id: number;
}

type Test = (target: SceneFightAvatar) => boolean;

/** Skills that need a target, and who will do. */
const AT_TARGET: Partial<Record<number, Test>> = {
  [SkillLockType.Against]: canAttackTargetByModel,
  [SkillLockType.AgainstPlayer]: (target) => target instanceof ScenePlayer && canAttakPlayerByPKModel(target),
  [SkillLockType.Monster]: (target) => target instanceof Monster && canAttakMonsterByPKModel(target),
  [SkillLockType.All]: () => true,
};

/** Skills for a friend; without one they are for the own player. */
const AT_FRIEND: Partial<Record<number, Test>> = {
  [SkillLockType.Friendly]: (target) => target instanceof ScenePlayer && !canAttakPlayerByPKModel(target),
  [SkillLockType.MeAndPet]: (target) => target instanceof Monster && (target.info?.isMine ?? false),
  [SkillLockType.OnlyMe]: () => false,
};

/** Whether a skill hurts nobody, and needs no place: it heals, shields or summons. */
export const isForFriends = ({ isl, cfgInfo }: LSkill): boolean => cfgInfo.hurtKind === 0 && isl in AT_FRIEND;

/** The locked object; when there is none, the nearest monster is locked. */
function findTarget(): SceneFightAvatar | null {
  const selection = TargetSelectManager.ins();
  const locked = selection.getLockObj();
  if (locked) return locked;
  selection.autoChangeTarget(true);
  return selection.getLockObj();
}

/**
 * Where to cast a skill, by the kind of target it has; what to tell the player when there is no such target.
 * Skills for the ground go to the pointer; automatic fights put them under the locked target (`byLock`).
 */
export function aim({ isl, cfgInfo }: LSkill, byLock: boolean): Aim | string {
  const at = (one: SceneFightAvatar): Aim => ({ cell: one.logicPos, id: one.id });
  const atMe: Aim = { cell: BaseSceneManager.myPlayer.logicPos, id: 0 };
  const isFriend = AT_FRIEND[isl];
  if (isFriend) {
    const friend = TargetSelectManager.ins().getLockObj();
    return friend && isFriend(friend) ? at(friend) : atMe;
  }

  const target = findTarget();
  const mayHit = AT_TARGET[isl];
  if (mayHit) return target === null ? '没有选中目标' : mayHit(target) ? at(target) : '没有选中正确目标';
  if (isl !== SkillLockType.Active) return { cell: { x: 0, y: 0 }, id: target?.id ?? 0 };

  if (!byLock || !lead.isRunning) return { cell: BaseSceneManager.assets.getMouseLogicPos(), id: 0 };
  if (cfgInfo.hurtKind !== 1) return atMe;
  return target ? { cell: target.logicPos, id: 0 } : '没有选中目标';
}
