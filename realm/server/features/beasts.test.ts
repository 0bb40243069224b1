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

it('lets a lord reach whoever strikes him from his grounds, and go home when he is led off them', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { game, role, client } = makePlayer([beasts], [], 0);
  const lord = [...game.world.things.values()].find(({ entry }) => entry === FIRE_LORD);
  if (!lord) throw new Error('no lord');
  const { home } = lord;
  const fight = (x: number, y: number) => {
    Object.assign(role, { sceneid: FOREST, x, y, hp: 1e6 });
    game.world.enter(client);
    for (let second = 0; second < 60; second++) {
      game.combat.hurt(lord.id, 1, role.id);
      vi.advanceTimersByTime(1000);
      if (ZelMapUtil.getDistance(lord, role) <= 1) return true;
    }
    return false;
  };
  // As far as spells reach.
  expect(fight(home.x + home.reach + 8, home.y)).toBe(true);
  // Somebody has brought him to the other end of the forest, and strikes on.
  Object.assign(lord, { x: 60, y: 72, restsUntil: 0 });
  expect(fight(64, 76)).toBe(false);
  expect(ZelMapUtil.getDistance(lord, home)).toBeLessThanOrEqual(home.reach + 1);
});

it.each([1, 2, 3])(
  'lets nothing but potions keep a newcomer of job %i up against the lords of his tasks',
  (job) => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    let seed = job;
    vi.spyOn(Math, 'random').mockImplementation(
      () => (seed = (seed * 48_271) % 2_147_483_647) / 2_147_483_647,
    );
    const potions = [10_038, 10_037, 10_039].map((id) => [id, 40] as const);
    const worn = [20_000 + job, 20_100 + job].map((id) => [id, 1, Container.Worn] as const);
    const { game, role, client } = makePlayer([beasts, items], [...potions, ...worn], 0);
    role.job = job;
    const putOn = (things: readonly number[]) => {
      for (const id of things) {
        const piece = rowOf(id);
        if (piece && mayWear(role, piece) && isBetter(role, id)) wearNew(client, id);
      }
    };
    /** The least part of his life that he has in a minute, struck at as fast as with companions. */
    const fight = (entry: number): number => {
      const lord = [...game.world.things.values()].find((one) => one.entry === entry);
      if (!lord) throw new Error('no lord');
      Object.assign(role, { hp: maxHpOf(role), sceneid: lord.scene, x: lord.x, y: lord.y });
      game.world.enter(client);
      let least = role.hp;
      for (let beat = 0; beat < 200; beat++) {
        game.combat.hurt(lord.id, 1, role.id);
        vi.advanceTimersByTime(300);
        least = Math.min(least, role.hp);
      }
      return least / maxHpOf(role);
    };
    const lives: number[] = [];
    for (const { goal, rewards = [] } of mainTasks) {
      if (goal.kind === 'level') role.level = goal.count;
      const lords = creatures.filter(
        ({ entry, boss }) => boss && goal.kind === 'kill' && goal.entries.includes(entry),
      );
      for (const { entry, drops } of lords) {
        lives.push(fight(entry));
        putOn(drops);
      }
      putOn(rewards.map(([id]) => id));
    }
    // Below half a scroll would carry him off.
    expect(lives.map((life) => life >= 0.5)).toEqual(Array(5).fill(true));
    role.items = role.items.filter(({ container }) => container === Container.Worn);
    expect(fight(FIRE_LORD)).toBe(0);
  },
);
