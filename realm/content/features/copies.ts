import type { FeatureTables } from '../tables/FeatureTables';
import {
  BONE_AXE,
  COLD_IRON,
  FIRE_STONE,
  GILDED_ARMOUR,
  IRON,
  JADE,
  LARGE_POTION,
  SMALL_POTION,
  SWAN_SWORD,
} from '../tables/itemIds';
import { spentIn, thing } from '../tables/itemRows';
import { GOLD, INGOTS } from '../tables/money';
import { opens } from '../tables/openingRows';
import type { Amount, Creature, Scene } from '../tables/rows';
import { TOWN } from '../tables/scenes';
import { table, tableOfRecords } from '../tables/table';
import { worthOf } from '../tables/values';
import { lootOf } from '../tables/wild';

const FOREST_MAP = 102;
const ARENA_MAP = 103;
const ARENA = { screenId: ARENA_MAP, repopX: 25, repopY: 42, flags: 1 };

// The trial: a dungeon for experience.

export const TRIAL = 400;
/** The item that gives a player another entry on the same day. */
export const TRIAL_TICKET = 1010301;
/** Players use up energy in the trial, one point in a second. This is the highest energy that they can have. */
export const MOST_ENERGY = 3600;
/** With more energy than this, the window recommends the trial. */
const MUCH_ENERGY = 600;
const TRIAL_WINDOW = 361;

/** The monsters and rewards of the trial, by the player's level. */
export const trials: readonly {
  id: number;
  level: readonly [from: number, to: number];
  monster: number;
  rewards: readonly Amount[];
}[] = [
  {
    id: 1,
    level: [1, 29],
    monster: 2101,
    rewards: [
      [GOLD, 50],
      [FIRE_STONE, 1],
      [SMALL_POTION, 1],
    ],
  },
  {
    id: 2,
    level: [30, 59],
    monster: 2102,
    rewards: [
      [GOLD, 120],
      [JADE, 1],
      [IRON, 1],
    ],
  },
  {
    id: 3,
    level: [60, 999],
    monster: 2103,
    rewards: [
      [GOLD, 260],
      [IRON, 2],
      [COLD_IRON, 1],
    ],
  },
];

// The war against the demons.

/** The map where the players of a team gather. */
export const GATHERING = 872;
/** The dungeon for a single player. */
export const ALONE = 871;
/** The dungeon for a team. */
export const TOGETHER = 877;
const AMBASSADOR = 490;

/** The demons, with the items that call them. */
export const demons = [
  { token: 13_998, monster: 2111, name: '血爪召唤令', icon: 951, quality: 3 },
  { token: 13_999, monster: 2112, name: '骨面召唤令', icon: 952, quality: 4 },
  { token: 14_001, monster: 2113, name: '焚天召唤令', icon: 953, quality: 5 },
] as const;

// The illusion.

/** The two maps of the illusion, with the items that open them. */
export const realms = [
  {
    scene: 901,
    key: 13_990,
    name: '幻境·镜湖林',
    level: 5,
    price: 800,
    monsters: [2121, 2122],
    text: ['镜湖之畔，妖物只映其影', '十分钟内可尽情狩猎', '击败幻境妖王，必有所得'],
  },
  {
    scene: 902,
    key: 13_991,
    name: '幻境·断戟台',
    level: 20,
    price: 2400,
    monsters: [2123, 2122],
    text: ['古战场的亡者夜夜操演', '十分钟内可尽情狩猎', '幻境妖王执断戟而立'],
  },
] as const;
/** How long players can stay there. */
export const REALM_SECONDS = 600;
const REALM_WINDOW = 625;
/** The window with the activities of the day. */
const ACTIVITIES = 56;

const scenes: readonly Scene[] = [
  { entry: TRIAL, areaName: '试炼台', ...ARENA },
  { entry: GATHERING, areaName: '屠魔集结地', ...ARENA, pkMode: [0] },
  { entry: ALONE, areaName: '魔界裂隙', ...ARENA },
  { entry: TOGETHER, areaName: '魔界裂隙', ...ARENA, pkMode: [0] },
  { entry: 901, screenId: FOREST_MAP, areaName: realms[0].name, repopX: 54, repopY: 74, flags: 1 },
  { entry: 902, areaName: realms[1].name, ...ARENA },
];

