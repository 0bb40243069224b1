import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { receive, recordRequests, serveTables } from '../../../tests/items';
import { addPackage } from '../../../tests/markup';
import { openMap } from '../../../tests/scene';
import { ConfigData } from '../../core/ConfigData';
import { CopyType, EnumPlayerAction } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { TaskEvent, type TaskTrace } from '../../core/events/TaskEvent';
import { GConst } from '../../core/GConst';
import { StateInputType } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { Scope } from '../../core/Scope';
import { textLinks } from '../../core/textLinks';
import { EventConsts } from '../../core/windows/BaseView';
import { WindowManager } from '../../core/windows/WindowManager';
import { Clock } from '../../engine';
import { SceneNpcPro } from '../../figures/records';
import { BossRewardModel } from '../../model/boss/BossRewardModel';
import { CopyTypeModel } from '../../model/map/CopyTypeModel';
import { IllusionStay } from '../../model/map/IllusionStay';
import { RoleModel } from '../../model/role/RoleModel';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { Commands } from '../../net/Commands';
import { ActExecuter } from '../../play/actions/ActExecuter';
import { ActMyseflManager } from '../../play/actions/ActMyseflManager';
import { Root, UiWindow } from '../../toolkit';
import { joinRoutes } from '../../ui/joinRoutes';
import { whenCalm } from '../../ui/whenCalm';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { SceneEvent, SceneObjEvent } from '../../world/events';
import { lead, OnHookType } from '../../world/lead';
import { EdictTaskModel } from './edict/EdictTaskModel';
import { EdictTaskService } from './edict/EdictTaskService';
import { TaskGuideManager } from './guide/TaskGuideManager';
import { MainTaskManager } from './MainTaskManager';
import { visitNpc } from './npcVisits';
import { TrackedTasks } from './panel/TrackedTasks';
import { runTask } from './panel/taskClicks';
import { TaskService } from './TaskService';

