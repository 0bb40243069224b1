/*
 * Plays the server and the player for the personal boss page: `receive` feeds in messages, clicks
 * go to a real `BossFightWin`, and the tests read the requests in `sent` and the texts in `notes`.
 * Tables, cells, service and mocks are set up once when the module loads, so the models keep their
 * state from one test to the next. `beforeEach` resets the player, the selection and the records,
 * while `items` and the fights left are set by the tests that need them. Timers advance by hand
 * through `pass`, and the server time is changed separately.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../../tests/items';
import { ConfigData } from '../../../../core/ConfigData';
import { CopyType } from '../../../../core/enums';
import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Observer } from '../../../../core/Observer';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { Clock, Stage } from '../../../../engine';
import type { UI_personBtn } from '../../../../gen/BossFight';
import { PersonalBossModel } from '../../../../model/boss/PersonalBossModel';
import { dayData } from '../../../../model/day/dayData';
import { BagModel } from '../../../../model/item/BagModel';
import { RoleModel } from '../../../../model/role/RoleModel';
import { Commands } from '../../../../net/Commands';
import { Question } from '../../../../net/Question';
import { OnHookManager } from '../../../../play/auto/OnHookManager';
import { Root } from '../../../../toolkit';
import { copyKinds } from '../../../../ui/copies/copyKinds';
import { copyResults } from '../../../../ui/copies/copyResults';
import { TipManager } from '../../../../ui/tips/TipManager';
import { BossFightWin } from '../window/BossFightWin';
import { contribute } from './contribute';
import { PersonalBossService } from './PersonalBossService';

/** Id of the item that a fight costs. */
const CHALLENGE = 70;
/** Id of the item that the rewards cost if the player doesn't fight. */
const SWEEP = 71;
/** Value of `limitType` for a boss that needs a level. */
const LEVEL = 1;
/** Value of `limitType` for a boss that needs a reincarnation level. */
const REINCARNATION = 2;
/**
 * Builds a row of `BossPerson`. A fight costs one `CHALLENGE` and a sweep lists two `SWEEP`, so a
 * player with one `SWEEP` has too few. Boss 3, the only one given a `taskId` other than '0', is
 * missing from `personBoss`, which the first test expects to hold two.
 */
const boss = (index: number, limitType: number, limitValue: number, taskId: number | string = '0') => ({
  index,
  taskId,
  limitType,
  limitValue,
  monsterName: `王${index}`,
  level: 9,
  mod: 1,
  bossFightXY: '0,0,1,1',
  countdown: 180,
  itemCost: [CHALLENGE, 1],
  mopCost: [SWEEP, 2],
  dropShow: [],
});
serveTables({
  BossPerson: { 1: boss(1, LEVEL, 50), 2: boss(2, REINCARNATION, 2), 3: boss(3, LEVEL, 1, 44) },
  BossPersonGrow: {
    1: { type: 1, way: [603, 2], icon: ['a'], des: '强化' },
    2: { type: 2, way: [1, 1], icon: ['b'], des: '曜霜' },
  },
  Lang: { bossfight_errTip1: { des: '需{0}转，{0}' }, bossfight_errTip2: { des: '现{0}转' } },
});
bindCells('BossFight');
PersonalBossService.ins();
contribute();

const sent = recordRequests();
/** The texts of all notices. */
let notes: string[] = [];
/** How many of each item the player has. */
let items: Record<number, number> = {};
// Reads `items` at the time of the call, so a test may replace the whole object. An item that
// isn't listed counts as 0.
vi.spyOn(BagModel.ins(), 'getItemCount').mockImplementation((id) => items[id] ?? 0);
const ways = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockReturnValue();
vi.spyOn(notices, 'tip').mockImplementation((text) => notes.push(text));
const offer = vi.spyOn(notices, 'offer').mockImplementation(() => {});
/**
 * Neither this mock nor `offer` runs its callbacks. A test that wants the player to agree must
 * call the callback itself.
 */
const confirm = vi.spyOn(notices, 'confirm').mockImplementation(() => {});

/** Sends for each boss its index, the fights that the player has left, and how often he has won. */
const sendFightsLeft = (...rows: number[][]) =>
  receive(Commands.C2693, (bytes) => bytes.writeUTFString(JSON.stringify([rows])));
