import { MyselfEvent } from '../../core/events/MyselfEvent';
import { AnimaType, type Direction } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import type { SceneHero } from '../../figures/avatar/SceneHero';
import type { ScenePlayer } from '../../figures/avatar/ScenePlayer';
import { PoolAnimation } from '../../figures/PoolAnimation';
import { SSceneHeroVO } from '../../figures/records';
import type { Cell } from '../../grid/AStar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { HeroModel } from '../../model/companion/HeroModel';
import type { LSkill } from '../../model/skill/LSkill';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { type Fighter, handMagicState } from './motions';

const COPY_MS = 1000;
const COPY_REACH = 3;

/** What the server tells of a cast. */
interface Cast {
  skill: LSkill;
  direction: Direction;
  /** The cell that it aims at. */
  aim: Readonly<Cell>;
  target: Fighter | null;
}

/** Copies stand in the table of companions like others: each needs an id that no companion has. */
let lastCopy = 0xffff_ffff;

/** A companion that is there only for the moment of its skill. */
function copyHeroInScene(player: ScenePlayer, model: number): SceneHero {
  const behind = (Math.max(player.getDir(), 0) + 4) % 8;
  const around = (force: boolean) =>
    ZelMapUtil.getAroundRandPoint(player.logicPos, COPY_REACH, behind, force);
  const record = SSceneHeroVO.create(model, 0);
  record.id = lastCopy--;
  Object.assign(record, around(false) ?? around(true));
  const hero = PoolAnimation.createHero();
  hero.setInfo(record);
  BaseSceneManager.assets.addObj(hero);
  hero.removeDelay(COPY_MS);
  return hero;
}

/** Casts toward what the skill aims at; whoever stands there itself goes on looking where it looked. */
function castFacing(avatar: Fighter, { skill, direction, aim, target }: Cast): void {
  const { x, y } = avatar.logicPos;
  let facing: Direction | -1 = direction;
  if (aim.x === x && aim.y === y) facing = -1;
  else if (target) facing = ZelMapUtil.getDirByXY(avatar.x, avatar.y, target.x, target.y);
  else if (aim.x && aim.y) facing = ZelMapUtil.getDirByPoint(avatar.logicPos, aim);
  handMagicState(avatar, skill, facing);
}

function ownerOf(caster: Fighter): ScenePlayer | undefined {
  if (caster.type === AnimaType.Player) return caster as ScenePlayer;
  if (caster.type !== AnimaType.SceneHero) return undefined;
  return BaseSceneManager.assets.getPlayer((caster as SceneHero).info?.ownerId ?? 0);
}

/**
 * A companion's skill is shown by the companion that it belongs to, whoever casts it; when the player has
 * another one with it, by a copy. A companion's player makes the motion too.
 */
export function handHeroSkill(caster: Fighter, cast: Cast): void {
  const player = ownerOf(caster);
  if (!player) return;
  const { id } = cast.skill;
  if (player.isMe()) Observer.ins().notify(MyselfEvent.SKILL_MYHERO_REC, [id]);

  const model = HeroModel.ins().getHeroModeBySkillId(id);
  const isHero = caster !== player;
  const showsItself = isHero && (caster as SceneHero).info?.clothtid === model;
  if (model > 0 && !showsItself) {
    const hero = BaseSceneManager.assets.getHeroByPlayerId(player.id, model);
    if (!hero) castFacing(copyHeroInScene(player, model), cast);
    else if (!isHero) castFacing(hero, cast);
  }
  if (isHero) castFacing(player, cast);
}