const row = (taskId: number, taskState: number, more: object = {}) => ({
  ...{ taskId, taskState, taskType: 1, taskNum: 0, condition: [], nextTaskList: [], arrow: [], timerFun: [] },
  ...{ links: `go,${taskState}`, jump: 'fly', taskAction: '', tagNpcId: 0, openWin: '', Automatictask: 0 },
  ...more,
});
serveTables({
  TaskDescribe: Object.fromEntries(
    [
      row(1, 11, { taskAction: '3000|go,1', tagNpcId: 7 }),
      row(2, 12, { taskAction: '3000|go,2' }),
      row(3, 13, { taskAction: '0|go,3' }),
      row(4, 14, {
        condition: [
          [1, 50],
          [3, 13],
        ],
      }),
      row(5, 15, { tagNpcId: 8, openWin: '5_1,6_x,' }),
      row(6, 70),
      row(7, 210, { taskNum: 2 }),
      row(20, 3, { taskType: 16 }),
      row(21, 4, { taskType: 16, nextTaskList: [0, 0] }),
      row(30, 9, { taskType: 18, attribute: 85, condition: [[1, 60]], subAttribute2: 2 }),
    ].map((one) => [one.taskId, one]),
  ),
  CreatureNpc: { 9: { id: 9, openWin: '53_0,6_0' }, 10: { id: 10 } },
  BossRewardView: { 2: { sort: 4, creatureIds: [70] } },
  TokenTask: { 1: { star: 1, times: 5 } },
  Lang: { task_tips1: { des: 'level {0}' }, task_tips3: { des: 'first {0}' } },
});
for (const level of ['log', 'info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});

const requests = recordRequests();
const done: unknown[] = [];
const note =
  (name: string) =>
  (...values: unknown[]) =>
    void done.push([name, ...values]);
const model = TaskTraceModel.ins();
const runner = MainTaskManager.ins();
const service = TaskService.ins();
model.visited.add(visitNpc);
EdictTaskService.ins();
let jumps: string[] = [];
textLinks.add('go', (parts, _way, jump) => {
  done.push(`go ${parts.join()}`);
  jumps.push(jump);
});
const window = Object.assign(new UiWindow(), { modal: true });
const wait = (milliseconds: number) => {
  for (let i = 0; i < milliseconds / 100; i++) Clock.step(100);
};
const trace = (task_type: number, task_state: number, task_param = 0): TaskTrace => ({
  ...{ task_type, task_state, task_param },
});

vi.spyOn(WindowManager.ins(), 'openWindowEx').mockImplementation(note('window'));
vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockImplementation(note('gate'));
vi.spyOn(ViewOpenManager.ins(), 'isOpenByWinId').mockReturnValue(true);
vi.spyOn(ActMyseflManager.ins(), 'executeAction').mockImplementation(note('act'));
const guide = vi.spyOn(TaskGuideManager.prototype, 'getGuide').mockReturnValue(false);
const isForceGuide = vi.spyOn(TaskGuideManager.prototype, 'isForceGuide');
const bounty = vi.spyOn(BossRewardModel.prototype, 'getAwardBossRewardState');

beforeEach(() => {
  openMap();
  GConst.curSceneId = 5;
  Object.assign(RoleModel.ins().info, { level: 20, id: 1 });
  isForceGuide.mockReturnValue(false);
  requests.clear();
  done.length = 0;
  jumps = [];
});

describe('the main task', () => {
  it('waits for a click when it is the first, and then runs after its own delay', () => {
    runner.taskId = 1;
    wait(4000);
    expect(done).toEqual([]);
    runner.taskId = 2;
    wait(2800);
    expect(done).toEqual([]);
    wait(300);
    expect([done, jumps]).toEqual([['go 2'], ['fly']]);
  });

  it.each<[string, () => void]>([
    ['the player walks elsewhere', () => Observer.ins().notify(MyselfEvent.DOUBLE_CLICK)],
    ['the player fights by itself', () => runner.autoDoMainTask(false)],
    ['the next has no delay', () => Object.assign(runner, { taskId: 3 })],
    ['a guide holds the player', () => isForceGuide.mockReturnValue(true)],
  ])('doesn’t run when %s', (_name, stop) => {
    runner.taskId = 1;
    runner.taskId = 2;
    stop();
    wait(4000);
    expect(done).toEqual([]);
  });

  it('doesn’t lead off who is on his way to something else', () => {
    runner.taskId = 1;
    runner.taskId = 2;
    const isBound = vi.spyOn(ActExecuter.ins(), 'isBound', 'get').mockReturnValue(true);
    const state = vi.spyOn(BaseSceneManager.myPlayer, 'getStateInput').mockReturnValue(StateInputType.run);
    wait(6000);
    expect(done).toEqual([]);
    state.mockRestore();
    isBound.mockRestore();
    wait(1000);
    expect(done).toEqual(['go 2']);
  });

  it('goes on by itself after a while, but not under the eyes of who reads in a window', () => {
    Object.assign(model.getTaskVoById(2) ?? {}, { Automatictask: 1 });
    runner.taskId = 2;
    done.length = 0;
    runner.autoDoMainTask(false);
    vi.spyOn(BaseSceneManager.myPlayer, 'getStateInput').mockReturnValue(StateInputType.idle);
    const reads = vi.spyOn(Root, 'shownWindows', 'get').mockReturnValue([window]);
    runner.awakeAutoTask();
    wait(40_000);
    expect(done).toEqual([]);
    reads.mockReturnValue([]);
    wait(6000);
    // Opened in the seconds between the decision and the first step.
    reads.mockReturnValue([window]);
    wait(10_000);
    expect(done).toEqual([]);
    reads.mockRestore();
    wait(1000);
    expect(done).toEqual(['go 2']);
  });

  it('takes nobody unasked out of a copy, off an activity’s map or from paid minutes', () => {
    const stay = vi.spyOn(IllusionStay.prototype, 'isInMultiTreasureMap').mockReturnValue(false);
    const runs = (hold: () => void, free: () => void) => {
      runner.taskId = 1;
      runner.taskId = 2;
      done.length = 0;
      hold();
      wait(6000);
      const before = done.length;
      free();
      wait(1100);
      return [before, done.length];
    };
    const copy = CopyTypeModel.ins();
    expect([
      runs(
        () => Object.assign(copy, { copyType: CopyType.Tower }),
        () => Object.assign(copy, { copyType: CopyType.Unknown }),
      ),
      runs(
        () => joinRoutes.set(106, { maps: [5] }),
        () => joinRoutes.delete(106),
      ),
      runs(
        () => stay.mockReturnValue(true),
        () => stay.mockReturnValue(false),
      ),
    ]).toEqual([
      [0, 1],
      [0, 1],
      [0, 1],
    ]);
    stay.mockRestore();
  });

  it('sets out again after a scroll or a death on its way, unless the player has turned elsewhere', () => {
    runner.taskId = 1;
    runner.taskId = 2;
    wait(3100);
    const carryOff = () => {
      Observer.ins().notify(SceneObjEvent.ME_FORCE_MOVE);
      wait(3100);
    };
    carryOff();
    Observer.ins().notify(operationEvents.GET_REVIVE, [5, 1, 1]);
    wait(3100);
    expect(done).toEqual(['go 2', 'go 2', 'go 2']);
    Observer.ins().notify(MyselfEvent.DOUBLE_CLICK);
    carryOff();
    expect(done).toHaveLength(3);
  });

  it('is pointed to when a new player stands idle before one that waits for a click', () => {
    const waits = vi.fn();
    Observer.ins().register(TaskEvent.MAIN_TASK_WAITS, waits, waits);
    vi.spyOn(BaseSceneManager.myPlayer, 'getStateInput').mockReturnValue(StateInputType.idle);
    runner.taskId = 1;
    for (const level of [20, 19]) {
      RoleModel.ins().info.level = level;
      runner.taskId = 3;
      wait(16_000);
      runner.taskId = 1;
      runner.autoDoMainTask(false);
    }
    expect([done, waits.mock.calls.length]).toEqual([[], 1]);
    // The last task ends while he stands there.
    runner.taskId = 3;
    runner.taskId = TaskTraceModel.MAX_TASK;
    wait(16_000);
    expect(waits).toHaveBeenCalledOnce();
  });

  it('points to the reward of a task that is done, instead of going on with it', () => {
    const waits = vi.fn();
    Observer.ins().register(TaskEvent.MAIN_TASK_WAITS, waits, waits);
    vi.spyOn(BaseSceneManager.myPlayer, 'getStateInput').mockReturnValue(StateInputType.idle);
    Object.assign(model.getTaskVoById(2) ?? {}, { Automatictask: 1 });
    runner.taskId = 1;
    runner.taskId = 2;
    wait(3100);
    const ends = vi.spyOn(lead.stop, 'run').mockReturnValue();
    lead.type = OnHookType.TASK;
    model.canSubmitTask([12]);
    // The player's own automatic fight outlives the task.
    lead.isRunning = true;
    Observer.ins().notify(TaskEvent.TASK_CAN_SUBMIT);
    expect(ends).not.toHaveBeenCalled();
    lead.isRunning = false;
    Observer.ins().notify(TaskEvent.TASK_CAN_SUBMIT);
    lead.type = null;
    expect(ends).toHaveBeenCalledOnce();
    ends.mockRestore();
    runner.awakeAutoTask();
    wait(20_000);
    // Carried home on his way.
    runner.autoDoMainTask(true);
    wait(4000);
    model.canSubmitTask([]);
    expect([done, waits.mock.calls.length]).toEqual([['go 2'], 1]);
  });

  it('ends the hunt for the guide to which what was picked up leads', () => {
    model.taskId = 6;
    // A hunt begins later than the runner, and so hears later that all is picked up.
    const hunt = new Scope({});
    lead.stop.add(() => hunt.release());
    hunt.on(MyselfEvent.ITEM_NO_PICK, note('search'));
    const pickedUp = () => Observer.ins().notify(MyselfEvent.ITEM_NO_PICK);
    pickedUp();
    guide.mockReturnValueOnce(true);
    pickedUp();
    expect(done).toEqual([['search']]);
  });

  it('has the way home shown after a hunt, but not once its map was left', () => {
    const tasks = new TrackedTasks();
    const shown = vi.fn();
    Observer.ins().register(GameEvent.GUIDE_ITEM_HUICHENG, shown, shown);
    const pickedUp = () => Observer.ins().notify(MyselfEvent.ITEM_NO_PICK);
    const hunt = (kills: number) => {
      tasks.take([trace(1, 210, kills)]);
      pickedUp();
      return shown.mock.calls.length;
    };
    expect([hunt(1), hunt(2)]).toEqual([0, 1]);
    tasks.take([trace(1, 210, 1)]);
    tasks.take([trace(1, 210, 2)]);
    Observer.ins().notify(SceneEvent.LOADING, [6]);
    pickedUp();
    // The list comes anew with each kill for another task.
    expect([shown.mock.calls.length, hunt(2)]).toEqual([1, 1]);
  });

  it('keeps its old state until its row is known', () => {
    model.taskId = 3;
    expect([model.taskId, model.taskState]).toEqual([3, 13]);
    model.taskId = 0;
    model.taskId = TaskTraceModel.MAX_TASK;
    expect([model.taskId, model.taskState]).toEqual([99_999, 13]);
  });

  it('says the first thing that is missing', () => {
    model.taskId = 3;
    const task = model.getTaskVo(1, 14);
    if (!task) throw new Error('no row');
    expect([runner.isConditionCanDo(task), runner.getConditionDesc(task)]).toEqual([false, 'level 50']);
    RoleModel.ins().info.level = 50;
    expect([runner.isConditionCanDo(task), runner.getConditionDesc(task)]).toEqual([true, '']);
  });
});

const flight = [0, null, { jump: 'fly' }];
test.each<[string, string, unknown]>([
  ['fights on the spot', '5,1,1,1', ['act', EnumPlayerAction.AUTO_RAND_KILL_MONSTER, 5, 1, 1, 0, ...flight]],
  [
    'walks to somebody near',
    '5,54,50,2,7',
    ['act', EnumPlayerAction.TEXTLINK_TRACE_NPC, 5, 54, 50, 7, ...flight],
  ],
  ['is taken to somebody farther away', '5,55,50,2,7', null],
  ['is taken to another map', '6,1,1,1', null],
])('who has to reach a target %s', (_name, fields, expected) => {
  runner.reachTarget(fields.split(','), 'fly');
  expect([done, requests.to(Commands.C1991).length]).toEqual(expected ? [[expected], 0] : [[], 1]);
  Observer.ins().notify(MyselfEvent.DOUBLE_CLICK);
});

test.each<[string, number, number, unknown[]]>([
  ['whom the task leads to', 1, 7, [['window', 60, { npcId: 7 }]]],
  [
    'for whom the task has windows',
    5,
    8,
    [
      ['window', 5, ['1']],
      ['window', 6, ['x']],
    ],
  ],
  ['with an escort', 1, 9, [['gate', 53, [9]]]],
  ['with nothing but words', 1, 10, [['gate', 60, { npcId: 10 }]]],
  ['whom nobody knows', 1, 11, []],
])('a visit to somebody %s', (_name, task, npc, expected) => {
  model.taskId = task;
  model.clickNpc(npc);
  expect([done, model.theNpcId]).toEqual([expected, npc]);
});

test('whoever reads on his way is spoken to once he has closed the window, whoever has the turn then', () => {
  const busy = { isShowing: true, hideImmediately() {} };
  addPackage('Calm', {});
  whenCalm({ owner: busy, view: { _packName: 'Calm' }, show: () => busy, besideFights: true });
  const townsman = Object.assign(new SceneNpcPro(ConfigData.ins().CreatureNpc[10]), {
    sceneID: 5,
    x: 50,
    y: 50,
  });
  vi.spyOn(ClientMovieManager.ins(), 'getNpcInfo').mockReturnValue(townsman);
  window.show();
  Observer.ins().notify(EventConsts.VIEW_OPEN, ['', window]);
  model.clickNpc(10);
  wait(1000);
  expect(done).toEqual([]);
  window.hideImmediately();
  wait(300);
  expect(done).toEqual([['gate', 60, { npcId: 10 }]]);
  busy.isShowing = false;
});

describe('the tracked tasks', () => {
  const updates = { count: 0 };
  Observer.ins().register(TaskEvent.TASK_UPDATE, updates, () => void updates.count++);
  const states = (tasks: TrackedTasks) =>
    tasks.listData.map((one) => ('task_state' in one ? one.task_state : 'edict'));

  it('tell of another main task once, and of new ones for their effect', () => {
    const tasks = new TrackedTasks();
    model.taskId = 2;
    updates.count = 0;
    tasks.take([trace(1, 11), trace(16, 3), trace(16, 4), trace(1, 999)]);
    expect([states(tasks), updates.count, model.zhiXianTaskId]).toEqual([[11, 3], 1, 0]);
    expect([tasks.takeNew(11), tasks.takeNew(11), tasks.takeNew(3)]).toEqual([true, false, true]);
    tasks.take([trace(1, 11, 1), trace(16, 3)]);
    expect([updates.count, tasks.taskEffArr]).toEqual([1, []]);
    tasks.take([]);
    expect([runner.taskId, model.taskId]).toEqual([-1, 99_999]);
  });

  it('hide a bounty until the player is strong enough', () => {
    const tasks = new TrackedTasks();
    tasks.take([trace(18, 9), trace(1, 11)]);
    expect(states(tasks)).toEqual([11]);
    RoleModel.ins().info.level = 60;
    tasks.addPossibleBounty();
    expect(states(tasks)).toEqual([11, 9]);
  });

  it('put a bounty of the day first when it can be handed in, else last', () => {
    const tell = (kills: number) =>
      receive(Commands.C2764, (bytes) =>
        bytes.writeUTFString(
          JSON.stringify({ token: [[70, 1, 2, 1]], pickup_task: 1, kill_num: kills, reward_count: 3 }),
        ),
      );
    const tasks = new TrackedTasks();
    tell(0);
    tasks.take([trace(1, 11), trace(model.ReincarnaType, 5)]);
    expect(states(tasks)).toEqual([11, 5, 'edict']);
    receive(Commands.C2765, (bytes) => bytes.writeInt32(2).writeInt32(2));
    expect(EdictTaskModel.ins().killCount).toBe(0);
    receive(Commands.C2765, (bytes) => bytes.writeInt32(1).writeInt32(2));
    tasks.updateEdict();
    expect([states(tasks), tasks._zhuanShengIdx]).toEqual([['edict', 11, 5], 2]);
    EdictTaskModel.ins().rewardCount = 0;
    tasks.updateEdict();
    expect([states(tasks), tasks._zhuanShengIdx]).toEqual([[11, 5], 1]);
  });
});

describe('a click on a task', () => {
  const lists = { part: () => null };

  it('follows its link, hands it in, or says what is missing', () => {
    bounty.mockReturnValue(0);
    model.taskId = 1;
    runTask(trace(1, 11), lists);
    expect(done).toEqual(['go 11']);
    receive(Commands.C2800, (bytes) => bytes.writeInt32(0).writeInt32(11).writeInt32(9));
    runTask(trace(1, 11), lists);
    expect(requests.to(Commands.C2800)).toEqual([[11, 0, 0, 0]]);
    runTask(trace(18, 9), lists);
    expect(done.at(-1)).toEqual(['gate', GConst.WINDOW_OFFER_REWARD, { tab: 1, subTab: 3 }]);
    bounty.mockReturnValue(1);
    runTask(trace(18, 9), lists);
    expect(requests.to(Commands.C2800)).toHaveLength(2);
    receive(Commands.C2800, (bytes) => bytes.writeInt32(0));
    expect(model.submitTask).toEqual([]);
  });
});

describe('the service', () => {
  it('asks once for the free healings', () => {
    service.askForFreeHealings();
    service.askForFreeHealings();
    expect(requests.to(Commands.C1408)).toHaveLength(1);
    receive(Commands.C1408, (bytes) => bytes.writeUint32(2));
    receive(Commands.C1407, (bytes) => bytes.writeByte(0));
    expect(model.zhiLiaoNum).toBe(1);
  });

  it('notes guides that the server opens, but not the plain ones', () => {
    const guide = (id: number) =>
      receive(Commands.C1988, (bytes) =>
        bytes.writeUint16(id).writeUint8(3).writeInt32(0).writeUTFString(''),
      );
    guide(11);
    expect([GConst.arrowIndex, GConst.guidesOpen[11]]).toEqual([3, true]);
    guide(42);
    expect([GConst.arrowIndex, GConst.guidesOpen[42]]).toEqual([0, undefined]);
  });

  it('marks whom the current task leads to, and survives broken texts', () => {
    receive(Commands.C1984, (bytes) => bytes.writeUTFString('[{"id":1,"type":11,"status":0}]'));
    receive(Commands.C1984, (bytes) => bytes.writeUTFString('[{'));
    receive(Commands.C2001, (bytes) => bytes.writeUTFString('{'));
    expect(runner.currTagNpdId).toBe(7);
  });

  it('sends the choices of links', () => {
    Observer.ins().notify(operationEvents.SEND_M2402, ['7', '2']);
    expect(requests.to(Commands.C1982)).toEqual([[7, 0, 0, 0, 2, 0, 0, 0]]);
  });
});
