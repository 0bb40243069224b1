/*
 * Plays the realm through from the server's messages to the windows, requests and texts that
 * result. The set-up at the top serves small tables, registers the feature through `contribute`
 * and runs the registries, so the tests exercise the real wiring. Dialogs, windows and walking are
 * replaced by spies, time moves only as far as `pass` steps the clock, and `receive` plays the
 * server. The model, the role and the spies are shared by all tests, which is why `beforeEach`
 * puts them back to a known start.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { CopyType, EnumPlayerAction } from '../../../core/enums';
import { HeroCopyEvent } from '../../../core/events/HeroCopyEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import type { Page } from '../../../core/windows/Panel';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock, Stage } from '../../../engine';
import { UI_HeroProgress, type UI_StagePage } from '../../../gen/Main';
import { IllusionStay } from '../../../model/map/IllusionStay';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { Question } from '../../../net/Question';
import { ActExecuter } from '../../../play/actions/ActExecuter';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { sceneEntered } from '../../../play/sceneWindows';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { ClientMovieManager } from '../../../world/ClientMovieManager';
import { lead } from '../../../world/lead';
import { SceneService, STAGE_EXIT } from '../../../world/SceneService';
import { contribute } from './contribute';
import { HeroFubenResultWin } from './HeroFubenResultWin';
import { MiJingTowerModel, StageState } from './MiJingTowerModel';
import type { HeroTowerRow } from './realmFloors';

/** A floor that every player may enter and that is made for a power of 100. */
const row = (floor: number, more: Partial<HeroTowerRow> = {}): HeroTowerRow => ({
  floor,
  name: `第${floor}层`,
  reward: [[1, 1]],
  stageReward: [],
  xsReward: 0,
  firstMonster: [[9, 0, 0, 0, 7, '妖']],
  fight: 100,
  requiredlevel: 0,
  spquiredlevel: 0,
  wrequiredlevel: 50,
  wspquiredlevel: 0,
  rimeglowdemand: 0,
  level: 1,
  time: 60,
  hangReward: [[5, 3]],
  hangReward2: 130,
  itemId: 6,
  ...more,
});
/** A milestone with an additional reward. */
const milestone = { stageReward: [[2, 1]] as const, xsReward: 2 };
/**
 * The highest floor. The table also gets a row 0, because `lastIndex` is the number of rows minus
 * one: 13 rows give 12.
 */
const FLOORS = 12;
const rows = Array.from({ length: FLOORS + 1 }, (_, floor) => row(floor));
rows[3] = row(3, milestone);
rows[6] = row(6, milestone);
// The only floor that demands a suit, so the question about the suit can be tested apart from the
// other checks.
rows[8] = row(8, { rimeglowdemand: 2 });
// The only floor with a required level. It is also the last one, so a player who has cleared all
// is measured against it as well.
rows[12] = row(12, { spquiredlevel: 1, requiredlevel: 80 });

serveTables({
  HeroTower: Object.fromEntries(rows.map((floorRow) => [floorRow.floor, floorRow])),
  CommonParams: {
    67: { Params: [11, 1000] },
    68: { Params: [12, 100] },
    69: { Params: [13, 10] },
    85: { Params: [2] },
  },
  StrongWay: { 1: { id: 1, way: [[3], [4]], des: '强化|购买', icon: ['a', 'b'] } },
  WorldMapJump: {
    1: { entry: STAGE_EXIT, screenId: GConst.HERO_COPY_BOSS, repopX: 4, repopY: 5, jScreenId: 1 },
  },
});
bindCells('HeroFuben', 'Main');
// Has to come before the two `run` calls, since it adds the callbacks that they execute.
contribute();
registries.services.run();
registries.interfaceReady.run();

/**
 * The same instance that `contribute` has captured, so the messages received below change what the
 * tests read here.
 */
const model = MiJingTowerModel.ins();
const sent = recordRequests();
const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
const choose = vi.spyOn(notices, 'choose').mockImplementation(() => {});
const opened = vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockImplementation(() => {});
const walk = vi.spyOn(ActMyseflManager.ins(), 'executeAction').mockImplementation(() => {});
vi.spyOn(ClientMovieManager.ins(), 'onRectChange').mockImplementation(() => {});
const role = RoleModel.ins().info;
const clock = GConst.MY_LOGIN_INFO;

/**
 * Without `flag`, `JSON.stringify` leaves the property out, and `readFloors` then takes the list
 * of claimed rewards as empty.
 */
const sendProgress = (floor: number, flag?: number[]) =>
  receive(Commands.C2286, (bytes) => bytes.writeUTFString(JSON.stringify({ floor, flag })));
