/*
 * Runs the opening rules and `ViewOpenManager` against tables held in memory and checks the
 * answers, the tips shown and the windows left open. `ConfigData` is mocked to return `tables`,
 * and `openFacts` reads the variables `level`, `turn` and `task`, so a test changes the player or
 * the configuration by plain assignment. Before each test the player and the day are reset and the
 * recorded tips and announcements are emptied. A test then calls `createManager` with its rows,
 * which also detaches the manager of the test before.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { make } from '../../../tests/markup';
import { Stage } from '../../engine';
import { type Component, Root } from '../../toolkit';
import { ConfigData, type ConfigTables } from '../ConfigData';
import { GameEvent } from '../events/GameEvent';
import { GConst } from '../GConst';
import { notices } from '../notices';
import { Observer } from '../Observer';
import { registries } from '../registries';
import { BaseView, type BinderClass } from '../windows/BaseView';
import { WindowManager } from '../windows/WindowManager';
import { openFacts } from './openFacts';
import type { SystemOpenBtnRow } from './openRules';
import { ViewOpenManager } from './ViewOpenManager';

const DAY = 86_400;
/** The tips that were shown, without markup. */
const tips: string[] = [];
/** The keys of the rows that were announced as open. */
const announced: unknown[] = [];
/**
 * The mock hands out this very object, so tests must change its properties and not replace it.
 */
const tables = { CommonParams: {}, KuaFuNotice: {}, Lang: { zhuansheng_errTip1: { des: '要{0}级' } } };
let level = 0;
let turn = 0;
let task = 0;

/** A row of the opening rules. Columns that aren't given have a neutral value. */
const row = (values: Partial<SystemOpenBtnRow>): SystemOpenBtnRow => ({
  key: 0,
  mid: 0,
  subType: 0,
  pos: 0,
  style: 'none',
  type: 0,
  isShow: 0,
  hshow: 1,
  closeWin: 0,
  line: 0,
  pos2: 0,
  midType: 0,
  upMid: [],
  openType: 0,
  needValue: [],
  name: '坐骑',
  sysType: 0,
  plats: '',
  ...values,
});

let lastManager: ViewOpenManager | null = null;

/** Creates a manager that knows only these opening rules. It replaces the last one. */
function createManager(...rows: Partial<SystemOpenBtnRow>[]): ViewOpenManager {
  // Keys count from 1 unless a row brings its own, so a test with a single row expects 1 in
  // `announced`.
  Object.assign(tables, {
    SystemOpenBtnInfo: Object.fromEntries(rows.map((one, i) => [i + 1, row({ key: i + 1, ...one })])),
  });
  // The constructor registers each manager for `VIEW_CLOSE`. An old manager left registered would
  // still react when windows close and could open its own recorded parent in a later test.
  if (lastManager) Observer.ins().offAllCaller(lastManager);
  lastManager = new ViewOpenManager();
  return lastManager;
}

/** Sets the present day, counted from the opening of the server. */
function setDay(day: number): void {
  GConst.MY_LOGIN_INFO.serverTime = Date.now() / 1000;
  // Both times are in seconds. For day 5 the opening lies 4.5 days, or 388,800 seconds, back,
  // which puts the present in the middle of the fifth 24-hour period instead of on its edge.
  GConst.MY_LOGIN_INFO.openTime = GConst.MY_LOGIN_INFO.serverTime - DAY * (day - 0.5);
}

vi.spyOn(ConfigData, 'isReady', 'get').mockReturnValue(true);
vi.spyOn(ConfigData, 'ins').mockReturnValue(tables as unknown as ConfigTables);
vi.spyOn(ConfigData, 'has').mockReturnValue(true);
vi.spyOn(console, 'log').mockImplementation(() => {});
afterAll(() => vi.restoreAllMocks());
// The caller is the array, not a manager, so `offAllCaller` in `createManager` leaves this
// listener in place for all tests.
Observer.ins().register(GameEvent.FUNC_HAS_OPEN, announced, (one) =>
  announced.push((one as SystemOpenBtnRow).key),
);
// The rules call these functions anew at each check, so a later change of the variables takes
// effect at once.
Object.assign(openFacts, {
  level: () => level,
  zslevel: () => turn,
  mainTaskId: () => task,
  plat: () => 'p1',
  // Only type 1 with state 2 names a task. It is 50, ahead of the player's 40, so rule 2 refuses
  // with a text; for other pairs it refuses without one.
  taskIdOf: (type: number, state: number) => (type === 1 && state === 2 ? 50 : undefined),
});

