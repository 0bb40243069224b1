import type { FeatureTables } from '../tables/FeatureTables';
import { barIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';

/** What each rank allows besides all before it, and its gift. */
export const ranks: readonly { privilege: string; gift: readonly Amount[] }[] = [
  { privilege: '', gift: [] },
  {
    privilege: '名号前显示贵族标识',
    gift: [
      [10039, 20],
      [12001, 5],
    ],
  },
  {
    privilege: '神炉自动分解装备',
    gift: [
      [12002, 2],
      [14008, 30],
      [14002, 5],
    ],
  },
  {
    privilege: '贵族专属排行',
    gift: [
      [15201, 10],
      [13003, 1],
      [14002, 10],
    ],
  },
  {
    privilege: '挂机范围扩展到全地图',
    gift: [
      [13026, 1],
      [15201, 20],
      [12003, 2],
    ],
  },
  {
    privilege: '尊享紫色贵族标识',
    gift: [
      [13026, 2],
      [14002, 30],
      [10202, 3],
    ],
  },
  {
    privilege: '尊享金色贵族标识',
    gift: [
      [13026, 3],
      [14002, 50],
      [13003, 5],
    ],
  },
];

/** Kinds of tasks, by what the client or the realm counts. */
export const RankTask = { level: 11, recharged: 20, kills: 21, strengthened: 22 } as const;

interface Step {
  kind: number;
  text: string;
  /** What each rank asks for. */
  needs: readonly number[];
  reward: Amount;
  window: number;
  jump: string;
}

const steps: readonly Step[] = [
  {
    kind: RankTask.level,
    text: '角色达到{0}级',
    needs: [5, 20, 35, 50, 70, 90],
    reward: [10039, 10],
    window: 56,
    jump: '前往',
  },
  {
    kind: RankTask.recharged,
    text: '累计充值{0}元',
    needs: [6, 30, 98, 198, 328, 648],
    reward: [14008, 20],
    window: 318,
    jump: '前往',
  },
  {
    kind: RankTask.strengthened,
    text: '装备强化总等级达到{0}',
    needs: [3, 10, 25, 45, 70, 100],
    reward: [12001, 3],
    window: 603,
    jump: '强化',
  },
  {
    kind: RankTask.kills,
    text: '击败领主{0}次',
    needs: [1, 5, 15, 30, 60, 100],
    reward: [15200, 5],
    window: 320,
    jump: '前往',
  },
];

export const rankTasks = ranks.slice(1).flatMap((_rank, i) =>
  steps.map(({ needs, text, ...step }, j) => ({
    ...step,
    id: i * steps.length + j + 1,
    rank: i + 1,
    need: needs[i],
    text: text.replace('{0}', `${needs[i]}`),
  })),
);

export const rankTables: FeatureTables = {
  tables: {
    VipLevel: tableOfRecords(
      ranks.slice(1).map(({ gift }, i) => ({
        level: i + 1,
        privilege1: 0,
        privilege2: 0,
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
