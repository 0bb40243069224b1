import type { FeatureTables } from '../tables/FeatureTables';
import { barIcon } from '../tables/openingRows';
import { table } from '../tables/table';

export const rankingTables: FeatureTables = {
  tables: {
    NewRank: table(
      'index type nun',
      [20, 15, 12, 10, 8, 6, 5, 4, 3, 2].map((percent, i) => [i + 1, 1, percent]),
    ),
  },
  openings: [barIcon(7, '排行', 4, 8)],
  texts: {
    rank_result: "我的排名：<font color='#00cc00'>{0}</font>",
    rank_my_0: "<font color='#FF0000'>未上榜</font>",
  },
};
