/*
 * Runs the side lists of bosses against a simulated scene, clock and server, and checks their
 * rows, requests and effects on shared models. Each test creates a panel from its layout, feeds it
 * monsters, packets or events, and reads the rows back. The models and spies are shared, and
 * `beforeEach` resets just the map, the scene, the world boss flag and the recorded requests, so
 * some tests undo their other changes at the end.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../../tests/items';
import { addLayouts } from '../../../../../tests/markup';
import { addMonster, openMap } from '../../../../../tests/scene';
import { EnumPlayerAction } from '../../../../core/enums';
import { BossRewardEvent } from '../../../../core/events/BossRewardEvent';
import { operationEvents } from '../../../../core/events/operationEvents';
import { TaskEvent } from '../../../../core/events/TaskEvent';
import { GConst } from '../../../../core/GConst';
import { Observer } from '../../../../core/Observer';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { Clock, Stage } from '../../../../engine';
import {
  UI_AttackList,
  UI_BossList,
  UI_BossTarget,
  type UI_OfferTask,
  UI_OfferTaskList,
  UI_PlayerTarget,
} from '../../../../gen/Main';
import { BossRewardModel } from '../../../../model/boss/BossRewardModel';
import { WorldBossModel } from '../../../../model/boss/WorldBossModel';
import { RoleModel } from '../../../../model/role/RoleModel';
import { TaskTraceModel } from '../../../../model/task/TaskTraceModel';
import { Commands } from '../../../../net/Commands';
import { ActMyseflManager } from '../../../../play/actions/ActMyseflManager';
import { BossBloodEvent } from '../../../../play/battle/BossBloodEvent';
import { TargetSelectManager } from '../../../../play/target/TargetSelectManager';
import { Packages } from '../../../../toolkit';
import { BaseSceneManager } from '../../../../world/BaseSceneManager';
import { SceneEvent } from '../../../../world/events';
import { MainTaskManager } from '../../../task/MainTaskManager';
import { BattleBossService } from '../BattleBossService';
import { AttackListPanel } from './AttackListPanel';
import { AwardBossTaskList } from './AwardBossTaskList';
import { BossListPanel } from './BossListPanel';
import { BossTargetItem } from './BossTargetItem';
import { PlayerTargetItem, Side } from './PlayerTargetItem';

const WOODS = 101;
/** The server's time. */
const NOW = 1_800_000_000;
const boss = (id: number, subTab2: number) => ({
  tab: 2,
  subTab: 1,
  subTab2,
  creatureId: id,
  mapId: [WOODS],
  breatureRelation: [id],
  listName: `王${id}`,
});
serveTables({
  Boss: { 1: boss(1, 1), 2: boss(2, 2) },
  BossRewardView: { 4: { creatureIds: [1, 2] } },
  CreatureSpawns: {
    1: { entry: 2, map: WOODS, positionX: 60, positionY: 60 },
    2: { entry: 10_101_002, map: 598, refreshTime: 90_500 },
  },
  TaskDescribe: { 8: { taskState: 321 } },
});
bindCells();
addLayouts('Main');
Packages.bind(UI_AttackList.URL, AttackListPanel);
Packages.bind(UI_PlayerTarget.URL, PlayerTargetItem);
Packages.bind(UI_BossList.URL, BossListPanel);
Packages.bind(UI_BossTarget.URL, BossTargetItem);
Packages.bind(UI_OfferTaskList.URL, AwardBossTaskList);
BattleBossService.ins();

const sent = recordRequests();
const now = vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(NOW);
/**
 * Moves the timers in steps of ten milliseconds, rounding up: 25 gives three steps. The server's
 * time is mocked separately and stays where a test has put it.
 */
const pass = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 10) Clock.step(10);
};

beforeEach(() => {
  openMap();
  GConst.curSceneId = WOODS;
  BaseSceneManager.OnWorldBossMap = false;
  sent.clear();
});

