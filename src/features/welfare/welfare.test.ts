/*
 * Tests the welfare rewards by sending hand-made server answers through the normal receiving path
 * and then reading the models. `reply` encodes an answer and gives it to `M2666Server`, and the
 * handlers installed before each test carry it into the models. `model` is one shared object for
 * the whole run, so what a test leaves in it stays until another answer or assignment replaces it;
 * a new test must set up the state it depends on. The last test also drives a panel, to check what
 * a click leads to once its answer arrives.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, recordRequests, serveTables } from '../../../tests/items';
import { ConfigData } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { registries } from '../../core/registries';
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
import { contribute } from './contribute';
import { handleBenefitReplies } from './replies';
import type { SignInPanel } from './SignInPanel';

contribute();
const model = BenefitsModel.ins();
/**
 * In seconds: the online test adds 10 to it and steps the clock by about 10,000 ms.
 */
const NOW = 1_000_000;

/** The server sends an answer. `type` and `sub` are the numbers of the message. */
function reply(type: number, sub: number, value: unknown): void {
  // A string goes out unchanged, so a test can send a bare result such as '1' or JSON that is cut
  // off.
  const text = typeof value === 'string' ? value : JSON.stringify(value);
  const bytes = new GameByteArray().writeUint32(type).writeUint32(sub).writeUTFString(text);
  M2666Server.ins().receive(Commands.C2040, new GameByteArray(bytes.buffer.slice()));
}

const gift = (index: number, type: number, conditon: number) => ({ index, type, conditon, rewardList: [] });
/**
 * The chest needs `sign_day` sign-ins; `flag` 1 means that it was opened already. With 4 sign-ins,
 * `chest(3, 1)` and `chest(7, 0)` leave nothing to open; with 7 the second one can be opened.
 */
const chest = (sign_day: number, flag: number) => ({ sign_day, flag, items: [{ itemid: 5, num: 2 }] });

beforeEach(() => {
  handleBenefitReplies();
  vi.restoreAllMocks();
  // Set again for each test because the online test moves the time forward.
  GConst.MY_LOGIN_INFO.serverTime = NOW;
  ConfigData.ins().LevelGift = { 1: gift(1, 0, 10), 2: gift(2, 0, 60), 3: gift(3, 1, 1) };
});

describe('red dots of the daily rewards', () => {
  it('mark the sign-ins only after the chests have arrived', () => {
    model.isSignReq = false;
    reply(29, 2, { signin: 3, isSignin: 0, month: 5, again: 0 });
    expect(model.hasSignInRed()).toBe(false);
    reply(29, 4, [chest(3, 1), chest(7, 0)]);
    expect(model.hasSignInRed()).toBe(true);
  });

  it.each([
    ['no chest can be opened', 4, 0, 0, false],
    ['a chest can be opened', 7, 0, 0, true],
    ['a recharge allows a second claim', 4, 0, 100, true],
    ["today's reward was claimed twice", 4, 1, 100, false],
  ])('mark the sign-ins correctly after a sign-in: %s', (_name, signin, again, money, isRed) => {
    ActivityModel.ins().setTodayMonryNum(money);
    reply(29, 2, { signin, isSignin: 1, month: 5, again });
    reply(29, 4, [chest(3, 1), chest(7, 0)]);
    expect(model.hasSignInRed()).toBe(isRed);
    // The chests may arrive first.
    model.checkCount = 0;
    reply(29, 4, [chest(3, 1), chest(7, 0)]);
    reply(29, 2, { signin, isSignin: 1, month: 5, again });
    expect(model.hasSignInRed()).toBe(isRed);
  });

  it("disappear after the second claim of today's reward, and return the next day", () => {
    ActivityModel.ins().setTodayMonryNum(100);
    // Without chests, only the second claim can cause the red dot here.
    reply(29, 4, []);
    reply(29, 2, { signin: 4, isSignin: 1, month: 5, again: 0 });
    // A double click sends two requests, and the server refuses the second one.
    for (const result of ['1', '0']) reply(29, 3, result);
    expect(model.hasSignInRed()).toBe(false);
    // `again: 0` stands for the new day. The recharge of 100 still counts, so a second claim is
    // possible again.
    reply(29, 2, { signin: 5, isSignin: 1, month: 5, again: 0 });
    expect(model.hasSignInRed()).toBe(true);
  });

  it('appear without a message of the server when the player has been online long enough', () => {
    const price = [100, 200].map((needtime, i) => ({ type: i + 1, needtime, items: [] }));
    reply(6, 1, { online: 90, flag: 0, price });
    const redDots: boolean[] = [];
    const owner = {};
    Observer.ins().register(operationEvents.ACTIVITY_RED_UPDATE, owner, () =>
      redDots.push(model.hasOnlineAwardRed()),
    );
    expect(model.hasOnlineAwardRed()).toBe(false);
    // 90 seconds online plus 10 reach the first `needtime` of 100. The 101 steps of 100 ms take
    // the clock just past these 10 seconds.
    GConst.MY_LOGIN_INFO.serverTime = NOW + 10;
    for (let i = 0; i < 101; i++) Clock.step(100);
    // The single `true` shows that the event came once, and that the model was already up to date
    // when the listener ran.
    expect([model.onlineTime, redDots]).toEqual([100, [true]]);
    Observer.ins().offAllCaller(owner);
    // With `flag` 1 the first reward is claimed, and 150 seconds are too few for the second, which
    // needs 200.
    reply(6, 1, { online: 150, flag: 1, price });
    expect(model.hasOnlineAwardRed()).toBe(false);
  });
});