/**
 * Advances the clock in steps of 10 ms. Other lengths are rounded up: 25 takes three steps, which
 * makes 30.
 */
const pass = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 10) Clock.step(10);
};
/**
 * The list of bosses lies outside the page that has the buttons, so both are returned.
 */
const openWindow = () => {
  const window = new BossFightWin();
  window.data = [2];
  window.show();
  const page = window.view.m_mapPanel.m_personal;
  return { list: window.view.m_choooseTab2.m_list2, page };
};

// Level 60 and reincarnation 2 open both bosses, being above 50 and equal to 2. Open questions are
// forgotten because a test can end with a request still unanswered.
beforeEach(() => {
  Question.forgetAll();
  Stage.root.addChild(Root);
  GConst.curSceneId = GConst.SCENE_MAIN_CITY;
  Object.assign(RoleModel.ins().info, { level: 60, zslevel: 2 });
  PersonalBossModel.ins().perSelectIndex = 0;
  notes = [];
  sent.clear();
  ways.mockClear();
});

it('opens a boss above its level or at its reincarnation level, and doesn’t select a locked one', () => {
  const model = PersonalBossModel.ins();
  const [byLevel, byReincarnation] = model.personBoss;
  expect(model.personBoss).toHaveLength(2);
  Object.assign(RoleModel.ins().info, { level: 50, zslevel: 2 });
  expect([model.isOpen(byLevel), model.isOpen(byReincarnation)]).toEqual([false, true]);
  // Now the other boss is locked: 51 is above 50, but reincarnation 1 is below 2. The click on the
  // second row brings a notice and leaves the first selected.
  Object.assign(RoleModel.ins().info, { level: 51, zslevel: 1 });
  const { list, page } = openWindow();
  (list.getItem(1) as UI_personBtn).click();
  expect([notes, list.selectedIndex, page.m_perBossName.text]).toEqual([['2转后解锁'], 0, '王1']);
});

// Each case gives the boss's index, fights left and wins, then the numbers of `CHALLENGE` and
// `SWEEP`, the notices after a click on fight and on sweep, and the items whose sources are shown.
// Without a token both clicks show the sources of `CHALLENGE`, hence the id twice.
it.each([
  ['no fight left today', [1, 0, 5], [9, 9], '今日已完成该个人领主挑战', '今日已完成该个人领主挑战', []],
  ['never beaten', [1, 2, 0], [9, 9], undefined, '请先通关一次该副本', []],
  ['no token', [1, 2, 1], [0, 9], undefined, '个人挑战令不足无法一键通过', [CHALLENGE, CHALLENGE]],
  ['too few for a sweep', [1, 2, 1], [1, 1], undefined, '扫荡令不足无法一键通过', [SWEEP]],
])('says what is missing: %s', (_case, times, [tokens, sweeps], onFight, onSweep, shown) => {
  items = { [CHALLENGE]: tokens, [SWEEP]: sweeps };
  sendFightsLeft(times);
  const { page } = openWindow();
  page.m_Gointo.click();
  page.m_mop.click();
  expect([notes, ways.mock.calls.flat()]).toEqual([[onFight, onSweep].filter(Boolean), shown]);
  // A fight without a token brings no notice, so `onFight` alone can't tell whether a request goes
  // out. The first and third cases expect none, the others one.
  expect(sent.to(Commands.C2690)).toHaveLength(onFight || !tokens ? 0 : 1);
});

it('asks for the number of fights again on a new day', () => {
  dayData.turned.run();
  expect(sent.to(Commands.C2693)).toHaveLength(1);
});

it('sends only one request to fight until the server has answered', () => {
  items = { [CHALLENGE]: 2, [SWEEP]: 0 };
  sendFightsLeft([1, 2, 0]);
  const { page } = openWindow();
  page.m_Gointo.click();
  page.m_Gointo.click();
  // Time alone doesn't allow another request: after three seconds without an answer, the third
  // click sends nothing.
  pass(3000);
  page.m_Gointo.click();
  expect(sent.to(Commands.C2690)).toHaveLength(1);
  // The answer doesn't allow one at once either. The next click is still ignored, and the one a
  // second later is the second request.
  receive(Commands.C2690, (bytes) => bytes.writeByte(1));
  page.m_Gointo.click();
  expect(sent.to(Commands.C2690)).toHaveLength(1);
  pass(1000);
  page.m_Gointo.click();
  expect(sent.to(Commands.C2690)).toHaveLength(2);
});

