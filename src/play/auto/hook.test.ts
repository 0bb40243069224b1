/*
 * Runs the automatic fight against a small test map and checks which target it chooses, where it
 * walks and when it starts or ends. Attacks and walks are replaced by spies, so a test reads the
 * chosen target and the arguments of the last walk instead of waiting for real movement. Time
 * passes only through `wait`, which drives the search loop and the delayed starts. The one
 * `OnHookManager` is shared by all tests: its unlocked level, map data and idle time survive from
 * test to test, so the first test has to run first.
 */
import { afterEach, beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest';
import { addMonster, addPlayer, openMap } from '../../../tests/scene';
import { ConfigData } from '../../core/ConfigData';
import { EnumPlayerAction } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { TaskEvent } from '../../core/events/TaskEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { Clock } from '../../engine';
import { ZelAstar } from '../../grid/ZelAstar';
import { journey } from '../../model/map/journey';
import { RoleModel } from '../../model/role/RoleModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { SiegeWarModel } from '../../model/war/SiegeWarModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneObjEvent } from '../../world/events';
import { HookArea } from '../../world/HookArea';
import { lead } from '../../world/lead';
import { ActExecuter } from '../actions/ActExecuter';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { ARRIVALS } from '../actions/arrivals';
import { safeZone } from '../actions/SafeZone';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { ItemPickUpManager } from './ItemPickUpManager';
import { OnHookManager } from './OnHookManager';

const REST_SECONDS = 30;
// Kinds of monsters. The last one is a boss.
const WOLF = 2002;
const DEER = 2001;
const KING = 2008;
const hook = OnHookManager.ins();
const settings = SettingModel.ins();
/**
 * Steps the clock by 100 ms at a time, so `wait(2)` makes 20 steps and reaches the next search,
 * which comes every 2000 ms.
 */
const wait = (seconds: number) => {
  for (let i = 0; i < seconds * 10; i++) Clock.step(100);
};
const target = () => TargetSelectManager.ins().getLockObj()?.id;

/**
 * Stands for an attack. As the replaced method does nothing, the executer never takes up the
 * target, and each later search attacks it again.
 */
let attack: MockInstance<ActMyseflManager['parseAction']>;
let walk: MockInstance<ActMyseflManager['executeAction']>;

beforeEach(() => {
  ConfigData.reset();
  // `Index` gives the column of each field. Row 107 asks for reincarnation level 1 and level 40.
  // Map 5 starts the fight after 30 idle seconds and has one place to roam to, (20, 30), so the
  // random choice is predictable. Map 6 has `hangUp` 0, so its 30 seconds are ignored.
  ConfigData.setConfig({
    CommonParams: { Index: { id: 0, Params: 1 }, Data: { 107: [107, [1, 40]] } },
    Boss: { Index: { id: 0 }, Data: { [KING]: [KING] } },
    WorldMapInfo: {
      Index: { id: 0, hangUp: 1, hangUpTime: 2, hangUpLsit: 3 },
      Data: { 5: [5, 1, REST_SECONDS, [[20, 30]]], 6: [6, 0, REST_SECONDS, []] },
    },
  });
  GConst.curSceneId = 5;
  openMap();
  safeZone.isSafe = false;
  attack = vi.spyOn(ActMyseflManager.prototype, 'parseAction').mockReturnValue();
  walk = vi.spyOn(ActMyseflManager.prototype, 'executeAction').mockReturnValue();
  BaseSceneManager.isLoaded = BaseSceneManager.hasOwnInfo = true;
  settings.hasHangupData = true;
  Object.assign(settings.data, { areaOnHook: false, mapOnhook: true, timeAutoAwakOnHook: true });
});
afterEach(() => {
  // Clears the timers, listeners and purpose of the shared manager; otherwise they would act in
  // the next test. The spies are still in place at this moment.
  hook.stop();
  vi.restoreAllMocks();
});

