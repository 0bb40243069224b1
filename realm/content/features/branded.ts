import { type Gear, gear, guards, type Stats, strikes } from '../tables/equipment';
import type { FeatureTables } from '../tables/FeatureTables';
import { spentIn, thing } from '../tables/itemRows';
import { DIAMONDS } from '../tables/money';
import { BY_TASK, opens } from '../tables/openingRows';
import type { Recipe } from '../tables/rows';
import { TOWN } from '../tables/scenes';
import { table, tableOfRecords } from '../tables/table';
import { FIRST_RING, ringEntry } from './rings';

/** The highest grade of branded pieces. */
export const BRANDED_TOP = 10;
const grades = Array.from({ length: BRANDED_TOP }, (_, i) => i + 1);

/** The `subtype` of the suit. */
const SUIT = 8;
/** The `subtype` of the four guardians. */
const FOUR = 15;
/** The first slot of the suit. */
const FIRST = 28;
/** The first slot of the guardians. */
const FIRST_OF_FOUR = 34;
/** The quality of all branded pieces. */
const FROST = 7;
/** The material for the guardians. */
const STONE = 28_001;
const SMITH = 12_040;
const WINDOW = 600;
/** The type and the state of the main task with which the slot of the last guardian opens. Players reach it at level 40. */
const GUARDIAN_TASK = [1, 30];

export const brandedEntry = (grade: number, slot: number): number => 28_000 + grade * 100 + slot;

/** The six pieces of the suit, and the attributes that each grade gives. */
const PIECES: readonly { name: string; stats: Stats }[] = [
  { name: '战刃', stats: strikes(6, 14) },
  { name: '战甲', stats: { hp: 90, ...guards(3, 7) } },
  { name: '战盔', stats: { hp: 40, ...guards(2, 5) } },
  { name: '护腕', stats: { ...strikes(2, 5), crit: 40 } },
  { name: '腰带', stats: { hp: 60, ...guards(2, 4) } },
  { name: '战靴', stats: { hp: 30, ...strikes(1, 4) } },
];
/** The four guardians, and the attributes that each grade gives. */
const GUARDIANS: readonly { name: string; stats: Stats }[] = [
  { name: '青龙', stats: strikes(4, 9) },
  { name: '白虎', stats: { ...guards(4, 8), antiParalysis: 200 } },
  { name: '朱雀', stats: { crit: 60, critHurt: 120, antiCritHurt: 250 } },
  { name: '玄武', stats: { hp: 150, ...guards(1, 3) } },
];

/** The attributes of a piece at a grade. */
const grown = (stats: Stats, grade: number): Stats =>
  Object.fromEntries(Object.entries(stats).map(([column, value]) => [column, value * grade]));

/** The reincarnation level that a grade needs. The first three need none. */
const turnOf = (grade: number) => Math.max(grade - 3, 0);

/** The items for all grades of these pieces. `first` is the slot of the first piece. */
const setOf = (pieces: typeof PIECES, first: number, subtype: number): Gear[] =>
  grades.flatMap((grade) =>
    pieces.map(({ name, stats }, i) =>
      gear(
        brandedEntry(grade, first + i),
        `曜霜·${name}`,
        970 + first - FIRST + i,
        { slot: first + i, level: 1, quality: FROST },
        {
          subtype,
          advance: grade,
          isStrengthen: 0,
          ...grown(stats, grade),
        },
      ),
    ),
  );

/** The recipes for all grades of these pieces. The suit costs diamonds, the guardians need their stones. */
const recipesOf = (pieces: typeof PIECES, first: number, name: string): Recipe[] =>
  grades.flatMap((grade) =>
    pieces.map((_piece, i): Recipe => {
      const slot = first + i;
      const isOfSuit = first === FIRST;
      return {
        target: brandedEntry(grade, slot),
        group: [13, first],
        groupName: ['曜霜', name],
        gold: 0,
        materials: [
          ...(grade > 1 ? ([[brandedEntry(grade - 1, slot), 1]] as const) : []),
          ...(isOfSuit ? [] : ([[STONE, grade * 2]] as const)),
        ],
        diamonds: isOfSuit ? grade * 10 : 0,
        turn: turnOf(grade),
        next: grade < BRANDED_TOP ? brandedEntry(grade + 1, slot) : 0,
      };
    }),
  );

