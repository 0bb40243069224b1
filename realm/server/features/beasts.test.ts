/*
 * Checks the chasing and the strength of bosses by playing whole fights on fake timers, so that a
 * minute of world time passes within a test. In both tests the player hits a boss for 1 point
 * again and again, and time advances between the hits. The first test looks only at distances. The
 * second goes through the main tasks in order with one player, whose level, equipment and
 * remaining potions carry over from fight to fight.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { makePlayer } from '../../../tests/player';
import { creatures } from '../../content/tables/creatures';
import { FOREST } from '../../content/tables/scenes';
import { mainTasks } from '../../content/tables/tasks';
import { isBetter, rowOf, wearNew } from '../base/bag';
import { Container } from '../base/records';
import { maxHpOf } from '../base/roles';
import { beasts } from './beasts';
import { items } from './items';
import { mayWear } from './mayWear';

const FIRE_LORD = 2007;

it('lets a boss reach a player who attacks from outside its area, and walk home when it was led too far away', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { game, role, client } = makePlayer([beasts], [], 0);
  const boss = [...game.world.things.values()].find(({ entry }) => entry === FIRE_LORD);
  if (!boss) throw new Error('no boss');
  const { home } = boss;
  /** Attacks from a cell for a minute. Returns whether the boss comes to the player. */
  const attackFrom = (x: number, y: number) => {
    // The huge health keeps the player alive for the whole minute, so only distance decides the
    // result.
    Object.assign(role, { sceneid: FOREST, x, y, hp: 1e6 });
    game.world.enter(client);
    for (let second = 0; second < 60; second++) {
      game.combat.hurt(boss.id, 1, role.id);
      vi.advanceTimersByTime(1000);
      if (ZelMapUtil.getDistance(boss, role) <= 1) return true;
    }
    return false;
  };
  // One less than `CHASE_CELLS` in beasts.ts. To stand beside the player, the boss has to go only
  // `reach` + 7 cells from home, and it may go `reach` + 9.
  const SPELL_CELLS = 8;
  expect(attackFrom(home.x + home.reach + SPELL_CELLS, home.y)).toBe(true);
  // At the other end of the forest, the boss turns back although the player goes on attacking.
  Object.assign(boss, { x: 60, y: 72, restsUntil: 0 });
  // The player is only 4 cells away on each axis, well within `FORGET_CELLS`, so it is the
  // distance from home that makes the boss give up.
  expect(attackFrom(64, 76)).toBe(false);
  expect(ZelMapUtil.getDistance(boss, home)).toBeLessThanOrEqual(home.reach + 1);
});

it.each([1, 2, 3])(
  'lets a new player with job %i survive the bosses of his main tasks, but only with potions',
  (job) => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    let seed = job;
    // Repeatable random numbers, different for each job. With job 1, the first seed is 48271 and
    // the first result about 0.00002. The seed never becomes 0, and the products stay small enough
    // to be exact.
    vi.spyOn(Math, 'random').mockImplementation(() => {
      seed = (seed * 48_271) % 2_147_483_647;
      return seed / 2_147_483_647;
    });
    const potions = [10_038, 10_037, 10_039].map((id) => [id, 40] as const);
    const worn = [20_000 + job, 20_100 + job].map((id) => [id, 1, Container.Worn] as const);
    const { game, role, client } = makePlayer([beasts, items], [...potions, ...worn], 0);
    role.job = job;
    const putOnBetter = (itemIds: readonly number[]) => {
      for (const id of itemIds) {
        const piece = rowOf(id);
        if (piece && mayWear(role, piece) && isBetter(role, id)) wearNew(client, id);
      }
    };
    /** Fights a boss for a minute, hitting it as often as with companions. Returns the least share of health. */
    const fight = (entry: number): number => {
      const boss = [...game.world.things.values()].find((one) => one.entry === entry);
      if (!boss) throw new Error('no boss');
      Object.assign(role, { hp: maxHpOf(role), sceneid: boss.scene, x: boss.x, y: boss.y });
      game.world.enter(client);
      let least = role.hp;
      // 200 hits at 300 ms each make up the minute.
      for (let hit = 0; hit < 200; hit++) {
        game.combat.hurt(boss.id, 1, role.id);
        vi.advanceTimersByTime(300);
        least = Math.min(least, role.hp);
      }
      return least / maxHpOf(role);
    };
    const leastShares: number[] = [];
    for (const { goal, rewards = [] } of mainTasks) {
      if (goal.kind === 'level') role.level = goal.count;
      const bosses = creatures.filter(
        ({ entry, boss }) => boss && goal.kind === 'kill' && goal.entries.includes(entry),
      );
      // Drops are put on before the next fight and rewards after the task, so each boss meets the
      // equipment earned up to then.
      for (const { entry, drops } of bosses) {
        leastShares.push(fight(entry));
        putOnBetter(drops);
      }
      putOnBetter(rewards.map(([id]) => id));
    }
    // With less than half of his health, the client would use a teleport scroll.
    expect(leastShares.map((share) => share >= 0.5)).toEqual(Array(5).fill(true));
    // Takes away the potions but leaves the equipment on, so that potions alone make the
    // difference. A share of 0 means that the player's health ran out.
    role.items = role.items.filter(({ container }) => container === Container.Worn);
    expect(fight(FIRE_LORD)).toBe(0);
  },
);
