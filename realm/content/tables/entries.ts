import { attributes } from './attributes';
import { tableOfRecords } from './table';

export type Entry = [id: number, level: number];

/** Extra attributes that pieces may carry: column, name, and what each level gives. */
const ENTRIES = [
  { column: 'hp', name: '长生', step: 60 },
  { column: 'crit', name: '会心', step: 80 },
  { column: 'critHurt', name: '破军', step: 200 },
  { column: 'luck', name: '福泽', step: 1 },
  { column: 'monsterDamageAdd', name: '屠戮', step: 100 },
] as const;
const LEVELS = [1, 2, 3, 4, 5];
const STAGES = 6;
const MOST = 5;

/** What it takes to move so many of them from a piece of a stage. */
export const transferCost = (stage: number, count: number): { item: number; num: number; gold: number } => ({
  item: 15_201,
  num: count * stage,
  gold: 200 * count * stage,
});

/** What extra attributes give of one. */
export const entryBonus = (entries: readonly Entry[], column: string): number =>
  entries.reduce((sum, [id, level]) => {
    const entry = ENTRIES[id - 1];
    return entry?.column === column ? sum + entry.step * level : sum;
  }, 0);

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