/**
 * The message carries the second at which the time ends, so `seconds` is counted from the present
 * server time.
 */
const sendFloor = (floor: number, seconds: number, monsters: number) =>
  receive(Commands.C2282, (bytes) =>
    bytes
      .writeInt32(floor)
      .writeInt32(clock.serverTime + seconds)
      .writeInt32(monsters),
  );
/**
 * Many small steps instead of one jump, so that timers which start others get their turn in
 * between. The time is rounded up to a multiple of 50.
 */
const pass = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 50) Clock.step(50);
};
/**
 * The id has to be set first: the handler from `contribute` asks `isInRealm`, which reads it.
 */
const enterMap = (scene: number) => {
  GConst.curSceneId = scene;
  sceneEntered.run(scene);
};

// Requests are cleared last but for the spies, so that whatever the reset itself sets off doesn't
// count. `mockClear` forgets the calls but keeps the replaced behaviour.
beforeEach(() => {
  Question.forgetAll();
  enterMap(GConst.SCENE_MAIN_CITY);
  Object.assign(role, { level: 20, zslevel: 0, power: 500 });
  sendProgress(1);
  sent.clear();
  for (const spy of [tip, choose, opened, walk]) spy.mockClear();
});

it('lists additional rewards that can be claimed first, and counts up to the next milestone', () => {
  const stages = () =>
    model.getAllStageReaward().map(({ layers, hasStageReward }) => [layers, hasStageReward]);
  const { claimable, ahead, claimed } = StageState;
  // Nothing is cleared yet. No milestone lies below floor 1, so the count starts at 0 and ends at
  // the first milestone, 3.
  expect([stages(), model.getProNum(), model.isRed()]).toEqual([
    [
      [3, ahead],
      [6, ahead],
    ],
    [0, 3],
    false,
  ]);
  // Floors 1 to 6 are cleared. No milestone is left from 7 on, so the end falls back to the
  // highest floor: the smaller of 50 and 12.
  sendProgress(7);
  expect([stages(), model.getProNum(), model.isRed()]).toEqual([
    [
      [3, claimable],
      [6, claimable],
    ],
    [6, FLOORS],
    true,
  ]);
  // Floor 3 is claimed and moves behind floor 6, since the list is sorted by the values of
  // `StageState`. `isRed` looks at the first entry only, which is now `ahead`.
  sendProgress(5, [3]);
  expect([stages(), model.getProNum(), model.isRed()]).toEqual([
    [
      [6, ahead],
      [3, claimed],
    ],
    [3, 6],
    false,
  ]);
  // Text that can't be parsed must leave the former progress alone, so floor 5 is still the next
  // one.
  receive(Commands.C2286, (bytes) => bytes.writeUTFString('no list'));
  expect(model.onCurlayers).toBe(5);
  // The next floor would be 13, which has no row; `getShowLayers` therefore stays at 12.
  sendProgress(FLOORS + 1, [3, 6]);
  expect([model.isAllPass, model.getShowLayers()?.floor]).toEqual([true, FLOORS]);
});

it('adds up income for each minute, from ten cleared floors on and for at most a day', () => {
  const sendIncomeTime = (seconds: number) => receive(Commands.C2287, (bytes) => bytes.writeInt32(seconds));
  // Floor 10 is next, so only nine floors are cleared, one too few for income in spite of the two
  // hours.
  sendProgress(10);
  sendIncomeTime(7200);
  expect([model.getIncome(), model.hangHasRed()]).toEqual([[], false]);
  // One more cleared floor is enough: the two hours that had already passed now count, and they
  // just reach the limit of the reminder.
  sendProgress(11);
  expect(model.hangHasRed()).toBe(true);
  // Less than a full minute gives nothing.
  sendIncomeTime(59);
  expect([model.getIncome(), model.hangHasRed()]).toEqual([[], false]);
  // 59 + 541 = 600 seconds, thus ten minutes. Item 5 comes to 3 * 10 = 30, and the 1300 experience
  // splits into one item of 1000 and three of 100.
  clock.serverTime += 541;
  // The income of ten minutes contains 1300 experience.
  expect(model.getIncome()).toEqual([
    [5, 30],
    [11, 1],
    [12, 3],
  ]);
  // Far more than a day, so the cap of 24 * 3600 - 1 seconds applies.
  clock.serverTime += 200_000;
  expect(model.hangTime).toBe(86_399);
});

