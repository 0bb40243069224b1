/*
 * Plays whole walks and fights of the own player and checks which steps and attacks he sends, in
 * which order and from which cells. Two things take the server's place: a replaced `sendMove`
 * records each step in `moves` and queues its answer, and `run` delivers the queued answers while
 * it lets the clock advance. A test therefore starts an action, lets time pass with `run`, and
 * then compares `moves`, `strikes` or the player's cell. Managers, models and `GConst` are shared
 * by all the tests, so `beforeEach` sets up the map and the player's actions anew, and `afterEach`
 * lets a step that still lasts come to its end.
 */
import { afterEach, beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest';
import { addMonster, addPlayer, openMap } from '../../../tests/scene';
import { ConfigData } from '../../core/ConfigData';
import { EnumPlayerAction, JobEnum, SKillStateEnum, SkillLockType } from '../../core/enums';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Direction, StateInputType } from '../../core/kinds';
import { Logger, LogLevel } from '../../core/Logger';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { Clock } from '../../engine';
import { StateInput } from '../../figures/avatar/StateInput';
import { PoolAnimation } from '../../figures/PoolAnimation';
import { SceneCollectPro } from '../../figures/records';
import { SceneUnit } from '../../figures/SceneUnit';
import { ZelAstar } from '../../grid/ZelAstar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { IllusionStay } from '../../model/map/IllusionStay';
import { journey } from '../../model/map/journey';
import { PKLootModel } from '../../model/map/PKLootModel';
import { PKLootService } from '../../model/map/PKLootService';
import { RoleModel } from '../../model/role/RoleModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { SiegeWarModel } from '../../model/war/SiegeWarModel';
import { SOCKET_CLOSE } from '../../net/CSSocket';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneObjEvent } from '../../world/events';
import { lead, OnHookType } from '../../world/lead';
import { ObjetManager } from '../../world/ObjetManager';
import type { PlayerMyself } from '../../world/PlayerMyself';
import { SceneService } from '../../world/SceneService';
import { OnHookManager } from '../auto/OnHookManager';
import { BattleManager } from '../battle/BattleManager';
import { BattleService } from '../battle/BattleService';
import { WindShadowSkill } from '../battle/WindShadowSkill';
import { KeyboardManager } from '../input/KeyboardManager';
import { NewSkillManager } from '../skill/NewSkillManager';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { ActExecuter } from './ActExecuter';
import { ActMyseflManager } from './ActMyseflManager';

const {
  TEXTLINK_TRACE_SCENE,
  TEXTLINK_TRACE_NPC,
  TEXTLINK_TRACE_COLLECT,
  EXECUTE_ACTION_ATTACK_TRACE,
  EXECUTE_MOVE_ONECE_DIR,
  EXECUTE_ACTION_CLEAR,
} = EnumPlayerAction;
/**
 * The map on which the player walks. The NPC and the gate in the tables of `beforeEach` carry the
 * same number, so they belong to this map; any other number in a test means a journey to another
 * map.
 */
const SCENE = 5;

const actions = () => ActMyseflManager.ins();
/**
 * Lets time pass in frames of 50 milliseconds, rounded up to whole frames. The answers are
 * delivered before each frame, so a step that begins in one frame is answered at the start of the
 * next. `splice(0)` empties the queue first: if an answer starts another step, the answer to that
 * one waits for the next round instead of being delivered in this one.
 */
const run = (milliseconds: number) => {
  for (let left = milliseconds; left > 0; left -= 50) {
    for (const reply of answers.splice(0)) reply();
    Clock.step(50);
  }
};
/**
 * Starts a walk as a link in a text does. With another scene than the present one it becomes a
 * journey, which has to find a portal first.
 */
const walkTo = (x: number, y: number, scene = SCENE) =>
  actions().executeAction(TEXTLINK_TRACE_SCENE, scene, x, y);

let me: PlayerMyself;
/**
 * The cells of all steps that were sent to the server, in order. Tests replace the array when only
 * later steps matter.
 */
let moves: [x: number, y: number][];
/** How the server answers a step. By default it accepts the step. */
let answerStep: (x: number, y: number, type: number) => void;
/**
 * Answers that the server still owes. A test can empty the array to lose an answer, or call
 * `Clock.step` directly to let time pass without one.
 */
let answers: (() => void)[];
let tip: MockInstance<typeof notices.tip>;

/**
 * Reports the player's cell as the server does. If it is the cell that he is walking to, the step
 * is confirmed; any other cell counts as a correction, and he walks there.
 */
const acceptStep = (x: number, y: number, type: number) =>
  Observer.ins().notify(SceneObjEvent.SECENE_MOVE_ME, [GConst.MYID, x, y, type]);

