/*
 * Drives the furnace's tab for fusions and the insurance window through their real views: it
 * clicks buttons and cells, then checks the view states, the notices and the bytes of the
 * requests. No server answers, so a test plays its part by changing the items and announcing a
 * change of the bag, or by passing an answer to `receive`. Time moves only through `Clock.step`,
 * which matters because pages update with a delay and buttons refuse clicks that come too soon.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { ItemConst } from '../../../core/constants/ItemConst';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock, Pointer } from '../../../engine';
import { BagModel } from '../../../model/item/BagModel';
import { BagEvent } from '../../../model/item/events';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import type { ComboBox, List } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { contribute as furnace } from '../furnace/contribute';
import type { FurnaceView } from '../furnace/FurnaceView';
import { contribute as insurance } from '../insurance/contribute';
import type { EquipInsuranceView } from '../insurance/EquipInsuranceView';

/** Pieces that the player can wear. */
const SWORD = 1;
const HELMET = 3;
/** Materials for fusions: jade for the sword's slot, silk for the helmet's. */
const JADE = 11;
const SILK = 13;
/** Item that recasts cost. */
const RUNE = 21;
const GOLD = 1019000;
const INGOT = 1019095;
/**
 * The name contains the id, so an expected notice can be built from the constant, such as 物11 for
 * jade.
 */
const row = (entry: number, type: number, inventorytype: number, more = {}) => ({
  entry,
  name1: `物${entry}`,
  type,
  inventorytype,
  subtype: 0,
  isStrengthen: type === 1 ? 1 : 0,
  displayId: 0,
  quality: 1,
  advance: 1,
  allowableclass: 0,
  spquiredlevel: 1,
  field4: '#ffffff',
  ...more,
});
// Fusing into the sword costs 50 gold. A recast costs one rune and 10 gold, plus 5 ingots when one
// attribute is locked.
serveTables({
  Lang: { recharge_Tips: { des: '元宝不足，是否前往充值？' } },
  ItemCfg: Object.fromEntries(
    [
      row(SWORD, 1, 1),
      row(HELMET, 1, 3),
      row(JADE, 2, 1),
      row(SILK, 2, 3),
      row(RUNE, 0, 0),
      row(GOLD, 0, 0),
      row(INGOT, 0, 0),
    ].map((one) => [one.entry, one]),
  ),
  FusionEquip: { 1: { cost: 50 } },
  FusionEquipWash: [{ type: 1, grade: 2, normalWashNeed: [RUNE, 1], coinNeed: 10, lockNeed: [5] }],
});
for (const level of ['log', 'info', 'warn', 'debug'] as const)
  vi.spyOn(console, level).mockImplementation(() => {});
/**
 * The notices are replaced by spies, so no dialog opens and a test can read what the player would
 * have been told.
 */
const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
/**
 * This spy never calls back, so a request behind a question goes out only if the test runs the
 * callback itself.
 */
const confirm = vi.spyOn(notices, 'confirm').mockImplementation(() => {});
const ways = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
vi.spyOn(ViewOpenManager.ins(), 'onFurnaceOpen').mockReturnValue({});
/**
 * Keeps what the client sends, by command number, as arrays of bytes.
 */
const requests = recordRequests();
bindCells('Bag', 'Strength', 'Furnace', 'EquipInsurance');
// The windows must be registered before a test can open them by their ids.
furnace();
insurance();

