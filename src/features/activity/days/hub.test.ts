/*
 * Tests the window of daily activities through its three pages: tasks and their reward boxes, the
 * experience dungeon, and the calendar. Most tests show one shared `ExperAllWin` with `open`, send
 * packets as the server would, and read the page's texts and controllers or the requests in
 * `sent`. Where the window has to close by itself, it is opened through `WindowManager` instead,
 * which can then tell whether it is shown. Model, routes and current map carry over from test to
 * test; `beforeEach` resets the clock, the player's level, the notices and the recorded requests.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { serverTimeAt } from '../../../core/serverDate';
import { textLinks } from '../../../core/textLinks';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import type { UI_CalendarNode, UI_DayActiveNode } from '../../../gen/Experience';
import { EscortModel } from '../../../model/map/EscortModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { joinRoutes } from '../../../ui/joinRoutes';
import { TipManager } from '../../../ui/tips/TipManager';
import { SceneService } from '../../../world/SceneService';
import { ExpCopyService } from '../../dungeon/experience/ExpCopyService';
import { ExperienceModel } from '../../dungeon/experience/ExperienceModel';
import { contribute } from './contribute';
import { DailyModel } from './DailyModel';
import { ExperAllWin } from './ExperAllWin';

const EVERY_DAY = [0, 1, 2, 3, 4, 5, 6];
const rows = <Row extends { id: number }>(...all: Row[]) =>
  Object.fromEntries(all.map((row) => [row.id, row]));
/**
 * By default a task can be done twice for 5 points each, so its full score is 10. The id is part
 * of the name, the jump and the sort order, which lets the checks tell the tasks apart.
 */
const task = (id: number, more: object = {}) => ({
  id,
  name: `任务${id}`,
  level: '',
  eachActivity: 5,
  time: 2,
  timeLimit: 1,
  settlement: 0,
  open: [],
  describe: '',
  reward: [],
  jump: `operate,${id}`,
  openDay: 1,
  openWeek: EVERY_DAY,
  sort: id,
  ...more,
});
/**
 * `gongneng` 7 points to the opening rule 7 in the tables below, which asks for 2转80级. The place
 * `xy` differs from the map's arrival point on purpose of telling a walk from a transfer.
 */
const act = (id: number, time: number[], more: object = {}) => ({
  id,
  name: `活动${id}`,
  des: '',
  awards: [],
  pic: 'x',
  Days: 1,
  cycle: EVERY_DAY,
  time,
  gongneng: 7,
  mapid: 59,
  xy: [8, 9],
  ...more,
});
/**
 * Times of day written as digits of hours, minutes and seconds: 120_000 is 12:00:00 and 220_000 is
 * 22:00:00.
 */
const HOURS = [
  [120_000, 140_000],
  [200_000, 220_000],
];
// The five boxes need 20 to 100 points. Task 3 is left out on server day 4, 11 to 13 form a group,
// and activity 101 is held on Mondays only. A transfer to map 59 arrives at 3, 4, from
// `WorldMapInfo`.
serveTables({
  ActivityExp: rows(...[20, 40, 60, 80, 100].map((value, i) => ({ id: i + 1, value, award: [[1, i + 1]] }))),
  ActivityHY: rows(
    task(1),
    task(2, { open: HOURS }),
    task(3, { openDay: 9 }),
    task(4, { settlement: 1 }),
    task(11, { settlement: 10 }),
    task(12, { settlement: 20 }),
    task(13, { settlement: 30 }),
    task(14, { timeLimit: 2 }),
  ),
  DailyAct: rows(act(106, [19, 0, 21, 0]), act(112, [22, 0, 23, 0]), act(101, [0, 0, 24, 0], { cycle: [1] })),
  SystemOpenBtnInfo: {
    3: { key: 3, mid: 605, subType: 3, openType: 0, needValue: [], name: '' },
    7: { key: 7, mid: 605, subType: 99, openType: 105, needValue: [2, 80, 1], name: '' },
  },
  Lang: {
    activity_tips: { des: '未到时间' },
    activity_tips1: { des: '{0}转{1}级' },
    activity_tips5: { des: '周{0}' },
  },
  WorldMapInfo: { 59: { repopX: 3, repopY: 4 } },
  CommonParams: { 119: { Params: [600, 3600] } },
});
bindCells('Experience', 'Daily');
contribute();
registries.services.run();
// `contribute` adds only the service of the daily activities itself, so this call makes sure that
// the dungeon's service exists before the first packets arrive.
ExpCopyService.ins();
const sent = recordRequests();
const tip = vi.spyOn(notices, 'tip');
const window = new ExperAllWin();
const { info } = RoleModel.ins();

