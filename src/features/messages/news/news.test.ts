/*
 * Runs the notices for items, skills, functions and previews through the shared `manager`, with
 * real windows on a stage whose clock the tests move by hand. Server requests, flying icons and
 * releases to the skill bar are replaced by stubs that write to `actions`, so a test checks what
 * happened, in which order, and which window is on top. Small layouts and tables stand in for the
 * game's data. The manager, its queues and `Root` live on from one test to the next, so a test has
 * to close its notices and empty the equipment it has filled.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { makeItem, put } from '../../../../tests/items';
import { addPackage } from '../../../../tests/markup';
import { ConfigData, type ConfigTables } from '../../../core/ConfigData';
import { CopyType } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { Clock, KeyInfo, Loader, Pointer, Stage } from '../../../engine';
import { UI_ItemBigSkin } from '../../../gen/Common1';
import { UI_PreView } from '../../../gen/GetPreView';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import type { HeroVo } from '../../../model/companion/HeroVo';
import { BagModel } from '../../../model/item/BagModel';
import { ItemService } from '../../../model/item/ItemService';
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { SkillModel } from '../../../model/skill/SkillModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { type Component, Packages, type ProgressBar, Root } from '../../../toolkit';
import { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { SceneEvent } from '../../../world/events';
import { ObjetManager } from '../../../world/ObjetManager';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { contribute } from '../contribute';
import { GameMessage } from '../GameMessage';
import { MsgTipManager } from '../MsgTipManager';

const BUTTON = '<button size="80 30"><text name="title" size="80 30"/></button>';
/**
 * The cell uses the game's real layout, whereas the other windows get small layouts with just the
 * children that their code needs.
 */
const cell = join(import.meta.dirname, '../../../../layouts/Common1/ItemBigSkin.xml');
addPackage('Common1', { ItemBigSkin: readFileSync(cell, 'utf8') });
// `fillCell` casts the cell to `ItemBigGrid` and calls `setData`, so cells created from this
// layout must be of that class.
Packages.bind(UI_ItemBigSkin.URL, ItemBigGrid);
addPackage('Main', {
  Press: BUTTON,
  NameBox: '<component size="200 22"><text name="txt" auto="both" single="yes"/></component>',
  GetNewIem: `<component size="264 236"><controller name="c1" pages="use wear"/><use name="item" is="Common1/ItemBigSkin"/>
    <use name="TxtName" is="NameBox"/><use name="sureBtn" is="Press"/><use name="CloseBtn" is="Press"/></component>`,
  NewSkillAlert: `<component size="460 180"><loader name="skillImg" size="72 72"/><loader name="skillName" size="9 9"/></component>`,
});
addPackage('Newactivity', {
  newactivity: `<component size="560 300"><controller name="c1" pages="a b"/><loader name="img" size="96 96"/></component>`,
});
addPackage('GetPreView', {
  Bar: '<progress size="99 9"><shape name="bar" size="99 9"/></progress>',
  Loading: '<component size="99 40"><use name="boxprogress" is="Bar"/></component>',
  PreView: `<component size="640 500"><controller name="type" pages="a b"/><holder name="avacom"/><holder name="effPos" at="5 6"/>
    <loader name="titleloader" size="9 9"/><use name="proBar" is="Loading"/><text name="timestxt" size="99 9"/><text name="des" size="99 9"/></component>`,
});

const item = {
  type: 0,
  subtype: 1,
  Popup: 0,
  name1: 'x',
  field4: '#ffffff',
  displayId: 0,
  quality: 1,
  allowableclass: 0,
};
/**
 * With a `keyIndex` other than 0, the icon flies to the skill bar at the end. Skill 111 below has
 * 0 and is released without a flight; skill 121 has type 3 and gets no window at all.
 */
const skill = { initSkill: 101, keyIndex: 2, type: 1, generalAttack: 0 };
/**
 * The items come in pairs where strength matters: 2 and 5 are weapons with attack 3 and 8, 6 and 7
 * are armour with defence 3 and 8. Ids that are absent, such as function 9, are used on purpose to
 * test unknown entries.
 */
