/*
 * Runs the market's service and window together on tables served by the test and on packets
 * written by hand. A test feeds in remaining counts with `sendCounts`, opens a `MarketView`,
 * clicks its cells, and then checks their texts, the captured notices or the recorded requests.
 * The player, the spies and the records are shared by the tests, so `beforeEach` has to set them
 * back.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { ItemConst } from '../../../core/constants/ItemConst';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { Clock, Stage } from '../../../engine';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { MarketCfgModel } from './MarketCfgModel';
import { MarketService } from './MarketService';
import type { MarketShopItem } from './MarketShopItem';
import type { MarketShopList } from './MarketShopList';
import { MarketView } from './MarketView';

const HERB = 9;
const FREE = 0;
const GOLD = 1;
const INGOTS = 2;
/**
 * Makes an `[id, row]` pair for `Object.fromEntries`. The lists run by purchase: with 2 of 3 left,
 * index 3 - 2 = 1 applies, so the player gets 5 herbs for 300.
 */
const offer = (id: number, shopType: number, shopLimit: number, costType: number = INGOTS) => [
  id,
  {
    id,
    shopType,
    shopLimit,
    costType,
    entry: HERB,
    name: `${id}`,
    limitBuy: 3,
    num: [1, 5, 9],
    cost: [100, 300, 500],
    discount: costType === FREE ? [] : [9, 8, 7],
  },
];
// The rows are deliberately not in the order of the tiers: types 2, 1, 1, 1, 1, 3 with limits 3,
// 80, 60, 60, 60, 5. Offers 3, 4 and 5 share type and limit, so they form one tier with three
// currencies.
serveTables({
  ItemCfg: { [HERB]: { entry: HERB, name1: 'herb', type: 0, quality: 1 } },
  OriginalMarket: Object.fromEntries([
    offer(1, 2, 3),
    offer(2, 1, 80),
    offer(3, 1, 60),
    offer(4, 1, 60, FREE),
    offer(5, 1, 60, GOLD),
    offer(6, 3, 5),
  ]),
});
bindCells('Market');
const requests = recordRequests();
/** The notices that were shown. */
const shownNotices: string[] = [];
vi.spyOn(notices, 'tip').mockImplementation((text) => shownNotices.push(text));
/**
 * Kept in a variable because a test takes the text, the owner and the callback from its calls, and
 * answers the question itself at a later moment.
 */
const confirm = vi.spyOn(notices, 'confirm');
/** The server sends how often the player may still buy each offer. */
const sendCounts = (...counts: [id: number, left: number][]) =>
  receive(Commands.C2806, (bytes) => {
    // The number of pairs goes first, and then each pair as two 32-bit integers.
    bytes.writeInt32(counts.length);
    for (const [id, left] of counts) bytes.writeInt32(id).writeInt32(left);
  });

function open() {
  const win = new MarketView();
  win.show();
  // Looks the cell up anew on each call. `tier` is an index in the sorted tiers, and `place` is a
  // position in the tier's list, which changes when an offer sells out.
  const cell = (tier: number, place: number) => {
    const { m_list } = win.view.m_list.getItem(tier) as MarketShopList;
    return m_list.getItem(place) as MarketShopItem;
  };
  return { win, cell };
}

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(1000);
  vi.spyOn(GConst.MY_LOGIN_INFO, 'getServerDay').mockReturnValue(4);
  // Two seconds after the mocked server time of 1000, which gives the countdown its first text.
  vi.spyOn(ActivityModel.ins(), 'getOutTime').mockReturnValue(1002);
  // Level 70 lies between the limits 60 and 80, and 1 is below the 3 that the tier of type 2
  // needs. 400 ingots pay the second price of 300 but not the third of 500, which the bound ingots
  // would cover if they counted. Tests change these values, so they are set again each time.
  Object.assign(RoleModel.ins().info, { level: 70, zslevel: 1, gold: 1000, ingot: 400, bind_ingot: 1000 });
  MarketService.ins();
  confirm.mockReset();
  requests.clear();
  shownNotices.length = 0;
});

it('sorts the tiers by their limits, and puts sold-out offers last', () => {
  sendCounts([3, 0], [4, 1], [5, 3]);
  const tiers = MarketCfgModel.ins().getAllCfg();
  expect(tiers.map(([{ shopType, shopLimit }]) => [shopType, shopLimit])).toEqual([
    [1, 60],
    [1, 80],
    [2, 3],
    [3, 5],
  ]);
  const { win, cell } = open();
  const looks = [0, 1, 2].map((i) => [
    cell(0, i).m_itemName.text,
    cell(0, i).m_c1.selectedIndex,
    cell(0, i).m_cost.text,
  ]);
  // Offer 5 has all 3 purchases left and shows the first price. Offer 3 has none left, so it goes
  // behind the others and keeps showing the last price, 500.
  expect(looks).toEqual([
    ['4', 0, '免费'],
    ['5', 0, '100'],
    ['3', 2, '500'],
  ]);
  // This tier needs level 80 and the player has 70, so the price stays hidden.
  expect([cell(1, 0).m_c1.selectedIndex, cell(1, 0).m_cost.text]).toEqual([1, '???']);
  win.hide();
});

