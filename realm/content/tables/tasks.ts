import { rowsOf } from './features';
import {
  CHOICE_BOX,
  COLD_IRON,
  FIRE_STONE,
  FORTUNE_STONE,
  HERB,
  IRON,
  IRON_HELMET,
  JADE,
  LARGE_POTION,
  LEATHER_BOOTS,
  LUCKY_STONE,
  RANDOM_SCROLL,
  RUBY_RING,
  SKILL_PAGE,
  SMALL_POTION,
  TONIC,
  WOLF_SKIN,
} from './itemIds';
import { GOLD, INGOTS } from './money';
import type { Amount, Place, Task } from './rows';
import { FOREST, TOWN } from './scenes';
import { type Cell, table, tableWithDefaults } from './table';

/** The `attribute` of tasks that show their bosses in a list. */
const BOUNTY = 94;

// Types of tasks. `JOB` are the trials for a second job.
export const MAIN = 1;
export const SIDE = 16;
export const JOB = 17;

// NPCs.
const ELDER = 12001;
const SMITH = 12012;
const GUARD = 12005;
const HERBALIST = 12006;
/** The NPC who opens the window of reincarnation. */
const REINCARNATOR = 12032;

/** The gift from the town for the player who has helped it. */
export const THANKS: readonly Amount[] = [
  [JADE, 2],
  [IRON, 5],
  [TONIC, 10],
];
/** The price of a healing, in gold. */
export const HEALING_PRICE = 200;

// Monsters and bosses.
const DEER = 2001;
const WOLF = 2002;
const SKELETON = 2003;
const SNAKE = 2005;
const BOAR = 2006;
const WOLF_KING = 2008;
const SNAKE_KING = 2012;
const BOAR_KING = 2013;
const BONE_LORD = 2014;
const SOUL_EATER = 2015;
const FIRE_LORD = 2007;
const BEASTS = [DEER, WOLF, BOAR];
const green = (text: string) => `<font color='#5fd35f'>${text}</font>`;
const gold = (text: string) => `<font color='#f0c674'>${text}</font>`;

/** The kind of a condition that asks for a reincarnation level. */
const TURN = 2;
/** The row of `channel` with ways to get stronger, for tasks whose conditions the player doesn't meet. */
const STRONGER = 1;

const outskirts: Place = [TOWN, 64, 90];
const glade: Place = [FOREST, 54, 70];
const graves: Place = [FOREST, 62, 38];

/**
 * The main tasks, in their order. The client treats two states specially: in 210 it shows the player the way home from
 * a fight, and 201 begins in the town.
 */
