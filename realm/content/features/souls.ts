import { attributes } from '../tables/attributes';
import { guards, type Stats, strikes } from '../tables/equipment';
import type { FeatureTables } from '../tables/FeatureTables';
import { spentIn, thing } from '../tables/itemRows';
import { menuIcon, type Opening, opens } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { TOWN } from '../tables/scenes';
import { tableOfRecords } from '../tables/table';

const WINDOW = 347;
const OPEN_FROM = 8;
const COLUMNS = attributes.map(([column]) => column);

/** The columns of all attributes, with the values that a level gives. */
const attributesAt = (stats: Stats, level: number): Record<string, number> =>
  Object.fromEntries(COLUMNS.map((column) => [column, (stats[column] ?? 0) * level]));
/** The levels from 1 to `top`. */
const levelsTo = (top: number) => Array.from({ length: top }, (_, i) => i + 1);

// War souls

/** The highest level of war souls. */
export const SOUL_TOP = 30;
/** The item that raises a war soul by a level. */
const crystalOf = (soul: number) => 1_110_009 + soul;
/** The item that wakes a war soul. */
const coreOf = (soul: number) => 1_110_019 + soul;

/** The war souls: the attributes that each level gives, and the names of the skills. */
export const warSouls: readonly { id: number; name: string; stats: Stats; skills: readonly string[] }[] = [
  {
    id: 1,
    name: '炎魂',
    stats: { hp: 40, ...strikes(2, 4), crit: 20 },
    skills: ['焚心', '燎原', '涅槃', '焚天'],
  },
  {
    id: 2,
    name: '冰魂',
    stats: { hp: 80, ...strikes(1, 2), ...guards(2, 4) },
    skills: ['凝霜', '寒狱', '冰封', '永冻'],
  },
  {
    id: 3,
    name: '风魂',
    stats: { hp: 30, ...strikes(1, 3), critHurt: 40, attackSpeed: 50 },
    skills: ['疾影', '裂空', '御风', '苍穹'],
  },
];

/** The price for reaching a level. Level 1 wakes the soul. */
export function soulCost(soul: number, level: number): { item: Amount; gold: number } {
  if (level === 1) return { item: [coreOf(soul), 1], gold: 0 };
  return { item: [crystalOf(soul), Math.ceil(level / 5)], gold: 100 * level };
}

/** The item that activates the skills of war souls. */
const PAGE = 12_110;
/** The skills of all war souls. The last skill of each soul can't be activated yet: its `openDay` is 0. */
export const soulSkills = warSouls.flatMap(({ id, skills }) =>
  skills.map((name, i) => ({
    id: (id - 1) * skills.length + i + 1,
    soul: id,
    name,
    openDay: i + 1 < skills.length ? i + 1 : 0,
    cost: [PAGE, 2 + i * 3] as Amount,
    attack: strikes(20 * (i + 1), 40 * (i + 1)),
  })),
);
const SKILL_PICTURE = 5000;
/**
 * The first soul paralyses monsters up to a certain level, the second weakens them. Each active skill raises this level
 * by the number here. The skills of the third soul only raise the attack.
 */
const SKILL_LEVELS = 2;
/** The texts about the skills, by the soul. */
const SKILL_TEXTS = [
  `麻痹等级提高${SKILL_LEVELS}级，攻击有几率麻痹不高于此等级的怪物`,
  `压制等级提高${SKILL_LEVELS}级，不高于此等级的怪物伤害减弱`,
  '战魂附加魂力，攻击随之提高',
];

/** By how much each level of the first and of the second soul raises the level of the monsters that it affects. */
const SOUL_LEVELS = [1, 2];
/** The names of these levels in the player's attributes. */
const REACHES = ['paralysisLevel', 'subdueLevel'];

/** The highest level of monsters that a soul affects; 0 if the soul isn't awake. `column` is one of `REACHES`. */
export function soulReach(
  { souls, skills }: { souls: Record<number, number>; skills: readonly number[] },
  player: number,
  column: string,
): number {
  const position = REACHES.indexOf(column);
  const soulId = position + 1;
  const level = souls[soulId] ?? 0;
  if (position < 0 || level <= 0) return 0;
  const activeSkills = soulSkills.filter(({ id, soul }) => soul === soulId && skills.includes(id));
  return player + level * SOUL_LEVELS[position] + activeSkills.length * SKILL_LEVELS;
}

// Artifacts

/** The highest level of artifacts. */
export const ARTIFACT_TOP = 20;
/** The material for artifacts. */
const SHARD = 12_111;
/** The additional material for levels above 5. */
const PURE_SHARD = 12_112;
/** The artifacts, and the attributes that each level gives. */
export const artifacts: readonly { id: number; name: string; stats: Stats }[] = [
  { id: 1, name: '昆仑镜', stats: { hp: 60, ...guards(2, 5) } },
  { id: 2, name: '神农鼎', stats: { hp: 120, ...guards(1, 2), crit: 10 } },
  { id: 3, name: '轩辕剑', stats: { ...strikes(3, 6), critHurt: 30 } },
];
/** The price for working on an artifact. */
export const artifactCost = (id: number, level: number): { items: readonly Amount[]; gold: number } => ({
  items: [[SHARD, level + id], ...(level > 5 ? [[PURE_SHARD, level - 5] as const] : [])],
  gold: 80 * level,
});
/** The experience that an artifact gets each time the player works on it. */
export const ARTIFACT_GAIN = 100;
/** The experience that an artifact needs for a level. */
export const artifactExp = (level: number): number => ARTIFACT_GAIN * Math.ceil(level / 2);

