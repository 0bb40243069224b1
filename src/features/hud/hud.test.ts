/*
 * Tests the views around the map: bars, signs of gained experience, function menu, summoning sign,
 * task panel, small map and chat lines. The views are real, while the config tables are small
 * objects that single tests extend. Time passes only through `wait`, which steps the engine's
 * clock, and server time is set by hand. Models, managers and the event bus are shared by all
 * tests, so several tests undo their mocks, listeners or values at the end.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { addLayouts } from '../../../tests/markup';
import { openMap } from '../../../tests/scene';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { CopyType } from '../../core/enums';
import { CollectEvent } from '../../core/events/CollectEvent';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { registries } from '../../core/registries';
import { Scope } from '../../core/Scope';
import { WindowManager } from '../../core/windows/WindowManager';
import { Clock, Pointer, Sprite, Stage, Texture } from '../../engine';
import { bindHeadBars } from '../../figures/bars/bindHeadBars';
import {
  MainBinder,
  type UI_AttackList,
  UI_BagFullTips,
  UI_Fight,
  UI_HpAndShop,
  UI_MainBtn,
  UI_MainView,
  UI_MapInfo,
} from '../../gen/Main';
import { WorldBossModel } from '../../model/boss/WorldBossModel';
import { BagEvent } from '../../model/item/events';
import { CopyTypeModel } from '../../model/map/CopyTypeModel';
import { RoleModel } from '../../model/role/RoleModel';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { BossBloodEvent } from '../../play/battle/BossBloodEvent';
import { MapManager } from '../../play/MapManager';
import { PopMenuManager } from '../../ui/menus/PopMenuManager';
import { BagFullTips } from '../bag/dialogs/BagFullTips';
import { HuanModel } from '../companion/summon/HuanModel';
import type { RaderMiniView } from '../map/RaderMiniView';
import { GuideManager } from '../task/guide/GuideManager';
import { TaskGuideManager } from '../task/guide/TaskGuideManager';
import { MainTaskManager } from '../task/MainTaskManager';
import { TaskService } from '../task/TaskService';
import '../../figures/pooled';
import { Packages, type PictureLoader, type UiObject } from '../../toolkit';
import { ExperienceSigns } from './ExperienceSigns';
import { FunctionMenu } from './FunctionMenu';
import { GameMainView } from './GameMainView';
import { BarType, GameProBarPanel } from './GameProBarPanel';
import type { HpAndPanel } from './HpAndPanel';
import { MainBinderEx } from './MainBinderEx';
import { SummonSign } from './SummonSign';

/**
 * `level` goes into `needValue`, the level that the player must have reached. `line` and `pos2`
 * decide the place in the menu.
 */
const row = (mid: number, line: number, pos2: number, level = 0) => ({
  key: mid,
  mid,
  subType: 0,
  pos: 0,
  style: `menu${mid}`,
  type: 0,
  line,
  pos2,
  name: `${mid}`,
  midType: 0,
  upMid: [],
  openType: 1,
  needValue: [level],
  plats: '',
  sysType: 0,
  isShow: 0,
  hshow: 1,
});
/**
 * The player below has job 1 and level 5, which leads to key 10000 * 1 + 5 = 10005. Of the
 * functions, 9 stays closed because it needs level 99, and it sits between 2 and 13 to leave a
 * possible gap.
 */
const tables: Record<string, object> = {
  PlayerLevelUpInfo: { 10005: { nextExp: 200 } },
  SystemOpenBtnInfo: { 1: row(2, 1, 1), 2: row(13, 1, 3), 3: row(9, 1, 2, 99), 4: row(4444, 2, 1) },
};

vi.spyOn(ConfigData, 'isReady', 'get').mockReturnValue(true);
// Tables are looked up at each access, so a test can add one to `tables` later. A table that
// nobody defined reads as empty instead of undefined, which lets views look up rows without
// failing.
vi.spyOn(ConfigData, 'ins').mockReturnValue(
  new Proxy(tables, { get: (all, name: string) => all[name] ?? {} }) as unknown as ConfigTables,
);
vi.spyOn(console, 'warn').mockImplementation(() => {});

addLayouts('Common1');
bindHeadBars();
addLayouts('Main');
MainBinder.bindAll();
MainBinderEx.bindAll();

