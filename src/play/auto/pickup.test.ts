/*
 * Runs the picker singleton on a small map and checks what it decides through three spies: the
 * request to the server, the start of a walk and the tip on the screen. The spies swallow these
 * calls, so the player stays where he is and no drop vanishes by itself; a test plays the server's
 * part by removing a drop through `gone`. Time passes only through `wait`. The picker, `lead` and
 * the models outlive a test, so tests that change `lead` or the escort set them back by hand.
 */
import { afterEach, beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest';
import { addDrop, addMonster, openMap } from '../../../tests/scene';
import { ConfigData } from '../../core/ConfigData';
import { EnumPlayerAction } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { GConst } from '../../core/GConst';
import { Direction, StateInputType } from '../../core/kinds';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ZelLang } from '../../core/texts/ZelLang';
import { Clock } from '../../engine';
import { ZelAstar } from '../../grid/ZelAstar';
import { PetModel } from '../../model/companion/PetModel';
import { ownItems } from '../../model/item/ownItems';
import { EscortModel } from '../../model/map/EscortModel';
import { PrivilegeCardModel } from '../../model/role/PrivilegeCardModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent, SceneObjEvent } from '../../world/events';
import { lead, OnHookType } from '../../world/lead';
import { SceneService } from '../../world/SceneService';
import { ActExecuter } from '../actions/ActExecuter';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { ItemPickUpManager } from './ItemPickUpManager';

const HERB = 7;
const UNWANTED = 8;
const pickup = ItemPickUpManager.ins();
/**
 * The object goes before the event is sent, so listeners no longer find the drop when they look
 * for the next one.
 */
const gone = (id: number) => {
  BaseSceneManager.assets.removeObj(id);
  Observer.ins().notify(SceneObjEvent.REMOVE_ITEM, [id]);
};
/**
 * Time runs in steps of 50 ms, and a duration in between is rounded up: 120 gives three steps, 150
 * ms.
 */
const wait = (milliseconds: number) => {
  for (let i = 0; i < milliseconds; i += 50) Clock.step(50);
};

let asked: MockInstance<SceneService['reqPickItem']>;
let walk: MockInstance<ActMyseflManager['executeAction']>;
let tip: MockInstance<typeof notices.tip>;
/**
 * The fifth argument of the latest walk is the drop's id. It stays after the drop is gone, and is
 * undefined before the first walk.
 */
const goal = () => walk.mock.lastCall?.[4];
const askedIds = () => asked.mock.calls.map(([id]) => id);

beforeEach(() => {
  ConfigData.reset();
  // `Index` gives the column of each field in the rows below, so row 7 reads as id 7 with the name
  // 灵草.
  ConfigData.setConfig({
    ItemCfg: { Index: { id: 0, name1: 1 }, Data: { 7: [HERB, '灵草'], 8: [UNWANTED, '石子'] } },
  });
  ZelLang.initConfig({ packfulltips: '背包已满' });
  SettingModel.ins().pickSetsItem.set(UNWANTED, [1, 0]);
  // This alone doesn't keep the player from walking; it matters in the test where `hasPetNow`
  // returns true.
  SettingModel.ins().data.onlyPetPick = true;
  Observer.ins().notify(SceneEvent.LOADING, [1]);
  openMap();
  asked = vi.spyOn(SceneService.prototype, 'reqPickItem').mockReturnValue();
  walk = vi.spyOn(ActMyseflManager.prototype, 'executeAction').mockReturnValue();
  tip = vi.spyOn(notices, 'tip').mockReturnValue();
});
afterEach(() => vi.restoreAllMocks());

