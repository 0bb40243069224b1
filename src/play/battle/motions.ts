import { SkillGroupEnum } from '../../core/enums';
import { type Direction, StateInputType } from '../../core/kinds';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import type { SceneHero } from '../../figures/avatar/SceneHero';
import { StateInput } from '../../figures/avatar/StateInput';
import type { LSkill } from '../../model/skill/LSkill';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead } from '../../world/lead';
import { ActMyseflManager } from '../actions/ActMyseflManager';

/** Whoever strikes and casts: players, monsters and companions. They stand again by themselves. */
export type Fighter = SceneFightAvatar | SceneHero;

const isDashing = (avatar: Fighter) => 'dashStep' in avatar && avatar.dashStep !== 0;

/** The own player goes on with what it does, unless forced. */
export function stopAllAction(avatar: Fighter, force = false): void {
  if (avatar.isMe() && !force) return;
  if (!isDashing(avatar)) avatar.resetIdle();
  avatar.handState(StateInput.create());
}

/** Puts somebody where the server says that it acted. */
function revisePos(avatar: Fighter, x: number, y: number): void {
  const { logicPos } = avatar;
  if (logicPos.x !== x || logicPos.y !== y) BaseSceneManager.assets.place(avatar, x, y);
}

/** The motion of a blow; one that dashes has its own. */
export function playAttack(avatar: Fighter, direction: Direction, x: number, y: number): void {
  if (isDashing(avatar)) return;
  stopAllAction(avatar);
  revisePos(avatar, x, y);
  avatar.handState(StateInput.create(StateInputType.attack, direction));
}

/** The motion of a cast. */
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