const tables = {
  PetCreate: {},
  PetSkin: {},
  TaskDescribe: {},
  ItemCfg: {
    1: item,
    2: { ...item, type: 1, inventorytype: 1, maxAttack: 3 },
    5: { ...item, type: 1, inventorytype: 1, maxAttack: 8 },
    3: { ...item, subtype: 12 },
    4: { ...item, Popup: 2 },
    6: { ...item, type: 1, inventorytype: 3, maxDefence: 3 },
    7: { ...item, type: 1, inventorytype: 3, maxDefence: 8 },
  },
  Skills: { 101: skill, 111: { ...skill, initSkill: 111, keyIndex: 0 }, 121: { ...skill, type: 3 } },
  SystemOpen: {
    7: { id: 7, icon: 'a', openWin: [[308, 0]], flyType: 1 },
    8: { id: 8, icon: 'b', openWin: [[364, 0]], flyType: 2 },
  },
  SystemOpenBtnInfo: { 1: { mid: 308, style: 'ride' }, 2: { mid: 364, style: 'ride' } },
};

/** What the windows under test have done. */
const actions: unknown[] = [];
/** The items that the player has got. The key is the item's own id, the value its id in the table. */
const received = new Map<number, number>();
/** Ids of the items that the player no longer has. */
const removed = new Set<number>();
/**
 * Makes a stub that notes its name and arguments as one entry: `record('fly')(a, b)` adds `['fly',
 * a, b]`. The stub itself returns nothing.
 */
const record =
  (name: string) =>
  (...values: unknown[]): void =>
    void actions.push([name, ...values]);
const manager = MsgTipManager.ins();
type ShownWindow = Component & { view: Record<string, Component & { selectedIndex: number }> };
const top = () => Root.topWindow as unknown as ShownWindow | null;
/**
 * Raises the click on the button itself, without going through `Pointer`. The handler gets a bare
 * event that has only `stop`. Throws if no window is open.
 */
const press = (name: string) => (top() as ShownWindow).view[name].raise('click', { stop() {} });
/**
 * Moves the clock in steps of 100 ms, so 0.3 seconds are three steps. No real time passes.
 */
const waitSeconds = (seconds: number) => {
  for (let i = 0; i < seconds * 10; i++) Clock.step(100);
};
/**
 * The entry in `received` must come first: `onAddGood` may offer the item within the same call,
 * and the stub of `getItemInfoById` looks up its table id there.
 */
const add = (id: number, configId: number, num = 1) => {
  received.set(id, configId);
  manager.onAddGood({ id, configId, num });
};
const buttonLabel = () => top()?.view.m_sureBtn?.text;

beforeAll(() => {
  Stage.root.addChild(Root);
  GConst.sceneStep = 3;
  vi.spyOn(Loader, 'load').mockImplementation(() => {});
  vi.spyOn(ConfigData, 'isReady', 'get').mockReturnValue(true);
  vi.spyOn(ConfigData, 'ins').mockReturnValue(tables as unknown as ConfigTables);
  vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockImplementation(record('open'));
  vi.spyOn(GameMessage.ins(), 'playOtherEff').mockImplementation(record('fly'));
  vi.spyOn(GameMessage.ins(), 'timeOutUp').mockImplementation(record('release'));
  const service = ItemService.ins();
  vi.spyOn(service, 'reqItemEquipProp').mockImplementation(({ id }) => actions.push(['wear', id]));
  // `push` returns the new length, which is at least 1, so the comparison notes the request and
  // also gives the stub its result `true`.
  vi.spyOn(service, 'reqUseItem').mockImplementation((...values) => actions.push(['use', ...values]) > 0);
  // An id in `removed` gives `undefined`, as if the item had left the bag. The item is built anew
  // on each call, so changes to a returned item are lost.
  vi.spyOn(BagModel.ins(), 'getItemInfoById').mockImplementation((id) =>
    removed.has(id) ? undefined : makeItem({ id, configId: received.get(id) }),
  );
  vi.spyOn(BagModel.ins(), 'isSkillBook').mockImplementation((id) => id === 4);
  vi.spyOn(BagModel.ins(), 'getItemCount').mockReturnValue(9);
  // Two stacks of 4 and 5, which add up to the count of 9 above.
  vi.spyOn(BagModel.ins(), 'getItemListByCfgId').mockReturnValue([
    makeItem({ id: 31, num: 4 }),
    makeItem({ id: 32, num: 5 }),
  ]);
});
afterAll(() => vi.restoreAllMocks());
// Only the log is emptied here. Open windows, waiting items and `received` stay as the previous
// test left them.
beforeEach(() => {
  actions.length = 0;
});

