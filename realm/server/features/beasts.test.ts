import { expect, it, onTestFinished, vi } from 'vitest';
import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { makePlayer } from '../../../tests/player';
import { FOREST } from '../../content/tables/scenes';
import { beasts } from './beasts';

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
