/*
 * Tests the reincarnation window, the dragon soul page inside it and the models behind both, with
 * small made-up tables and simulated server messages. The tables and cells are set up once, before
 * any window opens. The role and the turn model are shared by all tests, so their state is put
 * back before each one. A test then sends a server state, opens the window, raises clicks, and
 * compares pages, texts and recorded requests. Where something flies or is celebrated, it moves
 * the clock by hand.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { DragonSoulEvent } from '../../../core/events/DragonSoulEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { featurePopups } from '../../../core/windows/featurePopups';
import { Clock, DisplayNode, Stage } from '../../../engine';
import type { UI_ZSTabBtn } from '../../../gen/ZhuanSheng';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { TurnModel } from '../../../model/role/TurnModel';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import { DragonSoulModel } from '../dragon/DragonSoulModel';
import { DragonSoulService } from '../dragon/DragonSoulService';
import { BezierFlyManager } from './BezierFlyManager';
import { ZhuanShengWin } from './ZhuanShengWin';
import type { ZhuanTaskNode } from './ZhuanTaskNode';

/** Number of frames after which both flights have ended. */
const FRAMES = 20;
/**
 * Level n rewards n pieces of item 7, so the number alone tells whose gift arrived. Only levels 1
 * to 4 have `preview` 1, and a player at level 0 sees exactly these four in the list.
 */
const turn = (level: number) => ({
  level,
  day: 1,
  taskId: 0,
  playerLevel: level * 10,
  preview: level <= 4 ? 1 : 0,
  newText: [`${level}`],
  reward: [[7, level]],
  text: [],
});
/**
 * The index joins level and place: level 1 has the tasks 10 to 14, level 12 has 120 to 124. With
 * the targets 1 and 99, a list holds rows that can be claimed at once (row 0) beside rows that
 * can't (row 4).
 */
const task = (level: number, place: number) => ({
  index: level * 10 + place,
  level,
  taskType: 2,
  taskNum: place < 3 ? 1 : 99,
  taskNum2: 0,
  taskNum3: 0,
  des: '{1}/{2}',
  trans: '',
  tips: 0,
  award: 5,
  close: 0,
});
const levels = Array.from({ length: 12 }, (_, i) => i + 1);
const dragon = (level: number) => ({
  level,
  preview: 0,
  tab: `${level}`,
  soulUpgrade: 50,
  soulBurst: [100, 200, 300],
  awardGift: [[7, 1]],
  modelId: -1,
});
serveTables({
  ReincarnationInfo: {
    ...Object.fromEntries(levels.map((level) => [level, turn(level)])),
    // Each job gets one skill, several or none, and nobody gets equipment.
    9: { ...turn(9), skillId: [101, [201, 211], 0], equipId: '' },
  },
  ReincarnationTask: Object.fromEntries(
    levels.flatMap((level) => [0, 1, 2, 3, 4].map((place) => [level * 10 + place, task(level, place)])),
  ),
  DragonSoul: Object.fromEntries([0, 1, 2, 3, 4].map((level) => [level, dragon(level)])),
  ItemCfg: { 7: { entry: 7, type: 0 }, 1010080: { entry: 1010080, type: 0 } },
});
bindCells('ZhuanSheng');

const role = () => RoleModel.ins();
/** The server sends the player's reincarnation level, and which gifts he has claimed. */
const sendTurn = (level: number, gifts = 0) =>
  receive(Commands.C2360, (bytes) => bytes.writeInt32(level).writeInt32(0).writeInt32(0).writeInt32(gifts));
/** The server sends the tasks whose rewards the player has claimed. */
const sendClaimed = (...tasks: number[]) =>
  receive(Commands.C2361, (bytes) => {
    bytes.writeInt32(tasks.length);
    for (const index of tasks) bytes.writeInt32(index);
  });
/**
 * The first number is the level, the second has one bit for each claimed gift with level 1 in the
 * lowest, the fourth is the energy, and the sixth tells whether bursts are on. The message may end
 * after the seventh number.
 */
const sendDragon = (...numbers: number[]) =>
  receive(Commands.C2725, (bytes) => {
    for (const number of numbers) bytes.writeInt32(number);
  });
/**
 * The window is hidden when the test ends, even if an expectation fails, so it can't react to the
 * messages of the next test. A test may open several windows.
 */
