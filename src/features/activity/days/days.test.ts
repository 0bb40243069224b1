/*
 * Tests how activities of the day are sorted, listed, joined and announced by the reminder. The
 * served tables must be in place before `contribute` adds the real windows and routes; after that
 * the tests act as the server, feeding packets with `receive` and reading the client's requests
 * from `sent`. Two clocks are moved by hand: `setClock` sets the server time that activities are
 * compared with, and `Clock.step` runs the client's timers. The model, the player, the current map
 * and `joinRoutes` are shared between tests, so what a test leaves there reaches the next one
 * unless it is reset.
 */
import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { ConfigData } from '../../../core/ConfigData';
import { CopyType } from '../../../core/enums';
import { CommonCopyEvent } from '../../../core/events/CommonCopyEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { serverTimeAt } from '../../../core/serverDate';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { EscortModel } from '../../../model/map/EscortModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { joinActivity, joinRoutes } from '../../../ui/joinRoutes';
import { SceneService } from '../../../world/SceneService';
import { readActivity } from './ActivityListItem';
import { contribute } from './contribute';
import { DailyActivityView } from './DailyActivityView';
import type { DailyItem } from './DailyItem';
import { ActState, DailyModel } from './DailyModel';
import type { DailyTipView } from './DailyTipView';

const EVERY_DAY = [0, 1, 2, 3, 4, 5, 6];
/**
 * With no weekday, only the rule for the first day can bring an activity up: 125 has `Days` 4, so
 * it is held on server day 4 and not on day 5.
 */
const NO_WEEKDAY: number[] = [];
/** An activity of the table. `time` contains its hours. */
const act = (id: number, time: number[], more: object = {}) => ({
  id,
  name: `活动${id}`,
  des: `说明${id}`,
  awards: [],
  pic: 'x',
  Days: 1,
  cycle: EVERY_DAY,
  time,
  gongneng: 0,
  mapid: 0,
  xy: [],
  ...more,
});
/** Id of the map of activity 112. */
const VALLEY = 51;
/**
 * At the usual 20:30 on server day 4 these rows cover each case: 106 and 125 are running, 112 and
 * 113 come later and begin together, 101 is over, and 7 has to wait for server day 9.
 */
const acts = [
  act(101, [12, 0, 12, 30]),
  act(106, [19, 0, 21, 0]),
  act(112, [22, 0, 23, 0], { mapid: VALLEY }),
  act(113, [22, 0, 23, 0]),
  act(125, [20, 0, 21, 0], { Days: 4, cycle: NO_WEEKDAY }),
  act(7, [20, 0, 21, 0], { Days: 9 }),
];
// Row 1 of `PlayerPanelTrans` explains the transfer to 59, 3, 4 that many tests expect, and row 2
// the one to 72, 94 in the city. The calendar's rule has no condition.
serveTables({
  SystemOpenBtnInfo: { 3: { key: 3, mid: 605, subType: 3, openType: 0, needValue: [], name: '' } },
  DailyAct: Object.fromEntries(acts.map((row) => [row.id, row])),
  PlayerPanelTrans: {
    1: { transId: 194, mapId: 59, randomPos: [[3, 4]], npcId: 0 },
    2: { transId: 27, mapId: GConst.SCENE_MAIN_CITY, randomPos: [[72, 94]], npcId: 12_048 },
  },
});
bindCells('Daily', 'DailyTip');
contribute();
registries.services.run();
/**
 * Requests are recorded from this line on. Tests that count them clear `sent` first, or rely on
 * `beforeEach` to do so.
 */
const sent = recordRequests();
const model = DailyModel.ins();
const info = GConst.MY_LOGIN_INFO;

/** Sets the server's clock to a time on a Wednesday. `serverDay` is 1 for the day on which the server opens. */
function setClock(hours: number, minutes = 0, seconds = 0, serverDay = 4): void {
  const day = { year: 2026, month: 12, day: 23 };
  // Counts back from midnight of the chosen day: for `serverDay` 4 the server opened 3 * 86,400
  // seconds earlier, on 20 December, and for 5 on 19 December.
  info.openTime = serverTimeAt(day) - (serverDay - 1) * 86_400;
  info.serverTime = serverTimeAt(day, hours, minutes, seconds);
}

const ids = (rows: readonly { id: number }[]) => rows.map(({ id }) => id);

