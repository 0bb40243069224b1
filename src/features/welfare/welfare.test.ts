import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, recordRequests, serveTables } from '../../../tests/items';
import { ConfigData } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { Clock } from '../../engine';
import { UI_view4 } from '../../gen/Benefits';
import { ActivityModel } from '../../model/day/ActivityModel';
import { SevenDayModel } from '../../model/day/SevenDayModel';
import { RoleModel } from '../../model/role/RoleModel';
import { Commands } from '../../net/Commands';
import { GameByteArray } from '../../net/GameByteArray';
import { M2666Server } from '../../net/M2666Server';
import { Packages } from '../../toolkit';
import { BeneFitsExBinder } from './BeneFitsExBinder';
import { BenefitsModel } from './BenefitsModel';
import { answerBenefits } from './replies';
import type { SignInPanel } from './SignInPanel';

const model = BenefitsModel.ins();
const NOW = 1_000_000;

function reply(type: number, sub: number, value: unknown): void {
  const text = typeof value === 'string' ? value : JSON.stringify(value);
  const bytes = new GameByteArray().writeUint32(type).writeUint32(sub).writeUTFString(text);
  M2666Server.ins().receive(Commands.C2040, new GameByteArray(bytes.buffer.slice()));
}

const gift = (index: number, type: number, conditon: number) => ({ index, type, conditon, rewardList: [] });
const box = (sign_day: number, flag: number) => ({ sign_day, flag, items: [{ itemid: 5, num: 2 }] });

beforeEach(() => {
  answerBenefits();
  vi.restoreAllMocks();
  GConst.MY_LOGIN_INFO.serverTime = NOW;
  Object.assign(ConfigData.ins(), { LevelGift: { 1: gift(1, 0, 10), 2: gift(2, 0, 60), 3: gift(3, 1, 1) } });
});

describe('red dots', () => {
  it('show signing in only once the chests are known', () => {
    model.isSignReq = false;
    reply(29, 2, { signin: 3, isSignin: 0, month: 5, again: 0 });
    expect(model.hasSignInRed()).toBe(false);
    reply(29, 4, [box(3, 1), box(7, 0)]);
    expect(model.hasSignInRed()).toBe(true);
  });

  it.each([
    ['signed, nothing to open', 4, 0, 0, false],
    ['signed, a chest to open', 7, 0, 0, true],
    ['recharged, so today counts twice', 4, 0, 100, true],
    ['taken twice', 4, 1, 100, false],
  ])('%s', (_name, signin, again, money, isRed) => {
    ActivityModel.ins().setTodayMonryNum(money);
    reply(29, 2, { signin, isSignin: 1, month: 5, again });
    reply(29, 4, [box(3, 1), box(7, 0)]);
    expect(model.hasSignInRed()).toBe(isRed);
  });

  it("go out with today's second reward, and light again tomorrow", () => {
    ActivityModel.ins().setTodayMonryNum(100);
    reply(29, 4, []);
    reply(29, 2, { signin: 4, isSignin: 1, month: 5, again: 0 });
    // The second click of a double one is refused.
    for (const result of ['1', '0']) reply(29, 3, result);
    expect(model.hasSignInRed()).toBe(false);
    reply(29, 2, { signin: 5, isSignin: 1, month: 5, again: 0 });
    expect(model.hasSignInRed()).toBe(true);
  });

  it('come by themselves when the time online is reached', () => {
    const price = [100, 200].map((needtime, i) => ({ type: i + 1, needtime, items: [] }));
    reply(6, 1, { online: 90, flag: 0, price });
    const marks: boolean[] = [];
    const owner = {};
    Observer.ins().register(operationEvents.ACTIVITY_RED_UPDATE, owner, () =>
      marks.push(model.hasOnlineAwardRed()),
    );
    expect(model.hasOnlineAwardRed()).toBe(false);
    GConst.MY_LOGIN_INFO.serverTime = NOW + 10;
    for (let i = 0; i < 101; i++) Clock.step(100);
    expect([model.onlineTime, marks]).toEqual([100, [true]]);
    Observer.ins().offAllCaller(owner);
    reply(6, 1, { online: 150, flag: 1, price });
    expect(model.hasOnlineAwardRed()).toBe(false);
  });
});

it('puts claimed level gifts last', () => {
  Object.assign(RoleModel.ins().info, { level: 59, zslevel: 0 });
  reply(142, 1, '5');
  expect(model.levelAwardArr.map(({ index, target }) => [index, target])).toEqual([
    [2, 0],
    [1, 1],
    [3, 1],
  ]);
  expect(model.hasLevelAwardRed()).toBe(false);
  RoleModel.ins().info.level = 60;
  expect(model.hasLevelAwardRed()).toBe(true);
});

it('keeps what it knows when a reply is broken', () => {
  reply(29, 4, [box(3, 1)]);
  reply(29, 4, '[{"sign_day":');
  expect(model.awardData).toEqual([{ sign_day: 3, flag: 1, items: [[5, 2]] }]);
});

it.each([
  ['one day, nothing claimed', 1, 0, true, true],
  ['all reached days claimed', 3, 0b111, false, true],
  ['all seven claimed', 9, 0b1111111, false, false],
])('knows of the first seven days: %s', (_name, logindays, flag, hasOne, isOffered) => {
  reply(140, 1, { logindays, flag });
  const days = SevenDayModel.ins();
  expect([RoleModel.ins().info.loginday, days.hasSevenDay(), days.isSevenDayOver()]).toEqual([
    ...[logindays, hasOne, isOffered],
  ]);
});

it('asks how the chests stand once one is open, however late the answer comes', () => {
  bindCells('Benefits');
  BeneFitsExBinder.bindAll();
  serveTables({ Sign: {} });
  reply(29, 2, { signin: 7, isSignin: 1, month: 5, again: 0 });
  reply(29, 4, [box(3, 0)]);
  const panel = Packages.create(UI_view4.URL) as SignInPanel;
  recordRequests();
  panel.show();
  panel.m_btn0.raise('click');
  Clock.step(6000);
  const ask = vi.spyOn(model, 'askForSignIns');
  reply(29, 5, '1');
  expect(ask).toHaveBeenCalledTimes(1);
  panel.hide();
});
