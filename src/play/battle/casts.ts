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

/** The blow that each job strikes with, and the better one that replaces it once it is learned. */
const skillBorn = [0, 101, 201, 301];
const skillLearDefault = [0, 102, 0, 0];

/** What somebody of a job strikes with when no skill is told; 0 for those without a job. */
export function getUseDefaultAttackSkill(job = GConst.MYJOB): number {
  const better = skillLearDefault[job];
  return better && SkillModel.ins().learned.hasSkill(better) ? better : (skillBorn[job] ?? 0);
}

export const playerOf = (avatar: Fighter | null | undefined): ScenePlayer | null =>
  avatar?.type === AnimaType.Player ? (avatar as ScenePlayer) : null;

/** Mages and taoists always cast; everybody else moves as the skill says. */
function playCast(caster: Fighter, skill: LSkill, dir: Direction, x: number, y: number): void {
  const job = playerOf(caster)?.info?.job;
  const { actType } = skill.cfgInfo;
  if (job === JobEnum.Master || job === JobEnum.Taoist || actType === SkillActEnum.Magic)
    handMagicState(caster, skill, dir, x, y);
  else if (actType !== SkillActEnum.No) playAttack(caster, dir, x, y);
}

/** Somebody strikes where it stands. */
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

/** Somebody uses a skill; caster 0 is the own player. */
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