describe('new items', () => {
  test('that have left the bag aren’t offered', () => {
    add(41, 2);
    add(42, 2);
    // The queue has already given out item 41 by now, so the check in `offerNextItem` is behind
    // it. It is the open notice that must react to the loss and go on to 42.
    removed.add(41);
    waitSeconds(1);
    removed.clear();
    waitSeconds(5);
    expect(actions).toEqual([['wear', 42]]);
  });

  test.each([
    ['a weapon', 1, 1, 2, 5],
    ['armour', 2, 3, 6, 7],
  ])('%s isn’t offered if the player wears something better by now', (_name, job, slot, lesser, better) => {
    GConst.MYJOB = job;
    for (const id of [43, 44]) add(id, lesser);
    // The better item is put on only after both lesser ones were added, so they were worth
    // offering at first and must be dropped later, both the one on show and the one still waiting.
    put(BagModel.ID_EQUIP, slot, 45, better);
    waitSeconds(1);
    expect([top(), actions]).toEqual([null, []]);
    // The equipment is shared by the tests. If the better weapon stayed on, later tests couldn't
    // offer item 2.
    BagModel.ins().saveContainerList(BagModel.ID_EQUIP, []);
  });

  test('are offered one after the other: each is used after five seconds, worn, or refused', () => {
    // The second 11 is ignored because its id is still in `gIds`; otherwise it would be offered
    // after 12.
    for (const id of [11, 12, 11]) add(id, 1, 10);
    add(13, 2);
    // The window stands 450 pixels from the right edge: 1280 - 450 = 830.
    expect([buttonLabel(), top()?.x]).toEqual(['使 用', 830]);
    waitSeconds(1);
    expect(buttonLabel()).toBe('使 用(4)');
    waitSeconds(4);
    expect(actions).toEqual([['use', 11, 10]]);
    // Item 11 was used when its five seconds were over. This refuses 12, so the label changes from
    // using to wearing, for item 13.
    press('m_CloseBtn');
    expect(buttonLabel()).toBe('穿 戴');
    add(13, 2);
    press('m_sureBtn');
    expect([actions.at(-1), top(), TaskGuideManager.ins().isNewsAlert]).toEqual([['wear', 13], null, false]);
    // The same id is accepted again, because closing the window has emptied `gIds`. The loading of
    // a scene then closes the notice without wearing the item, so the log stays at two entries.
    add(13, 2);
    Observer.ins().notify(SceneEvent.LOADING, 1);
    expect([actions.length, top()]).toEqual([2, null]);
  });

  test('a double click accepts or refuses only one item', () => {
    for (const id of [14, 15, 16]) add(id, 2);
    for (const name of ['m_sureBtn', 'm_CloseBtn']) {
      const button = (top() as ShownWindow).view[name];
      // The first click on each button counts and the second doesn't: 14 is worn, 15 is refused,
      // and 16 is left on offer. If all four counted, 15 would be worn too.
      for (let half = 0; half < 2; half++) Pointer.clickNode(button);
    }
    expect([actions, buttonLabel()]).toEqual([[['wear', 14]], '穿 戴']);
    press('m_CloseBtn');
  });

  test.each<[string, number, unknown[]]>([
    [
      'of an experience item uses all stacks',
      3,
      [
        ['use', 31, 4],
        ['use', 32, 5],
      ],
    ],
    ['of a skill book opens the skill window', 4, [['open', GConst.WINDOW_MODULE_SKILL]]],
  ])('the use %s', (_name, configId, expected) => {
    add(20, configId);
    press('m_sureBtn');
    expect(actions).toEqual(expected);
  });

  test('open the skill window only once', () => {
    const skills = new BaseView(UI_PreView);
    skills.modal = true;
    // Replaces the stub for a single call, which shows a real modal window. Later calls are
    // recorded again.
    vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockImplementationOnce(() => skills.show());
    add(25, 4);
    press('m_sureBtn');
    // The notice must be gone while the skill window is open, and mustn't return once that has
    // closed.
    expect(Root.shownWindows).toEqual([skills]);
    skills.hideImmediately();
    waitSeconds(1);
    expect(top()).toBe(null);
  });

  test('wait while the player reads another window', () => {
    const result = new BaseView(UI_PreView);
    Object.assign(result, { modal: true, name: GConst.POPKEY });
    result.show();
    add(23, 2);
    waitSeconds(2);
    expect(top()).toBe(result);
    result.hideImmediately();
    waitSeconds(1);
    expect(buttonLabel()).toBe('穿 戴');
    press('m_CloseBtn');
  });

  test('from a dungeon are offered again after the result, and after the player has left the dungeon', () => {
    const copies = CopyTypeModel.ins();
    const load = () => Observer.ins().notify(SceneEvent.LOADING, 1);
    copies.copyType = CopyType.PersonalMap;
    add(24, 2);
    waitSeconds(1);
    const result = new BaseView(UI_PreView);
    Object.assign(result, { modal: true, name: GConst.POPKEY });
    result.show();
    // The result window has displaced the notice, but item 24 wasn't used up by that: it is
    // offered again when the result is closed.
    expect(Root.shownWindows).toEqual([result]);
    result.hideImmediately();
    waitSeconds(1);
    expect(buttonLabel()).toBe('穿 戴');
    copies.copyType = CopyType.Unknown;
    load();
    // The first loading after the dungeon is the way out, and the offer survives it. The second is
    // an ordinary change of scene, which ends the offer without wearing the item.
    expect(buttonLabel()).toBe('穿 戴');
    load();
    expect([top(), actions]).toEqual([null, []]);
  });

  test('that come just before or while the player is moved out of a dungeon are offered after that', () => {
    const copies = CopyTypeModel.ins();
    // Leaves the dungeon and calls `act` 0.3 seconds later, 0.2 seconds before the scene loads.
    // Some item must still be on offer two seconds after that; it is then refused, so that the
    // next case starts without a notice.
    const leave = (act: () => void) => {
      copies.copyType = CopyType.Unknown;
      waitSeconds(0.3);
      act();
      waitSeconds(0.2);
      Observer.ins().notify(SceneEvent.LOADING, 1);
      waitSeconds(2);
      expect(top()).not.toBeNull();
      press('m_CloseBtn');
    };
    copies.copyType = CopyType.PersonalMap;
    leave(() => add(25, 2));
    copies.copyType = CopyType.PersonalMap;
    add(26, 2);
    add(27, 6);
    waitSeconds(2);
    // Accepting 26 brings up 27 just before the loading, so 27 is the offer that has to survive.
    leave(() => press('m_sureBtn'));
    // The window has been open since before the dungeon.
    add(28, 2);
    add(29, 6);
    copies.copyType = CopyType.PersonalMap;
    press('m_sureBtn');
    leave(() => {});
  });

  test('of the same kind are offered once', () => {
    for (const id of [46, 47, 48]) add(id, 2);
    press('m_sureBtn');
    // The stubbed request only notes that 46 should be worn, so the test puts it on itself. Items
    // 47 and 48 are then no better than what the player wears, and both are dropped.
    put(BagModel.ID_EQUIP, 1, 46, 2);
    Observer.ins().notify(MyDetailService.UPDATE_ROLE_ONE_EQUIP);
    expect([top(), actions]).toEqual([null, [['wear', 46]]]);
    BagModel.ins().saveContainerList(BagModel.ID_EQUIP, []);
  });

  test('are offered further when something else has closed the notice', async () => {
    add(21, 1);
    add(22, 2);
    Root.topWindow?.hideImmediately();
    // The clock stands still here: the next item is offered as soon as pending promise callbacks
    // have run.
    await Promise.resolve();
    expect(buttonLabel()).toBe('穿 戴');
    press('m_CloseBtn');
  });
});

