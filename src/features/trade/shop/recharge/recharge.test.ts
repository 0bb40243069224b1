/*
 * Checks the order of the packs, a purchase, the reward list and the totals of the recharge event,
 * using small tables and simulated server messages. `sendRecharges` feeds a `C2505` message to the
 * client, and `requests` records what the client sends. The models are singletons that
 * `beforeEach` doesn't reset, so a test that depends on certain totals or bits sends them itself.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../../tests/items';
import { openMap } from '../../../../../tests/scene';
import { GConst } from '../../../../core/GConst';
import { Clock, Stage } from '../../../../engine';
import { RechargeService } from '../../../../model/day/RechargeService';
import { PlatHelper } from '../../../../model/platform/PlatHelper';
import { ShopModel } from '../../../../model/trade/ShopModel';
import { Commands } from '../../../../net/Commands';
import { Root } from '../../../../toolkit';
import { ChatService } from '../../../chat/ChatService';
import { ShopWin } from '../ShopWin';
import { CumulativeChargeManager } from './CumulativeChargeManager';
import type { RechargeAddUpItem } from './RechargeAddUpItem';
import { RechargeAddUpWin } from './RechargeAddUpWin';
import type { RechargeItem } from './RechargeItem';
import { RechargeModel } from './RechargeModel';

/**
 * A single reward, so the gift list of a card has one entry or none.
 */
const GIFT = [[7, 1, 0]];
const pack = (id: number, money: number) =>
  [id, { id, money, reward: GIFT, pic: '', text: `${money}` }] as const;
const step = (id: number, money: number) => [id, { id, money, reward: GIFT }] as const;
// Packs 7 and 8 cost less than the packs before them, which tells sorting within a row from
// sorting the whole list. Pack 999 must not show up.
serveTables({
  ItemCfg: { 7: { entry: 7, name1: 'gem', type: 0, quality: 1 } },
  ProjRecharge: Object.fromEntries([
    ...[6, 30, 98, 198, 328, 648, 1, 3, 12].map((money, i) => pack(i + 1, money)),
    pack(999, 5),
  ]),
  TotalRecharge: Object.fromEntries([step(1, 50), step(2, 100), step(3, 200)]),
});
bindCells('Shop');
const requests = recordRequests();

const sendRecharges = (money: number, first: number, rewards: number) =>
  receive(Commands.C2505, (bytes) =>
    bytes.writeInt32(money).writeInt32(0).writeInt32(first).writeInt32(rewards),
  );

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  requests.clear();
});

it('lists the packs in rows of four, cheapest first within a row', () => {
  const rows = RechargeModel.ins().getListArr();
  // The rows are cut in table order before they are sorted: packs 7 and 8, at 1 and 3, lead the
  // second row but don't move up to the first.
  expect(rows.map((row) => row.map(({ id }) => id))).toEqual([[1, 2, 3, 4], [7, 8, 5, 6], [9]]);
});

it('shows additional items only for the first purchase, and buys once for a double click', () => {
  // The chat message is only recorded, while `recharge` still runs its real code under the spy.
  const say = vi.spyOn(ChatService.ins(), 'sendPublicChat').mockReturnValue();
  const pay = vi.spyOn(PlatHelper.ins(), 'recharge');
  RechargeService.ins();
  // 0b101 marks packs 1 and 3 as bought before, so only cards 2 and 4 of the first row show a
  // gift.
  sendRecharges(0, 0b101, 0);
  const win = new ShopWin();
  win.data = [2];
  win.show();
  const { m_list } = win.view.m_recharge;
  const cells = () => {
    const row = m_list.getItem(0) as RechargeItem;
    return [row.m_goods1, row.m_goods2, row.m_goods3, row.m_goods4];
  };
  const gifts = () => cells().map(({ m_awardList }) => m_awardList.numItems);
  // The third row holds only pack 9, so its second card is hidden.
  expect([gifts(), (m_list.getItem(2) as RechargeItem).m_goods2.visible]).toEqual([[0, 1, 0, 1], false]);
  sendRecharges(0, 0b111, 0);
  expect(gifts()).toEqual([0, 0, 0, 1]);
  const [first] = cells();
  // The second click follows at once and `OneClick` refuses it, which leaves one message and one
  // payment.
  for (let i = 0; i < 2; i++) first.m_itemGroup.raise('click');
  expect([first.m_txtIngot.text, first.m_itemGroup.title]).toEqual(['600', '¥6']);
  expect([say.mock.calls, pay.mock.calls.length]).toEqual([[[2, 'gm_run_cash_yb_600']], 1]);
  // The clock moves on by 25 × 50 = 1250, enough for `OneClick` to accept a click again.
  for (let i = 0; i < 25; i++) Clock.step(50);
  first.m_itemGroup.raise('click');
  expect(say).toHaveBeenCalledTimes(2);
  win.hide();
});

it('lists the rewards for the total of all recharges, those that can be claimed first', () => {
  // `contribute` doesn't run in this test, so the bits are passed to `ShopModel` here.
  RechargeService.ins().rewardsTold.add((bits) => {
    ShopModel.ins().TotalRewardData = bits;
  });
  // 9950 counts as 99 whole units: step 50 is reached, and step 100 is still one short.
  sendRecharges(9950, 0, 0);
  const win = new RechargeAddUpWin();
  win.show();
  const rows = () =>
    [0, 1, 2].map((i) => {
      const { m_targetTxt, m_barTxt, m_c1 } = win.view.m_list.getItem(i) as RechargeAddUpItem;
      return `${m_targetTxt.text} ${m_barTxt.text} ${m_c1.selectedIndex}`;
    });
  expect(rows()).toEqual(['50元 (50/50) 1', '100元 (99/100) 0', '200元 (99/200) 0']);
  (win.view.m_list.getItem(0) as RechargeAddUpItem).m_getBtn.raise('click');
  // The id 1 goes out as a 32-bit number, lowest byte first.
  expect(requests.to(Commands.C2803)).toEqual([[1, 0, 0, 0]]);
  // Bit 0 belongs to step 1, which is now claimed and moves to the end.
  sendRecharges(9950, 0, 1);
  expect(rows()).toEqual(['100元 (99/100) 0', '200元 (99/200) 0', '50元 (50/50) 2']);
  win.hide();
});

it('reads the recharge event, and keeps the first total since the start of the client', () => {
  const event = CumulativeChargeManager.ins();
  event.read('3000,5');
  event.read('3600,7');
  // `GConst.cReCharge` is still -1 at the first read, so it takes 3000; the second read changes
  // only the manager.
  expect([event.CReCharge, event.CRechargeFlag, GConst.cReCharge]).toEqual([3600, 7, 3000]);
});
