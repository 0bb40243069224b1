import { JobEnum, SkillActEnum, SkillGroupEnum } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { AnimaType, type Direction, SkillStage } from '../../core/kinds';
import type { ScenePlayer } from '../../figures/avatar/ScenePlayer';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import type { LSkill } from '../../model/skill/LSkill';
import { SkillModel } from '../../model/skill/SkillModel';
import { OF_COMPANIONS } from '../../model/skill/skillTables';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { handHeroSkill } from './heroSkills';
import { type Fighter, handMagicState, playAttack } from './motions';
import { StealthSkill } from './StealthSkill';
import { showSkill, showSkillStepAt } from './skillStages';

/** The plain attack of each job, by the job's number. */
const skillBorn = [0, 101, 201, 301];
/** A better plain attack, which replaces the first one when it has been learned; 0 for none. */
const skillLearDefault = [0, 102, 0, 0];

/** Returns the skill with which a job attacks when the server names none; 0 without a job. */
export function getUseDefaultAttackSkill(job = GConst.MYJOB): number {
  const better = skillLearDefault[job];
  if (better && SkillModel.ins().learned.hasSkill(better)) return better;
  return skillBorn[job] ?? 0;
}

/** Returns the figure if it is a player; otherwise null. */
export const playerOf = (avatar: Fighter | null | undefined): ScenePlayer | null =>
  avatar?.type === AnimaType.Player ? (avatar as ScenePlayer) : null;

/** Shows the motion of a skill. Mages and taoists always show a cast; for others the skill's table decides. */
function playCast(caster: Fighter, skill: LSkill, dir: Direction, x: number, y: number): void {
  const job = playerOf(caster)?.info?.job;
  const { actType } = skill.cfgInfo;
  if (job === JobEnum.Master || job === JobEnum.Taoist || actType === SkillActEnum.Magic)
    handMagicState(caster, skill, dir, x, y);
  else if (actType !== SkillActEnum.No) playAttack(caster, dir, x, y);
}

/** Shows a plain attack. */
export function onAttackAction(
  avatar: Fighter | null | undefined,
  skill: LSkill | undefined,
  direction: Direction,
  x: number,
  y: number,
): void {
  if (!avatar) return;
  playAttack(avatar, direction, x, y);
  if (skill?.groupId !== SkillGroupEnum.WarriorBrokenSword) showSkill(avatar, skill, direction, { x, y });
}

function findCaster(id: number, isHeroSkill: boolean): Fighter | undefined {
  const { assets, myPlayer } = BaseSceneManager;
  if (id === GConst.MYID) return myPlayer;
  return isHeroSkill ? assets.getAvatarSkill(id) : assets.getAvatarFight(id);
}

/**
 * Shows a skill. Caster 0 is the own player. `x` and `y` are the caster's cell, `tx` and `ty` the target's.
 * `isDouble` replaces the effect of the hit by another one.
 */
export function beSkillAttack(
  casterId: number,
  skillId: number,
  x: number,
  y: number,
  targetId: number,
  tx: number,
  ty: number,
  isDouble = false,
): void {
  const skill = SkillModel.ins().records.getSkill(skillId);
  if (!skill || skill.groupId === SkillGroupEnum.Warriorbarbarous) return;
  const isHeroSkill = skill.cfgInfo.type === OF_COMPANIONS;
  const id = casterId || GConst.MYID;
  const caster = findCaster(id, isHeroSkill);
  if (!caster) return;

  const target = BaseSceneManager.assets.getAvatarFight(targetId) ?? null;
  const aim = { x: tx, y: ty };
  let direction = ZelMapUtil.getDirByXY(x, y, tx, ty);
  if (x === tx && y === ty) direction = Math.max(caster.getDir(), 0);
  else if (target) direction = ZelMapUtil.getDirByXY(caster.x, caster.y, target.x, target.y);

  const player = playerOf(caster);
  if (player?.info?.job_blend && skill.groupId === SkillGroupEnum.WarriorGod) {
    StealthSkill.ins().handStartStage(id, player, skill);
    showSkillStepAt(SkillStage.start, skillId, caster, direction, target);
    return;
  }
  playCast(caster, skill, direction, x, y);
  showSkill(caster, skill, direction, aim, target, isDouble);
  if (isHeroSkill) handHeroSkill(caster, { skill, direction, aim, target });
}
