/*
 * Checks the skill model's learned skills, plans, buffs and red dots against a small set of tables
 * held in memory. Nothing comes from a server: `learn` plays its list of skills, and some tests
 * then call `upSkill` or `takePlans` as later messages. Each test gets a new model, but the
 * player's `info`, the tables and the observers are shared, so a test that changes one of these
 * affects the next unless it is reset. Expected values can be worked out by hand from `rows` and
 * `tables`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { HarmSkill, RedConditionType } from '../../core/enums';
import { operationEvents } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import { Clock } from '../../engine';
import { BagModel } from '../item/BagModel';
import { RedPointManager } from '../red/RedPointManager';
import { RoleModel } from '../role/RoleModel';
import { SkillEvent } from './SkillEvent';
import { SkillModel } from './SkillModel';
import type { SkillsRow } from './skillTables';

/**
 * Job 10 means job 1 without a merged job, which is the player that `beforeEach` sets up.
 * `needLevel` 5 lies below his level 60, and the last test lowers him to 4 to fall just short of
 * it.
 */
const COMMON = {
  cMax: 3,
  type: 1,
  subType: 1,
  job: 10,
  index: 0,
  yesorno: 0,
  yesorno2: 0,
  skillTypeDes: 1,
  needLevel: 5,
  spquiredLevel: 0,
};

/** A skill with three levels. */
const levels = (first: number, more: Partial<SkillsRow> = {}) =>
  [0, 1, 2].map((n) => ({ ...COMMON, id: first + n, initSkill: first, originSkill: first, ...more }));

/**
 * Skills are named by their first id, so 101 also covers 102 and 103. Awakened rows point to the
 * normal row of the same level: 122 has `yesorno` 102. Form 121 has a group of its own, while 151
 * shares group 141, so both ways of pairing forms are covered.
 */
const rows = [
  ...levels(101, {
    index: 2,
    priority: 1,
    prioritySingle: 5,
    dec: '{0}和{1}',
    decParam: [
      [10, 20],
      ['5%', '6%'],
    ],
  }),
  ...levels(111, { index: 1, priority: 9, prioritySingle: 2, effectRange: 1 }),
  // The awakened form of 101.
  ...levels(121, { index: 3 }).map((row) => ({
    ...row,
    yesorno: row.id - 20,
    priority: 3,
    prioritySingle: 7,
  })),
  ...levels(131, { index: 4, skillTypeDes: 3, subType: 0 }),
  // The skill of a second job, and its awakened form in the same group.
  ...levels(141, { index: 5, job: 12 }),
  ...levels(151, { index: 5, job: 12, originSkill: 141 }).map((row) => ({ ...row, yesorno: row.id - 10 })),
  ...levels(201, { job: 20 }),
  ...levels(901, { type: 4, job: 0 }),
];
const byId = <Row extends { id: number }>(list: Row[]) =>
  Object.fromEntries(list.map((row) => [row.id, row]));
/**
 * The book for a level has the level's own id as its item id, and two are needed: row 10201 asks
 * for two of item 102. The order in which `assembly` is written doesn't matter, because integer
 * keys are enumerated in ascending order.
 */
const tables = {
  Skills: byId(rows),
  SkillLevel: Object.fromEntries(rows.map(({ id }) => [100 * id + 1, { magID: id, skillBook: [[id, 2]] }])),
  CommonParams: {
    92: { Params: [10_045, 20_000, 30, 0, 0] },
    125: { Params: [0, 20] },
    118: { Params: [111, 50, 1] },
  },
  Lang: { skill_Tips7: { des: '{0}转{1}级' }, skill_Tips9: { des: '{0}转' }, skill_Tips10: { des: '{0}级' } },
  Buff: byId([{ id: 1, exchangeType: 1, number: 2 }, { id: 2 }, { id: 15, type: 15, duration: 9000 }]),
  CiYou: { 2: { skill: 3501 } },
  assembly: byId([
    { id: 2, mapid: [20, 21] },
    { id: 1, mapid: [10] },
  ]),
  recommend: { 1: { type: 1, name: 'a' }, 2: { type: 12, name: 'b' } },
};
vi.spyOn(ConfigData, 'ins').mockReturnValue(tables as unknown as ConfigTables);
vi.spyOn(ConfigData, 'has').mockReturnValue(true);

