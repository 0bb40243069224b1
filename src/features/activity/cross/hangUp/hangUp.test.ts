/*
 * Checks the achievements and the entry to the maps by feeding server messages to the real model
 * and windows, then reading what they show and which requests they send. Small invented tables
 * replace the game's configuration, and time moves only when a test moves it. The model, the login
 * data and the current scene are shared by the tests, so day, scene and progress are set anew
 * before each one.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../../tests/items';
import { CrossEvent } from '../../../../core/events/CrossEvent';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Observer } from '../../../../core/Observer';
import { Clock } from '../../../../engine';
import { ActivityModel } from '../../../../model/day/ActivityModel';
import { Commands } from '../../../../net/Commands';
import { CrossService } from '../CrossService';
import type { AchievementItem } from './AchievementItem';
import { AchievementModel } from './AchievementModel';
import { AchievementView } from './AchievementView';
import { CrossGuaJiView } from './CrossGuaJiView';

const [HANG_UP_MAP] = GConst.SCENE_CROSS_GUAJI_ARR;
/** `achievementType` of the daily achievements for days that have no special ones. */
const EVERY_DAY = 77_777;
const info = GConst.MY_LOGIN_INFO;
/**
 * The amount of the reward equals the id, so an expected `[50, 3]` can only come from row 3.
 */
const row = (id: number, achievementType: number, type: number, subType: number, times: number) => ({
  id,
  achievementType,
  type,
  subType,
  times,
  sort: 10 - type,
  goodsAward: [[50, id]],
  desc1: `d${id}`,
});
// Rows 1 to 3 share both types and so form one chain with rising goals. Row 5 belongs to day 5
// alone, and row 6 stands in on days without a row of their own.
serveTables({
  ItemCfg: { 50: { entry: 50, name1: '石' } },
  KuaFuAFKAchievement: {
    1: row(1, 0, 1, 1, 10),
    2: row(2, 0, 1, 2, 20),
    3: row(3, 0, 1, 3, 30),
    5: row(5, 5, 2, 1, 1),
    6: row(6, EVERY_DAY, 7, 1, 3600),
  },
});
bindCells('CrossGuaji');
const sent = recordRequests();
const tip = vi.spyOn(notices, 'tip');
const model = AchievementModel.ins();
CrossService.ins();

/** The server sends the player's progress, and the rewards that he has claimed with the time of each claim. */
const sendAchievements = (lifetime: number[][], daily: number[][] = [], claimed: number[][] = []) =>
  receive(Commands.C2563, (bytes) =>
    bytes.writeUTFString(
      JSON.stringify({
        type_param_data: JSON.stringify(lifetime),
        daily_type_param_data: JSON.stringify(daily),
        reward_data: JSON.stringify(claimed),
        can_enter_map: true,
      }),
    ),
  );
/** The ids and states of the achievements that are shown: one of each chain. */
const heads = () => model.showAchInfo.map(({ id, achieveState }) => [id, achieveState]);
/**
 * Day 1 starts at the opening itself, so day 6 is five full days and 100 seconds later: 1,432,100.
 */
const onDay = (day: number) => {
  info.openTime = 1_000_000;
  info.serverTime = info.openTime + (day - 1) * 86_400 + 100;
};
/**
 * The server time jumps at once, while the timers get 80 steps of 20, or 1600 in total. That
 * exceeds the 1000 of the windows' loops, so they run and see the new time.
 */
const pass = (seconds: number) => {
  info.serverTime += seconds;
  for (let i = 0; i < 80; i++) Clock.step(20);
};

// The requests and tips are cleared last, so that a test counts only what it causes itself.
beforeEach(() => {
  onDay(6);
  GConst.curSceneId = 12;
  sendAchievements([]);
  sent.clear();
  tip.mockClear();
});

