import { beforeEach, expect, it, vi } from 'vitest';
import { receive, serveTables } from '../../../../tests/items';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { InvestModel } from './InvestModel';
import { InvestService } from './InvestService';

const DAY = 86_400;
const LOGIN = 12;
const TURNS = 13;
const model = InvestModel.ins();
const row = (id: number, type: number, level: number) => ({ id, type, level, reward: [] });
const tell = (record: object) =>
  receive(Commands.C2504, (bytes) => bytes.writeUTFString(JSON.stringify(record)));
const toDay = (day: number) => {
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
    InvestCost: { 1: plan(1, 99), 2: plan(LOGIN, 3), 3: plan(TURNS, 9) },
    SystemInvest: { 1: row(1, LOGIN, 1), 2: row(2, LOGIN, 3), 3: row(3, TURNS, 2) },
  });
  vi.spyOn(ViewOpenManager.ins(), 'isOpenByWinId').mockReturnValue(true);
  GConst.MY_LOGIN_INFO.openTime = 1_000_000;
  toDay(2);
  Object.assign(RoleModel.ins().info, { loginday: 6, zslevel: 1 });
  InvestService.ins();
});

it('offers plans while they are sold, and keeps bought ones until all is taken', () => {
  expect(model.hasInvestIcon()).toBe(false);
  tell({ invest: [], reward: [] });
  expect([tabs(), model.hasRed(), model.getInvestStr()]).toEqual([[LOGIN, TURNS], true, '1天后结束']);
  for (const type of [LOGIN, TURNS]) model.see(type);
  expect(model.hasRed()).toBe(false);
  // In the second in which its countdown ends it is sold no more.
  GConst.MY_LOGIN_INFO.serverTime = GConst.MY_LOGIN_INFO.openTime + 3 * 86_400;
  expect(tabs()).toEqual([TURNS]);
  toDay(4);
  expect(tabs()).toEqual([TURNS]);
  tell({ invest: [LOGIN], reward: [], loginDay: 5 });
  expect([tabs(), model.hasRed()]).toEqual([[LOGIN, TURNS], true]);
  tell({ invest: [LOGIN], reward: [1], loginDay: 5 });
  expect([tabs(), model.hasRed()]).toEqual([[LOGIN, TURNS], false]);
  tell({ invest: [LOGIN], reward: [1, 2], loginDay: 5 });
  toDay(10);
  expect([tabs(), model.hasInvestIcon()]).toEqual([[], false]);
});