// Entries that the server sent in one test would change the states and routes in the next, so the
// model drops them. Level 50 is above the level 40 that `row` asks for, so level refuses nobody
// unless a test lowers it.
beforeEach(() => {
  sent.clear();
  model.clearDaily();
  setClock(20, 30);
  RoleModel.ins().info.level = 50;
});

// Both ends belong to the activity: it runs from 12:00:00 up to and including 12:30:00, and is
// over one second later.
it.each([
  [[11, 59, 59], ActState.NotStarted],
  [[12, 0, 0], ActState.Running],
  [[12, 30, 0], ActState.Running],
  [[12, 30, 1], ActState.Over],
])('finds at %j the state of an activity from 12:00 to 12:30', ([hours, minutes, seconds], state) => {
  setClock(hours, minutes, seconds);
  expect(model.checkActState(101)).toBe(state);
});

it('sorts the activities: running ones, later ones of today, those of other days, and those that are over', () => {
  // Among the running ones 106 comes before 125, so it is also `currAct`. `soonAct` is 112, the
  // first of the two that begin at 22:00.
  expect(ids(model.dailyCfgList)).toEqual([106, 125, 112, 113, 7, 101]);
  expect([model.currAct?.id, model.soonAct?.id]).toEqual([106, 112]);
  // The guild fight isn't held on a Wednesday, except on its first day.
  setClock(20, 30, 0, 5);
  // On server day 5 activity 125 drops out, as it has no weekday, and 7 still waits for day 9. 101
  // stays although it is over: `todayAry` holds what belongs to the day, whatever the hour.
  expect(ids(model.todayAry)).toEqual([101, 106, 112, 113]);
});

/** An entry of the server's list. `stateText` says whether players can join. */
const row = (id: number, stateText: string, time = '12:00-12:30', more: object = {}) => ({
  id,
  type: 1,
  openday: 0,
  endday: 0,
  avater: `${id}`,
  info: `活动${id}#${time}#40级#装备|红包#${stateText}`,
  ...more,
});

// With the text 0|3 the clock decides: state 1 from shortly before the start (11:57 for 12:00), 3
// long before it and 4 after the end. The texts 2|3 and 参与活动 give state 0 even outside the hours,
// as at 22:00, but not on a weekday without the activity.
it.each([
  [[11, 57], 101, '0|3', 1],
  [[12, 4], 101, '0|3', 1],
  [[12, 31], 101, '0|3', 4],
  [[10, 0], 101, '0|3', 3],
  [[10, 0], 101, '2|3', 0],
  [[22, 0], 101, '参与活动', 0],
  // Activity 110 isn't held on Wednesdays.
  [[12, 10], 110, '参与活动', 3],
])('reads at %j the state of activity %i with the text %s', ([hours, minutes], id, stateText, state) => {
  setClock(hours, minutes);
  expect(readActivity(row(id, stateText))?.item).toMatchObject({
    state,
    needlevel: 40,
    starth: 12,
    endm: 30,
  });
});

// The server is on day 4. `openday` 4 is therefore listed and 5 is not yet, while `endday` 4
// already excludes the entry: the end day itself no longer counts. An `endday` of 0, the default
// of `row`, sets no end.
it.each([
  [{ openday: 4 }, true],
  [{ openday: 5 }, false],
  [{ openday: 1, endday: 4 }, false],
  [{ id: 0 }, false],
  [{ type: 5 }, false],
])('lists an activity with %j: %s', (more, isListed) => {
  expect(readActivity(row(101, '', '', more)) !== undefined).toBe(isListed);
});

/** The server sends its list, with a packet for each activity. */
function sendList(...rows: object[]): void {
  for (const fields of rows) {
    receive(Commands.C2040, (bytes) =>
      bytes.writeUint32(146).writeUint32(1).writeUTFString(JSON.stringify(fields)),
    );
  }
  // Moves the client's clock on by 100 ms in small steps, so that work it has put off to a later
  // tick is done before the test looks at the window.
  for (let passed = 0; passed < 100; passed += 10) Clock.step(10);
}

