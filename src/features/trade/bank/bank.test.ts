/*
 * Tests the trading bank from the server's messages to the requests that clicks send. `receive`
 * hands a message to `TradeService`, which fills the lists of `TradeModel`; the windows and
 * pop-ups draw these, and the tests read their texts and raise events on their buttons. The tables
 * are set up once for the whole run, while `beforeEach` resets the shared singletons, `requests`,
 * `shownNotices` and `questions`. The server time is a fixed number, and the tests move the UI
 * clock on with `wait`.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { singleton } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Clock, Stage } from '../../../engine';
import type { UI_BankTab, UI_MyRecordCell } from '../../../gen/TradingBank';
import { PlatHelper } from '../../../model/platform/PlatHelper';
import { RoleModel } from '../../../model/role/RoleModel';
import { SiegeWarModel } from '../../../model/war/SiegeWarModel';
import type { SiegeInfo } from '../../../model/war/siege';
import { Commands } from '../../../net/Commands';
import { type List, Root, type UiObject } from '../../../toolkit';
import type { AuctionBankCell } from './AuctionBankCell';
import { getTradeTimeFormat } from './MyRecordPanel';
import type { TradeMarketCell } from './TradeMarketCell';
import { TradeModel } from './TradeModel';
import { STradeType, type TradeRecord, writeListing, writeTrade } from './TradeRecord';
import { TradeService } from './TradeService';
import { TradingBankAuctionTip } from './TradingBankAuctionTip';
import { TradingBankWin } from './TradingBankWin';
import { TradingSellTip } from './TradingSellTip';
import { buildTabs, changeTabShow } from './tabTree';

/** Id of the own player. */
const OWN = 1;
/**
 * Two items that differ in classification and required level, so that filters by group and by
 * level can tell them apart.
 */
const ORE = 50;
const SWORD = 60;
/** A row ends after the tab or the group if it has no group or no member. */
const tabRow = (
  ID: number,
  firstID: number,
  secondID?: number,
  secondTab?: string,
  thirdID?: number,
  thirdTab?: string,
) => ({ ID, firstID, firstTab: `tab ${firstID}`, secondID, secondTab, thirdID, thirdTab });
/**
 * A member of the group "kinds" in the tab for past trades; `memberRow(101, 'bought')` gets the ID
 * 5101.
 */
const memberRow = (thirdID: number, name: string) => tabRow(5000 + thirdID, 5, 2, 'kinds', thirdID, name);
/**
 * The price field of the selling pop-up starts at 40, and a typed 9 is raised to 10.
 */
const prices = { minimum: 10, Recommended: 40 };
/**
 * `markupPrice` is what a bid must add to the one before it: after a bid of 150 the next one is
 * 170.
 */
const lot = { num: 1, basePrice: 100, maxPrice: 500, markupPrice: 20 };
/**
 * Gives the first two tabs the same groups. The IDs matter, because `itemClassification` of an
 * item refers to them: list 2 gets 200 to 203, so the ore (203) belongs to "ores" and the sword
 * (201) to "swords". The two rows with `secondID` 2 form one group with two members.
 */
