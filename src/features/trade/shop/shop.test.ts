/*
 * Checks the order of the offers, the red dot for recharges, what the window selects on opening,
 * and a purchase from typing a number to the request. `open` shows a `ShopWin` with the given
 * data, `sendLimits` plays the server's message about limited offers, and `raise` stands in for
 * the player's input. The models outlive a test, so `beforeEach` restores the money and clears the
 * purchase counts.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { ItemConst } from '../../../core/constants/ItemConst';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { ShopEvent } from '../../../core/events/ShopEvent';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { Stage } from '../../../engine';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { ShopModel } from '../../../model/trade/ShopModel';
import { ShopService } from '../../../model/trade/ShopService';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { ShopWin } from './ShopWin';

/**
 * `entry` is 1000 + id, so an item's number can't be mistaken for an offer's: 1004 is the item of
 * offer 4. The description is the id, so `m_desc` tells which offer is selected.
 */
const offer = (id: number, shopType: number, limitBuy = 0, itemType = 0, costType = 1, cost = 10) => ({
  id,
  entry: 1000 + id,
  shopType,
  limitBuy,
  itemType,
  costType,
  cost,
  description: `${id}`,
});
serveTables({
  ShopItem: Object.fromEntries(
    [offer(1, 1), offer(2, 1, 5, 1), offer(3, 1, 2, 1), offer(4, 1, 3), offer(5, 2, 0, 0, 2, 500)].map(
      (row) => [row.id, row],
    ),
  ),
  ItemCfg: Object.fromEntries(
    [1, 2, 3, 4, 5].map((id) => [1000 + id, { entry: 1000 + id, name1: `${id}`, type: 0, quality: 1 }]),
  ),
  Lang: Object.fromEntries([1, 2, 3].map((i) => [`shop_tips${i}`, { des: '{0}{1}{2}' }])),
  TotalRecharge: { 1: { id: 1, money: 6, reward: [] }, 2: { id: 2, money: 30, reward: [] } },
});
bindCells('Shop');

const model = () => ShopModel.ins();
/** The server sends how many the player has bought of the limited offers. */
const sendLimits = (fields: object) =>
  receive(Commands.C2710, (bytes) => bytes.writeUTFString(JSON.stringify(fields)));
const order = () =>
  model()
    .getShopTypeArr(1)
    .sort(model().sort)
    .map(({ id }) => id);

function open(data: ShopWin['data'] = null) {
  const win = new ShopWin();
  win.data = data;
  win.show();
  return { win, tab: win.view.m_c1, shop: win.view.m_shopview };
}

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  ShopService.ins();
  Object.assign(RoleModel.ins().info, { gold: 100, ingot: 300, bind_ingot: 300 });
  // A message without `limit` clears the counts that an earlier test left behind.
  sendLimits({});
});

it('replaces the numbers of purchases with each message, and puts sold-out offers last', () => {
  // Offers 2 and 3 have `itemType` 1 and come before 1 and 4, which have 0.
  expect(order()).toEqual([2, 3, 1, 4]);
  sendLimits({
    limit: [
      [2, 0],
      [3, 2],
      [4, 3],
    ],
  });
  // The count of 0 for offer 2 isn't kept. Offer 3 has reached its limit of 2 and drops to the
  // end.
  expect([[...model().limiShop], order()]).toEqual([
    [
      [3, 2],
      [4, 3],
    ],
    [2, 1, 4, 3],
  ]);
  // This message names only offer 2, so the counts of 3 and 4 are gone: 3 leads again, and 2 is
  // last with 5 of 5.
  sendLimits({ limit: [[2, 5]] });
  expect(order()).toEqual([3, 1, 4, 2]);
});

it('has a red dot while a reward for recharges can be claimed, and lists such rewards first', () => {
  // Gives the result of `getTotalRed`, followed by the ids of the steps in their order.
  const states = (money: number, claimed: number) => {
    ActivityModel.ins().setMoneyNum(money);
    model().TotalRewardData = claimed;
    return [
      model().getTotalRed(),
      ...model()
        .getTotalSort()
        .map(({ id }) => id),
    ];
  };
  // The money is in hundredths of the steps' unit: 599 stays below step 1 at 6, and 600 reaches
  // it. Once claimed, step 1 moves behind step 2, which 3000 makes claimable.
  expect([states(599, 0), states(600, 0), states(600, 1), states(3000, 1)]).toEqual([
    [0, 1, 2],
    [1, 1, 2],
    [0, 2, 1],
    [1, 2, 1],
  ]);
});