/** Sets the server's clock to a time on a Wednesday, the fourth day of the server. */
function setClock(hours: number, minutes = 0): void {
  const day = { year: 2026, month: 12, day: 23 };
  GConst.MY_LOGIN_INFO.openTime = serverTimeAt(day) - 3 * 86_400;
  GConst.MY_LOGIN_INFO.serverTime = serverTimeAt(day, hours, minutes);
}

/** The server sends the player's points, the claimed boxes (a bit for each), and how often he has done each task. */
const sendProgress = (current: number, drawflag: number, ...tasks: [id: number, num: number][]) =>
  receive(Commands.C2634, (bytes) =>
    bytes.writeUTFString(
      JSON.stringify({ current, drawflag, tasks: tasks.map(([id, num]) => ({ id, num })) }),
    ),
  );
const open = (tab: number) => {
  // The data must be set before `show`, because the window reads the wanted tab from them in
  // `onShown`.
  window.data = { tab };
  window.show();
  return window.view;
};

beforeEach(() => {
  window.hide();
  // Gives the window half a second of the client's clock to finish closing before the next test
  // shows it again.
  Clock.step(500);
  sent.clear();
  tip.mockReset();
  setClock(20, 30);
  Object.assign(info, { level: 90, zslevel: 2 });
});

// Tabs are counted from 1 in the opening data and pages from 0. The window limits 9 to its last
// page, 2, and 0 leads to the first page.
it.each([
  [1, 0],
  [2, 1],
  [3, 2],
  [9, 2],
  [0, 0],
])('opens with the data { tab: %i } on page %i', (tab, page) => {
  expect(open(tab).m_c1.selectedIndex).toBe(page);
});

it('claims only the boxes for which the player has enough points and that he hasn’t claimed yet', () => {
  const { m_day, m_tab1 } = open(1);
  // 60 points reach the boxes 1 to 3, and the lowest bit marks box 1 as claimed. Boxes 2 and 3 are
  // left to claim, hence the red dot.
  sendProgress(60, 0b1);
  const { m_item1, m_item2, m_item4, m_liveness } = m_day.m_boompanel;
  expect([m_liveness.text, m_tab1.m_isred.selectedIndex]).toEqual(['60', 1]);
  expect([m_item1, m_item2].map((cell) => cell.m_getIcon.visible)).toEqual([true, false]);
  const itemTips = vi.spyOn(TipManager.ins(), 'showPopItemTip').mockReset();
  for (const cell of [m_item1, m_item2, m_item4]) cell.click();
  // Only the click on box 2 sends a request, with its number in four bytes. Box 1 is claimed and
  // box 4 needs 80 points, so these two show their item instead.
  expect([sent.to(Commands.C2635), itemTips.mock.calls.length]).toEqual([[[2, 0, 0, 0]], 2]);
  sendProgress(60, 0b111);
  // With three bits set, each box within reach of 60 points is claimed. The dot goes out although
  // boxes 4 and 5 are still closed.
  expect(m_tab1.m_isred.selectedIndex).toBe(0);
});

// Task 2 is open from 12:00 to 14:00 and from 20:00 to 22:00, so 15:00 lies between its hours and
// shows the next opening. Task 4 gives no points for one of two rounds and all 10 after the
// second. Task 14 has no limit and stays available after five rounds.
it.each([
  [[15, 0], [2, 0], { view: 2, times: '0/2', opens: '20:00' }],
  [[20, 30], [2, 2], { view: 0, times: '2/2', points: '10/10' }],
  [[22, 1], [2, 0], { view: 3 }],
  [[22, 1], [2, 2], { view: 1 }],
  [[9, 0], [4, 1], { view: 0, points: '0/10' }],
  [[9, 0], [4, 2], { view: 1, points: '10/10' }],
  [[9, 0], [14, 5], { view: 0, times: '不限' }],
])('shows at %j the progress of a task with [id, times done] %j', ([hours, minutes], [id, num], shown) => {
  setClock(hours, minutes);
  const { m_list1 } = open(1).m_day;
  sendProgress(0, 0, [id, num]);
  const cell = m_list1.getItem(0) as UI_DayActiveNode;
  // Takes the first time of day out of the cell's text. It is `undefined` when there is none,
  // which does no harm: `toMatchObject` compares only the fields that a row names.
  const opens = cell.m_openTxt.text.match(/\d+:\d\d/)?.[0];
  const state = {
    view: cell.m_view.selectedIndex,
    times: cell.m_numTxt.text,
    points: cell.m_actTxt.text,
    opens,
  };
  expect(state).toMatchObject(shown);
});