/**
 * Small steps give timers and tweens many chances to run, as in real frames. The faked date
 * doesn't move with them.
 */
const wait = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 10) Clock.step(10);
};

beforeEach(() => {
  // Stop the real clock, so that the server's time changes only when a test sets it.
  vi.useFakeTimers({ toFake: ['Date'] });
  openMap();
  Object.assign(RoleModel.ins().info, { job: 1, level: 5, exp: 50, hp: 30, maxhp: 60, mp: 0, maxmp: 0 });
  return () => vi.useRealTimers();
});

it('shows health, magic and experience, and finds the end of the experience bar', () => {
  const bar = UI_HpAndShop.createInstance() as HpAndPanel;
  bar.initPanel();
  // `m_ani` is visible only while a bar is partly filled: 30 of 60 shows it, but a full or an
  // empty bar doesn't.
  const bars = () => [bar.m_hpBar, bar.m_mpBar].map(({ value, max, m_ani }) => [value, max, m_ani.visible]);
  // The second bar is for magic. It is full, because this player has no magic.
  expect(bars()).toEqual([
    [30, 60, true],
    [100, 100, false],
  ]);
  // This one carries the id of someone else and must change nothing. In the next one, health -3 is
  // shown as 0, and the last two numbers are the maximum of magic, 40, and its value, 20.
  Observer.ins().notify(BossBloodEvent.UPDATE_MONSTER_HP, [GConst.MYID + 1, 1, 9, 9, 1]);
  Observer.ins().notify(BossBloodEvent.UPDATE_MONSTER_HP, [GConst.MYID, -3, 80, 40, 20]);
  expect(bars()).toEqual([
    [0, 80, false],
    [20, 40, true],
  ]);
  const start = bar.m_exBar.toStage(0, 0).x;
  const filledWidth = () => (bar.experienceEnd?.x ?? 0) - start;
  // 50 of 200 points fill a quarter of the bar, 97 of 388 pixels. Later, 500 of 200 points must
  // stop at the full 388, so that the end never lies outside the bar.
  expect([bar.m_exBar.value, bar.m_exBar.max, filledWidth()]).toEqual([50, 200, 97]);
  RoleModel.ins().info.exp = 500;
  bar.upExp();
  expect(filledWidth()).toBe(388);
  // The bus outlives the test, so the bar must be taken off it, or events of later tests would
  // still reach it.
  Observer.ins().offAllCaller(bar);
});

it('shows gains of experience one after the other, and drops some if too many wait', () => {
  const view = UI_MainView.createInstance() as UI_MainView;
  const signs = new ExperienceSigns(view, view.m_menu);
  const before = view.numChildren;
  // A gain of 999 puts no text on the screen, while the gains from 1000 on are queued.
  signs.showExpFont(999);
  wait(60);
  expect(view.numChildren).toBe(before);
  for (let gain = 1000; gain < 1012; gain++) signs.showExpFont(gain);
  wait(600);
  const texts = view.children
    .slice(before)
    .map((line) => (line as unknown as { m_exp: { text: string } }).m_exp.text);
  // Ten texts were waiting when the eleventh gain arrived, so this gain and the first one were dropped. The twelfth
  // gain had room again.
  expect(texts).toEqual([...Array.from({ length: 9 }, (_, i) => `exp+${1001 + i}`), 'exp+1011']);
  wait(1500);
  expect(view.numChildren).toBe(before);
});

it('lets a spark fly from a dead monster to the experience bar', () => {
  const view = UI_MainView.createInstance() as UI_MainView;
  const before = view.numChildren;
  const menu = view.m_menu;
  // No bar is laid out here that could report its end, so the target of the spark is given by
  // hand.
  menu.experienceEnd = { x: 400, y: 600 };
  new ExperienceSigns(view, menu).showExpEffect1({ x: 300, y: 200 });
  const [spark] = view.children.slice(before) as PictureLoader[];
  expect([spark.naturalWidth > 0, spark.x]).toEqual([true, 300]);
  wait(1100);
  expect(view.numChildren).toBe(before);
});