const tabs = [1, 2].flatMap((list) => [
  tabRow(list * 100, list, 1, '全部'),
  tabRow(list * 100 + 1, list, 2, 'arms', 1, 'swords'),
  tabRow(list * 100 + 2, list, 2, 'arms', 2, 'bows'),
  tabRow(list * 100 + 3, list, 3, 'ores'),
]);
serveTables({
  ItemCfg: {
    [ORE]: { entry: ORE, name1: 'ore', type: 2, inventorytype: 0, quality: 1, spquiredlevel: 0 },
    [SWORD]: { entry: SWORD, name1: 'sword', type: 1, inventorytype: 1, quality: 1, spquiredlevel: 2 },
  },
  Market: {
    [ORE]: { ...prices, entry: ORE, itemClassification: [203] },
    [SWORD]: { ...prices, entry: SWORD, itemClassification: [201] },
  },
  TradeCenterRegular: {
    1: { ...lot, entry: ORE, itemClassification: [103] },
    2: { ...lot, entry: SWORD, itemClassification: [101] },
  },
  CommonParams: { 108: { Params: [5, 2] } },
  TabClassification: [
    ...tabs,
    tabRow(3, 3),
    tabRow(4, 4),
    tabRow(5, 5, 1, '全部'),
    memberRow(101, 'bought'),
    memberRow(102, 'sold'),
  ],
  TradeSearchOptions: {
    1: { searchClassificationID: 1, searchOptions: 'any', searchLowerLimit: 0, searchUpperLimit: 0 },
    2: { searchClassificationID: 1, searchOptions: 'turned', searchLowerLimit: 1, searchUpperLimit: 9 },
    3: { searchClassificationID: 2, searchOptions: 'any', searchLowerLimit: 0, searchUpperLimit: 0 },
  },
});
bindCells('TradingBank');

const requests = recordRequests();
/** The notices that were shown. */
const shownNotices: string[] = [];
// Keeps the text instead of showing it, so that a test can check which notices came and in which
// order.
vi.spyOn(notices, 'tip').mockImplementation((text) => shownNotices.push(text));
/**
 * A question stays open until a test calls its `sure`, which stands for the player's consent.
 */
const questions: { text: string; sure: () => void }[] = [];
vi.spyOn(notices, 'confirm').mockImplementation(
  (text, owner, sure) => void questions.push({ text, sure: () => sure.call(owner) }),
);

/**
 * A sale by another player: owner 9 isn't `OWN`. It ends at 5000, after the fixed server time
 * 1000. `more` comes last, so it can replace any of the defaults.
 */
const sale = (id: number, price = 100, more: Partial<TradeRecord> = {}): Partial<TradeRecord> => ({
  id,
  price,
  type: STradeType.PLAYER,
  owner: 9,
  entry: ORE,
  count: 2,
  time: 5000,
  ...more,
});
/**
 * An auction for all players without a bid so far. Its `maxPrice` isn't 0, so the lot can also be
 * bought at once.
 */
const auction = (id: number, more: Partial<TradeRecord> = {}) =>
  sale(id, 100, { type: STradeType.WORLD, owner: 0, maxPrice: 500, ...more });
/**
 * Sends the full list, which replaces whatever the model holds. Without arguments it empties the
 * lists.
 */
const sendAll = (...records: Partial<TradeRecord>[]) =>
  receive(Commands.C2111, (bytes) => {
    bytes.writeInt32(records.length);
    for (const record of records) writeListing(bytes, record);
  });
/** Flags in the server's message about changes. */
const CHANGED = 0;
/**
 * Has to equal the constant in `TradeService`, which isn't exported. The service stores a record
 * that comes with any other flag.
 */
const REMOVED = 2;
/**
 * The flag stands before each record, not once for the message. It is written while the arguments
 * of `writeListing` are evaluated, and therefore ahead of the record's fields.
 */
const sendChanges = (flag: number, ...records: Partial<TradeRecord>[]) =>
  receive(Commands.C2112, (bytes) => {
    bytes.writeInt32(records.length);
    for (const record of records) writeListing(bytes.writeUint32(flag), record);
  });
/**
 * Moves the clock on in steps of 50 ms instead of one jump; `wait(400)` makes eight steps. Other
 * durations are rounded up to the next step.
 */
const wait = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 50) Clock.step(50);
};
/** The four bytes of a number in a request. */
const bytesOf = (value: number) => [value & 255, (value >> 8) & 255, (value >> 16) & 255, value >>> 24];
const requestsTo = (command: number) => requests.to(command);
const ids = (records: readonly { id: number }[]) => records.map(({ id }) => id);

/**
 * Opens a new window at a tab: 0 auctions, 1 market, 2 own bids, 3 own sales, 4 past trades.
 * `data` has to be set before `show`, because `onShown` reads the tab from it.
 */
