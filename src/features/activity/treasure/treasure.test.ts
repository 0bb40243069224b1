/*
 * Tests the treasure hunt through its real windows, service and model, with small tables in place
 * of the game's data. `receive` plays the server's messages and `sent` records the requests, so a
 * test usually sends a state, clicks, and compares texts or bytes. The model is shared by all
 * tests, which is why `beforeEach` puts the player's state and the treasure bag back to empty.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { singleton } from '../../../core/BaseClass';
import { ItemConst } from '../../../core/constants/ItemConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { serverTimeAt } from '../../../core/serverDate';
import { Clock } from '../../../engine';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { BagModel } from '../../../model/item/BagModel';
import { Commands } from '../../../net/Commands';
import { TipManager } from '../../../ui/tips/TipManager';
import { contribute } from './contribute';
import { cDay, getOldTime, lunarText } from './lunar';
import { TreasureEvent } from './TreasureEvent';
import { TreasureModel } from './TreasureModel';
import { TreasureRewardTip } from './TreasureRewardTip';
import { TreasureWin } from './TreasureWin';

const TOKEN = ItemConst.TreasuryItem;
const RING = 31;
const STONE = 32;
const item = (entry: number, name1: string) => ({ entry, name1, field4: '#ffffff', type: 0, displayId: 1 });
// Two details matter below. `STONE` has two rows in `TreasureShow`, so its total is 2 + 3 = 5. The
// goals in `TreasureDaily` are 10, 50 and 30, so they don't rise with the id.
serveTables({
  CommonParams: { 129: { Params: [500, 10] } },
  ItemCfg: {
    [TOKEN]: item(TOKEN, '令'),
    [ItemConst.TreasuryJifen]: item(ItemConst.TreasuryJifen, '积分'),
    [RING]: item(RING, '戒指'),
    [STONE]: item(STONE, '石头'),
  },
  Lang: {
    record_tips1: { des: '{0}获得{1}' },
    error_2823_3: { des: '宝库已满' },
    tips_2823_1: { des: '不足' },
    shop_tips1: { des: '太少' },
    shop_tips2: { des: '太多' },
    shop_tips3: { des: '{0}买{1}个{2}？' },
  },
  Treasure: { 1: { id: 1, count: 1, cost: [TOKEN, 1] }, 2: { id: 2, count: 10, cost: [TOKEN, 10] } },
  TreasureShow: {
    1: { reward: STONE, number: 2, sort: 2 },
    2: { reward: RING, number: 1, sort: 1 },
    3: { reward: STONE, number: 3, sort: 3 },
  },
  TreasureDaily: {
    1: { id: 1, drawTime: 10, reward: [[STONE, 1]] },
    2: { id: 2, drawTime: 50, reward: [[STONE, 2]] },
    3: { id: 3, drawTime: 30, reward: [[STONE, 3]] },
  },
  TreasureChange: {
    1: { id: 1, type: 1, aim: STONE, num: 1, count: 10, limitBuy: 0, explain: '' },
    2: { id: 2, type: 2, aim: RING, num: 1, count: 100, limitBuy: 5, explain: '' },
  },
});
bindCells('Treasure', 'Shop');
contribute();
// Creates `TreasureService`, whose constructor registers the handlers for the messages that the
// tests send with `receive`.
registries.services.run();
const sent = recordRequests();
const tip = vi.spyOn(notices, 'tip');
const model = TreasureModel.ins();
/** A list as the server writes it: first its length. */
const withLength = (...values: number[]) => [values.length, ...values];

/** The server sends the player's points, his draws today, and the rewards and shop items that he has got. */
function sendState(
  points: number,
  drawsToday: number,
  claimed: number[] = [],
  bought: [row: number, times: number][] = [],
): void {
  // The values must come in the order in which `onState` reads them. The list of purchases is
  // preceded by its number of pairs, not of integers: `[[2, 2]]` is written as 1, 2, 2.
  receive(Commands.C2817, (bytes) => {
    const fortune = 0;
    const all = [points, drawsToday, fortune, ...withLength(...claimed), bought.length, ...bought.flat()];
    for (const value of all) bytes.writeInt32(value);
  });
}

