import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import { HIDDEN } from '../../content/tables/buffs';
import { Kind, type Place, type Thing } from '../base/things';
import { Hit } from '../world/Combat';
import type { Feature, Game } from '../world/Game';
import { directionTo } from '../world/minds';

/** A monster forgets an enemy who is more cells away than this. */
const FORGET_CELLS = 12;
/** Wild monsters notice players at this distance. */
const SIGHT_CELLS = 5;
/**
 * A monster follows its enemy this many cells beyond the place where it lives, then turns back. That is far enough to
 * reach a player who casts spells at it from outside.
 */
const CHASE_CELLS = 9;

/** Chance that a boss burns the ground instead of only striking. */
const BURN_CHANCE = 0.3;
/** Time between the marks on the ground and the fire. */
const BURN_WARNING_MS = 1400;
/** Damage of the fire, compared with a strike of the boss. */
const BURN_DAMAGE = 1.5;
/** The skill that the client shows for the marks on the ground. */
const BURN_SKILL = 221;

/** Marks the cells around a player. A moment later, all players on these cells lose health. */
function burnGround({ world, combat }: Game, boss: Thing, { scene, room, x, y }: Place): void {
  const cells = [-1, 0, 1].flatMap((dy) => [-1, 0, 1].map((dx) => [x + dx, y + dy]));
  const warning = { magic_targets: JSON.stringify(cells), magic_id: BURN_SKILL, object_id: boss.id };
  world.tellViewers(boss.id, Commands.C1621, (bytes) => bytes.writeUTFString(JSON.stringify(warning)));
  world.after(BURN_WARNING_MS, () => {
    const damage = (boss.creature?.attack ?? 1) * BURN_DAMAGE;
    for (const { id, kind } of world.livingNear({ scene, room, x, y }, 1)) {
      if (kind === Kind.Player) combat.hurt(id, damage, boss.id, Hit.Critical);
    }
  });
}

/** Whether a monster can go on fighting its enemy. */
function canFight({ world, combat }: Game, monster: Thing): boolean {
  const foe = world.find(monster.foe);
  if (!foe || !world.isAlive(monster.foe)) return false;
  if (monster.creature?.attack === 0) return false;
  if (world.isSafe(foe) || combat.buffs.has(monster.foe, HIDDEN)) return false;
  const cellsFromHome = ZelMapUtil.getDistance(monster, monster.home);
  if (cellsFromHome > monster.home.reach + CHASE_CELLS) return false;
  return combat.isWithin(monster, monster.foe, FORGET_CELLS);
}

/** Lets a monster walk to its enemy, or strike him when it stands beside him. Returns false when it gives up. */
function fightFoe(game: Game, monster: Thing): boolean {
  const { world, combat } = game;
  const foe = world.find(monster.foe);
  if (!foe || !canFight(game, monster)) {
    monster.foe = 0;
    return false;
  }
  if (ZelMapUtil.getDistance(foe, monster) > 1) {
    monster.dir = directionTo(monster, foe);
    world.stepAhead(monster);
    return true;
  }
  if (monster.bosstype && Math.random() < BURN_CHANCE) burnGround(game, monster, foe);
  combat.strike(monster, monster.foe, monster.creature?.attack ?? monster.level);
  return true;
}

/** Makes a near player the enemy of a wild monster, unless he is hidden or in a safe area. */
function chooseFoe({ world, combat }: Game, monster: Thing): void {
  const victim = [...world.livingNear(monster, SIGHT_CELLS)].find(
    ({ id, scene, x, y }) =>
      world.clientOf(id) && !world.isSafe({ scene, x, y }) && !combat.buffs.has(id, HIDDEN),
  );
  monster.foe = victim?.id ?? 0;
}

/** How monsters fight. */
export const beasts: Feature = {
  start(game) {
    game.world.fightFoe = (monster) => fightFoe(game, monster);
    game.world.seekFoe = (monster) => chooseFoe(game, monster);
  },
};
