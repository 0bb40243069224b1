import { SkillGroupEnum } from '../../core/enums';
import { type Direction, StateInputType } from '../../core/kinds';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import type { SceneHero } from '../../figures/avatar/SceneHero';
import { StateInput } from '../../figures/avatar/StateInput';
import type { LSkill } from '../../model/skill/LSkill';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead } from '../../world/lead';
import { ActMyseflManager } from '../actions/ActMyseflManager';

/** Everybody who can attack and cast: players, monsters and companions. */
export type Fighter = SceneFightAvatar | SceneHero;

const isDashing = (avatar: Fighter) => 'dashStep' in avatar && avatar.dashStep !== 0;

/** Stops what a figure is doing. The own player isn't stopped, unless `force` is set. */
export function stopAllAction(avatar: Fighter, force = false): void {
  if (avatar.isMe() && !force) return;
  if (!isDashing(avatar)) avatar.resetIdle();
  avatar.handState(StateInput.create());
}

/** Moves a figure to the cell on which the server says that it acted. */
function revisePos(avatar: Fighter, x: number, y: number): void {
  const { logicPos } = avatar;
  if (logicPos.x !== x || logicPos.y !== y) BaseSceneManager.assets.place(avatar, x, y);
}

/** Shows the motion of an attack. A figure that dashes keeps its own motion. */
export function playAttack(avatar: Fighter, direction: Direction, x: number, y: number): void {
  if (isDashing(avatar)) return;
  stopAllAction(avatar);
  revisePos(avatar, x, y);
  avatar.handState(StateInput.create(StateInputType.attack, direction));
}

/** Shows the motion of a cast. `direction` −1 doesn't turn the figure. */
export function handMagicState(
  avatar: Fighter,
  skill: LSkill,
  direction: Direction | -1,
  x = 0,
  y = 0,
): void {
  if (!avatar.info) return;
  if (avatar.isMe()) {
    if (ActMyseflManager.ins().isExecute() && avatar.isMoving()) return;
    if (!lead.isRunning && skill.groupId === SkillGroupEnum.Warriorbarbarous) return;
  } else {
    stopAllAction(avatar);
    if (x && y) revisePos(avatar, x, y);
  }
  avatar.handState(StateInput.create(StateInputType.magic, direction));
}
