/*
 * Plays messages and records into the object manager of the map and checks which figures stand in
 * `assets` and what their records hold. New objects and changed properties of others are handled
 * in later passes, so tests step the clock before they look. The managers, settings and models are
 * single shared instances: the hooks around each test rebuild the map and restore the settings,
 * and a test that changes anything else puts it back itself. Figures return to a pool when they
 * are removed, and several tests check that one in new use isn't touched by its former owner.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { receive } from '../../tests/items';
import { addMonster, addPlayer, openMap } from '../../tests/scene';
import { ConfigData } from '../core/ConfigData';
import { DragonSoulEvent } from '../core/events/DragonSoulEvent';
import { GameEvent } from '../core/events/GameEvent';
import { GConst } from '../core/GConst';
import { AnimaType } from '../core/kinds';
import { LoaderRes } from '../core/LoaderRes';
import { notices } from '../core/notices';
import { Observer } from '../core/Observer';
import { ResUrl } from '../core/ResUrl';
import { Clock, Loader, Texture } from '../engine';
import { ConItemNameMgr } from '../figures/drops/ConItemNameMgr';
import { DropItem } from '../figures/drops/DropItem';
import { SceneMovie } from '../figures/movies/SceneMovie';
import { PoolAnimation } from '../figures/PoolAnimation';
import {
  SceneBasePro,
  SceneCollectPro,
  SceneDropItem,
  SceneMonsterPro,
  ScenePlayerPro,
} from '../figures/records';
import { SceneUnit } from '../figures/SceneUnit';
import { ZelAstar } from '../grid/ZelAstar';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { MyDetailService } from '../model/role/MyDetailService';
import { RoleModel } from '../model/role/RoleModel';
import { SettingDataEvent } from '../model/settings/SettingDataEvent';
import { SettingModel } from '../model/settings/SettingModel';
import { TeamService } from '../model/team/TeamService';
import { Commands } from '../net/Commands';
import { GameByteArray } from '../net/GameByteArray';
import { MapManager } from '../play/MapManager';
import { BaseSceneManager } from './BaseSceneManager';
import { SceneObjEvent } from './events';
import { SceneService } from './SceneService';

/**
 * Must equal the look that `GroundEffects` treats as a fire wall, or the setting for pictures
 * wouldn't apply.
 */
const FIRE_WALL = 19_001;
const objects = MapManager.ins().objMgr;
const { assets } = BaseSceneManager;
/**
 * Lets the time of so many frames at 60 per second pass in one step: 3 frames are 50 ms.
 */
const passFrames = (count: number) => Clock.step((count * 1000) / 60);

/** A message with numbers of the given types. */
const packet = (...values: [write: 'Uint16' | 'Uint32' | 'Int32', value: number][]) => {
  // The first part of each pair picks the writing method, so `['Uint16', 1]` calls
  // `writeUint16(1)`. The order of the pairs is the order in which the handler reads them.
  const bytes = new GameByteArray();
  for (const [kind, value] of values) bytes[`write${kind}`](value);
  // Writing has left the position at the end; the handler has to read from the start.
  bytes.pos = 0;
  return bytes;
};

beforeEach(() => {
  ConfigData.reset();
  // `Index` gives the column of each field in a row of `Data`, so item 15200 has the `displayId`
  // 7. The test of the drop's picture relies on that number.
  ConfigData.setConfig({
    ItemCfg: {
      Index: { id: 0, name1: 1, displayId: 2, quality: 3, setType: 4 },
      Data: { 1: [15_200, '玄铁', 7, 5, 0] },
    },
  });
  // Sends removed figures back to the pool, which the tests on reused figures need.
  SceneUnit.recycleHandler = PoolAnimation.recycle;
  openMap();
  objects.reset();
});
// Runs after a failed test too, so a changed setting can't spoil the tests that follow.
afterEach(() => {
  vi.restoreAllMocks();
  SettingModel.ins().data.showFireWall = true;
  BaseSceneManager.isMatchScene = false;
});