// Opens the fight for the rest of the file: `isOpen` is never set back, and without it `begin`
// returns at once. Level 39 is below the required 40, so the first `start` has no effect.
it('is available from a certain level on', () => {
  const { info } = RoleModel.ins();
  Object.assign(info, { zslevel: 1, level: 39 });
  Observer.ins().notify(operationEvents.PLAYER_LEVEL_UP, [38]);
  hook.start();
  expect([hook.checkCanHook(), hook.isRunning, hook.awakOnhook()]).toEqual([false, false, false]);
  info.level = 40;
  Observer.ins().notify(operationEvents.PLAYER_LEVEL_UP, [39]);
  hook.start();
  expect(hook.isRunning).toBe(true);
});

it('resumes after the player’s death only if he is revived on the same map', () => {
  const dieAndRevive = (scene: number) => {
    lead.died.run();
    const hasStopped = !hook.isRunning;
    Observer.ins().notify(operationEvents.GET_REVIVE, [scene, 50, 50]);
    // Two seconds are more than the one second between a revival and the resumed fight.
    wait(2);
    return [hasStopped, hook.isRunning];
  };
  expect(dieAndRevive(5)).toEqual([true, false]);
  hook.start();
  // The second death finds the fight running, but the revival on map 6 discards what was
  // remembered. At the third death nothing is running, so even a revival on map 5 resumes nothing.
  expect([dieAndRevive(5), dieAndRevive(6), dieAndRevive(5)]).toEqual([
    [true, true],
    [true, false],
    [true, false],
  ]);
});