beforeEach(() => {
  // Tips are compared as plain text: each `&nbsp;` becomes a space and tags vanish, which is why
  // the expected texts contain double spaces.
  notices.tip = (text) => tips.push(text.replaceAll('&nbsp;', ' ').replace(/<[^>]*>/g, ''));
  // Setting the length empties the arrays in place, so the listener and the tip function keep
  // writing to the same ones.
  tips.length = announced.length = 0;
  level = 30;
  turn = 1;
  task = 40;
  setDay(5);
});

describe('the opening rules', () => {
  // Each case gives a name, `openType`, `needValue`, the expected answer and the expected tip, for
  // a player with level 30, turn 1 and task 40 on day 5. With rule 10, `[30, 9, 0]` opens although
  // day 9 is still to come, because a last day of 0 switches the days off. With rule 104, task 40
  // refuses because the player's task must be greater, not equal.
  test.each<[string, number, number[], boolean, string?]>([
    ['always', 0, [], true],
    ['a level that the player has', 1, [30], true],
    ['a higher level', 1, [31], false, '开启  坐骑  需要等级达到  31  级'],
    ['a task that the player hasn’t reached', 2, [1, 2], false, '完成主线任务开启'],
    ['an unknown task', 2, [1, 3], false],
    ['a day between the first and the last', 3, [5, 10], true],
    ['a day before the first', 3, [6, 10], false, '开服第6天开启'],
    ['a day after the last', 3, [2, 4], false, '开服2~4天开启'],
    ['a platform, and a start in the past', 4, [1, 0], true],
    ['a platform, and an end in the past', 4, [1, 2], false],
    ['level and day', 10, [30, 5], true],
    ['level and day, after the last day', 10, [30, 2, 4], false, '开服第2开启'],
    ['level and any day', 10, [30, 9, 0], true],
    ['level and a later first day', 11, [30, 6], false],
    ['reincarnation level and day', 15, [1, 3], true],
    ['a higher reincarnation level', 15, [2, 3], false, '开启  坐骑  需要转生达到  2  转'],
    ['reincarnation level, after the last day', 15, [1, 3, 4], false, '开服第3-4天开启'],
    ['level within days', 98, [30, 5, 5], true],
    ['a task that the player is still doing', 104, [30, 40, 5], false, '完成主线任务开启'],
    ['a higher level, which is checked before the task', 104, [31, 40, 5], false, '要31级'],
    ['a rule without values', 104, [], false],
    ['reincarnation level, level and day', 105, [1, 30, 5], true],
    ['these three, with a later day', 105, [1, 30, 6], false, '开服第6天开启'],
    ['these three, with a higher level', 105, [1, 31, 6], false, '角色达到31级开启'],
    ['these three, with a higher reincarnation level', 105, [2, 30, 5], false, '转生达到2转开启'],
    ['these three, with both levels higher', 105, [2, 31, 5], false, '转生达到2转且  角色达到31级开启'],
    [
      'these three, with none of them met',
      105,
      [2, 31, 6],
      false,
      '开启坐骑;需要转生达到2转;角色等级达到31级;开服第6天',
    ],
    ['an unknown rule', 77, [], false],
  ])('%s', (_name, openType, needValue, expected, refusal) => {
    // `plats` matters only to rule 4, which compares it with the `p1` from `openFacts.plat`.
    const manager = createManager({ mid: 8, openType, needValue, plats: 'p1' });
    expect(manager.isOpenByWinId(8, 0, -1, true)).toBe(expected);
    expect(tips).toEqual(refusal ? [refusal] : []);
    expect(announced).toEqual(expected ? [1] : []);
  });

  test('a row that was open once stays open, and is announced only once', () => {
    const manager = createManager({ mid: 8, style: 's', openType: 3, needValue: [5, 5] });
    expect(manager.isOpenByStyle('s')).toBe(true);
    // On day 9 the rule `[5, 5]` no longer holds, so the answers by window and by key must come
    // from what was remembered.
    setDay(9);
    expect([manager.isOpenByWinId(8), manager.checkOpenByKey(1), announced]).toEqual([true, true, [1]]);
    // This check goes by the rule itself and is expected to ignore the remembered state.
    expect(manager.checkOpenByInfo(manager.getOpenData(8)!)).toBe(false);
  });

  test('a window without a row is open; a style or key without a row is not', () => {
    const manager = createManager();
    expect([manager.isOpenByWinId(8), manager.isOpenByStyle('s'), manager.isOpenByOnlyId(4)]).toEqual([
      true,
      false,
      false,
    ]);
    expect(tips).toEqual(['不存在对应的功能开启配置样式：s', '不存在对应的功能开启配置ID：4']);
  });
});