describe('on foot', () => {
  beforeEach(() => {
    // The player counts as picking up as soon as the walk to a drop has started.
    const picks = vi.spyOn(ActExecuter.prototype, 'isPicking').mockReturnValue(false);
    // Each walk queues a single true: the first `isPicking` after it returns true, later ones
    // return false until another walk starts.
    walk.mockImplementation(() => picks.mockReturnValueOnce(true));
  });

  it('the player walks from the nearest drop to the next one, and announces when none is left', () => {
    const done = vi.fn();
    Observer.ins().register(MyselfEvent.ITEM_NO_PICK, done, done);
    // The player stands at 50, 50 throughout. Drop 34 is nearest but unwanted; 32 and 33 are both
    // two cells away and the tie goes to 32, which was added first; 31 is five away.
    addDrop(31, HERB, 55, 50);
    addDrop(32, HERB, 52, 50);
    addDrop(33, HERB, 48, 50);
    addDrop(34, UNWANTED, 51, 50);
    expect(walk).not.toHaveBeenCalled();
    pickup.startAutoPick();
    // `startAutoPick` runs only once, so the goals of the second and third round must come from
    // the picker itself by the time the previous drop is gone. A missing walk yields 0 and fails
    // the comparison.
    const order = [0, 1, 2].map(() => {
      const id = goal() ?? 0;
      pickup.reqPickItem(id);
      wait(100);
      gone(id);
      return id;
    });
    wait(100);
    expect([order, askedIds(), done.mock.calls.length]).toEqual([[32, 33, 31], [32, 33, 31], 1]);
  });

  it('a fight for a task or with a boss isn’t interrupted by drops of other players', () => {
    const addDropOf = (id: number, belong: number) => {
      const drop = addDrop(id, HERB, 52, 50);
      Object.assign(drop.info ?? {}, { belong, belongTime: 0 });
    };
    addDropOf(31, 99);
    addDropOf(33, 0);
    // Neither drop carries the player's own id, so with `onlyOwn` both are ignored, even the one
    // whose `belong` is 0.
    pickup.start(true, { onlyOwn: true });
    expect([pickup.autoOnHookPick(), pickup.isDuringPick()]).toEqual([false, false]);
    pickup.start(true);
    lead.type = OnHookType.HOOK;
    // The drops lie at x 52, so the player stands at 48 and then at 47: four cells still count as
    // near, five don't.
    const isNear = [4, 5].map((cells) => {
      BaseSceneManager.myPlayer.logicPos.x = 52 - cells;
      return pickup.hasItemCanPick();
    });
    // Set back before the comparison, so that a failure can't carry the hook mode into later
    // tests.
    lead.type = null;
    expect(isNear).toEqual([true, false]);
    addMonster(12, 55, 50, { isBoss: true });
    TargetSelectManager.ins().lock(12, true);
    expect(pickup.autoOnHookPick()).toBe(false);
    addDropOf(32, GConst.MYID);
    expect([pickup.autoOnHookPick(), goal()]).toEqual([true, 32]);
  });

  it('the player gets only those drops that lie beside the cart that he escorts', () => {
    const drop = addDrop(31, HERB, 60, 50);
    Object.assign(drop.info ?? {}, { belong: GConst.MYID });
    pickup.start(true);
    lead.type = OnHookType.HOOK;
    const escort = EscortModel.ins();
    escort.stateFlag = 1;
    // The drop is at 60. A cart at 57 is three cells away and allows it, one at 50 is ten away and
    // forbids it. Once the escort ends, the cart's position no longer counts.
    const picks = [57, 50].map((x) => {
      escort.biaoChePosInfo = { map: GConst.curSceneId, x, y: 50 };
      return pickup.hasItemCanPick();
    });
    escort.stateFlag = 0;
    picks.push(pickup.hasItemCanPick());
    lead.type = null;
    expect(picks).toEqual([true, false, true]);
  });

  it('the player doesn’t leave a place to which the game has led him', () => {
    pickup.start(true);
    lead.walks.run(true, EnumPlayerAction.TEXTLINK_TRACE_NPC);
    lead.walks.run(false);
    // The drop appears only after the led walk has ended, so it is the place reached that holds
    // the player, not a walk in progress.
    addDrop(31, HERB, 52, 50);
    expect(walk).not.toHaveBeenCalled();
  });

  it('drops don’t distract a player who has a goal', () => {
    const bound = vi.spyOn(ActExecuter.prototype, 'isBound', 'get').mockReturnValue(true);
    pickup.start(true);
    addDrop(31, HERB, 52, 50);
    expect([pickup.autoOnHookPick(), walk.mock.calls.length]).toEqual([false, 0]);
    // The same drop must still be known here: being bound postpones it and doesn't discard it.
    bound.mockReturnValue(false);
    expect([pickup.autoOnHookPick(), goal()]).toEqual([true, 31]);
  });

  it('the player doesn’t walk to drops that his pet picks up', () => {
    vi.spyOn(PetModel.ins(), 'hasPetNow').mockReturnValue(true);
    addDrop(31, HERB, 52, 50);
    pickup.start(true);
    expect([pickup.autoOnHookPick(), walk.mock.calls.length]).toEqual([false, 0]);
    // With nothing left for the player to fetch, even an explicit start must leave his current
    // actions alone.
    const stops = vi.spyOn(ActExecuter.prototype, 'clearQueueAndTarget');
    pickup.startAutoPick();
    expect(stops).not.toHaveBeenCalled();
  });

  it('the player walks to another drop while a figure stands on the nearest one', () => {
    addDrop(31, HERB, 52, 50);
    addDrop(32, HERB, 55, 50);
    pickup.start(true);
    // The first round blocks the nearest cell, so 32 is chosen and removed; the second frees it,
    // and only a new walk can change the goal to 31.
    const chosen = [true, false].map((isTaken) => {
      ZelAstar.setDynamicBlock(52, 50, isTaken);
      pickup.autoOnHookPick();
      const id = goal() ?? 0;
      gone(id);
      return id;
    });
    expect(chosen).toEqual([32, 31]);
  });

  it('the player fights on if no way leads to the drop', () => {
    // Replaces the implementation set for this group, so no true is queued and `isPicking` stays
    // false after the attempt.
    walk.mockReturnValue();
    addDrop(31, HERB, 52, 50);
    pickup.start(true);
    expect(pickup.autoOnHookPick()).toBe(false);
  });
});

