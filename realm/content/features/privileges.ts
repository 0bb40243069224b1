import type { FeatureTables } from '../tables/FeatureTables';
import {
  COLD_IRON,
  FIRE_STONE,
  FORTUNE_STONE,
  LARGE_POTION,
  LEOPARD_SOUL,
  QINGLUAN_CONTRACT,
} from '../tables/itemIds';
import { INGOTS } from '../tables/money';
import { barIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';

/** A privilege card. */
interface Privilege {
  id: number;
  /** The price in yuan. */
  price: number;
  /** The id by which the player buys the card. */
  goods: number;
  /** How long the card lasts. */
  days: number;
  /** The reward for buying the card. */
  bonus: readonly Amount[];
  /** The reward for each day. */
  daily: readonly Amount[];
  describe: string;
  /** Whether equipment in the bag is recycled automatically. */
  recycles: boolean;
  /** The number of super bursts that the player gets. */
  bursts: number;
}

/** The two cards. */
export const privileges: readonly Privilege[] = [
  {
    id: 1,
    price: 30,
    goods: 9001,
    days: 30,
    recycles: false,
    bursts: 1,
    bonus: [
      [INGOTS, 300],
      [FORTUNE_STONE, 5],
    ],
    daily: [
      [INGOTS, 100],
      [LARGE_POTION, 10],
      [FIRE_STONE, 3],
    ],
    describe:
      '附近掉落的物品<font color="#5fd35f">自动拾取</font><br>每日可领元宝与材料<br>立得<font color="#ffd35c">超级寻宝1次</font>',
  },
  {
    id: 2,
    price: 98,
    goods: 9002,
    days: 30,
    recycles: true,
    bursts: 3,
    bonus: [
      [INGOTS, 1000],
      [QINGLUAN_CONTRACT, 1],
      [FORTUNE_STONE, 20],
    ],
    daily: [
      [INGOTS, 200],
      [COLD_IRON, 5],
      [LEOPARD_SOUL, 1],
    ],
    describe:
      '背包装备<font color="#5fd35f">自动回收</font><br>开启<font color="#ffd35c">至尊唤神位</font><br>每日可领元宝与珍稀材料<br>立得<font color="#ffd35c">超级寻宝3次</font>',
  },
];

/** Privilege cards, which players buy for 30 days. */
export const privilegeTables: FeatureTables = {
  tables: {
    MonthCard: tableOfRecords(
      privileges.map(({ id, price, goods, bonus, daily, describe, recycles }) => ({
        id,
        goodsPrice: price,
        goodsId: goods,
        activiteReward: bonus,
        dailyReward: daily,
        describe,
        autoRecovery: recycles ? 1 : 0,
      })),
    ),
  },
  openings: [{ ...barIcon(318, '特权卡', 6, 4), row: 2 }],
  notices: {
    month_card_recharge_tip: '您的钻石月卡即将到期，续费后特权不间断',
    superme_card_recharge_tip: '您的至尊月卡即将到期，续费后特权不间断',
    huanshen_yueka: '购买至尊月卡后开启',
  },
};
