/*
 * Plays the server to the siege's model, service and panels, and checks what they send, announce
 * and show. Tables, cells and the contribution are set up once, while the module loads, so the
 * tests share the same singletons. `receive` feeds in a command, `sent` collects the requests, and
 * `tip` and `changes` catch what the player and other listeners are told. The hook before each
 * test puts this shared state back, and a test then builds its own siege with `sendSiege` and the
 * other helpers.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { UI_GuildWar } from '../../../gen/Main';
import {
  type UI_GuildWarGetRewardItemView,
  UI_GuildWarGetRewardView,
  type UI_GuildWarNoticeView,
  UI_GuildWarView,
  type UI_SiegeWarfareMainView,
  UI_SiegeWarfareNoticeView,
} from '../../../gen/PkDaily';
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { SiegeEvent, SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { Commands } from '../../../net/Commands';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { Root } from '../../../toolkit';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { whenCalm } from '../../../ui/whenCalm';
import { GuildServer } from '../../social/guild/GuildServer';
import { contribute } from './contribute';
import { GuildWarSceneComp } from './GuildWarSceneComp';
import { GuildWarView } from './GuildWarView';
import { GuildWarGetRewardView } from './rewardPages';
import { SiegeService } from './SiegeService';

/** Ids of two palace gates. */
const LEFT = 70_012;
const RIGHT = 70_013;
/** Id of the middle portal into the palace. */
const MIDDLE = 3;
/**
 * A reward for the score: `num1` is the score it needs. Its bit among the claimed rewards is
 * `index - 1`, so reward 13 has bit 12.
 */
const reward = (index: number, num1: number) => ({ index, type: 3, num1, item: [[1, 1]] });
// `mapJump` ties a gate to the portal behind it: portal 12 belongs to the left gate, and portal 13
// to the right one.
serveTables({
  SiegewarReward: { 13: reward(13, 50), 14: reward(14, 200), 15: reward(15, 900) },
  SiegewarDoor: {
    [LEFT]: { entry: LEFT, hp: 900, name: '左门', mapJump: 12 },
    [RIGHT]: { entry: RIGHT, hp: 900, name: '右门', mapJump: 13 },
  },
  WorldMapInfo: { 13: { entry: 13, repopX: 5, repopY: 6 } },
  ItemCfg: { 1: { entry: 1 } },
});
bindCells('PkDaily', 'Main');
contribute();
// Must follow `contribute`, which only adds the siege's start to the services. Without this run
// nothing would listen to `begun`, and no invitation would open.
registries.services.run();
GuildServer.ins();
const sent = recordRequests();
const model = SiegeWarModel.ins();
const tip = vi.spyOn(notices, 'tip');
const info = GConst.MY_LOGIN_INFO;
const bus = Observer.ins();
const changes: boolean[] = [];
// The array is both the owner of the listener and its store, so it is emptied in place between
// tests and not replaced.
bus.register(SiegeEvent.GET_SEIGE_WARFARE_INFO, changes, ({ guildChange }) => changes.push(guildChange));
/**
 * The server describes the siege: how many seconds it is until the start, the guild that holds the city (0 for none),
 * and whether the siege is being fought (1) or not (0).
 */
const sendSiege = (secondsToStart: number, guild: number, state: number) =>
  receive(Commands.C1928, (bytes) => {
    bytes
      .writeUint32(info.serverTime + secondsToStart)
      .writeUint16(2)
      .writeUint32(guild);
    bytes
      .writeUTFString(guild ? '听雪楼' : '')
      .writeUint16(0)
      .writeUint32(state);
  });
const sendScore = (score: number) => receive(Commands.C1929, (bytes) => bytes.writeUint32(score));
/** The server sends the player's own data after the login. `taken` has a bit for each claimed reward. */
const sendOwnState = (score: number, taken: number, isOpen: number) =>
  receive(Commands.C1307, (bytes) => bytes.writeUint32(score).writeUint32(taken).writeUint32(isOpen));

// Puts the player on map 12, outside the siege, with no score. He belongs to guild 7, so in the
// tests below guild 7 is his own and guild 5 is a rival.
beforeEach(() => {
  info.serverTime = 1_700_000_000;
  info.openTime = info.serverTime - 86_400 * 9;
  GConst.curSceneId = 12;
  RoleModel.ins().info.guildid = 7;
  model.siegeWarfareData = undefined;
  model.updatePortHpData();
  sendOwnState(0, 0, 0);
  // The records are emptied after the reset, so that whatever the reset itself causes isn't
  // counted.
  tip.mockClear();
  sent.clear();
  changes.length = 0;
});

