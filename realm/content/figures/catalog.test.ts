import { expect, it } from 'vitest';
import { EntityAction } from '../../../src/core/kinds';
import { creatures } from '../tables/creatures';
import { figureSheets } from './catalog';

it('draws all that a monster does, for each look that one has', () => {
  const drawn = new Set(figureSheets().map(({ path }) => path));
  const { ATTACK, CAST, ...peaceful } = EntityAction;
  const asked = creatures.flatMap(({ look, attack }) =>
    Object.values(attack ? EntityAction : peaceful).flatMap((action) =>
      [0, 1, 2, 3, 4].map((direction) => `monster/${look}/${look}_${direction}${action}`),
    ),
  );
  expect(asked.length).toBeGreaterThan(0);
  expect(asked.filter((path) => !drawn.has(path))).toEqual([]);
});