function open(tab: number) {
  const win = new TradingBankWin();
  win.data = [tab];
  win.show();
  return win.view;
}
/**
 * The cell type is the caller's claim, and nothing checks it at run time.
 */
const cellOf = <Cell extends UiObject>(list: List, index: number) => list.getItem(index) as Cell;

beforeEach(() => {
  // Loops over a copy, so that the loop doesn't depend on how hiding a window changes the list.
  for (const win of [...Root.shownWindows]) win.hideImmediately();
  Stage.root.addChild(Root);
  openMap();
  GConst.MYID = OWN;
  vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(1000);
  // With 1000 ingots the player can pay 300 but not 2000, which the test of buying relies on.
  Object.assign(RoleModel.ins().info, { ingot: 1000, level: 0 });
  // Creates the service if there is none yet. Its constructor registers the handlers, without
  // which the `sendAll` below would reach nobody.
  TradeService.ins();
  // A successful sale in an earlier test sets this to the server time, and the next sale would
  // then be refused as too fast.
  TradeModel.ins().lastPutMarketTime = 0;
  sendAll();
  // Comes after the setup, so that a test sees no requests from it. The arrays below are emptied
  // in place, because the spies push into these same objects.
  requests.clear();
  shownNotices.length = 0;
  questions.length = 0;
});

describe('the records of sales and auctions', () => {
  // Ids in the order: auctions, other players' sales, auctions with an own bid, own sales.
  const lists = () => {
    const { putTradeRecords, putMarketRecords, myTradeRecords, myPutRecords } = TradeModel.ins();
    return [putTradeRecords, putMarketRecords, myTradeRecords, myPutRecords].map(ids);
  };

  it('are read field by field', () => {
    // Writes the bytes by hand. `writeListing` shares its layout with the reader, so a mistake in
    // the layout would cancel itself out and go unnoticed.
    receive(Commands.C2111, (bytes) => {
      bytes.writeInt32(1);
      // The 14 numbers from `id` to `drop_map_id`, in the order of the layout.
      for (const value of [7, 9, 1, 2, 3, 4, STradeType.PLAYER, 5, 6, ORE, 8, 9, 10, 11])
        bytes.writeUint32(value);
      bytes.writeUTFString('wolf').writeUTFString('li').writeUint32(12).writeUTFString('f').writeUint32(13);
      // The bidders follow the other fields as a count and then the ids.
      bytes.writeInt32(2).writeUint32(21).writeUint32(22);
    });
    expect(TradeModel.ins().putMarketRecords).toEqual([
      {
        id: 7,
        owner: 9,
        putaway_time: 1,
        time: 2,
        price: 3,
        maxPrice: 4,
        type: 3,
        bidder: 5,
        bidding: 6,
        entry: ORE,
        count: 8,
        strengthen: 9,
        drop_time: 10,
        drop_map_id: 11,
        drop_monster_name: 'wolf',
        killer_name: 'li',
        sourcetype: 12,
        fuse_str: 'f',
        guildId: 13,
        bidders: [21, 22],
      },
    ]);
  });

  // An auction with an own bid is in two lists, and a record of the unknown type 9 is in none.
  it('are in the list of their kind, and change there', () => {
    sendAll(
      sale(1),
      sale(2, 5, { owner: OWN }),
      auction(3, { bidders: [OWN] }),
      auction(4),
      sale(5, 1, { type: 9 }),
    );
    expect(lists()).toEqual([[3, 4], [1], [3], [2]]);
    // The new version of auction 4 names the own player as a bidder, so it also joins his bids.
    // Sale 6 is new and goes to the end of the market.
    sendChanges(CHANGED, auction(4, { bidding: 120, bidders: [8, OWN] }), sale(6));
    // Auction 3 comes without bidders and must still leave both lists. The unknown id 77 is
    // ignored. Sale 2 needs its owner, because that decides in which list it is looked for.
    sendChanges(REMOVED, auction(3), sale(77), sale(2, 5, { owner: OWN }));
    expect(lists()).toEqual([[4], [1, 6], [4], []]);
    // Auction 4 has a bid of 120 that isn't the own player's, although he is among the bidders: he
    // has been outbid.
    expect(TradeModel.ins().checkItemBelong()).toBe(true);
    sendAll();
    expect(lists()).toEqual([[], [], [], []]);
  });
});