it('lists claimed level gifts last', () => {
  Object.assign(RoleModel.ins().info, { level: 59, zslevel: 0 });
  // 5 is binary 101, one bit for each gift from the lowest up: gifts 1 and 3 are claimed, gift 2
  // isn't.
  reply(142, 1, '5');
  expect(model.levelAwardArr.map(({ index, target }) => [index, target])).toEqual([
    [2, 0],
    [1, 1],
    [3, 1],
  ]);
  expect(model.hasLevelAwardRed()).toBe(false);
  // No new answer is sent: the red dot must follow the player's current level, and gift 2 needs
  // 60.
  RoleModel.ins().info.level = 60;
  expect(model.hasLevelAwardRed()).toBe(true);
});

it('keeps the chests when an answer is broken', () => {
  reply(29, 4, [chest(3, 1)]);
  reply(29, 4, '[{"sign_day":');
  // The first answer survives, with its items turned into pairs of id and number.
  expect(model.awardData).toEqual([{ sign_day: 3, flag: 1, items: [[5, 2]] }]);
});

it.each([
  ['nothing claimed on the first day', 1, 0, true, true],
  ['all reached days claimed', 3, 0b111, false, true],
  ['all seven days claimed', 9, 0b1111111, false, false],
])('reads the rewards of the first seven days: %s', (_name, logindays, flag, canClaim, isAnyLeft) => {
  reply(140, 1, { logindays, flag });
  const days = SevenDayModel.ins();
  const hasIcon = registries.icons.isShown(GConst.WINDOW_MODULE_LOGIN_REWARD);
  // In these cases `isSevenDayOver` is true while a reward is left, even one for a day not yet
  // reached, and the icon is shown just as long.
  const shown = [RoleModel.ins().info.loginday, days.hasSevenDay(), days.isSevenDayOver(), hasIcon];
  expect(shown).toEqual([logindays, canClaim, isAnyLeft, isAnyLeft]);
});

it('asks for the chests again after one was opened, however late the answer arrives', () => {
  bindCells('Benefits');
  BeneFitsExBinder.bindAll();
  serveTables({ Sign: {} });
  reply(29, 2, { signin: 7, isSignin: 1, month: 5, again: 0 });
  reply(29, 4, [chest(3, 0)]);
  const panel = Packages.create(UI_view4.URL) as SignInPanel;
  recordRequests();
  panel.show();
  panel.m_btn0.raise('click');
  // Lets six seconds pass between the click and the answer, so a request that depended on a short
  // wait would be missed.
  Clock.step(6000);
  // The spy starts after the panel was shown and clicked, so it counts only calls that follow the
  // answer.
  const ask = vi.spyOn(model, 'askForSignIns');
  reply(29, 5, '1');
  expect(ask).toHaveBeenCalledTimes(1);
  panel.hide();
});
