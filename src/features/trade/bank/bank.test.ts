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
import { type ComboBox, type List, Root, type UiObject } from '../../../toolkit';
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

const ME = 1;
const ORE = 50;
const SWORD = 60;
const tabRow = (ID: number, firstID: number, secondID = 0, secondTab = '', thirdID = 0, thirdTab = '') => ({
  ...{ ID, firstID, firstTab: `tab ${firstID}`, secondID, secondTab, thirdID, thirdTab },
});
const member = (thirdID: number, name: string) => tabRow(5000 + thirdID, 5, 2, 'kinds', thirdID, name);
const rule = { minimum: 10, Recommended: 40 };
const lot = { num: 1, basePrice: 100, maxPrice: 500, markupPrice: 20 };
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
    [ORE]: { ...rule, entry: ORE, itemClassification: [203] },
    [SWORD]: { ...rule, entry: SWORD, itemClassification: [201] },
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
    member(101, 'bought'),
    member(102, 'sold'),
  ],
  TradeSearchOptions: {
    1: { searchClassificationID: 1, searchOptions: 'any', searchLowerLimit: 0, searchUpperLimit: 0 },
    2: { searchClassificationID: 1, searchOptions: 'turned', searchLowerLimit: 1, searchUpperLimit: 9 },
    3: { searchClassificationID: 2, searchOptions: 'any', searchLowerLimit: 0, searchUpperLimit: 0 },
  },
});
bindCells('TradingBank');

const requests = recordRequests();
const said: string[] = [];
vi.spyOn(notices, 'tip').mockImplementation((text) => void said.push(text));
const questions: { text: string; sure: () => void }[] = [];
vi.spyOn(notices, 'confirm').mockImplementation(
  (text, owner, sure) => void questions.push({ text, sure: () => sure.call(owner) }),
);

const sale = (id: number, price = 100, more: Partial<TradeRecord> = {}): Partial<TradeRecord> => ({
  ...{ id, price, type: STradeType.PLAYER, owner: 9, entry: ORE, count: 2, time: 5000 },
  ...more,
});
const auction = (id: number, more: Partial<TradeRecord> = {}) =>
  sale(id, 100, { type: STradeType.WORLD, owner: 0, maxPrice: 500, ...more });
const tellAll = (...records: Partial<TradeRecord>[]) =>
  receive(Commands.C2111, (bytes) => {
    bytes.writeInt32(records.length);
    for (const record of records) writeListing(bytes, record);
  });
const change = (flag: number, ...records: Partial<TradeRecord>[]) =>
  receive(Commands.C2112, (bytes) => {
    bytes.writeInt32(records.length);
    for (const record of records) writeListing(bytes.writeUint32(flag), record);
  });
const wait = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 50) Clock.step(50);
};
const word = (value: number) => [value & 255, (value >> 8) & 255, (value >> 16) & 255, value >>> 24];
const asked = (command: number) => requests.to(command);
const ids = (records: readonly { id: number }[]) => records.map(({ id }) => id);

function open(tab: number) {
  const win = new TradingBankWin();
  win.data = [tab];
  win.show();
  return win.view;
}
const cellOf = <Cell extends UiObject>(list: List, index: number) => list.getItem(index) as Cell;

beforeEach(() => {
  for (const win of [...Root.shownWindows]) win.hideImmediately();
  Stage.root.addChild(Root);
  openMap();
  Object.assign(GConst, { MYID: ME });
  vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(1000);
  Object.assign(RoleModel.ins().info, { ingot: 1000, level: 0 });
  TradeService.ins();
  TradeModel.ins().lastPutMarketTime = 0;
  tellAll();
  requests.clear();
  said.length = questions.length = 0;
});

