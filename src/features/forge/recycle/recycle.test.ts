/*
 * Drives the real recycling window by clicks and checks the marks, the rewards and the recorded
 * requests. Tables, request recorder and cells are set up once at load; the pack is then filled
 * anew before each test. The models are singletons that the tests share, and RecycleModel's
 * settings aren't reset in between, so tests that go on after changing a setting click a second
 * time to undo it.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, makeItem, put, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import type { UI_bagItem, UI_RecoveryNode, UI_RecTipsNode } from '../../../gen/Bag';
import { BagModel } from '../../../model/item/BagModel';
import { BagEvent } from '../../../model/item/events';
import { RecycleModel } from '../../../model/item/RecycleModel';
import { PrivilegeCardModel } from '../../../model/role/PrivilegeCardModel';
import { SettingModel } from '../../../model/settings/SettingModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import type { TaskRow } from '../../../model/task/taskRows';
import { Root } from '../../../toolkit';
import type { BagRecoverTips } from './BagRecoverTips';
import type { BagRecoverWin } from './BagRecoverWin';
import { contribute } from './contribute';

const GOLD = 1019000;
const STONE = 12001;
/**
 * An allowableclass of 0 counts as the player's own job in isWanted, so such pieces are compared
 * with the worn ones before they are marked.
 */