describe('new skills and functions', () => {
  beforeEach(() => {
    vi.spyOn(SkillModel.ins().records, 'getSkillLv').mockReturnValue(1);
    // Skill 131 isn't listed, so `onNewSkillHander` ignores it even though its level is 1.
    SkillModel.ins().learned.noShowSkill = [101, 111, 121];
    // `ride` is the style of both buttons in `SystemOpenBtnInfo`, so this is the point to which a
    // function's icon flies.
    GConst.ICON_POS = { ride: { x: 1, y: 2 } };
  });

  test('a skill flies to the skill bar after three seconds, or appears there when the next one is shown', () => {
    for (const id of [121, 131]) manager.onNewSkillHander(id);
    expect(manager.isSkillAlertExist()).toBe(false);
    for (const id of [111, 101]) manager.onNewSkillHander(id);
    // Skill 121 is released without a window. Skill 111 is released early, because 101 takes over
    // the window while 111 is still on show.
    expect(actions).toEqual([
      ['release', 121, 0],
      ['release', 111, 0],
    ]);
    waitSeconds(3);
    expect(actions.slice(2).map((action) => (action as unknown[])[0])).toEqual(['release', 'fly']);
    expect(manager.isSkillAlertExist()).toBe(false);
  });

  test('skills learned in a window appear on the skill bar, and only the last one is shown afterwards', () => {
    const window = new BaseView(UI_PreView);
    window.modal = true;
    window.show();
    // Skill 101 comes last because it has a key: its flight at the end proves that it was the one
    // announced, as 111 would be released without one.
    for (const id of [111, 101]) manager.onNewSkillHander(id);
    expect([actions.map((action) => (action as unknown[])[1]), manager.isSkillAlertExist()]).toEqual([
      [111, 101],
      false,
    ]);
    window.hideImmediately();
    waitSeconds(1);
    expect(manager.isSkillAlertExist()).toBe(true);
    waitSeconds(3);
    expect([manager.isSkillAlertExist(), actions.at(-1)]).toEqual([false, expect.arrayContaining(['fly'])]);
  });

  test('functions are announced one after the other, without unknown ones, and make room for a skill', () => {
    const window = new BaseView(UI_PreView);
    window.modal = true;
    window.show();
    for (const id of [7, 9, 8]) manager.onShowFunIcon(id);
    expect(manager.isNewActAletExist()).toBe(false);
    window.hideImmediately();
    waitSeconds(1);
    // Function 7 is on show in the middle, at (720 - 300) / 2 = 210, and 8 still waits behind the
    // unknown 9.
    expect([manager.getNewActAlet()?.y, manager.checkWaitFun(8)]).toEqual([210, true]);
    manager.onNewSkillHander(101);
    // The skill window calls `onPlaced` while it is being placed, which moves the function window
    // up from 210 to 70. The skill window itself is at 360 - 90 + 30 = 300.
    expect([manager.getNewActAlet()?.y, top()?.y]).toEqual([70, 300]);
    waitSeconds(4);
    expect(actions.at(-1)).toEqual([
      'fly',
      'res/image/ui/newfuns/a.png',
      expect.anything(),
      expect.anything(),
      { x: 1, y: 2 },
    ]);
    actions.length = 0;
    waitSeconds(4);
    // Function 9 was skipped and 8 has been shown and closed. With its `flyType` of 2, no flight
    // is recorded.
    expect([actions, manager.isNewActAletExist()]).toEqual([[], false]);
  });

  test('a function isn’t announced again after the player has pressed Escape', () => {
    for (const id of [7, 8]) manager.onShowFunIcon(id);
    const press = () => Stage.root.raise('keydown', new KeyInfo(27, 'Escape'));
    press();
    // Escape ends the announcement of 7, whose flight is the one entry in the log. Function 8 has
    // left the queue and is on show in the same window.
    expect([manager.isNewActAletExist(), manager.checkWaitFun(8), actions.length]).toEqual([true, false, 1]);
    press();
    waitSeconds(2);
    expect(manager.isNewActAletExist()).toBe(false);
  });

  test('a function is announced again after a fight that has interrupted the announcement', async () => {
    const copies = CopyTypeModel.ins();
    manager.onShowFunIcon(7);
    waitSeconds(1);
    copies.copyType = CopyType.Experience;
    // Lets pending promise callbacks run before the clock moves, so that the change of `copyType`
    // can take effect first.
    await Promise.resolve();
    waitSeconds(5);
    // The interrupted announcement must not count as finished: no icon has flown, and the function
    // waits until the fight is over.
    expect([manager.isNewActAletExist(), actions]).toEqual([false, []]);
    copies.copyType = CopyType.Unknown;
    waitSeconds(1);
    expect(manager.isNewActAletExist()).toBe(true);
    waitSeconds(5);
    expect([manager.isNewActAletExist(), actions.length]).toEqual([false, 1]);
  });
});