/**
 * The model reads this same object, so tests change its fields in place instead of replacing it.
 */
const { info } = RoleModel.ins();
let model: SkillModel;
const ids = (list: readonly { id: number }[]) => list.map(({ id }) => id);
/**
 * Receives the server's list of skills. `intensify` is 0 for a learned skill, 1 for bonus levels, 2 for an awakened
 * one.
 */
const learn = (...list: [id: number, intensify: number][]) => {
  // The reset makes each call describe the complete list, also when a test calls `learn` twice.
  // `level` stays 1 even for 103, so higher levels in the results follow from the ids.
  model.learned.resetSkillList();
  model.learned.setSkillServerData({ list: list.map(([id, intensify]) => ({ id, intensify, level: 1 })) });
};
/** The skills that automatic fights use, against single targets and against groups. */
const automaticSkills = () =>
  [HarmSkill.Single, HarmSkill.Group].map((kind) => ids(model.learned.onHookSkillGroup[kind]));

beforeEach(() => {
  Object.assign(info, { job: 1, job_blend: 0, level: 60, zslevel: 0 });
  model = new SkillModel();
  model.init();
});

test('bonus levels count when a skill is cast, but windows show the learned level', () => {
  learn([113, 1], [101, 0], [103, 1], [901, 0], [9999, 0]);
  // 103 counts because 101 of its group is learned. 113 has bonus levels alone, without a learned
  // level beneath them, and doesn't count.
  expect([101, 103, 113, 102].map((id) => model.learned.hasSkill(id))).toEqual([true, true, false, false]);
  expect([
    model.learned.getSkillIdByGroup(101),
    model.learned.getUISkillId(101),
    model.learned.getOtherSkillLv(101, 101),
  ]).toEqual([103, 101, 2]);
  // Only 101 counts: 103 and 113 are bonus levels, 901 belongs to companions and 9999 has no row.
  expect(model.learned.hasSkillNum).toBe(1);
  expect([101, 201, 7].map((id) => model.learned.changeMaxId(id))).toEqual([103, -1, -1]);
});

// Each case gives a name, the server's list, and the expected skills against single targets and
// groups. In the first, 101 leads against single targets with `prioritySingle` 5 to 2, and 111
// leads against groups with `priority` 9 to 1.
test.each<[string, [number, number][], number[], number[]]>([
  [
    'the skill with the highest priority comes first',
    [
      [101, 0],
      [111, 0],
    ],
    [101, 111],
    [111, 101],
  ],
  [
    'an awakened form replaces the normal one',
    [
      [101, 0],
      [121, 2],
    ],
    [121],
    [121],
  ],
  [
    'a normal form doesn’t replace the awakened one',
    [
      [121, 0],
      [101, 0],
    ],
    [121],
    [121],
  ],
  [
    'a higher level replaces a lower one',
    [
      [121, 0],
      [123, 1],
    ],
    [123],
    [123],
  ],
  ['leave out skills of kind 3', [[131, 0]], [], []],
])('automatic fights: %s', (_name, list, single, group) => {
  learn(...list);
  expect(automaticSkills()).toEqual([single, group]);
});

test('a new level replaces the old one in automatic fights', () => {
  learn([111, 0], [112, 1], [101, 0]);
  model.learned.upSkill({ id: 113, level: 3 });
  expect(automaticSkills()).toEqual([
    [101, 111, 112],
    [113, 101],
  ]);
  expect(ids(model.learned.getSkillList())).toEqual([112, 101, 113]);
  // Automatic fights use a new skill only after the next list.
  model.learned.upSkill({ id: 201, level: 1 });
  expect([model.learned.hasSkill(201), automaticSkills()[0]]).toEqual([true, [101, 111, 112]]);
  model.learned.deleteSkillId(113);
  expect([
    model.learned.hasSkill(113),
    model.learned.getSkillIdByGroup(111),
    model.learned.getUISkillId(111),
  ]).toEqual([false, 0, 113]);
});

