/*
 * These tests run the main task's automatic progress, the tracked list, clicks on tasks, visits to
 * NPCs and the task service against served tables and a fake clock. Followed links, opened windows
 * and started actions land in `actions`, and messages to the server in `requests`, so most tests
 * set up a situation, let time pass and compare these lists. The models and managers are
 * singletons: `beforeEach` resets the map, the player's level and the lists, but not the current
 * task or the type of the fight. Tests that change those put them into a known state themselves.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { receive, recordRequests, serveTables } from '../../../tests/items';
import { addPackage } from '../../../tests/markup';
import { addMonster, addPlayer, openMap } from '../../../tests/scene';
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
import { Clock, Stage } from '../../engine';
import { SceneNpcPro } from '../../figures/records';
import { BossRewardModel } from '../../model/boss/BossRewardModel';
import { CopyTypeModel } from '../../model/map/CopyTypeModel';
import { EscortModel } from '../../model/map/EscortModel';
import { IllusionStay } from '../../model/map/IllusionStay';
import { journey } from '../../model/map/journey';
import { RoleModel } from '../../model/role/RoleModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { Commands } from '../../net/Commands';
import { ActExecuter } from '../../play/actions/ActExecuter';
import { ActMyseflManager } from '../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../play/auto/OnHookManager';
import { TargetSelectManager } from '../../play/target/TargetSelectManager';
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

/**
 * A click on a task follows `links`, which holds the state, while the automatic way follows
 * `taskAction`, which holds the id. For task 1 the first gives "go 11" and the second "go 1", so
 * the records tell them apart.
 */