const gear = { type: 1, subtype: 0, quality: 1, displayId: 0, field4: '#fff', allowableclass: 0, advance: 0 };
const row = (item: number, type: number, allChoose: number, reward: [number, number][], bound = 1) => ({
  type,
  name: `类${type}`,
  allChoose,
  item,
  bindings: 0,
  defaultBindings: bound,
  reward,
});
// The sword alone has an attribute, maxAttack 5, which makes it an improvement while nothing is
// worn; the helmet has none and can be marked. The stone has no row in equipRecover, so it can't
// be recycled.
serveTables({
  ItemCfg: {
    21: { ...gear, entry: 21, name1: '剑', inventorytype: 1, maxAttack: 5 },
    22: { ...gear, entry: 22, name1: '盔', inventorytype: 3 },
    23: { ...gear, entry: 23, name1: '靴', inventorytype: 10 },
    [GOLD]: { ...gear, entry: GOLD, name1: '金币' },
    [STONE]: { ...gear, entry: STONE, name1: '石' },
  },
  equipRecover: {
    1: row(21, 1, 1, [[GOLD, 100]]),
    2: row(22, 1, 1, [
      [GOLD, 50],
      [STONE, 1],
    ]),
    3: row(23, 2, 0, [[GOLD, 9]], 0),
  },
  TaskDescribe: {},
  CommonParams: { 99: { Params: [1] } },
});
for (const level of ['log', 'info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
const requests = recordRequests();
// The saved settings have arrived.
SettingModel.ins().hasHangupData = true;
bindCells('Bag');
contribute();

/**
 * The view is read straight after opening, so contribute() must have registered the window before
 * the first call.
 */
const open = () => {
  WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_EQUIP_RECYCLE);
  return (WindowManager.ins().getView(GConst.WINDOW_MODULE_EQUIP_RECYCLE) as BagRecoverWin).view;
};
type View = ReturnType<typeof open>;
/** The cell at an index of the list of items. */
const cell = (view: View, i: number) => view.m_bagList.getItem(i) as UI_bagItem;
/** Whether each of the four items is marked (1) or not (0). */
const marks = (view: View) => [0, 1, 2, 3].map((i) => cell(view, i).m_c1.selectedIndex);
/** The row at an index of the list of groups. */
const group = (view: View, i: number) => view.m_list.getItem(i) as UI_RecoveryNode;

beforeEach(() => {
  // No answers come in these tests, so the open requests of the last one must time out.
  Clock.step(6000);
  // Closing runs onHide, which forgets the marks made by hand. The ids 1 to 4 are used again in
  // each test, so old marks would otherwise apply to the new items.
  WindowManager.ins().closeAll();
  openMap();
  GConst.MYJOB = 1;
  for (const container of [0, 1]) BagModel.ins().saveContainerList(container, []);
  // Cells 0 to 3 hold the sword, a stack of three helmets, a helmet with extra attributes and the
  // bound boots. The rows have bindings 0, so none fits the boots with bind 1.
  put(1, 1, 1, 21);
  put(1, 2, 2, 22, 3);
  put(1, 3, 3, 22).longData = '[[1,1]]';
  put(1, 4, 4, 23).bind = 1;
  requests.clear();
});

it('finishes the main task that asks the player to open the window', () => {
  const task = vi.spyOn(TaskTraceModel.ins(), 'getTaskVoById').mockReturnValue({ attribute: 5 } as TaskRow);
  open();
  task.mockRestore();
  // The window must close for onShown to run again. TaskDescribe is empty, so without the mock no
  // task matches, and the second opening adds no request.
  WindowManager.ins().closeAll();
  open();
  expect(requests.to(2800)).toEqual([[0, 0, 0, 0]]);
});

it('marks the items that the player has chosen, except pieces that are better than the worn ones', () => {
  const view = open();
  // No sword is worn yet. Pieces with extra attributes are marked only if the player wants it.
  expect(marks(view)).toEqual([0, 1, 0, 0]);
  view.m_selectBtn2.click();
  expect(marks(view)).toEqual([0, 1, 1, 0]);
  // Switched off again, so the helmet with extra attributes isn't sent along with the pieces
  // clicked next.
  view.m_selectBtn2.click();
  cell(view, 0).raise('click', {});
  cell(view, 3).raise('click', {});
  expect(view.m_reward.numItems).toBe(2);
  view.m_recoveryBtn.click();
  // The bound boots give no reward. The stack of three helmets counts three times.
  expect(RecycleModel.ins().recEquipAry).toEqual([
    [STONE, 3],
    [GOLD, 250],
  ]);
  // The count takes four numbers and each id eight, lowest first: 3 items, then ids 1, 2 and 4.
  // They follow the order of the cells, not of the clicks.
  expect(requests.to(1715)).toEqual([
    [3, 1, 2, 4].flatMap((id, i) => (i ? [id, 0, 0, 0, 0, 0, 0, 0] : [id, 0, 0, 0])),
  ]);
});

it('never marks insured or fused pieces by itself', () => {
  put(1, 5, 5, 22).mergeData = '[[1,1,9]]';
  put(1, 6, 6, 22).insurance = 1;
  const view = open();
  view.m_selectBtn2.click();
  // Item 3, in cell 2, shows that extra attributes are now accepted, so the fused and the insured
  // piece are left out for their own reasons.
  expect([2, 4, 5].map((i) => cell(view, i).m_c1.selectedIndex)).toEqual([1, 0, 0]);
  view.m_selectBtn2.click();
  // A click by hand outranks isWanted, so the fused piece is sent together with the stack of
  // helmets, which makes 2.
  cell(view, 4).raise('click', {});
  view.m_recoveryBtn.click();
  expect(requests.to(1715).map(([count]) => count)).toEqual([2]);
});

it('doesn’t let the player choose a rare group as a whole, but he can choose its items', () => {
  const view = open();
  group(view, 1).m_checkBtn.click();
  expect([group(view, 1).m_checkBtn.selected, tip.mock.lastCall?.[0]]).toEqual([
    false,
    '类2比较珍稀，无法一键回收，请玩家自己点选',
  ]);
  // The refusal returns before the settings are saved, so no request goes out.
  expect(requests.to(1216)).toEqual([]);
  group(view, 1).m_nameTxt.raise('click', {});
  const box = () => ((Root.topWindow as BagRecoverTips).view.m_list.getItem(0) as UI_RecTipsNode).m_checkBtn;
  box().click();
  expect([group(view, 1).m_checkBtn.selected, requests.to(1216).length]).toEqual([true, 1]);
  // The boots are the only item in group 2, so without them no chosen item is left and the group's
  // own box is cleared, too.
  box().click();
  expect(group(view, 1).m_checkBtn.selected).toBe(false);
});

it('recycles automatically only with the privilege, and closes when nothing is left', () => {
  const view = open();
  view.m_selectBtn.click();
  expect([view.m_selectBtn.selected, requests.to(1216)]).toEqual([false, []]);
  const privilege = vi.spyOn(PrivilegeCardModel.ins(), 'checkAutoRecover').mockReturnValue(true);
  view.m_selectBtn.click();
  // Switching it on saves the settings and recycles the marked helmets at once, without a click on
  // the recycling button.
  expect([requests.to(1216).length, requests.to(1715).length]).toEqual([1, 1]);
  privilege.mockRestore();
  // The pack isn't empty, but the stone can't be recycled, and the window closes as soon as no
  // recyclable item is left.
  BagModel.ins().saveContainerList(1, [makeItem({ id: 9, configId: STONE, index: 1 })]);
  Observer.ins().notify(BagEvent.RECOVERY_ITEM_BACK);
  expect(WindowManager.ins().isShow(GConst.WINDOW_MODULE_EQUIP_RECYCLE)).toBe(false);
});