export const mainTasks: readonly Task[] = [
  {
    state: 1,
    name: '初入雾岭',
    text: `与${green('老村长')}交谈`,
    goal: { kind: 'talk', npc: ELDER },
    talk: `翻山过来的外乡人？好胆量。<br>三天前起，谷里的雾再没散过，进林子的人，一个也没回来。<br>你若愿意帮忙，先去找${gold('铁匠老赵')}备些行头。`,
    exp: 100,
    rewards: [[GOLD, 500]],
  },
  {
    state: 2,
    name: '铁匠的见面礼',
    text: `拜访${green('铁匠老赵')}`,
    goal: { kind: 'talk', npc: SMITH },
    talk: `这双鞋，走不出十里地就得散架。<br>拿着，皮靴是给我儿子打的……他进了林子，还没回来。<br>城外的野兽像中了邪，去教训几只。`,
    exp: 320,
    rewards: [
      [LEATHER_BOOTS, 1],
      [SMALL_POTION, 10],
    ],
  },
  {
    state: 3,
    name: '城外兽患',
    text: `击退城外野兽 ${green('{0}/{1}')}`,
    goal: { kind: 'kill', entries: BEASTS, count: 5, at: outskirts },
    exp: 700,
    rewards: [[GOLD, 800]],
    claims: true,
    runs: true,
  },
  {
    state: 10,
    name: '磨砺锋芒',
    text: `等级达到 ${green('{0}/{1}')}`,
    goal: { kind: 'level', count: 5, at: outskirts },
    exp: 300,
    rewards: [[SKILL_PAGE, 10]],
    runs: true,
  },
  {
    state: 4,
    name: '守卫的忧虑',
    text: `向${green('城门守卫')}通报`,
    goal: { kind: 'talk', npc: GUARD },
    talk: `身手不错。可它们不是饿了才下山，是被什么赶出来的。昨夜林子里有人吹骨笛。<br>头盔拿去。林口有个${gold('采药人')}，她见过那东西。`,
    exp: 1400,
    rewards: [
      [IRON_HELMET, 1],
      [GOLD, 500],
    ],
    runs: true,
  },
  {
    state: 5,
    name: '走进迷雾',
    text: `前往迷雾林，寻找${green('采药人')}`,
    goal: { kind: 'talk', npc: HERBALIST },
    talk: `嘘……雾会把声音带过去。<br>我看见死人从土里站起来，跟着笛声往北走。要散雾，得烧一炉${gold('灵草香')}。<br>草长在蛇窝边上，先把蛇赶开。`,
    exp: 2000,
    rewards: [
      [TONIC, 10],
      [RANDOM_SCROLL, 5],
    ],
    runs: true,
  },
  {
    state: 6,
    name: '蛇窝',
    text: `清剿林间的蛇与狼 ${green('{0}/{1}')}`,
    goal: { kind: 'kill', entries: [SNAKE, WOLF], count: 5, at: glade },
    exp: 2600,
    rewards: [[GOLD, 1200]],
    runs: true,
  },
  {
    state: 7,
    name: '采集灵草',
    text: `从蛇狼口中夺回灵草 ${green('{0}/{1}')}`,
    goal: { kind: 'collect', item: HERB, entries: [SNAKE, WOLF], count: 4, at: glade },
    exp: 1600,
    runs: true,
  },
  {
    state: 8,
    name: '灵草香',
    text: `把灵草交给${green('采药人')}`,
    goal: { kind: 'talk', npc: HERBALIST, brings: [HERB, 4] },
    talk: `叶脉还是青的，来得及。<br>香一燃，雾就退了。你看，北边那片坟地，笛声就是从那儿来的。<br>去告诉${gold('老村长')}，他欠这林子一个交代。`,
    exp: 3200,
    rewards: [
      [FIRE_STONE, 2],
      [TONIC, 5],
    ],
    runs: true,
  },
  {
    state: 201,
    name: '回城复命',
    text: `回城，把见闻告诉${green('老村长')}`,
    goal: { kind: 'talk', npc: ELDER },
    talk: `三十年前，我们把一位将军和他的亲兵埋在林北，却没立碑。他们等的不是仇人，是有人去送一程。<br>这枚戒指本是将军的，带上它，让他们安息。`,
    exp: 4200,
    rewards: [
      [RUBY_RING, 1],
      [26_001, 1],
      [INGOTS, 50],
    ],
    thanked: true,
    runs: true,
  },
  {
    state: 210,
    name: '送别亡兵',
    text: `在林北送别骷髅战士 ${green('{0}/{1}')}`,
    goal: { kind: 'kill', entries: [SKELETON], count: 4, at: graves },
    exp: 6000,
    rewards: [[GOLD, 3000]],
    runs: true,
  },
  {
    state: 12,
    name: '雾散之时',
    text: `与${green('老村长')}话别`,
    goal: { kind: 'talk', npc: ELDER },
    talk: `你听，骨笛停了。<br>今早的风里，有三十年没闻过的松香。城里人凑了一箱东西，你挑一件。<br>往后路宽，累了就回来，灯给你留着。`,
    exp: 8000,
    rewards: [
      [CHOICE_BOX, 1],
      [INGOTS, 100],
    ],
    runs: true,
  },
  {
    state: 13,
    name: '趁热打铁',
    text: `强化一次身上的装备 ${green('{0}/{1}')}`,
    goal: { kind: 'deed', deed: 'strengthen', count: 1, opens: '603_0' },
    exp: 20_000,
    rewards: [
      [LUCKY_STONE, 10],
      [GOLD, 2000],
    ],
  },
  {
    state: 14,
    name: '温故知新',
    text: `学习或提升一个技能 ${green('{0}/{1}')}`,
    goal: { kind: 'deed', deed: 'learn', count: 1, opens: '3_0' },
    exp: 24_000,
    rewards: [[SKILL_PAGE, 10]],
  },
  {
    state: 15,
    name: '蛇患未绝',
    text: `再清一次林间的蛇与狼 ${green('{0}/{1}')}`,
    goal: { kind: 'kill', entries: [SNAKE, WOLF], count: 8, at: glade },
    exp: 40_000,
    rewards: [[GOLD, 3000]],
    runs: true,
  },
  {
    state: 16,
    name: '老赵的心事',
    text: `给${green('铁匠老赵')}带个话`,
    goal: { kind: 'talk', npc: SMITH },
    talk: `林子里可有一个穿皮靴的后生？……没有，也好。没有，就是还在走。<br>我给坟地里那些人打了几块牌子，还差几个没安稳。<br>你替我送他们一程。`,
    exp: 50_000,
    rewards: [[LUCKY_STONE, 10]],
    runs: true,
  },
  {
    state: 17,
    name: '坟前新土',
    text: `让未安息的骷髅战士归土 ${green('{0}/{1}')}`,
    goal: { kind: 'kill', entries: [SKELETON], count: 8, at: graves },
    exp: 65_000,
    rewards: [[GOLD, 4000]],
    runs: true,
  },
  {
    state: 18,
    name: '守夜人',
    text: `向${green('城门守卫')}报个平安`,
    goal: { kind: 'talk', npc: GUARD },
    talk: `牌子都立上了？老赵该睡得着了。<br>昨夜有个年轻人敲城门，脚上的皮靴磨穿了底。他说，是跟着一盏灯走回来的。<br>只是林子一静，野兽又往城边凑，劳你再跑一趟。`,
    exp: 65_000,
    rewards: [[INGOTS, 50]],
    runs: true,
  },
  {
    state: 19,
    name: '兽群南下',
    text: `把野兽赶离城边 ${green('{0}/{1}')}`,
    goal: { kind: 'kill', entries: BEASTS, count: 10, at: outskirts },
    exp: 90_000,
    rewards: [[GOLD, 5000]],
    runs: true,
  },
  {
    state: 20,
    name: '药香满山',
    text: `去看看${green('采药人')}`,
    goal: { kind: 'talk', npc: HERBALIST },
    talk: `闻见了么？灵草开花了，三十年来头一回。<br>你的功夫也长进了不少。再练一阵，这林子便没有你去不得的地方。`,
    exp: 116_000,
    rewards: [[LARGE_POTION, 10]],
    runs: true,
  },
  {
    state: 21,
    name: '独当一面',
    text: `等级达到 ${green('{0}/{1}')}`,
    goal: { kind: 'level', count: 30, at: glade },
    exp: 30_000,
    rewards: [[INGOTS, 200]],
    runs: true,
  },
  {
    state: 22,
    name: '灯下长谈',
    text: `听${green('老村长')}说说旧事`,
    goal: { kind: 'talk', npc: ELDER },
    talk: `坐，喝口热茶。骨笛停了，吹笛的人却没找着。<br>猎户说，西边的${gold('蛇王')}和${gold('猪王')}脖子上，都系着一截断笛。<br>畜生不会打结。你去看看，是谁系的。`,
    exp: 40_000,
    rewards: [[LARGE_POTION, 20]],
    runs: true,
  },
  {
    state: 23,
    name: '断笛',
    text: `击败${green('碧鳞蛇王')}与${green('獠牙猪王')} ${green('{0}/{1}')}`,
    goal: { kind: 'kill', entries: [SNAKE_KING, BOAR_KING], count: 2, at: [FOREST, 14, 85], each: true },
    exp: 70_000,
    rewards: [
      [GOLD, 6000],
      [LUCKY_STONE, 20],
    ],
    runs: true,
  },
  {
    state: 24,
    name: '笛上的字',
    text: `请${green('采药人')}辨认断笛`,
    goal: { kind: 'talk', npc: HERBALIST },
    talk: `这是送葬的笛子，我爹也有一支。两截拼起来，刻着一个“守”字。<br>将军的亲兵里，有个吹笛的孩子，没葬在坟里。<br>你要往深处去，先把兵刃打硬些。`,
    exp: 60_000,
    rewards: [
      [LARGE_POTION, 20],
      [LUCKY_STONE, 20],
    ],
    runs: true,
  },
  {
    state: 25,
    name: '千锤百炼',
    text: `强化身上的装备 ${green('{0}/{1}')}`,
    goal: { kind: 'deed', deed: 'strengthen', count: 5, opens: '603_0' },
    exp: 60_000,
    rewards: [[IRON, 10]],
    runs: 'once',
  },
  {
    state: 26,
    name: '守墓的人',
    text: `送林北的骷髅战士归土 ${green('{0}/{1}')}`,
    goal: { kind: 'kill', entries: [SKELETON], count: 15, at: graves },
    exp: 80_000,
    rewards: [[GOLD, 8000]],
    runs: true,
  },
  {
    state: 27,
    name: '荒冢骸王',
    text: `击败${green('白骨统领')} ${green('{0}/{1}')}`,
    goal: { kind: 'kill', entries: [BONE_LORD], count: 1, at: [FOREST, 62, 15] },
    exp: 100_000,
    rewards: [[INGOTS, 100]],
    runs: true,
  },
  {
    state: 31,
    name: '噬魂之影',
    text: `击败${green('噬魂巨魔')} ${green('{0}/{1}')}`,
    goal: { kind: 'kill', entries: [SOUL_EATER], count: 1, at: [FOREST, 45, 14] },
    exp: 100_000,
    rewards: [
      [INGOTS, 100],
      [COLD_IRON, 5],
    ],
    runs: true,
  },
  {
    state: 28,
    name: '笛声归处',
    text: `把断笛交给${green('城门守卫')}`,
    goal: { kind: 'talk', npc: GUARD },
    talk: `……我认得它。那年我十二岁，将军让我先跑，回城报信。<br>我跑回来了，笛子丢在林子里。三十年，它一直在替我守着。<br>多谢。今晚我吹给他们听。`,
    exp: 90_000,
    rewards: [[INGOTS, 100]],
    runs: true,
  },
  {
    state: 29,
    name: '更上一层',
    text: `等级达到 ${green('{0}/{1}')}`,
    goal: { kind: 'level', count: 40, at: graves },
    exp: 90_000,
    rewards: [
      [INGOTS, 300],
      [FIRE_STONE, 10],
    ],
    runs: true,
  },
  {
    state: 30,
    name: '焚天之火',
    text: `击败${green('焚天魔君')} ${green('{0}/{1}')}`,
    goal: { kind: 'kill', entries: [FIRE_LORD], count: 1, at: [FOREST, 30, 38] },
    exp: 200_000,
    rewards: [
      [INGOTS, 500],
      [FORTUNE_STONE, 10],
    ],
    runs: true,
  },
  {
    state: 32,
    name: '更高的山',
    text: `完成一次转生 ${green('{0}/{1}')}`,
    // The NPC also brings the player away from the place where 焚天魔君 comes back.
    goal: { kind: 'deed', deed: 'turn', count: 1, npc: REINCARNATOR, opens: '622_0' },
    condition: [[TURN, 1]],
    exp: 300_000,
    rewards: [[INGOTS, 500]],
    runs: 'once',
  },
  {
    state: 33,
    name: '山那边的人',
    text: `与${green('老村长')}交谈`,
    goal: { kind: 'talk', npc: ELDER },
    talk: `山那边来了信，说${gold('玄骨冢')}的土又松了。<br>去的人不少，那妖帅只认一个对手。你去会会它，别让旁人抢了先。`,
    exp: 100_000,
    rewards: [[FORTUNE_STONE, 10]],
    runs: true,
  },
  {
    state: 34,
    name: '玄骨妖帅',
    text: `夺得${green('世界领主')}的归属 ${green('{0}/{1}')}`,
    goal: { kind: 'deed', deed: 'ownBoss', count: 1, opens: '320_3' },
    exp: 300_000,
    rewards: [[INGOTS, 500]],
    runs: 'once',
  },
  {
    // When the player can hand in the task with this state, the client shows him where to claim the reward.
    state: 240,
    name: '赏金猎人',
    text: `领取一份领主悬赏 ${green('{0}/{1}')}`,
    goal: { kind: 'deed', deed: 'bounty', count: 1, opens: '614_0' },
    exp: 300_000,
    rewards: [[INGOTS, 500]],
    claims: true,
    runs: 'once',
  },
];

