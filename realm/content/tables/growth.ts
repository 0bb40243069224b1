import { attributes } from './attributes';
import { medals } from './equipment';
import { FIRE_STONE, JADE } from './itemIds';
import { tableOfRecords } from './table';

/** The highest official rank. */
export const HIGHEST_RANK = 50;

/** The price of an official rank: an item, its count, and gold. */
export const rankCost = (level: number): { itemId: number; num: number; gold: number } => ({
  itemId: FIRE_STONE,
  num: Math.ceil(level / 5),
  gold: level * 500,
});

/** The honour and gold for a level of the medal. All achievements together give enough honour for the last level. */
export const medalCost = (level: number): [honour: number, gold: number] => [2 + level * 2, level * 400];

/** The names of the official ranks. Each name is used for five ranks, with a number from `DIGITS`. */
const RANKS = [
  '伍长',
  '什长',
  '百夫长',
  '校尉',
  '都尉',
  '中郎将',
  '偏将军',
  '镇军将军',
  '骠骑将军',
  '大将军',
];
const DIGITS = ['一', '二', '三', '四', '五'];
const COLORS = ['#ffffff', '#5fd35f', '#5aa9ff', '#c583ff', '#ff9c33'];

/** The fashions in the wardrobe. */
export const fashions: readonly {
  id: number;
  /** 1 dress, 2 look of the weapon, 3 title, 4 dragon soul. */
  type: number;
  name: string;
  avatar: number;
  /** The item that activates the fashion. */
  itemId: number;
  /** Whether a title is animated. */
  moves?: boolean;
  /** The number of the picture with words beside the figure. */
  words?: number;
}[] = [
  { id: 1, type: 1, name: '鎏金战甲', avatar: 1004, itemId: JADE },
  { id: 2, type: 1, name: '书生青衫', avatar: 1008, itemId: JADE },
  { id: 3, type: 1, name: '林间猎装', avatar: 1005, itemId: JADE },
  { id: 4, type: 1, name: '夜行衣', avatar: 1006, itemId: JADE },
  { id: 11, type: 2, name: '熔岩之刃', avatar: 310015, itemId: FIRE_STONE, words: 1 },
  { id: 21, type: 3, name: '初出茅庐', avatar: 301, itemId: FIRE_STONE },
  { id: 22, type: 3, name: '天下无双', avatar: 302, itemId: FIRE_STONE, moves: true },
  { id: 23, type: 3, name: '雾岭名士', avatar: 303, itemId: FIRE_STONE },
  { id: 24, type: 3, name: '百战之身', avatar: 304, itemId: FIRE_STONE },
  { id: 31, type: 4, name: '赤龙魂', avatar: 6001, itemId: JADE },
  { id: 32, type: 4, name: '青龙魂', avatar: 6002, itemId: JADE },
];

/** The attributes and the battle power that a fashion gives, by its position in the list. */
export function fashionGains(place: number) {
  const gains = { hp: 100 + place * 20, minDefence: 5, maxDefence: 10 + place };
  const worthOf = (column: string) => attributes.find(([name]) => name === column)?.[4] ?? 0;
  const power = Object.entries(gains).reduce((sum, [column, value]) => sum + value * worthOf(column), 0);
  return { ...gains, power: Math.round(power) };
}

/** The kinds of achievements, and the numbers for which players get one. */
const TARGETS = [
  { text: '累计登录{0}天', steps: [1, 3, 7, 15, 30] },
  { text: '达到{0}级', steps: [5, 10, 20, 35, 50, 80] },
  { text: '击败{0}个领主', steps: [1, 3, 10, 30, 100] },
  { text: '强化装备{0}次', steps: [1, 10, 30, 100] },
  { text: '最高攻击达到{0}', steps: [30, 100, 200, 400] },
];

/** All achievements. They give honour and gold. */
export const achievements = TARGETS.flatMap(({ text, steps }, i) =>
  steps.map((times, index) => ({
    id: (i + 1) * 100 + index + 1,
    category: i + 1,
    index: index + 1,
    times,
    honour: (index + 1) * 10,
    gold: (index + 1) * 500,
    text: text.replace('{0}', `${times}`),
  })),
);

export const growthTables = {
  Meritorious: tableOfRecords(
    Array.from({ length: HIGHEST_RANK + 1 }, (_, level) => {
      const step = Math.max(level - 1, 0);
      const name = level === 0 ? '平民' : `${RANKS[Math.floor(step / 5)]}·${DIGITS[step % 5]}`;
      const { itemId, num, gold } = rankCost(level);
      const color = COLORS[Math.floor(step / 10)];
      const low = level * 2;
      const high = level * 4;
      return {
        level,
        name,
        showName: name,
        nameColor: color,
        showId: 11001,
        itemCost: [itemId, num],
        consume: gold,
        hp: level * 30,
        minAttack: low,
        maxAttack: high,
        minMagicAttack: low,
        maxMagicAttack: high,
        minTao: low,
        maxTao: high,
        minDefence: level,
        maxDefence: low,
        minMagicDefence: level,
        maxMagicDefence: low,
      };
    }),
  ),
  Honor: tableOfRecords(
    medals.map(({ entry, name1, monsterDamageDec = 0, requiredlevel = 0 }, i) => {
      const level = i + 1;
      const [honour, gold] = medalCost(level);
      return {
        level,
        name: name1,
        equipId: entry,
        monsterDamageDec,
        minDefence: level,
        maxDefence: level * 2,
        minMagicDefence: level,
        maxMagicDefence: level * 2,
        consumeHonor: honour,
        goldcost: gold,
        limitLevel: requiredlevel,
      };
    }),
  ),
  Fashion: tableOfRecords(
    fashions.map(({ id, type, name, avatar, itemId, moves, words = 0 }, i) => ({
      id,
      type,
      index: i,
      itemId,
      itemNum: 1,
      name,
      avatar,
      resourceType: moves ? 1 : 0,
      battle: fashionGains(i).power,
      showWords: words,
      show: 0,
      limit_time: 0,
      hp: fashionGains(i).hp,
      minDefence: fashionGains(i).minDefence,
      maxDefence: fashionGains(i).maxDefence,
    })),
  ),
  Achievement: tableOfRecords(
    achievements.map(({ id, category, index, times, honour, gold, text }) => ({
      id,
      type: category,
      index,
      times,
      scoreAward: honour,
      moneyAwardType: 1,
      moneyAward: gold,
      goodsAward1: [],
      goodsAward2: [],
      desc1: text,
      sort: category,
    })),
  ),
};