it('shows the progress of collecting, worship and skills, and hides when they are interrupted', () => {
  const view = (UI_MainView.createInstance() as UI_MainView).m_midProBar;
  const bar = new GameProBarPanel(view);
  bar.onShowBar(1000, BarType.CAIJI);
  wait(500);
  // Rounding to tenths tolerates the size of the clock's steps. The value fits a bar that runs 200
  // ms shorter than asked: 500 of 800 ms is 0.625, rounded to 6. Likewise, the bar of 5000 ms
  // below starts at 4.8 s.
  expect([view.visible, view.m_type.selectedIndex, Math.round(view.m_cbar.fillAmount * 10)]).toEqual([
    true,
    1,
    6,
  ]);
  // An interruption must also reset the fill, so that the next bar doesn't start with the old one.
  Observer.ins().notify(CollectEvent.STOP_COLLECT);
  expect([view.visible, view.m_cbar.fillAmount, bar.isOpen]).toEqual([false, 0, false]);

  bar.onShowBar(5000, BarType.SKILLGUILD);
  expect(view.m_timeGuild.text).toBe('4.8s');
  wait(2500);
  expect(Math.round(view.m_bar.m_bar.width / 10)).toBe(15);
  wait(2600);
  expect(view.visible).toBe(false);

  // The bar of the worship depends on the safe area: the event with true keeps it, and the event
  // with false hides it.
  bar.onShowBar(3000, BarType.MOBAI);
  GConst.ISSAFE = true;
  Observer.ins().notify(operationEvents.SAFE_AREA_CHANGED, [true]);
  // The game makes this call at each step of the player. It must not hide the bar of the worship.
  bar.onShowBarByType(BarType.CAIJI, null);
  expect(view.visible).toBe(true);
  GConst.ISSAFE = false;
  Observer.ins().notify(operationEvents.SAFE_AREA_CHANGED, [false]);
  expect(view.visible).toBe(false);
  GConst.ISSAFE = true;
  // A duration of zero shows no bar at all. The area is safe again here, so that can't be the
  // reason for hiding.
  bar.onShowBar(0, BarType.CAIJI);
  expect(view.visible).toBe(false);
});

it('lists the open functions without gaps, except those without a window', () => {
  // Function 4444 needs no level, so the missing window is the only thing that keeps it out of the
  // menu.
  vi.spyOn(registries.windows, 'get').mockImplementation((id) =>
    id === 4444 ? undefined : (class {} as never),
  );
  const { m_menuSp } = UI_Fight.createInstance() as UI_Fight;
  const menu = new FunctionMenu(m_menuSp);
  menu.arrange(true);
  expect(m_menuSp.children.some((child) => child instanceof UI_MainBtn)).toBe(false);
  menu.arrange(false);
  const placed = m_menuSp.children
    .filter((child) => child instanceof UI_MainBtn)
    .map((icon) => [icon.title, icon.x, icon.y]);
  // Function 13 has position 3 but gets the second place, 65 pixels below the first, because the
  // closed function 9 takes up no room.
  expect(placed).toEqual([
    ['2', 228, 0],
    ['13', 228, 65],
  ]);
  // Two rules for the same icon are combined: one rule with a red dot is enough, even if the other
  // one returns false. `setSeen` is told the result.
  const rule = { hasRed: vi.fn(() => true), setSeen: vi.fn() };
  registries.icons.add(13, { hasRed: () => false });
  registries.icons.add(13, rule);
  menu.checkRed();
  expect([menu.hasRed, menu.getIcon(4444)]).toEqual([true, undefined]);
  expect(rule.setSeen).toHaveBeenCalledWith(true);
  rule.hasRed.mockReturnValue(false);
  menu.checkRed();
  expect(menu.hasRed).toBe(false);
  expect(TaskGuideManager.ins().isForceGuide()).toBe(false);
});

