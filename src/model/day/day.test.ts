/*
 * Feeds hand-built server messages to the day and recharge services and checks what reaches the
 * shared activity model, the hooks, the observers and the outgoing requests. A payload must be
 * written in the order in which the handler reads it, since its values carry no names. The later
 * tests set the model through such messages, or set the server clock directly, and then ask it
 * which gifts and activities are open.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { receive, recordRequests, serveTables } from '../../../tests/items';
import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { serverDate, serverTimeAt } from '../../core/serverDate';
import { Commands } from '../../net/Commands';
import { ActivityModel } from './ActivityModel';
import { DayUpdateService } from './DayUpdateService';
import { type DayData, dayData } from './dayData';
import { RechargeService } from './RechargeService';

const DAY = 86_400;
const model = ActivityModel.ins();

beforeEach(() => {
  vi.restoreAllMocks();
  DayUpdateService.ins();
  RechargeService.ins();
});

it('a new day sets the clock and hands the data to all features before it is announced', () => {
  recordRequests();
  const events: unknown[] = [];
  // Reading `model.todayMoney` inside the hook proves that the service stores the money before it
  // runs `received`. The value 11 must therefore already be there.
  dayData.received.add(({ serverTime: _, ...day }: DayData) => events.push(day, model.todayMoney));
  Observer.ins().register(GameEvent.THE_DAY_UPDATE, events, () => events.push('begun'));
  // The values 1 to 14 follow the order of `DAY_DATA` after `serverTime`. The fourth and fifth
  // belong to the fields named "-", so 4 and 5 are absent from the expected object.
  const counts = Array.from({ length: 14 }, (_, i) => i + 1);
  const beginDay = () =>
    receive(Commands.C1308, (bytes) => {
      bytes.writeInt32(1_700_000_000);
      for (const count of counts) bytes.writeInt32(count);
      bytes.writeUTFString('{"a":1}').writeUTFString('null');
    });
  const onLaterDay = vi.fn();
  dayData.turned.add(onLaterDay);
  beginDay();
  expect(events).toEqual([
    {
      enterNum: 1,
      buyNum: 2,
      donateTimes: 3,
      zhiLiaoNum: 6,
      guildBossNum: 7,
      killNum: 8,
      entryTimes: 9,
      bossNum: 10,
      todayMoney: 11,
      rechargeFlag: 12,
      hallFlag: 13,
      hallLoginDays: 14,
      achievements: '{"a":1}',
      liveness: 'null',
    },
    11,
    'begun',
  ]);
  expect(GConst.MY_LOGIN_INFO.serverTime).toBe(1_700_000_000);
  // `onLaterDay` doesn't run for the data of the login, because all features ask for their data at that time anyway.
  expect(onLaterDay).not.toHaveBeenCalled();
  // The second message counts as a new day because the first one set `hasBegun`, which the service
  // never resets.
  beginDay();
  expect(onLaterDay).toHaveBeenCalledOnce();
  Observer.ins().offAllCaller(events);
});

it('asks for the gifts of the first recharge once, after the player has recharged', () => {
  const requests = recordRequests();
  serveTables({ SponsorGift: { 1: { index: 1, limitRecharge: 600 } } });
  const receiveGifts = (day: number) =>
    receive(Commands.C2506, (bytes) => bytes.writeInt32(day).writeInt32(0));
  const receiveMoney = (money: number) =>
    receive(Commands.C2505, (bytes) => bytes.writeInt32(money).writeInt32(money).writeInt32(0).writeInt32(0));
  receiveGifts(0);
  receiveMoney(0);
  expect(requests.to(Commands.C2506)).toHaveLength(0);
  // 600 just reaches `limitRecharge`, so this message triggers the only request. The answer for
  // day 1 then keeps the 1200 from causing another.
  receiveMoney(600);
  receiveGifts(1);
  receiveMoney(1200);
  expect(requests.to(Commands.C2506)).toHaveLength(1);
});

it('shows notices of the server, escapes the tags in their values, and keeps codes', () => {
  const message = vi.spyOn(notices, 'message');
  serveTables({ Lang: { tips_1409_7: { des: '{0}击败了{1}，得到{2}' } } });
  // The "$&" in the second value would insert the matched placeholder if it were used as a plain
  // replacement string. The test expects it to stay as text, with only the ampersand escaped.
  receive(Commands.C1409, (bytes) =>
    bytes.writeInt32(7).writeUTFString('<b>甲').writeUTFString('乙$&').writeUTFString('##thing7##'),
  );
  expect(message).toHaveBeenCalledWith('&lt;b&gt;甲击败了乙$&amp;，得到##thing7##', 10);
});

it('finds the gifts for the first recharge that can be claimed', () => {
  const receiveGifts = (day: number, claimed: number) =>
    receive(Commands.C2506, (bytes) => bytes.writeInt32(day).writeInt32(claimed));
  // Day 2 is reached and the lowest bit marks the first gift as claimed, so only the second of the
  // three can be claimed.
  receiveGifts(2, 0b001);
  expect([model.isRed(), model.isRed(true), model.updateSupportGift()]).toEqual([
    [false, true, false],
    true,
    true,
  ]);
  receiveGifts(5, 0b111);
  expect([model.isRed(true), model.updateSupportGift()]).toEqual([false, false]);
});

// Columns: name, current server day, table row, whether the activity is open, and how many days
// after the opening date it ends, with −1 for no end. With `openTime` 3 and `duration` 2, days 3
// and 4 are open.
it.each([
  ['without an end is always open', 5, { timeType: 0 }, true, -1],
  ['is closed before its first day', 2, { timeType: 1, openTime: [3], duration: 2 }, false, 4],
  ['is open on its last day', 4, { timeType: 1, openTime: [3], duration: 2 }, true, 4],
  ['is closed after its last day', 5, { timeType: 1, openTime: [3], duration: 2 }, false, 4],
  [
    'is open in its second period',
    8,
    {
      timeType: 4,
      treasureOpen: [
        [0, 1, 3],
        [0, 7, 9],
      ],
    },
    true,
    9,
  ],
  [
    'is closed between two periods',
    5,
    {
      timeType: 4,
      treasureOpen: [
        [0, 1, 3],
        [0, 7, 9],
      ],
    },
    false,
    -1,
  ],
])('an activity %s', (_name, today, row, isOpen, endsAfter) => {
  serveTables({ CommercialActivity: { 7: { openTime: [], duration: 0, funcOpen: 1, ...row } } });
  // The other opening condition is forced to true, so that the dates alone decide.
  vi.spyOn(ViewOpenManager.ins(), 'checkOpenByKey').mockReturnValue(true);
  // The server was opened at noon, so its days begin at noon. Activities end at midnight.
  const opened = serverTimeAt({ year: 2024, month: 5, day: 1 }, 12);
  // Day 1 is the opening day itself, hence `today - 1`. Day 4 becomes one minute past noon, three
  // dates after the opening.
  Object.assign(GConst.MY_LOGIN_INFO, { openTime: opened, serverTime: opened + DAY * (today - 1) + 60 });
  expect(model.getActivityOpen(7)).toBe(isOpen);
  // Going through `serverDate` drops the noon offset: 4 days after the first of the month gives
  // the midnight at which the fifth begins.
  const end = endsAfter < 0 ? -1 : serverTimeAt(serverDate(opened + DAY * endsAfter));
  expect(model.getOutTime(7)).toBe(end);
});