/** The bosses with branded shields, from the weakest shield to the strongest. */
const LORDS = [2007, 2021, 2022, 2023, 2024];
/** The strongest shield that a suit of this grade breaks. Every second grade breaks one more. */
export const shieldBrokenBy = (grade: number): number => Math.ceil(grade / 2);
/** The sprite sheets of a shield: when it returns, while it stands, and when it breaks. */
const SHIELD_EFFECTS = [701, 702, 703];

/** The pieces of the first grade for `count` slots. */
const baseOf = (first: number, count: number) =>
  Array.from({ length: count }, (_, i) => brandedEntry(1, first + i));

/** Branded equipment: a suit that breaks the shields of bosses, and four guardians. */
export const brandedTables: FeatureTables = {
  tables: {
    Rimeglowsuit: tableOfRecords(
      grades.map((grade) => {
        const shield = shieldBrokenBy(grade);
        const turn = shield * 2 - 1;
        return {
          id: grade,
          level: turn,
          boss: turn,
          shield,
          monster: [LORDS[shield - 1]],
          skill: `frost_${shield}`,
          eff: SHIELD_EFFECTS,
        };
      }),
    ),
    Fourelephants: table(
      'item ratio attack Hit continued Duration time',
      grades.flatMap((grade) => [
        [brandedEntry(grade, 34), 500 + grade * 100, 60 * grade, 0, 0, 0, 0],
        [brandedEntry(grade, 37), 0, 0, 10, 1 + grade, 3000, 30],
      ]),
    ),
  },
  items: [
    ...setOf(PIECES, FIRST, SUIT),
    ...setOf(GUARDIANS, FIRST_OF_FOUR, FOUR),
    thing(STONE, '四象石', 969, 6, '蕴含四象之力，用来合成曜霜四象装备', { type: 2, ...spentIn(WINDOW) }),
  ],
  recipes: [...recipesOf(PIECES, FIRST, '曜霜装备'), ...recipesOf(GUARDIANS, FIRST_OF_FOUR, '曜霜四象')],
  forIngots: [[STONE, 20]],
  openings: [
    opens(WINDOW, '曜霜装备', 5),
    // A rule for the slot of each guardian. The client finds the rules by these keys.
    ...[44, 93, 94, 95].map((key, i) => ({
      ...opens(WINDOW, `四象·${GUARDIANS[i].name}`, 10 + i * 10, i + 1),
      key,
      ...(i === GUARDIANS.length - 1 && { openType: BY_TASK, needValue: GUARDIAN_TASK }),
    })),
  ],
  townspeople: [{ id: SMITH, scene: TOWN, x: 82, y: 118, name: '霜匠', look: 1780, window: WINDOW }],
  sideTasks: [
    {
      state: 1631,
      name: '霜刃初成',
      text: `在<font color='#5fd35f'>霜匠</font>处合成一件曜霜装备 <font color='#5fd35f'>{0}/{1}</font>`,
      goal: { kind: 'deed', deed: 'brand', count: 1, npc: SMITH, opens: `${WINDOW}` },
      exp: 3000,
      rewards: [
        [DIAMONDS, 60],
        [STONE, 4],
        [ringEntry(1, FIRST_RING), 1],
      ],
      after: 201,
    },
  ],
  rows: {
    CommonParams: [
      [53, [], PIECES.map(({ name }) => name)],
      [110, baseOf(FIRST, PIECES.length), []],
      [111, baseOf(FIRST_OF_FOUR, GUARDIANS.length), []],
      [112, [], GUARDIANS.map(({ name }) => name)],
    ],
  },
  notices: {
    rimeglowEquipTips1: "<font color='{1}'>{0}阶套装（{2}/{3}）</font>",
    yaoshuang_1: '集齐六件后，可击破<font color="#5cac54">{0}转</font>曜霜领主的护盾',
    yaoshuang_2: '已激活：可击破<font color="#5cac54">{0}转</font>曜霜领主的护盾',
    Four_elephants1: '攻击时有{0}%几率唤来青龙，追加{1}点伤害',
    Four_elephants2: '被麻痹的几率降低{0}%',
    Four_elephants3: '受到的暴击伤害降低{0}%',
    Four_elephants4: '受到{0}次攻击后，每秒恢复{1}%生命，持续{2}秒，每{3}秒一次',
  },
};