test('lists the activity icons that are open, fewer for a folded bar, and the tabs of the furnace', () => {
  const icon = { type: 1 };
  const manager = createManager(
    { ...icon, mid: 1 },
    { ...icon, mid: 2, hshow: 0 },
    { ...icon, mid: 3, openType: 1, needValue: [99] },
    { ...icon, mid: 4, isShow: 666 },
    { ...icon, mid: 5, sysType: 202 },
    { mid: 9, subType: 2, pos: 7 },
    { mid: 9, subType: 3, pos: 8, openType: 1, needValue: [99] },
  );
  expect(
    [manager.getActIconList(), manager.getActIconList(true)].map((list) => list.map(({ mid }) => mid)),
  ).toEqual([[1, 2], [1]]);
  // The result is grouped by `subType`; each pair holds `pos` and 1 for open or 0 for closed. The
  // second tab needs level 99, hence `[8, 0]`.
  expect(manager.onFurnaceOpen()).toEqual({ 2: [[7, 1]], 3: [[8, 0]] });
});

// In `Params` the fourth number decides: 5 is the present day and opens, while 7 refuses and
// appears in the tip. The middle case lists all weekdays so that its result doesn't depend on the
// date of the test run.
test.each<[string, number[], number[], boolean, string?]>([
  ['a day of the table', [9, 0, 0, 5, 0, 0], [], true],
  ['every weekday from day 3 on', [], [0, 1, 2, 3, 4, 5, 6], true],
  ['later days', [9, 0, 0, 7, 0, 0], [], false, '开启  坐骑  需要开服第  7  天'],
])('the demon gods open by %s', (_name, Params, startWeek, expected, refusal) => {
  tables.CommonParams = { 32: { Params } };
  tables.KuaFuNotice = startWeek.length > 0 ? { 4: { openDay: 3, startWeek } } : {};
  // Turn 1 and day 5 meet this row's own rule, so the refusal in the last case can't come from it.
  const manager = createManager({ mid: 518, openType: 15, needValue: [1, 2] });
  expect(manager.theYaoShenOpen(518, 0, true)).toBe(expected);
  expect(tips).toEqual(refusal ? [refusal] : []);
});