const open = (data: object | null = null) => {
  const window = new ZhuanShengWin();
  window.data = data;
  window.show();
  onTestFinished(() => window.hideImmediately());
  return { window, view: window.view };
};
/**
 * Small steps instead of one jump let work that starts during the wait, such as a delay after a
 * flight, run in its turn. The time is rounded up to a multiple of 10.
 */
const wait = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 10) Clock.step(10);
};

beforeEach(() => {
  Stage.root.addChild(Root);
  MyDetailService.ins();
  DragonSoulService.ins();
  GConst.MY_LOGIN_INFO.openTime = 0;
  Object.assign(role().info, { level: 50, job: 1, sex: 1, zslevel: 0 });
  // These fields outlive a test. A claim that is still pending would otherwise block the first
  // claim of the next test.
  Object.assign(TurnModel.ins(), {
    turnReward: [],
    isSendReward: false,
    isClickReward: false,
    isStopRefReward: false,
  });
  role().info.isinit = false;
  // This comes last, so that the message is applied to the fields that were just reset.
  sendTurn(0);
});

it('flies several objects at the same time, and reports each arrival once', () => {
  const flights = new BezierFlyManager();
  const first = new DisplayNode();
  const second = new DisplayNode();
  const ended = vi.fn();
  Clock.step(10);
  const start = { x: 0, y: 0 };
  const end = { x: 100, y: 0 };
  const keys = [
    flights.playEffect(50, first, start, { x: 50, y: 50 }, end, () => ended('first')),
    flights.playEffect(100, second, start, { x: 50, y: 50 }, end, () => ended('second')),
  ];
  expect(keys).toEqual([2, 3]);
  for (let frame = 0; frame < 5; frame++) Clock.step(10);
  // Five frames of 10 bring the flight of 50 to its end at x = 100, yet its callback hasn't run:
  // the arrival is reported in a later frame. The flight of 100 is only halfway in time.
  expect([first.x, ended.mock.calls.length]).toEqual([100, 0]);
  expect(second.x).toBeLessThan(100);
  for (let frame = 0; frame < FRAMES; frame++) Clock.step(10);
  expect(ended.mock.calls.flat()).toEqual(['first', 'second']);
  // Key 2 is given back twice on purpose: a repeated call must do no harm, and both objects must
  // have left their parents.
  for (const key of [2, 2, 3]) flights.recycleEffect(key);
  expect([first.parent, second.parent]).toEqual([null, null]);
});

it('lists the next reincarnation levels, and shows the one that was asked for', () => {
  const { view } = open();
  expect([view.m_tabList.numItems, view.m_tabList.selectedIndex, view.m_c3.selectedIndex]).toEqual([4, 0, 1]);
  expect([view.m_getBtn.enabled, view.m_pro.fillAmount]).toEqual([false, 0]);
  const other = open({ zhuan: 4 }).view;
  expect([other.m_tabList.selectedIndex, other.m_c6.selectedIndex, other.m_levelTxt.text]).toEqual([
    3,
    1,
    '四',
  ]);
  // A later level is listed if it is asked for. The rewards of its tasks can't be claimed yet.
  const requests = recordRequests();
  const tip = vi.spyOn(notices, 'tip').mockReturnValue();
  const far = open({ zhuan: 7 }).view;
  (far.m_list.getItem(0) as ZhuanTaskNode).m_getBtn.raise('click');
  expect([far.m_levelTxt.text, tip.mock.lastCall, requests.to(Commands.C2361)]).toEqual([
    '七',
    ['请先完成一转'],
    [],
  ]);
});

// The job picks the entry at `job - 1` in `skillId` of level 9. Job 1 finds the single number 101,
// job 2 the list of two, and job 3 finds 0, which means no skill.
it.each([
  [1, [101]],
  [2, [201, 211]],
  [3, []],
])('knows the new skills of job %i', (job, skills) => {
  role().info.job = job;
  expect(
    TurnModel.ins()
      .getReardList(9)
      ?.map(({ value }) => value),
  ).toEqual(skills);
});

it('lights a star for each claimed task, and offers the gift after the last', () => {
  const { view } = open();
  sendClaimed(10, 11);
  // Two claimed tasks of five fill a quarter, not two fifths, because the bar counts the gaps
  // between the stars: (2 - 1) / 4 = 0.25. With five claimed it is (5 - 1) / 4 = 1.
  expect([view.m_c2.selectedIndex, view.m_pro.fillAmount, view.m_getBtn.enabled]).toEqual([2, 0.25, false]);
  sendClaimed(10, 11, 12, 13, 14);
  expect([view.m_c1.selectedIndex, view.m_getBtn.enabled, view.m_pro.fillAmount]).toEqual([1, true, 1]);
});

