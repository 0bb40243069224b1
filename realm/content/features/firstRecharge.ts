import type { FeatureTables } from '../tables/FeatureTables';
import {
  COLD_IRON,
  FORTUNE_STONE,
  GILDED_ARMOUR,
  JADE,
  LAVA_BLADE,
  LEOPARD_SOUL,
  QINGLUAN_CONTRACT,
} from '../tables/itemIds';
import { INGOTS } from '../tables/money';
import { barIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { table, tableOfRecords } from '../tables/table';

const JOBS = [1, 2, 3];

/** The gifts for the first recharge, on three days. The first item is a piece of equipment that all jobs can wear. */
export const firstGifts: readonly (readonly Amount[])[] = [
  [
    [LAVA_BLADE, 1],
    [INGOTS, 300],
    [FORTUNE_STONE, 10],
    [JADE, 2],
  ],
  [
    [GILDED_ARMOUR, 1],
    [INGOTS, 500],
    [LEOPARD_SOUL, 3],
    [COLD_IRON, 10],
  ],
  [
    [22_303, 1],
    [INGOTS, 800],
    [QINGLUAN_CONTRACT, 2],
    [FORTUNE_STONE, 30],
  ],
];

/**
 * The companion that the window shows for the third gift: the numbers of three pictures (his name and two lines of text),
 * a percentage, and his id.
 */
const COMPANIONS = [[1, 11, 21, 20, 14_003]];

/** The gifts for the first recharge, and the icons of other rewards for recharging. */
export const firstRechargeTables: FeatureTables = {
  tables: {
    FirstRecharge: tableOfRecords(
      firstGifts.map((gift, i) => ({
        id: i + 1,
        items: JOBS.flatMap((job) => gift.map(([item, count]) => [item, count, 1, job])),
        modelId: [i + 1, 0],
        modelRight: COMPANIONS,
      })),
    ),
    SponsorGift: table('id index limitRecharge', [[1, 1, 600]]),
  },
  openings: [
    { ...barIcon(344, '首充', 1, 0), eff: 1, row: 2 },
    { ...barIcon(520, '每日充值', 8, 2), row: 2 },
    { ...barIcon(512, '限时充值', 10, 3), row: 2 },
    { ...barIcon(237, '投资计划', 10, 6), row: 2 },
  ],
  rows: {
    SystemUpgrade: [[14, '首充豪礼', 'operate,344', []]],
    CommonParams: [
      // The states of the main task in which the pop-up about the first recharge opens.
      [115, [3, 6], []],
      // Seconds for which a picture is shown, and after which the pop-up closes.
      [120, [3, 15], []],
    ],
  },
  notices: {
    invest_5: '尚未达到领取条件，是否前往提升？',
    invest_6: '坚持登录即可领取',
    invest_7: '背包已满，请先整理背包',
    invest_1: '是否确认消耗{0}元宝购买神器投资？',
    invest_2: '是否确认消耗{0}元宝购买登录投资？',
    invest_3: '是否确认消耗{0}元宝购买转生投资？',
    invest_4: '是否确认消耗{0}元宝购买四象投资？',
  },
};
