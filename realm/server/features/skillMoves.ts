import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import type { Point } from '../../content/maps/plan';
import type { Thing } from '../base/things';
import { directionTo } from '../world/minds';
import type { World } from '../world/World';
import type { Cast } from './Cast';

/** Moves the caster to a cell at once, and turns him to his target. `command` decides how the client shows it. */
function moveCaster(
  world: World,
  { caster, skillId }: Cast,
  command: Commands,
  to: Point,
  dir: number,
): void {
  caster.x = to.x;
  caster.y = to.y;
  world.tellViewers(caster.id, command, (bytes) => {
    bytes.writeUint32(caster.id).writeUint8(dir);
    bytes.writeUint16(to.x).writeUint16(to.y).writeUint32(skillId);
  });
}

/** Pushes the target one cell away from the caster. The target goes on looking at him. */
function push(world: World, { skillId }: Cast, target: Thing, to: Point, dir: number): void {
  Object.assign(target, to);
  world.tellViewers(target.id, Commands.C1623, (bytes) => {
    bytes.writeUint32(target.id).writeUint8((dir + 4) % 8);
    bytes.writeUint16(to.x).writeUint16(to.y).writeUint32(skillId);
  });
}

/** Pulls the target to a cell beside the caster. */
function pull(world: World, { caster, skillId }: Cast, target: Thing, to: Point): void {
  target.x = to.x;
  target.y = to.y;
  world.tellViewers(caster.id, Commands.C1608, (bytes) => {
    bytes.writeUint32(caster.id).writeUint32(skillId).writeUint16(0).writeUint16(0);
    bytes.writeUint16(to.x).writeUint16(to.y).writeUint32(target.id);
  });
}

/** Moves the caster or his target, if the skill does that. Bosses can't be moved. */
export function moveBySkill(world: World, cast: Cast): void {
  const { caster, scene, skill, targetId } = cast;
  const target = world.find(targetId);
  const goal = target ?? cast.at;
  const ground = world.groundOf(scene);
  if (!ground || !skill?.moves) return;
  const dir = directionTo(caster, goal);
  const thing = world.things.get(targetId);
  const movable = thing?.bosstype ? undefined : thing;
  switch (skill.moves) {
    case 'charge': {
      if (target) moveCaster(world, cast, Commands.C1607, ground.freeCellBeside(target, caster), dir);
      const behind = ZelMapUtil.getPos(goal, dir, 1);
      if (movable && ground.isFree(behind)) push(world, cast, movable, behind, dir);
      return;
    }
    case 'shadow':
      moveCaster(world, cast, Commands.C1606, ground.freeCellBeside(goal, caster), dir);
      return;
    case 'pull':
      if (movable) pull(world, cast, movable, ground.freeCellBeside(caster, movable));
      return;
  }
}
