/*
 * Takes one player through the investment plans on a simulated clock and checks after each step
 * which tabs, red dot and countdown the model gives. Bought plans and claims arrive as server
 * messages, while `goToDay` moves the time. The steps build on each other, because the model is
 * shared and keeps what the last message left in it.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { receive, serveTables } from '../../../../tests/items';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { InvestModel } from './InvestModel';
import { InvestService } from './InvestService';

const DAY = 86_400;
/** The type of the plan that counts login days. */
const LOGIN = 12;
/** The type of the plan that requires reincarnation levels. */
const REINCARNATION = 13;
const model = InvestModel.ins();
const row = (id: number, type: number, level: number) => ({ id, type, level, reward: [] });
/** The server sends the bought plans and the claimed rewards. */
const receiveInvestments = (record: object) =>
  receive(Commands.C2504, (bytes) => bytes.writeUTFString(JSON.stringify(record)));
/** Sets the clock to the middle of a server day. */
const goToDay = (day: number) => {
  // Day 1 begins at `openTime`, so day 2 lies 1.5 × 86,400 = 129,600 seconds after it.
  GConst.MY_LOGIN_INFO.serverTime = GConst.MY_LOGIN_INFO.openTime + (day - 0.5) * DAY;
};
const tabs = () => model.getTabs().map(({ type }) => type);

beforeEach(() => {
  vi.restoreAllMocks();
  const plan = (type: number, limit: number) => ({
    id: type,
    type,
    limit,
    mid: 1,
    subType: 0,
    name: '',
    cost: 5,
  });
  serveTables({
    InvestCost: { 1: plan(1, 99), 2: plan(LOGIN, 3), 3: plan(REINCARNATION, 9) },
    SystemInvest: { 1: row(1, LOGIN, 1), 2: row(2, LOGIN, 3), 3: row(3, REINCARNATION, 2) },
  });
  vi.spyOn(ViewOpenManager.ins(), 'isOpenByWinId').mockReturnValue(true);
  GConst.MY_LOGIN_INFO.openTime = 1_000_000;
  goToDay(2);
  Object.assign(RoleModel.ins().info, { loginday: 6, zslevel: 1 });
  InvestService.ins();
});

it('shows plans while they are sold, and bought ones until all rewards are claimed', () => {
  // This must stay ahead of the first message: `beforeEach` sets the clock and the tables again,
  // but not the shared model.
  expect(model.hasInvestIcon()).toBe(false);
  receiveInvestments({ invest: [], reward: [] });
  // The login plan has limit 3, so 1.5 days of its sale are left, and the text gives only the
  // whole day.
  expect([tabs(), model.hasRed(), model.getInvestStr()]).toEqual([[LOGIN, REINCARNATION], true, '1天后结束']);
  for (const type of [LOGIN, REINCARNATION]) model.markSeen(type);
  expect(model.hasRed()).toBe(false);
  // The sale of the first plan ends exactly when its countdown reaches 0.
  GConst.MY_LOGIN_INFO.serverTime = GConst.MY_LOGIN_INFO.openTime + 3 * 86_400;
  expect(tabs()).toEqual([REINCARNATION]);
  goToDay(4);
  expect(tabs()).toEqual([REINCARNATION]);
  // Login day 6 with a plan begun on login day 5 gives 6 − 5 + 1 = 2 days. That reaches level 1 of
  // reward 1 but not level 3 of reward 2, so claiming reward 1 is enough to clear the red dot.
  receiveInvestments({ invest: [LOGIN], reward: [], loginDay: 5 });
  expect([tabs(), model.hasRed()]).toEqual([[LOGIN, REINCARNATION], true]);
  receiveInvestments({ invest: [LOGIN], reward: [1], loginDay: 5 });
  expect([tabs(), model.hasRed()]).toEqual([[LOGIN, REINCARNATION], false]);
  receiveInvestments({ invest: [LOGIN], reward: [1, 2], loginDay: 5 });
  goToDay(10);
  expect([tabs(), model.hasInvestIcon()]).toEqual([[], false]);
});