// Each case has the data, the expected page and the expected offer. An array counts pages from 0
// and an object from 1, so `[1]` and `{ tab: 2 }` open the same page. No offer sells item 77, so
// the selection falls back to offer 2, the first in order.
it.each([
  [null, 0, 2],
  [[1], 1, 5],
  [[0, 1004], 0, 4],
  [[0, 77], 0, 2],
  [{ tab: 0 }, 0, 2],
  [{ tab: 2 }, 1, 5],
  [{ tab: 1, data: 1004 }, 0, 4],
])('opens with the data %j on tab %i and selects offer %i', (data, page, id) => {
  const { win, tab, shop } = open(data);
  expect([tab.selectedIndex, shop.m_desc.text]).toEqual([page, `${id}`]);
  // The event also turns the page of a window that is already open; `1 - page` is the other of the
  // two.
  Observer.ins().notify(ShopEvent.SHOP_DATA_UPDATE_TAB, [1 - page]);
  expect(tab.selectedIndex).toBe(1 - page);
  win.hide();
});

it('limits the number of items to what the player may still buy, and asks before it buys', () => {
  const tip = vi.spyOn(notices, 'tip').mockReturnValue();
  const obtain = vi.spyOn(TipManager.prototype, 'showObtainAlert').mockReturnValue();
  // The question is answered with yes at once, so the purchase goes through within the click.
  const confirm = vi.spyOn(notices, 'confirm').mockImplementation((_text, owner, sure) => sure.call(owner));
  const requests = recordRequests();
  const { win, shop, tab } = open([0, 1002]);
  // Two of five are bought, which leaves 3 as the highest number.
  sendLimits({ limit: [[2, 2]] });
  const type = (text: string) => {
    shop.m_buyNum.text = text;
    shop.m_buyNum.raise('blur', shop.m_buyNum);
    return [shop.m_buyNum.text, shop.m_costTxt.text, shop.m_add.enabled, shop.m_sub.enabled];
  };
  // 10 is cut to 3, text that isn't a number becomes 1, and 2.9 loses its fraction. At either end
  // of the range, the button that would leave it is disabled.
  expect([type('10'), type('x'), type('2.9')]).toEqual([
    ['3', '30', false, true],
    ['1', '10', true, false],
    ['2', '20', true, true],
  ]);
  expect(tip).toHaveBeenCalledTimes(2);
  // While the player types, the total changes, but the field isn't corrected.
  const typing = ['', '3', '31'].map((text) => {
    shop.m_buyNum.text = text;
    shop.m_buyNum.raise('input', shop.m_buyNum);
    return [shop.m_buyNum.text, shop.m_costTxt.text];
  });
  // An empty field is priced as 1 item and 31 as 3, and no further notice appears.
  expect([typing, tip.mock.calls.length]).toEqual([
    [
      ['', '10'],
      ['3', '30'],
      ['31', '30'],
    ],
    2,
  ]);
  type('2');

  shop.m_buyBtn.raise('click');
  // The offer's id and the number of items, both 2, each as a 32-bit number with the lowest byte
  // first.
  expect(requests.to(Commands.C2711)).toEqual([[2, 0, 0, 0, 2, 0, 0, 0]]);
  // Two items cost 20, so 19 gold is one short: the click shows where to get gold and doesn't ask
  // for confirmation again.
  RoleModel.ins().info.gold = 19;
  Observer.ins().notify(MyselfEvent.MONEY_CHANGE);
  shop.m_buyBtn.raise('click');
  expect([shop.m_c3.selectedIndex, obtain.mock.lastCall]).toEqual([1, [ItemConst.JIN_BI]]);
  expect(confirm).toHaveBeenCalledOnce();

  // With 5 of 5 bought nothing is left, so the button is disabled and the number returns to 1.
  sendLimits({ limit: [[2, 5]] });
  expect([shop.m_buyBtn.enabled, shop.m_buyNum.text, shop.m_maxTxt.text]).toEqual([false, '1', '0/5']);
  // Bound and other ingots are added up.
  tab.selectedIndex = 1;
  // The page of `m_c3` is read before the typing: 300 + 300 ingots cover the price of 500, though
  // neither kind would alone. The typed 1000 is then cut to 999, a limit that doesn't depend on
  // the money.
  expect([shop.m_c3.selectedIndex, type('1000')[0]]).toEqual([0, '999']);
  win.hide();
});
