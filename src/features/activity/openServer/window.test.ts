/*
 * Opens the real window of the server-opening activities and checks which tab and page it shows
 * and which requests its buttons send. Config tables, server messages and events are imitated, and
 * delays pass only through `Clock.step`. Some tests replace the tables or mock the model, so
 * `beforeEach` restores both. A test that has opened the window hides it at its end, before the
 * next one opens its own.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { Clock } from '../../../engine';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import type { FaBaoJJNode } from './FaBaoJJNode';
import type { FaBaoLiBaoNode } from './FaBaoLiBaoNode';
import { OpenServerService } from './OpenServerService';
import { ServerStartActModel, TabType } from './ServerStartActModel';
import { ServerStartView } from './ServerStartView';

/** Seconds of a day. */
const DAY = 86_400;
const activity = (id: number, type: number, sort: number) => ({
  id,
  type,
  sort,
  name: `${type}`,
  timeType: 0,
  openTime: [1],
  duration: 0,
  funcOpen: 0,
});
const pack = (id: number) => ({
  id,
  activityId: 1,
  name: `${id}`,
  reward: [],
  limit: 2,
  cost: 5,
  costType: 1,
});
/**
 * The tree has the lower `sort`, so its tab gets index 0 and the gifts get index 1, against the
 * order of their ids.
 */
const tables: Record<string, object> = {
  CommercialActivity: { 1: activity(1, TabType.gifts, 2), 2: activity(2, TabType.tree, 1) },
  FabaoGift: { 1: pack(1), 2: pack(2) },
  GoldTree: Object.fromEntries([1, 2, 3].map((id) => [id, { id, reward: 5, vocin: id, exploderate: 1 }])),
};
serveTables(tables);
bindCells('ServerStart', 'Rank', 'Main');
OpenServerService.ins();

/**
 * The data is set before `show`, so that it is there when the window chooses its first tab.
 */
function open(data: unknown): ServerStartView {
  const window = new ServerStartView();
  window.data = data;
  window.show();
  return window;
}

beforeEach(() => {
  vi.restoreAllMocks();
  serveTables(tables);
  GConst.MY_LOGIN_INFO.openTime = 1_000_000;
  // 100 seconds after the opening, so the tests run on the first day unless they move the clock.
  GConst.MY_LOGIN_INFO.serverTime = 1_000_100;
  // Enough for any pack here, as each costs 5.
  RoleModel.ins().info.gold = 100;
});

it.each([
  ['the first one without opening data', null, 0],
  ['the one that the opening data name', { tab: TabType.gifts }, 1],
  ['the first one if the requested activity isn’t held', [9], 0],
])('opens a tab: %s', (_name, data, index) => {
  const window = open(data);
  expect(window.view.m_tabList.selectedIndex).toBe(index);
  window.hideImmediately();
});

it('shows another activity when the shown one is over, and keeps one that isn’t', () => {
  const window = open({ tab: TabType.gifts });
  const { m_tabList: tabs, m_c1: pages } = window.view;
  const page = pages.selectedIndex;
  // The window shows the gifts at index 1, and the first tab, the tree, is taken away. The gifts
  // move to index 0 but their page must stay.
  const [ended, ...others] = ServerStartActModel.ins().getTabList();
  const held = vi.spyOn(ServerStartActModel.ins(), 'getTabList').mockReturnValue(others);
  const update = () => {
    Observer.ins().notify(operationEvents.UPDATE_ACTIVITY_ICON);
    Clock.step(50);
  };
  update();
  expect([tabs.numItems, tabs.selectedIndex, pages.selectedIndex]).toEqual([others.length, 0, page]);
  // Now the other way round: only the tree is held, so the gifts shown until now are over and the
  // page has to change.
  held.mockReturnValue([ended]);
  update();
  expect([tabs.numItems, tabs.selectedIndex, pages.selectedIndex === page]).toEqual([1, 0, false]);
  window.hideImmediately();
});

it('keeps a level race open after its last reward, until the player leaves it', () => {
  const race = activity(3, TabType.levels, 1);
  // The race has this single reward. Once it is claimed, the model no longer lists the race, and
  // only the open window keeps its tab.
  const reward = { id: 30, activityId: 3, type: 1, num: 1, quota: 1, awardText: '', reward: [] };
  serveTables({
    CommercialActivity: { 1: activity(1, TabType.gifts, 2), 3: race },
    LevelRank: { 30: reward },
  });
  const window = open({ tab: TabType.levels });
  const { m_tabList: tabs, m_c1: pages } = window.view;
  const update = () => {
    Observer.ins().notify(operationEvents.UPDATE_ACTIVITY_ICON);
    Clock.step(50);
    return [tabs.numItems, tabs.selectedIndex, pages.selectedIndex];
  };
  const before = update();
  ServerStartActModel.ins().races.setClaims([[reward.id, 1]]);
  expect(update()).toEqual(before);
  // Leaving the race ends the exception: the next update drops its tab, and the gifts move from
  // index 1 to 0.
  tabs.raise('clickItem', { index: 1, item: tabs.getItem(1)! });
  expect(update()).toEqual([1, 0, 1]);
  window.hideImmediately();
});