beforeEach(() => {
  Logger.Level = LogLevel.Warn;
  ConfigData.reset();
  // `Index` gives the position of each column in the rows of `Data`. So NPC 70 stands on cell (56,
  // 50) with an `npcDis` of 3, and the gate on cell (50, 44) leads to map 6, where the player
  // arrives on (10, 12).
  ConfigData.setConfig({
    CreatureNpc: {
      Index: { id: 0, map: 1, x: 2, y: 3, name: 4, displayId: 5, npcDis: 6, topY: 7 },
      Data: { 70: [70, SCENE, 56, 50, 'smith', 1, 3, 100] },
    },
    WorldMapJump: {
      Index: { entry: 0, screenId: 1, repopX: 2, repopY: 3, name: 4, jScreenId: 5, jRepopX: 6, jRepopY: 7 },
      Data: { 1: [1, SCENE, 50, 44, 'gate', 6, 10, 12] },
    },
  });
  GConst.curSceneId = SCENE;
  GConst.MYJOB = RoleModel.ins().info.job = JobEnum.Warrior;
  // The player begins on cell (50, 50), from which the expected cells of the tests are counted.
  me = openMap();
  moves = [];
  answers = [];
  answerStep = acceptStep;
  // The answer is queued and not given at once, because `Steps` must be seen to wait for it. The
  // queued function reads `answerStep` only when it is delivered, so a test that changes
  // `answerStep` also changes the answers that are still waiting.
  vi.spyOn(SceneService.prototype, 'sendMove').mockImplementation((x, y, type) => {
    moves.push([x, y]);
    answers.push(() => answerStep(x, y, type));
  });
  tip = vi.spyOn(notices, 'tip').mockReturnValue();
  actions().reset();
  actions().start();
});
// The order matters. The goal is cleared first, then a second passes so that a step of 450
// milliseconds can end and be answered. The mocks are restored last, because until then a step
// could still call `sendMove`.
afterEach(() => {
  actions().executeAction(EXECUTE_ACTION_CLEAR);
  run(1000);
  vi.restoreAllMocks();
});

