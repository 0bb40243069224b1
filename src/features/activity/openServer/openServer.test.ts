/*
 * Feeds the models of the server-opening activities with small config tables and imitated server
 * messages, then reads back tabs, reward states and red marks. Before each test, the tables are
 * served anew, the clock is set to day 3 and the services are created; a test then sends its
 * messages and queries the models. The models come from `ins()`, so a test sends the state it
 * relies on itself.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { receive, recordRequests, serveTables } from '../../../../tests/items';
import { GConst } from '../../../core/GConst';
import { Clock } from '../../../engine';
import { ActivityModel, type CommercialActivityRow } from '../../../model/day/ActivityModel';
import { RankingService } from '../../../model/role/RankingService';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { InvestModel } from '../../welfare/invest/InvestModel';
import { InvestService } from '../../welfare/invest/InvestService';
import { DailyRechargeModel } from '../../welfare/recharge/DailyRechargeModel';
import { DailyRechargeService } from '../../welfare/recharge/DailyRechargeService';
import { OpenServerService } from './OpenServerService';
import { ServerStartActModel } from './ServerStartActModel';

const DAY = 86_400;
const model = ServerStartActModel.ins();
/**
 * `sort` falls as the id rises (id 5 gets 5, id 1 gets 9), so the expected tab lists run from the
 * highest id to the lowest.
 */
const activity = (id: number, type: number, timeType: number, openTime: number[], duration: number) => ({
  id,
  type,
  timeType,
  openTime,
  duration,
  name: `${id}`,
  sort: 10 - id,
  funcOpen: 0,
  treasureOpen: [],
});
const step = (id: number, num: number, quota: number) => ({ id, activityId: 5, type: 1, num, quota });
/**
 * The default days cover every day tested here. Tier 3 is limited to day 9, so it must be missing
 * from the list on day 3.
 */
const tier = (id: number, rmb: number, day = [1, 99]) => ({ id, rmb, day, items: [] });
/** Sets the server's clock to the middle of a server day. */
const toDay = (day: number) => {
  GConst.MY_LOGIN_INFO.serverTime = GConst.MY_LOGIN_INFO.openTime + (day - 0.5) * DAY;
};
const sendNumbers = (command: Commands, ...numbers: number[]) =>
  receive(command, (bytes) => {
    for (const number of numbers) bytes.writeInt32(number);
  });
const sendJson = (command: Commands, record: object) =>
  receive(command, (bytes) => bytes.writeUTFString(JSON.stringify(record)));

beforeEach(() => {
  vi.restoreAllMocks();
  // Must be set before `toDay`, which counts from it: day 3 becomes 1,000,000 + 2.5 × 86,400 =
  // 1,216,000.
  GConst.MY_LOGIN_INFO.openTime = 1_000_000;
  toDay(3);
  serveTables({
    CommercialActivity: {
      1: activity(1, 1, 0, [2], 0),
      2: activity(2, 6, 1, [3], 4),
      3: activity(3, 20, 3, [1, 3], 7),
      4: activity(4, 4, 4, [1], 9),
      5: activity(5, 3, 0, [1], 0),
    },
    LevelRank: { 1: step(1, 10, 5), 2: step(2, 50, 5), 3: step(3, 20, 5) },
    DailyRecharge: { 1: tier(1, 3000), 2: tier(2, 600), 3: tier(3, 100, [9, 9]) },
    DailySumRecharge: { 1: { id: 1, day: 2, items: [] } },
    GoldTree: { 5: { id: 5, exploderate: 2 }, 6: { id: 6, exploderate: 1 }, 10: { id: 10, exploderate: 2 } },
    SystemInvest: { 1: { id: 1, type: 2, level: 0 }, 2: { id: 2, type: 2, level: 4 } },
    InvestCost: { 1: { id: 2, type: 2 } },
  });
  RoleModel.ins().info.level = 30;
  OpenServerService.ins();
  DailyRechargeService.ins();
  InvestService.ins();
});

// The days lie around the limits: activity 2 starts on day 3 and lasts 4 days, so it is there on
// days 3 and 6, but not on 2 or 7. Activity 4 is expected on none of these days.
it.each([
  [1, [5, 3]],
  [2, [5, 3, 1]],
  [3, [5, 3, 2, 1]],
  [6, [5, 2, 1]],
  [7, [5, 3, 1]],
  [11, [5, 1]],
  [14, [5, 3, 1]],
])('holds on day %i the activities %j', (day, expected) => {
  toDay(day);
  expect(model.getTabList().map(({ id }) => id)).toEqual(expected);
});

it('shows which rewards of a level race are left, and hides the race when the player can’t get any more', () => {
  // States of a race reward: 0 can be claimed, 1 isn't reached yet, 3 has none left. At level 30,
  // step 1 (level 10) is reached and step 2 (level 50) isn't; step 3 would be reached, but the
  // server reports 0 left.
  const states = () => model.races.getActDataList(5).map((row) => [row.id, model.races.stateOf(row)]);
  sendJson(Commands.C2688, { rank_info: [[3, 0]] });
  sendJson(Commands.C2689, { rank_level: [[2, 0]] });
  expect([states(), model.races.checkRedByActId(5)]).toEqual([
    [
      [1, 0],
      [2, 1],
      [3, 3],
    ],
    true,
  ]);
  // Steps 1 and 2 are now claimed and step 3 has none left, so the tab has to disappear too.
  sendJson(Commands.C2689, {
    rank_level: [
      [1, 1],
      [2, 1],
    ],
  });
  expect([model.races.checkRedByActId(5), model.getTabList().some(({ id }) => id === 5)]).toEqual([
    false,
    false,
  ]);
});

