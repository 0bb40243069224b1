import type { FeatureTables } from '../tables/FeatureTables';
import { fashionGains, fashions } from '../tables/growth';
import { COLD_IRON, FIRE_STONE, FORTUNE_STONE } from '../tables/itemIds';
import { INGOTS } from '../tables/money';
import { barIcon, type Opening } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';

/** A small gift. */
const few: readonly Amount[] = [
  [INGOTS, 20],
  [FIRE_STONE, 2],
];
/** A large gift. */
const many: readonly Amount[] = [
  [INGOTS, 100],
  [FORTUNE_STONE, 3],
  [COLD_IRON, 2],
];

/** A gift of a publisher's platform. */
export interface PlatformGift {
  id: number;
  items: readonly Amount[];
  /** The price in ingots, for gifts that players buy. */
  price?: number;
  /** The id of a fashion: the title that belongs to the gift. */
  title?: number;
}

/**
 * The gifts of the first platform's game hall: the kind of condition, the number that the player needs, and the number
 * that the window shows.
 */
const HALL: readonly (readonly [type: number, needs: number, told: number])[] = [
  [1, 0, 0],
  ...[1, 3, 7].map((days) => [2, days, days] as const),
  ...[10, 30, 60].map((level) => [3, level, level] as const),
  [3, 10_000, 1],
  ...[1, 2].map((level) => [4, level, level] as const),
  ...[1, 3, 6].map((level) => [5, level, level] as const),
  ...[2, 5, 9].map((level) => [6, level, level] as const),
];
export const hallGifts: readonly PlatformGift[] = HALL.map(([type], i) => ({
  id: i + 1,
  items: type > 2 ? many : few,
}));

const LEVELS = [1, 2, 3, 4, 5, 6];
/** The titles for members, by the member's level. */
const TITLES: Readonly<Record<number, number>> = { 1: 21, 3: 23, 5: 24 };
/** The gifts for members: six free ones, then six that they buy. */
export const memberGifts: readonly PlatformGift[] = [
  ...LEVELS.map((level) => ({ id: level, items: level > 3 ? many : few, title: TITLES[level] })),
  ...LEVELS.map((level) => ({
    id: level + 6,
    price: level * 50,
    items: [
      [FORTUNE_STONE, 3 * level],
      [COLD_IRON, 2 * level],
    ] as const,
  })),
];

/** The kinds of gifts on the second platform: 1 for a level, 2 for a phone number, 3 for an identity, 4 for a card. */
const KELVO = [1, 1, 1, 1, 2, 3, 4];
export const kelvoGifts: readonly PlatformGift[] = KELVO.map((type, i) => ({
  id: i + 1,
  items: type > 1 ? many : few,
}));

/** The kinds of gifts on the third platform. */
const PELVU = [1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3];
export const pelvuGifts: readonly PlatformGift[] = PELVU.map((type, i) => ({
  id: i + 1,
  items: type > 1 ? many : few,
}));

/** The rule of a window whose icon is shown only on one platform. */
const onPlatform = (window: number, name: string, plats: string): Opening => ({
  ...barIcon(window, name),
  openType: 4,
  needValue: [0, 0],
  plats,
});

/** The gifts of three publishers' platforms. */
export const platformTables: FeatureTables = {
  tables: {
    RuvoPlat: tableOfRecords(
      HALL.map(([type, needs, told], i) => ({
        id: i + 1,
        type,
        parameters: needs,
        items: hallGifts[i].items,
        num: told,
      })),
    ),
    RuvoMember: tableOfRecords(
      memberGifts.map(({ id, items, title, price = 0 }, i) => {
        const level = (i % 6) + 1;
        const place = fashions.findIndex((fashion) => fashion.id === title);
        const { hp = 0, power = 0 } = place < 0 ? {} : fashionGains(place);
        return {
          id,
          type: price > 0 ? 2 : 1,
          level: [level, 10],
          item: items,
          iconid: fashions[place]?.avatar ?? 0,
          hp,
          battle: power,
          sprice: price * 2,
          cprice: price,
        };
      }),
    ),
    MemberKelvo: tableOfRecords(
      kelvoGifts.map(({ id, items }, i) => ({
        id,
        type: KELVO[i],
        level: [id * 2 - 1, id * 2],
        item: items,
      })),
    ),
    MemberPelvu: tableOfRecords(
      pelvuGifts.map(({ id, items }, i) => ({
        id,
        giftType: PELVU[i],
        isyesr: i % 4 > 1 ? 1 : 0,
        parameters: i % 2 ? 4 : 1,
        items,
      })),
    ),
  },
  sales: memberGifts.map(({ items, price = 0 }) => ({ goods: items, price: [[INGOTS, price]] })),
  openings: [
    onPlatform(396, '大厅', 'ruvoh5'),
    onPlatform(395, '萨朵', 'ruvoh5'),
    onPlatform(394, '会员', 'ruvoh5'),
    onPlatform(434, '平台福利', 'kelvoh5'),
    onPlatform(433, '超级会员', 'kelvoh5'),
    onPlatform(528, '会员礼包', 'pelvuh5'),
  ],
};