test('lists the skills for learning and for skill plans', () => {
  learn([102, 0], [131, 0]);
  // Nothing of 111 is learned, so its first level stands for it. The order follows `index`: 1, 2,
  // 4. The following calls leave out the passive 131, then the unlearned 111, and finally ask for
  // job 2.
  expect(ids(model.learned.getSkillUIByTab())).toEqual([111, 102, 131]);
  expect(ids(model.learned.getSkillUIByTab(0, -1, 1))).toEqual([111, 102]);
  expect(ids(model.learned.getSkillUIByTab(0, -1, -1, 1))).toEqual([102, 131]);
  expect(ids(model.learned.getSkillUIByTab(0, 2))).toEqual([201]);
  // The awakened form replaces the normal one in the list.
  learn([102, 0], [122, 2]);
  expect(ids(model.learned.getSkillUIByTab())).toEqual([111, 122, 131]);
});

test('the awakened skill of a second job takes the place of the normal one', () => {
  info.job_blend = 2;
  learn([101, 0], [143, 0]);
  // Slot 0 gets the normal form first, so that `renew` has something to replace once 153 arrives.
  model.plans.saveSkillSet(1, 0, 143);
  learn([101, 0], [143, 0], [153, 2]);
  model.plans.renew();
  expect([model.learned.getZhuanSkillId(141), model.plans.inUse[0]]).toEqual([153, 153]);
  expect(automaticSkills()[0]).toEqual([101, 153]);
  // The filter drops the skills of the unmerged job. What remains shows that 143 isn't listed
  // beside 153.
  expect(ids(model.learned.getSkillUIByTab()).filter((id) => id > 140)).toEqual([153]);
  expect(ids(model.learned.getSkillUIByTab(0, -1, -1, 1)).filter((id) => id > 140)).toEqual([153]);
});

test('opens slots and plans at the player’s levels, and finds the reincarnation skill of his job', () => {
  // The labels come from row 92: 10,045 reads as reincarnation 1 and level 45, 20,000 as
  // reincarnation 2 alone, 30 as a level alone, and 0 gives no label.
  expect(model.lockStrAry).toEqual(['1转45级', '2转', '30级', '', '']);
  // `isOpenGrid` is true while a slot is still locked. Level 60 without reincarnation is short of
  // the first two slots but past the level 30 of the third.
  expect([0, 1, 2, 3].map((slot) => model.isOpenGrid(slot))).toEqual([true, true, false, false]);
  info.zslevel = 1;
  info.level = 10;
  expect([0, 2].map((slot) => model.isOpenGrid(slot))).toEqual([true, false]);
  expect([0, 1].map((page) => model.getIsOpenSkillTab(page))).toEqual([false, false]);
  info.level = 45;
  // Both results mean open here, since `getIsOpenSkillTab` answers in the opposite sense to
  // `isOpenGrid`.
  expect([model.isOpenGrid(0), model.getIsOpenSkillTab(0)]).toEqual([false, true]);

  expect([model.learned.zhuanSkillId1, model.learned.zhuan1Lv, model.learned.zhuan1Turn]).toEqual([
    111, 50, 1,
  ]);
  learn([112, 0]);
  expect([model.learned.zhuanSkillId1, model.learned.hasZhuanSkill1]).toEqual([112, true]);
  info.job = 2;
  // Row 118 names just skill 111, which belongs to job 1, so job 2 ends up with 0.
  model.learned.initZhuanCfg();
  expect(model.learned.zhuanSkillId1).toBe(0);
});

