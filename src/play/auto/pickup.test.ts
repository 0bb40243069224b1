import { afterEach, beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest';
import { addDrop, addMonster, openMap } from '../../../tests/scene';
import { ConfigData } from '../../core/ConfigData';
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
import { PrivilegeCardModel } from '../../model/role/PrivilegeCardModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent, SceneObjEvent } from '../../world/events';
import { lead } from '../../world/lead';
import { SceneService } from '../../world/SceneService';
import { ActExecuter } from '../actions/ActExecuter';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { ItemPickUpManager } from './ItemPickUpManager';

const HERB = 7;
const UNWANTED = 8;
const pickup = ItemPickUpManager.ins();
const gone = (id: number) => {
  BaseSceneManager.assets.removeObj(id);
  Observer.ins().notify(SceneObjEvent.REMOVE_ITEM, [id]);
};
const wait = (milliseconds: number) => {
  for (let i = 0; i < milliseconds; i += 50) Clock.step(50);
};

let asked: MockInstance<SceneService['reqPickItem']>;
let walk: MockInstance<ActMyseflManager['executeAction']>;
let tip: MockInstance<typeof notices.tip>;
const goal = () => walk.mock.lastCall?.[4];
const askedIds = () => asked.mock.calls.map(([id]) => id);

beforeEach(() => {
  ConfigData.reset();
  ConfigData.setConfig({
    ItemCfg: { Index: { id: 0, name1: 1 }, Data: { 7: [HERB, '灵草'], 8: [UNWANTED, '石子'] } },
  });
  ZelLang.initConfig({ packfulltips: '背包已满' });
  SettingModel.ins().pickSetsItem.set(UNWANTED, [1, 0]);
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
    // A walk to a drop is under way from the moment it is asked for.
    const picks = vi.spyOn(ActExecuter.prototype, 'isPicking').mockReturnValue(false);
    walk.mockImplementation(() => void picks.mockReturnValueOnce(true));
  });

  it('the player goes from the nearest drop to the next, and says when all are gone', () => {
    const done = vi.fn();
    Observer.ins().register(MyselfEvent.ITEM_NO_PICK, done, done);
    addDrop(31, HERB, 55, 50);
    addDrop(32, HERB, 52, 50);
    addDrop(33, HERB, 48, 50);
    addDrop(34, UNWANTED, 51, 50);
    expect(walk).not.toHaveBeenCalled();
    pickup.startAutoPick();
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

  it('a fight for something, and one with a boss, goes on beside what others have let fall', () => {
    const fall = (id: number, belong: number) => {
      const drop = addDrop(id, HERB, 52, 50);
      Object.assign(drop.info ?? {}, { belong, belongTime: 0 });
    };
    fall(31, 99);
    fall(33, 0);
    pickup.start(true, true);
    expect([pickup.autoOnHookPick(), pickup.isDuringPick()]).toEqual([false, false]);
    pickup.start(true);
    lead.isRunning = true;
    const isNear = [4, 5].map((cells) => {
      BaseSceneManager.myPlayer.logicPos.x = 52 - cells;
      return pickup.hasItemCanPick();
    });
    lead.isRunning = false;
    expect(isNear).toEqual([true, false]);
    addMonster(12, 55, 50, { isBoss: true });
    TargetSelectManager.ins().lock(12, true);
    expect(pickup.autoOnHookPick()).toBe(false);
    fall(32, GConst.MYID);
    expect([pickup.autoOnHookPick(), goal()]).toEqual([true, 32]);
  });

  it('nothing that falls leads off whoever has set off for something', () => {
    const bound = vi.spyOn(ActExecuter.prototype, 'isBound', 'get').mockReturnValue(true);
    pickup.start(true);
    addDrop(31, HERB, 52, 50);
    expect([pickup.autoOnHookPick(), walk.mock.calls.length]).toEqual([false, 0]);
    bound.mockReturnValue(false);
    expect([pickup.autoOnHookPick(), goal()]).toEqual([true, 31]);
  });

  it('a pet spares it the way', () => {
    vi.spyOn(PetModel.ins(), 'hasPetNow').mockReturnValue(true);
    addDrop(31, HERB, 52, 50);
    pickup.start(true);
    expect([pickup.autoOnHookPick(), walk.mock.calls.length]).toEqual([false, 0]);
    const stops = vi.spyOn(ActExecuter.prototype, 'clearQueueAndTarget');
    pickup.startAutoPick();
    expect(stops).not.toHaveBeenCalled();
  });

  it('it leaves a drop on which somebody stands for the next, until he has gone', () => {
    addDrop(31, HERB, 52, 50);
    addDrop(32, HERB, 55, 50);
    pickup.start(true);
    const chosen = [true, false].map((isTaken) => {
      ZelAstar.setDynamicBlock(52, 50, isTaken);
      pickup.autoOnHookPick();
      const id = goal() ?? 0;
      gone(id);
      return id;
    });
    expect(chosen).toEqual([32, 31]);
  });

  it('it fights on while no way leads to the drop', () => {
    walk.mockReturnValue();
    addDrop(31, HERB, 52, 50);
    pickup.start(true);
    expect(pickup.autoOnHookPick()).toBe(false);
  });
});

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

it('takes what lies on the way when the player wants it', () => {
  addDrop(31, HERB, 52, 50);
  addDrop(32, UNWANTED, 53, 50);
  for (const x of [51, 52, 53]) pickup.autoPickUnderFeet(x, 50);
  expect(asked.mock.calls).toEqual([[31, 52, 50]]);
});

it('asks new players for nothing within their reach', () => {
  const near = addDrop(31, HERB, 55, 50);
  const far = addDrop(32, HERB, 56, 50);
  const { x } = BaseSceneManager.myPlayer;
  near.x = x + 300;
  far.x = x + 301;
  pickup.onPosPickAllOnce();
  expect(askedIds()).toEqual([32]);
});

describe('without room', () => {
  it('says so once for what lies under the feet, and only for what the player wants', () => {
    vi.spyOn(ownItems, 'hasFreeCell').mockReturnValue(false);
    addDrop(31, HERB, 52, 50);
    addDrop(32, UNWANTED, 53, 50);
    for (const x of [53, 52, 52, 52]) pickup.autoPickUnderFeet(x, 50);
    expect(tip.mock.calls).toEqual([['背包已满']]);
  });

  it('keeps what the server has refused for later, and forgets what it refuses for another reason', () => {
    const room = vi.spyOn(ownItems, 'hasFreeCell').mockReturnValue(true);
    const isWanted = (id: number, hasRoom: boolean) => {
      addDrop(id, HERB, 52, 50);
      pickup.start(true);
      pickup.reqPickItem(id);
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
  beforeEach(() => void vi.spyOn(PrivilegeCardModel.ins(), 'checkAutoPick').mockReturnValue(true));

  it('a way to something unwanted that was clicked holds up no fight that begins meanwhile', () => {
    pickup.clickDropItem(addDrop(31, UNWANTED, 52, 50));
    expect([pickup.currSelectItemId, pickup.autoOnHookPick(), pickup.currSelectItemId]).toEqual([
      31,
      false,
      0,
    ]);
  });

  it('everything flies to the player, once', () => {
    for (const [i, x] of [45, 52, 60].entries()) addDrop(31 + i, HERB, x, 50);
    expect(pickup.autoOnHookPick()).toBe(true);
    wait(300);
    gone(32);
    wait(400);
    expect(askedIds()).toEqual([]);
    wait(300);
    expect(askedIds()).toEqual([31, 33]);
    expect(BaseSceneManager.assets.getItem(33)?.x).toBe(BaseSceneManager.myPlayer.x);
  });

  it('the player stands where he has steered, and doesn’t run on the spot meanwhile', () => {
    vi.spyOn(SceneService.prototype, 'sendMove').mockReturnValue();
    ActExecuter.ins().start();
    ActExecuter.ins().stepToward(Direction.right);
    addDrop(31, HERB, 60, 50);
    wait(500);
    const { myPlayer: me } = BaseSceneManager;
    expect([me.logicPos.x, me.getStateInput()]).toEqual([52, StateInputType.idle]);
  });

  it.each([
    [3, 0],
    [6, 1],
  ])('with a monster %i cells away the player stands still %i times', (cells, stops) => {
    lead.isRunning = true;
    const stand = vi.spyOn(ActExecuter.prototype, 'resetIdel').mockReturnValue();
    addMonster(12, 50 + cells, 50);
    GConst.pkMode = GConst.PK_MODE0;
    addDrop(31, HERB, 52, 50);
    lead.isRunning = false;
    expect(stand).toHaveBeenCalledTimes(stops);
  });
});
