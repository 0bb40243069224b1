/*
 * Drives the bag's dialogs as a player would, with clicks and typed text, and compares the shown
 * texts and the bytes of the requests with fixed values. The tables, the request recorder and the
 * bindings are set up once for the whole run, and `beforeEach` then gives each test the same
 * player. A test opens a dialog through `featurePopups`, hands over the data in the callback and
 * takes the instance with `peek`. Timers advance through steps of `Clock`. Models and pop-ups
 * outlive a single test, so several tests restore the spies and lists that they change.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, makeItem, put, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock, Stage } from '../../../engine';
import type { UI_BoxChooseCell } from '../../../gen/Bag';
import { MainBinder } from '../../../gen/Main';
import { RongHunModel } from '../../../model/equipment/RongHunModel';
import { BagModel } from '../../../model/item/BagModel';
import { BagEvent } from '../../../model/item/events';
import { RoleModel } from '../../../model/role/RoleModel';
import { TipManager } from '../../../ui/tips/TipManager';
import { contribute } from '../contribute';
import type { BagFullTips } from './BagFullTips';
import type { BoxChooseAlert } from './BoxChooseAlert';
import type { ChangeNameAlert } from './ChangeNameAlert';
import type { ItemUseAlert } from './ItemUseAlert';
import type { RecoverRewardAlert } from './RecoverRewardAlert';
import type { TurnNoAlert } from './TurnNoAlert';

/** A box with one item for each job and one (`STONE`) for all jobs. */
const BOX = 40;
const STONE = 41;
const GOLD = 1019000;
const DIAMONDS = 1010080;

/**
 * The required level 3 comes back in the text `equip_errTip73`: the key `equip_errTip7` followed
 * by the value.
 */
const itemRow = (entry: number) => ({
  entry,
  name1: `物${entry}`,
  type: 0,
  subtype: 0,
  quality: 1,
  displayId: 0,
  field4: '#fff',
  useParams: [],
  advance: 0,
  spquiredlevel: 3,
});
/** Texts that show their key and the first value. */
const textRows = (...keys: string[]) => Object.fromEntries(keys.map((key) => [key, { des: `${key}{0}` }]));
// The rewards of the box are 41 to 44 for the jobs 0 to 3, so a player with job 2 is offered 41
// and 43. `EquipPage` has no row 99, so the page of souls opens without new texts. The
// reincarnation row is the one after level 1, which `beforeEach` sets.
serveTables({
  ItemCfg: Object.fromEntries([BOX, STONE, 42, 43, 44].map((entry) => [entry, itemRow(entry)])),
  Gift: { [BOX]: { type: 2, Rewards: [0, 1, 2, 3].map((job) => [STONE + job, job + 1, 0, 0, job]) } },
  EquipPage: { 3: { index: 3 } },
  ReincarnationInfo: { 1: { level: 2, day: 1, playerLevel: 80 } },
  Lang: textRows(
    'name_err',
    'guild_chanage_err2',
    'player_chanage_err2',
    'player_chanage_err3',
    'player_chanage_err4',
    'equip_errTip1',
    'equip_errTip2',
    'equip_errTip3',
    'equip_errTip7',
  ),
});
// Errors still reach the console.
for (const level of ['log', 'info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
const requests = recordRequests();
const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
bindCells('Main', 'Bag');
MainBinder.bindAll();
contribute();
registries.services.run();
registries.interfaceReady.run();

/** The bytes of a text in a request. */
const bytesOf = (value: string) => {
  // The length counts UTF-8 bytes, not characters, with the low byte first. 'ab-1 云' has 6
  // characters but 5 + 3 = 8 bytes, so it begins with 8, 0. The fixed 0 limits this helper to
  // texts of at most 255 bytes.
  const bytes = [...new TextEncoder().encode(value)];
  return [bytes.length, 0, ...bytes];
};
/**
 * Rounds up to whole steps of 20 ms: `run(170)` takes nine steps, which are 180 ms.
 */
const run = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 20) Clock.step(20);
};

beforeEach(() => {
  openMap();
  GConst.MYJOB = 2;
  // These values decide results below: the name is the one refused as unchanged, and level 50 is
  // under the 80 that the next reincarnation needs.
  Object.assign(RoleModel.ins().info, { job: 2, level: 50, zslevel: 1, name: '云中鹤' });
  requests.clear();
  tip.mockClear();
});

// The allowed name is a limit case: it has exactly 6 characters, and neither the hyphen nor the
// space is forbidden. The error texts keep their `{0}`, because they are fetched without a value.
it.each([
  { name: '', error: 'name_err{0}' },
  { name: 'ab.c', error: 'player_chanage_err3{0}' },
  { name: '一二三四五六七', error: 'player_chanage_err2{0}' },
  { name: '云中鹤', error: 'player_chanage_err4{0}' },
  { name: 'ab-1 云', error: null },
])('sends a new name only if it is allowed: "$name"', ({ name, error }) => {
  featurePopups.open('ChangeNameAlert', (alert) => alert.setType(1));
  const alert = featurePopups.peek('ChangeNameAlert') as ChangeNameAlert;
  alert.view.m_name.text = name;
  alert.view.m_getbtn.click();
  // A second click at once must not send the name again: the list below holds a single request.
  alert.view.m_getbtn.click();
  expect(tip.mock.lastCall?.[0] ?? null).toBe(error);
  expect(requests.to(1720)).toEqual(error ? [] : [bytesOf(name)]);
  expect(alert.isShowing).toBe(true);
});