/** An opening rule that the client finds by its key. */
const known = (key: number, name: string, level: number, page: number): Opening => ({
  ...opens(WINDOW, name, level, page),
  key,
});

const CALLER = 12_031;
const inSouls = spentIn(WINDOW, 2);

/** War souls and artifacts. */
export const soulTables: FeatureTables = {
  tables: {
    SoulLevel: tableOfRecords(
      warSouls.flatMap(({ id, name, stats }) =>
        levelsTo(SOUL_TOP).map((level) => {
          const { item, gold } = soulCost(id, level);
          return {
            id: id * 100 + level,
            soul: id,
            soulLevel: level,
            cost1: item,
            cost2: gold,
            soulName: name,
            // The lights that always fly around the player.
            ghostId: 5020 + id,
            // The figure that appears from time to time.
            changeId: 5010 + id,
            ...attributesAt(stats, level),
          };
        }),
      ),
    ),
    SoulSkill: tableOfRecords(
      soulSkills.map(({ id, soul, name, openDay, cost, attack }) => ({
        id,
        openDay,
        cost,
        pic: SKILL_PICTURE + id,
        text: `${name}：${SKILL_TEXTS[soul - 1]}`,
        ...attack,
        monsterParalysisLv: soul === 1 ? SKILL_LEVELS : 0,
        monsterSubRecoveryLv: soul === 2 ? SKILL_LEVELS : 0,
      })),
    ),
    Artifact: tableOfRecords(
      artifacts.flatMap(({ id, name, stats }) =>
        levelsTo(ARTIFACT_TOP).map((level) => {
          const { items, gold } = artifactCost(id, level);
          return {
            key: id * 100 + level,
            id,
            level,
            exp: artifactExp(level),
            costItem1: items,
            goldCost: gold,
            artifactName: name,
            inShow: 8100 + id,
            ...attributesAt(stats, level),
          };
        }),
      ),
    ),
  },
  items: [
    ...warSouls.flatMap(({ id, name }) => [
      thing(crystalOf(id), `${name}晶`, 720 + id, 4, `凝着${name}之力的晶石，唤醒和提升战魂时使用`, inSouls),
      thing(coreOf(id), `${name}之核`, 723 + id, 5, `可唤醒沉睡的${name}`, inSouls),
    ]),
    thing(PAGE, '魂技残页', 727, 4, '激活战魂的技能时使用', inSouls),
    thing(SHARD, '神器碎片', 728, 4, '激活和提升神器时使用', spentIn(WINDOW, 1)),
    thing(PURE_SHARD, '神器精华', 729, 6, '提升高等级神器时使用', spentIn(WINDOW, 1)),
  ],
  forGold: [
    ...warSouls.flatMap(({ id }) => [[crystalOf(id), 60] as const, [coreOf(id), 300 * id] as const]),
    [PAGE, 150],
    [SHARD, 80],
  ],
  forIngots: [[PURE_SHARD, 20]],
  openings: [
    menuIcon(WINDOW, '战魂', 3, OPEN_FROM, 4),
    known(125, '昆仑镜', OPEN_FROM, 1),
    known(126, '神农鼎', 12, 11),
    known(127, '轩辕剑', 20, 12),
    known(128, '炎魂', OPEN_FROM, 2),
    known(129, '冰魂', 12, 21),
    known(130, '风魂', 20, 22),
  ],
  townspeople: [{ id: CALLER, scene: TOWN, x: 83, y: 115, name: '唤魂师', look: 1781, window: WINDOW }],
  sideTasks: [
    {
      state: 1620,
      name: '沉睡的战魂',
      text: `请<font color='#5fd35f'>唤魂师</font>唤醒或提升一个战魂 <font color='#5fd35f'>{0}/{1}</font>`,
      goal: { kind: 'deed', deed: 'wake', count: 1, npc: CALLER, opens: `${WINDOW}_2` },
      exp: 3000,
      rewards: [
        [crystalOf(1), 10],
        [SHARD, 5],
      ],
      after: 8,
    },
  ],
  rows: {
    CommonParams: [
      [58, [SOUL_LEVELS[0]], []],
      [60, [SOUL_LEVELS[1]], []],
    ],
    SystemUpgrade: [
      [5, '战魂提升', `operate,${WINDOW},2`, []],
      [6, '神器提升', `operate,${WINDOW},1`, []],
    ],
  },
  notices: { shenbing_tips: '请先激活{0}' },
};