describe('the search for a target', () => {
  it('waits for the settings, then chooses the nearest monster without an owner', () => {
    // Monster 12 is nearest but belongs to somebody. Of the others, 14 is 3 cells away and 13 is 4
    // cells away, so 14 is expected.
    addMonster(12, 51, 50, { ownerId: 77 });
    addMonster(13, 54, 50);
    addMonster(14, 53, 50);
    settings.hasHangupData = false;
    hook.start();
    expect([target(), hook.isKillMonster()]).toEqual([undefined, false]);
    // Nothing announces this change to the fight; the next round of the search loop notices it.
    settings.hasHangupData = true;
    wait(2);
    expect([target(), hook.isKillMonster(), attack.mock.lastCall?.[1]]).toEqual([14, true, true]);
  });

  it('leaves the safe area first, and ignores monsters in it', () => {
    ZelAstar.setSafePoints(new Map([['51_50', { x: 51, y: 50 }]]));
    addMonster(12, 51, 50);
    addMonster(13, 56, 50);
    safeZone.isSafe = true;
    hook.start();
    // Monster 12 stands on the safe cell, so 13 is chosen. The player is in a safe area himself,
    // so `killTarget` walks to (56, 50) and returns before it attacks.
    expect([attack.mock.calls.length, walk.mock.lastCall?.slice(2, 4)]).toEqual([0, [56, 50]]);
    // On maps where players can't walk through monsters, the way ends before them.
    ZelAstar.setDynamicBlock(56, 50, true);
    wait(2);
    expect(walk.mock.lastCall?.slice(2, 4)).toEqual([55, 50]);
    // The player is still walking there.
    expect(hook.isKillMonster()).toBe(false);
    safeZone.isSafe = false;
    wait(2);
    expect(target()).toBe(13);
    // The safe cells are static data that `vi.restoreAllMocks` doesn't put back.
    ZelAstar.setSafePoints(new Map());
  });

  it('picks up drops first, then attacks the present target again', () => {
    addMonster(13, 51, 50);
    addMonster(14, 55, 50);
    hook.start();
    expect(target()).toBe(13);
    // Makes the farther monster the present target. It must win over 13, which is nearer, once
    // there is nothing to pick up.
    TargetSelectManager.ins().lock(14, true);
    const pick = vi.spyOn(ItemPickUpManager.prototype, 'autoOnHookPick').mockReturnValue(true);
    // Removes the calls made so far, so that the next expectation covers only the search during
    // the pickup.
    attack.mockClear();
    hook.checkContinuDo();
    expect(attack).not.toHaveBeenCalled();
    pick.mockReturnValue(false);
    hook.checkContinuDo();
    expect(attack.mock.lastCall?.[0]?.id).toBe(14);
  });

  it('never chooses a player whom the attack mode protects, and gives up a target when the mode begins to protect it', () => {
    addMonster(13, 51, 50);
    const stranger = addPlayer(21, 52, 50);
    TargetSelectManager.ins().lock(21, true);
    hook.start();
    // The locked player is protected in this attack mode, so the first search gives him up and
    // takes the monster.
    expect(target()).toBe(13);
    TargetSelectManager.ins().lockTargetHandler(stranger);
    expect(target()).toBe(13);
    GConst.pkMode = GConst.PK_MODE1;
    TargetSelectManager.ins().lockTargetHandler(stranger);
    expect([hook.isCanAttTarget(), target()]).toEqual([true, 21]);
    GConst.pkMode = GConst.PK_MODE0;
    // The order in the array matters: `isCanAttTarget` gives up the forbidden target itself, and
    // `target()` is read after that.
    expect([hook.isCanAttTarget(), target()]).toEqual([false, undefined]);
    wait(2);
    expect(target()).toBe(13);
  });

  it('begins with another player only if the player has turned the fight on himself', () => {
    // In this mode the other player may be attacked. Otherwise he would be given up in all three
    // cases, and the test couldn't tell them apart.
    GConst.pkMode = GConst.PK_MODE1;
    addMonster(13, 54, 50);
    addPlayer(21, 52, 50);
    const firstTarget = (begin: () => void) => {
      TargetSelectManager.ins().lock(21, true);
      begin();
      // Must be read before `stop`, which may clear the target. The stop is needed because `begin`
      // ignores a fight that is already running.
      const id = target();
      hook.stop();
      return id;
    };
    const arrive = () => {
      hook.onMapLoaded();
      // One second more than the idle time of map 5, so the fight has started by itself and has
      // called `forgetPlayer` first.
      wait(REST_SECONDS + 1);
    };
    expect([() => hook.start(), () => hook.autoKillMonster(), arrive].map(firstTarget)).toEqual([21, 13, 13]);
    GConst.pkMode = GConst.PK_MODE0;
  });

  it('leaves a gate alone when the player’s own guild has taken the city', () => {
    const isOwnGate = vi.spyOn(SiegeWarModel.ins(), 'isOwnGate').mockReturnValue(false);
    addMonster(13, 52, 50);
    hook.start();
    expect(target()).toBe(13);
    // From now on the gate is protected: the next search drops it as the present target, and
    // `findNearest` refuses it as the nearest monster, too.
    isOwnGate.mockReturnValue(true);
    wait(2);
    expect([target(), hook.isKillMonster()]).toEqual([undefined, false]);
  });

  it('chooses the next monster when the target dies', () => {
    const first = addMonster(13, 51, 50);
    addMonster(14, 55, 50);
    hook.start();
    first.updateState(2);
    // The event only makes the fight forget the id. The search loop chooses 14 up to two seconds
    // later.
    Observer.ins().notify(SceneObjEvent.DEAD_MONSTER, [13]);
    wait(2);
    expect(target()).toBe(14);
  });

  it('tries again while the attack has no effect', () => {
    addMonster(13, 51, 50);
    hook.start();
    wait(4);
    // One attack at the start, one after 2 seconds and one after 4 seconds.
    expect(attack.mock.calls.map(([object]) => object?.id)).toEqual([13, 13, 13]);
  });

  it('lets the player roam between the places of the map when it finds no monster', () => {
    // Reads the places of map 5 into the manager; `start` alone doesn't load them.
    hook.onMapLoaded();
    hook.start();
    expect(walk.mock.lastCall?.slice(0, 4)).toEqual([EnumPlayerAction.TEXTLINK_TRACE_SCENE, 5, 20, 30]);
  });
});

