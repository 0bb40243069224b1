/*
 * Plays the server for the sky tower: feeds answers as bytes into the registered service and
 * checks the requests, notices, results and windows that follow. The feature is registered once
 * while the module loads, so the tests share one service, one model and one window manager.
 * `beforeEach` puts the player in the town with an empty record, but a test that changes settings
 * or leaves a request open must tidy up itself. Timers advance as `pass` steps the clock.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { CopyType } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { settings } from '../../../net/settings';
import { Party, TowerCommand, TowerRefusal, TowerState } from '../../../net/towerCommands';
import { MapManager } from '../../../play/MapManager';
import { sceneEntered } from '../../../play/sceneWindows';
import { tower } from '../../../play/tower';
import { copyResults } from '../../../ui/copies/copyResults';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { copyOf } from '../copies/copyScenes';
import { contribute } from './contribute';
import { lowestShown } from './floorStrip';
import { leaveTeamTower } from './leaveTeamTower';
import type { SelectBuffView } from './SelectBuffView';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';
import type { TowerView } from './TowerView';

/** Number of the first command of the tower. The others follow it. */
const FIRST = 7000;
const ENTER = FIRST + TowerCommand.enter;
const RANKS = FIRST + TowerCommand.ranks;
const CHOOSE = FIRST + TowerCommand.choose;
const RECORD = FIRST + TowerCommand.record;
const STATE = FIRST + TowerCommand.state;
const BUFFS = FIRST + TowerCommand.buffs;
const CLAIM = FIRST + TowerCommand.claim;

/** A table with a row for each floor. */
const rows = <Row>(count: number, row: (floor: number) => Row) =>
  Object.fromEntries(Array.from({ length: count }, (_, i) => [i + 1, row(i + 1)]));

// The figures are chosen for easy sums: each single floor gives an amount of 1, and team floor n
// gives n. Just every fifth team floor has a `stageReward`. Buffs 1 and 2 share a `sameType`, so
// they can be added up.
serveTables({
  SingleTower: rows(30, () => ({ wayPoint: [3, 4], reward: [[1, 1]] })),
  TeamTower: rows(12, (floor) => ({
    floor,
    reward: [[1, floor]],
    stageReward: floor % 5 ? undefined : [[2, 1]],
  })),
  SelectBuff: {
    1: { buffId: 1, buffName: '攻击提高5%', sameType: 9 },
    2: { buffId: 2, buffName: '攻击提高10%', sameType: 9 },
    3: { buffId: 3, buffName: '生命提高20%', sameType: 4 },
  },
});
bindCells('Tower', 'Main');
vi.spyOn(ViewOpenManager.ins(), 'isOpenByWinId').mockReturnValue(true);
// This must come before the services start: the constructor of `TowerService` registers its
// handlers only if this number isn't zero.
settings.towerCommands = FIRST;
contribute();
registries.services.run();

const sent = recordRequests();
const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
/**
 * Replaces the display of a result, so that the tests see just the result and the map that were
 * passed on.
 */
const ended = vi.spyOn(MapManager.ins(), 'checkMapIden').mockImplementation(() => {});
const windows = WindowManager.ins();
const model = TowerModel.ins();
const answer = (command: number, write: (bytes: GameByteArray) => void) => receive(command as never, write);
const sendRecord = (record: object) =>
  answer(RECORD, (bytes) => bytes.writeUTFString(JSON.stringify(record)));
const sendState = (code: number) => answer(STATE, (bytes) => bytes.writeByte(code));
/**
 * Writes the number of ids first, because the service reads that number to know how many ids
 * follow.
 */
const sendIds = (command: number, ids: number[]) =>
  answer(command, (bytes) => {
    bytes.writeInt32(ids.length);
    for (const id of ids) bytes.writeInt32(id);
  });
const open = (data: object | null = null) => {
  windows.openWindowEx(GConst.WINDOW_MODULE_TOWER, data);
  return (windows.getView(GConst.WINDOW_MODULE_TOWER) as TowerView).view;
};
/**
 * Twenty steps of 50 ms make a second. Small steps let timers that start one another run in their
 * order.
 */
const pass = (seconds: number) => {
  for (let i = 0; i < seconds * 20; i++) Clock.step(50);
};

// The empty record replaces the progress of the test before. The lists of calls are cleared last,
// so that nothing the reset causes is counted.
beforeEach(() => {
  GConst.curSceneId = GConst.SCENE_MAIN_CITY;
  sendRecord({});
  sent.clear();
  for (const spy of [tip, ended]) spy.mockClear();
});
afterEach(() => windows.closeAll());

