import type { FeatureTables } from '../tables/FeatureTables';
import {
  AMETHYST,
  COLD_IRON,
  FIRE_STONE,
  FORTUNE_STONE,
  IRON,
  JADE,
  LARGE_POTION,
  LEOPARD_SOUL,
  LUCKY_STONE,
  QINGLUAN_CONTRACT,
  STARTER_BOX,
} from '../tables/itemIds';
import { barIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';

/** The VIP levels: what each one allows in addition to those before it, and its gift. */
export const ranks: readonly { privilege: string; gift: readonly Amount[] }[] = [
  { privilege: '', gift: [] },
  {
    privilege: '名号前显示贵族标识',
    gift: [
      [LARGE_POTION, 20],
      [FIRE_STONE, 5],
    ],
  },
  {
    privilege: '神炉自动分解装备',
    gift: [
      [JADE, 2],
      [LUCKY_STONE, 30],
      [FORTUNE_STONE, 5],
    ],
  },
  {
    privilege: '贵族专属排行',
    gift: [
      [COLD_IRON, 10],
      [LEOPARD_SOUL, 1],
      [FORTUNE_STONE, 10],
    ],
  },
  {
    privilege: '挂机范围扩展到全地图',
    gift: [
      [QINGLUAN_CONTRACT, 1],
      [COLD_IRON, 20],
      [AMETHYST, 2],
    ],
  },
  {
    privilege: '尊享紫色贵族标识',
    gift: [
      [QINGLUAN_CONTRACT, 2],
      [FORTUNE_STONE, 30],
      [STARTER_BOX, 3],
    ],
  },
  {
    privilege: '尊享金色贵族标识',
    gift: [
      [QINGLUAN_CONTRACT, 3],
      [FORTUNE_STONE, 50],
      [LEOPARD_SOUL, 5],
    ],
  },
];

/** The deeds that the tasks for VIP levels count. */
export const RankTask = { level: 11, recharged: 20, kills: 21, strengthened: 22 } as const;

/** A kind of task, which every VIP level has with another number. */
interface Step {
  /** A value of `RankTask`. */
  kind: number;
  text: string;
  /** The number that each level asks for. */
  needs: readonly number[];
  reward: Amount;
  /** The window to which the button leads. */
  window: number;
  /** The text of the button. */
  jump: string;
}

const steps: readonly Step[] = [
  {
    kind: RankTask.level,
    text: '角色达到{0}级',
    needs: [5, 20, 35, 50, 70, 90],
    reward: [LARGE_POTION, 10],
    window: 56,
    jump: '前往',
  },
  {
    kind: RankTask.recharged,
    text: '累计充值{0}元',
    needs: [6, 30, 98, 198, 328, 648],
    reward: [LUCKY_STONE, 20],
    window: 318,
    jump: '前往',
  },
  {
    kind: RankTask.strengthened,
    text: '装备强化总等级达到{0}',
    needs: [3, 10, 25, 45, 70, 100],
    reward: [FIRE_STONE, 3],
    window: 603,
    jump: '强化',
  },
  {
    kind: RankTask.kills,
    text: '击败领主{0}次',
    needs: [1, 5, 15, 30, 60, 100],
    reward: [IRON, 5],
    window: 320,
    jump: '前往',
  },
];

/** The tasks of all VIP levels. */
export const rankTasks = ranks.slice(1).flatMap((_rank, i) =>
  steps.map(({ needs, text, ...step }, j) => ({
    ...step,
    id: i * steps.length + j + 1,
    rank: i + 1,
    need: needs[i],
    text: text.replace('{0}', `${needs[i]}`),
  })),
);

/** VIP levels (贵族). */
export const rankTables: FeatureTables = {
  tables: {
    VipLevel: tableOfRecords(
      ranks.slice(1).map(({ gift }, i) => ({
        level: i + 1,
        // 0, because all players can use the storage and recycle equipment anywhere.
        privilege1: 0,
        privilege2: 0,
        // The furnace takes equipment apart automatically from the second level on.
        privilege4: i > 0 ? 1 : 0,
        describe: ranks
          .slice(Math.max(i - 1, 1), i + 2)
          .map(({ privilege }) => privilege)
          .join('<br>'),
        gift,
      })),
    ),
    VipTask: tableOfRecords(
      rankTasks.map(({ id, rank, text, reward, window, jump, kind, need }) => ({
        index: id,
        vipId: rank,
        des: text,
        gift: [reward],
        trans: [window],
        trans2: [],
        jumpdes: jump,
        taskType: kind,
        taskNum: need,
        taskNum2: 0,
      })),
    ),
  },
  openings: [{ ...barIcon(310, '贵族', 7, 5), row: 2 }],
};
