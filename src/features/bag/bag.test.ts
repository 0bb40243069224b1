/*
 * Drives the bag window with a small set of tables, and checks what it shows and which requests it
 * sends. The setup runs once: it serves the tables, starts the recorder, binds the cells and runs
 * the registries. The tests share the window manager, the models and the tables, so `beforeEach`
 * closes the bag and puts back the map, the player and four items. Each test then clicks in the
 * window or feeds in events and server answers, and time passes through `Clock`.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, makeItem, put, receive, recordRequests, serveTables } from '../../../tests/items';
import { openMap } from '../../../tests/scene';
import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { registries } from '../../core/registries';
import { WindowManager } from '../../core/windows/WindowManager';
import { Clock } from '../../engine';
import { MainBinder } from '../../gen/Main';
import { BagModel } from '../../model/item/BagModel';
import { BagEvent } from '../../model/item/events';
import { MyDetailService } from '../../model/role/MyDetailService';
import { RoleModel } from '../../model/role/RoleModel';
import { Commands } from '../../net/Commands';
import type { ItemBigGrid } from '../../ui/cells/ItemBigGrid';
import { TipManager } from '../../ui/tips/TipManager';
import { contribute as contributeSummons } from '../companion/summon/contribute';
import type { BagView } from './BagView';
import { contribute } from './contribute';
import { equipFlights } from './equipFlights';
import type { HuanFuNode } from './HuanFuNode';

/**
 * These are config ids, the keys of `ItemCfg`. The pieces that the player holds have ids of their
 * own, 101 to 104, so an expected value shows which of the two kinds the code used.
 */
const POTION = 11;
const CHARM = 12;
const SWORD = 21;
/** A staff for mages. The player in these tests is a warrior. */
const STAFF = 22;
/** The item that the summon slot makes from a talisman, in 7200 seconds. */
const JADE = 30;
const TALISMAN = 13_001;

const itemRow = {
  type: 0,
  subtype: 0,
  quality: 1,
  displayId: 0,
  field4: '#fff',
  useParams: [],
  itemstatscount: 0,
  // This means that the item has no link.
  operateLink: '0',
};
/**
 * An `allowableclass` of 0 leaves the piece open to every job. The staff overrides it with 2,
 * which doesn't fit the player's job 1.
 */
const equipmentRow = {
  ...itemRow,
  type: 1,
  allowableclass: 0,
  requiredlevel: 1,
  spquiredlevel: 0,
  advance: 0,
};
/**
 * The last test adds to this object and serves it again, so it isn't a constant for the whole run.
 */
const tables: Record<string, object> = {
  ItemCfg: {
    [POTION]: { ...itemRow, entry: POTION, name1: '药', itemstatscount: 1 },
    [CHARM]: { ...itemRow, entry: CHARM, name1: '符' },
    [SWORD]: { ...equipmentRow, entry: SWORD, name1: '剑', inventorytype: 1 },
    [STAFF]: { ...equipmentRow, entry: STAFF, name1: '杖', inventorytype: 1, allowableclass: 2 },
    [TALISMAN]: { ...itemRow, entry: TALISMAN, name1: '唤神符', type: 2, subtype: 6 },
    [JADE]: { ...itemRow, entry: JADE, name1: '玉', useParams: [7200] },
  },
  CommonParams: { 3: { Params: [20, 40, 1] } },
  EquipPage: {
    0: { index: 0, subType: 9, showTurn: 0, inventorytypeS: 1, inventorytypeE: 10 },
    99: { index: 99, subType: 0, showTurn: 0, inventorytypeS: 11, inventorytypeE: 20 },
  },
  EquipSoul: { 9: { subtype: 9, special: [] } },
  ItemWay: { 1: { id: 1, way: [], des: '', icon: [], priority: [], equipId: [SWORD, 0, STAFF] } },
  // The keeper of the storage stands two cells away from the player. If `npcDis` is 0, this is near enough.
  CreatureNpc: { 12004: { id: 12004, map: 12, x: 52, y: 50, npcDis: 0, name: '', displayId: 1 } },
  Lang: { warehouse_errTip1: { des: '{0}转' }, warehouse_errTip2: { des: '现{0}' } },
  // The first slot opens at level 30, the second one costs 100 ingots.
  HuanshenPosition: { 1: { index: 1, open: [0, 30] }, 2: { index: 2, open: [2, 100] } },
  JiangChi: { 7: { item: JADE } },
};
serveTables(tables);
for (const level of ['log', 'info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
const requests = recordRequests();
bindCells('Main', 'Bag');
MainBinder.bindAll();
// `contribute` only adds entries for the services and the interface, so it must come before the
// two `run` calls that carry them out.
contribute();
contributeSummons();
registries.services.run();
registries.interfaceReady.run();

const open = (data?: unknown) => {
  WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_BAG, data);
  return WindowManager.ins().getView(GConst.WINDOW_MODULE_BAG) as BagView;
};
/**
 * Takes a slot counted from 1 and raises the list's own event for it, with the index counted from
 * 0.
 */
const click = (bag: BagView, slot: number) => {
  const { m_list } = bag.view;
  m_list.raise('clickItem', { index: slot - 1, item: m_list.getItem(slot - 1)!, stageX: 0, stageY: 0 });
};
/**
 * Advances the clock in steps of 10 ms, so that timers fire one after another as they would in
 * play. A time that isn't a multiple of 10 is rounded up.
 */
const run = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 10) Clock.step(10);
};