test('describes a skill, and recommends skills for a job', () => {
  const value = (text: string) => `&nbsp;<font color='#00ff00'>${text}</font>&nbsp;`;
  // Level 2 picks the second value of each placeholder's list: 20 and 6%.
  expect(model.records.getSkillDec(101, 2)).toBe(`${value('20')}和${value('6%')}`);
  expect([model.records.getSkillDec(7, 1), model.getJobkeyList().length]).toEqual(['', 1]);
  // Recommendations use 1 for the unmerged job, where `Skills` uses 10. With merged job 2 the type
  // is 12, as in `Skills`.
  info.job_blend = 2;
  expect(model.getJobkeyList()[0].name).toBe('b');
});

test('buffs add up, end after their time, and show a progress bar', () => {
  const events: unknown[] = [];
  const bus = Observer.ins();
  bus.register(SkillEvent.BUFF_UPDATE, events, () => events.push('over'));
  bus.register(operationEvents.NOTIFY_PROGRESS_BAR, events, (time, kind) => events.push([time, kind]));
  // Three calls give buff 1 a count of 2, the `number` in its row, while buff 2, without such a
  // limit, reaches 3.
  for (let i = 0; i < 3; i++) {
    model.upBuffList(1, -1);
    model.upBuffList(2, 2500, true, i, i);
  }
  // 99 has no row in `Buff` and leaves no entry.
  model.upBuffList(99, 1000);
  model.upBuffList(15, -1);
  model.upBuffList(15, 0, false);
  // Ending buff 15 a second time sends no further progress event.
  model.upBuffList(15, 0, false);
  expect(model.getBuffAry()).toEqual([
    [1, -1, 2, 0, 0],
    [2, 2500, 3, 2, 0],
  ]);
  expect(model.getMoShenSkillId()).toBe(3501);
  Clock.step(1000);
  Clock.step(1000);
  expect(events).toEqual([
    [9000, 2],
    [0, 2],
  ]);
  // Buff 2 lasts 2500 ms, so it survives the first two steps and ends in this one, at 3000. Skill
  // 3501 goes with it.
  Clock.step(1000);
  expect([model.getBuffAry().length, events.at(-1), model.getMoShenSkillId()]).toEqual([1, 'over', 0]);
  // `events` is also the caller under which both handlers were registered. Without this call they
  // would stay on the shared observer.
  bus.offAllCaller(events);
});

test('a plan contains each skill once, and new plans are copies of the first', () => {
  model.plans.saveSkillSet(1, 3, 101);
  // Saving a skill into a second slot moves it: slot 3 becomes 0 again.
  model.plans.saveSkillSet(1, 0, 101);
  expect(model.plans.getSkillSetByType(1)).toEqual([101, 0, 0, 0, 0]);
  model.plans.saveSkillSet(2, 1, 111);
  // Asking for plan 3 creates it from plan 1. The returned array is the plan itself, so the 131
  // written here stays in plan 3 and doesn't reach plan 1.
  model.plans.getSkillSetByType(3)[4] = 131;
  expect([1, 2, 3].map((plan) => model.plans.getSkillSetByType(plan))).toEqual([
    [101, 0, 0, 0, 0],
    [0, 111, 0, 0, 0],
    [101, 0, 0, 0, 131],
  ]);
  learn([102, 0], [111, 0], [131, 0]);
  model.plans.renew();
  model.plans.clearSkillByType(3, 131);
  expect([
    model.plans.getSkillSetByType(3),
    model.plans.theSkillCanUse(102),
    model.plans.theSkillCanUse(111),
  ]).toEqual([[102, 0, 0, 0, 0], true, true]);
  expect([model.plans.isSkillZhuangPei(111, 2), model.plans.isSkillZhuangPei(111, 1)]).toEqual([true, false]);
});