it('selects the first activity of every new list until the player has clicked another one', () => {
  const window = new DailyActivityView();
  const later = row(112, '', '22:00-23:00');
  window.show();
  const { m_actname, m_btnRight } = window.view;
  // The first list holds only 112, which gets selected without a click. That must not count as the
  // player's choice, or the next list could not move the selection to 106.
  sendList(later);
  window.hide();
  window.show();
  const isOn = row(106, '参与活动', '19:00-21:00');
  sendList(isOn, later);
  expect(m_actname.text).toBe('活动106');
  m_btnRight.click();
  // 113 starts at 21:30, before 112, yet the selection stays on 112 because the player has clicked
  // his way there.
  sendList(row(113, '', '21:30-23:00'));
  expect(m_actname.text).toBe('活动112');
  window.hide();
});

describe('the list of today’s activities', () => {
  const tip = vi.spyOn(notices, 'tip');
  const travel = vi.spyOn(SceneService.prototype, 'reqInfoTran');
  const running = row(106, '参与活动', '19:00-21:00');
  const later = row(112, '', '22:00-23:00');
  let window: DailyActivityView;

  beforeEach(() => {
    tip.mockReset();
    travel.mockReset();
    // Map 12 is neither the city nor a map of the activities used below, so joining has to go
    // through a transfer.
    GConst.curSceneId = 12;
    window = new DailyActivityView();
    window.show();
  });
  afterEach(() => window.hide());

  it('asks the server for its entries, and leaves out those that aren’t for today', () => {
    const { m_list, m_btn, m_actname, m_btnLeft, m_none } = window.view;
    expect([sent.to(Commands.C2040).length, m_none.visible, m_btn.visible]).toEqual([2, true, false]);
    // Nothing is selected yet. The click must pass without an error.
    m_btn.click();
    const notInTable = row(999, '参与活动');
    const otherWeekdays = row(101, '', '', { type: 4 });
    // One entry arrives twice.
    sendList(later, running, later, notInTable, otherWeekdays);
    // Two of the five entries remain: the second 112 is merged with the first, 999 has no row in
    // `DailyAct`, and the entry of type 4 isn't for today. The running 106 moves to the front
    // though it arrived second, so there is nothing to its left.
    expect([m_list.numItems, m_actname.text, m_btnLeft.visible]).toEqual([2, '活动106', false]);
    const card = (m_list.getItem(0) as DailyItem).m_item;
    expect([card.m_time.text, card.m_view2.selectedIndex]).toEqual(['19:00-21:00', 2]);
  });

  it('tells the player why he can’t join an activity', () => {
    const { m_btn, m_actname, m_btnLeft, m_btnRight } = window.view;
    sendList(later, running);
    m_btnRight.click();
    m_btn.click();
    expect([m_actname.text, m_btnRight.visible, tip.mock.lastCall]).toEqual([
      '活动112',
      false,
      ['活动尚未开始！'],
    ]);
    m_btnLeft.click();
    RoleModel.ins().info.level = 39;
    m_btn.click();
    expect([tip.mock.lastCall, travel.mock.calls.length]).toEqual([['当前等级不足！'], 0]);
    // Level 40 is just enough for an entry that says 40级, so from this line on only the escort can
    // hold the player back. No transfer is requested and the window stays open.
    RoleModel.ins().info.level = 40;
    const escorts = vi.spyOn(EscortModel.prototype, 'isYaBiaoing').mockReturnValue(true);
    m_btn.click();
    expect([travel.mock.calls.length, window.isShowing]).toEqual([0, true]);
    escorts.mockRestore();
    // A route's `refusal` is asked before its `join`. Its text becomes the notice, and the window
    // stays open.
    joinRoutes.set(106, { refusal: () => '稍候', join: vi.fn() });
    m_btn.click();
    expect([tip.mock.lastCall, window.isShowing]).toEqual([['稍候'], true]);
    joinRoutes.delete(106);
  });

  it('doesn’t take a player to an activity who is on one of its maps already', () => {
    const join = vi.fn();
    sendList(running);
    // The player is refused on each map of the route, not just on the one the transfer leads to:
    // 60 is tried with a plain route, and 59 with a route that has a `join` of its own, which must
    // not be called either.
    for (const [map, route] of [
      [60, {}],
      [59, { join }],
    ] as const) {
      joinRoutes.set(106, { maps: [59, 60], ...route });
      GConst.curSceneId = map;
      tip.mockClear();
      window.view.m_btn.click();
      expect([tip.mock.lastCall, travel.mock.calls.length]).toEqual([['已处于此地图，请勿重复点击'], 0]);
    }
    expect(join).not.toHaveBeenCalled();
    joinRoutes.delete(106);
  });

  it('stays open until the player arrives at the activity', () => {
    sendList(running);
    window.view.m_btn.click();
    expect([travel.mock.lastCall, window.isShowing]).toEqual([[59, 3, 4], true]);
    // The request alone doesn't close the window, since the server may still refuse the transfer.
    // The change of map is the sign that the player has arrived.
    Observer.ins().notify(GameEvent.CHANGE_MAP);
    expect(window.isShowing).toBe(false);
  });
});

