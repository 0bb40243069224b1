/*
 * Tests the companions' tab through the real shop window, with the test in the role of the server.
 * `sendOffers` delivers offers and the number of refreshes already used, clicks on the cards and
 * the refresh button follow, and the recorded requests show what was sent. Nothing is deducted or
 * counted unless a test does it, so each new state has to be sent or set by hand.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../../tests/items';
import { openMap } from '../../../../../tests/scene';
import { GameEvent } from '../../../../core/events/GameEvent';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Observer } from '../../../../core/Observer';
import { Clock, Stage } from '../../../../engine';
import { BagModel } from '../../../../model/item/BagModel';
import { RoleModel } from '../../../../model/role/RoleModel';
import { Commands } from '../../../../net/Commands';
import { Question } from '../../../../net/Question';
import { Root } from '../../../../toolkit';
import { TipManager } from '../../../../ui/tips/TipManager';
import { DrawShopService } from '../../../companion/draws/DrawShopService';
import { ShopWin } from '../ShopWin';
import type { HeroShopNode } from './HeroShopNode';

const SOULS = 8;
const HERB = 9;
/**
 * Each offer costs 5 of the item `SOULS`. Only the discount differs, to cover the full price
 * (10000), a reduced one (8300) and none (0).
 */
const offer = (discount: number) => ({ item: [HERB, 2, 0], cost: [SOULS, 5], discount });
serveTables({
  ItemCfg: Object.fromEntries(
    [SOULS, HERB].map((entry) => [
      entry,
      { entry, name1: `${entry}`, type: 0, quality: 1, pageLanguage: 99 },
    ]),
  ),
  HeroShop: { 1: offer(10_000), 2: offer(8300), 3: offer(0) },
  HeroShopRefresh: { 1: { cost: 0, times: 3 }, 2: { cost: 0, times: 3 }, 3: { cost: 20, times: 3 } },
  Lang: { draw_shop_tips1: { des: 'none left' }, draw_shop_tips2: { des: 'for {0}?' } },
});
bindCells('Shop');
const requests = recordRequests();
/** The notices that were shown. */
const shownNotices: string[] = [];
vi.spyOn(notices, 'tip').mockImplementation((text) => shownNotices.push(text));

/**
 * `refresh_num` counts the refreshes already done today, and each pair in `shop` is an offer's id
 * and how often it was bought. The default time is 3600 seconds after the mocked server time of
 * 1400.
 */
const sendOffers = (refresh_num: number, shop: [number, number][], shop_free_time = 5000) =>
  receive(Commands.C2658, (bytes) =>
    bytes.writeUTFString(JSON.stringify({ free_time: 0, shop_free_time, refresh_num, shop })),
  );

function open() {
  const win = new ShopWin();
  // A list counts the tabs from 0, so 3 is the fourth tab, the one for companions.
  win.data = [3];
  win.show();
  const shop = win.view.m_heroShop;
  return { win, shop, cell: (i: number) => shop.m_itemList.getItem(i) as HeroShopNode };
}

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(1400);
  DrawShopService.ins();
  requests.clear();
  shownNotices.length = 0;
});

it('shows the offers that the server sends, and buys one if the player can pay', () => {
  vi.spyOn(BagModel.ins(), 'residueGridNum').mockReturnValue(3);
  // Confirms at once, so a click on a card runs through to the request within the same call.
  vi.spyOn(notices, 'confirm').mockImplementation((_text, owner, sure) => sure.call(owner));
  const ways = vi.spyOn(TipManager.prototype, 'showObtainAlert').mockReturnValue();
  const { win, shop, cell } = open();
  // Opening the tab asks for the offers once, with an empty payload.
  expect(requests.to(Commands.C2658)).toEqual([[]]);
  sendOffers(0, [
    [1, 0],
    [2, 0],
    [3, 1],
  ]);
  const looks = [0, 1, 2].map((i) => [cell(i).m_c1.selectedIndex, cell(i).m_discount.text]);
  // 8300 of 10000 is written as 8.3 tenths. Neither 10000 nor 0 counts as a reduction, so those
  // texts are empty. The third offer was bought once and gets the other look.
  expect([looks, shop.m_time.text]).toEqual([
    [
      [0, ''],
      [0, '8.3'],
      [1, ''],
    ],
    '01:00:00',
  ]);
  cell(1).m_buyBtn.raise('click');
  // The bag holds no souls yet, so the click shows how to get them and sends nothing.
  expect([ways.mock.lastCall?.[0], requests.to(Commands.C2659)]).toEqual([SOULS, []]);
  // Puts in 5 souls, exactly the price.
  put(1, 1, 4, SOULS, 5);
  cell(1).m_buyBtn.raise('click');
  expect(requests.to(Commands.C2659)).toEqual([[2, 0, 0, 0]]);
  sendOffers(1, [
    [1, 0],
    [3, 0],
    [2, 0],
  ]);
  // The first card still shows offer 1 after the new list. The 5 souls are still there, since no
  // packet took them away.
  cell(0).m_buyBtn.raise('click');
  expect(requests.to(Commands.C2659).slice(1)).toEqual([[1, 0, 0, 0]]);
  win.hide();
});

it('replaces the offers a few times a day, first for free and then for ingots', () => {
  const confirm = vi.spyOn(notices, 'confirm').mockImplementation((_text, owner, sure) => sure.call(owner));
  // The spy also holds the calls from the test before, which would spoil the list of questions
  // checked below.
  confirm.mockClear();
  Question.forgetAll();
  const { win, shop } = open();
  const states = [0, 1, 2, 3].map((done) => {
    // Also answers the refresh of the round before. Without an answer, the next click would send
    // nothing.
    sendOffers(done, [[1, 0]]);
    // Ingots are there only in the third round, and just enough for its price of 20. The free
    // rounds must work with none.
    RoleModel.ins().info.ingot = done === 2 ? 20 : 0;
    shop.m_refreshBtn.raise('click');
    return [
      shop.m_num.text,
      shop.m_refreshBtn.title,
      shop.m_cost.visible,
      requests.to(Commands.C2660).length,
    ];
  });
  // With 3 refreshes a day, 0 to 3 done leave 3 to 0. The last column is a running total: it stays
  // at 3 in the last round, where the click only brings a notice.
  expect(states).toEqual([
    ['3', '免费刷新', false, 1],
    ['2', '免费刷新', false, 2],
    ['1', '刷新', true, 3],
    ['0', '刷新', false, 3],
  ]);
  expect([confirm.mock.calls.map(([text]) => text), shownNotices]).toEqual([['for 20?'], ['none left']]);
  // A double click asks for other offers only once, because the second time may cost ingots.
  sendOffers(0, [[1, 0]]);
  for (let i = 0; i < 2; i++) shop.m_refreshBtn.raise('click');
  expect(requests.to(Commands.C2660)).toHaveLength(4);
  // On a new day, the open shop asks how often the offers can be replaced again.
  requests.clear();
  Observer.ins().notify(GameEvent.THE_DAY_UPDATE);
  expect(requests.to(Commands.C2658)).toEqual([[]]);
  // This time is 400 seconds before the server time, so the offers are overdue and the panel asks
  // again every second.
  sendOffers(0, [[1, 0]], 1000);
  // 45 steps of 50 ms make 2250 ms, in which the one-second loop runs twice.
  for (let i = 0; i < 45; i++) Clock.step(50);
  expect(requests.to(Commands.C2650)).toHaveLength(2);
  win.hide();
});