// Each preparation is a function because it must run inside the test, after the click. `THEIRS` is
// also declared further down, and reading it while this table is built would throw.
it.each([
  ['背包已满', () => vi.spyOn(ownItems, 'hasFreeCell').mockReturnValue(false)],
  ['掉落物品已不存在', () => gone(31)],
  ['掉落物品不属于自己', () => Object.assign(BaseSceneManager.assets.getItem(31)?.info ?? {}, THEIRS)],
])('says %s and forgets the drop', (text, prepare) => {
  const drop = addDrop(31, HERB, 52, 50);
  pickup.clickDropItem(drop);
  expect(pickup.currSelectItemId).toBe(31);
  prepare();
  pickup.reqPickItem(31);
  expect([tip.mock.lastCall, askedIds(), pickup.currSelectItemId]).toEqual([[text], [], 0]);
});
const THEIRS = { belong: 99, belongTime: Number.MAX_SAFE_INTEGER };

it('picks up wanted drops on the player’s way', () => {
  addDrop(31, HERB, 52, 50);
  addDrop(32, UNWANTED, 53, 50);
  for (const x of [51, 52, 53]) pickup.autoPickUnderFeet(x, 50);
  expect(asked.mock.calls).toEqual([[31, 52, 50]]);
});

it('picks up only distant drops for players of a low level', () => {
  const near = addDrop(31, HERB, 55, 50);
  const far = addDrop(32, HERB, 56, 50);
  const { x } = BaseSceneManager.myPlayer;
  // The positions set here replace those from the cells. A distance of exactly 300 is still too
  // near; 301 is enough.
  near.x = x + 300;
  far.x = x + 301;
  pickup.onPosPickAllOnce();
  expect(askedIds()).toEqual([32]);
});