/**
 * The data choose the tab: `[0]` and `{ tab: 1 }` both open the first one, with the draws.
 */
function open(data: unknown): TreasureWin {
  const window = new TreasureWin();
  window.data = data;
  window.show();
  return window;
}

beforeEach(() => {
  // A negative end time makes the tab show its fixed text, so no countdown runs during the tests.
  vi.spyOn(ActivityModel.ins(), 'getOutTime').mockReturnValue(-1);
  BagModel.ins().saveContainerList(BagModel.ID_TREASURE, []);
  sendState(0, 0);
  // Cleared last, together with the notices, so that nothing from the preparation counts in a
  // test.
  sent.clear();
  tip.mockClear();
});

// Covers the three irregular names, for 10, 20 and 30, and days built from a tens and a units
// character.
it.each([
  [1, '初一'],
  [9, '初九'],
  [10, '初十'],
  [15, '十五'],
  [20, '二十'],
  [29, '廿九'],
  [30, '三十'],
])('names day %i of a lunar month %s', (day, name) => expect(cDay(day)).toBe(name));

it('shows the server’s date in the Chinese calendar', () => {
  // The first evening of the spring festival of 2026.
  expect(getOldTime(lunarText(serverTimeAt({ year: 2026, month: 2, day: 17 }, 23)))).toBe('正月初一');
  // The time after the space is dropped, and a text without 年 gives an empty string.
  expect([getOldTime('2024年十一月22 13:00:00'), getOldTime('11/22/2024')]).toEqual(['十一月廿二', '']);
});

it('shows how many of each grand prize are left, and ignores won prizes that the table doesn’t know', () => {
  const { view } = open({ tab: 1 });
  receive(Commands.C2815, (bytes) => {
    // 7 draws on the whole server, then two won rows: row 1 is a `STONE`, and row 99 isn't in the
    // table.
    for (const value of [7, ...withLength(1, 99)]) bytes.writeInt32(value);
  });
  const labels = [view.m_treasure.m_item0, view.m_treasure.m_item1].map((cell) => cell.m_num.text);
  // The ring comes first because its `sort` is lowest. One of the 5 stones is won, so 4 are left.
  expect([labels, view.m_treasure.m_serverMax.text]).toEqual([['1/1', '4/5'], '7/500']);
});

it('announces the red dot for the day’s rewards only when it appears or disappears', () => {
  const news = vi.fn();
  Observer.ins().register(TreasureEvent.UPDATA_RED_TREASURE, news, news);
  // 9 draws miss the lowest goal of 10, the tenth makes the dot appear, and 12 change nothing, so
  // there is one announcement.
  sendState(0, 9);
  sendState(0, 10);
  sendState(0, 12);
  expect(news).toHaveBeenCalledTimes(1);
  // With reward 1 claimed, 12 draws reach no other goal, so the dot disappears.
  sendState(0, 12, [1]);
  expect(news).toHaveBeenCalledTimes(2);
});

it('draws only with enough tokens and free cells, and not again before the answer', () => {
  const ways = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
  const { m_getBtn1, m_getBtn10 } = open([0]).view.m_treasure;
  // Without tokens, the click only shows how to obtain them.
  m_getBtn1.click();
  expect([ways.mock.lastCall?.[0], sent.to(Commands.C2818)]).toEqual([TOKEN, []]);
  put(BagModel.ID_PACK, 1, 1, TOKEN, 10);
  m_getBtn10.click();
  // The player's state doesn't answer a draw, so the next click sends nothing.
  sendState(0, 0);
  m_getBtn1.click();
  // Only the click for ten draws got through: row 2 as a little-endian 32-bit integer.
  expect(sent.to(Commands.C2818)).toEqual([[2, 0, 0, 0]]);
  // The refusal answers the draw and so allows another one.
  receive(Commands.C2823, (bytes) => bytes.writeByte(1));
  expect(tip.mock.lastCall?.[0]).toBe('不足');
  Clock.step(400);
  m_getBtn1.click();
  // Fills the treasure bag completely, so the last click is refused without a request and the
  // count stays at 2.
  for (let slot = 1; slot <= model.bagmax; slot++) put(BagModel.ID_TREASURE, slot, 1000 + slot, STONE);
  m_getBtn10.click();
  expect([sent.to(Commands.C2818).length, tip.mock.lastCall?.[0]]).toEqual([2, '宝库已满']);
});

