import { expect, it } from 'vitest';
import { EntityAction } from '../../../src/core/kinds';
import { effectSheets } from '../effects';
import { buildTables } from '../tables';
import { creatures } from '../tables/creatures';
import { equipment, Slot } from '../tables/equipment';
import { townspeople } from '../tables/townspeople';
import { figureSheets } from './catalog';

const drawn = new Set([...figureSheets(), ...effectSheets()].map(({ path }) => path));
/** Which sheets the client would ask for in vain. */
const missing = (asked: readonly string[]): string[] => {
  expect(asked).not.toEqual([]);
  return [...new Set(asked)].filter((path) => !drawn.has(path));
};
const { ATTACK, CAST, ...peaceful } = EntityAction;
const inAllDirections = (path: string, actions: readonly string[]): string[] =>
  actions.flatMap((action) => [0, 1, 2, 3, 4].map((direction) => `${path}_${direction}${action}`));

it('draws all that monsters do, for each look that one has', () => {
  const asked = creatures.flatMap(({ look, attack }) =>
    inAllDirections(`monster/${look}/${look}`, Object.values(attack ? EntityAction : peaceful)),
  );
  expect(missing(asked)).toEqual([]);
});

it('draws what is worn, who stands about, and what shines on the maps', () => {
  const worn = equipment.flatMap(({ inventorytype, displayId2 }) => {
    const folder = { [Slot.weapon]: 'weapon', [Slot.dress]: 'body' }[Number(inventorytype)];
    const path = `${folder}/${displayId2}/${displayId2}_0`;
    return folder ? inAllDirections(path, Object.values(EntityAction)) : [];
  });
  const { Index, Data } = buildTables().SceneEffect;
  const lights = Object.values(Data).map((row) => `effect/${row[Index.effid]}/${row[Index.effid]}`);
  expect(missing([...worn, ...lights, ...townspeople.map(({ look }) => `npc/${look}/${look}`)])).toEqual([]);
});