describe('walking', () => {
  // The way is five cells long, so it takes steps of two, two and one. After 100 milliseconds the
  // logical cell is already 52, though the figure is still on its way: the cell changes when a
  // step begins, not when it ends.
  it('runs to a cell with two cells in each step, and stops there', () => {
    walkTo(55, 50);
    run(100);
    expect([me.getStateInput(), me.logicPos]).toEqual([StateInputType.run, { x: 52, y: 50 }]);
    run(2000);
    expect(moves).toEqual([
      [52, 50],
      [54, 50],
      [55, 50],
    ]);
    // The figure stops in the middle of the cell. Cells are 56 pixels wide, so the middle of cell
    // 55 is at 55.5 * 56 = 3108.
    expect([me.getStateInput(), me.x]).toEqual([StateInputType.idle, 55.5 * 56]);
  });

  it('starts after a countdown that held the player, even if his figure still has the pose of its last cast', () => {
    lead.isLock = true;
    me.handState(StateInput.create(StateInputType.magic, Direction.rightTop, null, true));
    walkTo(54, 50);
    // The pose remains but its animation no longer plays. The old pose alone mustn't keep the
    // player from walking once the lock is gone.
    vi.spyOn(me, 'isPlaying').mockReturnValue(false);
    run(1000);
    expect([moves, me.getStateInput()]).toEqual([[], StateInputType.magic]);
    lead.isLock = false;
    walkTo(54, 50);
    run(1000);
    expect(moves.at(-1)).toEqual([54, 50]);
  });

  // Death has to end both the automatic way and the steps that are still planned. The end of an
  // animation, raised by hand here, mustn't bring the dead figure back to another pose.
  it('ends when the player dies', () => {
    walkTo(70, 50);
    run(100);
    expect(OnHookManager.ins().isAutoPath).toBe(true);
    BattleManager.ins().onDead(GConst.MYID, 52, 50, 0, 0);
    expect([OnHookManager.ins().isAutoPath, ActExecuter.ins().agenda.length]).toEqual([false, 0]);
    me.parts.body.raise('complete');
    expect(me.getStateInput()).toBe(StateInputType.dead);
  });

  // A step nearly always ends between two frames, and the time left over must count for the next
  // step. The frames add up to 1275 milliseconds, in which three steps begin. If the rest were
  // lost, up to 16 milliseconds or about 4 pixels would be missing after each step, which is more
  // than the 2 pixels allowed here.
  it('moves evenly from step to step, whatever the length of the frames', () => {
    walkTo(62, 50);
    const start = me.x;
    let elapsed = 0;
    // Doesn't use `run`, because its frames all have the same length. Each entry is the distance
    // in pixels between the figure and the place where an even movement would have brought it.
    const late = Array.from({ length: 100 }, (_, frame) => {
      for (const reply of answers.splice(0)) reply();
      Clock.step([16, 11, 15, 9][frame % 4]);
      elapsed += [16, 11, 15, 9][frame % 4];
      // In 450 milliseconds the player moves two cells, which are 112 pixels. Only whole pixels show.
      return Math.abs(me.x - start - (elapsed * 112) / 450);
    });
    expect(moves.length).toBeGreaterThan(2);
    expect(Math.max(...late)).toBeLessThan(2);
  });

  it('follows a click that comes before the server has answered the last step', () => {
    walkTo(58, 50);
    // Steps the clock directly, so that the answer to the first step remains in the queue and the
    // click comes while the player is still locked.
    Clock.step(10);
    vi.spyOn(me, 'isChangeDirAtMyPos').mockReturnValue(false);
    actions().executeAction(EnumPlayerAction.MOUSE_CLICK_TARGET_MOVE, SCENE, 52, 56);
    run(2500);
    expect(me.logicPos).toEqual({ x: 52, y: 56 });
  });

  // The effect is created on the new map, after the reset. The forced position that follows clears
  // up after a walk, and must not take this effect for the mark of the earlier click: it has to
  // keep its parent.
  it('removes the mark of a click when the player leaves the map, but no effect of the next map', () => {
    SceneUnit.recycleHandler = PoolAnimation.recycle;
    vi.spyOn(me, 'isChangeDirAtMyPos').mockReturnValue(false);
    actions().executeAction(EnumPlayerAction.MOUSE_CLICK_TARGET_MOVE, SCENE, 52, 56);
    actions().reset();
    openMap();
    const light = BaseSceneManager.assets.playEffect('light', 0, 0, true);
    ActExecuter.ins().getForcePos(50, 50);
    expect(light.parent).not.toBeNull();
  });

  // The first step to (52, 50) is under way when the goal changes. It is finished, and the new way
  // goes on from there in full steps of two cells down to (52, 58).
  it('turns during a fight without skipping a step', () => {
    lead.type = OnHookType.HOOK;
    walkTo(60, 50);
    run(100);
    walkTo(52, 58);
    run(2500);
    lead.type = null;
    expect(moves).toEqual([50, 52, 54, 56, 58].map((y) => [52, y]));
  });

  // The step that was already sent is still counted, hence one move. What was planned after it has
  // to vanish from the agenda, or the player would walk on later.
  it('forgets the remaining steps when the player can’t move any more during a fight', () => {
    lead.type = OnHookType.HOOK;
    walkTo(58, 50);
    run(100);
    me.updateState(5);
    run(1000);
    lead.type = null;
    expect([moves.length, ActExecuter.ins().agenda.length]).toEqual([1, 0]);
  });

  // The step is over after 450 milliseconds, yet after 1500 only one has been sent, because no
  // answer came. The late answer alone then sets the walk going again.
  it('waits for the server’s answer before the next stepStep', () => {
    answerStep = () => {};
    walkTo(54, 50);
    run(1500);
    expect(moves).toHaveLength(1);
    answerStep = acceptStep;
    acceptStep(52, 50, 2);
    run(1500);
    expect(me.logicPos).toEqual({ x: 54, y: 50 });
  });

  // A small correction and a teleport are told apart. After (50, 51), or a forced move to (48,
  // 50), the player is near his way and still reaches his goal from the new cell. After (20, 20)
  // the old goal is given up, and he stays where he is.
  it('finds a new way after the server has corrected the player’s cell, but forgets the goal after a teleport', () => {
    answerStep = (_x, _y, type) => acceptStep(50, 51, type);
    walkTo(54, 50);
    run(200);
    expect(me.logicPos).toEqual({ x: 50, y: 51 });
    answerStep = acceptStep;
    run(2500);
    expect(me.logicPos).toEqual({ x: 54, y: 50 });
    walkTo(58, 50);
    ActExecuter.ins().getForcePos(48, 50);
    run(4000);
    expect(me.logicPos).toEqual({ x: 58, y: 50 });
    walkTo(54, 50);
    // Loses the answer to the step that has just begun. Otherwise it would arrive after the
    // teleport and call the player back to the old place.
    answers = [];
    acceptStep(20, 20, 3);
    run(1500);
    expect(me.logicPos).toEqual({ x: 20, y: 20 });
  });

  // All cells of the house are blocked, and the click hits its middle. The player goes as far as
  // the last free cell on his side, which is 53, as the house begins at 54.
  it('leads up to a house that was clicked', () => {
    vi.spyOn(me, 'isChangeDirAtMyPos').mockReturnValue(false);
    for (let x = 54; x <= 60; x++) {
      for (let y = 46; y <= 54; y++) ZelAstar.setDynamicBlock(x, y, true);
    }
    actions().executeAction(EnumPlayerAction.MOUSE_CLICK_TARGET_MOVE, SCENE, 57, 50);
    run(2500);
    expect(me.logicPos).toEqual({ x: 53, y: 50 });
  });

  // Each refusal puts the player back on his first cell, and he tries again. In 4000 milliseconds
  // there are 80 frames, so without growing pauses he would send far more than ten steps. The goal
  // survives all refusals, as the last check shows.
  it('waits longer after each step that the server refuses', () => {
    answerStep = () => ActExecuter.ins().getForcePos(50, 50);
    walkTo(54, 50);
    run(4000);
    expect([moves.length < 10, me.logicPos.x]).toEqual([true, 50]);
    answerStep = acceptStep;
    run(1500);
    expect(me.logicPos.x).toBeGreaterThan(50);
  });

  // After 550 milliseconds the second step, to 54, is under way. The skill then puts the player on
  // 46, so the third step has to lead to 48. If it were still planned from the old cell, it would
  // lead to 56.
  it('continues from the cell to which a skill has moved the player', () => {
    walkTo(60, 50);
    run(550);
    WindShadowSkill.ins().onResponse(GConst.MYID, Direction.left, 46, 50, 281);
    run(2000);
    expect(moves[2]).toEqual([48, 50]);
  });

  // The wall covers only seven cells, so a way around its ends exists. The second goal is a free
  // cell inside a closed ring of blocked ones: the search must fail before anything is sent, not
  // after a few steps.
  it('leads around a wall, and doesn’t start if no way exists', () => {
    for (let y = 47; y <= 53; y++) ZelAstar.setDynamicBlock(52, y, true);
    walkTo(54, 50);
    run(5000);
    expect(me.logicPos).toEqual({ x: 54, y: 50 });
    moves = [];
    for (let x = 69; x <= 71; x++) {
      for (let y = 69; y <= 71; y++) ZelAstar.setDynamicBlock(x, y, x !== 70 || y !== 70);
    }
    walkTo(70, 70);
    run(500);
    expect(moves).toEqual([]);
  });

  // The player is sent to (10, 12), the cell that the gate's row names, and not to the goal of the
  // walk on the other map. No row leads to map 99, so that walk ends with a message. The count of
  // one also shows that the first walk gave none.
  it('leads through the portal to another map, and tells the player if there is none', () => {
    const transfer = vi.spyOn(SceneService.prototype, 'goOtherMap').mockReturnValue(true);
    walkTo(30, 30, 6);
    run(3000);
    expect(transfer).toHaveBeenCalledWith(6, 10, 12);
    walkTo(30, 30, 99);
    expect(tip).toHaveBeenCalledTimes(1);
  });

  // The cell to which the player goes to pick something up is that of the gate itself. Standing on
  // it mustn't take him away while he fights for a task; only a journey has the other map as its
  // goal.
  it('passes a portal without leaving the map during a fight for a task, and forgets the other map when the player dies', () => {
    const transfer = vi.spyOn(SceneService.prototype, 'goOtherMap').mockReturnValue(true);
    lead.type = OnHookType.TASK;
    addMonster(12, 50, 43);
    actions().executeAction(EnumPlayerAction.EXECUTE_ACTION_PICK, SCENE, 50, 44, 1);
    run(2500);
    lead.type = null;
    expect([me.logicPos, transfer.mock.calls.length]).toEqual([{ x: 50, y: 44 }, 0]);
    walkTo(30, 30, 6);
    expect(journey.goal).toBe(6);
    lead.died.run();
    expect([journey.goal, ActExecuter.ins().goal.isEmpty]).toEqual([0, true]);
  });

  // The journey has an empty `travel`, so it does nothing by itself and only the action under test
  // can end it. It is started anew before each action, because the one before may have ended it.
  it('forgets the journey when the player does something else, but keeps it during automatic actions', () => {
    const startJourney = () => journey.travelTo({ map: 6, travel: () => {}, onArrival: () => {} });
    const goals = [
      () => actions().automatically(() => actions().executeAction(TEXTLINK_TRACE_SCENE, SCENE, 52, 50)),
      () => actions().executeAction(EnumPlayerAction.EXECUTE_ACTION_PICK, SCENE, 52, 50, 1),
      () => walkTo(54, 50),
      () => ActExecuter.ins().stepToward(Direction.right),
      () => actions().executeAction(TEXTLINK_TRACE_NPC, 0, 0, 0, 70),
    ].map((act) => {
      startJourney();
      act();
      run(1500);
      return journey.goal;
    });
    expect(goals).toEqual([6, 6, 0, 0, 0]);
    // The player may click the NPC again who takes him to the other map.
    const talk = () => actions().executeAction(TEXTLINK_TRACE_NPC, 0, 0, 0, 70);
    // Takes the player away from the NPC, so that talking to him needs a walk and there is a step
    // during which the other actions can be tried.
    walkTo(44, 50);
    run(3000);
    journey.travelTo({ map: 6, travel: talk, onArrival: () => {} });
    run(300);
    const begun = vi.spyOn(lead.begun, 'run');
    talk();
    // During a step, an attack into the air has no effect.
    const attackAir = () =>
      actions().executeAction(EnumPlayerAction.EXECUTE_ACTION_ATTACK_NULL, SCENE, 52, 50);
    attackAir();
    // The same NPC may also lead to the goal of a new journey.
    journey.travelTo({ map: 6, travel: talk, onArrival: () => {} });
    // The two calls come from the two talks, the click and the new journey. The attack into the
    // air between them adds none, because a step lasted. After the walk has ended, the same attack
    // does count.
    expect([journey.goal, begun.mock.calls]).toEqual([
      6,
      [
        [true, true],
        [true, false],
      ],
    ]);
    run(5000);
    attackAir();
    expect(begun).toHaveBeenLastCalledWith(false);
  });

  // The wall lies directly above the way. One key pushes the player against it, so he gets nowhere
  // else and the journey goes on to 62. The other key leads him down to y = 54, which counts as
  // his own decision and ends the journey.
  it.each([
    ['keeps the journey after a key has led the player against a wall', 87, { x: 62, y: 50 }, 6],
    ['forgets the journey when a key leads the player away', 83, { x: 52, y: 54 }, 0],
  ])('%s', (_what, key, end, bound) => {
    for (let x = 50; x < 60; x++) {
      for (const y of [48, 49]) ZelAstar.setDynamicBlock(x, y, true);
    }
    // Puts the key straight into the private set of held keys, so it stays down for as long as the
    // test needs, without events from a keyboard.
    const held = Reflect.get(KeyboardManager.ins(), 'held') as Set<number>;
    journey.travelTo({ map: 6, travel: () => walkTo(62, 50), onArrival: () => {} });
    run(100);
    held.add(key);
    run(1200);
    held.clear();
    run(5000);
    // The length of each step, as the larger of its two differences; the first one is measured
    // from (50, 50). No step may be longer than two cells. A greater value would mean that a step
    // was planned from a cell on which the player no longer was.
    const longest = moves.map(([x, y], i) =>
      Math.max(...[x - (moves[i - 1]?.[0] ?? 50), y - (moves[i - 1]?.[1] ?? 50)].map(Math.abs)),
    );
    expect([me.logicPos, journey.goal, Math.max(...longest)]).toEqual([end, bound, 2]);
  });

  // Stopping the figure leaves the logical cell at 52, to which the first step led. The next step
  // must therefore be allowed, although the last one never reached its end, and must lead from 52
  // to 54.
  it('lets the player steer on after his figure was stopped between two cells', () => {
    const executer = ActExecuter.ins();
    executer.stepToward(Direction.right);
    run(100);
    executer.resetIdel();
    run(500);
    executer.stepToward(Direction.right);
    expect(moves.map(([x]) => x)).toEqual([52, 54]);
  });

  // No way can end on a blocked cell, so the walk has to end beside it. Reaching the neighbouring
  // cell must be enough to start the hunt, once and with the number from the action.
  it('leads up to a boss whose cell is blocked', () => {
    const hunt = vi.spyOn(OnHookManager.ins(), 'autoKillMonsterByEntery').mockReturnValue();
    ZelAstar.setDynamicBlock(55, 50, true);
    actions().executeAction(EnumPlayerAction.KILL_MONSTER_ENTRYID, SCENE, 55, 50, 9);
    run(3000);
    expect([me.logicPos, hunt.mock.calls]).toEqual([{ x: 54, y: 50 }, [[9]]]);
  });

  it('stops beside an NPC', () => {
    walkTo(56, 50);
    run(3000);
    expect(me.logicPos).toEqual({ x: 55, y: 50 });
  });

  // At first only the cell of the chest is known. The chest itself appears after 600 milliseconds,
  // while the player is on his way. He must stop beside it, on 59, and ask for it exactly once.
  it('leads to a chest that is too far away to be shown, and lets the player dig it up', () => {
    const CHEST = 900;
    GConst.curSceneId = GConst.SCENE_LOOT_MAP;
    vi.spyOn(PKLootModel.ins(), 'getHasTimes').mockReturnValue(1);
    const dig = vi.spyOn(PKLootService.ins(), 'reqCollectTime').mockReturnValue();
    actions().executeAction(TEXTLINK_TRACE_COLLECT, GConst.curSceneId, 60, 50, CHEST);
    run(600);
    ObjetManager.ins().getObjAppear(Object.assign(new SceneCollectPro(), { id: CHEST, x: 60, y: 50 }));
    run(3000);
    expect([moves.at(-1), dig.mock.calls]).toEqual([[59, 50], [[CHEST]]]);
  });

  // The gate in the tables leads to map 6, so a walk there keeps its link for later. No gate leads
  // to map 7, so the goal is emptied at once while the journey remains.
  it('keeps the link that takes the player there at once, until another walk starts', () => {
    const { goal } = ActExecuter.ins();
    actions().executeAction(TEXTLINK_TRACE_SCENE, 6, 30, 30, 0, 0, null, { jump: 'fly' });
    const jumps = [goal.jump];
    walkTo(54, 50);
    jumps.push(goal.jump);
    expect(jumps).toEqual(['fly', '']);
    // If no portal leads there, the link takes the player there, and the journey goes on.
    const goWithoutPortal = () => {
      actions().executeAction(TEXTLINK_TRACE_SCENE, 7, 30, 30, 0, 0, null, { jump: 'fly' });
      return [goal.isEmpty, journey.goal];
    };
    expect(goWithoutPortal()).toEqual([true, 7]);
    // If the player is asked first whether he wants to leave, the journey only starts when he agrees.
    const leaving = vi.spyOn(IllusionStay.ins(), 'isInMultiTreasureMap').mockReturnValue(true);
    const choose = vi.spyOn(notices, 'choose').mockReturnValue();
    // The journey to map 7 had begun a moment before. The 0 shows that it is dropped while the
    // question is open; running the third argument of `choose`, the player's consent, sets it
    // again.
    expect(goWithoutPortal()).toEqual([true, 0]);
    leaving.mockReturnValue(false);
    choose.mock.lastCall?.[2].run();
    expect(journey.goal).toBe(7);
    journey.cancel();
  });

  // The talk needs a distance of at most 3. With steps of two cells the player is 4 cells away on
  // 52 and 2 cells away on 54, so he stops on 54 and never on 53.
  it('stops at the distance from which an NPC talks', () => {
    const talk = vi.spyOn(TaskTraceModel.ins(), 'clickNpc').mockReturnValue();
    actions().executeAction(TEXTLINK_TRACE_NPC, 0, 0, 0, 70);
    run(2500);
    expect(me.logicPos).toEqual({ x: 54, y: 50 });
    expect(talk.mock.calls).toEqual([[70]]);
  });
});