it('lists five targets, bosses first and then elite monsters, and fills the list once for many hits', () => {
  const panel = UI_AttackList.createInstance() as AttackListPanel;
  Stage.root.addChild(panel);
  for (let i = 0; i < 6; i++)
    addMonster(20 + i, 52 + i, 50, { bosstype: 0, hp: 9, maxhp: 9, name: `兽${i}` });
  // The elite monster and the lord are added after the six beasts and still come first, so the
  // kind outranks the order of adding. Eight living monsters compete for five rows, and the dead
  // one gets none.
  addMonster(40, 62, 50, { bosstype: 17, hp: 9, maxhp: 9, name: '精英' });
  const lord = addMonster(41, 64, 50, { bosstype: 2, hp: 9, maxhp: 9, name: '领主<br>60级' });
  addMonster(42, 51, 50, { bosstype: 2, hp: 0, maxhp: 9, name: '已死' });
  panel.initPanel(true);
  panel.upAttType(2);
  const names = () =>
    Array.from(
      { length: panel.m_list.numItems },
      (_, i) => (panel.m_list.getItem(i) as PlayerTargetItem).title,
    );
  expect(names()).toEqual(['领主60级', '精英', '兽0', '兽1', '兽2']);
  const draw = vi.spyOn(PlayerTargetItem.prototype, 'upData');
  // The hp runs from 9 down to 1 and starts again. It never reaches 0, so the monster stays in the
  // list.
  for (let blow = 0; blow < 30; blow++) {
    Observer.ins().notify(BossBloodEvent.UPDATE_MONSTER_HP, [20, 9 - (blow % 9), 9, 0, 0]);
    pass(10);
  }
  // A fill draws five rows, so 15 draws allow three fills. Filling for each hit would take 150.
  expect(draw.mock.calls.length).toBeLessThanOrEqual(15);
  // A monster that comes near without an event is listed within a second.
  addMonster(43, 51, 50, { bosstype: 2, hp: 9, maxhp: 9, name: '新王' });
  pass(1000);
  expect(names()[0]).toBe('新王');
  // Makes the lord the first row again, as the check of `m_attack` below needs.
  BaseSceneManager.assets.removeObj(43, 1);
  // The player attacks the boss while another list is shown.
  panel.initPanel(false);
  TargetSelectManager.ins().changeLockTarget(lord, true, false);
  Observer.ins().notify(SceneEvent.UPDATE_ATTACK, [41]);
  panel.initPanel(true);
  panel.upAttType(2);
  // The mark must show although the attack was announced between the two calls of `initPanel`.
  expect((panel.m_list.getItem(0) as PlayerTargetItem).m_attack.visible).toBe(true);
  // In the peaceful attack mode no players are listed, but on the map of a world boss they are.
  panel.upAttType(3);
  expect([names(), panel.m_none.visible]).toEqual([[], true]);
  BaseSceneManager.OnWorldBossMap = true;
  const { myPlayer } = BaseSceneManager;
  WorldBossModel.ins().OnWorldBossPeople = [
    { id: myPlayer.id, state: 0, level: 1, job: 1, name: '我', flag: 0 },
  ];
  draw.mockClear();
  // Without the beasts, the lord and the elite monster leave room among the five rows for the
  // player's own, which comes last.
  for (let i = 0; i < 6; i++) BaseSceneManager.assets.removeObj(20 + i, 1);
  panel.upAttType(2);
  expect(draw.mock.calls.map(([, side]) => side).at(-1)).toBe(Side.owner);
  const act = vi.spyOn(ActMyseflManager.ins(), 'parseAction').mockReturnValue(undefined as never);
  // A click on the player's own row must not start an action against himself.
  (panel.m_list.getItem(panel.m_list.numItems - 1) as PlayerTargetItem).click();
  expect(act).not.toHaveBeenCalled();
  panel.initPanel(false);
});