it('takes a player in the city to the NPC who hires out carts', () => {
  const go = vi.spyOn(SceneService.prototype, 'reqInfoTran').mockReset();
  GConst.curSceneId = GConst.SCENE_MAIN_CITY;
  const from = new DailyActivityView();
  from.show();
  joinActivity(104, from);
  // Unlike a trip to another map, this one closes the window at once: the player is in the city
  // already, so no change of map would follow to close it. The route 104 works without a row in
  // `DailyAct`.
  expect([go.mock.lastCall, from.isShowing]).toEqual([[GConst.SCENE_MAIN_CITY, 72, 94], false]);
});

it('refuses players who want to go to the boxes before the server opens the activity', () => {
  const tip = vi.spyOn(notices, 'tip').mockReset();
  const go = vi.spyOn(SceneService.prototype, 'reqInfoTran').mockReset();
  joinActivity(119);
  expect([tip.mock.lastCall, go.mock.calls.length]).toEqual([['活动尚未开始！'], 0]);
  // The entry's hours, 12:00-12:30, are long past at 20:30. It is the text 参与活动 that opens route
  // 119, whose refusal in `contribute` asks the model.
  const opened = readActivity(row(119, '参与活动'));
  if (opened) model.setDailyList(opened);
  joinActivity(119);
  expect(go.mock.lastCall).toEqual([59, 3, 4]);
});