it('sends no requests to a server without a tower, and leaves by the ordinary way home', () => {
  settings.towerCommands = 0;
  const page = open().m_single;
  // Opening the window asks for three things, but the check for the tower comes once before them,
  // so there is one notice.
  expect(tip.mock.calls).toEqual([['通天塔尚未开放']]);
  page.m_chargebtn.click();
  expect(tip).toHaveBeenCalledTimes(2);
  // The numbers of the tower's commands start from the setting, which is zero now, so a stray
  // request would have a low number.
  for (let command = 0; command < 3000; command++) expect(sent.to(command)).toHaveLength(0);
  GConst.curSceneId = GConst.SCENE_TEAM_TOWER;
  leaveTeamTower();
  expect(sent.to(Commands.C1510)).toHaveLength(1);
  // The later tests need the commands again.
  settings.towerCommands = FIRST;
});

// Near the bottom the list starts at 1. In the middle it starts three floors below the player: 17
// - 3 = 14, which leaves floor 18 in view above him. At the top it ends with the highest floor: 30
// - 5 + 1 = 26.
it.each([
  [1, 30, 1],
  [4, 30, 1],
  [17, 30, 14],
  [30, 30, 26],
  [2, 3, 1],
  [3, 3, 1],
])('shows, around floor %i of %i, the floors from %i on', (current, top, lowest) => {
  expect(lowestShown(current, top)).toBe(lowest);
});

it('is told apart from the secret realm, which has the same map, by the end of the attempt', () => {
  // Sets the map before running the hook, as the handlers may read `curSceneId`. The name is
  // returned because entering the map replaces it only during a climb.
  const enterMap = (scene: number) => {
    GConst.curSceneId = scene;
    sceneEntered.run(scene);
    return [copyOf(scene), GConst.curSceneName];
  };
  GConst.curSceneName = '秘境';
  expect(enterMap(GConst.SCENE_TOWER)).toEqual([CopyType.Tower, '秘境']);
  sendRecord({ end_time: GConst.MY_LOGIN_INFO.serverTime + 60 });
  expect(enterMap(GConst.SCENE_TOWER)).toEqual([CopyType.SkyTower, '通天塔']);
  // The result, which is shown in the town, adds up the rewards since the player entered the tower.
  sendRecord({ single_now_floor: 3, end_time: 1 });
  GConst.lastSceneId = GConst.SCENE_TOWER;
  enterMap(GConst.SCENE_TOWER);
  // The climb began with the empty record, and the player is on floor 3 now. The two floors
  // between give an amount of 1 each, which makes 2.
  expect(copyResults[3].won({}).rewards).toEqual([[1, 2]]);
  // Entering a map outside the towers sets the end of the attempt to zero, so the shared map
  // counts as the secret realm once more.
  enterMap(GConst.SCENE_MAIN_CITY);
  expect(copyOf(GConst.SCENE_TOWER)).toBe(CopyType.Tower);
});

it('enters the next floor when the player reaches the way up, but not in the secret realm', () => {
  openMap(10, 4);
  const clearFloor = () => {
    GConst.curSceneId = GConst.SCENE_TOWER;
    sendRecord({ end_time: GConst.MY_LOGIN_INFO.serverTime + 60 });
    sendState(TowerState.cleared);
    pass(0.5);
  };
  /** Moves the player to the way up, and returns the number of requests to enter a floor. */
  const reachWayUp = () => {
    Object.assign(BaseSceneManager.myPlayer.logicPos, { x: 3, y: 4 });
    pass(1);
    return sent.to(ENTER).length;
  };
  clearFloor();
  // The attempt ends while the light is still there. The next look gives up, so reaching the cell
  // sends nothing.
  sendRecord({ end_time: 0 });
  expect(reachWayUp()).toBe(0);
  clearFloor();
  expect(reachWayUp()).toBe(1);
  // Entering allows one request at a time. Without this answer it would stay open and block the
  // requests of a later test.
  answer(ENTER, (bytes) => bytes.writeByte(0));
});

it('fills the ranking up to fifty places', () => {
  RoleModel.ins().info.id = 5;
  // The id equals that of the player, which is how his own rank is found in the list. The other 49
  // places are filled with placeholders.
  const list = [{ id: 5, job: 2, num: 9, num2: 75, playername: '我', rank: 1 }];
  answer(RANKS, (bytes) => bytes.writeUTFString(JSON.stringify({ list })));
  const { rankObj, myRank, myNum } = model;
  expect([rankObj.length, rankObj[49], myRank, myNum]).toMatchObject([
    50,
    { rank: 50, playername: '虚位以待' },
    1,
    9,
  ]);
  // The text parses to null instead of an object with a list. The ranking must accept that: the
  // first place becomes empty and the player's rank 0.
  answer(RANKS, (bytes) => bytes.writeUTFString('null'));
  expect([model.rankObj[0].job, model.myRank]).toEqual([-1, 0]);
});