it('lets the player choose how many items he uses or splits off', () => {
  const stack = put(BagModel.ID_PACK, 3, 7, STONE, 10);
  featurePopups.open('ItemUseAlert', (alert) => alert.update(stack, 0));
  const { view } = featurePopups.peek('ItemUseAlert') as ItemUseAlert;
  // The stepper listens for `input`, so the event is raised by hand, and the result is the text
  // after its correction. Splitting 10 items allows 1 to 9: '25' becomes '9' and '0' becomes '1'.
  const type = (value: string) => {
    view.m_Num.text = value;
    view.m_Num.raise('input', view.m_Num);
    return view.m_Num.text;
  };
  // An empty field stays empty until the player leaves it: he may want to type another number.
  expect([view.m_Num.text, type('10'), type('25'), type('0'), type('')]).toEqual(['1', '9', '9', '1', '']);
  view.m_Num.raise('blur', view.m_Num);
  expect(view.m_Num.text).toBe('1');
  view.m_addBtn.click();
  view.m_surnBtn.click();
  // The 2 is the count: leaving the field restored 1, and the plus button added one.
  expect(requests.to(1708)).toEqual([[1, 3, 0, 2, 0, 0, 0]]);

  // The split was only requested, so the stack still has 10 items. Using items starts with the
  // whole stack and may take all of it.
  featurePopups.open('ItemUseAlert', (alert) => alert.update(stack, 1));
  expect([view.m_Num.text, type('25'), view.m_addBtn.enabled]).toEqual(['10', '10', false]);
  view.m_surnBtn.click();
  expect(requests.to(1710)).toEqual([[7, 0, 0, 0, 10, 0, 0, 0, 1]]);

  // A single item can't be split.
  featurePopups.open('ItemUseAlert', (alert) => alert.update(makeItem({ configId: STONE, num: 1 }), 0));
  expect([view.m_addBtn.enabled, view.m_reduceBtn.enabled]).toEqual([false, false]);
  view.m_surnBtn.click();
  // The one request is the earlier split. With one item the maximum is 0, so confirming sends
  // nothing.
  expect(requests.to(1708)).toHaveLength(1);
});

it("offers the items of a box that are for the player's job, and asks for the chosen one", () => {
  featurePopups.open('BoxChooseAlert', (alert) => alert.update(makeItem({ id: 9, configId: BOX, num: 1 })));
  const alert = featurePopups.peek('BoxChooseAlert') as BoxChooseAlert;
  const { m_list, m_okBtn, m_leftbtn, m_rightbtn } = alert.view;
  expect([m_list.numItems, m_okBtn.enabled]).toEqual([2, false]);
  // The first click only chooses the item; the second one shows its tip.
  const showTip = vi.spyOn(TipManager.ins(), 'showPopItemTip').mockReturnValue();
  const afterClicks = [0, 1].map(() => {
    (m_list.getItem(0) as UI_BoxChooseCell).m_item.click();
    return [m_okBtn.enabled, showTip.mock.lastCall?.[0].configId];
  });
  expect(afterClicks).toEqual([
    [true, undefined],
    [true, STONE],
  ]);
  showTip.mockRestore();
  // The first click moves from index 0 to 1, the last entry, and the second must change nothing.
  m_rightbtn.click();
  m_rightbtn.click();
  expect([m_list.selectedIndex, m_leftbtn.visible, m_rightbtn.visible]).toEqual([1, true, false]);
  m_okBtn.click();
  expect(requests.to(1716)).toEqual([bytesOf(`{"itemId":${BOX},"selectItemId":43}`)]);
  // The answer '0' keeps the window open for another try; '1' closes it.
  Observer.ins().notify(BagEvent.UPDATE_ITEMSELFBOX, ['0']);
  expect([alert.isShowing, m_okBtn.enabled]).toEqual([true, true]);
  Observer.ins().notify(BagEvent.UPDATE_ITEMSELFBOX, ['1']);
  expect(alert.isShowing).toBe(false);
});

