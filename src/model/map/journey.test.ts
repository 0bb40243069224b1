/*
 * Drives `journey` through departures, arrivals and refusals, and checks what is sent to the
 * server and what the player is asked. The tests share one module-wide journey, so the setup
 * before each of them starts a fresh trip from HOME to CAVE. A test then moves the player by
 * writing the scene id and calling `arrive`, or triggers a departure and looks at the recorded
 * requests. Questions and messages are mocked, and a test plays the player's consent by running
 * the callback handed to the question.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { receive, recordRequests, serveTables } from '../../../tests/items';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { DailyService } from '../../features/activity/days/DailyService';
import { TreasuryService } from '../../features/activity/treasury/TreasuryService';
import { PersonalBossService } from '../../features/dungeon/bosses/personal/PersonalBossService';
import { WorldBossService } from '../../features/dungeon/bosses/world/WorldBossService';
import { KillDemonService } from '../../features/dungeon/demons/KillDemonService';
import { ExpCopyService } from '../../features/dungeon/experience/ExpCopyService';
import { BossHomeService } from '../../features/dungeon/home/BossHomeService';
import { MultiTreasureService } from '../../features/dungeon/illusion/MultiTreasureService';
import { HeroCopyService } from '../../features/dungeon/realm/HeroCopyService';
import { TowerService } from '../../features/dungeon/tower/TowerService';
import { GuildBossService } from '../../features/social/guild/boss/GuildBossService';
import { TaskService } from '../../features/task/TaskService';
import { Commands } from '../../net/Commands';
import { Question } from '../../net/Question';
import { settings } from '../../net/settings';
import { TowerCommand, towerCommand } from '../../net/towerCommands';
import { SceneService } from '../../world/SceneService';
import { goHome, reqPlayerPanelTrans } from '../../world/travel';
import { TeamService } from '../team/TeamService';
import { EscortModel } from './EscortModel';
import { IllusionStay } from './IllusionStay';
import { journey } from './journey';

const HOME = 12;
const FOREST = 101;
const CAVE = 102;
const REALM = 890;
const onArrival = vi.fn();
/**
 * The scene id must change before `arrive` runs, because `arrive` compares it with the goal of the
 * journey.
 */
const arriveOn = (scene: number) => {
  GConst.curSceneId = scene;
  return journey.arrive();
};

// Transfers are asked for by `transId`, so the tests pass 7 and 8, not the row keys 1 and 2.
serveTables({
  WorldMapInfo: { [HOME]: { entry: HOME, repopX: 1, repopY: 2 } },
  WorldMapJump: { 1: { entry: 1, jScreenId: FOREST, jRepopX: 1, jRepopY: 2 } },
  PlayerPanelTrans: {
    1: { transId: 7, mapId: FOREST, randomPos: [[3, 4]] },
    2: { transId: 8, mapId: FOREST, randomPos: [[3, 4]], npcId: '' },
  },
  HitVcoin: { 1: { mapId: REALM } },
});
settings.towerCommands ||= 3000;
SceneService.ins();
const sent = recordRequests();
/**
 * Nothing is shown; the call is recorded so that a test can take the third argument and call its
 * `run`, as if the player agreed.
 */
const choose = vi.spyOn(notices, 'choose').mockReturnValue();
const tip = vi.spyOn(notices, 'tip').mockReturnValue();

// Clearing the mocks drops their recorded calls but keeps the silent return values. Stay, escort
// flag and scene are reset before `travelTo`, which would otherwise ask or refuse and start no
// journey.
beforeEach(() => {
  vi.clearAllMocks();
  sent.clear();
  Question.forgetAll();
  GConst.MY_LOGIN_INFO.serverTime = 1000;
  IllusionStay.ins().endTime = EscortModel.ins().stateFlag = 0;
  GConst.curSceneId = HOME;
  journey.travelTo({ map: CAVE, travel: () => {}, onArrival });
});

it('keeps the goal while the player crosses other maps, and ends on the goal once', () => {
  expect([arriveOn(FOREST), onArrival.mock.calls.length, journey.goal]).toEqual([false, 0, CAVE]);
  // The first arrival clears the journey before it runs the callback, so the second finds no goal
  // and returns false.
  expect([arriveOn(CAVE), arriveOn(CAVE), onArrival.mock.calls.length, journey.goal]).toEqual([
    true,
    false,
    1,
    0,
  ]);
});

it('can start another journey on arrival, and has no purpose if there was nothing to do', () => {
  // The new goal survives because `arrive` drops the old journey before it calls `onArrival`, not
  // after.
  onArrival.mockImplementationOnce(() => journey.travelTo({ map: FOREST, travel: () => {}, onArrival }));
  arriveOn(CAVE);
  expect([journey.goal, journey.hasPurpose]).toEqual([FOREST, true]);
  // Only `false` means that there was nothing to do; the undefined that the mock returns otherwise
  // counts as a purpose.
  onArrival.mockReturnValueOnce(false);
  arriveOn(FOREST);
  expect(journey.hasPurpose).toBe(false);
});

