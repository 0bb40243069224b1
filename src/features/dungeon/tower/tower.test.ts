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
import { Party, TowerRefusal, TowerState } from '../../../net/towerCommands';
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
import type { SingleTowerPanel } from './SingleTowerPanel';
import type { TeamTowerPanel } from './TeamTowerPanel';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';
import type { TowerView } from './TowerView';

const FIRST = 7000;
const [ENTER, RANKS, , CHOOSE, RECORD, STATE, BUFFS, CLAIM] = Array.from({ length: 8 }, (_, i) => FIRST + i);
const rows = <Row>(count: number, row: (floor: number) => Row) =>
  Object.fromEntries(Array.from({ length: count }, (_, i) => [i + 1, row(i + 1)]));

serveTables({
  SingleTower: rows(30, () => ({ wayPoint: [3, 4], reward: [[1, 1]] })),
  TeamTower: rows(12, (floor) => ({ floor, reward: [[1, floor]], stageReward: floor % 5 ? [] : [[2, 1]] })),
  SelectBuff: {
    1: { buffId: 1, buffName: '攻击提高5%', sameType: 9 },
    2: { buffId: 2, buffName: '攻击提高10%', sameType: 9 },
    3: { buffId: 3, buffName: '生命提高20%', sameType: 4 },
  },
});
bindCells('Tower', 'Main');
vi.spyOn(ViewOpenManager.ins(), 'isOpenByWinId').mockReturnValue(true);
settings.towerCommands = FIRST;
contribute();
registries.services.run();

const sent = recordRequests();
const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
const ended = vi.spyOn(MapManager.ins(), 'checkMapIden').mockImplementation(() => {});
const windows = WindowManager.ins();
const model = TowerModel.ins();
const hear = (command: number, write: (bytes: GameByteArray) => void) => receive(command as never, write);
const tellRecord = (record: object) => hear(RECORD, (bytes) => bytes.writeUTFString(JSON.stringify(record)));
const tellIds = (command: number, ids: number[]) =>
  hear(command, (bytes) => {
    bytes.writeInt32(ids.length);
    for (const id of ids) bytes.writeInt32(id);
  });
const open = (data: object | null = null) => {
  windows.openWindowEx(GConst.WINDOW_MODULE_TOWER, data);
  return (windows.getView(GConst.WINDOW_MODULE_TOWER) as TowerView).view;
};
const pass = (seconds: number) => {
  for (let i = 0; i < seconds * 20; i++) Clock.step(50);
};

beforeEach(() => {
  GConst.curSceneId = GConst.SCENE_MAIN_CITY;
  tellRecord({});
  sent.clear();
  for (const spy of [tip, ended]) spy.mockClear();
});
afterEach(() => windows.closeAll());

it('says nothing to a server that has no commands for it', () => {
  settings.towerCommands = 0;
  const page = open().m_single as SingleTowerPanel;
  expect(tip.mock.calls).toEqual([['通天塔尚未开放']]);
  page.m_chargebtn.click();
  expect(tip).toHaveBeenCalledTimes(2);
  for (let command = 0; command < 3000; command++) expect(sent.to(command)).toHaveLength(0);
  GConst.curSceneId = GConst.SCENE_TEAM_TOWER;
  leaveTeamTower();
  expect(sent.to(Commands.C1510)).toHaveLength(1);
  settings.towerCommands = FIRST;
});

it.each([
  [1, 30, 1],
  [4, 30, 1],
  [17, 30, 14],
  [30, 30, 26],
  [2, 3, 1],
  [3, 3, 1],
])('shows floors around the %ith of %i from the %ith on', (current, top, lowest) => {
  expect(lowestShown(current, top)).toBe(lowest);
});

it('knows its scene from the secret realm’s by its time, and forgets that at home', () => {
  const come = (scene: number) => {
    GConst.curSceneId = scene;
    sceneEntered.run(scene);
    return [copyOf(scene), GConst.curSceneName];
  };
  GConst.curSceneName = '秘境';
  expect(come(GConst.SCENE_TOWER)).toEqual([CopyType.Tower, '秘境']);
  tellRecord({ end_time: GConst.MY_LOGIN_INFO.serverTime + 60 });
  expect(come(GConst.SCENE_TOWER)).toEqual([CopyType.SkyTower, '通天塔']);
  // What the floors have given since is told at home.
  tellRecord({ single_now_floor: 3, end_time: 1 });
  GConst.lastSceneId = GConst.SCENE_TOWER;
  come(GConst.SCENE_TOWER);
  expect(copyResults[3].won({}).rewards).toEqual([[1, 2]]);
  come(GConst.SCENE_MAIN_CITY);
  expect(copyOf(GConst.SCENE_TOWER)).toBe(CopyType.Tower);
});

it('leads from a cleared floor to the next, but nobody out of the secret realm', () => {
  openMap(10, 4);
  const clear = () => {
    GConst.curSceneId = GConst.SCENE_TOWER;
    tellRecord({ end_time: GConst.MY_LOGIN_INFO.serverTime + 60 });
    hear(STATE, (bytes) => bytes.writeByte(TowerState.cleared));
    pass(0.5);
  };
  const arrive = () => {
    Object.assign(BaseSceneManager.myPlayer.logicPos, { x: 3, y: 4 });
    pass(1);
    return sent.to(ENTER).length;
  };
  clear();
  tellRecord({ end_time: 0 });
  expect(arrive()).toBe(0);
  clear();
  expect(arrive()).toBe(1);
  hear(ENTER, (bytes) => bytes.writeByte(0));
});

