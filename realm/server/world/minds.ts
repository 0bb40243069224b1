import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { meetingPlaces } from '../../content/tables/world';
import type { Mind, Thing } from '../base/things';
import type { World } from './World';

const pick = <Item>(list: readonly Item[]): Item => list[Math.floor(Math.random() * list.length)];

/** The direction of the first step from one place to another: diagonal until both are in line. */
export function directionTo(from: { x: number; y: number }, to: { x: number; y: number }): number {
  return ZelMapUtil.getDirByXY(0, 0, Math.sign(to.x - from.x), Math.sign(to.y - from.y));
}

/** What monsters, computer players and followers do by themselves. Each function does one step. */
export const minds: Record<Mind, (world: World, thing: Thing) => void> = {
  stay() {},

  /** Walks about near its home, and fights whoever attacks it. Wild monsters also attack by themselves. */
  wander(world: World, thing: Thing): void {
    if (!thing.foe && thing.creature?.isWild) world.seekFoe(thing);
    if (thing.foe && world.fightFoe(thing)) return;
    const isAway = ZelMapUtil.getDistance(thing, thing.home) > thing.home.reach;
    if (isAway && world.stepTowards(thing, thing.home, 1)) return;
    if (Math.random() < 0.4) {
      thing.restsUntil = Date.now() + 1500 + Math.random() * 5000;
      return;
    }
    if (isAway) thing.dir = directionTo(thing, thing.home);
    else if (Math.random() < 0.25) thing.dir = (thing.dir + (Math.random() < 0.5 ? 1 : 7)) % 8;
    world.stepAhead(thing);
  },

  /** A computer player who hunts monsters. Where there are none, he walks about. */
  adventure(world: World, thing: Thing): void {
    if (!world.huntMonsters(thing)) minds.wander(world, thing);
  },

  /** A computer player who walks from one meeting place of the town to the next, and rests at each. */
  stroll(world: World, thing: Thing): void {
    thing.goal ??= pick(meetingPlaces);
    const { goal } = thing;
    const distance = ZelMapUtil.getDistance(thing, goal);
    const hasArrived = distance <= 1 || (distance <= 3 && Math.random() < 0.3);
    if (!hasArrived && world.stepTowards(thing, goal, thing.mount ? 2 : 1)) return;
    thing.goal = null;
    thing.restsUntil = Date.now() + 3000 + Math.random() * 14_000;
  },

  /** Walks to the goal that a feature has set, and stays there. */
  travel(world: World, thing: Thing): void {
    if (thing.goal && !world.stepTowards(thing, thing.goal, 1)) thing.goal = null;
  },

  /** Fights in the siege of the city. */
  soldier: (world, thing) => world.fightInWar(thing),

  /** Stays near its owner, also on other maps. Disappears when the owner has left the game. */
  follow(world: World, thing: Thing): void {
    const owner = world.find(thing.ownerId ?? 0);
    if (!owner) {
      world.remove(thing);
      return;
    }
    const distance = ZelMapUtil.getDistance(thing, owner);
    const isOnSameMap = owner.scene === thing.scene && (owner.room ?? 0) === (thing.room ?? 0);
    if (!isOnSameMap || distance > 12) {
      world.place(thing, owner);
    } else if (distance > 2) {
      thing.dir = directionTo(thing, owner);
      world.stepAhead(thing);
    }
  },
};
