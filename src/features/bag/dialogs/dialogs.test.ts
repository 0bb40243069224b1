import { beforeEach, expect, it, vi } from 'vitest';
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

const thing = { type: 0, subtype: 0, quality: 1, displayId: 0, field4: '#fff', useParams: [], advance: 0 };
const [BOX, STONE, GOLD, DIAMONDS] = [40, 41, 1019000, 1010080];
const texts = 'name_err guild_chanage_err2 player_chanage_err2 player_chanage_err3 player_chanage_err4';
serveTables({
  ItemCfg: Object.fromEntries(
    [BOX, STONE, 42, 43, 44].map((entry) => [
      entry,
      { ...thing, entry, name1: `物${entry}`, spquiredlevel: 3 },
    ]),
  ),
  Gift: { [BOX]: { type: 2, Rewards: [0, 1, 2, 3].map((job) => [41 + job, job + 1, 0, 0, job]) } },
  EquipPage: { 3: { index: 3 } },
  ReincarnationInfo: { 1: { level: 2, day: 1, playerLevel: 80 } },
  Lang: Object.fromEntries(
    [...texts.split(' '), 'equip_errTip1', 'equip_errTip2', 'equip_errTip3', 'equip_errTip7'].map((key) => [
      key,
      { des: `${key}{0}` },
    ]),
  ),
});
for (const level of ['log', 'info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
const requests = recordRequests();
const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
bindCells('Main', 'Bag');
MainBinder.bindAll();
contribute();
registries.services.run();
registries.interfaceReady.run();

const text = (value: string) => {
  const bytes = [...new TextEncoder().encode(value)];
  return [bytes.length, 0, ...bytes];
};
const soul = (subtype: number) => ({ subtype, special: [] });
const run = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 20) Clock.step(20);
};

beforeEach(() => {
  openMap();
  GConst.MYJOB = 2;
  Object.assign(RoleModel.ins().info, { job: 2, level: 50, zslevel: 1, name: '云中鹤' });
  requests.clear();
  tip.mockClear();
});

it.each([
  ['', 'name_err{0}'],
  ['ab.c', 'player_chanage_err3{0}'],
  ['一二三四五六七', 'player_chanage_err2{0}'],
  ['云中鹤', 'player_chanage_err4{0}'],
  ['ab-1 云', null],
])('takes a new name only when it can be one: "%s"', (name, refusal) => {
  featurePopups.open('ChangeNameAlert', (alert) => alert.setType(1));
  const alert = featurePopups.peek('ChangeNameAlert') as ChangeNameAlert;
  alert.view.m_name.text = name;
  alert.view.m_getbtn.click();
  alert.view.m_getbtn.click();
  expect(tip.mock.lastCall?.[0] ?? null).toBe(refusal);
  expect(requests.to(1720)).toEqual(refusal ? [] : [text(name)]);
  expect(alert.isShowing).toBe(true);
});

it('lets the player choose how many to use or to split off', () => {
  const stack = put(BagModel.ID_PACK, 3, 7, STONE, 10);
  featurePopups.open('ItemUseAlert', (alert) => alert.update(stack, 0));
  const { view } = featurePopups.peek('ItemUseAlert') as ItemUseAlert;
  const type = (value: string) => {
    view.m_Num.text = value;
    view.m_Num.raise('input', view.m_Num);
    return view.m_Num.text;
  };
  // Whoever empties the field wants to type another number.
  expect([view.m_Num.text, type('10'), type('25'), type('0'), type('')]).toEqual(['1', '9', '9', '1', '']);
  view.m_Num.raise('blur', view.m_Num);
  expect(view.m_Num.text).toBe('1');
  view.m_addBtn.click();
  view.m_surnBtn.click();
  expect(requests.to(1708)).toEqual([[1, 3, 0, 2, 0, 0, 0]]);

  featurePopups.open('ItemUseAlert', (alert) => alert.update(stack, 1));
  expect([view.m_Num.text, type('25'), view.m_addBtn.enabled]).toEqual(['10', '10', false]);
  view.m_surnBtn.click();
  expect(requests.to(1710)).toEqual([[7, 0, 0, 0, 10, 0, 0, 0, 1]]);

  // One can't be split.
  featurePopups.open('ItemUseAlert', (alert) => alert.update(makeItem({ configId: STONE, num: 1 }), 0));
  expect([view.m_addBtn.enabled, view.m_reduceBtn.enabled]).toEqual([false, false]);
  view.m_surnBtn.click();
  expect(requests.to(1708)).toHaveLength(1);
});