it('counts down to the next summoned beast, and shows a bubble when it is ready', () => {
  // Without this binding, the bubble would not be an instance of `BagFullTips`, and `countBubbles`
  // could not find it.
  Packages.bind(UI_BagFullTips.URL, BagFullTips);
  tables.JiangChi = { 7: { item: 70 } };
  const view = UI_MainView.createInstance() as UI_MainView;
  const scope = new Scope({});
  new SummonSign(view).start(scope);
  const sign = view.m_huanView;
  expect(sign.visible).toBe(false);

  const countBubbles = () => view.children.filter((child) => child instanceof BagFullTips).length;
  // Clears the old slots first, so each call describes the complete state, and a call without
  // slots means that there are none.
  const receiveSlots = (...slots: [slot: number, pool: number, ready: number][]) => {
    HuanModel.ins().clearZhaoAry();
    for (const slot of slots) HuanModel.ins().setZhaoData(...slot);
    Observer.ins().notify(BagEvent.UPDATE_HUAN_SHENG_INFO);
  };
  GConst.MY_LOGIN_INFO.serverTime = 1000;
  // The sign counts down to the earliest slot: 1002 - 1000 = 2 seconds, not 65. Slot 3 has no
  // pool, so its time of 0 must not count as ready.
  receiveSlots([1, 7, 1065], [2, 7, 1002], [3, 0, 0]);
  expect([sign.visible, sign.m_timeTxt.text, countBubbles()]).toEqual([true, '00:00:02', 0]);
  GConst.MY_LOGIN_INFO.serverTime = 1002;
  wait(1100);
  expect([sign.m_timeTxt.text, countBubbles()]).toEqual(['可唤醒', 1]);
  // In dungeons, the speech bubble must be hidden.
  CopyTypeModel.ins().copyType = CopyType.Experience;
  expect(countBubbles()).toBe(0);
  CopyTypeModel.ins().copyType = CopyType.Unknown;
  expect(countBubbles()).toBe(1);

  // Only the slot with 1065 - 1002 = 63 seconds is left, so the countdown returns and the bubble
  // goes away.
  receiveSlots([1, 7, 1065]);
  expect([sign.m_timeTxt.text, countBubbles()]).toEqual(['00:01:03', 0]);
  receiveSlots();
  expect([sign.visible, countBubbles()]).toEqual([false, 0]);
  scope.release();
});

