import { Slot, TIERS, tierEntry, tierOf } from '../tables/equipment';
import type { FeatureTables } from '../tables/FeatureTables';
import { AMBER, AMETHYST, COLD_IRON, FORTUNE_STONE, JADE } from '../tables/itemIds';
import { GOLD, INGOTS } from '../tables/money';
import { opens } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { TOWN } from '../tables/scenes';
import { tableOfRecords } from '../tables/table';

const WINDOW = 622;
/** The highest reincarnation level. */
export const TURN_TOP = 12;
/** From this level on the player sees the window of reincarnation. */
const SEEN_FROM = 5;
/** The level that the player needs for his first reincarnation. */
const TURNS_FROM = 8;
const MASTER = 12_032;

const levels = Array.from({ length: TURN_TOP }, (_, i) => i + 1);
/** The level that the player needs for a reincarnation. */
const playerLevelOf = (turn: number): number => (turn === 1 ? TURNS_FROM : 5 + 10 * (turn - 1));

/** The deeds that the tasks for a reincarnation count. */
export const Kind = {
  attack: 1,
  level: 2,
  rank: 3,
  strengthen: 4,
  floors: 6,
  branded: 7,
  companion: 8,
  soul: 9,
  bosses: 11,
} as const;

/** A task that the player must complete before he can be reincarnated. */
export interface TurnTask {
  /** The id: 100 × the reincarnation level, plus the number of the task. */
  index: number;
  /** The reincarnation level for which the task is. */
  turn: number;
  /** A value of `Kind`. */
  kind: number;
  /** The number that the player needs. */
  need: number;
  /** For tasks about companions: the level that they need. */
  need2: number;
  text: string;
  /** The link to the window where the player can do the task. */
  link: string;
  /** The diamonds that the task gives. */
  award: number;
  /** Whether the window of reincarnation closes when the player follows the link. */
  closes: boolean;
}

const count = "<font color='{0}'>{1}/{2}</font>";
const SOULS = ['炎魂', '冰魂', '风魂'];

/** The tasks for a reincarnation level: four for the first one, later up to six. */
function tasksOf(turn: number): Omit<TurnTask, 'index' | 'turn' | 'award'>[] {
  const task = (kind: number, need: number, text: string, link: string, closes = false, need2 = 0) => ({
    kind,
    need,
    need2,
    text,
    link,
    closes,
  });
  const soul = SOULS[turn - 1];
  return [
    task(Kind.level, playerLevelOf(turn), `角色等级达到${count}`, ''),
    task(Kind.strengthen, turn === 1 ? 2 : (turn - 1) * 12, `装备强化总等级达到${count}`, 'operate,603'),
    ...(soul ? [task(Kind.soul, turn, `激活战魂${soul}`, `operate,347,2,${turn - 1}`)] : []),
    task(Kind.rank, turn * 2 - 1, `官职达到${count}`, 'operate,1,2'),
    ...(turn > 1 ? [task(Kind.bosses, (turn - 1) * 3, `击败领主${count}`, 'operate,320', true)] : []),
    ...(turn === 2 ? [task(Kind.floors, 6, `通关幻神秘境第6层${count}`, 'operate,610')] : []),
    ...(turn > 2
      ? [task(Kind.companion, 0, `幻神等级达到${count}`, 'operate,606', false, (turn - 1) * 3)]
      : []),
    ...(turn > 3 && turn % 2 === 0
      ? [task(Kind.branded, turn / 2, `穿戴${turn / 2}阶曜霜装备${count}`, 'operate,600')]
      : []),
    ...(turn > 3 && turn % 2 === 1
      ? [task(Kind.attack, turn * 90, "{0}达到<font color='{1}'>{2}/{3}</font>", 'operate,603')]
      : []),
  ];
}

/** The tasks for all reincarnation levels. */
export const turnTasks: readonly TurnTask[] = levels.flatMap((turn) =>
  tasksOf(turn).map((task, i) => ({ ...task, turn, index: turn * 100 + i + 1, award: 10 * turn })),
);

/** The gift for a reincarnation. */
export const turnGift = (turn: number): readonly Amount[] => [
  [GOLD, 3000 * turn],
  [INGOTS, 50 * turn],
  [COLD_IRON, 2 * turn],
  [FORTUNE_STONE, turn],
];