it('claims a task once, and celebrates the new level only when the spark has reached its star', () => {
  const requests = recordRequests();
  const { view } = open();
  const row = (i: number) => view.m_list.getItem(i) as ZhuanTaskNode;
  // The pages of a row's `m_c1` are 2 for a reward that can be claimed, 1 for one that is claimed
  // or asked for, and 0 for a task that isn't done.
  expect([row(0).m_c1.selectedIndex, row(4).m_c1.selectedIndex]).toEqual([2, 0]);
  row(0).m_getBtn.raise('click');
  row(1).m_getBtn.raise('click');
  // The second click sends nothing, because the first claim has no answer yet. The request holds
  // task 10 as four bytes, lowest first.
  expect([requests.to(Commands.C2361), row(0).m_c1.selectedIndex]).toEqual([[[10, 0, 0, 0]], 1]);
  sendClaimed(10, 11, 12, 13, 14);
  sendTurn(1);
  wait(600);
  expect([view.m_c2.selectedIndex, view.m_upBtn.alpha]).toEqual([0, 1]);
  // Tests load no effects, so the celebration ends at once. The page shows the new level a moment later.
  wait(1800);
  // The page stays on level 1 instead of moving on to level 2, because the gift of level 1 is
  // still unclaimed.
  expect([view.m_levelTxt.text, view.m_getBtn.enabled]).toEqual(['一', true]);
});

it('flies no spark for a claim that was refused', () => {
  recordRequests();
  const { view } = open();
  const row = view.m_list.getItem(0) as ZhuanTaskNode;
  row.m_getBtn.raise('click');
  expect(row.m_c1.selectedIndex).toBe(1);
  // The answer to a refused claim is a list without the task, here an empty one. The row must
  // become claimable again, and the pending flag must fall.
  sendClaimed();
  expect([row.m_c1.selectedIndex, TurnModel.ins().isSendReward]).toEqual([2, false]);
});

it('leaves nothing behind when the window closes while a spark flies', () => {
  recordRequests();
  const { window, view } = open();
  (view.m_list.getItem(0) as ZhuanTaskNode).m_getBtn.raise('click');
  sendClaimed(10);
  sendTurn(1);
  wait(100);
  window.hideImmediately();
  // This is longer than the 2400 that the whole celebration takes in the test above, so a timer
  // that survived the closing would show its effect here.
  wait(3000);
  expect([view.m_upBtn.alpha, TurnModel.ins().isClickReward, TurnModel.ins().isStopRefReward]).toEqual([
    1,
    false,
    false,
  ]);
  // Without data the window opens on the level after the player's own: 1 + 1 = 2.
  window.show();
  expect(view.m_levelTxt.text).toBe('二');
});

it('shows the gift that the player has received, even if he looks at another level meanwhile', () => {
  const upData = vi.fn();
  featurePopups.register('RewardBoxView', () => ({ upData, show() {} }) as never);
  recordRequests();
  sendTurn(2);
  const { view } = open({ zhuan: 2 });
  // The server refuses the first request.
  view.m_getBtn.raise('click');
  receive(Commands.C2363, (bytes) => bytes.writeUint8(1));
  view.m_getBtn.raise('click');
  // The player moves to level 1 while the claim for level 2 is pending. The box must still show 2
  // pieces; 1 piece would mean that it followed the selected tab.
  view.m_tabList.raise('clickItem', { index: 0 });
  receive(Commands.C2363, (bytes) => bytes.writeUint8(0));
  expect(upData.mock.calls[0][0]).toMatchObject([{ configId: 7, num: 2 }]);
  // The red dot disappears only when the server sends which gifts are claimed.
  const reds = () => [0, 1].map((i) => (view.m_tabList.getItem(i) as UI_ZSTabBtn).m_isRed.selectedIndex);
  expect(reds()).toEqual([1, 1]);
  // Bit 1 stands for the gift of level 2, so only the second tab loses its dot.
  sendTurn(2, 0b10);
  expect(reds()).toEqual([1, 0]);
});