it('shows the next achievement of each chain, and the first one when all are claimed', () => {
  // A count of 25 reaches the goals 10 and 20. Row 1 is claimed, so row 2 is next and can be
  // claimed (state 1).
  sendAchievements([[1, 25]], [], [[1, 9]]);
  expect([heads(), model.hasRed()]).toEqual([
    [
      [2, 1],
      [6, 0],
    ],
    true,
  ]);
  sendAchievements(
    [[1, 25]],
    [],
    [
      [1, 9],
      [2, 9],
      [3, 9],
    ],
  );
  expect(heads()).toEqual([
    [6, 0],
    [1, 2],
  ]);
  expect(model.getLastAwardByAchievementTypeAndType(0, 1)).toEqual([50, 3]);
});

it('replaces the achievements for every day on a day that has its own', () => {
  onDay(5);
  sendAchievements([]);
  expect(heads().map(([id]) => id)).toEqual([1, 5]);
});

it('unfolds and folds a chain, and claims a reward only once for a double click', () => {
  sendAchievements([[1, 25]]);
  const window = new AchievementView();
  window.show();
  const list = window.view.m_list;
  const cells = () => Array.from({ length: list.numItems }, (_, i) => list.getItem(i) as AchievementItem);
  // The three cells are row 1, the cell that unfolds its chain, and row 6. Unfolding adds rows 2
  // and 3, which moves that cell from index 1 to 3. The count reads 10/10 instead of 25/10 because
  // a reached goal is shown as exactly met.
  expect([cells().length, cells()[0].m_num.text, cells()[0].m_view.selectedIndex]).toEqual([3, '10/10', 1]);
  cells()[1].click();
  expect([cells().length, cells()[2].m_title.text, cells()[2].m_view.selectedIndex]).toEqual([5, 'd3', 0]);
  cells()[3].click();
  expect(cells().length).toBe(3);
  for (let i = 0; i < 2; i++) cells()[0].m_getbtn.click();
  expect(sent.to(Commands.C2564)).toEqual([[1, 0, 0, 0]]);
  window.hide();
});

it('counts the time on the maps without new data from the server', () => {
  GConst.curSceneId = HANG_UP_MAP;
  // 3500 seconds are 58 whole minutes and leave 7300 of the daily 10,800. Another 120 seconds make
  // 3620, past the goal of 3600.
  sendAchievements([], [[7, 3500]]);
  const window = new AchievementView();
  window.show();
  const cell = window.view.m_list.getItem(2) as AchievementItem;
  expect([cell.m_num.text, model.timeLeft]).toEqual(['58/60', 7300]);
  pass(120);
  expect([cell.m_num.text, cell.m_view.selectedIndex, model.timeLeft]).toEqual(['60/60', 1, 7180]);
  expect(model.hasRed()).toBe(true);
  // A new day has begun: the server sends no progress.
  model.setAchievementData('{}');
  expect(model.timeLeft).toBe(10_800);
  window.hide();
});

it('lets the player in only while he has time left today', () => {
  const money = ActivityModel.ins();
  const window = new CrossGuaJiView();
  window.data = { tab: 1 };
  window.show();
  const { view } = window;
  expect([view.m_c1.selectedIndex, view.m_c2.selectedIndex]).toEqual([1, 2]);
  // The amount is divided by 100 and rounded down: 999 gives 9, which is below the 10 needed, and
  // 1000 gives exactly 10.
  money.todayMoney = 999;
  Observer.ins().notify(CrossEvent.UPDATE_GUAJI_ACHIEVE);
  expect(view.m_c2.selectedIndex).toBe(2);
  money.todayMoney = 1000;
  Observer.ins().notify(CrossEvent.UPDATE_GUAJI_ACHIEVE);
  expect(view.m_c2.selectedIndex).toBe(1);
  view.m_enterBtn.click();
  sendAchievements([], [[7, 10_800]]);
  // The click handler looks only at whether the button is grey, and the loop is what greys it.
  // Without this step the second click would send another request instead of showing the tip.
  pass(1);
  view.m_enterBtn.click();
  expect([sent.to(Commands.C2561).length, tip.mock.lastCall?.[0]]).toEqual([1, '今日剩余时间已耗尽']);
  window.hide();
});
