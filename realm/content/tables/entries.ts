import { attributes } from './attributes';
import { COLD_IRON } from './itemIds';
import { tableOfRecords } from './table';

/** An extra attribute of a piece: its number from 1, and its level. */
export type Entry = [id: number, level: number];

/** The extra attributes that pieces can have: the column, the name, and the value of each level. */
const ENTRIES = [
  { column: 'hp', name: '长生', step: 60 },
  { column: 'crit', name: '会心', step: 80 },
  { column: 'critHurt', name: '破军', step: 200 },
  { column: 'luck', name: '福泽', step: 1 },
  { column: 'monsterDamageAdd', name: '屠戮', step: 100 },
] as const;
const LEVELS = [1, 2, 3, 4, 5];
const STAGES = 6;
/** The largest number of extra attributes that a piece can have. */
const MOST = 5;

/** The price for moving `count` extra attributes from one piece to another. `stage` is the grade of the first piece. */
export const transferCost = (stage: number, count: number): { item: number; num: number; gold: number } => ({
  item: COLD_IRON,
  num: count * stage,
  gold: 200 * count * stage,
});

/** The sum of the extra attributes that raise this column. */
export const entryBonus = (entries: readonly Entry[], column: string): number =>
  entries.reduce((sum, [id, level]) => {
    const entry = ENTRIES[id - 1];
    return entry?.column === column ? sum + entry.step * level : sum;
  }, 0);

/** The number of an attribute in `attributes`, from 1. */
const typeOf = (column: string) => attributes.findIndex(([name]) => name === column) + 1;

export const entryTables = {
  EquipEntryLevel: tableOfRecords(ENTRIES.map(({ name }, i) => ({ id: i + 1, name }))),
  EquipEntryNum: tableOfRecords(
    ENTRIES.flatMap(({ column, step }, i) =>
      LEVELS.map((level) => ({
        key: (i + 1) * 100 + level,
        attributeType: typeOf(column),
        attributeNum: step * level,
        magID: 0,
      })),
    ),
  ),
  EquipTransfer: tableOfRecords(
    Array.from({ length: STAGES }, (_, stage) =>
      Array.from({ length: MOST }, (_, count) => {
        const { item, num, gold } = transferCost(stage + 1, count + 1);
        return { key: (stage + 1) * 100 + count + 1, cost: [[item, num]], gold };
      }),
    ).flat(),
  ),
};