describe('what is for sale', () => {
  const lists = () => {
    const { putTradeRecords, putMarketRecords, myTradeRecords, myPutRecords } = TradeModel.ins();
    return [putTradeRecords, putMarketRecords, myTradeRecords, myPutRecords].map(ids);
  };

  it('reads a listing field by field', () => {
    receive(Commands.C2111, (bytes) => {
      bytes.writeInt32(1);
      for (const value of [7, 9, 1, 2, 3, 4, STradeType.PLAYER, 5, 6, ORE, 8, 9, 10, 11])
        bytes.writeUint32(value);
      bytes.writeUTFString('wolf').writeUTFString('li').writeUint32(12).writeUTFString('f').writeUint32(13);
      bytes.writeInt32(2).writeUint32(21).writeUint32(22);
    });
    expect(TradeModel.ins().putMarketRecords).toEqual([
      {
        ...{
          id: 7,
          owner: 9,
          putaway_time: 1,
          time: 2,
          price: 3,
          maxPrice: 4,
          type: 3,
          bidder: 5,
          bidding: 6,
        },
        ...{ entry: ORE, count: 8, strengthen: 9, drop_time: 10, drop_map_id: 11, drop_monster_name: 'wolf' },
        ...{ killer_name: 'li', sourcetype: 12, fuse_str: 'f', guildId: 13, bidders: [21, 22] },
      },
    ]);
  });

  it('stands where it belongs, and changes there', () => {
    tellAll(
      sale(1),
      sale(2, 5, { owner: ME }),
      auction(3, { bidders: [ME] }),
      auction(4),
      sale(5, 1, { type: 9 }),
    );
    expect(lists()).toEqual([[3, 4], [1], [3], [2]]);
    change(0, auction(4, { bidding: 120, bidders: [8, ME] }), sale(6));
    change(2, auction(3), sale(77), sale(2, 5, { owner: ME }));
    expect(lists()).toEqual([[4], [1, 6], [4], []]);
    expect(TradeModel.ins().checkItemBelong()).toBe(true);
    tellAll();
    expect(lists()).toEqual([[], [], [], []]);
  });
});

it('turns to the page that is asked for while it is open', () => {
  const win = new TradingBankWin();
  const pages = [[1], { tab: 3 }, null].map((data) => {
    win.data = data;
    if (win.isShowing) win.onReopened();
    else win.show();
    return win.view.m_c1.selectedIndex;
  });
  expect(pages).toEqual([1, 3, 3]);
});

it('opens one group at a time with its first member, and closes it again', () => {
  const [{ children: nodes }] = buildTabs();
  const show = (index: number, isFirst = false) => {
    const place = changeTabShow(index, nodes, isFirst);
    return [place, nodes.map(({ name, state }) => (state ? name.toUpperCase() : name)).join(' ')];
  };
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
  it('pays the price that was shown, once, whatever moves meanwhile', () => {
    tellAll(sale(1, 100), sale(2, 300), sale(3, 2000));
    const { m_marketPnl } = open(1);
    const buy = (index: number) =>
      cellOf<TradeMarketCell>(m_marketPnl.m_cellList, index).m_buyBtn.raise('click');
    buy(0);
    change(2, sale(1));
    // The second has come under the pointer.
    buy(0);
    expect(questions.map(({ text }) => text)).toEqual(['是否消耗100元宝进行购买?']);
    questions[0].sure();
    expect(asked(Commands.C2114)).toEqual([[...word(1), ...word(1), ...word(100)]]);
    wait(400);
    buy(0);
    expect(questions[1].text).toBe('是否消耗300元宝进行购买?');
    const recharge = vi.spyOn(PlatHelper.ins(), 'offerRecharge').mockReturnValue();
    buy(1);
    expect([questions.length, recharge.mock.calls.length]).toEqual([2, 1]);
  });

  it('keeps in its place what the player has scrolled to', () => {
    tellAll(...Array.from({ length: 60 }, (_, i) => sale(i + 1, i + 1)));
    const { m_cellList: list } = open(1).m_marketPnl;
    list.scrollTo(30, { asFirst: true });
    const top = () => {
      const cells = Array.from({ length: 60 }, (_, i) => list.getItem(i) as TradeMarketCell | null);
      const cell = cells.find((one) => one && one.y >= list.scrolled);
      return [cell?.m_totalPrice.text, (cell?.y ?? 0) - list.scrolled];
    };
    const before = top();
    change(2, sale(1), sale(7));
    expect([before, top()]).toEqual([
      ['31', 0],
      ['31', 0],
    ]);
    // What stands still can be bought at once.
    (list.getItem(28) as TradeMarketCell).m_buyBtn.raise('click');
    expect(questions[0].text).toBe('是否消耗31元宝进行购买?');
  });

  it('lists what the chosen tab and turn want', () => {
    tellAll(sale(1), sale(2, 9, { entry: SWORD }), sale(3));
    const { m_marketPnl: panel } = open(1);
    const choose = (index: number) => panel.m_tabList.raise('clickItem', { index });
    const count = () => [panel.m_cellList.numItems, panel.m_nullTip.visible];
    const counts = [count()];
    for (const index of [1, 3, 1, 2]) {
      choose(index);
      counts.push(count());
    }
    expect(counts).toEqual([
      [3, false],
      [1, false],
      [0, true],
      [0, false],
      [2, false],
    ]);
    const box = panel.m_comnoBoxRenic as UiObject as ComboBox;
    box.selectedIndex = 1;
    box.raise('change', box);
    expect(count()).toEqual([0, true]);
  });
});