describe('a fight for a certain monster', () => {
  // Marks the figure as dead, reports the death, and waits for one round of the search loop, so
  // that the next target is already chosen on return.
  const kill = (id: number) => {
    BaseSceneManager.assets.getMonster(id)?.updateState(2);
    Observer.ins().notify(SceneObjEvent.DEAD_MONSTER, [id]);
    wait(2);
  };

  it('attacks its monsters first, then others, but no other boss', () => {
    addMonster(12, 51, 50, { entry: DEER });
    addMonster(13, 54, 50, { entry: WOLF });
    addMonster(14, 56, 50, { entry: WOLF });
    addMonster(15, 60, 50, { entry: KING, isBoss: true });
    hook.autoKillMonsterByEntery(WOLF);
    // The target is noted before it is killed. Wolf 13 comes before deer 12, although the deer is
    // 3 cells nearer. At the end only the boss is left, which a fight for wolves doesn't admit.
    const order = [13, 14, 12].map((id) => {
      const now = target();
      kill(id);
      return now;
    });
    expect([order, target()]).toEqual([[13, 14, 12], undefined]);
  });

  it.each([false, true])(
    'for a boss doesn’t start with another boss; an automatic fight was on before: %s',
    (isRunning) => {
      // With `start`, this boss is attacked first, because any monster will do. The call for KING
      // must then release it, as the new purpose doesn't admit it.
      addMonster(15, 53, 50, { entry: KING + 1, isBoss: true });
      if (isRunning) hook.start();
      hook.autoKillMonsterByEntery(KING);
      wait(4);
      expect(target()).toBeUndefined();
      addMonster(12, 56, 50, { entry: DEER });
      wait(2);
      expect(target()).toBe(12);
      addMonster(16, 57, 50, { entry: KING, isBoss: true });
      // KING is already there, but the living deer remains the target until its death: only the
      // first search prefers the wanted monster.
      kill(12);
      expect(target()).toBe(16);
      // When the boss is dead, an automatic fight goes on with any monster that is near.
      kill(16);
      // The death of KING clears the purpose of a running automatic fight, so boss 15 is allowed
      // again. A mere fight for a task stops instead.
      expect(target()).toBe(isRunning ? 15 : undefined);
    },
  );

  it('keeps its purpose during an automatic fight until there is another main task', () => {
    addMonster(12, 51, 50, { entry: DEER });
    addMonster(13, 54, 50, { entry: WOLF });
    addMonster(14, 56, 50, { entry: WOLF });
    hook.start();
    hook.autoKillMonsterByEntery(WOLF);
    kill(13);
    expect([target(), hook.isAimless]).toEqual([14, false]);
    // Clears the purpose, but the present target 14 stays. Only after its death does the search
    // take the deer, which is nearest.
    Observer.ins().notify(TaskEvent.MAIN_TASK_CHANGE);
    kill(14);
    expect([target(), hook.isRunning, hook.isAimless]).toEqual([12, true, true]);
  });

  it('against a boss goes on after the end of its task, until the boss is dead', () => {
    addMonster(15, 52, 50, { entry: KING + 1, isBoss: true });
    hook.autoKillMonster();
    // The target is a boss at this moment, so the fight gets a new purpose for exactly this kind
    // instead of ending with the task.
    Observer.ins().notify(TaskEvent.MAIN_TASK_CHANGE);
    wait(2);
    expect([target(), hook.isFightingBoss]).toEqual([15, true]);
    kill(15);
    expect([hook.type, hook.isFightingBoss]).toEqual([null, false]);
  });

  it('returns to its place when the player has left it and no such monster is in view', () => {
    hook.autoKillMonsterByEntery(WOLF);
    addMonster(12, 70, 50, { entry: DEER });
    // The fight began at x = 50, so its place is now 16 cells away. The deer at x = 70 is nearer,
    // but it isn't a wolf and doesn't keep the player from returning.
    BaseSceneManager.myPlayer.logicPos.x = 66;
    wait(2);
    expect([target(), walk.mock.lastCall?.slice(1, 4)]).toEqual([undefined, [5, 50, 50]]);
  });

  it('returns to its boss after the player’s death, and goes on with other monsters when the boss is dead', () => {
    addMonster(15, 52, 50, { entry: KING, isBoss: true });
    hook.start();
    hook.autoKillMonsterByEntery(KING);
    Observer.ins().notify(TaskEvent.MAIN_TASK_CHANGE);
    expect([target(), hook.isRunning]).toEqual([15, true]);
    lead.died.run();
    // The boss vanishes without a death event, and the fight has no listeners while it is stopped.
    // The resumed fight therefore still has its purpose and walks back, past the deer beside the
    // player.
    BaseSceneManager.assets.removeObj(15);
    BaseSceneManager.myPlayer.logicPos.x = 90;
    addMonster(12, 91, 50, { entry: DEER });
    Observer.ins().notify(operationEvents.GET_REVIVE, [5, 90, 50]);
    BaseSceneManager.myPlayer.logicPos.x = 90;
    wait(2);
    expect([target(), walk.mock.lastCall?.slice(1, 4)]).toEqual([undefined, [5, 50, 50]]);
    // At the place of the fight, the purpose is no longer far away, so the deer is accepted while
    // the boss is missing.
    BaseSceneManager.myPlayer.logicPos.x = 50;
    wait(3);
    expect(target()).toBe(12);
  });

  it('is forgotten when the player starts something else after his death, or a fight against any monster', () => {
    hook.onMapLoaded();
    addMonster(12, 91, 50, { entry: DEER });
    const fall = () => {
      BaseSceneManager.myPlayer.logicPos.x = 50;
      hook.start();
      hook.autoKillMonsterByEntery(KING);
      lead.died.run();
      Observer.ins().notify(operationEvents.GET_REVIVE, [5, 90, 50]);
      BaseSceneManager.myPlayer.logicPos.x = 90;
    };
    fall();
    // The player begins something else within the second before the resumption, which cancels the
    // planned start together with the remembered purpose.
    lead.begun.run(false);
    wait(2);
    expect(hook.isRunning).toBe(false);
    hook.start();
    expect(target()).toBe(12);
    hook.stop();
    kill(12);
    hook.autoKillMonsterByEntery(WOLF);
    // The new purpose has its place where the player stands, at x = 90, and a fight for a task
    // doesn't roam. So there is no reason to walk.
    expect(walk).not.toHaveBeenCalled();
    // A fight for a task doesn't count as running, so `start` replaces it and drops its purpose.
    // Without a monster the player then roams to (20, 30).
    hook.start();
    expect(walk.mock.lastCall?.slice(1, 4)).toEqual([5, 20, 30]);
  });

  it('starts only when the player has reached its place', () => {
    addMonster(12, 51, 50);
    hook.autoKillMonster();
    TargetSelectManager.ins().reset();
    attack.mockClear();
    // While the executer is bound, the loop may only parse the waiting action again and must not
    // search. Four seconds cover two rounds.
    const bound = vi.spyOn(ActExecuter.prototype, 'isBound', 'get').mockReturnValue(true);
    vi.spyOn(ActExecuter.prototype, 'reParseAction').mockReturnValue();
    wait(4);
    expect(attack).not.toHaveBeenCalled();
    bound.mockReturnValue(false);
    wait(2);
    expect(attack).toHaveBeenCalled();
  });
});