describe('an object that appears', () => {
  // Hands over a record, waits for the pass that places it, and returns its figure, or undefined
  // if there is none.
  const appear = (record: SceneBasePro) => {
    objects.getObjAppear(record);
    passFrames(3);
    return assets.getObj(record.id, record.type);
  };

  // The player with state 2 leaves its cell 53 free, while the other one blocks 52. The second
  // record with id 7 moves the existing figure to column 55, but its different name is ignored.
  it('blocks its cell if it is alive, and keeps its record when it appears again', () => {
    assets.setSceneFlag(0);
    const record = Object.assign(new ScenePlayerPro(), { id: 7, x: 52, y: 50, name: '青锋' });
    const player = appear(record);
    appear(Object.assign(new ScenePlayerPro(), { id: 8, x: 53, y: 50, state: 2 }));
    expect([52, 53].map((x) => ZelAstar.isBlock({ x, y: 50 }))).toEqual([true, false]);
    const again = appear(Object.assign(new ScenePlayerPro(), { id: 7, x: 55, y: 50, name: '别人' }));
    expect(again).toBe(player);
    expect([again?.info?.name, again?.x]).toEqual(['青锋', ZelMapUtil.toLocalByXY(55, 50).x]);
  });

  // The flag has to be set before the records arrive. The level of 9 must come out as 0, because
  // it would give the player away just as the name would.
  it('is disguised on the map of a match, unless it is a boss', () => {
    BaseSceneManager.isMatchScene = true;
    const player = appear(Object.assign(new ScenePlayerPro(), { id: 7, name: '青锋', viplevel: 9 }));
    const beast = appear(Object.assign(new SceneMonsterPro(), { id: 8, name: '灰狼' }));
    const boss = appear(Object.assign(new SceneMonsterPro(), { id: 9, name: '狼王', isBoss: true }));
    expect([player, beast, boss].map((figure) => figure?.info?.name)).toEqual(['神秘人', '神秘人', '狼王']);
    expect(player?.info).toMatchObject({ viplevel: 0, clothtid: 302_043 });
  });

  // A missing record must be ignored without an error. The collectable at the end shows that the
  // helper does find a figure for a kind that has one.
  it('has no figure if its kind is never shown', () => {
    expect(appear(new SceneBasePro(AnimaType.MagicMonster))).toBeUndefined();
    expect(() => objects.getObjAppear(null)).not.toThrow();
    expect(appear(Object.assign(new SceneCollectPro(), { id: 4 }))?.type).toBe(AnimaType.Collection);
  });
});

describe('changed properties', () => {
  // Both messages arrive before a pass, so hp is still 10. Then the later value, 3, wins although
  // its key is written `HP`, and `zslevel` reaches the field `zsLevel`.
  it('are merged until the next pass, and found in any letter case', () => {
    const { info } = addPlayer(7, 52, 50);
    objects.getUpdatePlayerPro({ id: 7, hp: 4, attackspeed: 5000 });
    objects.getUpdatePlayerPro({ id: 7, HP: 3, zslevel: 2 });
    expect(info?.hp).toBe(10);
    passFrames(3);
    expect(info).toMatchObject({ hp: 3, zsLevel: 2, attackSpeed: 5000, speedAtt: 1.5 });
  });

  // Of 18 changed monsters one is removed before the pass, which leaves 17: the first pass takes
  // 15 and the next one the other 2.
  it('are applied to fifteen objects at a time, and not to removed ones', () => {
    const ids = Array.from({ length: 18 }, (_, i) => 100 + i);
    const monsters = ids.map((id) => addMonster(id, 52, 50));
    for (const id of ids) objects.getUpdatePlayerPro({ id, hp: 1 });
    objects.getObjDisAppear([AnimaType.Monster, 100]);
    const hurt = () => monsters.filter(({ info }) => info?.hp === 1).length;
    // Stops right after the first pass that changes anything, so the count below belongs to a
    // single pass.
    while (hurt() === 0) Clock.step();
    expect(hurt()).toBe(15);
    passFrames(3);
    expect(hurt()).toBe(17);
  });
});

// No time passes between a message and its check here, unlike for other players, whose changes
// wait for a pass.
it('shows changed properties of the own player at once', () => {
  const me = BaseSceneManager.myPlayer;
  const mounts = vi.spyOn(me, 'setMount');
  // The ids must agree, so that the message is taken as one about the own player.
  SceneService.ins().mySceneInfo.id = me.info?.id ?? 0;
  receive(Commands.C1509, (bytes) => bytes.writeUTFString(JSON.stringify({ id: me.info?.id, mount: 2101 })));
  // The count shows that the figure was told of the new mount, and not just its record.
  expect([mounts.mock.calls.length, me.info?.mount]).toEqual([1, 2101]);
  RoleModel.ins().info.maxhp = 4321;
  Observer.ins().notify(MyDetailService.MYDETAIL_INFO_UPDATE);
  expect(me.info?.maxhp).toBe(4321);
});