it('shows another tab when the open window is opened for it', () => {
  const win = new TradingBankWin();
  // The first round shows the window, the others reopen it. `null` names no tab, so the window
  // stays on 3.
  const pages = [[1], { tab: 3 }, null].map((data) => {
    win.data = data;
    if (win.isShowing) win.onReopened();
    else win.show();
    return win.view.m_c1.selectedIndex;
  });
  expect(pages).toEqual([1, 3, 3]);
});

it('opens one group at a time and selects its first member, and a second click closes the group', () => {
  const [{ children: nodes }] = buildTabs();
  // Returns the index of the selected row after the click, and the names of the rows, in capitals
  // if their `state` is set. `changeTabShow` changes `nodes` itself, so each call continues from
  // the rows that the last one left.
  const show = (index: number, isFirst = false) => {
    const place = changeTabShow(index, nodes, isFirst);
    return [place, nodes.map(({ name, state }) => (state ? name.toUpperCase() : name)).join(' ')];
  };
  // Opening "arms" at index 1 inserts its members below it and selects "swords" at 2. A second
  // click on "bows" changes nothing, as a member can't be closed. The last click closes "arms",
  // and the index falls back to 1.
  expect([show(0, true), show(1), show(3), show(3), show(0), show(1), show(1)]).toEqual([
    [0, '全部 arms ores'],
    [2, '全部 ARMS SWORDS bows ores'],
    [3, '全部 ARMS swords BOWS ores'],
    [3, '全部 ARMS swords BOWS ores'],
    [0, '全部 arms ores'],
    [2, '全部 ARMS SWORDS bows ores'],
    [1, '全部 arms ores'],
  ]);
});

describe('buying', () => {
  it('pays the price in the question, and ignores a click on a row that has just moved', () => {
    sendAll(sale(1, 100), sale(2, 300), sale(3, 2000));
    const { m_marketPnl } = open(1);
    // Looks up the cell again for each click, because another sale may be at that index by then.
    const buy = (index: number) =>
      cellOf<TradeMarketCell>(m_marketPnl.m_cellList, index).m_buyBtn.raise('click');
    buy(0);
    // The sale for 300 moves up to index 0, so the next click meets another price than the one the
    // player aimed at.
    sendChanges(REMOVED, sale(1));
    // The second row has just moved under the pointer.
    buy(0);
    expect(questions.map(({ text }) => text)).toEqual(['是否消耗100元宝进行购买?']);
    // The question keeps the id and price of sale 1, even though that sale has left the list.
    questions[0].sure();
    expect(requestsTo(Commands.C2114)).toEqual([[...bytesOf(1), ...bytesOf(1), ...bytesOf(100)]]);
    wait(400);
    buy(0);
    expect(questions[1].text).toBe('是否消耗300元宝进行购买?');
    const recharge = vi.spyOn(PlatHelper.ins(), 'offerRecharge').mockReturnValue();
    // The sale for 2000 costs more than the player has: he is offered a recharge, and no third
    // question appears.
    buy(1);
    expect([questions.length, recharge.mock.calls.length]).toEqual([2, 1]);
  });

  it('keeps the visible rows in their places when rows above them disappear', () => {
    sendAll(...Array.from({ length: 60 }, (_, i) => sale(i + 1, i + 1)));
    const list = open(1).m_marketPnl.m_cellList;
    list.scrollTo(30, { asFirst: true });
    // The price in the first row that begins inside the visible part, and its distance from the
    // upper edge. `getItem` may find no cell for an index, hence the check.
    const top = () => {
      const cells = Array.from({ length: 60 }, (_, i) => list.getItem(i));
      const cell = cells.find((one) => one && one.y >= list.scrolled);
      return [cell?.m_totalPrice.text, (cell?.y ?? 0) - list.scrolled];
    };
    const before = top();
    // Both removed rows are above the visible part. The row with price 31 goes from index 30 to 28
    // but must stay where it is on the screen.
    sendChanges(REMOVED, sale(1), sale(7));
    expect([before, top()]).toEqual([
      ['31', 0],
      ['31', 0],
    ]);
    // Rows that haven't moved accept clicks at once.
    (list.getItem(28) as TradeMarketCell).m_buyBtn.raise('click');
    expect(questions[0].text).toBe('是否消耗31元宝进行购买?');
  });

  it('filters the list by the selected group and the reincarnation level', () => {
    sendAll(sale(1), sale(2, 9, { entry: SWORD }), sale(3));
    const panel = open(1).m_marketPnl;
    const select = (index: number) => panel.m_tabList.raise('clickItem', { index });
    const count = () => [panel.m_cellList.numItems, panel.m_nullTip.visible];
    const counts = [count()];
    // The indexes count the rows as they are at that moment. 1 opens "arms" and selects "swords"
    // (one sword), 3 is "bows" (nothing, with the hint), 1 closes "arms" (no selection, so no
    // hint), and 2 is then "ores" (two).
    for (const index of [1, 3, 1, 2]) {
      select(index);
      counts.push(count());
    }
    expect(counts).toEqual([
      [3, false],
      [1, false],
      [0, true],
      [0, false],
      [2, false],
    ]);
    const box = panel.m_comnoBoxRenic;
    // Option 1 is "turned" with the limits 1 to 9; the two ores have level 0 and disappear.
    box.selectedIndex = 1;
    box.raise('change', box);
    expect(count()).toEqual([0, true]);
  });
});

