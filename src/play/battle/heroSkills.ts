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

/** Milliseconds for which a copy of a companion is shown. */
const COPY_MS = 1000;
/** Cells between the player and the copy. */
const COPY_REACH = 3;

/** A cast as the server reports it. */
interface Cast {
  skill: LSkill;
  direction: Direction;
  aim: Readonly<Cell>;
  target: Fighter | null;
}

/** Id of the last copy. Copies count downwards from the largest id, which no real companion has. */
let lastCopy = 0xffff_ffff;

/** Adds a companion to the map that disappears after its skill. `model` is its look. */
function copyHeroInScene(player: ScenePlayer, model: number): SceneHero {
  const behind = (Math.max(player.getDir(), 0) + 4) % 8;
  const findCell = (force: boolean) =>
    ZelMapUtil.getAroundRandPoint(player.logicPos, COPY_REACH, behind, force);
  const record = SSceneHeroVO.create(model, 0);
  record.id = lastCopy;
  lastCopy--;
  Object.assign(record, findCell(false) ?? findCell(true));
  const hero = PoolAnimation.createHero();
  hero.setInfo(record);
  BaseSceneManager.assets.addObj(hero);
  hero.removeDelay(COPY_MS);
  return hero;
}

/** Shows the cast, turned toward the target. A figure that stands on the aimed cell itself doesn't turn. */
function castFacing(avatar: Fighter, { skill, direction, aim, target }: Cast): void {
  const { x, y } = avatar.logicPos;
  let facing: Direction | -1 = direction;
  if (aim.x === x && aim.y === y) facing = -1;
  else if (target) facing = ZelMapUtil.getDirByXY(avatar.x, avatar.y, target.x, target.y);
  else if (aim.x && aim.y) facing = ZelMapUtil.getDirByPoint(avatar.logicPos, aim);
  handMagicState(avatar, skill, facing);
}

/** Returns the player to whom a caster belongs: himself, or the companion's owner. */
function ownerOf(caster: Fighter): ScenePlayer | undefined {
  if (caster.type === AnimaType.Player) return caster as ScenePlayer;
  if (caster.type !== AnimaType.SceneHero) return undefined;
  return BaseSceneManager.assets.getPlayer((caster as SceneHero).info?.ownerId ?? 0);
}

/**
 * Shows a companion's skill. The companion to whom the skill belongs shows it, whoever casts it. If the player has
 * another companion with him, a copy of the right one appears. If a companion casts, his player shows the motion,
 * too.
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
