/*
 * Checks that the sheets which the game's tables refer to are among the planned ones. The paths of
 * all figure and effect sheets are collected once, when the module loads. Each test then derives
 * paths from table rows and expects none to be missing. Only paths are compared, not pictures.
 */
import { expect, it } from 'vitest';
import { EntityAction } from '../../../src/core/kinds';
import { effectSheets } from '../effects';
import { buildTables } from '../tables';
import { creatures } from '../tables/creatures';
import { equipment, Slot } from '../tables/equipment';
import { townspeople } from '../tables/townspeople';
import { figureSheets } from './catalog';

const drawn = new Set([...figureSheets(), ...effectSheets()].map(({ path }) => path));

/** Returns the sheets that the client would request, but that aren't drawn. */
function findMissing(requested: readonly string[]): string[] {
  // An empty request would pass without checking anything, so it fails here. For a combined list
  // this guards only the total.
  expect(requested).not.toEqual([]);
  return [...new Set(requested)].filter((path) => !drawn.has(path));
}

const allActions = Object.values(EntityAction);
/**
 * For creatures without an attack, which need no sheets for these two actions.
 */
const peacefulActions = allActions.filter(
  (action) => action !== EntityAction.ATTACK && action !== EntityAction.CAST,
);

/** The paths of the sheets for some actions in all directions that are drawn. */
const inAllDirections = (path: string, actions: readonly string[]): string[] =>
  actions.flatMap((action) => [0, 1, 2, 3, 4].map((direction) => `${path}_${direction}${action}`));

it('draws all actions of all monsters', () => {
  const requested = creatures.flatMap(({ look, attack }) =>
    inAllDirections(`monster/${look}/${look}`, attack ? allActions : peacefulActions),
  );
  expect(findMissing(requested)).toEqual([]);
});

it('draws all weapons and clothes, the NPCs, and the effects on the maps', () => {
  const folders: Record<number, string | undefined> = { [Slot.weapon]: 'weapon', [Slot.dress]: 'body' };
  const worn = equipment.flatMap(({ inventorytype, displayId2 }) => {
    const folder = folders[Number(inventorytype)];
    // Equipment for other slots has no folder here and adds no paths.
    return folder ? inAllDirections(`${folder}/${displayId2}/${displayId2}_0`, allActions) : [];
  });
  // Rows are read by position: `Index` gives the place of a column.
  const { Index, Data } = buildTables().SceneEffect;
  const effects = Object.values(Data).map((row) => `effect/${row[Index.effid]}/${row[Index.effid]}`);
  const npcs = townspeople.map(({ look }) => `npc/${look}/${look}`);
  expect(findMissing([...worn, ...effects, ...npcs])).toEqual([]);
});