describe('auctions', () => {
  it('are listed only if the player may bid in them', () => {
    const GUILD = 5;
    const OTHER = 6;
    sendAll(
      auction(1),
      auction(2, { type: STradeType.GUILD }),
      auction(3, { type: STradeType.GUILD_Boss, guildId: GUILD }),
      auction(4, { type: STradeType.GUILD_Boss }),
    );
    // Sets both guilds before the window opens, so that its list is filtered by them from the
    // start.
    const countShown = (ownGuild: number, holderOfCity: number) => {
      RoleModel.ins().info.guildid = ownGuild;
      SiegeWarModel.ins().siegeWarfareData = { guildId: holderOfCity } as SiegeInfo;
      const { m_cellList } = open(0).m_auctionBankPnl;
      return m_cellList.numItems;
    };
    // Auctions 1 and 4 are open to everybody. In the first case both guild ids are 0, which must
    // not count as a match: a player without a guild doesn't hold a city that nobody holds. A
    // member of guild 5 also sees auction 3, and auction 2 as well once his guild holds the city.
    expect([
      countShown(0, 0),
      countShown(0, GUILD),
      countShown(GUILD, OTHER),
      countShown(GUILD, GUILD),
    ]).toEqual([2, 2, 3, 4]);
  });

  it('have a red dot if they are new and the player may bid, but not while he looks at them', () => {
    RoleModel.ins().info.guildid = 0;
    const isNew = { putaway_time: 2000 };
    const hasNewItem = () => TradeModel.ins().checkHasNewItem();
    // Both auctions are new, but the player without a guild may bid in neither, so there is no
    // dot.
    sendAll(auction(1, { ...isNew, guildId: 5 }), auction(2, { ...isNew, type: STradeType.GUILD }));
    expect(hasNewItem()).toBe(false);
    sendChanges(CHANGED, auction(3, isNew));
    expect(hasNewItem()).toBe(true);
    const { m_tabList, m_c1 } = open(0);
    const hasDot = () => (m_tabList.getItem(0) as UI_BankTab).m_red.visible;
    const dots = [hasDot()];
    vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(3000);
    sendChanges(CHANGED, auction(4, { putaway_time: 3000 }));
    dots.push(hasDot());
    // The player now looks at the market. The message after this also makes the window draw its
    // tabs again, so the dot of auction 5 can appear.
    m_c1.selectedIndex = 1;
    sendChanges(CHANGED, auction(5, { putaway_time: 4000 }));
    expect([...dots, hasDot()]).toEqual([false, false, true]);
  });

  it('offer one bid, and update it when another player bids first', () => {
    sendAll(auction(1), auction(2, { bidder: OWN, bidding: 200, bidders: [OWN] }));
    const { m_cellList } = open(0).m_auctionBankPnl;
    expect(requestsTo(Commands.C1217)).toEqual([[...bytesOf(10_001), ...bytesOf(1000)]]);
    expect(TradeModel.ins().checkHasNewItem()).toBe(false);
    // Auction 2 has the own player's bid on top, so the click leads to a notice instead of the
    // pop-up.
    cellOf<AuctionBankCell>(m_cellList, 1).m_priceBtn.raise('click');
    expect(shownNotices).toEqual(['您的出价最高无法竞拍']);
    cellOf<AuctionBankCell>(m_cellList, 0).m_priceBtn.raise('click');
    const tip = singleton(TradingBankAuctionTip);
    const shownBid = () =>
      [tip.view.m_curPrice, tip.view.m_addlPrice, tip.view.m_totalPrice].map(({ text }) => text);
    // Nobody has bid yet: the raise is 0, and the first bid is the start price of 100.
    expect(shownBid()).toEqual(['100', '0', '100']);
    sendChanges(CHANGED, auction(1, { bidding: 150, bidder: 8 }));
    // Comes right after the amount has changed from 100 to 170, so the click must not send a bid
    // that the player hasn't read.
    tip.view.m_priceBtn.raise('click');
    expect([shownBid(), requestsTo(Commands.C2114)]).toEqual([['150', '20', '170'], []]);
    wait(400);
    tip.view.m_priceBtn.raise('click');
    expect([requestsTo(Commands.C2114), tip.isShowing]).toEqual([
      [[...bytesOf(1), ...bytesOf(1), ...bytesOf(170)]],
      false,
    ]);
    cellOf<AuctionBankCell>(m_cellList, 0).m_priceBtn.raise('click');
    // The pop-up has been opened again for auction 1, and has to close when that auction is gone.
    sendChanges(REMOVED, auction(1));
    expect(tip.isShowing).toBe(false);
    // The player with the highest bid can still buy the lot at once.
    wait(400);
    cellOf<AuctionBankCell>(m_cellList, 0).m_buyBtn.raise('click');
    questions[0].sure();
    // The bid was request 0 of this command, so the purchase of auction 2 for its `maxPrice` of
    // 500 is request 1.
    expect(requestsTo(Commands.C2114)[1]).toEqual([...bytesOf(2), ...bytesOf(1), ...bytesOf(500)]);
  });
});