describe('opening windows', () => {
  const windows = WindowManager.ins();
  // The ids come in the order of this list, not in the order of opening.
  const shown = () => [101, 102, 103].filter((id) => windows.isShow(id));
  const binder = {
    _packName: 'Test',
    createInstance: () => make<Component>('<component size="90 90"/>'),
  } as unknown as BinderClass<Component>;
  make('<component size="90 90"/>');
  Stage.root.addChild(Root);
  windows.isToggle = false;
  // The setup in this block runs once, while the tests are collected; the registered windows are
  // shared by all tests below.
  for (const id of [101, 102, 103]) {
    registries.windows.register(
      id,
      class extends BaseView {
        constructor() {
          super(binder);
        }
      },
    );
  }
  // Window 101 needs no row of its own: without one, `openWindow` skips both the rule and the
  // search for a parent.
  const child = { mid: 102, midType: 1, upMid: [101] };

  // `WindowManager` is shared, so windows left open by one test would otherwise show up in the
  // next.
  beforeEach(() => windows.closeAll());

  test('a child replaces its parent, which opens again with its data when the player closes the child', () => {
    const manager = createManager(child);
    manager.openWindow(101);
    manager.openWindow(102, null, true, { tab: 3 });
    expect(shown()).toEqual([102]);
    // While 102 is still shown, `onViewClose` returns early and keeps the recorded parent, so a
    // popup that comes and goes must not bring 101 back.
    const popup = new BaseView(binder);
    popup.name = GConst.POPKEY;
    popup.show();
    popup.hide();
    expect(shown()).toEqual([102]);
    // Calling `hide` on the view stands for the player closing it, whereas `closeWindow` below
    // stands for the client.
    windows.getView(102)?.hide();
    expect([shown(), windows.getView(101)?.data]).toEqual([[101], { tab: 3 }]);
    // This replaces 101 once more, because its return went through `openWindow` and made it the
    // last opened window again.
    manager.openWindow(102);
    windows.closeWindow(102);
    expect(shown()).toEqual([]);
    // The parent was forgotten when 102 closed, so closing 101 now must open nothing.
    windows.openWindow(101);
    windows.closeWindow(101);
    expect(shown()).toEqual([]);
  });

  test('a parent opens again only when its own child closes, and only if the child has replaced it', () => {
    const manager = createManager(child, { mid: 103 });
    manager.openWindow(101);
    manager.openWindow(102);
    // Window 103 bypasses the manager, so 101 stays recorded as the parent of 102.
    windows.openWindow(103);
    windows.closeWindow(103);
    expect(shown()).toEqual([102]);
    windows.getView(102)?.hide();
    expect(shown()).toEqual([101]);
    windows.closeWindow(101);
    // Neither round finds a parent to replace: in the first, 101 was opened last but is closed; in
    // the second, 102 itself was opened last.
    for (let times = 0; times < 2; times++) {
      manager.openWindow(102);
      windows.getView(102)?.hide();
      expect(shown()).toEqual([]);
    }
  });

  test('an open window below others comes to the front when it is opened again', () => {
    const manager = createManager({ mid: 101 }, { mid: 103 });
    for (const id of [101, 103, 101]) manager.openWindow(id);
    // `shown` can't tell the stacking order, so `topWindow` has to prove that 101 was raised.
    expect([shown(), Root.topWindow]).toEqual([[101, 103], windows.getView(101)]);
  });

  test('a window that its rule refuses stays closed; an inner tab has its own rule', () => {
    const closed = { openType: 1, needValue: [99] };
    const manager = createManager({ mid: 101, ...closed }, { mid: 102, subType: 1, pos: 5, ...closed });
    manager.openWindow(101);
    // `subTab` 5 selects the row with `pos` 5, whose level 99 refuses. Without data, the later
    // call asks for inner tab 0, which that row doesn't cover.
    manager.onShowPanel(102, 1, { subTab: 5 });
    expect([shown(), tips.length]).toEqual([[], 2]);
    manager.openWindow(101, null, false);
    manager.onShowPanelEx(102, 1);
    expect(shown()).toEqual([101, 102]);
  });

  test('a change of maps and the guide close windows', () => {
    const manager = createManager({ mid: 101, closeWin: 1 }, child);
    for (const id of [101, 103]) manager.openWindow(id);
    manager.changeSceneCloseWin();
    expect(shown()).toEqual([103]);
    manager.openWindow(101);
    // The manager has recorded both 101 and 103 as opened; the guide keeps 101, so only 103 is
    // closed.
    manager.guideCloseWin(101);
    expect(shown()).toEqual([101]);
  });
});