describe('the reminder', () => {
  const id = GConst.WINDOW_MODULE_DAILY_TIP;
  const windows = WindowManager.ins();
  const travel = vi.spyOn(SceneService.prototype, 'reqInfoTran');
  const isOpenLater = () => {
    // 1,100 ms is more than the second between two looks of the watch, so at least one look falls
    // into this time.
    for (let passed = 0; passed < 1100; passed += 10) Clock.step(10);
    return windows.isShow(id);
  };
  const isOpenAt = (hours: number, minutes = 0) => {
    setClock(hours, minutes);
    return isOpenLater();
  };
  const getReminder = () => windows.getView(id) as DailyTipView;

  // The watch starts at a time without activities. The event is sent once for the whole group,
  // because each one creates and starts another `ActivityWatch`.
  beforeAll(() => {
    setClock(11);
    // From now on the client looks every second whether an activity begins or ends.
    Observer.ins().notify(operationEvents.SCENE_FIRST_ENTER);
  });
  // Takes the clock back to 11:00 and lets the watch see it, so that an activity begins anew in
  // each test, even one that an earlier test has already announced.
  beforeEach(() => {
    travel.mockReset();
    // At eleven o'clock no activity is running.
    expect(isOpenAt(11)).toBe(false);
  });
  afterEach(() => windows.closeWindow(id));

  it('opens when an activity begins, and closes when it is over', () => {
    expect(isOpenAt(12)).toBe(true);
    const { view } = getReminder();
    expect([view.m_name.text, view.m_time.text]).toEqual(['活动101', '12:00-12:30']);
    // The calls run from left to right: at 12:31 the reminder of 101 closes, and at 19:00 it opens
    // for 106.
    expect([isOpenAt(12, 31), isOpenAt(19)]).toEqual([false, true]);
  });

  it.each([
    ['the siege, which has an invitation of its own', GConst.SCENE_GC_W, 7, false],
    ['the guild boss, to a player without a guild', GConst.SCENE_GUILD_BOSS, 0, false],
    ['the guild boss, to a member of a guild', GConst.SCENE_GUILD_BOSS, 7, true],
  ])('is shown only to players who may join: %s', (_activity, mapid, guildid, isShown) => {
    const row = ConfigData.ins().DailyAct[101];
    const mapBefore = row.mapid;
    row.mapid = mapid;
    RoleModel.ins().info.guildid = guildid;
    expect(isOpenAt(12)).toBe(isShown);
    // The test has changed the shared table itself, and later tests need activity 101 as it was.
    row.mapid = mapBefore;
  });

  it('lets the player join the activity', () => {
    isOpenAt(19);
    getReminder().view.m_trans.click();
    expect([travel.mock.lastCall, windows.isShow(id)]).toEqual([[59, 3, 4], true]);
  });

  it('opens again after a fight, unless the player has already followed it', () => {
    const isInDungeon = vi.spyOn(CopyTypeModel.ins(), 'isInCopy');
    // Entering a dungeon hides the reminder through the event. Leaving it sends no event in this
    // test: the next look of the watch has to bring the reminder back.
    const isOpenAfterFight = () => {
      isInDungeon.mockReturnValue(true);
      Observer.ins().notify(CommonCopyEvent.COPY_TYPE_UPDATE);
      const wasHidden = !windows.isShow(id);
      isInDungeon.mockReturnValue(false);
      return [wasHidden, isOpenLater()];
    };
    isOpenAt(19);
    expect(isOpenAfterFight()).toEqual([true, true]);
    getReminder().view.m_trans.click();
    expect(isOpenAfterFight()).toEqual([true, false]);
    isInDungeon.mockRestore();
  });

  it('asks the server for the route, which an activity keeps when it takes place again with another id', () => {
    const join = vi.fn();
    sent.clear();
    isOpenAt(19);
    expect(sent.to(Commands.C2040).length).toBeGreaterThan(0);
    joinRoutes.set(121, { join });
    // The entry keeps the id of the announced activity but names 121 as its route, so the click
    // has to use the route from the server instead of the id. With the fallback id 0,
    // `readActivity` would return nothing and the last check would fail.
    const again = readActivity({ ...row(getReminder().data?.id ?? 0, ''), avater: '121' });
    if (again) model.setDailyList(again);
    getReminder().view.m_trans.click();
    expect(join).toHaveBeenCalledOnce();
    joinRoutes.delete(121);
  });

  it('shows the hours of the red bag activity, which come from the server', () => {
    const time = serverTimeAt({ year: 2026, month: 12, day: 23 }, 19, 58);
    // The time in the opening data wins over the table's 19:00-21:00 for 106. The end is five
    // minutes after it, so 19:58 gives 19:58-20:03.
    windows.openWindowEx(id, { id: 106, isRed: 1, time });
    const { view } = getReminder();
    sent.clear();
    view.m_trans.click();
    expect([view.m_time.text, sent.to(Commands.C2040).length]).toEqual(['19:58-20:03', 1]);
  });

  it('opens again where the player has moved it', () => {
    isOpenAt(19);
    const reminder = getReminder();
    reminder.setXY(40, 50);
    reminder.view.m_close.click();
    expect(windows.isShow(id)).toBe(false);
    windows.openWindowEx(id, { id: 106 });
    expect([reminder.x, reminder.y]).toEqual([40, 50]);
  });

  it('waits while the player reads a window', () => {
    const other = new DailyActivityView();
    other.modal = false;
    other.show();
    // Even a window that isn't modal holds the reminder back. The activity isn't lost: a minute
    // later, with the window gone, it is still announced.
    expect(isOpenAt(22)).toBe(false);
    other.hideImmediately();
    expect(isOpenAt(22, 1)).toBe(true);
  });

  it('opens once for each of two activities that begin at the same time', () => {
    const names: string[] = [];
    // Closing the reminder of 112 makes room for 113 at the next look. At 22:02 both have been
    // announced, so nothing opens although both are still running.
    for (const minute of [0, 1]) {
      expect(isOpenAt(22, minute)).toBe(true);
      names.push(getReminder().view.m_name.text);
      getReminder().view.m_close.click();
    }
    expect([names, isOpenAt(22, 2)]).toEqual([['活动112', '活动113'], false]);
  });

  it('doesn’t open again when the player comes back from the activity', () => {
    const shown = [isOpenAt(12)];
    for (const [map, copy] of [
      [VALLEY, CopyType.DemonLand],
      [GConst.SCENE_MAIN_CITY, CopyType.Unknown],
    ]) {
      // The server time stays at 12:00, so activity 101 is running all along. Only the memory that
      // it has been announced keeps the reminder closed, both on the other map and back in the
      // city.
      GConst.curSceneId = map;
      Observer.ins().notify(GameEvent.CHANGE_MAP);
      CopyTypeModel.ins().copyType = copy;
      shown.push(isOpenLater());
    }
    expect(shown).toEqual([true, false, false]);
  });
});
