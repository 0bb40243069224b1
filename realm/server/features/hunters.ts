import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { skillOf } from '../../content/tables/skills';
import type { Thing } from '../base/things';
import type { Game } from '../world/Game';
import { directionTo } from '../world/minds';
import type { Cast } from './Cast';

/** Computer players hunt monsters that are at most this many cells away. */
const SIGHT_CELLS = 9;
/** Time between two casts of a computer player. */
const CAST_PAUSE_MS = 1600;

/** Skills of computer players, by the number of their job. Those that are listed twice are cast more often. */
const SKILLS: Readonly<Record<number, readonly number[]>> = {
  1: [101, 101, 111],
  2: [201, 201, 211, 221],
  3: [301, 301, 311],
};

const pick = <Item>(list: readonly Item[]): Item => list[Math.floor(Math.random() * list.length)];

/** Makes a monster near a computer player his enemy. He leaves bosses and summoned beasts alone. */
function choosePrey({ world }: Game, hunter: Thing): void {
  const monsters = [...world.livingNear(hunter, SIGHT_CELLS)].filter(({ id }) => {
    const thing = world.things.get(id);
    return thing?.creature && !thing.ownerId && !thing.bosstype;
  });
  hunter.foe = pick(monsters)?.id ?? 0;
}

/**
 * Does one step for a computer player who hunts monsters: he chooses one, walks to it, or casts a skill. Returns false
 * when no monster is near.
 */
export function huntMonsters(game: Game, hunter: Thing, cast: (cast: Cast) => void): boolean {
  const { world, combat } = game;
  const prey = world.things.get(hunter.foe);
  if (!prey || prey.hp <= 0 || !combat.isWithin(hunter, prey.id, SIGHT_CELLS)) {
    choosePrey(game, hunter);
    return hunter.foe !== 0;
  }
  const skillId = pick(SKILLS[hunter.job ?? 1]);
  const skill = skillOf(skillId);
  if (ZelMapUtil.getDistance(hunter, prey) > (skill?.range ?? 1)) {
    hunter.dir = directionTo(hunter, prey);
    world.stepAhead(hunter);
    return true;
  }
  const at = { x: prey.x, y: prey.y };
  cast({ caster: hunter, scene: hunter.scene, skillId, skill, targetId: prey.id, at });
  hunter.restsUntil = Date.now() + CAST_PAUSE_MS;
  if (hunter.hp < hunter.maxhp / 2) combat.heal(hunter.id, Math.round(hunter.maxhp / 5));
  return true;
}
