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
const cell = join(import.meta.dirname, '../../../../layouts/Common1/ItemBigSkin.xml');
addPackage('Common1', { ItemBigSkin: readFileSync(cell, 'utf8') });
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
  ...{ type: 0, subtype: 1, Popup: 0, name1: 'x', field4: '#ffffff', displayId: 0, quality: 1 },
  allowableclass: 0,
};
const skill = { initSkill: 101, keyIndex: 2, type: 1, generalAttack: 0 };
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

const done: unknown[] = [];
/** Items that came into the bag, and those that have left it since. */
const came = new Map<number, number>();
const gone = new Set<number>();
const note =
  (name: string) =>
  (...values: unknown[]): void =>
    void done.push([name, ...values]);
const manager = MsgTipManager.ins();
type Shown = Component & { view: Record<string, Component & { selectedIndex: number }> };
const top = () => Root.topWindow as unknown as Shown | null;
const press = (name: string) => (top() as Shown).view[name].raise('click', { stop() {} });
const pass = (seconds: number) => {
  for (let i = 0; i < seconds * 10; i++) Clock.step(100);
};
const add = (id: number, configId: number, num = 1) => {
  came.set(id, configId);
  manager.onAddGood({ id, configId, num });
};
const shownItem = () => top()?.view.m_sureBtn?.text;

beforeAll(() => {
  Stage.root.addChild(Root);
  GConst.sceneStep = 3;
  vi.spyOn(Loader, 'load').mockImplementation(() => {});
  vi.spyOn(ConfigData, 'isReady', 'get').mockReturnValue(true);
  vi.spyOn(ConfigData, 'ins').mockReturnValue(tables as unknown as ConfigTables);
  vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockImplementation(note('open'));
  vi.spyOn(GameMessage.ins(), 'playOtherEff').mockImplementation(note('fly'));
  vi.spyOn(GameMessage.ins(), 'timeOutUp').mockImplementation(note('release'));
  const service = ItemService.ins();
  vi.spyOn(service, 'reqItemEquipProp').mockImplementation(({ id }) => void done.push(['wear', id]));
  vi.spyOn(service, 'reqUseItem').mockImplementation((...what) => done.push(['use', ...what]) > 0);
  vi.spyOn(BagModel.ins(), 'getItemInfoById').mockImplementation((id) =>
    gone.has(id) ? undefined : makeItem({ id, configId: came.get(id) }),
  );
  vi.spyOn(BagModel.ins(), 'isSkillBook').mockImplementation((id) => id === 4);
  vi.spyOn(BagModel.ins(), 'getItemCount').mockReturnValue(9);
  vi.spyOn(BagModel.ins(), 'getItemListByCfgId').mockReturnValue([
    makeItem({ id: 31, num: 4 }),
    makeItem({ id: 32, num: 5 }),
  ]);
});
afterAll(() => vi.restoreAllMocks());
beforeEach(() => {
  done.length = 0;
});