it('shows how many bosses are alive and when the others revive, and asks for that only once', () => {
  const panel = UI_BossList.createInstance() as BossListPanel;
  // Builds the packet field by field: one map, its id, the number of entries, then three numbers
  // for each entry. The order and the widths must match what the receiver reads.
  const sendCounts = (counts: [entry: number, count: number][]) =>
    receive(Commands.C2130, (bytes) => {
      bytes.writeUint16(1).writeUint32(WOODS).writeUint16(counts.length);
      for (const [entry, count] of counts) bytes.writeUint32(entry).writeUint32(count).writeUint32(0);
    });
  panel.show();
  const [unknown] = [0, 1].map((i) => panel.m_list.getItem(i) as BossTargetItem);
  // No counts have arrived yet, and an unknown number must not pass for zero: the row isn't marked
  // as dead, and no revival time is requested.
  expect([unknown.m_c1.selectedIndex, unknown.m_count.text, sent.to(Commands.C2131)]).toEqual([0, '', []]);
  panel.hide();
  sendCounts([
    [1, 0],
    [2, 3],
  ]);
  panel.show();
  // The answer is about boss 1 in WOODS. Its second time lies 75 seconds ahead, which the row
  // shows as 00:01:15.
  receive(Commands.C2131, (bytes) =>
    bytes
      .writeUint32(1)
      .writeUint16(1)
      .writeUint32(WOODS)
      .writeUint32(NOW)
      .writeUint32(NOW + 75)
      .writeUTFString('x'),
  );
  Observer.ins().notify(operationEvents.BOSSFIGHT_BOSSNUM_UPDATE);
  // The living boss 2 now stands before the dead boss 1, so the rows are fetched again.
  const [living, dead] = [0, 1].map((i) => panel.m_list.getItem(i) as BossTargetItem);
  expect([living.m_bossname.text, living.m_count.text, living.m_c1.selectedIndex]).toEqual([
    '王2',
    '剩余：3只',
    0,
  ]);
  expect([dead.m_c1.selectedIndex, dead.m_timeTxt.text, sent.to(Commands.C2131).length]).toEqual([
    1,
    '00:01:15',
    1,
  ]);
  // The server tells only the killer that the boss has revived, so the panel asks.
  sent.clear();
  // The exact second of the revival already counts as reached, so the first request goes out here.
  now.mockReturnValue(NOW + 75);
  pass(300);
  expect([sent.to(Commands.C2130).length, dead.m_timeTxt.text]).toEqual([1, '00:00:00']);
  // If the boss is still dead, the panel asks again every two seconds.
  const requestsAt = (seconds: number) => {
    now.mockReturnValue(NOW + seconds);
    pass(300);
    return sent.to(Commands.C2130).length;
  };
  sendCounts([[1, 0]]);
  // The results are totals since `sent` was cleared. The first request left at second 75, so the
  // total is still 1 at 76 and becomes 2 at 77. The timers move by less than a second meanwhile,
  // so the server's time sets the interval.
  expect([requestsAt(76), requestsAt(77)]).toEqual([1, 2]);
  sendCounts([[1, 1]]);
  expect(requestsAt(90)).toBe(2);
  sendCounts([
    [1, 0],
    [2, 3],
  ]);
  now.mockReturnValue(NOW);
  Observer.ins().notify(operationEvents.BOSSFIGHT_BOSSNUM_UPDATE);
  sent.clear();
  // The boss has revived and died again meanwhile, so the known time is out of date.
  now.mockReturnValue(NOW + 200);
  // The known revival at second 75 is long past, yet the count is still 0, so a new time is
  // needed.
  Observer.ins().notify(operationEvents.BOSSFIGHT_BOSSNUM_UPDATE);
  expect(sent.to(Commands.C2131)).toHaveLength(1);
  // The mocked time is shared, and `beforeEach` doesn't put it back.
  now.mockReturnValue(NOW);
  panel.hide();
});

it('makes the player the owner of a task’s boss when the rival is gone, but not while the list is empty', () => {
  const task = MainTaskManager.ins();
  vi.spyOn(task, 'isWorldBossMap').mockReturnValue(true);
  task.OwnerName = '对手';
  BaseSceneManager.OnWorldBossMap = true;
  const panel = UI_AttackList.createInstance() as AttackListPanel;
  panel.initPanel(true);
  panel.upAttType(2);
  // In an empty list the rival's absence proves nothing, so his name stays.
  expect([panel.m_list.numItems, task.OwnerName]).toEqual([0, '对手']);
  addMonster(60, 52, 50, { bosstype: 2, hp: 9, maxhp: 9, name: '领主' });
  panel.upAttType(2);
  // The two rows are the lord and the player. The rival isn't among them, so the boss passes to
  // the player.
  expect([panel.m_list.numItems, task.OwnerName]).toEqual([2, RoleModel.ins().info.name]);
  panel.initPanel(false);
  vi.mocked(task.isWorldBossMap).mockRestore();
});