// The limit of 600 seconds is inclusive. When the time has run out but the state is still 0,
// nobody gets in: from then on the state decides, not the clock.
it.each([
  [601, 0, false],
  [600, 0, true],
  [0, 0, false],
  [-100, 1, true],
])(
  'lets players in shortly before and during the siege: %i seconds before, state %i',
  (secondsToStart, state, canEnter) => {
    sendSiege(secondsToStart, 0, state);
    SiegeService.ins().requestEnterGuildWarMap();
    // Either the request to enter goes out without a tip, or one tip explains the refusal and
    // nothing is sent.
    expect([tip.mock.calls.length, sent.to(Commands.C1510).length]).toEqual(canEnter ? [0, 1] : [1, 0]);
  },
);

// Only the first message counts as a conquest. The second names the same guild again, and the
// third, which ends the siege, names none.
it('announces that a guild has taken the city, and closes the panel beside the map when the siege is over', () => {
  const closed = vi.fn();
  bus.register(GameEvent.COMMAND_CLOSE_COPY, closed, closed);
  sendSiege(0, 5, 1);
  sendSiege(0, 5, 1);
  // The player stands on a map of the siege when the state falls from 1 to 0, so there is a panel
  // to close.
  GConst.curSceneId = GConst.SCENE_GC_N;
  sendSiege(900, 0, 0);
  expect([changes, closed.mock.calls]).toEqual([[true, false, false], [[{ type: CopyType.GuildWar }]]]);
});

it('shows the invitation until the siege is over, and holds other pop-ups back only for a moment', () => {
  const isInvitationOpen = () => WindowManager.ins().isShow(GConst.WINDOW_MODULE_WARFARESUB_NOTICE);
  const isOpenAfter = (seconds: number) => {
    // A second is ten steps of 100 ms. This moves the engine's clock, by which the invitation
    // holds others back; the server's time, which decides the end of the siege, is set separately
    // below.
    for (let passed = 0; passed < seconds * 10; passed++) Clock.step(100);
    return isInvitationOpen();
  };
  sendSiege(5, 0, 0);
  sendSiege(0, 0, 1);
  // Stands for any other pop-up that waits for its turn. It returns null, as `openInvitation` does
  // when it has nothing to show.
  const next = vi.fn(() => null);
  whenCalm({ owner: next, view: UI_SiegeWarfareNoticeView, show: next });
  // The waits add up: after 28 seconds the other pop-up is still held back, and after 32 it has
  // had its turn, while the invitation stays open throughout.
  const calls = [28, 4].map((seconds) => [isOpenAfter(seconds), next.mock.calls.length]);
  expect(calls).toEqual([
    [true, 0],
    [true, 1],
  ]);
  // The invitation doesn't darken the map, because the player can go on playing.
  expect(Root.modalLayer.parent).toBeNull();
  // The end is exact: one second before `endsAt` the invitation is still open, and at `endsAt` it
  // closes.
  info.serverTime = model.endsAt - 1;
  expect(isOpenAfter(1)).toBe(true);
  info.serverTime++;
  expect(isOpenAfter(1)).toBe(false);
  // A player who has been on the siege's map, and has left it, isn't invited again.
  const changeMap = (scene: number) => {
    // The scene is set before the event, because listeners may read the new map from it.
    GConst.curSceneId = scene;
    bus.notify(GameEvent.CHANGE_MAP);
  };
  sendSiege(5, 0, 0);
  changeMap(GConst.SCENE_GC_W);
  CopyTypeModel.ins().copyType = CopyType.GuildWar;
  sendSiege(0, 0, 1);
  changeMap(12);
  CopyTypeModel.ins().copyType = CopyType.Unknown;
  expect(isOpenAfter(2)).toBe(false);
  // The visit counts only for that siege. Once it has ended, the next one invites the player
  // again, here without a step of the clock.
  sendSiege(900, 0, 0);
  sendSiege(0, 0, 1);
  expect(isInvitationOpen()).toBe(true);
});