describe('selling', () => {
  const openTip = () => {
    const tip = singleton(TradingSellTip);
    // Puts eight pieces of ore with the item id 11 into the bag; 8 is therefore the highest number
    // that can be sold.
    tip.open(put(1, 1, 11, ORE, 8));
    // Setting the text raises no event here, so "blur" has to be raised by hand: it is what starts
    // the correction.
    const type = (field: 'm_numTxt' | 'm_onePriceTxt', text: string) => {
      tip.view[field].text = text;
      tip.view[field].raise('blur', tip.view[field]);
    };
    const shownValues = () => {
      const { m_numTxt, m_onePriceTxt, m_totalPrice, m_taxPrice, m_onePriceTip } = tip.view;
      return [
        ...[m_numTxt, m_onePriceTxt, m_totalPrice, m_taxPrice].map(({ text }) => text),
        m_onePriceTip.visible,
      ];
    };
    return { tip, type, shownValues };
  };

  // A row holds the typed texts, then the shown number, price, total, tax and whether the hint for
  // the recommended price is visible, and last the first notice. The tax of 5 percent is rounded
  // up: 50 gives 2.5 and shows 3. A number of 9 becomes 8 with a notice, while 0 becomes 1 without
  // one. An empty number field stays empty until the correction of the price writes 1 into it.
  it.each([
    [{}, ['1', '40', '40', '2', true], undefined],
    [{ count: '3', price: '100' }, ['3', '100', '300', '15', false], undefined],
    [{ count: '9' }, ['8', '40', '320', '16', true], '已超过您所拥有的数量'],
    [{ count: '0' }, ['1', '40', '40', '2', true], undefined],
    [{ price: '9' }, ['1', '10', '10', '1', false], '不能低于最低价格'],
    [{ price: '1000001' }, ['1', '1000000', '1000000', '50000', false], '已超过单价上限'],
    [{ price: '1000000' }, ['1', '1000000', '1000000', '50000', false], undefined],
    [{ count: '', price: '50' }, ['1', '50', '50', '3', false], undefined],
  ])(
    'corrects the typed number and price: %j',
    ({ count, price }: { count?: string; price?: string }, values, notice) => {
      const { type, shownValues } = openTip();
      if (count !== undefined) type('m_numTxt', count);
      if (price !== undefined) type('m_onePriceTxt', price);
      expect([shownValues(), shownNotices[0]]).toEqual([values, notice]);
    },
  );

  it('sells only for the total that the player has seen', () => {
    const { tip, type } = openTip();
    const sell = () => tip.view.m_sellBtn.raise('click');
    type('m_numTxt', '4');
    // A click on the button first takes the focus from the field, and the price is corrected. The click must not sell,
    // because the player hasn't seen the new price yet.
    type('m_onePriceTxt', '2');
    sell();
    expect(requestsTo(Commands.C2113)).toEqual([]);
    wait(400);
    tip.view.m_onePriceTxt.text = '25';
    // Raises only "input", as while typing: the total follows at once (4 × 25 = 100), but nothing
    // is corrected, and the next click counts.
    tip.view.m_onePriceTxt.raise('input', tip.view.m_onePriceTxt);
    expect(tip.view.m_totalPrice.text).toBe('100');
    sell();
    expect([requestsTo(Commands.C2113), tip.isShowing]).toEqual([
      [[...bytesOf(11), ...bytesOf(4), ...bytesOf(100)]],
      false,
    ]);
    // The result 0 means success. It sets the time of the last sale to 1000, which is also the
    // current server time, so the sale below comes 0 seconds later and is refused.
    receive(Commands.C2113, (bytes) => bytes.writeUint8(0));
    openTip();
    sell();
    expect([requestsTo(Commands.C2113).length, shownNotices.slice(-2)]).toEqual([
      1,
      ['上架成功', '你的手速太快，服务器跟不上'],
    ]);
    // The refused sale has left the pop-up open.
    tip.hideImmediately();
  });

  it('limits the total to what fits into the request', () => {
    const tip = singleton(TradingSellTip);
    tip.open(put(1, 1, 11, ORE, 9999));
    // No event follows these two texts, so the click on "sell" itself has to find the mistake.
    tip.view.m_numTxt.text = '9999';
    tip.view.m_onePriceTxt.text = '1000000';
    tip.view.m_sellBtn.raise('click');
    expect([shownNotices, requestsTo(Commands.C2113)]).toEqual([['已超过单价上限'], []]);
    // 0xffffffff / 9999 is rounded down to 429539, far below the usual limit of a million for one
    // item.
    expect(tip.view.m_totalPrice.text).toBe(`${9999 * 429_539}`);
    tip.hideImmediately();
  });

  it('takes back an item, and refuses another sale at the limit', () => {
    put(1, 1, 11, ORE, 8);
    const own = (id: number) => sale(id, 5, { owner: OWN });
    // Two own sales already reach the limit, so a click on the ore must not open the pop-up.
    sendAll(own(1), own(2));
    const { m_itemList, m_sellList } = open(3).m_mySellPnl;
    m_itemList.raise('clickItem', { index: 0 });
    // The list has 40 cells although the bag holds one item.
    expect([shownNotices, m_itemList.numItems, singleton(TradingSellTip).isShowing]).toEqual([
      ['上架数量已达上限'],
      40,
      false,
    ]);
    (m_sellList.getItem(1) as UiObject & { m_cancelBtn: UiObject }).m_cancelBtn.raise('click');
    expect(requestsTo(Commands.C2115)).toEqual([bytesOf(2)]);
  });

  it('lists all items of a full bag', () => {
    // 45 items are more than the 40 cells of a nearly empty bag, so the list has to grow.
    for (let i = 0; i < 45; i++) put(1, i, 100 + i, ORE, 1);
    expect(open(3).m_mySellPnl.m_itemList.numItems).toBeGreaterThanOrEqual(45);
  });
});