// The pointer is first held over the cell that the player is just reaching. He has to stay there,
// which shows that the click on 62 is forgotten. Then the pointer moves down, and he must follow,
// although he had no step to take before.
it('forgets the goal of a click when the player steers, and follows the pointer across the player’s own cell', () => {
  actions().executeAction(EnumPlayerAction.MOUSE_CLICK_TARGET_MOVE, SCENE, 62, 50);
  run(300);
  const clears = vi.fn();
  Observer.ins().register(operationEvents.NAVIGATION_CLEAR, clears, clears);
  // Both mocks read this object at each call, so changing `y` later moves the pointer without new
  // mocks.
  const pointer = { x: 52, y: 50 };
  vi.spyOn(BaseSceneManager.assets, 'getMouseLogicPos').mockImplementation(() => pointer as never);
  vi.spyOn(BaseSceneManager.assets, 'getMousePos').mockImplementation(
    () => ({ ...ZelMapUtil.toLocalByXY(pointer.x, pointer.y) }) as never,
  );
  BaseSceneManager.isWorking = true;
  lead.isMouseDown = lead.isMouseDownHold = true;
  run(1500);
  expect(me.logicPos).toEqual({ x: 52, y: 50 });
  expect(clears).toHaveBeenCalled();
  Observer.ins().offAllCaller(clears);
  pointer.y = 54;
  run(1500);
  lead.isMouseDown = lead.isMouseDownHold = false;
  run(1500);
  expect(me.logicPos).toEqual({ x: 52, y: 54 });
});