describe('auctions', () => {
  it('are seen by those for whom they are', () => {
    const [GUILD, OTHER] = [5, 6];
    tellAll(
      auction(1),
      auction(2, { type: STradeType.GUILD }),
      auction(3, { type: STradeType.GUILD_Boss, guildId: GUILD }),
      auction(4, { type: STradeType.GUILD_Boss }),
    );
    const seen = (own: number, holder: number) => {
      RoleModel.ins().info.guildid = own;
      SiegeWarModel.ins().siegeWarfareData = { guildId: holder } as SiegeInfo;
      const { m_cellList } = open(0).m_auctionBankPnl;
      return m_cellList.numItems;
    };
    expect([seen(0, 0), seen(0, GUILD), seen(GUILD, OTHER), seen(GUILD, GUILD)]).toEqual([2, 2, 3, 4]);
  });

  it('are new only to those who may bid, and to nobody who looks at them', () => {
    RoleModel.ins().info.guildid = 0;
    const [fromNow, news] = [{ putaway_time: 2000 }, () => TradeModel.ins().checkHasNewItem()];
    tellAll(auction(1, { ...fromNow, guildId: 5 }), auction(2, { ...fromNow, type: STradeType.GUILD }));
    expect(news()).toBe(false);
    change(0, auction(3, fromNow));
    expect(news()).toBe(true);
    const { m_tabList, m_c1 } = open(0);
    const mark = () => (m_tabList.getItem(0) as UI_BankTab).m_red.visible;
    const marks = [mark()];
    vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(3000);
    change(0, auction(4, { putaway_time: 3000 }));
    marks.push(mark());
    m_c1.selectedIndex = 1;
    change(0, auction(5, { putaway_time: 4000 }));
    expect([...marks, mark()]).toEqual([false, false, true]);
  });

  it('take the only bid there is, and follow it while the player thinks', () => {
    tellAll(auction(1), auction(2, { bidder: ME, bidding: 200, bidders: [ME] }));
    const { m_cellList } = open(0).m_auctionBankPnl;
    expect(asked(Commands.C1217)).toEqual([[...word(10_001), ...word(1000)]]);
    expect(TradeModel.ins().checkHasNewItem()).toBe(false);
    cellOf<AuctionBankCell>(m_cellList, 1).m_priceBtn.raise('click');
    expect(said).toEqual(['您的出价最高无法竞拍']);
    cellOf<AuctionBankCell>(m_cellList, 0).m_priceBtn.raise('click');
    const tip = singleton(TradingBankAuctionTip);
    const offer = () =>
      [tip.view.m_curPrice, tip.view.m_addlPrice, tip.view.m_totalPrice].map(({ text }) => text);
    expect(offer()).toEqual(['100', '0', '100']);
    change(0, auction(1, { bidding: 150, bidder: 8 }));
    tip.view.m_priceBtn.raise('click');
    expect([offer(), asked(Commands.C2114)]).toEqual([['150', '20', '170'], []]);
    wait(400);
    tip.view.m_priceBtn.raise('click');
    expect([asked(Commands.C2114), tip.isShowing]).toEqual([[[...word(1), ...word(1), ...word(170)]], false]);
    cellOf<AuctionBankCell>(m_cellList, 0).m_priceBtn.raise('click');
    change(2, auction(1));
    expect(tip.isShowing).toBe(false);
    // Who leads may still end it.
    wait(400);
    cellOf<AuctionBankCell>(m_cellList, 0).m_buyBtn.raise('click');
    questions[0].sure();
    expect(asked(Commands.C2114)[1]).toEqual([...word(2), ...word(1), ...word(500)]);
  });
});