describe('the area', () => {
  it('contains the cells within its radius, and knows where monsters can stand', () => {
    const area = new HookArea();
    area.layOut({ x: 50, y: 50 });
    // The area reaches 11 cells from its middle: 39 and 61 are the last cells inside.
    expect([38, 39, 61, 62].map((x) => area.has({ x, y: 50 }))).toEqual([false, true, true, false]);
    expect(area.moves.length).toBe(area.monsters.length);
    BaseSceneManager.assets.canPassMonster = false;
    BaseSceneManager.assets.setDynamicBlock2(1, 51, 50, true);
    area.layOut({ x: 50, y: 50 });
    // A cell with a monster on it can't be walked to on such a map, but must still be searched for
    // targets, so only `moves` loses it.
    expect(area.monsters.length - area.moves.length).toBe(1);
    area.layOut({ x: 0, y: 0 });
    expect(area.moves.every(({ x, y }) => x >= 0 && y >= 0)).toBe(true);
    BaseSceneManager.assets.canPassMonster = true;
  });

  it('stays where it was when the player is revived in the town', () => {
    settings.data.areaOnHook = true;
    ZelAstar.setSafePoints(new Map([['52_50', { x: 52, y: 50 }]]));
    addMonster(13, 52, 50);
    addMonster(14, 56, 50);
    hook.start();
    expect(target()).toBe(14);
    const { logicPos } = BaseSceneManager.myPlayer;
    lead.died.run();
    logicPos.x = 90;
    Observer.ins().notify(operationEvents.GET_REVIVE, [5, 90, 50]);
    wait(2);
    ZelAstar.setSafePoints(new Map());
    // The middle is saved at death and laid out again before the fight begins. Otherwise the new
    // area would lie around x = 90.
    expect([hook.isRunning, lead.area.middle]).toEqual([true, { x: 50, y: 50 }]);
  });

  it('is where a task has led the player', () => {
    settings.data.areaOnHook = true;
    hook.start();
    BaseSceneManager.myPlayer.logicPos.x = 80;
    addMonster(13, 82, 50);
    ARRIVALS[EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT]?.(0);
    // The first area ended at x = 61. Without the new layout on arrival, the monster at x = 82
    // would be out of reach.
    expect([lead.area.middle, target()]).toEqual([{ x: 80, y: 50 }, 13]);
  });

  it('is where the player fights, and where he returns to', () => {
    settings.data.areaOnHook = true;
    const near = addMonster(13, 60, 50);
    addMonster(14, 35, 50);
    hook.start();
    expect(target()).toBe(13);
    near.logicPos.x = 63;
    // The area covers x = 39 to 61. Monster 14 at 35 was never a candidate, and 13 is given up as
    // soon as it stands at 63.
    expect([hook.isCanAttTarget(), target()]).toEqual([false, undefined]);
    near.logicPos.x = 60;
    hook.checkContinuDo();
    BaseSceneManager.myPlayer.logicPos.x = 64;
    hook.checkContinuDo();
    // The cell is chosen at random within the area, so only the kind of walk can be checked.
    expect(walk.mock.lastCall?.[0]).toBe(EnumPlayerAction.TEXTLINK_TRACE_SCENE);
  });
});