it('ends when the server refuses the travel, or when the travel fails at once', () => {
  receive(Commands.C1505, (bytes) => bytes.writeByte(4));
  expect([arriveOn(CAVE), onArrival.mock.calls.length]).toEqual([false, 0]);
  // `travelTo` sets the goal first and takes it back when `travel` returns exactly `false`.
  journey.travelTo({ map: FOREST, travel: () => false, onArrival });
  expect(journey.goal).toBe(0);
});

const enterTower = () => towerCommand(TowerCommand.enter);
/** All ways to another map, each with the command that it sends. */
const departures: [name: string, command: () => number, depart: () => void][] = [
  ['to a map', () => Commands.C1505, goHome],
  ['by a transfer of the tables', () => Commands.C1510, () => reqPlayerPanelTrans(7)],
  ['to a task', () => Commands.C1991, () => TaskService.ins().travelToTarget(FOREST, 1, 1, 1)],
  ['to the captain', () => Commands.C1853, () => TeamService.ins().followCaptain()],
  ['to the peerless tower', () => Commands.C2511, () => DailyService.ins().joinTower()],
  ['to the treasury', () => Commands.C2750, () => TreasuryService.ins().enter()],
  ['to a personal boss', () => Commands.C2690, () => PersonalBossService.ins().enter(1)],
  ['to a world boss', () => Commands.C2700, () => WorldBossService.ins().enter(1)],
  ['to help against a world boss', () => Commands.C2704, () => WorldBossService.ins().goToHelp(1, 1)],
  ['against demons', () => Commands.C2381, () => KillDemonService.ins().enter()],
  ['to gain experience', () => Commands.C2222, () => ExpCopyService.ins().enterCopy(1)],
  ['to the home of bosses', () => Commands.C2133, () => BossHomeService.ins().enter()],
  ['to another illusion', () => Commands.C2720, () => MultiTreasureService.ins().enter(1)],
  ['to the secret realm', () => Commands.C2280, () => HeroCopyService.ins().goIntoMap()],
  ['to the sky tower', enterTower, () => TowerService.ins().enter(1)],
  ['to the guild’s boss', () => Commands.C2330, () => GuildBossService.ins().enter()],
];

it.each(departures)(
  'never leaves %s while the player escorts a cart, and asks first in the illusion realm',
  (_name, command, depart) => {
    // 890 is neither HOME nor FOREST, so trips to those maps count as leaving. The end time is
    // still 0 here, so the player is refused because of the cart instead of being asked.
    GConst.curSceneId = REALM;
    EscortModel.ins().stateFlag = 1;
    depart();
    expect([sent.to(command()).length, tip.mock.lastCall]).toEqual([0, ['当前正在运镖，无法切换地图']]);
    EscortModel.ins().stateFlag = 0;
    // The stay ends at 2000, after the server time of 1000, so it is still running.
    IllusionStay.ins().endTime = 2000;
    depart();
    expect([sent.to(command()).length, choose.mock.calls.length]).toEqual([0, 1]);
    // `travel` now runs with `isLeaving` set, so a nested `leave` goes straight ahead: one request
    // is sent and the question count stays at 1.
    choose.mock.lastCall?.[2].run();
    expect([sent.to(command()).length, choose.mock.calls.length]).toEqual([1, 1]);
    // The journey to the cave is cancelled.
    expect([arriveOn(CAVE), onArrival.mock.calls.length]).toEqual([false, 0]);
  },
);

it('has no goal after a transfer that leads to no NPC', () => {
  // The setup left 102 as the goal, so 0 after the first transfer shows that it replaced that
  // journey.
  for (const transfer of [7, 8]) {
    reqPlayerPanelTrans(transfer);
    expect(journey.goal).toBe(0);
  }
  expect(sent.to(Commands.C1510)).toHaveLength(2);
});

it('continues through a portal with a cart, but asks before it leaves the illusion realm', () => {
  // `continueBy` asks only about the illusion realm and doesn't check for a cart, so the portal
  // works and the goal stays CAVE.
  EscortModel.ins().stateFlag = 1;
  SceneService.ins().clickPort(1);
  expect([sent.to(Commands.C1505).length, journey.goal]).toEqual([1, CAVE]);
  GConst.curSceneId = REALM;
  IllusionStay.ins().endTime = 2000;
  SceneService.ins().clickPort(1);
  expect([sent.to(Commands.C1505).length, choose.mock.calls.length]).toEqual([1, 1]);
  // There is no journey while the player is being asked. It continues when he agrees.
  expect(journey.goal).toBe(0);
  // Agreeing restores the journey that was set aside and then travels, so the goal is 102 again
  // and a second request goes out.
  choose.mock.lastCall?.[2].run();
  expect([sent.to(Commands.C1505).length, journey.goal]).toEqual([2, CAVE]);
});