it('finds the targets of guides in the lists of the task panel, and hides the collect button on another map', () => {
  const window = new GameMainView();
  window.show();
  const { task } = window;
  expect([window.getTastAtt3(), window.getTaskBossAtt(), window.getxuanshangIcon()]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  // The owner's name selects a row in the list of attackers. While the list is empty, both getters
  // fall back to the list itself.
  MainTaskManager.ins().OwnerName = '乙';
  const attacks = task.part('attView') as unknown as UI_AttackList;
  task.m_c1.selectedIndex = 2;
  expect([window.getTastAttList(), window.getTastAtt3()]).toEqual([attacks.m_list, attacks.m_list]);
  attacks.m_list.itemRenderer = (i, cell) => {
    cell.text = '甲乙丙'[i];
  };
  attacks.m_list.numItems = 3;
  // The name 乙 is in row 1, which the first getter finds. The second getter gives row 2, the third
  // one, whatever the owner is called.
  expect([window.getTastAttList(), window.getTastAtt3()]).toEqual(
    [1, 2].map((row) => attacks.m_list.getItem(row)),
  );
  // The owner of the world boss takes precedence over `OwnerName`, so row 0 with 甲 is found now.
  // The name is cleared afterwards because the model is shared.
  WorldBossModel.ins().worldBossBelongName = '甲';
  expect(window.getTastAttList()).toBe(attacks.m_list.getItem(0));
  WorldBossModel.ins().worldBossBelongName = '';
  // After a change of the map, the object that the player could collect is gone.
  Observer.ins().notify(CollectEvent.IS_SHOW_OR_HIDE_COLLECT, [{}]);
  expect(window.view.m_midProBar.visible).toBe(true);
  Observer.ins().notify(GameEvent.CHANGE_MAP);
  expect(window.view.m_midProBar.visible).toBe(false);
  window.hideImmediately();
});

it('hands in only one task for a double click, and finds the row of the main task', () => {
  const state = (taskType: number, taskState: number) => ({
    taskId: taskState,
    taskType,
    taskState,
    taskNum: 0,
    condition: [],
    nextTaskList: [],
    arrow: [],
    taskTitle: '',
    taskDescribe: '',
    links: '',
    clientType: 0,
    timerFun: [],
  });
  tables.TaskDescribe = { 1: state(1, 11), 2: state(16, 12), 3: state(16, 13) };
  const window = new GameMainView();
  window.show();
  const { task } = window;
  const handIn = vi.spyOn(TaskService.ins(), 'handIn').mockReturnValue();
  const take = (...open: number[][]) => {
    task.takeTasks(...open.map(([task_type, task_state]) => ({ task_type, task_state, task_param: 0 })));
    wait(60);
  };
  TaskTraceModel.ins().canSubmitTask([12, 13]);
  // The main task, of type 1, comes last on purpose: it must be found by its type and not by its
  // place.
  take([16, 12], [16, 13], [1, 11]);
  const row = task.m_taskList.getItem(0) as UiObject;
  expect(window.getTastList()).toBe(task.m_taskList.getItem(2));
  Pointer.clickNode(row);
  // Task 12 is gone, so the same row now shows task 13. A second click after only 60 ms must not
  // hand in that task by accident.
  take([16, 13], [1, 11]);
  Pointer.clickNode(row);
  expect(handIn.mock.calls).toEqual([[12]]);
  // After this pause, a click counts as a new one and hands in task 13.
  wait(400);
  Pointer.clickNode(row);
  expect(handIn.mock.calls).toEqual([[12], [13]]);
  handIn.mockRestore();
  window.hideImmediately();
});

it('shows the hints beside the task panel only on the tab of the tasks', () => {
  const window = new GameMainView();
  window.show();
  const { task } = window;
  const showHint = vi.spyOn(GuideManager.ins(), 'showGuide').mockReturnValue();
  const hintsOn = (page: number) => {
    showHint.mockClear();
    task.m_c1.selectedIndex = page;
    task.takeTasks();
    wait(1600);
    // Other parts of the window may show hints too, so only calls for the hints beside the task
    // panel count.
    return showHint.mock.calls.filter(([host]) => host === task.m_hints).map(([, id]) => id);
  };
  expect(hintsOn(2)).toEqual([]);
  expect(hintsOn(0)).toEqual([8, 9]);
  task.m_c1.selectedIndex = 2;
  // Changing the tab hides the hints at once, without waiting for new tasks or a timer.
  expect(task.m_hints.visible).toBe(false);
  showHint.mockRestore();
  window.hideImmediately();
});

it('shows the small map inside its frame, also before the player’s place is known', () => {
  const panel = UI_MapInfo.createInstance() as RaderMiniView;
  panel.initPanel();
  Stage.root.addChild(panel);
  const map = MapManager.ins().getMiniMapIns();
  const picture = map.addChild(new Sprite(Texture.WHITE));
  picture.setSize(500, 400);
  const { x, y } = map.toStage(0, 0);
  // The picture is 500 wide, so a point at 400 lies on it and misses only because the frame cuts
  // it off. The point at 20 is inside the frame.
  expect([20, 400].map((distance) => Pointer.nodeAt(x + distance, y + 20) === map)).toEqual([true, false]);
  picture.destroy();
  panel.removeSelf();
});

it('follows links in the chat lines, and opens the chat after a click beside them', () => {
  const menu = vi.spyOn(PopMenuManager.ins(), 'showMenu').mockReturnValue();
  const open = vi.spyOn(WindowManager.ins(), 'openWindow').mockReturnValue();
  const bar = UI_HpAndShop.createInstance() as HpAndPanel;
  bar.initPanel();
  Stage.root.addChild(bar);
  wait(100);
  const lines = bar.m_chatTF.m_chatMsg;
  // The visible text differs from the name in the link, so the check below proves that the menu
  // gets its data from the link.
  lines.text = `<a href='event:player,7,甲'>甲甲甲</a>: 好`;
  const tap = (x: number) => {
    const { x: stageX, y } = lines.toStage(x, 8);
    Pointer.tap(stageX, y);
    wait(400);
  };
  tap(10);
  expect([menu.mock.lastCall?.[3], open.mock.calls]).toEqual([{ id: 7, name: '甲' }, []]);
  // This point is to the right of the short line. The menu must not open a second time, and the
  // click goes to the chat window instead.
  tap(200);
  expect([menu.mock.calls.length, open.mock.calls]).toEqual([1, [[GConst.WINDOW_MODULE_CHAT]]]);
  for (const spy of [menu, open]) spy.mockRestore();
  Observer.ins().offAllCaller(bar);
  bar.dispose();
});
