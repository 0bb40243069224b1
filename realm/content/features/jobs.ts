import type { FeatureTables } from '../tables/FeatureTables';
import { COLD_IRON, SKILL_PAGE } from '../tables/itemIds';
import { thing } from '../tables/itemRows';
import { GOLD } from '../tables/money';
import { opens } from '../tables/openingRows';
import { awakenedSkillOf, pairOf, pairSkillOf } from '../tables/pairSkills';
import type { Amount, Place } from '../tables/rows';
import { FOREST, TOWN } from '../tables/scenes';
import { skills } from '../tables/skills';
import { table, tableOfRecords } from '../tables/table';

const JOBS = [1, 2, 3];
/** The item with which a player changes his job. */
export const JOB_CARD = 10_089;

// Changing the job

const LEVELS = [1, 2, 3];
/** The ids of all skills that belong to one job. */
export const jobSkills = skills.filter(({ job }) => job >= 10 && job % 10 === 0).map(({ id }) => id);
/** The skill pages that a player gets back for a skill of this level when he changes his job. */
const pagesOf = (level: number): number => level * 2;

/** The ids of all skills whose levels cost skill pages. An awakened form costs nothing. */
const paidSkills = skills.filter(({ job, awakens }) => job >= 10 && !awakens).map(({ id }) => id);

/** The skill pages that a player gets back for a learned skill; 0 if it is still at its first level. */
export function pagesFor(skill: number): number {
  const first = paidSkills.find((one) => skill > one && skill < one + LEVELS.length);
  return first ? pagesOf(skill - first + 1) : 0;
}

// A second job

/** The reincarnation level that a player needs for a second job. */
export const MERGE_TURN = 2;
const WINDOW = 629;
/** The NPC who leads players into the mirror. */
export const GUIDE = 12_041;
/** The choice in his talk that does this. */
export const ENTER = 7;
/** The dungeon in the mirror. */
export const MIRRORS = 499;
/** The monster that players fight there. */
export const IMAGE = 2491;
const DUMMY = 2492;
/** How many of these monsters a player must kill. */
const IMAGES = 3;
const SKELETON = 2003;
/** The bosses of the forest. */
const LORDS = [2007, 2010, 2011, 2012, 2013, 2014, 2015, 2021, 2022, 2023, 2024];
/** A place near the weakest of them. */
const LAIR: Place = [FOREST, 32, 86];
const green = (text: string) => `<font color='#5fd35f'>${text}</font>`;

/** The rewards for a second job, whatever it is. */
const MERGE_REWARDS: readonly Amount[] = [
  [GOLD, 20_000],
  [COLD_IRON, 10],
];
/** All rewards for this second job. */
export const mergeAward = (second: number): readonly Amount[] => [
  ...MERGE_REWARDS,
  [SKILL_PAGE, 20 + second],
];
/** The three trials before a player gets a second job. */
const TRIALS = [
  { state: 1101, name: '白骨试炼', pic: 'trial_1' },
  { state: 1120, name: '王者试炼', pic: 'trial_2' },
  { state: 1150, name: '镜中试炼', pic: 'trial_3' },
];

/** Changing the job, and getting a second one. */
export const jobTables: FeatureTables = {
  tables: {
    TransferBaseSkill: tableOfRecords(JOBS.map((job) => ({ id: 100 * job + 1 }))),
    TransferSkill: tableOfRecords(
      paidSkills.flatMap((first) =>
        LEVELS.slice(1).map((level) => {
          const id = first + level - 1;
          return { id: 100 * id + level, item: [[SKILL_PAGE, pagesOf(level), 0]] };
        }),
      ),
    ),
    MergeTask: tableOfRecords(
      TRIALS.map(({ state, name, pic }, i) => ({
        index: i + 1,
        id: i + 1,
        pic,
        taskName: name,
        taskType: [17, state],
      })),
    ),
    ProfessionalMerge: tableOfRecords(
      JOBS.flatMap((job) =>
        JOBS.filter((second) => second !== job).map((second) => ({
          id: pairOf(job, second),
          mergePreview: [pairSkillOf(pairOf(job, second))],
          awakeningPreview: [awakenedSkillOf(pairOf(job, second))],
          mergeAward: mergeAward(second).map(([item, count]) => [item, count, 0]),
          mergeSkill: pairSkillOf(pairOf(job, second)),
        })),
      ),
    ),
    MergeDummy: table('id mapId monsterId type', [[1, MIRRORS, DUMMY, 1]]),
  },
  items: [
    thing(JOB_CARD, '转职卡', 122, 6, '使用后可以更换职业', {
      pageLanguage: 10,
      useParams: [0],
    }),
  ],
  forIngots: [[JOB_CARD, 100]],
  openings: [{ ...opens(WINDOW, '职业融合', 1), openType: 15, needValue: [MERGE_TURN, 1, 0] }],
  scenes: [{ entry: MIRRORS, screenId: 103, areaName: '镜中幻境', repopX: 25, repopY: 42, flags: 1 }],
  creatures: [
    { entry: IMAGE, name: '镜中之影', look: 2007, level: 45, hp: 3000, attack: 30, drops: [] },
    // A figure that only stands there.
    { entry: DUMMY, name: '木人', look: 2003, level: 1, hp: 100_000, attack: 0, drops: [] },
  ],
  townspeople: [
    {
      id: GUIDE,
      scene: TOWN,
      x: 78,
      y: 112,
      name: '双修道人',
      look: 1782,
      talk: '一人之身，可修两家之学。<br>转生两次之后，先过三道试炼；最后一道，便在我这面镜中。',
      button: '进入镜中',
      rewards: MERGE_REWARDS,
      choice: ENTER,
    },
  ],
  jobTasks: [
    {
      state: TRIALS[0].state,
      name: TRIALS[0].name,
      text: `击败迷雾林的骷髅战士 ${green('{0}/{1}')}`,
      goal: { kind: 'kill', entries: [SKELETON], count: 5, at: [FOREST, 62, 38] },
      exp: 5000,
      rewards: [[SKILL_PAGE, 5]],
    },
    {
      state: TRIALS[1].state,
      name: TRIALS[1].name,
      text: `击败迷雾林的领主 ${green('{0}/{1}')}`,
      goal: { kind: 'kill', entries: LORDS, count: 1, at: LAIR },
      exp: 10_000,
      rewards: [[COLD_IRON, 3]],
    },
    {
      state: TRIALS[2].state,
      name: TRIALS[2].name,
      text: `找${green('双修道人')}入镜，战胜影子 ${green('{0}/{1}')}`,
      goal: { kind: 'deed', deed: 'mirror', count: IMAGES, npc: GUIDE, opens: '' },
      exp: 15_000,
    },
  ],
  // The guide that shows the player his next trial.
  rows: {
    Guide: [[33, 0, 0, [33]]],
    GuideSetp: [[33, 0, 'getTast17item', 300, 0, 0, [], 2, '继续融合试炼', 1]],
  },
  notices: {
    TransferJob_tips1:
      "确定转职为<font color='#{0}'>{1}</font>吗？<br>原职业的技能将会遗忘，部分残卷会返还。",
    jobmerge_tips: '确定选择{0}作为融合职业吗？<br>选定之后不可更改。',
    ronghe_Tips: '职业融合需要转生{0}转',
  },
};
