/*
 * Runs the bounty window, its two tabs and the notice about first drops against a fake server.
 * Test tables are served first, then the feature and its services are started once for the whole
 * run. A test usually feeds packets in through `receive`, lets the clock run with `pass`, and
 * checks the recorded requests, the models and the views. The models, windows and clock are shared
 * by the tests. `beforeEach` resets only part of that state, so the bounty progress of one test is
 * still there in the next.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { addMonster, openMap } from '../../../../tests/scene';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { SceneDropItem } from '../../../figures/records';
import { BossRewardModel } from '../../../model/boss/BossRewardModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { otherSettings } from '../../../model/settings/otherSettings';
import { Commands } from '../../../net/Commands';
import { TargetSelectManager } from '../../../play/target/TargetSelectManager';
import { SceneObjEvent } from '../../../world/events';
import { contribute } from './contribute';
import { DropState, FirstExplodeModel } from './FirstExplodeModel';
import type { OfferRewardWin } from './OfferRewardWin';

const MY_ID = 7;
const group = (type: number, creatureIds: number[], levelLimit = 1) => ({
  type,
  sort: type,
  name: `组${type}`,
  bossReincarnation: 0,
  levelLimit,
  creatureIds,
  firstRewards: [[1, 1]],
});
const boss = (creatureId: number, tab = 1) => [
  creatureId,
  {
    creatureId,
    tab,
    subTab: 2,
    mapId: [101],
    name: `王${creatureId}`,
    level: 9,
    mod: 1,
    modleScale: '1,1',
  },
];
/** Number of pieces in the list of first drops. */
const PIECES = 25;
// Piece number p has the item id 99 + p. Item 101, the second piece, has the quota `ENDLESS`, the
// others can be won by 5 players. Group 3 needs level 50, while the tests play at level 20.
serveTables({
  BossNormal: { 1: { number: 3, normalRewards: [[1, 1]] } },
  BossRewardView: { 1: group(1, [11, 12]), 2: group(2, [13]), 3: group(3, [14], 50), 4: group(4, [15, 16]) },
  Boss: Object.fromEntries([11, 12, 13, 15, 16].map((id) => boss(id))),
  FirstEquip: Object.fromEntries(
    Array.from({ length: PIECES }, (_, i) => [
      i + 1,
      { id: i + 1, equipId: 100 + i, name: `剑${i}`, quota: i === 1 ? 999 : 5, goldReward: 8 },
    ]),
  ),
  ItemCfg: { 100: { entry: 100, name1: '剑', type: 1 }, 101: { entry: 101, name1: '剑', type: 1 } },
});
bindCells('OfferReward', 'Main');
vi.spyOn(ViewOpenManager.ins(), 'isOpenByWinId').mockReturnValue(true);
contribute();
registries.services.run();
const sent = recordRequests();
/**
 * Calls are only recorded here and open nothing. The helper `open` below goes through
 * `WindowManager` instead, so it still gets the real window.
 */
const opened = vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockImplementation(() => {});
const role = RoleModel.ins().info;
const clock = GConst.MY_LOGIN_INFO;
const windows = WindowManager.ins();

type GroupRecord = readonly [type: number, claimed: number, killed: number[]];
const sendBounties = (killsToday: number, records: readonly GroupRecord[], hasClaimedDay = 0) =>
  receive(Commands.C2680, (bytes) => {
    // The order must match `onAll`: first the two numbers of `readDay`, with the claimed flag
    // before the kills, then the number of groups.
    bytes.writeInt32(hasClaimedDay).writeInt32(killsToday).writeInt32(records.length);
    for (const [type, claimed, killed] of records) {
      bytes.writeInt32(type).writeInt32(claimed).writeInt32(killed.length);
      for (const creature of killed) bytes.writeInt32(creature);
    }
  });
const sendDrops = (
  first: number,
  infos: readonly (readonly [id: number, count: number, state: number])[],
  seconds = 60,
) =>
  receive(Commands.C2637, (bytes) => {
    bytes.writeInt32(infos.length);
    for (const numbers of infos) {
      for (const number of numbers) bytes.writeInt32(number);
    }
    // The places follow the entries, as `readPage` expects. Two entries from place 1 give 1 and 2;
    // an empty list with `first` 0 gives 0 and -1, which is ignored.
    bytes.writeInt32(first).writeInt32(first + infos.length - 1);
    // With 0 seconds the end time stays 0 instead of becoming the current time, so the event
    // counts as off.
    bytes.writeInt32(seconds && clock.serverTime + seconds);
  });
const pass = (milliseconds: number) => {
  // The clock moves in steps of 50 ms, so that timers which start other timers run in their turn.
  for (let gone = 0; gone < milliseconds; gone += 50) Clock.step(50);
};
const open = (data?: object): OfferRewardWin => {
  windows.openWindowEx(GConst.WINDOW_OFFER_REWARD, data ?? null);
  return windows.getView(GConst.WINDOW_OFFER_REWARD) as OfferRewardWin;
};

