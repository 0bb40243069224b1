import type { Amount } from './rows';
import { table, tableOfRecords } from './table';

/** Companions by the row of their table; quality 3 is the highest. The first ones come with every new player. */
export const companions = [
  { id: 14001, name: '凤鸣', quality: 3, look: 3001, weapon: 310_013, skill: 3061, kind: 1, good: 'crit' },
  { id: 14002, name: '玄甲', quality: 2, look: 3002, weapon: 310_014, skill: 3081, kind: 2, good: '' },
  { id: 14005, name: '石灵', quality: 1, look: 3005, weapon: 310_011, skill: 3141, kind: 2, good: '' },
  { id: 14006, name: '霜华', quality: 1, look: 3006, weapon: 310_012, skill: 3161, kind: 3, good: '' },
  { id: 14003, name: '青鸾', quality: 2, look: 3003, weapon: 310_015, skill: 3101, kind: 3, good: '' },
  {
    id: 14004,
    name: '夜罗',
    quality: 3,
    look: 3004,
    weapon: 310_012,
    skill: 3121,
    kind: 1,
    good: 'monsterDamageAdd',
  },
];
export const FIRST_COMPANIONS = 4;

/** What the tips say of a companion's place in a fight, by its id. */
const PLACES_IN_FIGHT: Readonly<Record<number, string>> = {
  14001: '后排：恢复主人的生命',
  14002: '前排：破阵群攻',
  14003: '中排：疾风群攻',
  14004: '后排：恢复主人的生命',
  14005: '前排：震地群攻',
  14006: '后排：冰霜群攻',
};

export const HIGHEST_STAR = 5;
export const HIGHEST_LEVEL = 60;
const BANNER = 13_025;
/** Materials that give companions experience. */
export const EXPERIENCE = [13_021, 13_022, 13_023];
const SOULS = 13_024;
const WORTH = [100, 1000, 10_000];

/** What an item is worth to companions. */
export const experienceOf = (item: number): number => WORTH[EXPERIENCE.indexOf(item)] ?? 0;
/** What completes a level, and the player's level that it needs. */
export const levelNeeds = (level: number) => ({
  exp: 300 + level * 200,
  player: Math.max(1, (level - 8) * 2),
});
export const starCost = (star: number): Amount[] => (star < HIGHEST_STAR ? [[SOULS, star + 1]] : []);

/** Places beside the player: the level that opens each, its share, and what unlocks it. */
export const places = [
  { slot: 1, level: 1, share: 10_000, cost: [] as Amount[] },
  { slot: 2, level: 1, share: 8000, cost: [] as Amount[] },
  { slot: 3, level: 1, share: 6000, cost: [[BANNER, 1]] as Amount[] },
];

const ATTACKS = ['minAttack', 'maxAttack', 'minMagicAttack', 'maxMagicAttack', 'minTao', 'maxTao'];
const DEFENCES = ['minDefence', 'maxDefence', 'minMagicDefence', 'maxMagicDefence'];
const COLUMNS = ['hp', ...ATTACKS, ...DEFENCES];
/** So much life, attack and defence: the upper end of a range is twice the lower. */
const attributes = (life: number, attack: number, defence: number): number[] => [
  life,
  ...ATTACKS.map((_, i) => attack * ((i % 2) + 1)),
  ...DEFENCES.map((_, i) => defence * ((i % 2) + 1)),
];
const levelGives = (level: number) => attributes(15 + level * 15, 1 + level, 1 + Math.floor((level - 1) / 2));
const cardGives = (quality: number, star: number) =>
  attributes((star + 1) * quality * 10, (star + 1) * quality, star + quality);
/** How strongly a companion turns the shared level into attributes, in ten thousandths. */
const growthOf = (quality: number, star: number) => 8000 + quality * 2000 + star * 1500;

/** Companions that go well together, and why. */
const groups: [title: string, explain: string, ...members: number[]][] = [
  ['初入江湖', '石灵挡住敌人，凤鸣与霜华在后方施展群攻。', 14_001, 14_005, 14_006],
  ['攻守兼备', '玄甲破阵，青鸾聚敌，凤鸣一击制胜。', 14_001, 14_002, 14_003],
  ['夜色无双', '夜罗与凤鸣轮番群攻，青鸾的回风让敌人无处可逃。', 14_004, 14_001, 14_003],
];
/** Key of the rule that opens the summon slots, where companions come from. */
const SUMMONS = 10_202;

/** Slots in which talismans become things: open by level (0), turn (1), for ingots (2), by rank (3) or privilege (4). */
export const summonSlots = [
  { slot: 1, kind: 0, value: 1 },
  { slot: 2, kind: 0, value: 20 },
  { slot: 3, kind: 2, value: 100 },
  { slot: 4, kind: 2, value: 300 },
  { slot: 5, kind: 1, value: 2 },
  { slot: 6, kind: 4, value: 2 },
];

export const companionTables = {
  HeroInfo: tableOfRecords(
    companions.map(({ id, name, quality, look, weapon, skill, kind, good }, i) => ({
      index: id,
      name,
      quality,
      quality2: quality,
      signs: kind,
      order: i + 1,
      skill,
      show: 1,
      loginEffect: 601,
      icon: look,
      heroModel: look,
      weapon,
      maxStar: HIGHEST_STAR,
      positionDes: PLACES_IN_FIGHT[id],
      item: [SUMMONS],
      propsid: 0,
      special: good === 'crit' ? '暴击加成' : '',
    })),
  ),
  HeroStar: table(
    `key skill skillLevel skill2 skillLevel2 grow cost heroModel signs heroSkillName crit monsterDamageAdd ${COLUMNS.join(' ')}`,
    companions.flatMap(({ id, quality, look, skill, kind, good }) =>
      Array.from({ length: HIGHEST_STAR + 1 }, (_, star) => [
        ...[id * 100 + star, skill + (star >> 1), (star >> 1) + 1, 0, 0, growthOf(quality, star)],
        ...[starCost(star), look, kind, `${skill}`],
        ...['crit', 'monsterDamageAdd'].map((column) => (column === good ? 200 + star * 100 : 0)),
        ...attributes(0, star * quality * 3, star * quality * 2),
      ]),
    ),
  ),
  HeroCard: table(
    `key ${COLUMNS.join(' ')}`,
    companions.flatMap(({ id, quality }) =>
      Array.from({ length: HIGHEST_STAR + 1 }, (_, star) => [id * 100 + star, ...cardGives(quality, star)]),
    ),
  ),
  HeroRecommend: tableOfRecords(
    [1, 2, 3].flatMap((job) =>
      groups.map(([title, explain, ...members], i) => ({
        id: job * 10 + i,
        type: job,
        hero: members,
        title,
        explain,
      })),
    ),
  ),
  HeroLevel: table(
    `level exp heroLevel hurt ${COLUMNS.join(' ')}`,
    Array.from({ length: HIGHEST_LEVEL }, (_, i) => [
      // Nothing completes the highest level.
      ...[i + 1, i + 1 < HIGHEST_LEVEL ? levelNeeds(i + 1).exp : 0, levelNeeds(i + 1).player, 6 + i * 4],
      ...levelGives(i + 1),
    ]),
  ),
  HeroPosition: tableOfRecords(
    places.map(({ slot, level, share, cost }, i) => ({
      index: slot,
      type: i,
      open: [0, level],
      change: share,
      item: cost.flat(),
    })),
  ),
  HuanshenPosition: tableOfRecords(
    summonSlots.map(({ slot, kind, value }) => ({ index: slot, open: [kind, value] })),
  ),
  JiangChi: table('id item', [[1, 12_002]]),
};