// Each case names only what differs from the defaults. The limits are hit exactly: a power of 100
// still counts as weak for a floor made for 100, while level 50 is no longer low where 50 is
// asked. The player at 13 has the level for floor 12, because the level is checked before the
// message about all floors.
it.each([
  ['lets in a strong player', 1, {}, { sent: 1 }],
  ['refuses a player below the level', 12, { level: 60, zslevel: 1 }, { tip: '角色达到1转80级可挑战' }],
  ['refuses a player who has cleared all', 13, { level: 99, zslevel: 1 }, { tip: '您已通过全部关卡' }],
  ['warns a weak player', 1, { power: 100 }, { window: GConst.HERO_FUBEN_POWER_ALERT }],
  ['lets in a weak player of a high level', 1, { power: 100, level: 50 }, { sent: 1 }],
  ['asks a player without the suit', 8, {}, { asks: 1 }],
])('%s', async (_case, floor, info, result) => {
  const { enterRealm } = await import('./challenge');
  sendProgress(floor);
  Object.assign(role, info);
  enterRealm();
  const [window] = opened.mock.lastCall ?? [];
  // The defaults say that nothing happened, so each case also proves that no second reaction came
  // along.
  expect({
    sent: sent.to(Commands.C2280).length,
    tip: tip.mock.lastCall?.[0],
    window,
    asks: choose.mock.calls.length,
  }).toEqual({ sent: 0, tip: undefined, window: undefined, asks: 0, ...result });
});

it('asks only once before the player leaves the illusion realm for this one', async () => {
  const { enterRealm } = await import('./challenge');
  // The player counts as being in the illusion realm even after he has agreed. A second check
  // would therefore ask again, and the count below would show it.
  vi.spyOn(IllusionStay.prototype, 'isInMultiTreasureMap').mockReturnValueOnce(true).mockReturnValue(true);
  enterRealm();
  expect([choose.mock.calls.length, sent.to(Commands.C2280)]).toEqual([1, []]);
  // The third argument of `choose` is the first button; running it stands for the player's click.
  choose.mock.lastCall?.[2].run();
  expect([choose.mock.calls.length, sent.to(Commands.C2280).length]).toEqual([1, 1]);
  vi.mocked(IllusionStay.prototype.isInMultiTreasureMap).mockRestore();
});

it('keeps the player from walking during the countdown, unless he leaves the realm', () => {
  const allowEntry = () => receive(Commands.C2280, (bytes) => bytes.writeInt32(0));
  allowEntry();
  pass(600);
  expect([lead.isLock, opened.mock.lastCall?.[0]]).toEqual([true, GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME]);
  GConst.curSceneId = GConst.HERO_COPY_BOSS;
  // The first number is the next floor, the second the number of rewards, here none.
  receive(Commands.C2288, (bytes) => bytes.writeInt32(2).writeInt32(0));
  // Forgets earlier walks, so that the one counted below must come after this point.
  walk.mockClear();
  pass(3000);
  // The floor was cleared during the countdown: now the player can walk to its exit.
  expect([lead.isLock, walk.mock.calls.length]).toEqual([false, 1]);
  // The second half: entry is allowed again, but the player changes the map before the countdown
  // window appears.
  allowEntry();
  enterMap(GConst.SCENE_MAIN_CITY);
  opened.mockClear();
  expect(lead.isLock).toBe(false);
  // The same wait that was enough to open the countdown window above.
  pass(600);
  expect(opened).not.toHaveBeenCalled();
});