/** A fusion with two attributes. */
const ENTRIES = '[[1,5,9],[2,1,4]]';
/** Opens a page of the furnace's tab for fusions. Returns all three pages of the tab. */
const open = (subTab: number) => {
  // A window left open by the previous test would keep its choice, so it is closed first.
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_SHENLU);
  WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_SHENLU, { tab: 4, subTab });
  const { view } = WindowManager.ins().getView(GConst.WINDOW_MODULE_SHENLU) as FurnaceView;
  const { m_mergePanel, m_recastPanel, m_splitPanel } = view.m_panel4;
  return {
    merge: m_mergePanel,
    recast: m_recastPanel,
    split: m_splitPanel,
  };
};
const click = (list: List, index: number) => Pointer.clickNode(list.getItem(index) as never);
/** Chooses an entry of a filter. */
const filter = (box: unknown, index: number) => {
  // The event comes after the index, so that a listener already reads the new choice.
  (box as ComboBox).selectedIndex = index;
  (box as ComboBox).raise('change', box as ComboBox);
};
/** Announces a change of the bag, and waits until the panels have updated themselves. */
const announceBagChange = () => {
  Observer.ins().notify(BagEvent.BAG_DATA_UPDATE, [{ cmdid: 1701 }]);
  // Twelve steps make 240 ms, well over the 100 ms of `REFRESH_MS`. Small steps leave room for
  // work that is put off to a later frame.
  for (let i = 0; i < 12; i++) Clock.step(20);
};
/** The bytes of an integer. */
const int = (value: number) => [value, 0, 0, 0];
const lastTip = () => tip.mock.lastCall?.[0];

beforeEach(() => {
  // No answers come in these tests, so the open requests of the last one must time out.
  Clock.step(6000);
  // Items and role are shared singletons, so each test starts with an empty body and pack, 100
  // gold and no ingots.
  for (const container of [0, 1]) BagModel.ins().saveContainerList(container, []);
  Object.assign(RoleModel.ins().info, { gold: 100, ingot: 0, job: 1 });
  tip.mockClear();
  confirm.mockClear();
  requests.clear();
});

describe('the page for making fusions', () => {
  it('chooses the first piece, and keeps the player’s choice when new items come into the pack', () => {
    put(0, 3, 101, HELMET);
    put(0, 1, 102, SWORD);
    put(1, 1, 103, JADE).mergeData = ENTRIES;
    put(1, 2, 104, SILK).mergeData = ENTRIES;
    const { merge } = open(0);
    // One piece is chosen from the start, but the button stays disabled until a material is chosen
    // too.
    expect([merge.m_list.numItems, merge.m_c3.selectedIndex, merge.m_sureBtn.enabled]).toEqual([2, 1, false]);
    // Pieces are listed by slot, so index 1 is the helmet in slot 3, although it was put in first.
    click(merge.m_list, 1);
    // Index 0 is the silk, because the list of materials holds only what fits the chosen helmet.
    click(merge.m_selectComp.m_list, 0);
    // `FusionEquip` has no row for the helmet, and the price is then shown as -1.
    expect([merge.m_sureBtn.enabled, merge.m_goldNum.text]).toEqual([true, '-1']);
    // The new swords, one in the pack and one worn, join the list and can move the helmet to
    // another index. The choice therefore has to follow the item's id.
    put(1, 5, 110, SWORD);
    put(0, 4, 111, SWORD);
    announceBagChange();
    expect([merge.m_list.numItems, merge.m_sureBtn.enabled]).toEqual([4, true]);
    merge.m_sureBtn.click();
    // The request holds the ids of the piece and of the material, each as four bytes with the
    // lowest first.
    expect(requests.to(2197)).toEqual([[...int(101), ...int(104)]]);
  });

  it('sends no request that the player can’t pay for, and names the price after a success', () => {
    const sword = put(0, 1, 102, SWORD);
    put(1, 1, 103, JADE).mergeData = ENTRIES;
    const { merge } = open(0);
    click(merge.m_selectComp.m_list, 0);
    // One gold less than the price of 50; the next attempt has exactly enough.
    RoleModel.ins().info.gold = 49;
    merge.m_sureBtn.click();
    expect([lastTip(), requests.to(2197).length]).toEqual(['金币不足', 0]);
    RoleModel.ins().info.gold = 50;
    merge.m_sureBtn.click();
    // The bag is announced without a change to the sword. The receipt compares the fusion's text
    // before and after, finds it equal and stays silent.
    announceBagChange();
    // The server has refused the request, so the choice stays.
    expect([tip.mock.calls.length, merge.m_sureBtn.enabled]).toEqual([1, true]);
    // Now the fusion has changed and the jade is gone, as after a success, so the notice with the
    // price appears.
    sword.mergeData = ENTRIES;
    BagModel.ins().changeItemByIndex(1, 1, 0, null);
    announceBagChange();
    expect([lastTip(), merge.m_c1.selectedIndex]).toEqual([`融合成功，消耗物${GOLD}×50、物${JADE}×1`, 0]);
  });

  it('lists the pieces for one slot', () => {
    put(0, 1, 102, SWORD);
    put(1, 1, 103, JADE).mergeData = ENTRIES;
    const { merge } = open(0);
    filter(merge.m_checkBtn, 2);
    // The sword belongs to slot 1, so the second entry of the filter leaves neither a piece nor a
    // choice.
    expect([merge.m_list.numItems, merge.m_c1.selectedIndex, merge.m_sureBtn.enabled]).toEqual([0, 0, false]);
    filter(merge.m_checkBtn, 1);
    expect([merge.m_list.numItems, merge.m_c1.selectedIndex]).toEqual([1, 1]);
  });
});