export const sideTasks: readonly Task[] = [
  {
    state: 1601,
    name: '过冬的皮货',
    text: `为${green('仓库管理员')}收集狼皮 ${green('{0}/{1}')}`,
    goal: { kind: 'collect', item: WOLF_SKIN, entries: [WOLF], count: 3, at: outskirts },
    exp: 600,
    rewards: [[GOLD, 1500]],
    after: 3,
  },
  {
    state: 1602,
    name: '头狼',
    text: `击败城西的${green('狼王')} ${green('{0}/{1}')}`,
    goal: { kind: 'kill', entries: [WOLF_KING], count: 1, at: [TOWN, 41, 67] },
    exp: 9000,
    rewards: [
      [INGOTS, 80],
      [FIRE_STONE, 5],
    ],
    after: 8,
  },
  ...rowsOf('sideTasks'),
];

/** The trials for a second job, in their order. */
export const jobTasks: readonly Task[] = rowsOf('jobTasks');

/** The number that a task asks for; 0 for a talk. */
export const goalCount = ({ goal }: Task): number => (goal.kind === 'talk' ? 0 : goal.count);

/** The link that the client follows when the player clicks the task. */
function linkOf({ goal }: Task): string {
  if (goal.kind === 'deed' && !goal.npc) return `operate,${goal.opens.replace('_', ',')}`;
  if (goal.kind === 'talk' || goal.kind === 'deed') return `task_track_link_npc,0,0,0,${goal.npc}`;
  // If the task asks for several kinds of monsters, the link names none, and the player attacks any that he finds there.
  const wanted = 'entries' in goal && goal.entries.length === 1 ? goal.entries : [];
  return `task_track_link_monster,${[...goal.at, ...wanted].join()}`;
}

