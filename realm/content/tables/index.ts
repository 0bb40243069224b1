/*
 * Gathers the tables of the modules beside it and the additions of the features into one record.
 * Tables are merged by name first, then single rows are appended, and the checks see the result
 * before a caller gets it. The interface's texts take a separate path and never enter the tables.
 * In both paths a feature's text replaces a general one with the same key.
 */
import { readFileSync } from 'node:fs';
import { attributes } from './attributes';
import { buffTables } from './buffs';
import { companionTables } from './companions';
import { creatureTables } from './creatures';
import { dailyTables } from './daily';
import { entryTables } from './entries';
import { checkIds, namedOf, withRows } from './features';
import { furnaceTables } from './furnace';
import { growthTables } from './growth';
import { items, itemTable } from './items';
import { mountTables } from './mounts';
import { openingTables } from './opening';
import { checkPieces } from './pieces';
import { checkPrices } from './prices';
import { ruleTables } from './rules';
import { shopTables } from './shop';
import { skillTables } from './skills';
import { strengthenTables } from './strengthen';
import { type Table, table } from './table';
import { taskTables } from './tasks';
import { townspeopleTables } from './townspeople';
import { worldTables } from './world';

/** Reads the texts that belong to no feature: those of the table `Lang`, or those of the interface. */
export const readTexts = (name: 'notices' | 'texts'): Record<string, string> =>
  JSON.parse(readFileSync(`${import.meta.dirname}/${name}.json`, 'utf8'));

/** Builds all tables of the practice server, by their names. */
export function buildTables(): Record<string, Table> {
  // Later spreads win, so a table from a feature replaces a whole table of the same name above it.
  // `withRows` gets the merged record, so `rows` can also extend tables that another feature
  // brings.
  const tables = withRows({
    ItemCfg: itemTable,
    ...worldTables,
    ...townspeopleTables,
    ...creatureTables,
    ...dailyTables,
    ...buffTables,
    ...companionTables,
    ...mountTables,
    ...skillTables,
    ...growthTables,
    ...strengthenTables,
    ...entryTables,
    ...furnaceTables,
    ...shopTables,
    ...ruleTables,
    ...openingTables,
    ...taskTables,
    ...namedOf('tables'),
    Lang: table('key des', [
      ...Object.entries({ ...readTexts('notices'), ...namedOf('notices') }),
      ...attributes.map(([column, name]) => [`att_${column}`, name]),
    ]),
  });
  // This has to follow `withRows`, because appended rows can repeat an id. Ids are compared as
  // text: 7 and '7' clash. In `Lang`, a notice whose key equals an `att_` key stops the build
  // here.
  checkIds(tables);
  // This gets the list `items`, without defaults and without rows that features append to
  // `ItemCfg` through `rows`.
  checkPieces(items);
  checkPrices();
  return tables;
}

/** All texts of the interface, for the file `lang.json`. */
export const interfaceTexts = (): Record<string, string> => ({
  ...readTexts('texts'),
  ...namedOf('texts'),
});
