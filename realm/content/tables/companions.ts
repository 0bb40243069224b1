import { BANNER, COMPANION_ELIXIR, COMPANION_PILL, COMPANION_POWDER, JADE, STAR_SOUL } from './itemIds';
import type { Amount } from './rows';
import { table, tableOfRecords } from './table';

/**
 * All companions. The first `FIRST_COMPANIONS` belong to every new player. Quality 3 is the highest; `good` is the column
 * of the attribute that the companion raises especially.
 */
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

/** The text about each companion's position in a fight, by the companion's id. */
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

/** The items that give experience to companions. */
export const EXPERIENCE = [COMPANION_POWDER, COMPANION_PILL, COMPANION_ELIXIR];
/** The experience that each of them gives. */
const EXPERIENCE_GAINS = [100, 1000, 10_000];

/** The experience that an item gives to companions; 0 for other items. */
export const experienceOf = (item: number): number => EXPERIENCE_GAINS[EXPERIENCE.indexOf(item)] ?? 0;

/** The experience that completes a level, and the level that the player needs for it. */
export const levelNeeds = (level: number) => ({
  exp: 300 + level * 200,
  player: Math.max(1, (level - 8) * 2),
});

/** The price of the next star; empty at the highest. */
export const starCost = (star: number): Amount[] => (star < HIGHEST_STAR ? [[STAR_SOUL, star + 1]] : []);

/**
 * The slots for companions who fight beside the player: the level from which the slot is open, the share of the
 * companion's attributes that the player gets, in ten-thousandths, and the price for unlocking the slot.
 */
export const places = [
  { slot: 1, level: 1, share: 10_000, cost: [] as Amount[] },
  { slot: 2, level: 1, share: 8000, cost: [] as Amount[] },
  { slot: 3, level: 1, share: 6000, cost: [[BANNER, 1]] as Amount[] },
];

const ATTACKS = ['minAttack', 'maxAttack', 'minMagicAttack', 'maxMagicAttack', 'minTao', 'maxTao'];
const DEFENCES = ['minDefence', 'maxDefence', 'minMagicDefence', 'maxMagicDefence'];

/** The columns of health, attack and defence with these values. Each maximum is twice the minimum. */
function attributes(health: number, attack: number, defence: number): Record<string, number> {
  const columns: Record<string, number> = { hp: health };
  for (const column of ATTACKS) columns[column] = column.startsWith('max') ? attack * 2 : attack;
  for (const column of DEFENCES) columns[column] = column.startsWith('max') ? defence * 2 : defence;
  return columns;
}

/** The attributes that all companions have at a level. */
const levelAttributes = (level: number) =>
  attributes(15 + level * 15, 1 + level, 1 + Math.floor((level - 1) / 2));

/** The attributes that the card of a companion gives to the player. */
const cardAttributes = (quality: number, star: number) =>
  attributes((star + 1) * quality * 10, (star + 1) * quality, star + quality);

/** The share of the attributes of its level that a companion gets, in ten-thousandths. */
const growthOf = (quality: number, star: number) => 8000 + quality * 2000 + star * 1500;

/** All numbers of stars that a companion can have. */
const STARS = Array.from({ length: HIGHEST_STAR + 1 }, (_, star) => star);
const LEVELS = Array.from({ length: HIGHEST_LEVEL }, (_, i) => i + 1);

/** Groups of companions that the game recommends, and the reason. */
const groups: [title: string, explain: string, ...members: number[]][] = [
  ['初入江湖', '石灵挡住敌人，凤鸣与霜华在后方施展群攻。', 14_001, 14_005, 14_006],
  ['攻守兼备', '玄甲破阵，青鸾聚敌，凤鸣一击制胜。', 14_001, 14_002, 14_003],
  ['夜色无双', '夜罗与凤鸣轮番群攻，青鸾的回风让敌人无处可逃。', 14_004, 14_001, 14_003],
];
/** The key of the rule that opens the summon slots. Companions come from there. */
const SUMMONS = 10_202;

/**
 * The summon slots, in which talismans become items. `kind` says what opens the slot: 0 the player's level, 1 his
 * reincarnation level, 2 a payment in ingots, 3 his VIP level, 4 a privilege card. `value` is the level, price or card.
 */
export const summonSlots = [
  { slot: 1, kind: 0, value: 1 },
  { slot: 2, kind: 0, value: 20 },
  { slot: 3, kind: 2, value: 100 },
  { slot: 4, kind: 2, value: 300 },
  { slot: 5, kind: 1, value: 2 },
  { slot: 6, kind: 4, value: 2 },
];

/** The items that hatch from a talisman. */
export const hatched: Amount = [JADE, 6];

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
  HeroStar: tableOfRecords(
    companions.flatMap(({ id, quality, look, skill, kind, good }) =>
      STARS.map((star) => {
        // The skill improves with every second star.
        const skillLevel = Math.floor(star / 2) + 1;
        const specialGain = 200 + star * 100;
        return {
          key: id * 100 + star,
          skill: skill + skillLevel - 1,
          skillLevel,
          skill2: 0,
          skillLevel2: 0,
          grow: growthOf(quality, star),
          cost: starCost(star),
          heroModel: look,
          signs: kind,
          heroSkillName: `${skill}`,
          crit: good === 'crit' ? specialGain : 0,
          monsterDamageAdd: good === 'monsterDamageAdd' ? specialGain : 0,
          ...attributes(0, star * quality * 3, star * quality * 2),
        };
      }),
    ),
  ),
  HeroCard: tableOfRecords(
    companions.flatMap(({ id, quality }) =>
      STARS.map((star) => ({ key: id * 100 + star, ...cardAttributes(quality, star) })),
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
  HeroLevel: tableOfRecords(
    LEVELS.map((level) => ({
      level,
      // Companions can't rise above the highest level.
      exp: level < HIGHEST_LEVEL ? levelNeeds(level).exp : 0,
      heroLevel: levelNeeds(level).player,
      hurt: 2 + level * 4,
      ...levelAttributes(level),
    })),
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
  JiangChi: table('id item', [[1, hatched[0]]]),
};