// The goal is two cells away, and `getAMoveInfoToPoint` only takes two cells at once if the
// distance is greater than 2. So the step leads to 49, and no second one may follow to 48.
it('takes one step for each press of a key', () => {
  const step = ActExecuter.ins().getAMoveInfoToPoint(50, 48);
  if (!step) throw new Error('no step');
  step.action = EXECUTE_MOVE_ONECE_DIR;
  ActExecuter.ins().execute(step);
  run(1000);
  expect([moves, me.getStateInput()]).toEqual([[[50, 49]], StateInputType.idle]);
});

// Each call goes on from where the last one ended: 50 to 52, then 52 to 53. From 53 the far cell
// 55 is blocked, so the step is cut to 54. From 54 both cells ahead are blocked, and nothing is
// sent.
it('takes steps of two cells for keys and the joystick, and leads around figures', () => {
  const step = (most: 1 | 2) => {
    moves = [];
    ActExecuter.ins().stepToward(Direction.right, most);
    run(600);
    return moves;
  };
  expect([step(2), step(1)]).toEqual([[[52, 50]], [[53, 50]]]);
  ZelAstar.setDynamicBlock(55, 50, true);
  expect(step(2)).toEqual([[54, 50]]);
  ZelAstar.setDynamicBlock(56, 50, true);
  expect([step(2), step(1)]).toEqual([[], []]);
  // The player can walk through his own beast, unless another figure stands on the same cell.
  addMonster(9, 55, 50, { ownerId: GConst.MYID });
  // As long as the stranger shares the cell with the beast, it blocks the way. Once it is gone,
  // the player walks onto the beast's cell, but no farther, because 56 is still blocked.
  const stranger = addMonster(10, 55, 50);
  expect(step(2)).toEqual([]);
  stranger.logicPos.x = 60;
  expect(step(2)).toEqual([[55, 50]]);
});