it('adds up buffs with the same effect, and chooses the leftmost when the player’s time is over', () => {
  // Buffs 1 and 2 give 5 + 10 = 15 for type 9, and buff 3 gives 20 for type 4. Id 77 has no row in
  // the table and is left out.
  sendIds(BUFFS, [1, 3, 77, 2]);
  expect(model.singleBuffArr).toMatchObject([
    { sameType: 4, num: 20 },
    { sameType: 9, num: 15, strArr: ['攻击提高', '%'] },
  ]);
  // The offer arrives in the town, so no window opens. The model keeps the ids until the player is
  // in the tower.
  sendIds(CHOOSE, [1, 3, 2]);
  expect(windows.isShow(GConst.WINDOW_MODULE_SELECT_BUFF)).toBe(false);
  GConst.curSceneId = GConst.SCENE_TOWER;
  // Without an end of the attempt, this map is the secret realm.
  sceneEntered.run(GConst.SCENE_TOWER);
  expect(windows.isShow(GConst.WINDOW_MODULE_SELECT_BUFF)).toBe(false);
  sendRecord({ end_time: GConst.MY_LOGIN_INFO.serverTime + 600 });
  sceneEntered.run(GConst.SCENE_TOWER);
  const { view } = windows.getView(GConst.WINDOW_MODULE_SELECT_BUFF) as SelectBuffView;
  view.m_sureBtn.click();
  expect(tip).toHaveBeenCalledWith('请选择一个buff');
  // The choice is still open after 20.5 seconds and made for the player within the next one. The
  // request carries buff 3 as four bytes, lowest first, so the leftmost buff isn't the first one
  // offered.
  pass(20.5);
  expect(sent.to(CHOOSE)).toHaveLength(0);
  pass(1);
  expect([sent.to(CHOOSE), windows.isShow(GConst.WINDOW_MODULE_SELECT_BUFF)]).toEqual([
    [[3, 0, 0, 0]],
    false,
  ]);
});

it('claims the additional reward of a team floor when the floor is cleared', () => {
  const page = open({ tab: 2 }).m_team;
  page.m_btnTeamBox.click();
  expect([tip.mock.lastCall, page.m_canGain.selectedIndex]).toEqual([['当前层数不足'], 1]);
  // On floor 11 ten floors are cleared. The reward of floor 5 is claimed already, so the click
  // asks for that of floor 10.
  sendRecord({ group_now_floor: 11, group_reward_data: '[5]' });
  page.m_btnTeamBox.click();
  expect([sent.to(CLAIM), model.hasRed()]).toEqual([[[10, 0, 0, 0]], true]);
  sendRecord({ group_now_floor: 11, group_reward_data: '[5,10]', infinite_group_time: 1 });
  expect([page.m_canGain.selectedIndex, page.m_chargelevel1.text, model.hasRed()]).toEqual([2, '0/1', false]);
  // The rewards of the ten cleared floors add up: 1 + 2 + … + 10 = 55.
  expect(model.getAllAwardByTeamTower()).toEqual([[1, 55]]);
  sent.clear();
  page.m_btnEntry.click();
  expect(sent.to(ENTER)).toHaveLength(0);
});

// The player is in the town here, so the expected map can come only from the code. Code 9 stands
// for no end, and no result may be shown.
it.each([
  [0, [1, GConst.SCENE_TOWER]],
  [2, [3, GConst.SCENE_TOWER]],
  [3, [1, GConst.SCENE_TOWER]],
  [4, [1, GConst.SCENE_TEAM_TOWER]],
  [5, [3, GConst.SCENE_TEAM_TOWER]],
  [9, undefined],
])('knows the result and the tower of the end with code %i, even in the town', (code, expected) => {
  sendState(code);
  expect(ended.mock.lastCall).toEqual(expected);
});

it('takes the team along when its leader may enter, and tells him why he may not', () => {
  const answerEntry = (result: number) => answer(ENTER, (bytes) => bytes.writeByte(result));
  const service = TowerService.ins();
  service.enter(Party.alone);
  // The second click comes before the answer.
  service.enter(Party.team);
  answerEntry(0);
  expect([sent.to(ENTER).length, sent.to(Commands.C1851).length]).toEqual([1, 0]);
  service.enter(Party.team);
  answerEntry(TowerRefusal.used);
  expect([tip.mock.calls.length, sent.to(Commands.C1851).length]).toEqual([1, 0]);
  service.enter(Party.team);
  answerEntry(0);
  expect(sent.to(Commands.C1851)).toHaveLength(1);
});

it('ends the attempt ten seconds after the last member of a team has died, unless one revives', () => {
  const { allFallen, risen } = TowerState;
  sendState(allFallen);
  pass(5);
  sendState(risen);
  pass(10);
  expect(ended).not.toHaveBeenCalled();
  sendState(allFallen);
  // The countdown shows 10 at once and 1 after nine seconds; the tick at ten seconds ends the
  // attempt. The extra half second makes sure that this tick has run.
  pass(10.5);
  expect(ended.mock.calls).toEqual([[4, GConst.SCENE_MAIN_CITY]]);
  sendState(allFallen);
  // This must follow the message, because starting the countdown sets `isClose` to false. The next
  // tick then stops the countdown without a second result.
  tower.isClose = true;
  pass(12);
  expect(ended).toHaveBeenCalledTimes(1);
});