describe('selling', () => {
  const openTip = () => {
    const tip = singleton(TradingSellTip);
    tip.open(put(1, 1, 11, ORE, 8));
    const type = (field: 'm_numTxt' | 'm_onePriceTxt', text: string) => {
      tip.view[field].text = text;
      tip.view[field].raise('blur', tip.view[field]);
    };
    const shown = () => {
      const { m_numTxt, m_onePriceTxt, m_totalPrice, m_taxPrice, m_onePriceTip } = tip.view;
      return [
        ...[m_numTxt, m_onePriceTxt, m_totalPrice, m_taxPrice].map(({ text }) => text),
        m_onePriceTip.visible,
      ];
    };
    return { tip, type, shown };
  };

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
    'keeps what is typed within the rules: %j',
    ({ count, price }: { count?: string; price?: string }, sum, told) => {
      const { type, shown } = openTip();
      if (count !== undefined) type('m_numTxt', count);
      if (price !== undefined) type('m_onePriceTxt', price);
      expect([shown(), said[0]]).toEqual([sum, told]);
    },
  );

  it('asks for exactly the sum that the player has seen', () => {
    const { tip, type } = openTip();
    const sell = () => tip.view.m_sellBtn.raise('click');
    type('m_numTxt', '4');
    // Leaving the field for the button corrects it: that isn't what the player wanted to sell for.
    type('m_onePriceTxt', '2');
    sell();
    expect(asked(Commands.C2113)).toEqual([]);
    wait(400);
    tip.view.m_onePriceTxt.text = '25';
    tip.view.m_onePriceTxt.raise('input', tip.view.m_onePriceTxt);
    expect(tip.view.m_totalPrice.text).toBe('100');
    sell();
    expect([asked(Commands.C2113), tip.isShowing]).toEqual([
      [[...word(11), ...word(4), ...word(100)]],
      false,
    ]);
    receive(Commands.C2113, (bytes) => bytes.writeUint8(0));
    openTip();
    sell();
    expect([asked(Commands.C2113).length, said.slice(-2)]).toEqual([
      1,
      ['上架成功', '你的手速太快，服务器跟不上'],
    ]);
    tip.hideImmediately();
  });

  it('never asks for a sum that a request can’t name', () => {
    const tip = singleton(TradingSellTip);
    tip.open(put(1, 1, 11, ORE, 9999));
    tip.view.m_numTxt.text = '9999';
    tip.view.m_onePriceTxt.text = '1000000';
    tip.view.m_sellBtn.raise('click');
    expect([said, asked(Commands.C2113), tip.view.m_totalPrice.text]).toEqual([
      ...[['已超过单价上限'], [], `${9999 * 429_539}`],
    ]);
    tip.hideImmediately();
  });

  it('takes back what is clicked, and offers nothing more at the limit', () => {
    put(1, 1, 11, ORE, 8);
    const own = (id: number) => sale(id, 5, { owner: ME });
    tellAll(own(1), own(2));
    const { m_itemList, m_sellList } = open(3).m_mySellPnl;
    m_itemList.raise('clickItem', { index: 0 });
    expect([said, m_itemList.numItems, singleton(TradingSellTip).isShowing]).toEqual([
      ['上架数量已达上限'],
      40,
      false,
    ]);
    (m_sellList.getItem(1) as UiObject & { m_cancelBtn: UiObject }).m_cancelBtn.raise('click');
    expect(asked(Commands.C2115)).toEqual([word(2)]);
  });

  it('offers everything in a full pack', () => {
    for (let i = 0; i < 45; i++) put(1, i, 100 + i, ORE, 1);
    expect(open(3).m_mySellPnl.m_itemList.numItems).toBeGreaterThanOrEqual(45);
  });
});

it('asks for past trades whenever they are looked at or one has come, and tells sales from the rest', () => {
  const answer = (...trades: [time: number, price: number][]) =>
    receive(Commands.C2116, (bytes) => {
      bytes.writeInt32(trades.length);
      for (const [time, price] of trades) writeTrade(bytes, { id: ORE, time, price, num: 1 });
    });
  tellAll(sale(1, 5, { owner: ME }));
  const { m_c1, m_myRecordPnl } = open(4);
  const all = [
    [...word(3), ...word(2)],
    [...word(1), ...word(1)],
  ];
  answer([900, 5]);
  expect(m_myRecordPnl.m_cellList.numItems).toBe(0);
  answer([800, 7], [900, 5]);
  const rows = () =>
    [0, 1].map((i) => {
      const { m_side, m_totalPrice } = cellOf<UI_MyRecordCell>(m_myRecordPnl.m_cellList, i);
      return [m_side.text, m_totalPrice.text];
    });
  expect([rows(), asked(Commands.C2116)]).toEqual([
    [
      ['sold', '5'],
      ['bought', '7'],
    ],
    all,
  ]);
  change(2, sale(1, 5, { owner: ME }));
  expect(asked(Commands.C2116)).toEqual([...all, ...all]);
  m_c1.selectedIndex = 3;
  m_c1.selectedIndex = 4;
  expect(asked(Commands.C2116)).toHaveLength(6);
  // Until the answer comes, nothing shows that belongs to another group.
  m_myRecordPnl.m_tabList.raise('clickItem', { index: 1 });
  const { m_cellList, m_nullTip } = m_myRecordPnl;
  wait(6000);
  for (let late = 0; late < 4; late++) answer([900, 5]);
  expect([m_cellList.numItems, m_nullTip.visible]).toEqual([0, false]);
  answer();
  expect([m_cellList.numItems, m_nullTip.visible]).toEqual([0, true]);
});

it.each([
  [30, '1分钟'],
  [3600, '1小时'],
  [86_400, '1天'],
  [259_199, '2天'],
  [259_200, '3天前'],
])('says how long ago a trade was: %i', (age, text) => expect(getTradeTimeFormat(age)).toBe(text));
