import type { FeatureTables } from '../tables/FeatureTables';
import { barIcon } from '../tables/openingRows';
import { tableOfRecords } from '../tables/table';

/** The rankings of all players. */
export const rankingTables: FeatureTables = {
  tables: {
    NewRank: tableOfRecords(
      [20, 15, 12, 10, 8, 6, 5, 4, 3, 2].map((percent, i) => ({ index: i + 1, type: 1, nun: percent })),
    ),
  },
  openings: [barIcon(7, '排行', 4, 8)],
  texts: {
    rank_result: "我的排名：<font color='#00cc00'>{0}</font>",
    rank_my_0: "<font color='#FF0000'>未上榜</font>",
  },
};