it('a split needs two free cells, and returns a fate item as it was', () => {
  // The text of a fate item is an object that names its own item in `entry`. The split must give
  // back that silk, not the jade that would fit the sword's slot.
  put(0, 1, 102, SWORD).mergeData = `{"attr":[[1,1,1]],"entry":${SILK}}`;
  const { split } = open(2);
  const material = () =>
    (split.m_mergeBtn as unknown as { info: { configId: number } | null }).info?.configId;
  expect([split.m_c2.selectedIndex, material()]).toEqual([1, SILK]);
  // With 49 cells filled the split is refused; emptying one of them makes it possible.
  for (let slot = 1; slot <= 49; slot++) put(1, slot, 200 + slot, RUNE);
  split.m_sureBtn.click();
  expect(lastTip()).toBe('背包空间不足');
  BagModel.ins().changeItemByIndex(1, 1, 0, null);
  split.m_sureBtn.click();
  expect(requests.to(2198)).toEqual([[...int(102)]]);
  // A click on the shown piece takes it out again, so the next click on the button has nothing to
  // split.
  split.m_showBtn.click();
  split.m_sureBtn.click();
  expect([lastTip(), requests.to(2198).length]).toEqual(['请选择一件需要拆分的装备', 1]);
});

it('a double click splits only one piece, even if the list has chosen the next one by then', () => {
  const first = put(0, 1, 105, SWORD);
  const second = put(0, 3, 106, HELMET);
  for (const piece of [first, second]) piece.mergeData = ENTRIES;
  const { split } = open(2);
  // Lets the pause after a click in an earlier test run out.
  Clock.step(1000);
  split.m_sureBtn.click();
  // The first byte is enough to tell the pieces apart, as both ids are below 256. The test doesn't
  // assume which one the list chose first.
  const [[splitId]] = requests.to(2198);
  Object.assign(splitId === 105 ? first : second, { mergeData: '' });
  // The page now chooses the other piece, and the answer follows. Neither may shorten the pause
  // between two splits, so the click right after them sends nothing.
  announceBagChange();
  receive(Commands.C2198, (bytes) => bytes.writeInt32(1));
  split.m_sureBtn.click();
  expect(requests.to(2198).length).toBe(1);
  // After a further second the same click is accepted and splits the second piece.
  Clock.step(1000);
  split.m_sureBtn.click();
  expect(requests.to(2198).length).toBe(2);
});

