import { SkillLockType } from '../../core/enums';
import { Monster } from '../../figures/avatar/Monster';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import { ScenePlayer } from '../../figures/avatar/ScenePlayer';
import type { Cell } from '../../grid/AStar';
import { isHarmless, type LSkill } from '../../model/skill/LSkill';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead } from '../../world/lead';
import {
  canAttackTargetByModel,
  canAttakMonsterByPKModel,
  canAttakPlayerByPKModel,
} from '../battle/attackRules';
import { TargetSelectManager } from '../target/TargetSelectManager';

/** The aim of a cast: a cell, and the id of the target, 0 for none. */
interface Aim {
  cell: Readonly<Cell>;
  id: number;
}

type Test = (target: SceneFightAvatar) => boolean;

/** Kinds of skills that need a target, and a test whether a figure can be that target. */
const AT_TARGET: Partial<Record<number, Test>> = {
  [SkillLockType.Against]: canAttackTargetByModel,
  [SkillLockType.AgainstPlayer]: (target) => target instanceof ScenePlayer && canAttakPlayerByPKModel(target),
  [SkillLockType.Monster]: (target) => target instanceof Monster && canAttakMonsterByPKModel(target),
  [SkillLockType.All]: () => true,
};

/**
 * Kinds of skills for a friend, and a test whether a figure is a friend. If the target isn't one, the skill is cast on
 * the own player.
 */
const AT_FRIEND: Partial<Record<number, Test>> = {
  [SkillLockType.Friendly]: (target) => target instanceof ScenePlayer && !canAttakPlayerByPKModel(target),
  [SkillLockType.MeAndPet]: (target) => target instanceof Monster && (target.info?.isMine ?? false),
  [SkillLockType.OnlyMe]: () => false,
};

/** Whether a skill heals, shields or summons, and needs no place on the ground. */
export const isSupportSkill = (skill: LSkill): boolean => isHarmless(skill) && skill.isl in AT_FRIEND;

/** Returns the target. If there is none, the nearest monster becomes the target. */
function chooseTarget(): SceneFightAvatar | null {
  const selection = TargetSelectManager.ins();
  const locked = selection.getLockObj();
  if (locked) return locked;
  selection.autoChangeTarget(true);
  return selection.getLockObj();
}

/**
 * Returns the aim of a skill, or a text for the player if there is no suitable target. A skill for a place on the
 * ground is cast at the pointer; during an automatic fight (`byLock`) it is cast at the target's place.
 */
export function aim({ isl, cfgInfo }: LSkill, byLock: boolean): Aim | string {
  const at = (avatar: SceneFightAvatar): Aim => ({ cell: avatar.logicPos, id: avatar.id });
  const atMe: Aim = { cell: BaseSceneManager.myPlayer.logicPos, id: 0 };
  const isFriend = AT_FRIEND[isl];
  if (isFriend) {
    const friend = TargetSelectManager.ins().getLockObj();
    return friend && isFriend(friend) ? at(friend) : atMe;
  }

  const target = chooseTarget();
  const mayHit = AT_TARGET[isl];
  if (mayHit) {
    if (!target) return '没有选中目标';
    return mayHit(target) ? at(target) : '没有选中正确目标';
  }
  if (isl !== SkillLockType.Active) return { cell: { x: 0, y: 0 }, id: target?.id ?? 0 };

  if (!byLock || !lead.isRunning) return { cell: BaseSceneManager.assets.getMouseLogicPos(), id: 0 };
  if (cfgInfo.hurtKind !== 1) return atMe;
  return target ? { cell: target.logicPos, id: 0 } : '没有选中目标';
}