describe('the start without a click', () => {
  it('comes after an idle time, which starts again after every action', () => {
    const idle = vi.spyOn(BaseSceneManager.myPlayer, 'getStateInput').mockReturnValue(0);
    hook.onMapLoaded();
    wait(REST_SECONDS - 1);
    // The action cancels the countdown after 29 seconds. The next idle moment begins a full 30
    // seconds, so 29 more aren't enough, but 30.1 are.
    idle.mockReturnValue(2);
    expect(hook.awakOnhook()).toBe(false);
    idle.mockReturnValue(0);
    expect(hook.awakOnhook()).toBe(true);
    wait(REST_SECONDS - 1);
    expect(hook.isRunning).toBe(false);
    wait(1.1);
    expect(hook.isRunning).toBe(true);
  });

  it('never comes on some maps: there the player is free for his task', () => {
    const rests = vi.spyOn(lead.rests, 'run');
    GConst.curSceneId = 6;
    hook.onMapLoaded();
    // The one call comes from `onMapLoaded`; `awakOnhook` doesn't run `lead.rests` itself.
    expect([hook.awakOnhook(), rests.mock.calls.length]).toEqual([false, 1]);
  });

  it('isn’t cancelled by a click on the ground while the map loads', () => {
    // Brings back the real method, because the test is about how it treats a click during loading.
    walk.mockRestore();
    const actions = ActMyseflManager.ins();
    actions.executer = ActExecuter.ins();
    BaseSceneManager.isLoaded = false;
    actions.reset();
    hook.start();
    actions.executeAction(EnumPlayerAction.MOUSE_CLICK_TARGET_MOVE, 5, 55, 50);
    expect(hook.isSwitchedOn).toBe(true);
  });

  it('comes a second after the map has loaded if the fight was started before, even if monsters hit the player', () => {
    const state = vi.spyOn(BaseSceneManager.myPlayer, 'getStateInput');
    BaseSceneManager.isLoaded = false;
    hook.start();
    expect(hook.isRunning).toBe(false);
    BaseSceneManager.isLoaded = true;
    hook.onMapLoaded();
    // A planned start after an arrival is neither cancelled by a busy state nor replaced by the
    // idle countdown. If it were, the fight would need 30 seconds instead of one.
    for (const stuckOrIdle of [6, 0, 6, 0]) {
      state.mockReturnValue(stuckOrIdle);
      hook.awakOnhook();
    }
    wait(1.1);
    expect([hook.isRunning, hook.isSwitchedOn]).toEqual([true, true]);
  });
});