it('keeps the player in the safe area before a siege begins', () => {
  GConst.curSceneId = GConst.SCENE_GC_W;
  vi.spyOn(SiegeWarModel.ins(), 'isGuildWarPreShowTime').mockReturnValue(true);
  vi.spyOn(BaseSceneManager.assets, 'getMouseLogicPos').mockReturnValue({ x: 90, y: 90 });
  // Only cells 51 and 52 are safe. The first step ends on 52 and is allowed; the second would end
  // on 54 and is refused with one message.
  ZelAstar.setSafePoints(new Map([51, 52].map((x) => [`${x}_50`, { x, y: 50 }])));
  for (const direction of [Direction.right, Direction.right]) {
    ActExecuter.ins().stepToward(direction, 2);
    run(600);
  }
  // The safe cells aren't a mock, so `restoreAllMocks` wouldn't remove them for the tests that
  // follow.
  ZelAstar.setSafePoints(new Map());
  expect([moves, tip.mock.calls.length]).toEqual([[[52, 50]], 1]);
});

// The step that was under way ends, but none may be added after it, though the goal is still 16
// cells or more away.
it('stops the player when the connection is lost', () => {
  walkTo(70, 50);
  run(100);
  Observer.ins().notify(SOCKET_CLOSE);
  moves = [];
  run(2000);
  expect([me.getStateInput(), moves]).toEqual([StateInputType.idle, []]);
});

