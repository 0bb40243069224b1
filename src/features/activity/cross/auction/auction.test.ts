/*
 * Feeds the auction window with messages as the server would send them, and checks its pages,
 * texts, notices and the bids it sends. Two clocks are moved separately: `setClock` fixes the
 * server time, and `wait` runs the engine's timers. The tests therefore set the server time first
 * and then wait for the window to notice it. Requests and notices collect in shared lists, which
 * are emptied before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../../tests/items';
import { openMap } from '../../../../../tests/scene';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Clock, Stage } from '../../../../engine';
import type { UI_saleItem } from '../../../../gen/CrossAuction';
import { RoleModel } from '../../../../model/role/RoleModel';
import { Commands } from '../../../../net/Commands';
import { writeFields } from '../../../../net/fields';
import { Question } from '../../../../net/Question';
import { Root } from '../../../../toolkit';
import { CrossService } from '../CrossService';
import { BID } from '../records';
import { CrossAuctionView } from './CrossAuctionView';
import { Phase } from './phases';

/** Id of the player. */
const ME = 7;
const OTHER = 8;
/** The server second at which the auction begins. */
const START = 1000;
/** The pages of a lot. */
const LotPage = { current: 1, sold: 2 };
// The first lot starts at 1010 so that the step must be rounded: 5% is 50.5, which becomes 51. The
// texts consist of their number and two arguments, so a check can read the values passed in.
serveTables({
  CommonParams: { 22: { Params: [100] }, 24: { Params: [30] } },
  CrossAuction: { 1: { item: [5, 1], basePrice: 1010 }, 2: { item: [6, 1], basePrice: 20 } },
  ItemCfg: Object.fromEntries(
    [5, 6].map((entry) => [entry, { entry, name1: `${entry}`, type: 0, quality: 1 }]),
  ),
  Lang: Object.fromEntries([2, 4, 6, 7].map((i) => [`Auction_${i}`, { des: `${i}: {0} {1}` }])),
  WorldMapInfo: {},
});
bindCells('CrossAuction');
CrossService.ins();
const sent = recordRequests();
const shownNotices: string[] = [];
vi.spyOn(notices, 'tip').mockImplementation((text) => shownNotices.push(text));
const recharge = vi.spyOn(notices, 'confirm').mockReturnValue();
/**
 * Advances the engine in steps of 50 ms, rounding up to a full step. The server time stays where
 * `setClock` put it.
 */
const wait = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 50) Clock.step(50);
};
const setClock = (time: number) => vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(time);

/** The server sends the current lot, its highest bid, and the end of the pause after it (0 while players can bid). */
const sendBid = (index: number, id = 0, value = 0, pauseEnd = 0) =>
  receive(Commands.C2518, (bytes) => {
    // An `id` of 0 stands for no bid: the count is then 0 and no record follows.
    bytes.writeInt32(index).writeInt32(id > 0 ? 1 : 0);
    if (id > 0) writeFields(bytes, BID, { index, id, value, name: `${id}` });
    bytes.writeInt32(pauseEnd).writeInt32(START + 30);
  });

/** Opens the window of an auction with two lots. */
function open(time: number) {
  setClock(time);
  receive(Commands.C2517, (bytes) => {
    for (const value of [START + 100, 0, 2, 1, 2]) bytes.writeInt32(value);
  });
  const win = new CrossAuctionView();
  win.show();
  return { win, view: win.view };
}

beforeEach(() => {
  Question.forgetAll();
  Stage.root.addChild(Root);
  openMap();
  GConst.MYID = ME;
  RoleModel.ins().info.ingot = 2500;
  sent.clear();
  shownNotices.length = 0;
});