test('the preview of the first companion waits until the player has closed his window', () => {
  const task = TaskTraceModel.ins();
  const hasGuide = vi.spyOn(TaskGuideManager.ins(), 'getGuide').mockReturnValue(true);
  const window = new BaseView(UI_PreView);
  window.modal = true;
  window.show();
  contribute();
  const guide = TaskGuideManager.ins();
  ObjetManager.taken.run(1_094_001);
  // While the other window is open, the preview is only marked as due. `isGetPreView` becomes true
  // when it is really shown.
  expect([task.isGetPreView, guide.isPreviewDue]).toEqual([false, true]);
  window.hideImmediately();
  waitSeconds(1);
  expect([task.isGetPreView, manager.preview?.isShowing]).toEqual([true, true]);
  // Restored before the preview closes, so `onPreviewClosed` asks the real `getGuide`. Since
  // `isGetPreView` is true at that point, closing also clears `isPreviewDue`.
  hasGuide.mockRestore();
  manager.preview?.hideImmediately();
  expect([task.isGetPreView, guide.isPreviewDue]).toEqual([false, false]);
});

test('the first companion arrives after two seconds, and then fights beside the player', () => {
  vi.spyOn(HeroModel.ins(), 'getFirstHero').mockReturnValue({ id: 14, skillId: 3501 } as HeroVo);
  vi.spyOn(HeroService.ins(), 'onReqShangZheng').mockImplementation(record('field'));
  manager.showGetPreView({ type: 1, effId1: 51, effId2: 52 });
  const { m_timestxt, m_proBar, m_type } = (top() as ShownWindow).view;
  expect([m_timestxt.text, m_proBar.visible, m_type.selectedIndex]).toEqual(['5秒', true, 1]);
  waitSeconds(1);
  // The bar fills within two seconds, so it is at about 50 after one. It is hidden after two,
  // while the countdown goes on from 3.
  expect(m_proBar.child<ProgressBar>('boxprogress').value).toBeCloseTo(50, 0);
  waitSeconds(1);
  expect([m_timestxt.text, m_proBar.visible]).toEqual(['3秒', false]);
  waitSeconds(3);
  expect([top(), actions]).toEqual([null, [['field', 1, 14]]]);
  // Pets and cards are only presented. Nothing else happens, unlike with the first companion.
  for (const record of [
    { type: 1, index: 2201 },
    { type: 11, iconId: 5001 },
  ]) {
    manager.showGetPreView(record);
    expect((top() as ShownWindow).view.m_type.selectedIndex).toBe(0);
    waitSeconds(5);
    // The log still has the single `field` entry of the first companion.
    expect([top(), actions.length]).toEqual([null, 1]);
  }
});