describe('an automatic fight is wanted', () => {
  const arrive = (leave: (travel: () => void) => void) => {
    leave(() => {});
    journey.forgetPurpose();
    hook.onMapLoaded();
    return hook.isWanted;
  };

  it('when the player has gone to a map where it starts by itself, but not for his main task', () => {
    // Only a journey that the player chose himself counts as a stroll. Switching off the start by
    // idleness takes the wish away, and a purpose does so even on the same map.
    const came = [journey.leave, journey.leaveUnasked].map(arrive);
    settings.data.timeAutoAwakOnHook = false;
    came.push(arrive(journey.leave));
    settings.data.timeAutoAwakOnHook = true;
    came.push(arrive(journey.leave));
    journey.findPurpose();
    expect([...came, hook.isWanted]).toEqual([true, false, false, true, false]);
  });

  it('when the player has turned it on, also after his death', () => {
    hook.start();
    lead.died.run();
    Observer.ins().notify(operationEvents.GET_REVIVE, [5, 50, 50]);
    // Death clears `isSwitchedOn`, and the resumed fight sets it again a second later. The idle
    // time of an earlier test may still apply here, so the false also depends on `journey` not
    // being a stroll.
    const wasWanted = hook.isWanted;
    wait(2);
    expect([wasWanted, hook.isWanted]).toEqual([false, true]);
  });
});

describe('a fight ends', () => {
  const { TEXTLINK_TRACE_NPC, EXECUTE_ACTION_PICK, EXECUTE_ACTION_ATTACK_TRACE } = EnumPlayerAction;

  it.each([
    [TEXTLINK_TRACE_NPC, false],
    [EXECUTE_ACTION_PICK, true],
    [EXECUTE_ACTION_ATTACK_TRACE, true],
  ])('with walks that don’t belong to it: %s', (action, goesOn) => {
    hook.start();
    hook.showAutoFind(true, action);
    expect(hook.isRunning).toBe(goesOn);
    // `stop` leaves `lead.isAutoPath` as it is, so the walk has to be ended separately.
    hook.showAutoFind(false);
  });

  it('with its task, unless the player has started it himself', () => {
    const told = vi.fn();
    Observer.ins().register(MyselfEvent.TASK_STOP_AUTO_KILL_MONSTER, told, told);
    hook.start();
    Observer.ins().notify(TaskEvent.MAIN_TASK_CHANGE);
    expect(hook.isRunning).toBe(true);
    hook.stop();
    hook.autoKillMonster();
    Observer.ins().notify(TaskEvent.MAIN_TASK_CHANGE);
    // One message in total: the end of the task sends none while the fight that the player started
    // goes on.
    expect([hook.type, told.mock.calls.length]).toEqual([null, 1]);
  });

  it('when the player walks away before a target was found; after that it goes on', () => {
    hook.autoKillMonster();
    lead.begun.run(true);
    expect(hook.type).toBeNull();
    hook.autoKillMonster();
    // Has to follow `autoKillMonster`, which sends ONHOOK_CHANGE itself. Here the event must come
    // from finding the first target.
    const told = vi.spyOn(Observer.ins(), 'notify');
    addMonster(13, 51, 50);
    wait(2);
    expect(told).toHaveBeenCalledWith(MyselfEvent.ONHOOK_CHANGE);
    lead.begun.run(true);
    expect(hook.isHolding).toBe(true);
  });

  it('when the player has chosen another place, but not if he can’t get there', () => {
    walk.mockRestore();
    const actions = ActMyseflManager.ins();
    actions.executer = ActExecuter.ins();
    actions.start();
    hook.start();
    // Map 99 has no row in `WorldMapInfo`. The fight's own walks use this same action, but inside
    // `automatically`; here it is called directly, as for the player's choice.
    actions.executeAction(EnumPlayerAction.TEXTLINK_TRACE_SCENE, 99, 55, 50);
    expect(hook.isRunning).toBe(true);
    actions.executeAction(EnumPlayerAction.TEXTLINK_TRACE_SCENE, 5, 55, 50);
    expect(hook.isRunning).toBe(false);
  });

  it('with a double click', () => {
    vi.spyOn(ActExecuter.prototype, 'clearQueueAndTarget').mockReturnValue();
    hook.start();
    // The fight listens for this event only while it is on, and the listener is `stop` itself.
    Observer.ins().notify(MyselfEvent.DOUBLE_CLICK, [true]);
    expect(hook.type).toBeNull();
  });
});