it('opens the portals behind destroyed gates, and the middle one for the guild that holds the city', () => {
  const isClosed = (port: number) => model.refusalOfPort(port) !== undefined;
  GConst.curSceneId = GConst.SCENE_GC_W;
  sendSiege(100, 5, 0);
  // Before the siege the gate's portal is closed, but a portal that has nothing to do with the
  // siege, such as 99, is never refused.
  expect([isClosed(12), isClosed(99)]).toEqual([true, false]);
  sendSiege(0, 5, 1);
  // The message holds the number of gates, then an id and the hit points for each. Only the left
  // gate falls here, so portal 13 stays closed.
  receive(Commands.C1932, (bytes) => bytes.writeInt32(1).writeInt32(LEFT).writeInt32(0));
  expect([isClosed(12), isClosed(13), isClosed(MIDDLE)]).toEqual([false, true, true]);
  expect([13, MIDDLE].map((port) => model.refusalOfPort(port))).toEqual([
    '攻破皇宫右门才可进去',
    '占城方才可进去',
  ]);
  sendSiege(0, 7, 1);
  expect(isClosed(MIDDLE)).toBe(false);
});

it('names the palace as the next goal, and ends the automatic fight, when the player has no gate left to break', () => {
  GConst.curSceneId = GConst.SCENE_GC_W;
  // The replaced `stop` only counts its calls; the real one is put back at the end of the test.
  const stop = vi.spyOn(OnHookManager.ins(), 'stop').mockImplementation(() => {});
  const { hasNoMonsters } = copyKinds.get(CopyType.GuildWar);
  const sendGates = (left: number, right: number) =>
    receive(Commands.C1932, (bytes) =>
      bytes.writeInt32(2).writeInt32(LEFT).writeInt32(left).writeInt32(RIGHT).writeInt32(right),
    );
  sendSiege(0, 5, 1);
  sendGates(900, 900);
  const panel = makePart(UI_GuildWar, GuildWarSceneComp);
  panel.show();
  const state = () => [panel.m_goalTxt.text, hasNoMonsters?.(), stop.mock.calls.length];
  const states = [state()];
  sendGates(0, 900);
  states.push(state());
  sendGates(0, 0);
  // The same message again must not stop the automatic fight a second time, so the count below
  // stays at 1.
  sendGates(0, 0);
  states.push(state());
  expect(states).toEqual([
    ['', false, 0],
    ['', false, 0],
    ['下一目标：进入皇宫', true, 1],
  ]);
  // The player's own guild takes the city: the gates that are left are its own.
  sendGates(900, 900);
  expect(model.isOwnGate(LEFT)).toBe(false);
  sendSiege(0, 7, 1);
  // Gate 2001 isn't in the table, so it is nobody's own. Both gates still have 900 hit points, yet
  // there is nothing to fight, as they now belong to the player's guild.
  expect([model.isOwnGate(LEFT), model.isOwnGate(2001), hasNoMonsters?.()]).toEqual([true, false, true]);
  // Inside the palace the goal depends on the holder: a rival must be driven out, while the
  // player's own guild has to hold the place.
  GConst.curSceneId = GConst.SCENE_GC_N;
  const goals = [5, 7].map((holder) => {
    sendSiege(0, holder, 1);
    return panel.m_goalTxt.text;
  });
  expect(goals).toEqual(['下一目标：独占皇宫', '下一目标：守住皇宫']);
  panel.hide();
  stop.mockRestore();
});

it('opens the red bags directly when the reminder leads to them', () => {
  const page = makePart(UI_GuildWarView, GuildWarView);
  sendSiege(3000, 7, 0);
  page.show([2, 2]);
  // Pages count from zero, so index 1 is the second view of the panel.
  expect((page.m_warPanel.node as UI_SiegeWarfareMainView).m_view.selectedIndex).toBe(1);
  page.hide();
});

it('tells the player why he can’t enter the palace or attack a gate', () => {
  GConst.curSceneId = GConst.SCENE_GC_W;
  // An empty list of gates: with no hit points known, a gate counts as standing, and the palace
  // stays closed.
  receive(Commands.C1932, (bytes) => bytes.writeInt32(0));
  const panel = makePart(UI_GuildWar, GuildWarSceneComp);
  panel.show();
  const tryPalace = (secondsToStart: number, guild: number, state: number) => {
    sendSiege(secondsToStart, guild, state);
    // A grayed button still takes clicks, because the click is what tells the player the reason.
    panel.m_palaceBtn.click();
    return [panel.m_palaceBtn.grayed, tip.mock.lastCall?.[0]];
  };
  expect([tryPalace(100, 5, 0), tryPalace(0, 5, 1)]).toEqual([
    [true, '攻城战未开启，无法传送'],
    [true, '攻破皇宫左门才可进去'],
  ]);
  // Without this, the tip of the last refusal would still be found after the click that succeeds.
  tip.mockClear();
  expect(tryPalace(0, 7, 1)).toEqual([false, undefined]);
  sendSiege(100, 5, 0);
  panel.m_leftBtn.click();
  expect([panel.m_leftBtn.grayed, tip.mock.lastCall]).toEqual([true, ['攻城战未开始']]);
  panel.hide();
});