it('ranks fifty places, whoever is there', () => {
  RoleModel.ins().info.id = 5;
  const list = [{ id: 5, job: 2, num: 9, num2: 75, playername: '我', rank: 1 }];
  hear(RANKS, (bytes) => bytes.writeUTFString(JSON.stringify({ list })));
  const { rankObj, myRank, myNum } = model;
  expect([rankObj.length, rankObj[49], myRank, myNum]).toMatchObject([
    50,
    { rank: 50, playername: '虚位以待' },
    1,
    9,
  ]);
  hear(RANKS, (bytes) => bytes.writeUTFString('null'));
  expect([model.rankObj[0].job, model.myRank]).toEqual([-1, 0]);
});

it('adds up buffs of a family, and takes the leftmost for whoever doesn’t choose', () => {
  tellIds(BUFFS, [1, 3, 77, 2]);
  expect(model.singleBuffArr).toMatchObject([
    { sameType: 4, num: 20 },
    { sameType: 9, num: 15, strArr: ['攻击提高', '%'] },
  ]);
  tellIds(CHOOSE, [1, 3, 2]);
  expect(windows.isShow(GConst.WINDOW_MODULE_SELECT_BUFF)).toBe(false);
  GConst.curSceneId = GConst.SCENE_TOWER;
  // The secret realm has the same scene.
  sceneEntered.run(GConst.SCENE_TOWER);
  expect(windows.isShow(GConst.WINDOW_MODULE_SELECT_BUFF)).toBe(false);
  tellRecord({ end_time: GConst.MY_LOGIN_INFO.serverTime + 600 });
  sceneEntered.run(GConst.SCENE_TOWER);
  const { view } = windows.getView(GConst.WINDOW_MODULE_SELECT_BUFF) as SelectBuffView;
  view.m_sureBtn.click();
  expect(tip).toHaveBeenCalledWith('请选择一个buff');
  pass(20.5);
  expect(sent.to(CHOOSE)).toHaveLength(0);
  pass(1);
  expect([sent.to(CHOOSE), windows.isShow(GConst.WINDOW_MODULE_SELECT_BUFF)]).toEqual([
    [[3, 0, 0, 0]],
    false,
  ]);
});

it('gives the reward of a team floor once it is passed', () => {
  const page = open({ tab: 2 }).m_team as TeamTowerPanel;
  page.m_btnTeamBox.click();
  expect([tip.mock.lastCall, page.m_canGain.selectedIndex]).toEqual([['当前层数不足'], 1]);
  tellRecord({ group_now_floor: 11, group_reward_data: '[5]' });
  page.m_btnTeamBox.click();
  expect([sent.to(CLAIM), model.hasRed()]).toEqual([[[10, 0, 0, 0]], true]);
  tellRecord({ group_now_floor: 11, group_reward_data: '[5,10]', infinite_group_time: 1 });
  expect([page.m_canGain.selectedIndex, page.m_chargelevel1.text, model.hasRed()]).toEqual([2, '0/1', false]);
  expect(model.getAllAwardByTeamTower()).toEqual([[1, 55]]);
  sent.clear();
  page.m_btnEntry.click();
  expect(sent.to(ENTER)).toHaveLength(0);
});

it.each([
  [0, [1, GConst.SCENE_TOWER]],
  [2, [3, GConst.SCENE_TOWER]],
  [3, [1, GConst.SCENE_TOWER]],
  [4, [1, GConst.SCENE_TEAM_TOWER]],
  [5, [3, GConst.SCENE_TEAM_TOWER]],
  [9, undefined],
])('tells at home, too, what the end with code %i was about', (code, expected) => {
  hear(STATE, (bytes) => bytes.writeByte(code));
  expect(ended.mock.lastCall).toEqual(expected);
});

it('takes the team along once its captain is let in, and says why he isn’t', () => {
  const answer = (result: number) => hear(ENTER, (bytes) => bytes.writeByte(result));
  const ask = TowerService.ins();
  ask.enter(Party.alone);
  // The second click comes before the answer.
  ask.enter(Party.team);
  answer(0);
  expect([sent.to(ENTER).length, sent.to(Commands.C1851).length]).toEqual([1, 0]);
  ask.enter(Party.team);
  answer(TowerRefusal.used);
  expect([tip.mock.calls.length, sent.to(Commands.C1851).length]).toEqual([1, 0]);
  ask.enter(Party.team);
  answer(0);
  expect(sent.to(Commands.C1851)).toHaveLength(1);
});

it('gives up ten seconds after the last of a team has fallen, unless somebody rises', () => {
  const tell = (code: number) => hear(STATE, (bytes) => bytes.writeByte(code));
  tell(7);
  pass(5);
  tell(8);
  pass(10);
  expect(ended).not.toHaveBeenCalled();
  tell(7);
  pass(10.5);
  expect(ended.mock.calls).toEqual([[4, GConst.SCENE_MAIN_CITY]]);
  tell(7);
  tower.isClose = true;
  pass(12);
  expect(ended).toHaveBeenCalledTimes(1);
});