/** The row of `PlayerPanelTrans` that brings players to a map, by the map. */
const GATES: Record<number, number> = { [TOWN]: 1, [FOREST]: 2 };
/** The scene of the task's target. */
const sceneOf = ({ goal }: Task) => {
  if ('at' in goal) return goal.at[0];
  return goal.npc === HERBALIST ? FOREST : TOWN;
};

const rewardsOf = ({ rewards = [] }: Task) => rewards.map(([id, count]) => [0, id, count, 1, 0]);

/** The titles of tasks, by the type of the task. */
const TITLES: Record<number, (name: string) => string> = {
  [MAIN]: (name) => `[主线]${name}`,
  [SIDE]: (name) => `<font color='#8cc8ff'>[支线]${name}</font>`,
  [JOB]: (name) => `<font color='#e0a8ff'>[融合]${name}</font>`,
};

/** The row of a task. `i` is its position among the tasks of its type. */
const describe = (task: Task, i: number, type: number): Record<string, Cell> => ({
  taskId: type * 1000 + i + 1,
  taskType: type,
  taskState: task.state,
  taskTitle: TITLES[type](task.name),
  taskDescribe: task.text,
  taskNum: goalCount(task),
  clientType: type === MAIN ? 0 : 1,
  links: linkOf(task),
  jump: `transfer,${GATES[sceneOf(task)]}`,
  taskAction: task.runs ? `3000|${linkOf(task)}` : '',
  Automatictask: task.runs === true ? 1 : 0,
  attribute: task.bounty ? BOUNTY : 0,
  subAttribute2: task.bounty ?? 0,
  tagNpcId: ('npc' in task.goal && task.goal.npc) || 0,
  condition: task.condition ?? [],
  strongerchannel: task.condition ? STRONGER : 0,
  openWin: task.goal.kind === 'deed' ? task.goal.opens : '',
  npcTalk: task.talk ?? '',
  exp: task.exp,
  award1: rewardsOf(task),
  award2: rewardsOf(task),
  award3: rewardsOf(task),
  comType: 1,
});