describe('new items', () => {
  test('that are gone again make way for the next', () => {
    add(41, 2);
    add(42, 2);
    gone.add(41);
    pass(1);
    gone.clear();
    pass(5);
    expect(done).toEqual([['wear', 42]]);
  });

  test.each([
    ['a weapon', 1, 1, 2, 5],
    ['armour, which gives no attack,', 2, 3, 6, 7],
  ])(
    '%s that was good when it came, but is weaker than what is worn by now, isn’t offered',
    (_name, job, slot, lesser, better) => {
      GConst.MYJOB = job;
      for (const id of [43, 44]) add(id, lesser);
      put(BagModel.ID_EQUIP, slot, 45, better);
      pass(1);
      expect([top(), done]).toEqual([null, []]);
      BagModel.ins().saveContainerList(BagModel.ID_EQUIP, []);
    },
  );

  test('take turns; each is used by itself after five seconds, worn, or left', () => {
    for (const id of [11, 12, 11]) add(id, 1, 10);
    add(13, 2);
    expect([shownItem(), top()?.x]).toEqual(['使 用', 830]);
    pass(1);
    expect(shownItem()).toBe('使 用(4)');
    pass(4);
    expect(done).toEqual([['use', 11, 10]]);
    press('m_CloseBtn');
    expect(shownItem()).toBe('穿 戴');
    add(13, 2);
    press('m_sureBtn');
    expect([done.at(-1), top(), TaskGuideManager.ins().isNewsAlert]).toEqual([['wear', 13], null, false]);
    add(13, 2);
    Observer.ins().notify(SceneEvent.LOADING, 1);
    expect([done.length, top()]).toEqual([2, null]);
  });

  test('a double click deals with one, and leaves the next to be seen', () => {
    for (const id of [14, 15, 16]) add(id, 2);
    for (const name of ['m_sureBtn', 'm_CloseBtn']) {
      const button = (top() as Shown).view[name];
      for (let half = 0; half < 2; half++) Pointer.clickNode(button);
    }
    expect([done, shownItem()]).toEqual([[['wear', 14]], '穿 戴']);
    press('m_CloseBtn');
  });

  test.each<[string, number, unknown[]]>([
    [
      'experience: every stack',
      3,
      [
        ['use', 31, 4],
        ['use', 32, 5],
      ],
    ],
    ['a book that is learned in the skill window', 4, [['open', GConst.WINDOW_MODULE_SKILL]]],
  ])('%s', (_name, configId, expected) => {
    add(20, configId);
    press('m_sureBtn');
    expect(done).toEqual(expected);
  });

  test('lead to the skill window once', () => {
    const skills = new BaseView(UI_PreView);
    skills.modal = true;
    vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockImplementationOnce(() => skills.show());
    add(25, 4);
    press('m_sureBtn');
    expect(Root.shownWindows).toEqual([skills]);
    skills.hideImmediately();
    pass(1);
    expect(top()).toBe(null);
  });

  test('wait while a result is read', () => {
    const result = new BaseView(UI_PreView);
    Object.assign(result, { modal: true, name: GConst.POPKEY });
    result.show();
    add(23, 2);
    pass(2);
    expect(top()).toBe(result);
    result.hideImmediately();
    pass(1);
    expect(shownItem()).toBe('穿 戴');
    press('m_CloseBtn');
  });

  test('make room for a result, and come again when the player has left the copy', () => {
    const copies = CopyTypeModel.ins();
    const load = () => Observer.ins().notify(SceneEvent.LOADING, 1);
    copies.copyType = CopyType.PersonalMap;
    add(24, 2);
    pass(1);
    const result = new BaseView(UI_PreView);
    Object.assign(result, { modal: true, name: GConst.POPKEY });
    result.show();
    expect(Root.shownWindows).toEqual([result]);
    result.hideImmediately();
    pass(1);
    expect(shownItem()).toBe('穿 戴');
    copies.copyType = CopyType.Unknown;
    load();
    expect(shownItem()).toBe('穿 戴');
    load();
    expect([top(), done]).toEqual([null, []]);
  });

  test('are offered once where the player has several of a kind', () => {
    for (const id of [46, 47, 48]) add(id, 2);
    press('m_sureBtn');
    put(BagModel.ID_EQUIP, 1, 46, 2);
    Observer.ins().notify(MyDetailService.UPDATE_ROLE_ONE_EQUIP);
    expect([top(), done]).toEqual([null, [['wear', 46]]]);
    BagModel.ins().saveContainerList(BagModel.ID_EQUIP, []);
  });

  test('closed from outside, the next one has its turn', async () => {
    add(21, 1);
    add(22, 2);
    Root.topWindow?.hideImmediately();
    await Promise.resolve();
    expect(shownItem()).toBe('穿 戴');
    press('m_CloseBtn');
  });
});