it('walks the player to the exit of a cleared floor, and out of the realm if he stays too long', () => {
  const wayOut = () => copyKinds.get(CopyType.Tower).wayOut?.();
  const page = copyKinds.get(CopyType.Tower).page?.() as UI_StagePage & Page;
  page.show();
  enterMap(GConst.HERO_COPY_BOSS);
  // Holds the server time still, so that the end time and the present are compared at the same
  // second.
  const now = vi.spyOn(clock, 'serverTime', 'get').mockReturnValue(clock.serverTime);
  // The server leaves 500 seconds, yet 60 are expected, which is the `time` of the floor's row.
  sendFloor(1, 500, 1);
  expect((wayOut()?.endsAt ?? 0) - clock.serverTime).toBe(60);
  now.mockRestore();
  // The exit does nothing while the boss is alive.
  SceneService.ins().clickPort(STAGE_EXIT);
  expect(opened).not.toHaveBeenCalled();
  sendFloor(1, 30, 0);
  // Floor 2 is next, and there is one reward: item 1, four times.
  receive(Commands.C2288, (bytes) => bytes.writeInt32(2).writeInt32(1).writeInt32(1).writeInt32(4));
  // The target 4, 5 and the exit come from the `WorldMapJump` row in the tables above.
  expect([
    walk.mock.lastCall?.slice(2, 5),
    model.onMapDropItem,
    model.clearedFloor,
    page.m_name.text,
  ]).toEqual([[4, 5, STAGE_EXIT], [[1, 4]], 1, '第1层']);
  SceneService.ins().clickPort(STAGE_EXIT);
  // A second click must not open the result again; the list of calls below has a single entry.
  SceneService.ins().clickPort(STAGE_EXIT);
  expect(opened.mock.calls).toEqual([[GConst.WINDOW_HUANSHEN_RESULT, [0]]]);
  // The two waits enclose the limit: after 119 seconds no request to leave has been sent, after
  // 121 exactly one.
  pass(119_000);
  expect(sent.to(Commands.C2281)).toHaveLength(0);
  pass(2000);
  expect(sent.to(Commands.C2281)).toHaveLength(1);
  // On the next floor, the time limit of that floor counts.
  sendFloor(2, 30, 0);
  sendFloor(2, 30, 1);
  expect(page.m_name.text).toBe('第2层');
  page.hide();
  // Longer than the stay allowed on a cleared floor. A monster is left on floor 2, so no second
  // request to leave may follow.
  pass(130_000);
  expect([sent.to(Commands.C2281).length, BaseSceneManager.isshowPort]).toEqual([1, false]);
});

it.each([
  [0, GConst.WINDOW_HUANSHEN_MIJING, undefined],
  [3, GConst.WINDOW_HUANSHEN_RESULT, [1]],
  [4, GConst.WINDOW_HUANSHEN_RESULT, [1]],
])('opens the right window after an end with code %i', (code, window, data) => {
  // Marks the player as present; the test after this one shows what happens without recent input.
  Stage.lastInputAt = Clock.now;
  enterMap(GConst.HERO_COPY_BOSS);
  // The message arrives while he is still in the realm, and the window is expected once he is back
  // in the city.
  receive(Commands.C2281, (bytes) => bytes.writeUint8(code));
  enterMap(GConst.SCENE_MAIN_CITY);
  expect(opened.mock.calls).toEqual([[window, data]]);
});

it('doesn’t open the window of the realm while the player is away', () => {
  enterMap(GConst.HERO_COPY_BOSS);
  Stage.lastInputAt = Clock.now;
  // More than two minutes without input, after which the player counts as away.
  pass(121_000);
  receive(Commands.C2281, (bytes) => bytes.writeUint8(0));
  enterMap(GConst.SCENE_MAIN_CITY);
  expect(opened).not.toHaveBeenCalled();
});

it('doesn’t open the window of the realm for a player who has gone on to another fight', () => {
  enterMap(GConst.HERO_COPY_BOSS);
  receive(Commands.C2281, (bytes) => bytes.writeUint8(0));
  // Another map comes between the message and the city, so the later return to the city must not
  // open the window.
  enterMap(GConst.SCENE_GC_W);
  enterMap(GConst.SCENE_MAIN_CITY);
  expect(opened).not.toHaveBeenCalled();
});

it('doesn’t open it either if the player has left by a scroll and the server’s message comes later', () => {
  enterMap(GConst.HERO_COPY_BOSS);
  enterMap(GConst.SCENE_GC_W);
  // Here the order is reversed: the map has already changed when the message arrives.
  receive(Commands.C2281, (bytes) => bytes.writeUint8(0));
  enterMap(GConst.SCENE_MAIN_CITY);
  expect(opened).not.toHaveBeenCalled();
});

it('opens no window for a player who has left in order to improve his equipment', () => {
  // `isShow` now says yes for whatever window it is asked about, so the check below also looks at
  // which one that was.
  const isShow = vi.spyOn(WindowManager.ins(), 'isShow').mockReturnValue(true);
  receive(Commands.C2281, (bytes) => bytes.writeUint8(0));
  expect([opened.mock.calls, isShow.mock.lastCall]).toEqual([[], [GConst.WINDOW_MODULE_YAOSHUANG_EQUIP]]);
  isShow.mockRestore();
});