it('shows a group of tasks as one, and lists tasks last whose hours are over', () => {
  setClock(22, 1);
  const { m_list1 } = open(1).m_day;
  // Seven entries become three cells: 11, 12 and 13 share one, 3 isn't open on server day 4, and
  // 99 isn't in the table. Task 2 goes last because its hours ended at 22:00.
  sendProgress(0, 0, [2, 0], [11, 0], [12, 2], [13, 2], [3, 0], [99, 1], [1, 0]);
  const cells = [0, 1, 2].map((i) => m_list1.getItem(i) as UI_DayActiveNode);
  expect([m_list1.numItems, ...cells.map((cell) => cell.m_taskName.text)]).toEqual([
    3,
    '任务1',
    '任务11',
    '任务2',
  ]);
  expect([cells[1].m_numTxt.text, cells[1].m_actTxt.text]).toEqual(['0/1', '20/60']);
  const follow = vi.spyOn(textLinks, 'follow').mockReturnValue();
  const windows = WindowManager.ins();
  windows.openWindow(GConst.WINDOW_RICHANGHUOYUE);
  const { m_day } = (windows.getShown(GConst.WINDOW_RICHANGHUOYUE) as ExperAllWin).view;
  // A change of map alone leaves the window open. Only after the player has followed a task, by
  // the click below, does the next change of map close it.
  Observer.ins().notify(GameEvent.CHANGE_MAP);
  expect(windows.isShow(GConst.WINDOW_RICHANGHUOYUE)).toBe(true);
  (m_day.m_list1.getItem(0) as UI_DayActiveNode).m_btn.click();
  Observer.ins().notify(GameEvent.CHANGE_MAP);
  expect([follow.mock.lastCall, windows.isShow(GConst.WINDOW_RICHANGHUOYUE)]).toEqual([['operate,1'], false]);
});

it('lets the player into the experience dungeon while he has energy', () => {
  const { m_exp } = open(2);
  const setEnergy = (seconds: number) => receive(Commands.C2226, (bytes) => bytes.writeInt32(seconds));
  vi.spyOn(TipManager.ins(), 'showPopItemTip').mockReset();
  // Without energy the click must end in a notice. It is checked further down, together with the
  // one for the escort.
  setEnergy(0);
  m_exp.m_enterBtn.click();
  ExperienceModel.ins().enterNum = 0;
  setEnergy(700);
  expect([m_exp.m_txtTimes.text, m_exp.m_c1.selectedIndex]).toEqual(['700/3600', 0]);
  receive(Commands.C2221, (bytes) => bytes.writeInt32(0).writeInt32(5));
  expect(m_exp.m_c1.selectedIndex).toBe(1);
  const escorts = vi.spyOn(EscortModel.prototype, 'isYaBiaoing').mockReturnValue(true);
  m_exp.m_enterBtn.click();
  escorts.mockRestore();
  const shownNotices = tip.mock.calls.flat();
  // Both refusals have to come before any request: the notices appear in the order of the clicks,
  // and nothing has been sent to C2222 yet.
  expect([shownNotices, sent.to(Commands.C2222)]).toEqual([
    ['精力不足，无法进入泡点', '正在运镖中，无法进入其他副本'],
    [],
  ]);
  m_exp.m_enterBtn.click();
  expect(sent.to(Commands.C2222)).toEqual([[1, 0, 0, 0]]);
});

