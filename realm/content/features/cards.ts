import type { FeatureTables } from '../tables/FeatureTables';
import { spentIn, thing, Use } from '../tables/itemRows';
import { barIcon } from '../tables/openingRows';
import { type Gain, powerText } from '../tables/powers';
import { tableOfRecords } from '../tables/table';

const WINDOW = 488;
const FIRST_ITEM = 50_101;
const RANGES = ['Attack', 'MagicAttack', 'Tao', 'Defence', 'MagicDefence'];

/** The sets of cards. A complete set gives all attributes, and twice as much of those in `gives`. */
export const cardSets = [
  { group: 0, name: '全部', gives: [] },
  { group: 1, name: '走兽', gives: ['Attack', 'MagicAttack', 'Tao'] },
  { group: 2, name: '妖灵', gives: ['Defence', 'MagicDefence'] },
  { group: 3, name: '魔将', gives: RANGES },
];

/** The cards. Each one shows a monster, and gives an ability to the player who wears it. */
const MONSTERS: readonly {
  group: number;
  monster: number;
  name: string;
  gain: Gain;
  /** The job whose players see the card first in the list. The card has the badge of this job in a corner. */
  job?: number;
}[] = [
  { group: 1, monster: 2001, name: '灵鹿', gain: ['harvest', 300] },
  { group: 1, monster: 2002, name: '苍狼', gain: ['crit', 200] },
  { group: 1, monster: 2006, name: '獠猪', gain: ['hpAdd', 300] },
  { group: 2, monster: 2003, name: '白骨', gain: ['monsterDamageDec', 300] },
  { group: 2, monster: 2005, name: '青蛇', gain: ['suck', 200] },
  { group: 2, monster: 2004, name: '山魈', gain: ['monsterDamageAdd', 500] },
  { group: 3, monster: 2007, name: '焚天', gain: ['thunder', 500] },
  { group: 3, monster: 2008, name: '狼王', gain: ['speedAdd', 500], job: 1 },
];

/** The cards with their ids and items. */
export const cards = MONSTERS.map((card, i) => ({
  ...card,
  entry: i + 1,
  item: FIRST_ITEM + i,
  index: i,
  quality: card.group,
}));

/** The attributes that a complete set gives, by their columns. */
function setAttributes({ group, gives }: (typeof cardSets)[number]): Record<string, number> {
  const columns: Record<string, number> = {};
  for (const name of RANGES) {
    const factor = group * (gives.includes(name) ? 2 : 1);
    columns[`min${name}`] = factor * 2;
    columns[`max${name}`] = factor * 4;
  }
  return { ...columns, defenceAdd: group * 100, magicDefenceAdd: group * 100, hp: group * 300 };
}

/** The abilities that the cards give, card by card. */
const ABILITIES = cards.map(({ gain: [ability] }) => ability);

/** The colours of the cards' names, by the set. */
const COLORS = ['', '#5fd35f', '#5aa9ff', '#c583ff'];

/** Cards with monsters, which players collect and wear. */
export const cardTables: FeatureTables = {
  tables: {
    CardGroupCfg: tableOfRecords(
      cardSets.map((set) => ({
        group: set.group,
        cardName: set.name,
        cardBtn: `tab_${set.group}`,
        cardKuang: `frame_${set.group}`,
        ...setAttributes(set),
      })),
    ),
    CardCfg: tableOfRecords(
      cards.map(({ entry, group, index, item, quality, name, gain, monster, job = 0 }) => ({
        entry,
        group,
        index,
        activeItem: item,
        job,
        addType: index % 4,
        quality,
        name,
        color: COLORS[group],
        describe: powerText(gain),
        describeDown: powerText(gain),
        res: `face_${monster}`,
        rightDownPic: job > 0 ? `badge_${job}` : '',
        // The figure in the card is the monster itself, with the wings of a war soul behind it.
        ghostId: monster,
        changeId: 5010 + group,
        skillId: [],
        ...Object.fromEntries(ABILITIES.map((ability) => [ability, ability === gain[0] ? gain[1] : 0])),
      })),
    ),
  },
  items: cards.map(({ item, name, quality, monster }) =>
    thing(item, `${name}卡片`, monster, quality + 2, '收入卡片图鉴即可激活', {
      subtype: Use.getCard,
      ...spentIn(WINDOW),
    }),
  ),
  forIngots: cards.slice(0, 6).map(({ item, group }) => [item, group * 60] as const),
  openings: [barIcon(WINDOW, '图鉴', 5, 9)],
  rows: {
    // The price of the second slot for cards, in ingots.
    CommonParams: [[50, [200], []]],
  },
  notices: {
    card_quality_1: '精良',
    card_quality_2: '史诗',
    card_quality_3: '传说',
    card_replace_tips: '同类卡片只能附体一张，将保留较强的{0}，是否继续？',
    card_replace_tips_2: '替换成功',
    card_buy: '是否确认消耗{0}元宝开启第二附体位？',
    card_second_active_scuess: '第二附体位已开启',
    card_second_active_no_money: '元宝不足',
  },
};
