/*
 * Checks how `Arrivals` spreads the building of figures over frames, with callbacks that record
 * ids in place of real figures. `Clock.step` plays the frames by hand.
 */
import { expect, it } from 'vitest';
import { AnimaType } from '../core/kinds';
import { Clock } from '../engine';
import { Arrivals } from './Arrivals';

it('builds a crowd over several frames, and a figure that is asked for at once', () => {
  const arrivals = new Arrivals();
  const built: number[] = [];
  const { Player, Monster } = AnimaType;
  for (let id = 1; id <= 20; id++) arrivals.add(id, Player, () => built.push(id));
  const builtAtOnce = built.length;
  expect(builtAtOnce).toBeLessThan(20);
  // No monster 20 is waiting, so this builds nothing; only the next call finds its figure.
  arrivals.buildNow(20, Monster);
  arrivals.buildNow(20, Player);
  expect(built.slice(builtAtOnce)).toEqual([20]);
  for (let frame = 0; frame < 5; frame++) Clock.step();
  expect(built.toSorted((a, b) => a - b)).toEqual(Array.from({ length: 20 }, (_, i) => i + 1));

  // A monster may have the same id as a player.
  for (let id = 1; id <= 20; id++) {
    for (const kind of [Player, Monster]) arrivals.add(id, kind, () => built.push(id));
  }
  // Six of the 40 are built at once; the other 34 need six frames.
  for (let frame = 0; frame < 8; frame++) Clock.step();
  expect(built.length).toBe(60);

  for (let id = 1; id <= 20; id++) arrivals.add(id, Player, () => built.push(id));
  arrivals.clear();
  Clock.step();
  expect(built.length).toBe(60 + builtAtOnce);
});
