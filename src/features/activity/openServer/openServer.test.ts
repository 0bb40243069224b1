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
const activity = (id: number, type: number, timeType: number, openTime: number[], duration: number) => ({
  ...{ id, type, timeType, openTime, duration, name: `${id}`, sort: 10 - id, funcOpen: 0, treasureOpen: [] },
});
const step = (id: number, num: number, quota: number) => ({ id, activityId: 5, type: 1, num, quota });
const tier = (id: number, rmb: number, day = [1, 99]) => ({ id, rmb, day, items: [] });
const toDay = (day: number) => {
  GConst.MY_LOGIN_INFO.serverTime = GConst.MY_LOGIN_INFO.openTime + (day - 0.5) * DAY;
};
const write = (command: Commands, ...numbers: number[]) =>
  receive(command, (bytes) => {
    for (const number of numbers) bytes.writeInt32(number);
  });
const json = (command: Commands, record: object) =>
  receive(command, (bytes) => bytes.writeUTFString(JSON.stringify(record)));

beforeEach(() => {
  vi.restoreAllMocks();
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

it.each([
  [1, [5, 3]],
  [2, [5, 3, 1]],
  [3, [5, 3, 2, 1]],
  [6, [5, 2, 1]],
  [7, [5, 3, 1]],
  [11, [5, 1]],
  [14, [5, 3, 1]],
])('holds on day %i what its table says', (day, expected) => {
  toDay(day);
  expect(model.getTabList().map(({ id }) => id)).toEqual(expected);
});

it('gives races to those who are quick enough, and hides them when nothing is left', () => {
  const states = () => model.races.getActDataList(5).map((row) => [row.id, model.races.stateOf(row)]);
  json(Commands.C2688, { rank_info: [[3, 0]] });
  json(Commands.C2689, { rank_level: [[2, 0]] });
  expect([states(), model.races.checkRedByActId(5)]).toEqual([
    [
      [1, 0],
      [2, 1],
      [3, 3],
    ],
    true,
  ]);
  json(Commands.C2689, {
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

it('marks a reward for recharging as taken once the server has given it', () => {
  const daily = DailyRechargeModel.ins();
  const states = () => daily.getDailyRechargeCfg().map((row) => [row.id, daily.stateOf(row)]);
  const requests = recordRequests();
  write(Commands.C2568, 0, 1000, 1);
  expect([states(), ActivityModel.ins().todayMoney]).toEqual([
    [
      [2, 1],
      [1, 0],
    ],
    1000,
  ]);
  for (const result of [0, 1]) {
    expect(daily.hasDayRecRed()).toBe(true);
    DailyRechargeService.ins().claimToday(2);
    receive(Commands.C2569, (bytes) => bytes.writeUint8(result));
  }
  expect([states()[0], daily.hasDayRecRed(), requests.to(Commands.C2569).length]).toEqual([[2, 2], false, 2]);
  write(Commands.C2568, 1, 1000, 2, 0);
  expect(daily.hasDayRecRed()).toBe(true);
  write(Commands.C2568, 1);
  expect([daily.days, daily.hasDayRecRed()]).toEqual([0, false]);
});

it('pays the first reward of a fund as soon as it is bought', () => {
  const states = () =>
    InvestModel.ins()
      .getDataByType(2)
      .map((row) => InvestModel.ins().getState(row));
  json(Commands.C2504, { invest: [], reward: [] });
  expect([states(), model.hasFaBaoJiJinRed()]).toEqual([[4, 3], false]);
  json(Commands.C2504, { invest: [2], reward: [] });
  expect([states(), model.hasFaBaoJiJinRed()]).toEqual([[1, 0], true]);
  receive(Commands.C2504, (bytes) => bytes.writeUTFString('{"inv'));
  json(Commands.C2504, { invest: [2], reward: [1] });
  expect([states(), model.hasFaBaoJiJinRed()]).toEqual([[2, 0], false]);
});

it.each([
  [3, 2],
  [5, 0],
  [6, 4],
  [11, 0],
])('counts from shake %i to the next great one', (next, expected) => {
  write(Commands.C2826, next, 12);
  expect(model.getInBetWeenTimes()).toBe(expected);
});

it.each([
  [92, '92'],
  [500, '500'],
  [103_240, '3240'],
])('shows the ranked number %i as %s', (num, shown) => {
  const race = model.rankings.turn(6);
  model.rankings.take(race, [{ id: 1, rank: 1, playername: 'a', num }]);
  expect(model.rankings.playerAt(1)?.num).toBe(shown);
});

it('shows each ranking under its own tab, however late it comes', () => {
  const answer = (name: string) =>
    receive(Commands.C2686, (bytes) =>
      bytes.writeUTFString(JSON.stringify({ list: [{ id: 1, rank: 1, playername: name, num: 5 }] })),
    );
  const first = () => model.rankings.playerAt(1)?.name;
  recordRequests();
  const siege = vi.fn();
  OpenServerService.ins().turnToRanking(6);
  RankingService.ins().ask(14, siege);
  Clock.step(6000);
  OpenServerService.ins().turnToRanking(7);
  answer('a');
  answer('b');
  expect([first(), siege.mock.calls.length]).toEqual([undefined, 1]);
  answer('c');
  expect(first()).toBe('c');
});

it('closes gift packs that come only once, and no others', () => {
  const gifts = { id: 1, type: 1, openTime: [1], duration: 2 } as unknown as CommercialActivityRow;
  const endOf = (timeType: number) => model.endOf({ ...gifts, timeType }) > 0;
  expect([0, 1, 3].map(endOf)).toEqual([false, true, false]);
});