it('asks for the price of the next purchase, and buys nothing if the price has changed since', () => {
  const obtain = vi.spyOn(TipManager.prototype, 'showObtainAlert').mockReturnValue();
  sendCounts([3, 2], [4, 3], [5, 1]);
  const { win, cell } = open();
  const buy = (place: number) => cell(0, place).m_itemGroup.raise('click');
  buy(0);
  const [text, owner, sure] = confirm.mock.calls[0];
  // Offer 3 has 2 of 3 purchases left, so the question must name the second price and the second
  // amount.
  expect(text).toBe("是否确认消耗<font color = '#5cac54'>300</font>元宝购买5个herb？");
  // The count drops from 2 to 1 while the question is open, which raises the price from 300 to
  // 500. The late confirmation must therefore send nothing.
  sendCounts([3, 1], [4, 3], [5, 1]);
  sure.call(owner);
  expect(requests.to(Commands.C2807)).toEqual([]);
  // The next purchase costs 500 ingots. Bound ingots can't be used for it.
  buy(0);
  expect([shownNotices, obtain.mock.lastCall]).toEqual([['元宝不足，无法购买'], [ItemConst.YUAN_BAO]]);
  // An offer isn't bought again before the new numbers arrive, because the next purchase may cost more.
  for (let i = 0; i < 2; i++) MarketService.ins().onsendBuyItem(5);
  // The payload is the offer's id as four bytes, the lowest first.
  expect(requests.to(Commands.C2807)).toEqual([[5, 0, 0, 0]]);
  // After a refusal, no new numbers arrive. The answer alone allows the next purchase.
  receive(Commands.C2807, () => {});
  MarketService.ins().onsendBuyItem(5);
  expect(requests.to(Commands.C2807)).toHaveLength(2);
  sendCounts([3, 1], [4, 3], [5, 1]);
  requests.clear();
  // A double click takes a free offer only once.
  for (let i = 0; i < 2; i++) buy(1);
  expect(requests.to(Commands.C2807)).toEqual([[4, 0, 0, 0]]);
  // Offer 5 has 1 purchase left and costs 500 gold, so 499 is one short. The player is told before
  // any question appears, and the number of questions stays at the 1 from the start of the test.
  RoleModel.ins().info.gold = 499;
  buy(2);
  expect([obtain.mock.lastCall, confirm.mock.calls.length]).toEqual([[ItemConst.JIN_BI], 1]);
  win.hide();
});

it('opens a tier when the player levels up while the window is open', () => {
  sendCounts([2, 3]);
  const { win, cell } = open();
  RoleModel.ins().info.level = 80;
  // The new level is already in the model when the event goes out. The 79 that it carries is
  // itself below the limit of 80.
  Observer.ins().notify(operationEvents.PLAYER_LEVEL_UP, 79);
  expect(cell(1, 0).m_cost.text).toBe('100');
  win.hide();
});

it('says which level a tier needs, and when the market is over', () => {
  const offers = vi.spyOn(notices, 'offer').mockReturnValue();
  const alert = vi.spyOn(notices, 'alert').mockReturnValue();
  const { win, cell } = open();
  for (const tier of [1, 2, 3]) cell(tier, 0).m_itemGroup.raise('click');
  // Of the three tiers, the one of type 1 gives the alert about the level, and the one of type 2
  // gives the offer with a button. The tier of type 3 gives neither.
  expect(alert.mock.calls).toEqual([['您的等级不足解锁，请继续努力']]);
  expect(offers.mock.calls.map(([text, , { label }]) => [text, label])).toEqual([
    ['3转可解锁该档位<br>(我的转生等级：1转，完成任务提升转生等级)', '前往转生'],
  ]);
  const times = [win.view.m_time.text];
  // Now equal to the end time, so no seconds are left. The text changes only when the window's
  // timer runs, hence the 500 ms of steps.
  vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(1002);
  for (let i = 0; i < 10; i++) Clock.step(50);
  times.push(win.view.m_time.text);
  expect(times).toEqual(['2秒', '活动已结束']);
  win.hide();
});