it('asks before a sweep, and offers to open the window of the reincarnation', () => {
  items = { [CHALLENGE]: 1, [SWEEP]: 2 };
  sendFightsLeft([1, 1, 1], [2, 1, 1]);
  const { page } = openWindow();
  page.m_mop.click();
  expect(sent.to(Commands.C2692)).toEqual([]);
  // The third argument of `confirm` is the callback for consent. The request to sweep goes out
  // only after it has run.
  confirm.mock.lastCall?.[2]();
  expect(sent.to(Commands.C2692)).toEqual([[1, 0, 0, 0]]);
  PersonalBossModel.ins().perSelectIndex = 1;
  RoleModel.ins().info.zslevel = 1;
  page.m_Gointo.click();
  // The offer joins both `Lang` texts with the limit 2 and the player's 1. Only the first `{0}` of
  // a text is filled in.
  expect([notes, offer.mock.lastCall?.[0], sent.to(Commands.C2690)]).toEqual([
    ['转生不足，请继续努力'],
    '需2转，{0}<br>现1转',
    [],
  ]);
});

it('measures the time from the beginning of the fight, shows the result, and takes the player home', () => {
  const open = vi.spyOn(WindowManager.ins(), 'openWindow').mockReturnValue(undefined as never);
  vi.spyOn(OnHookManager.ins(), 'start').mockReturnValue();
  const model = PersonalBossModel.ins();
  const fight = (result: number) => {
    PersonalBossService.ins().enter(2);
    receive(Commands.C2690, (bytes) => bytes.writeByte(0));
    GConst.curSceneId = GConst.PERSON_COPY_BOSS;
    expect([model.perBossResult, copyKinds.get(CopyType.PersonalMap).wayOut?.()?.endsAt]).toEqual([
      undefined,
      0,
    ]);
    // The fight begins with this event; until then `endsAt` is 0. The server time then moves on by
    // 20, which is the expected cost.
    Observer.ins().notify(BattleBossEvent.END_COUNT_TIME);
    GConst.MY_LOGIN_INFO.serverTime += 20;
    receive(Commands.C2695, (bytes) => bytes.writeInt32(result));
    // Writes the result, the number of items, and an id and amount for each: 1, 70, 3 becomes
    // `dropItem` [[70, 3]].
    receive(Commands.C2691, (bytes) => bytes.writeInt32(result).writeInt32(1).writeInt32(70).writeInt32(3));
    pass(150);
    return open.mock.lastCall?.[1] as { isSuccess: number; dropItem: [number, number][] };
  };
  // The server's 0 means victory, so `isSuccess` is 1 while `perBossResult` keeps the 0.
  const won = fight(0);
  expect([won, model.perBossCostTime, model.perBossResult]).toEqual([
    { type: 8, isSuccess: 1, dropItem: [[70, 3]] },
    20,
    0,
  ]);
  copyKinds.get(CopyType.PersonalMap).wayOut?.()?.quit();
  // A boss without a time limit.
  const row = ConfigData.ins().BossPerson[2];
  // The row belongs to the shared table, so its countdown is put back before the next fight.
  const { countdown } = row;
  row.countdown = undefined;
  fight(0);
  expect([model.perBossCostTime, model.endsAt]).toEqual([20, 0]);
  row.countdown = countdown;
  const lost = fight(1);
  const go = vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockReturnValue();
  // The way [603, 2] is split into the window 603 and the tabs [2].
  copyResults[8].lost?.(lost).ways?.map((way) => way.open());
  expect(go.mock.calls).toEqual([[603, [2]]]);
  copyResults[8].closed?.(lost);
  expect([sent.to(Commands.C2694).length, sent.to(Commands.C1614).length]).toEqual([2, 1]);
  // The rewards of a sweep are shown in the town. Closing their window doesn't move the player to another map.
  GConst.curSceneId = GConst.SCENE_MAIN_CITY;
  copyResults[8].closed?.(won);
  expect(sent.to(Commands.C2694)).toHaveLength(2);
});