beforeEach(() => {
  windows.closeAll();
  Object.assign(role, { id: MY_ID, level: 20 });
  // Answers only add or replace places, so old ones would stay in the list without this.
  FirstExplodeModel.ins().dropInfos.clear();
  FirstExplodeModel.ins().endTime = 0;
  // This is longer than the 5000 ms pause of `refresh`. A delayed request from the test before
  // goes out now, and is then removed from `sent`.
  pass(6000);
  sent.clear();
  opened.mockClear();
});

it('rewards the player when all bosses of a group are dead, and shows him the next boss before that', () => {
  const stateOf = (group: number) => BossRewardModel.ins().getAwardBossRewardState(group);
  sendBounties(1, [
    [1, 0, [11]],
    [2, 0, [13]],
  ]);
  // Group 1 still lacks boss 12, group 2 is complete but not claimed, and group 4 has no record at
  // all.
  expect([1, 2, 4].map(stateOf)).toEqual([-1, 0, -1]);
  const panel = open({ tab: 1, subTab: 0 }).view.m_bossOfferReward;
  const { m_getReward, m_c1 } = panel.m_firstKill;
  // The third group isn't listed, because the player's level is too low.
  expect([panel.m_bossbtnlist.numItems, m_getReward.title]).toEqual([3, '前 往']);
  m_getReward.click();
  // Boss 11 is dead, so the button leads to boss 12, on map 101 of its row.
  expect(opened.mock.lastCall).toEqual([GConst.WINDOW_MODULE_BOSSFIGHT, [0, 2, 12, 101]]);

  open({ tab: 1, subTab: 1 });
  expect([panel.m_bossbtnlist.selectedIndex, m_getReward.title]).toEqual([1, '领 取']);
  m_getReward.click();
  m_getReward.click();
  // The second click sends nothing while the first claim waits. The bytes are the group number 2,
  // lowest byte first.
  expect(sent.to(Commands.C2681)).toEqual([[2, 0, 0, 0]]);
  // Only group 2 is in this answer; group 1 keeps its kill of boss 11.
  sendBounties(1, [[2, 1, [13]]]);
  expect([m_c1.selectedIndex, stateOf(2)]).toEqual([2, 1]);
  pass(600);
  // The page has selected the next group of which no boss was killed.
  expect(panel.m_bossbtnlist.selectedIndex).toBe(2);
});

it('gives the daily reward once when enough bosses are dead', () => {
  const button = () => open().view.m_bossOfferReward.m_Normal.m_dailyReward;
  // Two kills are one short of the 3 in `BossNormal`, so the click must not send a claim.
  sendBounties(2, []);
  button().click();
  expect(sent.to(Commands.C2683)).toHaveLength(0);
  sendBounties(3, []);
  expect(registries.icons.updateRed(GConst.WINDOW_OFFER_REWARD)).toBe(true);
  button().click();
  button().click();
  expect(sent.to(Commands.C2683)).toHaveLength(1);
  receive(Commands.C2682, (bytes) => bytes.writeInt32(1).writeInt32(3));
  expect(registries.icons.updateRed(GConst.WINDOW_OFFER_REWARD)).toBe(false);
});

it('shows that the player was too late for a piece, and hides the tab when the event is over', () => {
  const model = FirstExplodeModel.ins();
  sendDrops(1, [
    [100, 5, 1],
    [101, 5000, 0],
  ]);
  // For item 100 the quota of 5 is used up by 5 winners, so `claimable` turns into `gone`. Item
  // 101 is still `missing`, so nothing is red.
  expect([model.hasRed(), model.shownState({ entryId: 100, count: 5, state: 1 })]).toEqual([
    false,
    DropState.gone,
  ]);
  sendDrops(2, [[101, 5000, 1]]);
  // 5000 winners don't matter for an endless quota.
  expect(model.hasRed()).toBe(true);
  // An empty answer changes nothing, not even the end of the event.
  sendDrops(0, [], 0);
  expect(model.hasRed()).toBe(true);
  // No tab is asked for. The window picks the first drops because a reward waits there and none
  // among the bounties.
  const window = open();
  expect(window.isShowingFirstExplode()).toBe(true);
  sendDrops(2, [[101, 5000, 1]], 0);
  expect([window.isShowingFirstExplode(), window.view.m_tab2.visible, model.hasRed()]).toEqual([
    false,
    false,
    false,
  ]);
});