it('begins the next floor by itself, or leaves the realm if the player may be too weak', () => {
  // Shown directly, because `openWindow` is replaced by a spy and would never bring it up.
  const result = new HeroFubenResultWin();
  // Shows the result for a floor and returns the titles at the start and the requests sent after
  // the countdown. Power is set back to 500 on each call, so a low value from one case doesn't
  // leak into the next. A `kind` of 0 is a success, 1 a failure.
  const open = (floor: number, info: object, kind = 0) => {
    enterMap(GConst.HERO_COPY_BOSS);
    sendProgress(floor);
    Object.assign(role, { power: 500, ...info });
    sent.clear();
    result.data = [kind];
    result.show();
    const { m_SuccessQuit, m_SuccessNext, m_FailQuit, m_c2, m_strongWay } = result.view;
    // Read before time passes, since the countdown is part of the titles.
    const titles = [m_SuccessQuit.title, m_SuccessNext.title, m_c2.selectedIndex];
    const failure = m_FailQuit.title;
    pass(8900);
    expect(result.isShowing).toBe(true);
    // 8.9 seconds leave the window open; at 9.1 the countdown of nine is over and one of the
    // requests must be out.
    pass(200);
    const went = [Commands.C2288, Commands.C2281].map((command) => sent.to(command).length);
    return kind ? [failure, m_strongWay.numItems, ...went] : [...titles, ...went];
  };
  // The number in brackets stands on the button that will act by itself: here the next floor, as
  // the power of 500 is above 100.
  expect(open(2, {})).toEqual(['退出秘境', '下一层(9)', 0, 1, 0]);
  expect(open(2, { power: 100 })).toEqual(['退出秘境(9)', '下一层', 0, 0, 1]);
  // Floor 8 demands a suit of grade 2, which stops the automatic start even though the power is
  // high enough.
  expect(open(8, {})).toEqual(['退出秘境(9)', '下一层', 0, 0, 1]);
  // Two reasons why no next floor is offered: the player lacks the level for floor 12, or at 13 he
  // has cleared all.
  expect(open(12, {}).slice(2)).toEqual([1, 0, 1]);
  expect(open(13, {}).slice(2)).toEqual([1, 0, 1]);
  model.InitNum = 3;
  expect(open(2, {}, 1)).toEqual(['稍后再来(9)', 2, 0, 1]);
  // The code isn't set again before this call, and the title differs, so the reason for a loss
  // counts for one showing only.
  expect(open(2, {}, 1)).toEqual(['确定(9)', 2, 0, 1]);
});

it('shows the progress to the next reward on the main window, except in the realm itself', () => {
  // Yields the class that `contribute` has bound to the URL, which fills itself from the model
  // while it is constructed.
  const panel = UI_HeroProgress.createInstance() as UI_HeroProgress;
  const read = () => [
    panel.m_heroCopyText.text,
    panel.m_heroCopyPro.value,
    panel.m_heroCopyPro.max,
    panel.m_tips.visible,
  ];
  expect(read()).toEqual(['幻神秘境第0/3层', 0, 3, false]);
  // Four floors are cleared, one of the three between 3 and 6. The dot shows because the reward of
  // floor 3 is unclaimed.
  sendProgress(5);
  expect(read()).toEqual(['幻神秘境第4/6层', 1, 3, true]);
  sendProgress(FLOORS + 1, [3, 6]);
  expect(read()[0]).toBe('幻神秘境第12/12层');
  GConst.curSceneId = GConst.HERO_COPY_BOSS;
  // Setting the id alone raises no event, so the panel has to be told to look again.
  Observer.ins().notify(HeroCopyEvent.UPDATE_FACE_INFO);
  expect(panel.visible).toBe(false);
});

it('lets the player go to a place on a cleared floor that he has chosen himself', () => {
  openMap();
  OnHookManager.ins();
  enterMap(GConst.HERO_COPY_BOSS);
  sendFloor(1, 30, 0);
  receive(Commands.C2288, (bytes) => bytes.writeInt32(2).writeInt32(1).writeInt32(1).writeInt32(4));
  pass(500);
  // From here on the real `executeAction` works; the automatic walk to the exit was still caught
  // by the spy. `beforeEach` doesn't replace it again, so a test added after this one would really
  // walk.
  walk.mockRestore();
  const done: string[] = [];
  const executer = ActExecuter.ins();
  vi.spyOn(executer, 'execute').mockImplementation((record) => {
    done.push(record.action);
    // Keeps the goal up to date as a real execution might, so that later decisions see the
    // player's own target.
    executer.goal.copy(record);
  });
  ActMyseflManager.ins().executer = executer;
  ActMyseflManager.ins().executeAction(EnumPlayerAction.TEXTLINK_TRACE_SCENE, GConst.HERO_COPY_BOSS, 9, 9);
  pass(500);
  // A single entry: the walk to the exit hasn't pushed aside the place that the player chose.
  expect(done).toEqual([EnumPlayerAction.TEXTLINK_TRACE_SCENE]);
});