// The columns are the name from the server, whether two more monsters stand near the boss, the
// owner expected afterwards, and whether the event is sent. In the second case the rival is
// missing from the list, which made the player the owner in the test above. The server's different
// name prevents that, but it isn't copied to the task.
it.each([
  ['the player', true, 'the player', true],
  ['somebody else', false, 'the rival', false],
])(
  'believes the server when it names %s as the owner of a task’s boss',
  (owner, hasFighters, expected, isTold) => {
    const task = MainTaskManager.ins();
    const told = vi.fn();
    vi.spyOn(task, 'isWorldBossMap').mockReturnValue(true);
    Observer.ins().register(BossBloodEvent.UPDATE_GUIDE_BOSS_OWNER, told, told);
    RoleModel.ins().info.name = 'the player';
    task.OwnerName = 'the rival';
    BaseSceneManager.OnWorldBossMap = true;
    WorldBossModel.ins().worldBossBelongName = owner;
    addMonster(60, 52, 50, { bosstype: 2, hp: 9, maxhp: 9 });
    if (hasFighters) {
      for (const id of [61, 62]) addMonster(id, 52, 51, { bosstype: 0, hp: 9, maxhp: 9 });
    }
    const panel = UI_AttackList.createInstance() as AttackListPanel;
    panel.initPanel(true);
    panel.upAttType(2);
    expect([task.OwnerName, told.mock.calls.length > 0]).toEqual([expected, isTold]);
    panel.initPanel(false);
    WorldBossModel.ins().worldBossBelongName = '';
    Observer.ins().off(BossBloodEvent.UPDATE_GUIDE_BOSS_OWNER, told, told);
    vi.mocked(task.isWorldBossMap).mockRestore();
  },
);

it('takes the player to the bosses of a bounty, and closes when all of them are dead', () => {
  const list = UI_OfferTaskList.createInstance() as AwardBossTaskList;
  // The record holds this very array, so the `push` below changes what the list sees without
  // another `set`.
  const killed = [1];
  BossRewardModel.ins().firstKillBoss.set(4, { isClaimed: false, killed });
  const act = vi.spyOn(ActMyseflManager.ins(), 'executeAction').mockReturnValue(undefined as never);
  const open = vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockReturnValue();
  list.type = 4;
  list.show();
  const click = (row: number) => (list.m_list.getItem(row) as UI_OfferTask).click();
  click(0);
  expect([act.mock.calls.length, open.mock.calls.length]).toEqual([0, 0]);
  click(1);
  expect(act.mock.lastCall).toEqual([EnumPlayerAction.KILL_MONSTER_ENTRYID, WOODS, 60, 60, 2]);
  GConst.curSceneId = GConst.SCENE_MAIN_CITY;
  click(1);
  // In the main city the click opens the window of bosses instead. Its data count tabs from 0 and
  // groups from 1, so boss 2, with `tab` 2 and `subTab` 1, gives 1, 1, 2 and the map.
  expect(open.mock.lastCall).toEqual([GConst.WINDOW_MODULE_BOSSFIGHT, [1, 1, 2, WOODS]]);
  killed.push(2);
  Observer.ins().notify(BossRewardEvent.UPDATE_BOSS_REWARD);
  expect([list.visible, list.isShown]).toEqual([false, false]);
});

it('shows the player’s own branded boss, and when it revives', () => {
  GConst.curSceneId = GConst.PERSON_YAOSHUANG_BOSS;
  // Task 8 has the `taskState` 321. Until `submitTask` contains this number, the boss is shown as
  // alive.
  MainTaskManager.ins().taskId = 8;
  const panel = UI_BossList.createInstance() as BossListPanel;
  const shown = () => {
    const row = panel.m_list.getItem(0) as BossTargetItem;
    return [row.m_c1.selectedIndex, row.m_timeTxt.text];
  };
  panel.show();
  expect(shown()).toEqual([0, '']);
  vi.spyOn(TaskTraceModel.ins(), 'submitTask', 'get').mockReturnValue([321]);
  // The event carries no data, so the getter must be mocked before it is sent.
  Observer.ins().notify(TaskEvent.TASK_CAN_SUBMIT);
  // The `refreshTime` of 90_500 milliseconds is 90.5 seconds, and the fraction is dropped.
  expect(shown()).toEqual([1, '00:01:30']);
  panel.hide();
});