beforeEach(() => {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BAG);
  openMap();
  GConst.curSceneId = 12;
  GConst.MYJOB = 1;
  Object.assign(RoleModel.ins().info, { job: 1, sex: 1, level: 20, zslevel: 2, ingot: 100, name: '云' });
  // Container 0 is what the player wears, 1 is the bag and 2 is the storage. `put` takes the
  // container, the slot, the item's own id, its config id and the amount.
  for (const container of [0, 1, 2]) BagModel.ins().saveContainerList(container, []);
  put(1, 1, 101, POTION, 5);
  put(1, 2, 102, CHARM, 3);
  put(1, 3, 103, SWORD);
  put(1, 4, 104, STAFF);
  // This comes last, because closing the bag can itself send a sort request, as the test of the
  // summon slots shows.
  requests.clear();
});

it('sorts the bag once when it opens, and marks equipment of other jobs', () => {
  const bag = open();
  expect(requests.to(1709)).toEqual([[1]]);
  expect(bag.view.m_packNum.text).toBe('4/50');
  // Slots 1, 3 and 4 hold the potion, the sword and the staff. Only the staff is bound to another
  // job.
  const marks = [1, 3, 4].map((slot) => {
    const cell = bag.view.m_list.getItem(slot - 1) as unknown as { m_myjob: { visible: boolean } };
    return cell.m_myjob.visible;
  });
  expect(marks).toEqual([false, false, true]);
});

it('opens the storage from a reincarnation level on or near its keeper, and otherwise says what to do', () => {
  const choose = vi.spyOn(notices, 'choose').mockImplementation(() => {});
  const bag = open([2]);
  const side = () => bag.view.m_c1.selectedIndex;
  expect([side(), requests.to(1712), requests.to(1714)]).toEqual([1, [[2]], [[]]]);
  // Twenty cells are free, and the player has bought five.
  BagModel.ins().storageExpandCount = 5;
  // The panel reads the count from the model when this event arrives, so the model has to change
  // first.
  Observer.ins().notify(BagEvent.STORAGE_EXPAND_INFO);
  // The two slots lie on either side of the limit of 20 + 5 = 25.
  const cells = [25, 26].map((slot) => {
    bag.view.m_storagePnl.m_listItem.scrollTo(slot - 1);
    return (bag.view.m_storagePnl.m_listItem.getItem(slot - 1) as ItemBigGrid).isLock;
  });
  expect([bag.view.m_storagePnl.m_txtCount.text, ...cells]).toEqual(['0/25', false, true]);
  bag.hide();

  // The reincarnation level is too low, but the keeper is near.
  RoleModel.ins().info.zslevel = 1;
  requests.clear();
  // The page number may also come as a string.
  open(['2']);
  expect([side(), requests.to(1712).length]).toEqual([1, 1]);
  bag.hide();

  // Now the player is far away from the keeper.
  openMap(80, 80);
  requests.clear();
  open([2]);
  expect([side(), requests.to(1712).length]).toEqual([0, 0]);
  // The texts from `Lang` are filled with the level needed, 2, and the player's level, 1, and
  // joined by a line break.
  expect(choose.mock.lastCall?.[0]).toBe('2转<br>现1');
  expect(choose.mock.lastCall?.slice(2)).toMatchObject([{ label: '提升转生' }, { label: '寻路仓库' }]);
  // The question doesn't come again when the player returns from the summon slots.
  const bagAgain = open();
  bagAgain.view.m_storehouseBtn.click();
  // The click on the storage button may ask again, so the calls are cleared here. What is left
  // comes from switching the tabs.
  choose.mockClear();
  for (const tab of [1, 0]) bagAgain.view.m_c2.selectedIndex = tab;
  expect([side(), choose.mock.calls]).toEqual([0, []]);
  choose.mockRestore();
});