it('lets the player join running activities from the calendar if his level is high enough', () => {
  const go = vi.spyOn(SceneService.prototype, 'reqInfoTran').mockReset();
  const { m_calen } = open(3);
  const states = [0, 1, 2].map((i) => (m_calen.m_actList.getItem(i) as UI_CalendarNode).m_stateTxt.text);
  // At 20:30 activity 106 has 30 minutes left until 21:00, 112 waits for 22:00, and 101 isn't held
  // on a Wednesday.
  expect(states).toEqual(['进行中 30:00', '未开始', '今日不开启']);
  expect([m_calen.m_lvTxt.text, m_calen.m_day2Txt.text]).toEqual(['2转80级以上', '每日开启']);
  // One rank below the required 2 is enough to be refused, even at level 90. The rank is restored
  // at once, so that the next refusal can only come from the hours of 112.
  info.zslevel = 1;
  m_calen.m_goBtn.click();
  info.zslevel = 2;
  m_calen.m_actList.raise('clickItem', { index: 1 });
  m_calen.m_goBtn.click();
  expect([tip.mock.calls.flat(), go.mock.calls.length]).toEqual([['2转80级', '未到时间'], 0]);
  m_calen.m_actList.raise('clickItem', { index: 0 });
  m_calen.m_goBtn.click();
  // The transfer goes to the arrival point of map 59, not to the activity's own place at 8, 9.
  expect(go).toHaveBeenCalledExactlyOnceWith(59, 3, 4);
  // An activity that takes place again on the same day has another id, but the same route.
  const join = vi.fn();
  joinRoutes.set(121, { join });
  receive(Commands.C2040, (bytes) =>
    bytes
      .writeUint32(146)
      .writeUint32(1)
      .writeUTFString(JSON.stringify({ id: 106, type: 1, avater: '121', info: '' })),
  );
  m_calen.m_goBtn.click();
  expect(join).toHaveBeenCalledOnce();
  joinRoutes.delete(121);
  // Drops the entry with route 121, so that the last part uses activity 106 without data from the
  // server.
  DailyModel.ins().clearDaily();
  // A player who is on the activity's map walks to its place, and the window closes.
  GConst.curSceneId = 59;
  const follow = vi.spyOn(textLinks, 'follow').mockReset();
  const windows = WindowManager.ins();
  windows.openWindow(GConst.WINDOW_RICHANGHUOYUE, { tab: 3 });
  (windows.getShown(GConst.WINDOW_RICHANGHUOYUE) as ExperAllWin).view.m_calen.m_goBtn.click();
  expect([follow.mock.calls.length, windows.isShow(GConst.WINDOW_RICHANGHUOYUE)]).toEqual([1, false]);
});

it('lets the player join an activity that the server opens while the calendar is open', () => {
  const go = vi.spyOn(SceneService.prototype, 'reqInfoTran').mockReset();
  const sendList = (stateText: string) =>
    receive(Commands.C2040, (bytes) =>
      bytes
        .writeUint32(146)
        .writeUint32(1)
        .writeUTFString(
          JSON.stringify({ id: 112, type: 1, avater: '119', info: `宝箱#22:00-23:00#1级##${stateText}` }),
        ),
    );
  // The previous test leaves the player on map 59, where he would walk instead of asking for a
  // transfer.
  GConst.curSceneId = 12;
  setClock(21, 50);
  const { m_calen } = open(3);
  sendList('等待开启');
  // At 21:50 activity 106 is over, so 112 is the first in the list. Its entry gives it route 119,
  // one of those closed before the start.
  m_calen.m_actList.raise('clickItem', { index: 0 });
  setClock(22);
  m_calen.m_goBtn.click();
  // By the clock the activity has begun at 22:00, but the server's last text still says 等待开启. For
  // this route the server's word counts.
  expect([tip.mock.lastCall, go.mock.calls.length]).toEqual([['活动尚未开始！'], 0]);
  sent.clear();
  // This packet carries route 119 and makes the client ask for the list again. The clock has to
  // move on before the two requests are counted, and only the new list with 参与活动 lets the player
  // in.
  receive(Commands.C2410, (bytes) =>
    bytes.writeUint8(1).writeUint8(12).writeUint8(119).writeUint8(1).writeUint32(0),
  );
  for (let gone = 0; gone < 200; gone += 10) Clock.step(10);
  expect(sent.to(Commands.C2040).length).toBe(2);
  sendList('参与活动');
  m_calen.m_goBtn.click();
  expect(go).toHaveBeenCalledExactlyOnceWith(59, 3, 4);
});