const taskRow = (taskId: number, taskState: number, more: object = {}) => ({
  taskId,
  taskState,
  taskType: 1,
  taskNum: 0,
  condition: [],
  nextTaskList: [],
  arrow: [],
  timerFun: [],
  links: `go,${taskState}`,
  jump: 'fly',
  taskAction: '',
  tagNpcId: 0,
  openWin: '',
  Automatictask: 0,
  ...more,
});
// The number before the bar in `taskAction` is the delay in milliseconds: tasks 1 and 2 continue
// after three seconds, and task 3, with 0, doesn't continue by itself. Types 1, 16 and 18 are main
// tasks, side tasks and bounties.
serveTables({
  TaskDescribe: Object.fromEntries(
    [
      taskRow(1, 11, { taskAction: '3000|go,1', tagNpcId: 7 }),
      taskRow(2, 12, { taskAction: '3000|go,2' }),
      // Some tables have an empty text for a task without conditions.
      taskRow(3, 13, { taskAction: '0|go,3', condition: '' }),
      taskRow(4, 14, {
        condition: [
          [1, 50],
          [3, 13],
        ],
      }),
      taskRow(5, 15, { tagNpcId: 8, openWin: '5_1,6_x,' }),
      taskRow(6, 70),
      taskRow(7, 210, { taskNum: 2 }),
      taskRow(20, 3, { taskType: 16 }),
      taskRow(21, 4, { taskType: 16, nextTaskList: [0, 0] }),
      taskRow(30, 9, { taskType: 18, attribute: 85, condition: [[1, 60]], subAttribute2: 2 }),
    ].map((row) => [row.taskId, row]),
  ),
  CreatureNpc: { 9: { id: 9, openWin: '53_0,6_0' }, 10: { id: 10 }, 12: { id: 12, openWin: '0' } },
  BossRewardView: { 2: { sort: 4, creatureIds: [70] } },
  TokenTask: { 1: { star: 1, times: 5 } },
  Lang: { task_tips1: { des: 'level {0}' }, task_tips3: { des: 'first {0}' } },
});
// Errors are still printed here.
for (const level of ['log', 'info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});

const requests = recordRequests();
/** What the player has done, and which windows have opened. */
const actions: unknown[] = [];
const record =
  (name: string) =>
  (...values: unknown[]) =>
    void actions.push([name, ...values]);
const model = TaskTraceModel.ins();
const manager = MainTaskManager.ins();
const service = TaskService.ins();
// Visits run through this list of handlers. A test can therefore call `visited.run(7)` to say that
// the player has reached NPC 7.
model.visited.add(visitNpc);
EdictTaskService.ins();
let jumps: string[] = [];
// `parts` holds what follows the name of the link, so "go,2" is noted as "go 2". The way of
// travelling is kept apart in `jumps`, because only one test looks at it.
textLinks.add('go', (parts, _way, jump) => {
  actions.push(`go ${parts.join()}`);
  jumps.push(jump);
});
const window = Object.assign(new UiWindow(), { modal: true });
/**
 * Goes in steps of 100 ms, so that repeated checks and delays run in their real order. Times
 * should be multiples of 100: a rest is rounded up to a whole step.
 */
const wait = (milliseconds: number) => {
  for (let i = 0; i < milliseconds / 100; i++) Clock.step(100);
};
const trace = (task_type: number, task_state: number, task_param = 0): TaskTrace => ({
  task_type,
  task_state,
  task_param,
});

/** The player attacks a new boss. */
function attackBoss(id: number): void {
  // The boss must exist and be locked before the goal points to it, because the manager judges the
  // fight by the goal and its target.
  addMonster(id, 52, 50, { isBoss: true });
  TargetSelectManager.ins().lock(id, true);
  const action = EnumPlayerAction.EXECUTE_ACTION_ATTACK_TRACE;
  Object.assign(ActExecuter.ins().goal, { action, targetId: id });
}
function killBoss(id: number): void {
  // The state changes before the message goes out, so that listeners already find the monster in
  // its new state.
  BaseSceneManager.assets.getMonster(id)?.updateState(2);
  Observer.ins().notify(SceneObjEvent.DEAD_MONSTER, [id]);
}

// No window really opens. The names "window" and "gate" show whether a window was opened directly
// or by way of `ViewOpenManager`.
vi.spyOn(WindowManager.ins(), 'openWindowEx').mockImplementation(record('window'));
vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockImplementation(record('gate'));
vi.spyOn(ViewOpenManager.ins(), 'isOpenByWinId').mockReturnValue(true);
vi.spyOn(ActMyseflManager.ins(), 'executeAction').mockImplementation(record('act'));
const guide = vi.spyOn(TaskGuideManager.prototype, 'getGuide').mockReturnValue(false);
const isForceGuide = vi.spyOn(TaskGuideManager.prototype, 'isForceGuide');
const bounty = vi.spyOn(BossRewardModel.prototype, 'getAwardBossRewardState');

// The current task survives from test to test. That is why many tests set task 1 before task 2:
// the second assignment is then a real change of task, which starts the delay.
beforeEach(() => {
  openMap();
  GConst.curSceneId = 5;
  Object.assign(RoleModel.ins().info, { level: 20, id: 1 });
  isForceGuide.mockReturnValue(false);
  // The player isn't away.
  Stage.lastInputAt = Clock.now;
  requests.clear();
  actions.length = 0;
  jumps = [];
});

describe('the main task', () => {
  // This has to run before other tests give the manager a task, because only then is task 1 the
  // first one after the login. Task 2 is due after 3000 ms: nothing has happened at 2800, and the
  // link is followed by 3100.
  it('continues after its own delay, but not if it is the first task after the login', () => {
    manager.taskId = 1;
    wait(4000);
    expect(actions).toEqual([]);
    manager.taskId = 2;
    wait(2800);
    expect(actions).toEqual([]);
    wait(300);
    expect([actions, jumps]).toEqual([['go 2'], ['fly']]);
  });

  // Each case interrupts within the three seconds of task 2. The wait of four seconds would
  // otherwise be long enough to record "go 2".
  it.each<[string, () => void]>([
    ['the player walks somewhere else', () => Observer.ins().notify(MyselfEvent.DOUBLE_CLICK)],
    ['the player starts an automatic fight', () => manager.autoDoMainTask(false)],
    ['the player clicks the portal to which he is walking', () => lead.begun.run(true, true)],
    ['the next task has no delay', () => Object.assign(manager, { taskId: 3 })],
    ['a guide forces the player to click something', () => isForceGuide.mockReturnValue(true)],
  ])('doesn’t continue when %s', (_name, stop) => {
    manager.taskId = 1;
    manager.taskId = 2;
    stop();
    wait(4000);
    expect(actions).toEqual([]);
  });

  it('waits while the player is on his way to something else', () => {
    manager.taskId = 1;
    manager.taskId = 2;
    const isBound = vi.spyOn(ActExecuter.ins(), 'isBound', 'get').mockReturnValue(true);
    const state = vi.spyOn(BaseSceneManager.myPlayer, 'getStateInput').mockReturnValue(StateInputType.run);
    wait(6000);
    expect(actions).toEqual([]);
    state.mockRestore();
    isBound.mockRestore();
    // The task was due long ago and has only been held back, so it follows within a second instead
    // of after a new delay.
    wait(1000);
    expect(actions).toEqual(['go 2']);
  });

  // In the second half the delay counts from the death of the boss, not from the change of the
  // task: ten seconds of fighting bring nothing, nor do 2800 ms after the death, but 3100 ms do.
  it('continues during an automatic fight, too, but only after the death of a boss', () => {
    lead.type = OnHookType.HOOK;
    manager.taskId = 1;
    manager.taskId = 2;
    // A target that the player chooses himself changes nothing.
    lead.begun.run(false);
    wait(3100);
    expect(actions).toEqual(['go 2']);
    attackBoss(15);
    manager.taskId = 1;
    wait(10_000);
    killBoss(15);
    wait(2800);
    expect(actions).toEqual(['go 2']);
    wait(300);
    expect(actions).toEqual(['go 2', 'go 1']);
    // The goal and the type of the fight outlive the test, so they are cleared by hand.
    ActExecuter.ins().goal.reset();
    lead.type = null;
  });

  it('doesn’t wait for a second boss that the automatic fight finds by itself, but for one that the player has chosen', () => {
    const isAimless = vi.spyOn(OnHookManager.prototype, 'isAimless', 'get');
    // Plays one round: task 2 waits for boss 15, then boss 17 follows at once. It returns how
    // often the task continued while boss 17 was still alive.
    const countActions = (isFoundByItself: boolean, isClicked = false) => {
      lead.type = OnHookType.HOOK;
      manager.taskId = 1;
      manager.taskId = 2;
      attackBoss(15);
      // Others kill a boss nearby.
      addMonster(16, 53, 50, { isBoss: true });
      killBoss(16);
      // Longer than the delay. If the death of boss 16 counted as the end of the player's own
      // fight, the task would continue here, and the first result would no longer prove anything.
      wait(4000);
      killBoss(15);
      isAimless.mockReturnValue(isFoundByItself);
      attackBoss(17);
      const target = TargetSelectManager.ins().getLockObj();
      if (isClicked && target) TargetSelectManager.fighterClicked.run(target);
      wait(3100);
      // Reads the number and empties the list in one step, so that the next round starts from
      // zero. Boss 17 dies only afterwards, because his death could let the task continue.
      const { length } = actions.splice(0);
      ActExecuter.ins().goal.reset();
      killBoss(17);
      return length;
    };
    // The task continues only beside a boss that the fight found by itself and that the player
    // didn't click.
    expect([countActions(true), countActions(false), countActions(true, true)]).toEqual([1, 0, 0]);
    isAimless.mockRestore();
    lead.type = null;
  });

  // The first text completes the name of the test, so the plain case has an empty one. Each
  // function starts the fight in another way, but all must end with a fight that belongs to the
  // side task with the state 3.
  it.each<[string, () => void]>([
    ['', () => OnHookManager.ins().autoKillMonster()],
    [
      ', also if the player has clicked the ground during the fight',
      () => {
        OnHookManager.ins().autoKillMonster();
        lead.begun.run(true);
      },
    ],
    [
      ', also if the player has looked at a task that opens a window',
      () => {
        OnHookManager.ins().autoKillMonster();
        // Looking at a task that only opens a window must not replace the task for which the
        // player fights.
        manager.onFollowed({ taskState: 5, links: 'operate,3,0' });
      },
    ],
    [
      ', also if another main task has begun on the way there',
      () => {
        manager.taskId = 2;
        OnHookManager.ins().autoKillMonster();
      },
    ],
  ])('ends the fight for a task when it is done%s', (_name, fight) => {
    addMonster(18, 52, 50);
    SettingModel.ins().hasHangupData = true;
    manager.taskId = 1;
    manager.onFollowed({ taskState: 3 });
    fight();
    // Checked before the task is done, as the last check would also pass if no fight had ever
    // begun.
    expect(lead.type).toBe(OnHookType.TASK);
    // The list must hold the state before the message goes out, since the listeners look it up
    // there. It is emptied afterwards so that the task doesn't count as done in later tests.
    model.canSubmitTask([3]);
    Observer.ins().notify(TaskEvent.TASK_CAN_SUBMIT);
    model.canSubmitTask([]);
    expect(lead.type).toBeNull();
  });

  it('stops a player on his way to the monsters of a task that is done, also if they are on another map', () => {
    const { goal } = ActExecuter.ins();
    const { TEXTLINK_TRACE_AUTOFIGHT, EXECUTE_ACTION_TRANSIT } = EnumPlayerAction;
    // Sends the player on his way for the side task, lets the task become ready, and returns
    // whether his goal is gone and which map he still wants to reach. 0 stands for no map.
    const finishOnWay = (action: EnumPlayerAction) => {
      Object.assign(goal, { action, tx: 60, ty: 50 });
      if (action === EXECUTE_ACTION_TRANSIT) journey.setGoal(6, record('arrival'));
      manager.onFollowed({ taskState: 3 });
      // He clicks the portal himself. That changes nothing.
      if (action === EXECUTE_ACTION_TRANSIT) lead.begun.run(true, true);
      model.canSubmitTask([3]);
      Observer.ins().notify(TaskEvent.TASK_CAN_SUBMIT);
      model.canSubmitTask([]);
      return [goal.isEmpty, journey.goal];
    };
    expect([TEXTLINK_TRACE_AUTOFIGHT, EXECUTE_ACTION_TRANSIT].map(finishOnWay)).toEqual([
      [true, 0],
      [true, 0],
    ]);
  });

  it('doesn’t stop a player who has set out for another map himself when the task is done', () => {
    manager.onFollowed({ taskState: 3 });
    OnHookManager.ins().autoKillMonster();
    // As `huntBoss` does: a way to the portal of another map.
    journey.travelTo({ map: 6, travel: () => {}, onArrival: () => {} });
    model.canSubmitTask([3]);
    Observer.ins().notify(TaskEvent.TASK_CAN_SUBMIT);
    model.canSubmitTask([]);
    // The goal is read before `cancel`, which is there to keep the journey out of the next tests.
    const { goal } = journey;
    journey.cancel();
    expect(goal).toBe(6);
  });

  it('leaves a player alone who waits for a boss, during 挂机 or for a side task', () => {
    // The tests about the idle time switch this on, since the rows have 0 by default.
    Object.assign(model.getTaskVoById(2) ?? {}, { Automatictask: 1 });
    vi.spyOn(BaseSceneManager.myPlayer, 'getStateInput').mockReturnValue(StateInputType.idle);
    const isAimless = vi.spyOn(OnHookManager.prototype, 'isAimless', 'get').mockReturnValue(false);
    const isForBoss = vi.spyOn(OnHookManager.prototype, 'isForBoss', 'get');
    const countActions = (hasBoss: boolean, type = OnHookType.HOOK, hasSideTask = false) => {
      isForBoss.mockReturnValue(hasBoss);
      manager.taskId = 1;
      manager.taskId = 2;
      // Drops the delay of three seconds that the new task has just started. From here on only the
      // idle time can bring the task back.
      manager.autoDoMainTask(false);
      if (hasSideTask) manager.onFollowed({ taskState: 3 });
      lead.type = type;
      manager.awakeAutoTask();
      // The idle time is a little over 18 seconds at most, so 20 seconds are enough for one
      // continuation.
      wait(20_000);
      return actions.splice(0).length;
    };
    expect([countActions(true), countActions(false)]).toEqual([0, 1]);
    const { TASK } = OnHookType;
    // A fight for a task holds the main task back only if the player has followed a side task.
    // Without one, the fight belongs to the main task, and waiting for its boss doesn't count.
    expect([countActions(true, TASK, true), countActions(true, TASK)]).toEqual([0, 1]);
    isAimless.mockRestore();
    isForBoss.mockRestore();
    lead.type = null;
  });

  it('continues after an idle time during an automatic fight only if the player hasn’t asked for the fight', () => {
    Object.assign(model.getTaskVoById(2) ?? {}, { Automatictask: 1 });
    const isWanted = vi.spyOn(OnHookManager.prototype, 'isWanted', 'get').mockReturnValue(true);
    manager.taskId = 1;
    // He has come to this map for something else. The next main task makes that unimportant.
    journey.forgetPurpose();
    manager.taskId = 2;
    expect(journey.hasPurpose).toBe(true);
    // The player has turned the fight on while the task waited.
    lead.type = OnHookType.HOOK;
    manager.autoDoMainTask(false);
    manager.awakeAutoTask();
    wait(20_000);
    expect(actions).toEqual([]);
    // Now the fight counts as one that the player hasn't asked for, so the idle time may run out.
    // His own action after ten seconds starts it anew: ten more seconds aren't enough, but 18.2
    // are.
    isWanted.mockReturnValue(false);
    manager.awakeAutoTask();
    wait(10_000);
    // The player does something himself.
    lead.begun.run(true);
    wait(10_000);
    expect(actions).toEqual([]);
    wait(8200);
    expect(actions).toEqual(['go 2']);
    // Now he does his task during the fight that he has asked for. Somebody else has killed the boss.
    isWanted.mockReturnValue(true);
    // The task has just continued, so the fight now serves it. Even a wanted fight no longer holds
    // it back, and a second "go 2" follows.
    manager.awakeAutoTask();
    wait(18_200);
    expect(actions).toEqual(['go 2', 'go 2']);
    lead.type = null;
    isWanted.mockRestore();
  });

  it('continues after an idle time on its own map, also if a fight starts there by itself', () => {
    Object.assign(model.getTaskVoById(2) ?? {}, { Automatictask: 1 });
    const isWanted = vi.spyOn(OnHookManager.prototype, 'isWanted', 'get').mockReturnValue(true);
    // The map is set before the tasks, and the fight counts as wanted in both rounds. Only on the
    // task's own map does it not stand in the way.
    const countActions = (map: number) => {
      GConst.curSceneId = map;
      manager.taskId = 1;
      manager.taskId = 2;
      manager.autoDoMainTask(false);
      wait(18_200);
      return actions.splice(0).length;
    };
    // The task leads to the map 2.
    expect([countActions(5), countActions(2)]).toEqual([0, 1]);
    isWanted.mockRestore();
  });

  it('continues after another idle time if the player has clicked a task that only opens a window', () => {
    Object.assign(model.getTaskVoById(2) ?? {}, { Automatictask: 1 });
    manager.taskId = 1;
    manager.taskId = 2;
    manager.autoDoMainTask(false);
    // Shortly before the idle time would end. The click on the other task starts it again, which
    // the next numbers show: nothing by 17.8 seconds after the click, and the link by 18.2.
    wait(16_000);
    expect(manager.isWaiting).toBe(true);
    manager.onFollowed({ taskState: 3 });
    wait(17_800);
    expect(actions).toEqual([]);
    wait(400);
    expect(actions).toEqual(['go 2']);
  });

  // The delay is over after three seconds, but the fight goes on for six. Once the goal is
  // cleared, the waiting task needs no new delay.
  it('waits while the player fights against another player', () => {
    lead.type = OnHookType.HOOK;
    manager.taskId = 1;
    manager.taskId = 2;
    addPlayer(16, 52, 50);
    TargetSelectManager.ins().lock(16, true);
    ActExecuter.ins().goal.action = EnumPlayerAction.EXECUTE_ACTION_ATTACK_TRACE;
    wait(6000);
    expect(actions).toEqual([]);
    ActExecuter.ins().goal.reset();
    wait(1000);
    expect(actions).toEqual(['go 2']);
    lead.type = null;
  });

  it('continues after an idle time, but not while the player reads in a window', () => {
    Object.assign(model.getTaskVoById(2) ?? {}, { Automatictask: 1 });
    manager.taskId = 2;
    actions.length = 0;
    manager.autoDoMainTask(false);
    vi.spyOn(BaseSceneManager.myPlayer, 'getStateInput').mockReturnValue(StateInputType.idle);
    const shownWindows = vi.spyOn(Root, 'shownWindows', 'get').mockReturnValue([window]);
    // The mocked list says which windows are open, and this message tells listeners that one has
    // just opened.
    Observer.ins().notify(EventConsts.VIEW_OPEN, ['', window]);
    manager.awakeAutoTask();
    wait(40_000);
    expect(actions).toEqual([]);
    shownWindows.mockReturnValue([]);
    wait(6000);
    // The player opens a window shortly before the task would continue.
    shownWindows.mockReturnValue([window]);
    wait(10_000);
    expect(actions).toEqual([]);
    shownWindows.mockRestore();
    // The window has only held the task back. With the window gone, it continues within a second
    // and doesn't need another idle time.
    wait(1000);
    expect(actions).toEqual(['go 2']);
  });

  it('continues after two minutes if the player has left a window open and gone away', () => {
    manager.taskId = 1;
    manager.taskId = 2;
    const shownWindows = vi.spyOn(Root, 'shownWindows', 'get').mockReturnValue([window]);
    Observer.ins().notify(EventConsts.VIEW_OPEN, ['', window]);
    const closed = vi.spyOn(WindowManager.ins(), 'closeWindow');
    // The limit of 120 seconds lies between the two checks, at 115 and 125. The exact list of
    // closed windows proves that the player's own window isn't closed for him, only the talk with
    // an NPC.
    wait(115_000);
    expect([actions, closed.mock.calls]).toEqual([[], []]);
    wait(10_000);
    expect([actions, closed.mock.calls]).toEqual([['go 2'], [[GConst.WINDOW_MODULE_NPC_TALK]]]);
    shownWindows.mockRestore();
  });

  it('doesn’t take the player away from a dungeon, an activity, paid minutes or his cart without asking him', () => {
    const stay = vi.spyOn(IllusionStay.prototype, 'isInMultiTreasureMap').mockReturnValue(false);
    // `hold` puts the player into a place that he shouldn't leave, and `release` takes him out.
    // The six seconds in between are twice the delay, so the expected pair is 0 before the release
    // and 1 after it.
    const countActions = (hold: () => void, release: () => void) => {
      manager.taskId = 1;
      manager.taskId = 2;
      actions.length = 0;
      hold();
      wait(6000);
      const before = actions.length;
      release();
      wait(1100);
      return [before, actions.length];
    };
    const copy = CopyTypeModel.ins();
    expect([
      countActions(
        () => Object.assign(copy, { copyType: CopyType.Tower }),
        () => Object.assign(copy, { copyType: CopyType.Unknown }),
      ),
      countActions(
        () => joinRoutes.set(106, { maps: [5] }),
        () => joinRoutes.delete(106),
      ),
      countActions(
        () => stay.mockReturnValue(true),
        () => stay.mockReturnValue(false),
      ),
      countActions(
        () => Object.assign(EscortModel.ins(), { stateFlag: 1 }),
        () => Object.assign(EscortModel.ins(), { stateFlag: 0 }),
      ),
    ]).toEqual([
      [0, 1],
      [0, 1],
      [0, 1],
      [0, 1],
    ]);
    stay.mockRestore();
  });

  it('continues after the player has left a dungeon, but not after another change of maps', () => {
    const copy = CopyTypeModel.ins();
    // In the dungeon four seconds pass, so the task is already due and only held back. On a normal
    // map the change comes after two seconds, before the task is due, and cancels it.
    const changeMap = (copyType: CopyType) => {
      manager.taskId = 1;
      copy.copyType = copyType;
      manager.taskId = 2;
      wait(copyType === CopyType.Unknown ? 2000 : 4000);
      copy.copyType = CopyType.Unknown;
      Observer.ins().notify(SceneEvent.LOADING, [6]);
      wait(3100);
      return actions.splice(0);
    };
    expect([changeMap(CopyType.Tower), changeMap(CopyType.Unknown)]).toEqual([['go 2'], []]);
  });

  it('starts again when a scroll or a death has ended its way, unless the player has started something else', () => {
    manager.taskId = 1;
    manager.taskId = 2;
    wait(3100);
    // The wait covers a whole delay, because a restarted task waits for its three seconds again.
    const moveByServer = () => {
      Observer.ins().notify(SceneObjEvent.ME_FORCE_MOVE);
      wait(3100);
    };
    moveByServer();
    Observer.ins().notify(operationEvents.GET_REVIVE, [5, 1, 1]);
    wait(3100);
    // The three entries come from the delay, the scroll and the revival.
    expect(actions).toEqual(['go 2', 'go 2', 'go 2']);
    Observer.ins().notify(MyselfEvent.DOUBLE_CLICK);
    moveByServer();
    expect(actions).toHaveLength(3);
    manager.taskId = 1;
    wait(3100);
    // He has reached the NPC of the task.
    model.visited.run(7);
    moveByServer();
    // Counts only this link, because the visit to the NPC can put an opened window into the list
    // as well.
    expect(actions.filter((action) => action === 'go 1')).toHaveLength(1);
  });

  it('opens the window of a task only once, also if the player dies', () => {
    const open = vi.fn();
    textLinks.add('operate', open);
    Object.assign(model.getTaskVoById(6) ?? {}, { taskAction: '3000|operate,603,0' });
    manager.taskId = 1;
    manager.taskId = 6;
    wait(3100);
    Observer.ins().notify(operationEvents.GET_REVIVE, [5, 1, 1]);
    // Longer than the delay of three seconds, so a restart after the death would call `open` a
    // second time.
    wait(4000);
    expect(open).toHaveBeenCalledTimes(1);
  });

  it('announces to an idle player that he must click his task: once for each task, but to new players again and again', () => {
    const waits = vi.fn();
    Observer.ins().register(TaskEvent.MAIN_TASK_WAITS, waits, waits);
    vi.spyOn(BaseSceneManager.myPlayer, 'getStateInput').mockReturnValue(StateInputType.idle);
    // Returns how many reminders come in 31 seconds. Neither task 3 nor task 4 continues by
    // itself, so the player has to click, and `actions` must stay empty.
    const countReminders = (task: number, level: number) => {
      waits.mockClear();
      RoleModel.ins().info.level = level;
      manager.taskId = task;
      wait(31_000);
      return waits.mock.calls.length;
    };
    // There is no task with the last id.
    const counts = [
      countReminders(3, 20),
      countReminders(4, 19),
      countReminders(TaskTraceModel.MAX_TASK, 19),
    ];
    // At level 20 one reminder comes for the task. At level 19, where the player still counts as
    // new, a second one follows within the same time.
    expect([actions, counts]).toEqual([[], [1, 2, 0]]);
    // The player has turned the automatic fight on himself.
    const isWanted = vi.spyOn(OnHookManager.prototype, 'isWanted', 'get').mockReturnValue(true);
    lead.type = OnHookType.HOOK;
    // A fight that the player wants silences the reminder at level 20, but a new player still gets
    // both.
    expect([countReminders(3, 20), countReminders(4, 19)]).toEqual([0, 2]);
    isWanted.mockRestore();
    lead.type = null;
  });

  it('doesn’t continue a task that can be handed in, but announces that it waits for a click', () => {
    const waits = vi.fn();
    Observer.ins().register(TaskEvent.MAIN_TASK_WAITS, waits, waits);
    vi.spyOn(BaseSceneManager.myPlayer, 'getStateInput').mockReturnValue(StateInputType.idle);
    Object.assign(model.getTaskVoById(2) ?? {}, { Automatictask: 1 });
    manager.taskId = 1;
    manager.taskId = 2;
    wait(3100);
    lead.type = OnHookType.TASK;
    // 12 is the state of task 2, which is now ready to be handed in. The fight for it ends at
    // once, and neither the idle time nor the restart below may follow its link again.
    model.canSubmitTask([12]);
    Observer.ins().notify(TaskEvent.TASK_CAN_SUBMIT);
    expect(lead.type).toBeNull();
    manager.awakeAutoTask();
    wait(20_000);
    // After the server has moved the player, he starts his way to the task's target again.
    manager.autoDoMainTask(true);
    wait(4000);
    model.canSubmitTask([]);
    expect([actions, waits.mock.calls.length]).toEqual([['go 2'], 1]);
  });

  it('ends the hunt when all drops are picked up and a guide starts', () => {
    model.taskId = 6;
    // This listener is added after the manager's listener, as in the game. So the manager runs first and can end the
    // fight.
    const hunt = new Scope({});
    lead.stop.add(() => hunt.release());
    hunt.on(MyselfEvent.ITEM_NO_PICK, record('search'));
    const pickedUp = () => Observer.ins().notify(MyselfEvent.ITEM_NO_PICK);
    pickedUp();
    // The guide starts only at the second message. The manager then ends the fight, which releases
    // `hunt` before its own listener has its turn, so only the first message leads to a search.
    guide.mockReturnValueOnce(true);
    pickedUp();
    expect(actions).toEqual([['search']]);
  });

  it('shows the way back to the city after a hunt, but not on another map', () => {
    const tasks = new TrackedTasks();
    const shown = vi.fn();
    Observer.ins().register(GameEvent.GUIDE_ITEM_HUICHENG, shown, shown);
    const pickedUp = () => Observer.ins().notify(MyselfEvent.ITEM_NO_PICK);
    // Row 7 needs two kills. The function reports the kills so far, then the end of picking up,
    // and returns the total number of guides since the start of the test.
    const hunt = (kills: number) => {
      tasks.take([trace(1, 210, kills)]);
      pickedUp();
      return shown.mock.calls.length;
    };
    expect([hunt(1), hunt(2)]).toEqual([0, 1]);
    tasks.take([trace(1, 210, 1)]);
    tasks.take([trace(1, 210, 2)]);
    // The hunt is finished again, but the player changes the map before the drops are picked up.
    // The total must therefore stay at 1.
    Observer.ins().notify(SceneEvent.LOADING, [6]);
    pickedUp();
    // The server sends the list again after each killed monster. The guide must not start again each time.
    expect([shown.mock.calls.length, hunt(2)]).toEqual([1, 1]);
  });

  it('keeps the state of the last task when the new one has no row', () => {
    model.taskId = 3;
    expect([model.taskId, model.taskState]).toEqual([3, 13]);
    // The id 0 and the id 99999 have no rows, so the state 13 of task 3 stays.
    model.taskId = 0;
    model.taskId = TaskTraceModel.MAX_TASK;
    expect([model.taskId, model.taskState]).toEqual([99_999, 13]);
  });

  it('names the first condition that doesn’t hold', () => {
    model.taskId = 3;
    // Finds the rows by type and state, here tasks 3 and 4. Task 3 has an empty text instead of a
    // list of conditions and must count as free.
    const [free, task] = [13, 14].map((state) => model.getTaskVo(1, state));
    if (!free || !task) throw new Error('no row');
    expect([manager.isConditionCanDo(free), manager.getConditionDesc(free)]).toEqual([true, '']);
    // At level 20 the first condition of task 4 asks for level 50, and its number fills the text
    // "level {0}". At level 50 both conditions hold, so the description is empty.
    expect([manager.isConditionCanDo(task), manager.getConditionDesc(task)]).toEqual([false, 'level 50']);
    RoleModel.ins().info.level = 50;
    expect([manager.isConditionCanDo(task), manager.getConditionDesc(task)]).toEqual([true, '']);
  });
});

/** The last three arguments with which `executeAction` is called. */
const options = [0, null, { jump: 'fly' }];
// The fields begin with the map and the position. The player walks to x 54 but not to x 55, so
// these two rows mark where the distance becomes too great.
test.each<[string, string, unknown]>([
  [
    'starts to fight where he stands',
    '5,1,1,1',
    ['act', EnumPlayerAction.AUTO_RAND_KILL_MONSTER, 5, 1, 1, 0, ...options],
  ],
  [
    'walks to a near NPC',
    '5,54,50,2,7',
    ['act', EnumPlayerAction.TEXTLINK_TRACE_NPC, 5, 54, 50, 7, ...options],
  ],
  ['lets the server move him to a distant NPC', '5,55,50,2,7', null],
  ['lets the server move him to another map', '6,1,1,1', null],
])('to reach a target, the player %s', (_name, fields, expected) => {
  manager.reachTarget(fields.split(','), 'fly');
  // Without an expected action there must be exactly one request for a transfer, and with one
  // there must be none.
  expect([actions, requests.to(Commands.C1991).length]).toEqual(expected ? [[expected], 0] : [[], 1]);
  // Ends the way that was just begun, so that it doesn't reach into the next test.
  Observer.ins().notify(MyselfEvent.DOUBLE_CLICK);
});

// The entries of `openWin` have the form window_tab. For task 5, "5_1,6_x," opens two windows, and
// the empty piece after the last comma opens none. NPC 9 also lists window 6, but only the
// escorts' window 53 opens, with his id.
test.each<[string, number, number, unknown[]]>([
  ['to whom the task leads opens his talk', 1, 7, [['window', 60, { npcId: 7 }]]],
  [
    'to whom the task leads opens the windows of the task',
    5,
    8,
    [
      ['window', 5, ['1']],
      ['window', 6, ['x']],
    ],
  ],
  ['who offers escorts opens only that window', 1, 9, [['gate', 53, [9]]]],
  ['without windows opens his talk', 1, 10, [['gate', 60, { npcId: 10 }]]],
  ['with the window 0, which means none, opens his talk', 1, 12, [['gate', 60, { npcId: 12 }]]],
  ['without a table row opens nothing', 1, 11, []],
])('a visit to an NPC %s', (_name, task, npc, expected) => {
  model.taskId = task;
  model.clickNpc(npc);
  // The model remembers the visited NPC even if nothing opens.
  expect([actions, model.theNpcId]).toEqual([expected, npc]);
});

test('an NPC waits with his talk until the player has closed his window, but not for other pop-ups', () => {
  const popUp = { isShowing: true, hideImmediately() {} };
  addPackage('Calm', {});
  // This pop-up counts as showing during the whole test. The talk must wait for `window` but not
  // for it, or nothing would open at the end.
  whenCalm({ owner: popUp, view: { _packName: 'Calm' }, show: () => popUp, besideFights: true });
  const npc = Object.assign(new SceneNpcPro(ConfigData.ins().CreatureNpc[10]), {
    sceneID: 5,
    x: 50,
    y: 50,
  });
  vi.spyOn(ClientMovieManager.ins(), 'getNpcInfo').mockReturnValue(npc);
  window.show();
  Observer.ins().notify(EventConsts.VIEW_OPEN, ['', window]);
  model.clickNpc(10);
  wait(1000);
  expect(actions).toEqual([]);
  window.hideImmediately();
  wait(300);
  expect(actions).toEqual([['gate', 60, { npcId: 10 }]]);
  // Lets the pop-up count as closed for the tests that follow.
  popUp.isShowing = false;
});

describe('the tracked tasks', () => {
  const updates = { count: 0 };
  // Registered once for the whole group, so a test that uses the counter sets it to 0 first.
  Observer.ins().register(TaskEvent.TASK_UPDATE, updates, () => void updates.count++);
  const states = (tasks: TrackedTasks) =>
    tasks.listData.map((task) => ('task_state' in task ? task.task_state : 'edict'));

  it('announce another main task once, and remember new tasks for their effect', () => {
    const tasks = new TrackedTasks();
    model.taskId = 2;
    updates.count = 0;
    // Four entries arrive, and two are listed. No row has the state 999, and the second side task
    // is left out too.
    tasks.take([trace(1, 11), trace(16, 3), trace(16, 4), trace(1, 999)]);
    expect([states(tasks), updates.count, model.zhiXianTaskId]).toEqual([[11, 3], 1, 0]);
    // A new task is reported once and then forgotten, so the second question about 11 gets false.
    expect([tasks.takeNew(11), tasks.takeNew(11), tasks.takeNew(3)]).toEqual([true, false, true]);
    // The main task is the same and only its progress differs, which must not count as another
    // update.
    tasks.take([trace(1, 11, 1), trace(16, 3)]);
    expect([updates.count, tasks.taskEffArr]).toEqual([1, []]);
    tasks.take([]);
    // Without a main task in the list, the manager gets -1, while the model gets the id that
    // stands for the end of the tasks.
    expect([manager.taskId, model.taskId]).toEqual([-1, 99_999]);
  });

  it('hide a bounty until its conditions hold', () => {
    const tasks = new TrackedTasks();
    tasks.take([trace(18, 9), trace(1, 11)]);
    expect(states(tasks)).toEqual([11]);
    RoleModel.ins().info.level = 60;
    // A higher level alone doesn't change the list. The bounty asks for level 60 and is added by
    // this call, behind the main task.
    tasks.addPossibleBounty();
    expect(states(tasks)).toEqual([11, 9]);
  });

  it('list an edict first when its reward can be claimed, and last otherwise', () => {
    const receiveEdicts = (kills: number) =>
      receive(Commands.C2764, (bytes) =>
        bytes.writeUTFString(
          JSON.stringify({ token: [[70, 1, 2, 1]], pickup_task: 1, kill_num: kills, reward_count: 3 }),
        ),
      );
    const tasks = new TrackedTasks();
    receiveEdicts(0);
    tasks.take([trace(1, 11), trace(model.ReincarnaType, 5)]);
    expect(states(tasks)).toEqual([11, 5, 'edict']);
    // The message with 2 in its first field leaves the number of kills alone. The one with 1 sets
    // it to 2, which makes the reward ready and moves the edict to the front.
    receive(Commands.C2765, (bytes) => bytes.writeInt32(2).writeInt32(2));
    expect(EdictTaskModel.ins().killCount).toBe(0);
    receive(Commands.C2765, (bytes) => bytes.writeInt32(1).writeInt32(2));
    tasks.updateEdict();
    // `_zhuanShengIdx` is the place of the reincarnation task. It must move with the list: 2
    // behind the edict and the main task, and 1 once the edict is gone.
    expect([states(tasks), tasks._zhuanShengIdx]).toEqual([['edict', 11, 5], 2]);
    EdictTaskModel.ins().rewardCount = 0;
    tasks.updateEdict();
    expect([states(tasks), tasks._zhuanShengIdx]).toEqual([[11, 5], 1]);
  });
});

describe('a click on a task', () => {
  const lists = { part: () => null };

  it('follows its link, hands it in, or opens the window with the reward of a bounty', () => {
    bounty.mockReturnValue(0);
    model.taskId = 1;
    runTask(trace(1, 11), lists);
    expect(actions).toEqual(['go 11']);
    // The states 11 and 9 can now be handed in, so the same click as before sends a request
    // instead of following the link.
    receive(Commands.C2800, (bytes) => bytes.writeInt32(0).writeInt32(11).writeInt32(9));
    runTask(trace(1, 11), lists);
    expect(requests.to(Commands.C2800)).toEqual([[11, 0, 0, 0]]);
    runTask(trace(18, 9), lists);
    // The bounty is in the list, too, but the state 0 of its reward leads to the window. With the
    // state 1 the click hands it in, which makes two requests in all.
    expect(actions.at(-1)).toEqual(['gate', GConst.WINDOW_OFFER_REWARD, { tab: 1, subTab: 3 }]);
    bounty.mockReturnValue(1);
    runTask(trace(18, 9), lists);
    expect(requests.to(Commands.C2800)).toHaveLength(2);
    // A list without states replaces the old one instead of adding to it.
    receive(Commands.C2800, (bytes) => bytes.writeInt32(0));
    expect(model.submitTask).toEqual([]);
  });
});

describe('the service', () => {
  it('doesn’t ask for the free healings again before the answer', () => {
    service.askForFreeHealings();
    service.askForFreeHealings();
    expect(requests.to(Commands.C1408)).toHaveLength(1);
    // Two healings are free. The answer 0 to a healing uses up one of them without another
    // question to the server.
    receive(Commands.C1408, (bytes) => bytes.writeUint32(2));
    receive(Commands.C1407, (bytes) => bytes.writeByte(0));
    expect(model.zhiLiaoNum).toBe(1);
  });

  it('remembers the guides that the server opens, except some', () => {
    const openGuide = (id: number) =>
      receive(Commands.C1988, (bytes) =>
        bytes.writeUint16(id).writeUint8(3).writeInt32(0).writeUTFString(''),
      );
    openGuide(11);
    expect([GConst.arrowIndex, GConst.guidesOpen[11]]).toEqual([3, true]);
    // Guide 42 is one of the exceptions: it isn't remembered, and the arrow's number goes back to
    // 0 although the message says 3.
    openGuide(42);
    expect([GConst.arrowIndex, GConst.guidesOpen[42]]).toEqual([0, undefined]);
  });

  it('marks the NPC of the main task, and ignores texts that can’t be parsed', () => {
    receive(Commands.C1984, (bytes) => bytes.writeUTFString('[{"id":1,"type":11,"status":0}]'));
    // Both broken texts come after a good one, so the NPC of task 1 must still be marked at the
    // end.
    receive(Commands.C1984, (bytes) => bytes.writeUTFString('[{'));
    receive(Commands.C2001, (bytes) => bytes.writeUTFString('{'));
    expect(manager.currTagNpdId).toBe(7);
  });

  it('sends the option of a link in a talk', () => {
    // The values come from the text of a link and are strings. The request needs numbers: the NPC
    // in the first field and the option in the fifth.
    Observer.ins().notify(operationEvents.SEND_M2402, ['7', '2']);
    expect(requests.to(Commands.C1982)).toEqual([[7, 0, 0, 0, 2, 0, 0, 0]]);
  });
});