it('shows the tip of an item after a click, and uses the item after a double click', () => {
  const bag = open();
  const showTip = vi.spyOn(TipManager.ins(), 'showPopItemTip').mockImplementation(() => {});
  click(bag, 1);
  // A single click waits for a possible second one before it shows the tip. The wait ends
  // somewhere between 190 and 220 ms.
  run(190);
  expect(showTip).not.toHaveBeenCalled();
  run(30);
  expect(showTip).toHaveBeenCalledTimes(1);

  // Clicks on two different items are no double click: only the second item shows its tip.
  click(bag, 2);
  click(bag, 1);
  run(220);
  expect(showTip).toHaveBeenCalledTimes(2);
  expect(showTip.mock.lastCall?.[0].id).toBe(101);
  requests.clear();
  // The first two clicks make a double click on the charm. The third one starts a new wait on the
  // sword, which the click 150 ms later turns into a double click.
  for (const slot of [2, 2, 3]) click(bag, slot);
  // A slow double click counts, too.
  run(150);
  click(bag, 3);
  // Long enough for a tip that was still waiting to appear, so the unchanged count proves that a
  // double click cancels it.
  run(300);
  expect(showTip).toHaveBeenCalledTimes(2);
  // Requests are recorded as bytes, lowest byte first. The first four hold the item's own id, 102,
  // and not its config id, 12. Equipment goes out through a different command, with nothing but
  // its id.
  expect(requests.to(1710)).toEqual([[102, 0, 0, 0, 1, 0, 0, 0, 1]]);
  expect(requests.to(1700)).toEqual([[103, 0, 0, 0]]);
  showTip.mockRestore();
});

it('shows what the player wears, and a typical piece for an empty slot', () => {
  put(0, 1, 103, SWORD);
  const bag = open();
  const { m_EquipsPnl } = bag.view.m_rolePanel;
  const cell = m_EquipsPnl.m_item1;
  expect(cell.getItemData()?.id).toBe(103);
  const removed = makeItem({ id: 103, configId: SWORD, containerId: 0, index: 1 });
  BagModel.ins().changeItemByIndex(0, 1, 0, removed);
  Observer.ins().notify(MyDetailService.UPDATE_ROLE_ONE_EQUIP, [removed]);
  expect(cell.getItemData()).toBeNull();
  const showTip = vi.spyOn(TipManager.ins(), 'showPopItemTip').mockImplementation(() => {});
  // The table names no typical piece for warriors, so the first one is shown.
  cell.raise('click', {});
  // The `ItemWay` row lists 21, 0 and 22. The warrior's entry is the 0, so the tip falls back to
  // the 21 at the front.
  expect([showTip.mock.lastCall?.[0].configId, showTip.mock.lastCall?.[1]]).toEqual([SWORD, 1]);
  showTip.mockRestore();
});

it('lets fused pieces fly into their soul, whatever page the player looks at', () => {
  put(0, 1, 103, SWORD);
  const { m_EquipsPnl, m_rongList, m_tabList } = open().view.m_rolePanel;
  // The flight is only recorded here; no animation runs.
  const fly = vi.spyOn(equipFlights, 'playItemEff').mockReturnValue();
  m_rongList.raise('clickItem', { index: 0, item: m_rongList.getItem(0)! });
  m_tabList.selectedIndex = 1;
  Observer.ins().notify(MyDetailService.MYDETAIL_INFO_UPDATE);
  // The sword is still in container 0, but the second page covers inventory types 11 to 20 and the
  // sword has type 1. The cells on view therefore can't tell which piece has to fly.
  expect(m_EquipsPnl.m_item1.getItemData()).toBeNull();
  Observer.ins().notify(GameEvent.UP_SOUL_EQUIP, [0]);
  expect(fly.mock.calls.map(([configId]) => configId)).toEqual([SWORD]);
  expect(m_EquipsPnl.m_item1.getItemData()).toBeNull();
  fly.mockRestore();
});