it('begins by itself, and checks the price that the player has typed', () => {
  const { win, view } = open(START - 1);
  expect(view.m_c1.selectedIndex).toBe(Phase.waiting);
  setClock(START);
  wait(1100);
  const offer = () => [view.m_ttname, view.m_qipaiTxt, view.m_valueTxt, view.m_inTxt].map(({ text }) => text);
  expect([view.m_c1.selectedIndex, offer()]).toEqual([Phase.bidding, ['起拍价格：', '1010', '1061', '1061']]);
  sendBid(0, OTHER, 2000);
  expect(offer()).toEqual(['当前竞价：', '2000', '2051', '2051']);
  const difference = (typed: string) => {
    view.m_inTxt.text = typed;
    view.m_inTxt.raise('input', view.m_inTxt);
    return view.m_priceTxt2.text;
  };
  // The bases differ: 1900 is 151 below the lowest bid of 2051, while 2100 is 100 above the
  // current price of 2000.
  expect([difference('1900'), difference('2100')]).toEqual(['7: ff0000 -151', '7: 00ff00 +100']);
  // Comes too soon after the new price, so it has no effect, although the 2100 in the input is a
  // valid bid.
  view.m_auctionBtn2.raise('click');
  expect(shownNotices).toEqual([]);
  wait(400);
  // 1900 is too low and the empty input is no price, which gives two notices. 2600 exceeds the
  // 2500 ingots and leads to the question. Only 2100 is sent, as 0x34 + 8 * 256.
  for (const typed of ['1900', '', '2600', '2100']) {
    view.m_inTxt.text = typed;
    view.m_auctionBtn2.raise('click');
  }
  expect([shownNotices.length, recharge.mock.calls.length]).toEqual([2, 1]);
  expect(sent.to(Commands.C2514)).toEqual([[0x34, 8, 0, 0]]);
  win.hide();
});

it('never bids a price that the player hasn’t seen, nor on a lot that is sold', () => {
  const { win, view } = open(START);
  const bid = () => view.m_auctionBtn1.raise('click');
  wait(400);
  sendBid(0, OTHER, 1061);
  // The price has just changed, so nothing is sent. After 400 ms the same click bids 1061 + 51 =
  // 1112.
  bid();
  expect(sent.to(Commands.C2514)).toEqual([]);
  wait(400);
  bid();
  expect(sent.to(Commands.C2514)).toEqual([[0x58, 4, 0, 0]]);
  sendBid(0, ME, 1112);
  expect([view.m_auctionBtn1.enabled, view.m_imggao.visible]).toEqual([false, true]);
  sendBid(0, OTHER, 1163);
  expect(view.m_auctionBtn1.enabled).toBe(true);
  const first = () => (view.m_saleList.getItem(0) as UI_saleItem).m_c1.selectedIndex;
  expect(first()).toBe(LotPage.current);
  sendBid(0, OTHER, 1163, START + 5);
  expect([view.m_c1.selectedIndex, first()]).toEqual([Phase.pause, LotPage.sold]);
  // A pause lasts only while its end is later than the server time, so at exactly this second it
  // is over.
  setClock(START + 5);
  wait(1100);
  // The pause is over, but the server hasn't sent the next lot yet.
  expect([view.m_c1.selectedIndex, view.m_auctionBtn1.enabled]).toEqual([Phase.bidding, false]);
  sendBid(1);
  expect([view.m_valueTxt.text, view.m_auctionBtn1.enabled]).toEqual(['21', true]);
  sendBid(1, 0, 0, START + 9);
  expect(view.m_c1.selectedIndex).toBe(Phase.over);
  win.hide();
});

it('takes the player home ten seconds after its time is up, also if the page was asleep meanwhile', () => {
  const offers = vi.spyOn(notices, 'offer').mockReturnValue();
  const { win } = open(START + 99);
  wait(1000);
  expect(offers).not.toHaveBeenCalled();
  // The jump from 101 to 108 stands for the sleep: the countdown must follow the server time, 110
  // - 108 = 2, and not count its own ticks.
  for (const time of [100, 101, 108]) {
    setClock(START + time);
    wait(1000);
  }
  expect([offers.mock.calls.map(([text]) => text.split(' ')[1]), win.isShowing]).toEqual([
    ['10', '9', '2'],
    true,
  ]);
  setClock(START + 110);
  wait(1000);
  expect(win.isShowing).toBe(false);
});
