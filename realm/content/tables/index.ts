import { readFileSync } from 'node:fs';
import { attributes } from './attributes';
import { bountyTables } from './bounties';
import { buffTables } from './buffs';
import { companionTables } from './companions';
import { creatureTables } from './creatures';
import { entryTables } from './entries';
import { furnaceTables } from './furnace';
import { growthTables } from './growth';
import { itemTable } from './items';
import { mountTables } from './mounts';
import { openingTables } from './opening';
import { petTables } from './pets';
import { ruleTables } from './rules';
import { shopTables } from './shop';
import { skillTables } from './skills';
import { strengthenTables } from './strengthen';
import { table } from './table';
import { taskTables } from './tasks';
import { teamTables } from './teams';
import { welfareTables } from './welfare';
import { worldTables } from './world';

const readTexts = (name: string): Record<string, string> =>
  JSON.parse(readFileSync(`${import.meta.dirname}/${name}.json`, 'utf8'));

/** Every table of the realm, by name. */
export const buildTables = (): Record<string, object> => ({
  ItemCfg: itemTable,
  ...worldTables,
  ...creatureTables,
  ...buffTables,
  ...companionTables,
  ...petTables,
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
  ...teamTables,
  ...bountyTables,
  ...welfareTables,
  Lang: table('key des', [
    ...Object.entries(readTexts('notices')),
    ...attributes.map(([column, name]) => [`att_${column}`, name]),
  ]),
});

/** The interface's own texts. */
export const interfaceTexts = (): Record<string, string> => readTexts('texts');