describe('attacking', () => {
  let strikes: number[][];
  // Replaces the sending of attacks, so each one leaves a row in `strikes`: the skill, the
  // player's cell, the number of the target and the target's cell. Any number yields the same
  // skill unless a test says otherwise. Without `continueAttack` a click gives one attack, which
  // makes the rows countable.
  beforeEach(() => {
    strikes = [];
    vi.spyOn(BattleService.prototype, 'sendSkillAttack').mockImplementation((...strike) => {
      strikes.push(strike);
    });
    const skill = { id: 101, groupId: 101, sr: 2, cfgInfo: {} };
    vi.spyOn(SkillModel.ins().records, 'getSkill').mockReturnValue(skill as never);
    vi.spyOn(SkillModel.ins().learned, 'getSkillIdByGroup').mockReturnValue(101);
    SettingModel.ins().data.continueAttack = false;
  });

  // Locks the target first and then attacks it where it stands now. The cell is read only once
  // here, so a target that moves later has to be followed by the code under test.
  const attack = (id: number) => {
    TargetSelectManager.ins().lock(id, true);
    const { x, y } = TargetSelectManager.ins().getLockObj()?.logicPos ?? { x: 0, y: 0 };
    actions().executeAction(EXECUTE_ACTION_ATTACK_TRACE, SCENE, x, y, id);
  };

  // At a distance of two cells the attack is sent at once, without a step. The second monster is
  // three cells away from 52, so one more step of two cells is needed, and the attack comes from
  // 54.
  it('lets a warrior attack from two cells away, and walk there first', () => {
    addMonster(12, 52, 50);
    attack(12);
    expect([moves, strikes]).toEqual([[], [[101, 50, 50, 12, 52, 50]]]);
    run(1000);
    addMonster(13, 55, 50);
    attack(13);
    run(1500);
    expect(moves).toEqual([
      [52, 50],
      [54, 50],
    ]);
    expect(strikes.at(-1)).toEqual([101, 54, 50, 13, 55, 50]);
  });

  it('forgets an attack that waits for the end of a step when another action starts', () => {
    addMonster(12, 70, 50);
    // Tells whether the attack has survived `then`. After everything has come to rest, the player
    // takes one step to the left. If the attack were still remembered, it would draw him back to
    // the right, toward the monster on 70.
    const isAsked = (then: () => void) => {
      ActExecuter.ins().stepToward(Direction.right);
      attack(12);
      then();
      run(3000);
      const { x } = me.logicPos;
      ActExecuter.ins().stepToward(Direction.left);
      run(3000);
      return me.logicPos.x > x;
    };
    expect(isAsked(() => walkTo(46, 50))).toBe(false);
    expect(isAsked(() => lead.died.run())).toBe(false);
    expect(strikes).toEqual([]);
  });

  it('gives up a target when the player steers away', () => {
    addMonster(12, 70, 50);
    attack(12);
    run(300);
    ActExecuter.ins().stepToward(Direction.left);
    run(4000);
    expect([me.logicPos.x < 54, ActExecuter.ins().goal.isEmpty]).toEqual([true, true]);
  });

  // The target moves while the player is on his way around the wall. The attack must therefore
  // name its new cell, (53, 48), and be sent from a cell beside it.
  it('automatically: walks as near as the skill needs, around a wall and after a moving target, without messages', () => {
    RoleModel.ins().info.job = JobEnum.Master;
    const skill = { id: 231, groupId: 231, sr: 1, cfgInfo: {} };
    vi.spyOn(SkillModel.ins().records, 'getSkill').mockReturnValue(skill as never);
    vi.spyOn(NewSkillManager.ins(), 'canUse').mockReturnValue(true);
    vi.spyOn(NewSkillManager.ins(), 'getAutoShowSkill').mockReturnValue(231);
    for (let y = 45; y <= 55; y++) ZelAstar.setDynamicBlock(52, y, true);
    const monster = addMonster(12, 53, 50);
    lead.type = OnHookType.TASK;
    attack(12);
    run(500);
    monster.logicPos.y = 48;
    run(9000);
    lead.type = null;
    // Skips the skill, takes the cell from which the player attacked, and leaves the target with
    // its cell in `aim`. If there was no attack, the empty array lets the comparison fail instead
    // of the destructuring.
    const [, x, y, ...aim] = strikes[0] ?? [];
    expect([aim, ZelMapUtil.getDistance({ x, y }, monster.logicPos)]).toEqual([[12, 53, 48], 1]);
    expect(tip).not.toHaveBeenCalled();
  });

  it('automatically: tells the player when the attack mode protects the target that he has clicked', () => {
    addPlayer(21, 52, 50);
    // The owner of this monster isn't on the map.
    addMonster(12, 52, 52, { ownerId: 99 });
    lead.type = OnHookType.HOOK;
    const isRefused = (id: number) => {
      tip.mockClear();
      attack(id);
      return tip.mock.calls.length > 0;
    };
    const refused = [GConst.PK_MODE0, GConst.PK_MODE1].map((mode) => {
      GConst.pkMode = mode;
      return [21, 12].map(isRefused);
    });
    lead.type = null;
    // `GConst` keeps its values from test to test, so the mode is put back by hand.
    GConst.pkMode = GConst.PK_MODE0;
    expect(refused).toEqual([
      [true, true],
      [false, false],
    ]);
  });

  it('automatically: ends with the fight, without another attack', () => {
    addMonster(12, 60, 50);
    lead.type = OnHookType.TASK;
    attack(12);
    run(300);
    OnHookManager.ins().stop();
    run(3000);
    expect([strikes, ActExecuter.ins().goal.isEmpty]).toEqual([[], true]);
  });

  // The two checks follow each other without any time between them, so the second one finds the
  // first attack just begun. One strike is right at that moment. After a second there are two,
  // which shows that the hunt goes on.
  it('automatically: casts only one skill at a time, even before the server has answered', () => {
    addMonster(12, 52, 50);
    const skill = { id: 121, groupId: 121, sr: 2, cfgInfo: {} };
    vi.spyOn(SkillModel.ins().records, 'getSkill').mockReturnValue(skill as never);
    vi.spyOn(NewSkillManager.ins(), 'canUse').mockReturnValue(true);
    vi.spyOn(NewSkillManager.ins(), 'getAutoShowSkill').mockReturnValue(121);
    SettingModel.ins().hasHangupData = true;
    const hunt = OnHookManager.ins();
    hunt.doStart();
    hunt.checkContinuDo();
    hunt.checkContinuDo();
    const atOnce = strikes.length;
    run(1000);
    hunt.stop();
    expect([atOnce, strikes.length]).toEqual([1, 2]);
  });

  it('attacks once for each click if the player has set that', () => {
    addMonster(12, 52, 50);
    attack(12);
    run(3000);
    expect([strikes.length, ActExecuter.ins().goal.isEmpty]).toEqual([1, true]);
  });

  // The attack names no target, hence the 0, and the cell that was clicked. The extra
  // `onActionDone` asks for the next action once more, and must not change that second strike.
  it('casts at the chosen place, not at the last target, when a skill for the ground was clicked during an attack', () => {
    RoleModel.ins().info.job = JobEnum.Master;
    vi.spyOn(NewSkillManager.ins(), 'canUse').mockReturnValue(true);
    const skill = { id: 281, groupId: 281, sr: 8, cfgInfo: {} };
    vi.spyOn(SkillModel.ins().records, 'getSkill').mockReturnValue(skill as never);
    addMonster(12, 52, 50);
    attack(12);
    actions().executeAction(EnumPlayerAction.EXECUTE_ACTION_ATTACK_SKILL, SCENE, 45, 46, 0, 281);
    run(1000);
    ActExecuter.ins().onActionDone();
    expect(strikes[1]).toEqual([281, 50, 50, 0, 45, 46]);
  });

  it('starts when a channelled skill of the player has ended', () => {
    RoleModel.ins().info.job = JobEnum.Master;
    vi.spyOn(NewSkillManager.ins(), 'canUse').mockImplementation(() => !me.isGuide());
    addMonster(12, 52, 50);
    // The state is a set of bits, one for each kind. `canUse` is made to depend on it, so the
    // attack has to wait, and must start by itself when the bit is cleared.
    me.setSkillState(1 << SKillStateEnum.guide);
    attack(12);
    run(1000);
    const before = strikes.length;
    me.setSkillState(0);
    run(200);
    expect([before, strikes.length]).toEqual([0, 1]);
  });

  it('continues after the server has refused the last step to the target', () => {
    RoleModel.ins().info.job = JobEnum.Master;
    vi.spyOn(NewSkillManager.ins(), 'canUse').mockReturnValue(true);
    // Refuses just one step, because the function replaces itself when it is first called. The
    // player repeats the step to 52 and attacks from there, without any message.
    answerStep = () => {
      answerStep = acceptStep;
      ActExecuter.ins().getForcePos(50, 50);
    };
    addMonster(12, 54, 50);
    attack(12);
    run(1500);
    expect([strikes, tip.mock.calls]).toEqual([[[101, 52, 50, 12, 54, 50]], []]);
  });

  // The first step still ends on 52, since it was already sent. No further step may follow, and no
  // attack on a target that is gone.
  it('stops when the target has died', () => {
    addMonster(12, 60, 50);
    attack(12);
    run(300);
    BattleManager.ins().onDead(12, 60, 50, 0, 0);
    run(3000);
    expect([strikes, me.logicPos.x]).toEqual([[], 52]);
  });

  it('ends when the target has reached a safe area', () => {
    ZelAstar.setSafePoints(new Map([['52_50', { x: 52, y: 50 }]]));
    addMonster(12, 52, 50);
    attack(12);
    // The safe cell is removed before any time passes. The refusal must therefore come from the
    // attack itself, not from a later frame.
    ZelAstar.setSafePoints(new Map());
    expect([tip.mock.calls.length, strikes, ActExecuter.ins().goal.isEmpty]).toEqual([1, [], true]);
  });

  // All three are asked for in the same moment, and two of them are the same skill. Each must wait
  // for the one before it, and neither shield may be lost as a duplicate or overtaken by the
  // attack.
  it('starts after the shields that the player has cast before it', () => {
    const shield = { id: 191, groupId: 191, sr: 0, isl: SkillLockType.OnlyMe, cfgInfo: { hurtKind: 0 } };
    const stroke = { id: 101, groupId: 101, sr: 2, cfgInfo: {} };
    vi.spyOn(SkillModel.ins().records, 'getSkill').mockImplementation(
      (id) => (id === 191 ? shield : stroke) as never,
    );
    vi.spyOn(NewSkillManager.ins(), 'canUse').mockReturnValue(true);
    addMonster(12, 52, 50);
    NewSkillManager.ins().continueSkill = 0;
    NewSkillManager.ins().doSkill(191);
    NewSkillManager.ins().doSkill(191);
    attack(12);
    run(3000);
    expect(strikes.map(([skill]) => skill)).toEqual([191, 191, 101]);
  });

  // The step to the left cancels the attack but not the shield. The step itself isn't sent, so
  // `moves` holds only the first one.
  it('is given up when the player steers away, even while a shield waits for the end of a step', () => {
    const shield = { id: 191, groupId: 191, sr: 0, isl: SkillLockType.OnlyMe, cfgInfo: { hurtKind: 0 } };
    const blow = { id: 101, groupId: 101, sr: 2, cfgInfo: {} };
    vi.spyOn(SkillModel.ins().records, 'getSkill').mockImplementation(
      (id) => (id === 191 ? shield : blow) as never,
    );
    vi.spyOn(NewSkillManager.ins(), 'canUse').mockReturnValue(true);
    addMonster(12, 60, 50);
    ActExecuter.ins().stepToward(Direction.right);
    attack(12);
    NewSkillManager.ins().doSkill(191);
    ActExecuter.ins().stepToward(Direction.left);
    run(3000);
    expect([strikes.map(([skill]) => skill), moves]).toEqual([[191], [[52, 50]]]);
  });

  // The click fails at first because the skill can't be used yet. The notice that it is ready
  // again must be enough to cast it, on the player's own cell and without a target.
  it('casts a shield that was clicked a moment too early', async () => {
    const shield = { id: 191, groupId: 191, sr: 0, isl: SkillLockType.OnlyMe, cfgInfo: { hurtKind: 0 } };
    vi.spyOn(SkillModel.ins().records, 'getSkill').mockReturnValue(shield as never);
    const canUse = vi.spyOn(NewSkillManager.ins(), 'canUse').mockReturnValue(false);
    NewSkillManager.ins().doSkill(191);
    run(300);
    canUse.mockReturnValue(true);
    Observer.ins().notify(SkillEvent.SKILL_CD_OVER, [191]);
    // Lets waiting promise callbacks run before the check, without letting the clock advance.
    await null;
    expect(strikes).toEqual([[191, 50, 50, 0, 50, 50]]);
  });

  // Only the numbers of steps and attacks are checked, since any neighbouring cell will do.
  it('steps aside first if the target is on the same cell', () => {
    addMonster(12, 50, 50);
    attack(12);
    run(1500);
    expect(moves).toHaveLength(1);
    expect(strikes).toHaveLength(1);
  });
});