it('announces new super bursts, and knows how much energy a burst needs', () => {
  const gain = vi.fn();
  Observer.ins().register(DragonSoulEvent.GET_SUPERBAO_UPDATE_TIPS, gain, gain);
  sendDragon(3, 0b101, 10, 299, 2, 1, 4, 3);
  sendDragon(3, 0b101, 10, 299, 2, 1, 4, 5);
  sendDragon(3, 0b111, 10, 299, 2, 1, 4, 4);
  const model = DragonSoulModel.ins();
  // The eighth number is the count of super bursts. The first message only sets it to 3, the step
  // from 3 to 5 announces a gain of 2, and the fall from 5 to 4 announces nothing.
  expect(gain.mock.calls).toEqual([[2]]);
  expect([model.threshold, model.isMaxRed(), model.hasRed(), model.SuperbaoNum]).toEqual([
    300,
    false,
    false,
    4,
  ]);
  // Now the threshold is the first entry of `soulBurst`, 100, and an energy of 300 reaches it;
  // before, 299 fell short of 300. This message has no count, so the old 4 stays.
  sendDragon(3, 0b111, 10, 300, 2, 1, -1);
  expect([model.threshold, model.isMaxRed(), model.SuperbaoNum]).toEqual([100, true, 4]);
  sendDragon(3, 0b111, 10, 300, 0, 1, -1);
  expect(model.isMaxRed()).toBe(false);
});

it('opens the dragon soul on a level whose gift can be claimed, and stays there when bursts are switched', () => {
  const requests = recordRequests();
  // The bits 0b101 mark the gifts of levels 1 and 3 as claimed. Level 2 is the one left, so the
  // panel opens at index 1.
  sendDragon(3, 0b101, 10, 0, 2, 1, 0);
  const { view } = open({ tab: 2 });
  const panel = view.m_dargPanel;
  expect([view.m_c4.selectedIndex, panel.m_tabList.selectedIndex, panel.m_getBtn.enabled]).toEqual([
    1,
    1,
    true,
  ]);
  panel.m_tabList.selectedIndex = 0;
  panel.m_autoBtn.raise('click');
  expect(requests.to(Commands.C2728)).toEqual([[0, 0, 0, 0]]);
  sendDragon(3, 0b101, 10, 0, 2, 0, 0);
  expect([panel.m_tabList.selectedIndex, panel.m_autoBtn.selected]).toEqual([0, false]);
  // The server also sends the state after each kill. That doesn't change the selected tab.
  sendDragon(3, 0b101, 11, 0, 2, 0, 0);
  expect(panel.m_tabList.selectedIndex).toBe(0);
  // Reaching a new level does move the selection: level 4 is at index 3, although the player had
  // chosen index 0.
  sendDragon(4, 0b1111, 10, 0, 2, 0, 0);
  expect([panel.m_tabList.selectedIndex, panel.m_c2.selectedIndex]).toEqual([3, 1]);
});

it('claims a gift only once on a double click, but switches bursts twice', () => {
  const requests = recordRequests();
  const flights = vi.spyOn(notices, 'flyItem').mockReturnValue();
  sendDragon(3, 0b101, 10, 0, 2, 1, 0);
  const panel = open({ tab: 2 }).view.m_dargPanel;
  // Each button gets two clicks in a row without an answer from the server. A gift must not be
  // asked for twice, but a switch has to follow both clicks: off, then on again.
  for (const button of [panel.m_getBtn, panel.m_getBtn, panel.m_autoBtn, panel.m_autoBtn]) button.click();
  expect([requests.to(Commands.C2727).length, flights.mock.calls.length]).toEqual([1, 1]);
  expect(requests.to(Commands.C2728).map(([isOn]) => isOn)).toEqual([0, 1]);
  expect(panel.m_autoBtn.selected).toBe(true);
});

it('shows only the dragon soul after the last gift of the last reincarnation level', () => {
  // Eleven bits are set, so only the gift of level 12 is open, and that alone keeps the
  // reincarnation tab visible.
  sendTurn(12, 0b0111_1111_1111);
  const before = open({ tab: 1 }).view;
  expect([before.m_c4.selectedIndex, before.m_tab1.visible, before.m_tab2.y]).toEqual([0, true, 223]);
  // With the twelfth bit the first tab goes, the second moves up from 223 to 98, and a request for
  // tab 1 ends on the dragon soul.
  sendTurn(12, 0b1111_1111_1111);
  const { view } = open({ tab: 1 });
  expect([view.m_c4.selectedIndex, view.m_tab1.visible, view.m_tab2.y]).toEqual([1, false, 98]);
});