test('a plan recognises its skills at any level', () => {
  model.plans.skillSetDic = { 1: [0, 0, 0, 0, 0], 2: [101, 0, 0, 0, 0] };
  model.plans.currUseSkillPlan = 2;
  expect([model.plans.theSkillCanUse(102), model.plans.isSkillZhuangPei(102, 2)]).toEqual([true, true]);
  // 102 is another level of the 101 in slot 0, so saving it in slot 3 empties slot 0.
  model.plans.saveSkillSet(2, 3, 102);
  expect(model.plans.getSkillSetByType(2)).toEqual([0, 0, 0, 102, 0]);
  model.plans.currUseSkillPlan = 1;
  expect(model.plans.theSkillCanUse(102)).toBe(false);
});

test('maps use the plan that was chosen for their kind', () => {
  expect(ids(model.plans.getScenList())).toEqual([1, 2]);
  model.plans.takePlans({});
  expect([
    model.plans.hasSkillSetData,
    model.plans.getSkillPlanByMap(21),
    model.plans.getSkillPlanByMap(5),
  ]).toEqual([false, 1, -1]);
  // Text becomes a number, so "0" is stored as 0, and a plan that isn't a list is dropped. Map 10
  // belongs to kind 1, for which no plan was chosen: the map gives −1, but `getScenePlan` falls
  // back to 1.
  model.plans.takePlans({ scene: { 2: 3 }, skill: { 1: [101, '0'], 2: 'no' } });
  expect([
    model.plans.hasSkillSetData,
    model.plans.getSkillPlanByMap(21),
    model.plans.getSkillPlanByMap(10),
  ]).toEqual([true, 3, -1]);
  expect([model.plans.getScenePlan(1), model.plans.skillSetDic]).toEqual([1, { 1: [101, 0] }]);
});

test('shows a red dot when the player has the books for the next level', () => {
  let next = 0;
  // Counting from 1 makes the ids of the conditions predictable in the expectations below.
  vi.spyOn(RedPointManager.ins(), 'getNextUnitEnum').mockImplementation(() => ++next);
  const create = vi.spyOn(RedPointManager.ins(), 'createCondition');
  const remove = vi.spyOn(RedPointManager.ins(), 'removeCondition');
  const group = vi.spyOn(RedPointManager.ins(), 'setNodeChildren');
  // The menu may start the red dots before the learned skills arrive.
  expect([model.start(), model.start()]).toEqual([true, false]);
  // Only `create` forgets its calls from `start`; the expectations for `group` and `remove`
  // include them.
  create.mockClear();
  learn([101, 0]);
  model.checkSkillRedStarted();
  expect(group.mock.calls).toEqual([
    [1009, 1010],
    [1010, [1, 2, 3]],
  ]);
  expect(create.mock.calls).toEqual([
    [1, RedConditionType.item, [111, 2]],
    [2, RedConditionType.item, [102, 2]],
    [3, RedConditionType.item, [131, 2]],
  ]);
  model.learned.upSkill({ id: 103, level: 3 });
  model.updataSkillRed(103);
  // 103 is the highest level, so its condition goes and no other takes its place.
  expect(remove.mock.calls).toEqual([[2, false]]);

  // Two books are needed, so 111 has enough and 131, with one, doesn't.
  vi.spyOn(BagModel.ins(), 'getItemCount').mockImplementation((item) => (item === 111 ? 2 : 1));
  expect([model.hasRed(), model.hasRed(111), model.hasRed(131), model.hasRed(103)]).toEqual([
    true,
    true,
    false,
    false,
  ]);

  // A player whose level is too low can't learn the skill yet. Another job has other skills.
  info.level = 4;
  expect(model.hasRed()).toBe(false);
  Object.assign(info, { job: 2, level: 60 });
  learn([201, 0]);
  remove.mockClear();
  model.checkSkillRedStarted();
  expect([remove.mock.calls, group.mock.lastCall, create.mock.lastCall]).toEqual([
    [[1], [2], [3]],
    [1010, [4]],
    [4, RedConditionType.item, [202, 2]],
  ]);
});