describe('a drop', () => {
  // Makes a new record for each call, because tests change it. The drop starts at the cell `tx`,
  // `ty` and comes to lie on `x`, `y`.
  const record = () =>
    Object.assign(new SceneDropItem(), { id: 5, itemId: 15_200, num: 2, x: 53, y: 50, tx: 51, ty: 50 });
  const { x, y } = ZelMapUtil.toLocalByXY(53, 50);
  const onAdded = vi.fn();
  const showName = vi.spyOn(ConItemNameMgr.prototype, 'showItemName');

  beforeEach(() => {
    onAdded.mockClear();
    showName.mockClear();
    // The mock serves as caller and as handler, so `offAllCaller(onAdded)` removes this
    // registration and no other.
    Observer.ins().register(SceneObjEvent.ADD_ITEM, onAdded, onAdded);
  });
  afterEach(() => Observer.ins().offAllCaller(onAdded));

  // The drop starts at half size over column 51. After 200 ms it is 180 pixels above its own cell
  // at full size, and after 800 ms it lies there and is announced once.
  it('flies up over its cell, bounces down, and can be picked up only after that', () => {
    objects.getItemAppear(record());
    const item = assets.getItem(5);
    expect([item?.x, item?.scaleX]).toEqual([ZelMapUtil.toLocalByXY(51, 50).x, 0.5]);
    Clock.step(200);
    // Rounded, because positions in the middle of a movement may be fractions.
    expect([item?.x, item?.y, item?.scaleX].map((value) => Math.round(value ?? 0))).toEqual([x, y - 180, 1]);
    expect(onAdded).not.toHaveBeenCalled();
    Clock.step(600);
    expect(item?.y).toBe(y);
    expect(onAdded).toHaveBeenCalledOnce();
  });

  // Drops 5 and 6 fall during the burst and wait. Drop 6 is removed while it waits, so it must not
  // turn up afterwards; drop 7 falls after the end and appears at once.
  it('appears after the burst of the dragon soul during which it fell', () => {
    const bus = Observer.ins();
    const fall = (id: number) => objects.getItemAppear(Object.assign(record(), { id }));
    const shown = () => [5, 6, 7].filter((id) => assets.getItem(id));
    bus.notify(DragonSoulEvent.PLAYING_DRAGON_BAO_EFFECT);
    fall(5);
    fall(6);
    objects.getItemDisAppear(6);
    expect(shown()).toEqual([]);
    bus.notify(GameEvent.DABAO_EFFECT_OVER);
    fall(7);
    expect(shown()).toEqual([5, 7]);
    // The effect may never end, for example because its window was closed.
    bus.notify(DragonSoulEvent.PLAYING_DRAGON_BAO_EFFECT);
    fall(6);
    // No event ends this burst, so the waiting drop must appear through the passing of time alone.
    Clock.step(5000);
    expect(shown()).toEqual([5, 6, 7]);
  });

  // The picture is put into the loader beforehand under the address that the drop will ask for, so
  // nothing is fetched. Clearing must spare it while the drop lies there, and free it once the
  // drop is gone.
  it('keeps its picture in memory while it lies on the ground', async () => {
    const path = LoaderRes.getResVar(ResUrl.getStoneUrl(7));
    const picture = new Texture({ source: new Texture().source });
    Loader.keep(path, picture);
    objects.getItemAppear(Object.assign(record(), { tx: 0 }));
    // Lets callbacks that are already waiting run, so that the drop has its picture before the
    // clearing.
    await Promise.resolve();
    DropItem.clearItemRecource();
    expect([Loader.has(path), picture.destroyed]).toEqual([true, false]);
    objects.getItemDisAppear(5);
    DropItem.clearItemRecource();
    expect([Loader.has(path), picture.destroyed]).toEqual([false, true]);
  });

  // Two drops share the cell 53_50, but the list by cell holds one of them. Removing the other
  // must leave both the entry and the record of the one that stays.
  it('keeps its record and its glow when another drop on its cell is picked up', () => {
    const placeDrop = (id: number) =>
      objects.getItemAppear(Object.assign(record(), { id, tx: 0, bindTag: 0 }));
    placeDrop(5);
    placeDrop(6);
    const first = assets.getItem(5);
    const second = assets.getItem(6);
    expect([first, second].map((item) => item?.info?.itemId)).toEqual([15_200, 15_200]);
    objects.getItemDisAppear(5);
    expect([second?.id, second?.info?.itemId]).toEqual([6, 15_200]);
    expect(assets.getDropIds().get('53_50')).toBe(second);
    // The newest drop takes over the entry of the cell; when it goes, the entry must fall back to
    // the drop that still lies there.
    placeDrop(7);
    objects.getItemDisAppear(7);
    expect(assets.getDropIds().get('53_50')).toBe(second);
  });

  // The removal of a drop and the server's answer may come in either order. The drop flies once it
  // is granted, and is requested if it disappears before an answer has come.
  it('that lies far from a new player flies into the bag only if the server grants it', () => {
    const flyItem = vi.spyOn(notices, 'flyItem').mockReturnValue();
    const requestDrop = vi.spyOn(SceneService.prototype, 'reqPickItem').mockReturnValue();
    /** Receives messages about a drop in this order. Returns how often it flew, and how often it was requested. */
    const receiveAll = (...messages: ('gone' | 'granted' | 'refused')[]) => {
      objects.getItemAppear(Object.assign(record(), { x: 60, tx: 0 }));
      // Cleared after the drop has appeared, so that the counts cover just the messages of this
      // round.
      flyItem.mockClear();
      requestDrop.mockClear();
      for (const message of messages) {
        if (message === 'gone') objects.getItemDisAppear(5);
        else
          receive(Commands.C1508, (bytes) => bytes.writeByte(message === 'granted' ? 0 : 1).writeUint32(5));
      }
      return [flyItem.mock.calls.length, requestDrop.mock.calls.length];
    };
    const results = [
      receiveAll('gone', 'refused'),
      receiveAll('gone', 'granted'),
      receiveAll('granted', 'gone'),
    ];
    // Each pair is flights, then requests. A refusal after the request gives no flight, a grant
    // gives one, and a grant that comes first makes the request needless.
    expect(results).toEqual([
      [0, 1],
      [1, 1],
      [1, 0],
    ]);
    // The player has set that he doesn't want such items.
    const { pickSetsItem } = SettingModel.ins();
    pickSetsItem.set(15_200, [1, 0]);
    expect(receiveAll('gone')).toEqual([0, 0]);
    // The settings outlive the test, so the entry would stop requests for this item in later tests
    // too.
    pickSetsItem.clear();
  });

  // The figure is taken out of the pool again 100 ms into the fall. If the old movement went on,
  // the remaining 900 ms would carry it away from 1, 2.
  it('that is removed during its fall no longer moves its figure, which another drop may use', () => {
    objects.getItemAppear(record());
    const item = assets.getItem(5);
    Clock.step(100);
    objects.getItemDisAppear(5);
    const next = PoolAnimation.createDropItem();
    next.position.set(1, 2);
    Clock.step(900);
    expect(next).toBe(item);
    expect([next.x, next.y]).toEqual([1, 2]);
    expect(onAdded).not.toHaveBeenCalled();
  });
});