it('asks for past trades when their tab opens or a sale ends, and shows which ones were sales', () => {
  const sendTrades = (...trades: [time: number, price: number][]) =>
    receive(Commands.C2116, (bytes) => {
      bytes.writeInt32(trades.length);
      for (const [time, price] of trades) writeTrade(bytes, { id: ORE, time, price, num: 1 });
    });
  sendAll(sale(1, 5, { owner: OWN }));
  const { m_c1, m_myRecordPnl } = open(4);
  const bothRequests = [
    [...bytesOf(3), ...bytesOf(2)],
    [...bytesOf(1), ...bytesOf(1)],
  ];
  // Answers the first request, the one for sales. It only tells which trades were sales, so the
  // list stays empty.
  sendTrades([900, 5]);
  expect(m_myRecordPnl.m_cellList.numItems).toBe(0);
  // The trade at 900 also came with the sales and is marked "sold", the other one "bought". The
  // later trade is shown first.
  sendTrades([800, 7], [900, 5]);
  const rows = () =>
    [0, 1].map((i) => {
      const { m_side, m_totalPrice } = cellOf<UI_MyRecordCell>(m_myRecordPnl.m_cellList, i);
      return [m_side.text, m_totalPrice.text];
    });
  expect([rows(), requestsTo(Commands.C2116)]).toEqual([
    [
      ['sold', '5'],
      ['bought', '7'],
    ],
    bothRequests,
  ]);
  // An own sale that disappears may have become a past trade, so both requests are sent again.
  // Returning to the tab below sends them once more, which makes six.
  sendChanges(REMOVED, sale(1, 5, { owner: OWN }));
  expect(requestsTo(Commands.C2116)).toEqual([...bothRequests, ...bothRequests]);
  m_c1.selectedIndex = 3;
  m_c1.selectedIndex = 4;
  expect(requestsTo(Commands.C2116)).toHaveLength(6);
  // The trades of the group that was shown before disappear at once. Late answers don't bring them back.
  m_myRecordPnl.m_tabList.raise('clickItem', { index: 1 });
  const { m_cellList, m_nullTip } = m_myRecordPnl;
  wait(6000);
  // Two of the six requests have been answered, so these four answers belong to the older ones.
  // The list stays empty, and without the hint, as the answer for the new group is still to come.
  for (let late = 0; late < 4; late++) sendTrades([900, 5]);
  expect([m_cellList.numItems, m_nullTip.visible]).toEqual([0, false]);
  // Answers the request for the new group: only now is it certain that there are no trades, and
  // the hint appears.
  sendTrades();
  expect([m_cellList.numItems, m_nullTip.visible]).toEqual([0, true]);
});

// Ages are rounded down to whole units but give at least one minute. One second below three days
// is still "2天"; from 259200 seconds on, the text is "3天前".
it.each([
  [30, '1分钟'],
  [3600, '1小时'],
  [86_400, '1天'],
  [259_199, '2天'],
  [259_200, '3天前'],
])('writes how long ago a trade was: %i seconds', (age, text) => expect(getTradeTimeFormat(age)).toBe(text));