it('asks for the list again on a new day, and once for many drops', () => {
  const bus = Observer.ins();
  bus.notify(GameEvent.THE_DAY_UPDATE);
  const drop = Object.assign(new SceneDropItem(), { itemId: 100 });
  for (let i = 0; i < 3; i++) bus.notify(SceneObjEvent.ADD_ITEM, [drop]);
  // The new day has just sent a request, so the three drops must wait out the pause together.
  expect(sent.to(Commands.C2637)).toHaveLength(1);
  // The second request was only delayed.
  pass(5000);
  expect(sent.to(Commands.C2637)).toHaveLength(2);
});

it('shows the pieces only up to the first gap in the data', () => {
  // Place 100000 is beyond the 25 pieces and is dropped. Place 5 is stored below, but `known`
  // stops at the missing place 1.
  sendDrops(100_000, [[100, 0, 0]]);
  sendDrops(5, [[104, 0, 0]]);
  const { m_list } = open({ tab: 2 }).view.m_firstExplode;
  expect(m_list.numItems).toBe(0);
  sendDrops(1, [
    [100, 0, 0],
    [101, 0, 0],
  ]);
  expect(m_list.numItems).toBe(2);
});

it('asks for the list in parts, and for each part once', () => {
  const pieces = (first: number, last: number) =>
    Array.from({ length: last - first + 1 }, (_, i) => [99 + first + i, 0, 0] as const);
  // Bytes 0 and 4 are the lowest bytes of the two places, which is enough for numbers below 256.
  const asked = () => sent.to(Commands.C2637).map(([first, , , , last]) => [first, last]);
  sendDrops(1, pieces(1, 10));
  const { m_list } = open({ tab: 2 }).view.m_firstExplode;
  for (const last of [20, PIECES, PIECES]) {
    m_list.scrollToBottom();
    m_list.raise('scroll');
    // The second scroll must not ask again, because `known` is still behind the last requested
    // place.
    m_list.raise('scroll');
    sendDrops(last === 20 ? 11 : 21, pieces(last === 20 ? 11 : 21, last));
  }
  expect(asked()).toEqual([
    [1, 10],
    [11, 20],
    [21, PIECES],
  ]);
});

const isNoticeShown = () => featurePopups.peek('FirstDrops')?.isShowing ?? false;
/** An item drops on the map. Returns whether the notice is open then. */
const drop = (itemId: number, belong = MY_ID) => {
  Observer.ins().notify(SceneObjEvent.ADD_ITEM, [Object.assign(new SceneDropItem(), { itemId, belong })]);
  return isNoticeShown();
};

it('shows no notice for a piece that has dropped while the player had the list open', () => {
  sendDrops(1, [[100, 0, 0]]);
  otherSettings.firstDropTodayTip.restore(0);
  const window = open({ tab: 2 });
  drop(100);
  window.hideImmediately();
  // The last test waits just as long for a notice that does appear.
  pass(1100);
  expect(isNoticeShown()).toBe(false);
});

it('shows a notice for the player’s own drops with a reward, unless he has switched it off for today', () => {
  // The server is three days old, so that yesterday is a real day and not the 0 for "never
  // switched off".
  clock.openTime = clock.serverTime - 3 * 86_400;
  sendDrops(1, [
    [100, 0, 0],
    [101, 0, 2],
  ]);
  // Item 101 is already claimed, the second drop belongs to player 3, and 55 isn't in the list.
  // The wanted drop comes last because its notice stays open.
  expect([drop(101), drop(100, 3), drop(55), drop(100)]).toEqual([false, false, false, true]);
  pass(10_100);
  // Item 55 never opens a notice, so this drop only reads whether the old one has closed.
  expect([drop(55), opened.mock.lastCall]).toEqual([false, [GConst.WINDOW_OFFER_REWARD, { tab: 2 }]]);
  otherSettings.firstDropTodayTip.restore(clock.getServerDay());
  expect(drop(100)).toBe(false);
  otherSettings.firstDropTodayTip.restore(clock.getServerDay() - 1);
  expect(drop(100)).toBe(true);
  // The list doesn't open over a fight that the player fights by hand.
  openMap();
  addMonster(9, 51, 50);
  TargetSelectManager.ins().lock(9, true);
  opened.mockClear();
  pass(10_100);
  expect([isNoticeShown(), opened.mock.calls]).toEqual([false, []]);
  // The locked target is shared state that `beforeEach` doesn't clear.
  TargetSelectManager.ins().lock(9, false);
});

it('shows the notice after a fight, even if other items have dropped later', () => {
  const boss = vi.spyOn(windows, 'isShow').mockReturnValue(true);
  sendDrops(1, [[100, 0, 0]]);
  otherSettings.firstDropTodayTip.restore(0);
  // The later drop of 55 must not push out the notice that waits for 100.
  expect([drop(100), drop(55)]).toEqual([false, false]);
  boss.mockRestore();
  pass(1100);
  expect(isNoticeShown()).toBe(true);
});