it('offers what a box holds for the own job, and takes one of it', () => {
  featurePopups.open('BoxChooseAlert', (alert) => alert.update(makeItem({ id: 9, configId: BOX, num: 1 })));
  const alert = featurePopups.peek('BoxChooseAlert') as BoxChooseAlert;
  const { m_list, m_okBtn, m_leftbtn, m_rightbtn } = alert.view;
  expect([m_list.numItems, m_okBtn.enabled]).toEqual([2, false]);
  // The first click only chooses: nothing lies over the button that takes it.
  const explain = vi.spyOn(TipManager.ins(), 'showPopItemTip').mockReturnValue();
  const chosen = [0, 1].map(() => {
    (m_list.getItem(0) as UI_BoxChooseCell).m_item.click();
    return [m_okBtn.enabled, explain.mock.lastCall?.[0].configId];
  });
  expect(chosen).toEqual([
    [true, undefined],
    [true, 41],
  ]);
  explain.mockRestore();
  m_rightbtn.click();
  m_rightbtn.click();
  expect([m_list.selectedIndex, m_leftbtn.visible, m_rightbtn.visible]).toEqual([1, true, false]);
  m_okBtn.click();
  expect(requests.to(1716)).toEqual([text(`{"itemId":${BOX},"selectItemId":43}`)]);
  Observer.ins().notify(BagEvent.UPDATE_ITEMSELFBOX, ['0']);
  expect([alert.isShowing, m_okBtn.enabled]).toEqual([true, true]);
  Observer.ins().notify(BagEvent.UPDATE_ITEMSELFBOX, ['1']);
  expect(alert.isShowing).toBe(false);
});

it('says which turn is missing and leads to it', () => {
  const open = (value: number, mode: number) => {
    featurePopups.open('TurnNoAlert', (one) => one.upAlert(value, mode, -1));
    const { m_turnTxt, m_myTurnTxt } = (featurePopups.peek('TurnNoAlert') as TurnNoAlert).view;
    return [m_turnTxt.text, m_myTurnTxt.text];
  };
  expect(open(3, 0)).toEqual(['equip_errTip13', 'equip_errTip21']);
  expect(open(STONE, 2)).toEqual(['equip_errTip73', 'equip_errTip21']);
  const alert = featurePopups.peek('TurnNoAlert') as TurnNoAlert;
  vi.spyOn(GConst.MY_LOGIN_INFO, 'getServerDay').mockReturnValue(5);
  alert.view.m_goBtn.click();
  expect([alert.isShowing, tip.mock.lastCall?.[0]]).toEqual([false, 'equip_errTip380']);

  const openWindow = vi.spyOn(WindowManager.ins(), 'openWindowEx').mockImplementation(() => {});
  open(99, 1);
  alert.view.m_goBtn.click();
  expect(openWindow).toHaveBeenCalledWith(GConst.WINDOW_MODULE_BAG, { rong: 0 });
  // The second of three souls was lit first: the way leads to one that isn't lit yet.
  const souls = RongHunModel.ins();
  const list = vi
    .spyOn(souls, 'rongList', 'get')
    .mockReturnValue([9, 10, 11].map((subtype) => soul(subtype)));
  for (const [lit, next] of [
    [[10], 0],
    [[10, 9], 2],
    [[10, 9, 11], 3],
  ] as const) {
    souls.rongActAry.splice(0, Infinity, ...lit);
    open(99, 1);
    alert.view.m_goBtn.click();
    expect(openWindow).toHaveBeenLastCalledWith(GConst.WINDOW_MODULE_BAG, { rong: next });
  }
  souls.rongActAry.length = 0;
  list.mockRestore();
  openWindow.mockRestore();
});

it('counts up what a recycling brought; money alone closes by itself', () => {
  const open = (rewards: [number, number][]) => {
    featurePopups.open('RecoverRewardAlert', (one) => one.upRecReward(rewards));
    return featurePopups.peek('RecoverRewardAlert') as RecoverRewardAlert;
  };
  const alert = open([
    [GOLD, 1000],
    [DIAMONDS, 30],
    [STONE, 2],
  ]);
  const { m_coinText, m_diamondText, m_timeTxt, m_list } = alert.view;
  run(170);
  expect([m_coinText.text, m_diamondText.text, m_list.numItems]).toEqual(['100', '2', 1]);
  run(4000);
  expect([m_coinText.text, m_diamondText.text, alert.isShowing]).toEqual(['1000', '30', true]);
  open([[GOLD, 15]]);
  run(2100);
  expect([m_coinText.text, m_timeTxt.text]).toEqual(['15', '1']);
  run(1000);
  expect(alert.isShowing).toBe(false);
  // A slow machine draws few frames: the sum is there all the same.
  open([[GOLD, 1000]]);
  for (let frame = 0; frame < 5; frame++) Clock.step(400);
  expect([m_coinText.text, alert.isShowing]).toEqual(['1000', true]);
  run(1100);
});

it('hangs the bubble of a full bag over its button', () => {
  const bubble = featurePopups.get('BagFullTips') as BagFullTips;
  GConst.PACK_POS = { x: 900, y: 400 };
  Stage.root.addChild(bubble);
  expect([bubble.x, bubble.y]).toEqual([900 - bubble.width / 2 + 30, 400 - bubble.height]);
  const openWindow = vi.spyOn(WindowManager.ins(), 'openWindowEx').mockImplementation(() => {});
  bubble.setIdx(1);
  bubble.raise('click', {});
  expect(openWindow).toHaveBeenLastCalledWith(GConst.WINDOW_MODULE_BAG, { tab: 2 });
  bubble.m_closeBtn.click();
  expect(bubble.parent).toBeNull();
  openWindow.mockRestore();
});