describe('with a full bag', () => {
  it('tells the player once for each wanted drop under his feet', () => {
    vi.spyOn(ownItems, 'hasFreeCell').mockReturnValue(false);
    addDrop(31, HERB, 52, 50);
    addDrop(32, UNWANTED, 53, 50);
    // The unwanted drop at 53 comes first and must cause no tip; three visits to 52 cause one.
    for (const x of [53, 52, 52, 52]) pickup.autoPickUnderFeet(x, 50);
    expect(tip.mock.calls).toEqual([['背包已满']]);
  });

  it('keeps a drop for later if the bag was full, and forgets one that the server has refused for another reason', () => {
    const room = vi.spyOn(ownItems, 'hasFreeCell').mockReturnValue(true);
    const isWanted = (id: number, hasRoom: boolean) => {
      addDrop(id, HERB, 52, 50);
      pickup.start(true);
      pickup.reqPickItem(id);
      // The bag is full only while the refusal is handled. Room is restored before `getItem`, so
      // the result shows whether the drop was remembered, not whether it fits now.
      room.mockReturnValue(hasRoom);
      pickup.onItemPickUp(id, false);
      room.mockReturnValue(true);
      const found = pickup.getItem()?.id;
      gone(id);
      return found === id;
    };
    expect([isWanted(31, false), isWanted(32, true)]).toEqual([true, false]);
  });
});

describe('with the privilege', () => {
  // `void` matters: Vitest calls a function returned from `beforeEach` as cleanup, and a spy is a
  // function.
  beforeEach(() => void vi.spyOn(PrivilegeCardModel.ins(), 'checkAutoPick').mockReturnValue(true));

  it('a walk to an unwanted drop that was clicked doesn’t delay an automatic fight', () => {
    pickup.clickDropItem(addDrop(31, UNWANTED, 52, 50));
    // The elements are evaluated in order, so the selection is read before and after the call that
    // clears it.
    expect([pickup.currSelectItemId, pickup.autoOnHookPick(), pickup.currSelectItemId]).toEqual([
      31,
      false,
      0,
    ]);
  });

  it('all drops fly to the player, once', () => {
    for (const [i, x] of [45, 52, 60].entries()) addDrop(31 + i, HERB, x, 50);
    expect(pickup.autoOnHookPick()).toBe(true);
    wait(300);
    // Drop 32 disappears in flight and must not be requested. The other two are requested between
    // 700 and 1000 ms, once each.
    gone(32);
    wait(400);
    expect(askedIds()).toEqual([]);
    wait(300);
    expect(askedIds()).toEqual([31, 33]);
    expect(BaseSceneManager.assets.getItem(33)?.x).toBe(BaseSceneManager.myPlayer.x);
  });

  it('the player stands still while drops fly to him', () => {
    vi.spyOn(SceneService.prototype, 'sendMove').mockReturnValue();
    ActExecuter.ins().start();
    ActExecuter.ins().stepToward(Direction.right);
    // The drop arrives during the step from 50 to 52: the step is completed, then the player
    // idles.
    addDrop(31, HERB, 60, 50);
    wait(500);
    const me = BaseSceneManager.myPlayer;
    expect([me.logicPos.x, me.getStateInput()]).toEqual([52, StateInputType.idle]);
  });

  it.each([
    [3, 0],
    [6, 1],
  ])('with a monster %i cells away the player is stopped %i times', (cells, stops) => {
    lead.type = OnHookType.HOOK;
    const stand = vi.spyOn(ActExecuter.prototype, 'resetIdel').mockReturnValue();
    addMonster(12, 50 + cells, 50);
    GConst.pkMode = GConst.PK_MODE0;
    // No time passes afterwards, so adding the drop must itself decide about the stop: a monster
    // at 53 prevents it, one at 56 doesn't.
    addDrop(31, HERB, 52, 50);
    lead.type = null;
    expect(stand).toHaveBeenCalledTimes(stops);
  });
});