describe('the pop-up about missing levels and souls', () => {
  // The last argument matters only on the page for making a piece, which isn't opened here.
  const open = (value: number, page: number) => {
    featurePopups.open('TurnNoAlert', (alert) => alert.upAlert(value, page, -1));
    return (featurePopups.peek('TurnNoAlert') as TurnNoAlert).view;
  };

  it('says which reincarnation level the player needs, and when he can reach it', () => {
    const textsOf = ({ m_turnTxt, m_myTurnTxt }: TurnNoAlert['view']) => [m_turnTxt.text, m_myTurnTxt.text];
    expect(textsOf(open(3, 0))).toEqual(['equip_errTip13', 'equip_errTip21']);
    expect(textsOf(open(STONE, 2))).toEqual(['equip_errTip73', 'equip_errTip21']);
    const alert = featurePopups.peek('TurnNoAlert') as TurnNoAlert;
    // Day 5 is past the required day 1, so the check of the player's level decides: 50 is below
    // 80, which gives `equip_errTip3` with 80.
    vi.spyOn(GConst.MY_LOGIN_INFO, 'getServerDay').mockReturnValue(5);
    alert.view.m_goBtn.click();
    expect([alert.isShowing, tip.mock.lastCall?.[0]]).toEqual([false, 'equip_errTip380']);
  });

  it('leads to the first soul that has no page yet', () => {
    const openWindow = vi.spyOn(WindowManager.ins(), 'openWindowEx').mockImplementation(() => {});
    open(99, 1).m_goBtn.click();
    expect(openWindow).toHaveBeenCalledWith(GConst.WINDOW_MODULE_BAG, { rong: 0 });
    const souls = RongHunModel.ins();
    // The result is an index in this list, not a subtype. With 10 and 9 fused, the first free soul
    // is 11 at index 2; with all fused, it is 3, the length of the list.
    const soulRows = [9, 10, 11].map((subtype) => ({ subtype, special: [] }));
    const list = vi.spyOn(souls, 'rongList', 'get').mockReturnValue(soulRows);
    for (const { fused, next } of [
      { fused: [10], next: 0 },
      { fused: [10, 9], next: 2 },
      { fused: [10, 9, 11], next: 3 },
    ]) {
      // Replaces the contents but keeps the array, which belongs to the model.
      souls.rongActAry.splice(0, Infinity, ...fused);
      open(99, 1).m_goBtn.click();
      expect(openWindow).toHaveBeenLastCalledWith(GConst.WINDOW_MODULE_BAG, { rong: next });
    }
    souls.rongActAry.length = 0;
    list.mockRestore();
    openWindow.mockRestore();
  });
});

it('counts up the money for recycled equipment, and closes by itself if there is only money', () => {
  const open = (rewards: [number, number][]) => {
    featurePopups.open('RecoverRewardAlert', (alert) => alert.upRecReward(rewards));
    return featurePopups.peek('RecoverRewardAlert') as RecoverRewardAlert;
  };
  const alert = open([
    [GOLD, 1000],
    [DIAMONDS, 30],
    [STONE, 2],
  ]);
  const { m_coinText, m_diamondText, m_timeTxt, m_list } = alert.view;
  // Two turns of 80 ms fit into the 180 ms. Gold grows by 1000 / 20 = 50 a turn to 100, diamonds
  // by 1 a turn to 2.
  run(170);
  expect([m_coinText.text, m_diamondText.text, m_list.numItems]).toEqual(['100', '2', 1]);
  // This is longer than the countdown of 3 seconds, but the stone in the list keeps the pop-up
  // open.
  run(4000);
  expect([m_coinText.text, m_diamondText.text, alert.isShowing]).toEqual(['1000', '30', true]);
  // 15 / 20 would round down to 0, so the step is raised to 1 and the amount is complete after 15
  // turns, or 1200 ms.
  open([[GOLD, 15]]);
  run(2100);
  expect([m_coinText.text, m_timeTxt.text]).toEqual(['15', '1']);
  run(1000);
  expect(alert.isShowing).toBe(false);
  // On a slow computer with few frames, the amount is complete in the same time.
  open([[GOLD, 1000]]);
  // Each frame covers five turns, so gold grows by 250 and is complete after four frames.
  for (let frame = 0; frame < 5; frame++) Clock.step(400);
  expect([m_coinText.text, alert.isShowing]).toEqual(['1000', true]);
  // Lets the countdown finish, so that the pop-up closes and clears its timers before the next
  // test.
  run(1100);
});

it("shows the bubble about a full bag above the bag's button", () => {
  const bubble = featurePopups.get('BagFullTips') as BagFullTips;
  // Must be set before the bubble joins the stage, since no later call in this test places it.
  GConst.PACK_POS = { x: 900, y: 400 };
  Stage.root.addChild(bubble);
  // The bubble is centred 30 to the right of the point, with its lower edge at the point's height.
  expect([bubble.x, bubble.y]).toEqual([900 - bubble.width / 2 + 30, 400 - bubble.height]);
  const openWindow = vi.spyOn(WindowManager.ins(), 'openWindowEx').mockImplementation(() => {});
  bubble.setIdx(1);
  bubble.raise('click', {});
  expect(openWindow).toHaveBeenLastCalledWith(GConst.WINDOW_MODULE_BAG, { tab: 2 });
  bubble.m_closeBtn.click();
  expect(bubble.parent).toBeNull();
  openWindow.mockRestore();
});