export const taskTables = {
  TaskDescribe: tableWithDefaults(
    {
      taskId: 0,
      taskType: MAIN,
      taskState: 0,
      taskTitle: '',
      taskDescribe: '',
      taskNum: 0,
      clientType: 0,
      attribute: 0,
      subAttribute2: 0,
      condition: [],
      Automatictask: 0,
      taskAction: '',
      jump: '',
      links: '',
      timerFun: [],
      arrow: [],
      tagNpcId: 0,
      openWin: '',
      nextTaskList: [],
      strongerchannel: 0,
      npcTalk: '',
      exp: 0,
      award1: [],
      award2: [],
      award3: [],
      comType: 0,
    },
    [
      ...mainTasks.map((task, i) => describe(task, i, MAIN)),
      ...sideTasks.map((task, i) => describe(task, i, SIDE)),
      ...jobTasks.map((task, i) => describe(task, i, JOB)),
    ],
  ),
  channel: table('id way des icon', [
    [
      STRONGER,
      [
        [622, 0],
        [603, 0],
        [355, 1],
      ],
      '转生|强化装备|破除护盾',
      [['turn'], ['strengthen'], ['furnace']],
    ],
  ]),
  // Two pictures that help new players: one beside the task panel during the first main task, one about fights.
  GuideCfg: table(
    'onlyId key id isCache limit map taskId type posX posY isCountDown time closeType operateLink',
    [
      [8, 'task_hint', 8, 0, '', '', MAIN * 1000 + 1, 1, 250, 16, 1, 30_000, '', ''],
      [5, 'fight_hint', 5, 1, '', '', 0, 5, 470, 420, 1, 10_000, '', ''],
    ],
  ),
  // Guides: arrows that lead the player step by step. The first one starts with the second main task.
  Guide: table('id type taskState setp', [
    [1, 2, 2, [1]],
    [9, 0, 0, [3]],
    // To a reward that the player can claim.
    [30, 0, 0, [2]],
    // For the world boss of a main task: the owner of the boss, and the other players who fight there.
    [15, 0, 0, [5]],
    [16, 0, 0, [6]],
    // For the first talisman: into a summon slot, and later to the item that it has become.
    [24, 0, 0, [7, 8]],
    [25, 0, 0, [9]],
    // To the reward of the task about bounties.
    [35, 0, 0, [11, 2]],
  ]),
  GuideSetp: table('id winid fun showTime force closeid offset direction tit itemAlert', [
    [1, 0, 'getTastList', 600, 1, 0, [], 2, '点击继续任务', 0],
    [2, 0, 'getTastList', 300, 0, 0, [], 2, '领取奖励', 1],
    [3, 0, 'getHuichengBtn', 300, 0, 0, [], 0, '使用回城卷轴', 1],
    [5, 0, 'getTastAttList', 300, 0, 0, [], 2, '领主归他', 1],
    [6, 0, 'getTastAtt3', 300, 0, 0, [], 2, '选择对手', 1],
    [7, 0, 'getbagIcon', 300, 0, 0, [], 6, '打开背包', 0],
    [8, 2, 'huanshenItem', 300, 0, 0, [], 4, '放入唤神位', 0],
    [9, 2, 'huanshenBtn', 300, 0, 0, [], 4, '领取珍宝', 0],
    [11, 614, 'frame', 300, 0, 0, [], 6, '关闭后领取奖励', 1],
  ]),
};