describe('new skills and functions', () => {
  beforeEach(() => {
    vi.spyOn(SkillModel.ins().records, 'getSkillLv').mockReturnValue(1);
    SkillModel.ins().learned.noShowSkill = [101, 111, 121];
    GConst.ICON_POS = { ride: { x: 1, y: 2 } };
  });

  test('a skill flies to its slot after three seconds; a newer one takes its place at once', () => {
    for (const id of [121, 131]) manager.onNewSkillHander(id);
    expect(manager.isSkillAlertExist()).toBe(false);
    for (const id of [111, 101]) manager.onNewSkillHander(id);
    expect(done).toEqual([
      ['release', 121, 0],
      ['release', 111, 0],
    ]);
    pass(3);
    expect(done.slice(2).map((one) => (one as unknown[])[0])).toEqual(['release', 'fly']);
    expect(manager.isSkillAlertExist()).toBe(false);
  });

  test('skills that are learned in a window are on the bar at once, and the last is told of for three seconds', () => {
    const window = new BaseView(UI_PreView);
    window.modal = true;
    window.show();
    for (const id of [111, 101]) manager.onNewSkillHander(id);
    expect([done.map((one) => (one as unknown[])[1]), manager.isSkillAlertExist()]).toEqual([
      [111, 101],
      false,
    ]);
    window.hideImmediately();
    pass(1);
    expect(manager.isSkillAlertExist()).toBe(true);
    pass(3);
    expect([manager.isSkillAlertExist(), done.at(-1)]).toEqual([false, expect.arrayContaining(['fly'])]);
  });

  test('functions take turns, those that nobody knows are left out, and a skill has the middle', () => {
    const window = new BaseView(UI_PreView);
    window.modal = true;
    window.show();
    for (const id of [7, 9, 8]) manager.onShowFunIcon(id);
    expect(manager.isNewActAletExist()).toBe(false);
    window.hideImmediately();
    pass(1);
    expect([manager.getNewActAlet()?.y, manager.checkWaitFun(8)]).toEqual([210, true]);
    manager.onNewSkillHander(101);
    expect([manager.getNewActAlet()?.y, top()?.y]).toEqual([70, 300]);
    pass(4);
    expect(done.at(-1)).toEqual([
      'fly',
      'res/image/ui/newfuns/a.png',
      expect.anything(),
      expect.anything(),
      { x: 1, y: 2 },
    ]);
    done.length = 0;
    pass(4);
    expect([done, manager.isNewActAletExist()]).toEqual([[], false]);
  });

  test('a function whose announcement the player has closed by Escape is announced no more', () => {
    for (const id of [7, 8]) manager.onShowFunIcon(id);
    const press = () => Stage.root.raise('keydown', new KeyInfo(27, 'Escape'));
    press();
    expect([manager.isNewActAletExist(), manager.checkWaitFun(8), done.length]).toEqual([true, false, 1]);
    press();
    pass(2);
    expect(manager.isNewActAletExist()).toBe(false);
  });

  test('a function whose announcement a fight has cut off is announced after it', async () => {
    const copies = CopyTypeModel.ins();
    manager.onShowFunIcon(7);
    pass(1);
    copies.copyType = CopyType.Experience;
    await Promise.resolve();
    pass(5);
    expect([manager.isNewActAletExist(), done]).toEqual([false, []]);
    copies.copyType = CopyType.Unknown;
    pass(1);
    expect(manager.isNewActAletExist()).toBe(true);
    pass(5);
    expect([manager.isNewActAletExist(), done.length]).toEqual([false, 1]);
  });
});

test('the map is the player’s until the first companion is revealed', () => {
  const task = TaskTraceModel.ins();
  const hasGuide = vi.spyOn(TaskGuideManager.ins(), 'getGuide').mockReturnValue(true);
  const window = new BaseView(UI_PreView);
  window.modal = true;
  window.show();
  contribute();
  const guide = TaskGuideManager.ins();
  ObjetManager.taken.run(1_094_001);
  expect([task.isGetPreView, guide.isPreviewDue]).toEqual([false, true]);
  window.hideImmediately();
  pass(1);
  expect([task.isGetPreView, manager.preview?.isShowing]).toEqual([true, true]);
  hasGuide.mockRestore();
  manager.preview?.hideImmediately();
  expect([task.isGetPreView, guide.isPreviewDue]).toEqual([false, false]);
});

test('the first companion is called for two seconds, arrives, and stands by the player', () => {
  vi.spyOn(HeroModel.ins(), 'getFirstHero').mockReturnValue({ id: 14, skillId: 3501 } as HeroVo);
  vi.spyOn(HeroService.ins(), 'onReqShangZheng').mockImplementation(note('field'));
  manager.showGetPreView({ type: 1, effId1: 51, effId2: 52 });
  const { m_timestxt, m_proBar, m_type } = (top() as Shown).view;
  expect([m_timestxt.text, m_proBar.visible, m_type.selectedIndex]).toEqual(['5秒', true, 1]);
  pass(1);
  expect((m_proBar as Component).child<ProgressBar>('boxprogress').value).toBeCloseTo(50, 0);
  pass(1);
  expect([m_timestxt.text, m_proBar.visible]).toEqual(['3秒', false]);
  pass(3);
  expect([top(), done]).toEqual([null, [['field', 1, 14]]]);
  // Pets and cards are only looked at.
  for (const record of [
    { type: 1, index: 2201 },
    { type: 11, iconId: 5001 },
  ]) {
    manager.showGetPreView(record);
    expect((top() as Shown).view.m_type.selectedIndex).toBe(0);
    pass(5);
    expect([top(), done.length]).toEqual([null, 1]);
  }
});