it('marks a reward for recharging as claimed when the server has accepted the claim', () => {
  const daily = DailyRechargeModel.ins();
  // Here 0 means not reached, 1 claimable and 2 claimed, unlike in the level race. The 1000
  // recharged lies between the tiers of 600 and 3000.
  const states = () => daily.getDailyRechargeCfg().map((row) => [row.id, daily.stateOf(row)]);
  const requests = recordRequests();
  sendNumbers(Commands.C2568, 0, 1000, 1);
  expect([states(), ActivityModel.ins().todayMoney]).toEqual([
    [
      [2, 1],
      [1, 0],
    ],
    1000,
  ]);
  // The server refuses with 0 first and accepts with 1 afterwards. The check at the start of the
  // second turn proves that a refusal leaves the reward claimable.
  for (const result of [0, 1]) {
    expect(daily.hasDayRecRed()).toBe(true);
    DailyRechargeService.ins().claimToday(2);
    receive(Commands.C2569, (bytes) => bytes.writeUint8(result));
  }
  expect([states()[0], daily.hasDayRecRed(), requests.to(Commands.C2569).length]).toEqual([[2, 2], false, 2]);
  sendNumbers(Commands.C2568, 1, 1000, 2, 0);
  expect(daily.hasDayRecRed()).toBe(true);
  // The message ends after its first number; the days must then read as 0 instead of keeping their
  // former value.
  sendNumbers(Commands.C2568, 1);
  expect([daily.days, daily.hasDayRecRed()]).toEqual([0, false]);
});

it('lets the player claim the first reward of a fund as soon as he has bought it', () => {
  const states = () =>
    InvestModel.ins()
      .getDataByType(2)
      .map((row) => InvestModel.ins().getState(row));
  sendJson(Commands.C2504, { invest: [], reward: [] });
  expect([states(), model.hasFaBaoJiJinRed()]).toEqual([[4, 3], false]);
  sendJson(Commands.C2504, { invest: [2], reward: [] });
  // Once the fund is bought, the row of level 0 is claimable (1). The row of level 4 stays at 0
  // although the role has level 30, so its level isn't compared with the role's.
  expect([states(), model.hasFaBaoJiJinRed()]).toEqual([[1, 0], true]);
  // JSON that is cut off must not throw, nor keep the next message from being read.
  receive(Commands.C2504, (bytes) => bytes.writeUTFString('{"inv'));
  sendJson(Commands.C2504, { invest: [2], reward: [1] });
  expect([states(), model.hasFaBaoJiJinRed()]).toEqual([[2, 0], false]);
});

// Shakes 5 and 10 have a rate above 1. From 6 on it takes 10 - 6 = 4 more shakes; after the last
// such row the result is 0.
it.each([
  [3, 2],
  [5, 0],
  [6, 4],
  [11, 0],
])('counts the shakes from number %i to the next one with multiplied gold', (next, expected) => {
  sendNumbers(Commands.C2826, next, 12);
  expect(model.getInBetWeenTimes()).toBe(expected);
});

it.each([
  [92, '92'],
  [500, '500'],
  [103_240, '3240'],
])('removes the server’s own digits from the number %i in a ranking: %s', (num, shown) => {
  // `setPlayers` drops players of any race but the selected one and compares the objects
  // themselves, so the test passes on what `select` returned.
  const race = model.rankings.select(6);
  model.rankings.setPlayers(race, [{ id: 1, rank: 1, playername: 'a', num }]);
  expect(model.rankings.playerAt(1)?.num).toBe(shown);
});

it('shows a ranking only while its own tab is open, also if the answer is late', () => {
  const answer = (name: string) =>
    receive(Commands.C2686, (bytes) =>
      bytes.writeUTFString(JSON.stringify({ list: [{ id: 1, rank: 1, playername: name, num: 5 }] })),
    );
  const first = () => model.rankings.playerAt(1)?.name;
  recordRequests();
  const siege = vi.fn();
  // The answers don't name their ranking, so their order decides: "a" belongs to ranking tab 6,
  // which has been left by then, "b" to the siege callback and "c" to tab 7.
  OpenServerService.ins().selectRanking(6);
  RankingService.ins().ask(14, siege);
  Clock.step(6000);
  OpenServerService.ins().selectRanking(7);
  answer('a');
  answer('b');
  expect([first(), siege.mock.calls.length]).toEqual([undefined, 1]);
  answer('c');
  expect(first()).toBe('c');
});

it('ends the sale of gift packs only if they are offered once', () => {
  const gifts = { id: 1, type: 1, openTime: [1], duration: 2 } as unknown as CommercialActivityRow;
  const endOf = (timeType: number) => model.endOf({ ...gifts, timeType }) > 0;
  expect([0, 1, 3].map(endOf)).toEqual([false, true, false]);
});