describe('a fire wall', () => {
  // Lays a fire wall on row 50 and waits until it is shown. The default column is the one on which
  // the test below puts its monster.
  const burn = (id: number, x = 52) => {
    const record = Object.assign(new SceneBasePro(AnimaType.Effect), { id, x, y: 50, resID: FIRE_WALL });
    objects.getObjAppear(record);
    passFrames(3);
  };
  const shown = (id: number) => assets.getObj(id, AnimaType.Effect);
  // Changes the setting first and then announces it, because the walls are shown again according
  // to the value that is stored by then.
  const set = (on: boolean) => {
    SettingModel.ins().data.showFireWall = on;
    Observer.ins().notify(SettingDataEvent.SaveOneSuccess, ['showFireWall', on]);
    passFrames(3);
  };

  // Switching three times brings used units back from the pool. Exactly one child proves that a
  // unit with an old picture didn't get a second one.
  it('is shown as an effect or as a picture, as the player has set', () => {
    burn(31);
    expect(shown(31)).toBeInstanceOf(SceneMovie);
    for (let i = 0; i < 3; i++) {
      set(false);
      const picture = shown(31);
      expect(picture).not.toBeInstanceOf(SceneMovie);
      expect(picture?.children).toHaveLength(1);
      set(true);
    }
    expect(shown(31)).toBeInstanceOf(SceneMovie);
  });

  // Wall 32 has the same look and cell as 31 and replaces it, so removing 32 ends the fire. Wall
  // 33 burns at column 60, doesn't count for the monster, and goes with `removeFireWall`.
  it('burns the monster on its cell until it, or the one that has replaced it, is removed', () => {
    const monster = addMonster(7, 52, 50);
    burn(31);
    burn(32);
    burn(33, 60);
    expect([shown(31), objects.targetUnderHasFill(monster)]).toEqual([undefined, true]);
    objects.getObjDisAppear([AnimaType.Effect, 32]);
    expect(objects.targetUnderHasFill(monster)).toBe(false);
    objects.removeFireWall();
    expect(shown(33)).toBeUndefined();
  });
});