/** Features that open with the first two reincarnations. */
const OPENED = ['开启随身回收、龙魂', '开启随身仓库'];

/** The texts about what a reincarnation gives, for the three lines of the window. */
function newsOf(turn: number): string[] {
  const set = TIERS[tierOf(turn)];
  const opened = [OPENED[turn - 1], set && `可穿戴${set.name}装备`].filter(Boolean).join('，');
  return [`生命上限提高${turn * 200}点`, `攻击提高${turn * 15}点`, ...(opened ? [opened] : [])];
}
/** The value that a reincarnation level adds to an attribute. */
export const turnBonus = (turn: number, column: string): number => {
  if (column === 'hp') return turn * 200;
  return ['maxAttack', 'maxMagicAttack', 'maxTao'].includes(column) ? turn * 15 : 0;
};

// The dragon soul

/** The highest level of the dragon soul. */
export const DRAGON_TOP = 10;
const NAMES = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十'];
/** The soul value that the player needs to complete a level. */
export const dragonNeeds = (level: number): number => level * 40;
/** The energy for the first, the second and the third burst of a day. */
export const burstNeeds = (level: number): readonly number[] => [40, 60, 90].map((need) => need + level * 10);
export const BURSTS_A_DAY = 3;
/** The gift for a level of the dragon soul. */
export const dragonGift = (level: number): readonly Amount[] => [
  [GOLD, 1000 * level],
  [JADE, level + 1],
  [AMETHYST, Math.ceil(level / 2)],
];

/** Reincarnation and the dragon soul. */
export const turnTables: FeatureTables = {
  tables: {
    ReincarnationInfo: tableOfRecords(
      levels.map((turn) => {
        const lines = newsOf(turn).map((line) => line.replace('提高', '&+').replace('点', ''));
        const helmet = tierOf(turn) >= 0 ? [tierEntry(tierOf(turn), Slot.helmet)] : [];
        return {
          level: turn,
          day: 1,
          taskId: 0,
          playerLevel: playerLevelOf(turn),
          skillId: [],
          equipId: [...helmet, ...helmet, ...helmet],
          mapId: turn === 2 ? [101] : [],
          preview: turn <= 3 ? 1 : 0,
          newText: newsOf(turn),
          reward: turnGift(turn),
          text: [lines, lines, lines],
        };
      }),
    ),
    ReincarnationTask: tableOfRecords(
      turnTasks.map(({ index, turn, kind, need, need2, text, link, award, closes }) => ({
        index,
        level: turn,
        taskType: kind,
        taskNum: need,
        taskNum2: need2,
        taskNum3: 0,
        des: text,
        trans: link,
        tips: 0,
        award,
        close: closes ? 1 : 0,
      })),
    ),
    DragonSoul: tableOfRecords(
      Array.from({ length: DRAGON_TOP + 1 }, (_, level) => ({
        level,
        preview: level <= 4 ? 1 : 0,
        tab: level ? `${NAMES[level - 1]}阶龙魂` : '',
        soulUpgrade: dragonNeeds(level),
        soulBurst: burstNeeds(level),
        awardGift: level ? dragonGift(level) : [],
        modelId: 6001 + ((level + 1) % 2),
      })),
    ),
  },
  openings: [
    { ...opens(WINDOW, '转生', SEEN_FROM), openType: 104, needValue: [SEEN_FROM, 0, 1] },
    { ...opens(WINDOW, '龙魂', 1, 2), openType: 15, needValue: [1, 1, 0] },
  ],
  townspeople: [{ id: MASTER, scene: TOWN, x: 86, y: 118, name: '轮回使', look: 1782, window: WINDOW }],
  sideTasks: [
    {
      state: 1621,
      name: '一转重生',
      text: `完成<font color='#5fd35f'>轮回使</font>的考验，完成转生 <font color='#5fd35f'>{0}/{1}</font>`,
      goal: { kind: 'deed', deed: 'turn', count: 1, npc: MASTER, opens: `${WINDOW}_1` },
      exp: 8000,
      rewards: [[INGOTS, 100]],
      after: 201,
    },
  ],
  rows: { CommonParams: [[114, [AMBER], []]] },
  notices: {
    DragonSoul_tips1: '达到{0}阶龙魂即可领取',
    DragonSoul_tips2: '剩余大爆次数：{0}',
  },
};