it('lists the rewards for the score: first those that can be claimed, last the claimed ones', () => {
  sendOwnState(60, 0, 0);
  // 60 points are enough for reward 13, which needs 50, so both red dots are on.
  expect([model.guildWarDetailRed, model.guildWarWinRed]).toEqual([true, true]);
  SiegeService.ins().setGuildWarOpen();
  expect([model.guildWarWinRed, sent.to(Commands.C1931).length]).toEqual([false, 1]);
  // Marks reward 13 as claimed. Reward 14 needs 200 points and the player has 60, so nothing is
  // left to claim.
  receive(Commands.C1930, (bytes) => bytes.writeUint32(1 << 12));
  expect(model.guildWarDetailRed).toBe(false);
  // With 250 points reward 14 is ready, 15 is too early and 13 is taken, which gives the order 14,
  // 15, 13.
  sendScore(250);
  const page = makePart(UI_GuildWarGetRewardView, GuildWarGetRewardView);
  page.show();
  const cells = [0, 1, 2].map((i) => page.m_list.getItem(i) as UI_GuildWarGetRewardItemView);
  expect(cells.map(({ m_targetTxt, m_c1 }) => [m_targetTxt.text, m_c1.selectedIndex])).toEqual([
    ['250/200', 1],
    ['250/900', 1],
    ['250/50', 0],
  ]);
  cells[1].m_getBtn.click();
  expect([tip.mock.lastCall?.[0], sent.to(Commands.C1930)]).toEqual(['积分未达标，请继续努力', []]);
  cells[0].m_getBtn.click();
  expect(sent.to(Commands.C1930)).toEqual([[14, 0, 0, 0]]);
  page.hide();
});

it('counts down the last ten seconds before the siege, also when only one of them is left', () => {
  // On a busy machine, a real second could pass meanwhile.
  vi.useFakeTimers({ toFake: ['Date'] });
  // Registered at once, so the real time comes back even if an expectation fails.
  onTestFinished(() => void vi.useRealTimers());
  const heard: number[] = [];
  bus.register(SiegeEvent.SEIGE_START_COUNT_DOWN, heard, (left) => heard.push(left));
  sendSiege(12, 0, 0);
  // Each turn is one second for the server but only 250 ms for the engine. The 14 turns run two
  // seconds past the start, to show that nothing follows the 0.
  for (let i = 0; i < 14; i++) {
    info.serverTime++;
    for (let step = 0; step < 5; step++) Clock.step(50);
  }
  expect(heard.slice(-11)).toEqual([10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0]);
  sendSiege(1, 0, 0);
  // The siege starts before its last second has passed. The 0 must still be announced, or a
  // countdown on the screen would stay at 1.
  sendSiege(1, 0, 1);
  expect(heard.slice(-2)).toEqual([1, 0]);
});

it('counts down to the day of the next siege, and says on that day that the siege is today', () => {
  const page = makePart(UI_GuildWarView, GuildWarView);
  // The countdown runs to the beginning of the siege's day, which comes before the siege itself.
  // So three days ahead only two whole days are left, shown as 02.
  sendSiege(86_400 * 3, 0, 0);
  page.show();
  const notice = page.m_noticePanel.node as UI_GuildWarNoticeView;
  const readCountdown = () => [notice.m_c1.selectedPage, notice.m_t_day.text];
  const countdowns = [readCountdown()];
  info.serverTime += 86_400 * 3 - 3600;
  // 22 steps of 50 ms make 1.1 seconds, enough for a display that is renewed once a second.
  for (let passed = 0; passed < 1100; passed += 50) Clock.step(50);
  countdowns.push(readCountdown());
  sendSiege(86_400 * 7, 5, 0);
  countdowns.push(readCountdown());
  expect(countdowns).toEqual([
    ['counts', '02'],
    ['today', '00'],
    ['counts', '06'],
  ]);
  page.hide();
});