const creature = (entry: number, name: string, look: number, level: number, hp: number, attack: number) => ({
  entry,
  name,
  look,
  level,
  hp,
  attack,
  drops: [] as number[],
  isWild: true,
});

const creatures: readonly Creature[] = [
  creature(2101, '试炼灰狼', 2002, 18, 90, 3),
  creature(2102, '试炼骸兵', 2003, 45, 420, 10),
  creature(2103, '试炼巨魔', 2004, 80, 1600, 32),
  {
    ...creature(2111, '血爪魔将', 2004, 26, 2600, 18),
    drops: [GOLD, GOLD, FIRE_STONE, JADE],
    lord: { type: 1, bars: 2 },
  },
  {
    ...creature(2112, '骨面魔将', 2003, 38, 5200, 26),
    drops: [GOLD, INGOTS, IRON, BONE_AXE, demons[0].token],
    lord: { type: 2, bars: 4 },
  },
  {
    ...creature(2113, '焚天魔影', 2007, 52, 9800, 40),
    drops: [INGOTS, INGOTS, COLD_IRON, SWAN_SWORD, GILDED_ARMOUR, 1_010_113, demons[1].token],
    lord: { type: 2, bars: 6 },
  },
  { ...creature(2121, '镜影蛇', 2005, 20, 160, 6), drops: [GOLD, FIRE_STONE] },
  {
    ...creature(2122, '幻境妖王', 2008, 34, 4200, 24),
    drops: [INGOTS, INGOTS, JADE, IRON, GILDED_ARMOUR],
    lord: { type: 1, bars: 3 },
  },
  { ...creature(2123, '断戟亡卒', 2003, 36, 380, 14), drops: [GOLD, IRON] },
];

/** Things that players do every day for activity points. */
export const liveness: readonly {
  id: number;
  name: string;
  points: number;
  times: number;
  reward: Amount;
  jump: string;
  text: string;
  /** The window whose icon is shown. */
  icon: number;
  /** The hours at which it counts, as numbers of the form hhmmss. Any time if they are missing. */
  open?: readonly (readonly [start: number, end: number])[];
}[] = [
  {
    id: 1,
    name: '经验副本',
    points: 20,
    times: 2,
    reward: [GOLD, 500],
    jump: `operate,${TRIAL_WINDOW}`,
    text: '在试炼台上磨练身手',
    icon: 603,
  },
  {
    id: 2,
    name: '讨伐领主',
    points: 10,
    times: 3,
    reward: [INGOTS, 10],
    jump: 'operate,320',
    text: '击败任意一位领主',
    icon: 320,
  },
  {
    id: 3,
    name: '除魔卫道',
    points: 1,
    times: 30,
    reward: [GOLD, 100],
    jump: 'operate,320',
    text: '击败野外的怪物',
    icon: 3,
  },
  {
    id: 4,
    name: '屠魔之战',
    points: 15,
    times: 2,
    reward: [FIRE_STONE, 1],
    jump: `operate,${AMBASSADOR}`,
    text: '用召唤令唤出魔将并击败它',
    icon: 610,
  },
  {
    id: 5,
    name: '每日活动',
    points: 10,
    times: 3,
    reward: [GOLD, 800],
    jump: `operate,${ACTIVITIES}`,
    text: '参加日历中的任意一场活动',
    icon: 605,
  },
  {
    id: 6,
    name: '幻境探险',
    points: 10,
    times: 1,
    reward: [FIRE_STONE, 2],
    jump: `operate,${REALM_WINDOW},0,,${realms[0].key}`,
    text: '使用镜湖林符或断戟台符进入幻境',
    icon: 606,
  },
  {
    id: 7,
    name: '装备融合',
    points: 5,
    times: 2,
    reward: [IRON, 1],
    jump: 'operate,9,4',
    text: '在神炉中成功融合一件装备',
    icon: 9,
  },
  {
    id: 8,
    name: '双时激战',
    points: 5,
    times: 4,
    reward: [INGOTS, 15],
    jump: 'operate,320',
    text: '在午间与晚间击败领主，可额外获得活跃度',
    icon: 348,
    open: [
      [120_000, 140_000],
      [190_000, 220_000],
    ],
  },
  {
    id: 9,
    name: '公会首领',
    points: 20,
    times: 1,
    reward: [GOLD, 1500],
    jump: 'operate,25',
    text: '与公会成员一起讨伐镇山巨灵',
    icon: 6,
  },
];