it('puts a talisman into a summon slot, counts down, and takes out the item', () => {
  const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
  GConst.MY_LOGIN_INFO.serverTime = 1000;
  const bag = open({ tab: 2 });
  const { m_haunList, m_goodList } = bag.view.m_huan;
  const node = (slot: number) => m_haunList.getItem(slot - 1) as HuanFuNode;
  // A bag that opens on the summon tab asks for the slots and doesn't sort the items yet. Page 0
  // of a node is the locked state: the player has level 20, and the first slot needs 30.
  expect([requests.to(2650).length, requests.to(1709).length, node(1).m_c1.selectedIndex]).toEqual([1, 0, 0]);
  node(1).m_lockBtn.click();
  expect(tip.mock.lastCall?.[0]).toContain('>30</font>级开启');

  RoleModel.ins().info.level = 30;
  // Builds the server's answer: the number of slots, then three integers for each. One empty slot
  // is sent as 1, 1, 0, 0.
  const receiveSlots = (...slots: [slot: number, pool: number, readyAt: number][]) =>
    receive(Commands.C2650, (bytes) => {
      for (const value of [slots.length, ...slots.flat()]) bytes.writeInt32(value);
    });
  receiveSlots([1, 0, 0]);
  expect([node(1), node(2)].map(({ m_c1 }) => m_c1.selectedIndex)).toEqual([1, 0]);
  // Without a talisman, only a notice shows.
  node(1).m_jiaBtn.click();
  // The first notice came from the locked slot above.
  expect(tip).toHaveBeenCalledTimes(2);

  put(1, 9, 109, TALISMAN, 2);
  Observer.ins().notify(BagEvent.BAG_DATA_UPDATE, [{ cmdid: 1701 }]);
  node(1).m_jiaBtn.click();
  m_goodList.raise('clickItem', { index: 0, item: m_goodList.getItem(0)! });
  // Both values are 32-bit integers with the lowest byte first: slot 1 is 1, 0, 0, 0 and talisman
  // 13001 is 201, 50, 0, 0.
  expect(requests.to(2651)).toEqual([[1, 0, 0, 0, ...new Uint8Array(new Int32Array([TALISMAN]).buffer)]]);

  GConst.MY_LOGIN_INFO.serverTime = 1000;
  // 3725 seconds are 1 hour, 2 minutes and 5 seconds. Pool 7 yields the jade, which takes 7200
  // seconds, so the bar stands at 7200 − 3725 = 3475.
  const readyAt = 1000 + 3725;
  receiveSlots([1, 7, readyAt], [2, 0, 0]);
  const { m_barMc, m_getBtn } = node(1);
  expect([m_barMc.m_timeTxt.text, m_barMc.value, m_barMc.max]).toEqual(['01:02:05', 3475, 7200]);
  GConst.MY_LOGIN_INFO.serverTime = readyAt;
  // Slightly more than a second, so that the countdown gets to compare the server's time again.
  run(1010);
  expect([m_barMc.m_timeTxt.text, m_getBtn.visible]).toEqual(['唤神完成', true]);
  // The player is still choosing a talisman: the first click ends that, and the second one takes out the item.
  m_getBtn.click();
  expect(requests.to(2655)).toEqual([]);
  m_getBtn.click();
  expect(requests.to(2655)).toEqual([[1, 0, 0, 0]]);

  requests.clear();
  bag.hide();
  // The sorting that was left out on opening happens when the bag closes.
  expect(requests.to(1709)).toEqual([[1]]);
  tip.mockRestore();
});

it('says that a page needs a higher reincarnation level only when the player clicks its tab', () => {
  const pages = {
    5: { index: 5, subType: 10, showTurn: 0, inventorytypeS: 1, inventorytypeE: 10, tabName: '' },
  };
  // `EquipPage` keeps its rows and gains one, while `EquipSoul` is replaced as a whole.
  // `beforeEach` doesn't undo this, so a test placed below would run with the changed tables.
  Object.assign(tables, { EquipPage: { ...tables.EquipPage, ...pages }, EquipSoul: { 10: { subtype: 10 } } });
  serveTables(tables);
  RoleModel.ins().info.sex = 1;
  const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
  const bag = open();
  // Refreshing the page must stay silent; the notice belongs to the click further down.
  Observer.ins().notify(MyDetailService.MYDETAIL_INFO_UPDATE);
  expect(tip).not.toHaveBeenCalled();
  const { m_tabList } = bag.view.m_rolePanel;
  m_tabList.raise('clickItem', { index: 0, item: m_tabList.getItem(0)! });
  expect(tip).toHaveBeenCalledTimes(1);
  tip.mockRestore();
});
