/*
 * Runs the target manager on a small scene and checks how it chooses, locks, releases and attacks
 * a target. The scene helpers put figures on cells by id, the calls under test go to the shared
 * manager, and the tests read the lock back from it. The attack itself is replaced by a spy, so
 * its recorded arguments show what would have started. Mode, job and fight type are global values,
 * which is why they are set before each test or put back by hand.
 */
import { afterEach, beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest';
import { addMonster, addPlayer, openMap } from '../../../tests/scene';
import { JobEnum } from '../../core/enums';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead, OnHookType } from '../../world/lead';
import { PkModeService } from '../../world/PkModeService';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { OnHookManager } from '../auto/OnHookManager';
import { TargetSelectManager } from './TargetSelectManager';

const targets = () => TargetSelectManager.ins();
let parse: MockInstance<ActMyseflManager['parseAction']>;

beforeEach(() => {
  openMap();
  // Only the arguments are recorded; no action runs.
  parse = vi.spyOn(ActMyseflManager.prototype, 'parseAction').mockReturnValue();
  GConst.pkMode = GConst.PK_MODE0;
  GConst.MYJOB = JobEnum.Master;
});
// The spies sit on prototypes that all tests share, so one left in place would reach into the next
// test.
afterEach(() => vi.restoreAllMocks());

describe('the next target', () => {
  // Gives null when no change took place, even if an older lock still stands.
  const next = (monsters = true) =>
    targets().autoChangeTarget(monsters) ? targets().getLockObj()?.id : null;

  it('is the nearest monster first, then the others, and then the nearest one again', () => {
    addMonster(15, 55, 50);
    addMonster(12, 50, 52);
    addMonster(13, 47, 53);
    addMonster(14, 60, 50);
    // From cell 50,50 the monsters are 2, 3, 5 and 10 cells away by the longer axis. The round
    // goes 12, 13, 15 and back to 12, so 14 is too far to take part.
    expect([next(), next(), next(), next()]).toEqual([12, 13, 15, 12]);
    expect(parse.mock.lastCall).toEqual([targets().curLock, false]);
  });

  it('is never a monster on the player’s own cell, a dead one, or one of his own', () => {
    addMonster(12, 50, 50);
    addMonster(13, 51, 50, { ownerId: GConst.MYID });
    addMonster(14, 51, 50, { state: 2 });
    expect(next()).toBeNull();
  });

  it('changes the peaceful attack mode before it chooses a player', () => {
    const change = vi.spyOn(PkModeService.prototype, 'change').mockReturnValue(true);
    expect(next(false)).toBeNull();
    // With no player near, the mode must stay as it is.
    expect(change).not.toHaveBeenCalled();
    addPlayer(21, 53, 50);
    addPlayer(22, 52, 50);
    // 22 stands 2 cells away and 21 stands 3.
    expect(next(false)).toBe(22);
    expect(change.mock.calls).toEqual([[GConst.PK_MODE1]]);
    targets().reset();
    // During an automatic fight, the player gives up a target that the old mode protects.
    lead.type = OnHookType.HOOK;
    expect(next(false)).toBe(22);
    targets().lock(22, false);
    // The event has to bring back the lock on 22 that the call above gave up.
    Observer.ins().notify(operationEvents.PK_MODE_CHANGED);
    expect(targets().getLockObj()?.id).toBe(22);
    // If he has left meanwhile, the present target stays.
    expect(next(false)).toBe(21);
    const monster = addMonster(12, 51, 50);
    targets().lock(12, true);
    // 21 was the last player chosen, so the event finds him gone and must leave the lock on
    // monster 12.
    BaseSceneManager.assets.removeObj(21);
    Observer.ins().notify(operationEvents.PK_MODE_CHANGED);
    expect(targets().getLockObj()).toBe(monster);
    lead.type = null;
    targets().reset();
    change.mockReturnValue(false);
    // Player 22 is still near, so null comes from the refused mode change.
    expect(next(false)).toBeNull();
  });
});

describe('the target', () => {
  it('is a single one, and is released when it leaves the map or is hidden', () => {
    const one = addMonster(12, 51, 50);
    const other = addMonster(13, 52, 50);
    const unlock = vi.spyOn(OnHookManager.prototype, 'unlock');
    targets().lock(12, true);
    targets().lock(13, true);
    expect([one.isLocked, other.isLocked, targets().getLockObj()]).toEqual([false, true, other]);
    BaseSceneManager.assets.removeObj(12);
    expect(targets().curLock).toBe(other);
    other.removeSelf();
    expect([targets().getLockObj(), other.isLocked, targets().curLock]).toEqual([null, false, null]);
    // Each id is reported once, although 12 was first replaced and later taken off the map.
    expect(unlock.mock.calls).toEqual([[12], [13]]);
  });

  it('tells the player each time that he can’t look at others on this map', () => {
    const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
    const players = [addPlayer(21, 53, 50), addPlayer(22, 52, 50)];
    for (const player of players) targets().lockTargetHandler(player);
    expect(tip).toHaveBeenCalledTimes(2);
    expect(targets().curLock).toBe(players[1]);
  });
});

describe('clicks', () => {
  // Returns the attack flags that this one click passed on; an empty list means no action. Id 0
  // stands for a click on the ground.
  const click = (id: number, double = false) => {
    const object = BaseSceneManager.assets.getAvatarFight(id) ?? null;
    parse.mockClear();
    targets().checkCustomAttack(object, double);
    return parse.mock.calls.map(([, attacks]) => attacks);
  };

  it('start an attack with the second click on the same target, for mages and taoists', () => {
    addMonster(12, 51, 50);
    addMonster(13, 52, 50);
    // The second click on 13 in a row attacks. The ground click breaks the pair, so the next click
    // on 13 counts as a first one.
    expect([click(12), click(13), click(13), click(0), click(13)]).toEqual([[], [], [true], [], []]);
    // A double click that hits nothing still attacks 13, the figure clicked just before.
    expect(click(0, true)).toEqual([true]);
    GConst.MYJOB = JobEnum.Warrior;
    expect([click(13), click(13)]).toEqual([[], []]);
  });

  it('forget a monster that has left, because its figure may be reused', () => {
    addMonster(12, 51, 50);
    click(12);
    BaseSceneManager.assets.removeObj(12);
    expect(click(0, true)).toEqual([]);
  });

  it('on no object are for the ground', () => {
    expect(targets().mouseClickSceneUnit(null)).toBe(false);
    const monster = addMonster(12, 51, 50);
    expect(targets().mouseClickSceneUnit(monster, true)).toBe(true);
    expect(parse.mock.lastCall).toEqual([monster, true]);
    expect([targets().curLock, targets().curMouseUnder]).toEqual([monster, monster]);
  });
});