it('claims a reward of the day with a click as soon as the player has drawn often enough', () => {
  sendState(0, 30, [1]);
  const rewards = singleton(TreasureRewardTip);
  rewards.open();
  const slots = [rewards.view.m_item1, rewards.view.m_item2, rewards.view.m_item3];
  // Reward 1 is claimed, reward 2 needs 50 draws and stays locked, and reward 3 needs exactly the
  // 30 that were made.
  expect(slots.map(({ m_c1 }) => m_c1.selectedIndex)).toEqual([1, 0, 2]);
  // Each slot is clicked twice, but the claim for reward 3 goes out once, because the service asks
  // once per subject until it gets an answer.
  for (const slot of [...slots, ...slots]) slot.m_item.click();
  expect(sent.to(Commands.C2820)).toEqual([[3, 0, 0, 0]]);
});

it.each([
  [13, 72],
  [73, 84],
])('shows the %i items of the treasure bag in a list of %i cells', (items, cells) => {
  for (let slot = 1; slot <= items; slot++) put(BagModel.ID_TREASURE, slot, slot, STONE);
  const { m_bag } = open([1]).view;
  // 13 items leave the list at 72 cells; the 73rd makes it grow by 12.
  expect([m_bag.m_list.numItems, m_bag.m_packNum.text]).toEqual([cells, `${items}/300`]);
});

it('lets the player buy items for points up to their limits', () => {
  const confirm = vi.spyOn(notices, 'confirm').mockImplementation(() => {});
  // 2 of the 5 allowed purchases of row 2 are used up, so 3 are left, and 300 points pay for
  // exactly those.
  sendState(300, 0, [], [[2, 2]]);
  const shop = open({ tab: 3 }).view.m_shop;
  const type = (text: string) => {
    shop.m_buyNum.text = text;
    // The typed text is checked when the field loses focus.
    shop.m_buyNum.raise('blur', shop.m_buyNum);
    return [shop.m_buyNum.text, tip.mock.lastCall?.[0]];
  };
  expect(type('x')).toEqual(['1', '太少']);
  // Switches to the second page, where the goods have type 2.
  shop.m_c1.selectedIndex = 1;
  expect([shop.m_maxTxt.text, shop.m_c2.selectedIndex]).toEqual(['3/5', 1]);
  expect(type('9')).toEqual(['3', '太多']);
  shop.m_buyBtn.click();
  expect(confirm.mock.lastCall?.[0]).toBe('300积分买3个戒指？');
  // The mocked `confirm` only records its arguments; calling the third one plays the player's
  // consent.
  confirm.mock.lastCall?.[2]();
  // Two integers of four bytes each: row 2, bought 3 times.
  expect(sent.to(Commands.C2819)).toEqual([[2, 0, 0, 0, 3, 0, 0, 0]]);
  tip.mockClear();
  // The limit is now used up while 3 is still chosen. The number falls back to 1 without a notice,
  // since the player didn't type anything wrong.
  sendState(0, 0, [], [[2, 5]]);
  expect([shop.m_buyNum.text, shop.m_maxTxt.text, shop.m_buyBtn.enabled]).toEqual(['1', '0/5', false]);
  expect(tip).not.toHaveBeenCalled();
});