/** The boxes that players open with their activity points. */
export const livelyBoxes: readonly (readonly [id: number, points: number, award: readonly Amount[]])[] = [
  [1, 20, [[GOLD, 2000]]],
  [2, 40, [[FIRE_STONE, 2]]],
  [3, 60, [[LARGE_POTION, 5]]],
  [4, 80, [[IRON, 3]]],
  [5, 100, [[INGOTS, 60]]],
];

const lines = (all: readonly string[]) =>
  all.map((line) => `<font color='#d9c7a0'>${line}</font>`).join('<br>');

/** Dungeons that are always open, and the rewards for activity points. */
export const copyTables: FeatureTables = {
  tables: {
    ExpFuBen: tableOfRecords(trials.map(({ id, level, rewards }) => ({ id, level, showIcon: rewards }))),
    HitVcoin: tableOfRecords(
      realms.map(({ scene, key, text, monsters: [herd, lord] }, i) => ({
        id: i + 1,
        mapId: scene,
        itemId: key,
        text: lines(text),
        preview: lootOf(...[lord, herd].flatMap((id) => creatures.filter(({ entry }) => entry === id))),
      })),
    ),
    ActivityExp: table('id value award', livelyBoxes),
    ActivityHY: tableOfRecords(
      liveness.map(({ id, name, points, times, reward, jump, text, open = [] }) => ({
        id,
        name,
        level: '1级',
        eachActivity: points,
        time: times,
        timeLimit: 1,
        settlement: 0,
        open,
        describe: text,
        reward: [reward],
        jump,
        openDay: 1,
        openWeek: [0, 1, 2, 3, 4, 5, 6],
        sort: id,
      })),
    ),
  },
  items: [
    thing(TRIAL_TICKET, '试炼令', 950, 4, '使用后今日可多进入一次经验副本，并恢复十分钟精力', {
      subtype: 1010,
    }),
    ...demons.map(({ token, name, icon, quality }) =>
      thing(token, name, icon, quality, '交给魔界守卫，可唤出一位魔将', spentIn(AMBASSADOR)),
    ),
    ...realms.map(({ key, name, level }, i) =>
      thing(key, `${name.slice(3)}符`, 954 + i, 4 + i, `使用后可前往${name}，停留十分钟`, {
        requiredlevel: level,
        useParams: [901 + i],
        operateLink: `operate,${REALM_WINDOW},0,,${key}`,
      }),
    ),
  ],
  forGold: [
    [TRIAL_TICKET, 1000],
    ...demons.map(({ token }) => [token, worthOf([[token, 1]])] as const),
    ...realms.map(({ key, price }) => [key, price] as const),
  ],
  openings: [
    opens(TRIAL_WINDOW, '经验副本', 5),
    opens(AMBASSADOR, '屠魔之战', 10),
    opens(491, '魔界守卫', 10),
  ],
  scenes,
  creatures,
  townspeople: [
    { id: 1351, scene: TOWN, x: 94, y: 109, name: '试炼使', look: 1780, window: TRIAL_WINDOW },
    { id: 12_075, scene: TOWN, x: 80, y: 106, name: '屠魔使', look: 1782, window: AMBASSADOR },
    { id: 87_103, scene: GATHERING, x: 25, y: 32, name: '裂隙引路人', look: 1779 },
    { id: 87_101, scene: ALONE, x: 21, y: 43, name: '魔界守卫', look: 1782, window: 491 },
    { id: 87_102, scene: TOGETHER, x: 21, y: 43, name: '魔界守卫', look: 1782, window: 491 },
  ],
  rows: {
    assembly: [[6, '试炼与屠魔', [TRIAL, GATHERING, ALONE, TOGETHER]]],
    CommonParams: [[119, [MUCH_ENERGY, MOST_ENERGY], []]],
    TeamCfg: [[2, 1, '屠魔之战', 6, 100 + AMBASSADOR, GATHERING, 1]],
  },
};