describe('the page for recasts', () => {
  it('keeps the locks after a recast, and waits until the player has chosen', () => {
    const jade = put(1, 1, 103, JADE);
    jade.mergeData = ENTRIES;
    put(1, 2, 104, RUNE, 5);
    const { recast } = open(1);
    const lock = (i: number) =>
      (recast.m_list2.getItem(i) as never as { m_lockBtn: { click(): void } }).m_lockBtn.click();
    // The first attribute has level 5, the highest, and isn't locked, so a recast could lose it.
    // The player is asked first.
    recast.m_btnRecast.click();
    expect(confirm.mock.lastCall?.[0]).toBe('有未锁定的满级词条，是否继续洗练？');
    lock(0);
    // One attribute must stay free to change, so the second lock is refused and the first remains.
    lock(1);
    expect([lastTip(), recast.m_c1.selectedIndex]).toEqual(['无法锁定全部词条', 2]);
    // With the full attribute locked the question is skipped, but the lock costs 5 ingots and the
    // player has none. He is shown how to get some.
    recast.m_btnRecast.click();
    expect(ways.mock.lastCall).toEqual([ItemConst.YUAN_BAO]);
    RoleModel.ins().info.ingot = 5;
    recast.m_btnRecast.click();
    // The wait shows that the second click is refused because the answer is still due, not only
    // because it came quickly.
    Clock.step(600);
    recast.m_btnRecast.click();
    // The answer is late. A second recast would replace the first result before the player has seen it.
    expect([requests.to(2573), lastTip()]).toEqual([[[...int(103), ...int(1), ...int(0)]], '请不要频繁点击']);
    // The result arrives beside the old fusion, with the locked attribute unchanged. The page
    // switches to state 3, where the player picks one of the two.
    jade.recastMergeData = '[[1,5,9],[3,2,8]]';
    announceBagChange();
    expect(recast.m_c1.selectedIndex).toBe(3);
    recast.m_btnSelect.click();
    // After the first choice, the other one is ignored.
    Clock.step(600);
    recast.m_btnGiveup.click();
    expect(requests.to(2574)).toEqual([[...int(103), ...int(1)]]);
    expect(tip.mock.calls.flat()).not.toContain('已选择原有属性');
    // Plays the server's part: the chosen result becomes the fusion and nothing is pending, so the
    // page returns to state 2.
    Object.assign(jade, { mergeData: jade.recastMergeData, recastMergeData: '' });
    announceBagChange();
    expect(recast.m_c1.selectedIndex).toBe(2);
  });

  it('chooses the first piece again when the filter changes', () => {
    for (const id of [103, 104]) put(1, id - 102, id, JADE).mergeData = ENTRIES;
    const { recast } = open(1);
    click(recast.m_list, 1);
    // Both jades fit the chosen slot and stay listed. The choice still returns to index 0 instead
    // of staying at 1.
    filter(recast.m_checkBtn, 1);
    expect([recast.m_list.numItems, recast.m_list.selectedIndex]).toEqual([2, 0]);
  });

  it('has a disabled button if the fusion can’t be recast', () => {
    // One attribute finds no price, because the only row of `FusionEquipWash` is for grade 2.
    put(1, 1, 103, JADE).mergeData = '[[1,1,1]]';
    const { recast } = open(1);
    expect([recast.m_c1.selectedIndex, recast.m_btnRecast.enabled]).toEqual([1, false]);
  });
});

it('the insurance keeps the chosen piece when it moves in the list, and cancels the choice after a success', () => {
  put(1, 1, 101, HELMET);
  // A bound piece can't be insured, so this sword must not appear.
  put(1, 2, 102, SWORD).bind = 1;
  WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_EQUIP_INSURANCE, null);
  const { view } = WindowManager.ins().getView(GConst.WINDOW_MODULE_EQUIP_INSURANCE) as EquipInsuranceView;
  view.m_btnInsurance.click();
  // The list is padded to 24 cells, although only the helmet can be insured.
  expect([view.m_list.numItems, lastTip()]).toEqual([24, '请先选择投保的装备']);
  click(view.m_list, 0);
  // Cell 5 is empty, and a click on it keeps the helmet chosen.
  click(view.m_list, 5);
  // Worn pieces come first, so this sword pushes the helmet from index 0 to 1.
  put(0, 1, 103, SWORD);
  announceBagChange();
  expect(view.m_list.selectedIndex).toBe(1);
  RoleModel.ins().info.ingot = 4999;
  view.m_btnInsurance.click();
  expect(lastTip()).toBe('元宝不足，投保失败');
  RoleModel.ins().info.ingot = 5000;
  view.m_btnInsurance.click();
  // The spy has kept the callback and its owner. Calling it stands for the player's consent.
  const [, owner, sure] = confirm.mock.lastCall ?? [];
  sure?.call(owner);
  expect(requests.to(1717)).toEqual([[...int(101)]]);
  // Only the answer 0 means success; after a 1 the choice stays, so the player can try again.
  receive(Commands.C1717, (bytes) => bytes.writeByte(1));
  expect(view.m_list.selectedIndex).toBe(1);
  receive(Commands.C1717, (bytes) => bytes.writeByte(0));
  expect(view.m_list.selectedIndex).toBe(-1);
});