it('asks the player before he buys a pack, and doesn’t move the pack afterwards', () => {
  const confirm = vi.spyOn(notices, 'confirm').mockImplementation(() => {});
  const requests = recordRequests();
  const window = open({ tab: TabType.gifts });
  const { m_list } = window.view.m_libaoPanel;
  const first = () => m_list.getItem(0) as FaBaoLiBaoNode;
  // The limit is 2, so the third click must neither ask nor send. `lastCall` still holds the
  // second dialog on that turn, which is why its callback is run only while `i` is below 3.
  for (let i = 1; i <= 3; i++) {
    first().m_buyBtn.click();
    const [, owner, sure] = confirm.mock.lastCall ?? [];
    if (i < 3) sure?.call(owner);
    receive(Commands.C2741, (bytes) => bytes.writeUint8(0));
    // Reports one entry: pack 1, bought `i` times.
    receive(Commands.C2740, (bytes) => bytes.writeInt32(1).writeInt32(1).writeInt32(i));
    Clock.step(1100);
  }
  // Read from the first cell again, this shows that pack 1 keeps its place even when it is sold
  // out.
  expect(first().m_msgTxt.text).toContain('3/2');
  expect([confirm.mock.calls.length, requests.to(Commands.C2741).length]).toEqual([2, 2]);
  // Each request is the number 1 in four bytes, the lowest first.
  expect(requests.to(Commands.C2741)).toEqual([
    [1, 0, 0, 0],
    [1, 0, 0, 0],
  ]);
  window.hideImmediately();
});

it('sends one shake at a time, and ignores a click just after the price has changed', () => {
  const requests = recordRequests();
  const sendNextShake = (next: number) =>
    receive(Commands.C2826, (bytes) => bytes.writeInt32(next).writeInt32(9));
  sendNextShake(1);
  const window = open({ tab: TabType.tree });
  const button = window.view.m_MoneyTreePanel.m_getMoney;
  // Lets the given milliseconds pass, clicks, and returns how many shakes have been sent so far.
  const click = (after: number) => {
    Clock.step(after);
    button.click();
    return requests.to(Commands.C2825).length;
  };
  // Only the first click sends. The others come 100 and 3100 ms later, while its answer is still
  // due.
  expect([click(0), click(100), click(3000)]).toEqual([1, 1, 1]);
  Clock.step(1500);
  sendNextShake(2);
  receive(Commands.C2825, (bytes) => bytes.writeByte(0));
  // The answer is there, but 100 ms after the new price a click is still ignored; at 600 ms it
  // counts.
  expect([click(100), click(500)]).toEqual([1, 2]);
  // The answer never arrives: the player can click again after a while.
  expect([click(4000), click(1100)]).toEqual([2, 3]);
  window.hideImmediately();
});

it('tells the player that no activity is held, and doesn’t open', () => {
  const tip = vi.spyOn(notices, 'tip');
  // Without tables there is no tab to show, so `show` must end in a single tip.
  serveTables({});
  const window = open({ tab: 2 });
  expect([window.isShowing, tip.mock.calls.length]).toEqual([false, 1]);
});

it('shows the data of the new day, although the server announces it a moment too early', () => {
  recordRequests();
  // Stops the real clock, so that the server's time changes only where the test sets it.
  vi.spyOn(Date, 'now').mockReturnValue(0);
  const round = { ...activity(2, TabType.loop, 1), duration: 7 };
  const tier = (id: number, rmb: number, first: number, last: number) => ({
    id,
    rmb,
    day: [first, last],
    items: [],
  });
  serveTables({
    CommercialActivity: { 1: activity(1, TabType.daily, 2), 2: round },
    DailyRecharge: { 1: tier(1, 600, 1, 7), 2: tier(2, 3000, 8, 14) },
  });
  const server = GConst.MY_LOGIN_INFO;
  const textsAroundMidnight = (type: number) => {
    // Day 8 begins 7 × 86,400 seconds after the opening; this is one minute before it.
    server.serverTime = server.openTime + 7 * DAY - 60;
    const window = open({ tab: type });
    const { m_loopRe, m_dayRe } = window.view;
    const read = () =>
      type === TabType.loop
        ? m_loopRe.m_time.text
        : (m_dayRe.m_list.getItem(0) as FaBaoJJNode).m_nameTxt.text;
    const before = read();
    // The event comes when the clock stands exactly on the change of day. One second is added only
    // afterwards, and 1.1 seconds of timers run before the text is read.
    server.serverTime += 60;
    Observer.ins().notify(GameEvent.THE_DAY_UPDATE);
    server.serverTime += 1;
    for (let i = 0; i < 11; i++) Clock.step(100);
    const after = read();
    window.hideImmediately();
    return [before, after];
  };
  // The new round lasts 7 days, of which one second has passed.
  expect(textsAroundMidnight(TabType.loop)).toEqual(['00时01分00秒', '6天23时59分59秒']);
  expect(textsAroundMidnight(TabType.daily)).toEqual(['今日充值6元', '今日充值30元']);
});