describe('buffs', () => {
  // Keeps the id and the remaining time of each buff, and leaves out the other values, which these
  // checks don't need.
  const buffs = (monster: ReturnType<typeof addMonster>) =>
    monster.info?.buffList?.map(([id, left]) => [id, left]);

  it('are listed, renewed and removed', () => {
    const monster = addMonster(7, 52, 50);
    // One entry follows the count: figure 7 has buff 3 with 900 left.
    const list = packet(['Uint16', 1], ['Uint32', 7], ['Uint32', 3], ['Int32', 900], ['Int32', 0]);
    objects.setBuffList(list);
    const add = (id: number, left: number) =>
      objects.addBuff(packet(['Uint32', 7], ['Uint32', id], ['Int32', left], ['Int32', 0], ['Int32', 0]));
    add(4, 500);
    // Buff 3 is there already, so it is renewed from 900 to 2000 in its old place instead of being
    // listed twice.
    add(3, 2000);
    expect(buffs(monster)).toEqual([
      [3, 2000],
      [4, 500],
    ]);
    // A list without entries names no figure and must leave the buffs of the monster alone.
    objects.setBuffList(packet(['Uint16', 0]));
    objects.removeBuff(packet(['Uint32', 7], ['Uint32', 3]));
    expect(buffs(monster)).toEqual([[4, 500]]);
  });
});

// The message carries a name, while the record stores an id. A name that belongs to no player
// gives 0; the name of player 8 gives 8, which isn't the own id 1, so the boss isn't the own
// player's.
it('stores to which player a living boss belongs', () => {
  const boss = addMonster(7, 52, 50);
  addPlayer(8, 53, 50, { name: '青锋' });
  objects.setBelong(7, '无人');
  expect(boss.info?.belongId).toBe(0);
  objects.setBelong(7, '青锋');
  expect(boss.info?.belongId).toBe(8);
  expect([objects.isMyMonster(7), GConst.MYID]).toEqual([false, 1]);
});

it('repaints the names of team members when the own player joins or leaves their team', () => {
  // The service has to exist before the messages arrive, so that it can handle them.
  TeamService.ins();
  GConst.pkMode = GConst.PK_MODE5;
  const mate = addPlayer(8, 53, 50, { groupid: 5 });
  const paint = vi.spyOn(mate, 'setNameColor');
  // The first number is the team, 5, which matches the `groupid` of the other player; the 8
  // further on is his id.
  receive(Commands.C1841, (bytes) =>
    bytes.writeInt32(5).writeInt32(1).writeUTFString('').writeUint32(8).writeUint8(0).writeUint16(0),
  );
  expect(paint).toHaveBeenLastCalledWith('#00ff00');
  // Leaving the team needs no content in the message. The name must change back although the other
  // player's own record stays as it was.
  receive(Commands.C1844, () => {});
  expect(paint).toHaveBeenLastCalledWith('#ffffff');
  // The hooks don't restore this mode, so the test does.
  GConst.pkMode = GConst.PK_MODE0;
});
