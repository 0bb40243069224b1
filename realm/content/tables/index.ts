import { itemTable } from './items';
import { ruleTables } from './rules';
import { skillTables } from './skills';
import { worldTables } from './world';

/** Every table of the realm, by name. */
export const buildTables = (): Record<string, object> => ({
  ItemCfg: itemTable,
  ...worldTables,
  ...skillTables,
  ...ruleTables,
});
