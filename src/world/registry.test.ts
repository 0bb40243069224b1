/*
 * Checks the registry of scene objects behind `BaseSceneManager.assets`, and how `readAppear`
 * turns bytes into records. Every test begins with a map opened anew, puts figures into the
 * registry, and moves time by hand through `Clock` or `Render`, so that no test depends on real
 * time. The tests of records need no figures: they write a payload field by field in the order of
 * the protocol, and compare the record that is read from it.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { addDrop, addMonster, addPlayer, openMap } from '../../tests/scene';
import { GConst } from '../core/GConst';
import { AnimaType } from '../core/kinds';
import { Observer } from '../core/Observer';
import { Clock } from '../engine';
import { PoolAnimation } from '../figures/PoolAnimation';
import { SceneMonsterPro, ScenePlayerPro } from '../figures/records';
import { ZelAstar } from '../grid/ZelAstar';
import { GameByteArray } from '../net/GameByteArray';
import { BaseSceneManager } from './BaseSceneManager';
import { SceneObjEvent } from './events';
import { Render } from './Render';
import { readAppear } from './readAppear';

/**
 * Looked up at each call, because `openMap` runs again before every test.
 */
const assets = () => BaseSceneManager.assets;
const passTime = (milliseconds = 16) => Clock.step(milliseconds);
// `void` drops the result of `openMap`: Vitest would call a function returned from here as a
// cleanup after the test.
beforeEach(() => void openMap());

function addNewPlayer(id: number) {
  const player = PoolAnimation.createPlayer();
  player.setInfo(Object.assign(new ScenePlayerPro(), { id, x: 10, y: 10 }));
  assets().addObj(player);
  return player;
}

describe('a crowd', () => {
  /** Number of the other players on the screen. */
  const shown = () => assets().getObjsByType(AnimaType.Player).length - 1;

  it('is added in every third frame, at most thirty figures at a time', () => {
    // The ids 101 to 131 are 31 figures, one more than a single round adds. Thirty therefore show
    // up in the third frame, and the last one has to wait for the sixth.
    for (let id = 101; id <= 131; id++) addNewPlayer(id);
    const seen = Array.from({ length: 6 }, () => {
      passTime();
      return shown();
    });
    expect(seen).toEqual([0, 0, 30, 30, 30, 31]);
  });

  it('waits while frames take long, but not longer than 300 ms', () => {
    addNewPlayer(101);
    // Eleven frames of 25 ms make 275 ms, which is still below the limit. The two frames after
    // them reach 325 ms, so the figure must be there although no frame was short.
    for (let i = 0; i < 11; i++) Render.ins().onFrame(25);
    expect(shown()).toBe(0);
    for (let i = 0; i < 2; i++) Render.ins().onFrame(25);
    expect(shown()).toBe(1);
  });

  it('skips a figure that was removed while it waited, and raises the event for its removal', () => {
    const removed: number[][] = [];
    // The array `removed` is also the caller under which the handler is registered, so
    // `offAllCaller(removed)` at the end takes off just this handler.
    Observer.ins().register(SceneObjEvent.REMOVE_OBJ, removed, (...idAndKind) => removed.push(idAndKind));
    addNewPlayer(101);
    assets().removeObj(101);
    // Six frames cover two rounds of adding, so a figure that was merely late would be seen.
    for (let i = 0; i < 6; i++) passTime();
    expect([shown(), removed]).toEqual([0, [[101, AnimaType.Player]]]);
    Observer.ins().offAllCaller(removed);
  });
});

it('replaces an object by a new one with the same id', () => {
  const old = addMonster(12, 51, 50);
  const next = addMonster(12, 52, 50);
  expect([assets().getMonster(12), old.parent]).toEqual([next, null]);
});

it('removes the glow under a drop together with the drop', () => {
  const drop = addDrop(7, 1, 51, 50);
  const glow = PoolAnimation.createDropItemEff();
  // The glow shares the `info` of the drop, and with it the id 7. The one call of `removeObj` has
  // to take both off the screen.
  glow.info = drop.info;
  assets().addDropItemEff(glow, 51, 50);
  assets().removeObj(7);
  expect([drop.parent, glow.parent, assets().getDropIds().size]).toEqual([null, null, 0]);
});

it.each([
  [1, true, true],
  [2, true, false],
  [4, false, true],
  [0, false, false],
])(
  'reads from the flags %i of a map that players can walk through players: %s, through monsters: %s',
  (flags, players, others) => {
    // Flag 1 opens the way through both kinds, 2 through players only, and 4 through monsters
    // only.
    assets().setSceneFlag(flags);
    for (const [kind, x] of [
      [AnimaType.Player, 5],
      [AnimaType.Monster, 6],
    ]) {
      assets().setDynamicBlock2(kind, x, 5, true);
    }
    // `isBlock` tells the opposite of the table: with the flags 2 the player's cell 5,5 is free
    // and the monster's cell 6,5 is blocked, which gives false and true.
    expect([ZelAstar.isBlock({ x: 5, y: 5 }), ZelAstar.isBlock({ x: 6, y: 5 })]).toEqual([!players, !others]);
  },
);

it('finds the nearest target, and leaves out dead and summoned monsters', () => {
  // Distances count from the own player at 50,50. Monster 12 is dead and 13 has an owner, so the
  // nearest target is 14, which is as far away as 15, namely 4 cells, but was added before it.
  addMonster(12, 51, 50, { state: 2 });
  addMonster(13, 52, 50, { ownerId: 8 });
  addMonster(14, 54, 50, { entry: 7 });
  addMonster(15, 46, 50, { entry: 7 });
  addPlayer(21, 53, 50);
  expect(assets().findNearObj(AnimaType.Monster)?.id).toBe(14);
  expect(assets().findNearMonsterByEnetry(7)?.id).toBe(14);
  expect(assets().findPointsNearObj(AnimaType.Monster, [{ x: 46, y: 50 }])?.id).toBe(15);
  expect(assets().findDistanceObj(AnimaType.Monster, { x: 47, y: 50 }, 2)?.id).toBe(15);
  expect(assets().findNearObj(AnimaType.Player)?.id).toBe(21);
  // This list leaves out only the dead monster 12. The summoned 13 is in it, unlike in the
  // searches above.
  expect(
    assets()
      .getDisObjArr(9, AnimaType.Monster)
      .map(({ id, d }) => [id, d]),
  ).toEqual([
    [13, 2],
    [14, 4],
    [15, 4],
  ]);
});

it('removes a dead beast of the own player after a moment, unless it is summoned again', () => {
  const pet = addMonster(12, 51, 50);
  assets().delayRemoveMine(12);
  // Adding the pet again halfway must cancel the removal. The two waits make 1000 ms, more than
  // the 900 ms that are enough for a removal at the end of the test, so a removal still pending
  // would show.
  passTime(500);
  assets().addObj(pet);
  passTime(500);
  expect(assets().getMonster(12)).toBe(pet);
  assets().delayRemoveMine(12);
  passTime(900);
  expect(assets().getMonster(12)).toBeUndefined();
});

describe('the record of an object that appears', () => {
  const head = (kind: AnimaType) =>
    new GameByteArray().writeUint32(9).writeUint16(3).writeUint16(4).writeByte(2).writeByte(kind);
  // Reads from a new array over the bytes written so far. The payload itself can thus be extended
  // afterwards and read once more, as the test of the older server does.
  const read = (payload: GameByteArray) => readAppear(new GameByteArray(payload.buffer));

  it('is read as far as it goes when an older server leaves out the last fields', () => {
    const payload = head(AnimaType.Player)
      .writeByte(0)
      .writeUint32(0)
      .writeUint32(50)
      .writeUint32(90)
      .writeUint16(7);
    payload.writeByte(1).writeByte(2).writeUTFString('云').writeUint32(1001).writeUint32(310011);
    for (let i = 0; i < 5; i++) payload.writeUint32(0);
    // The payload ends with the colour 3. Whatever would follow must keep the value that a new
    // record has.
    payload.writeByte(0).writeUint32(0).writeUTFString('').writeUint32(0).writeByte(3);
    expect(read(payload)).toMatchObject({
      id: 9,
      x: 3,
      y: 4,
      dir: 2,
      name: '云',
      color: 3,
      movespeed: 450,
      viplevel: 0,
    });
    // Two more fields arrive, so `mp1` and `maxmp1` are filled, while `mp`, which still isn't
    // sent, stays 0.
    payload.writeUint32(5).writeUint32(6);
    expect(read(payload)).toMatchObject({ mp1: 5, maxmp1: 6, mp: 0, movespeed: GConst.TIME_MOVE_ONCE });
  });

  it('is read by the list of fields of its kind', () => {
    /** Writes the four fields with which every living object begins. */
    const life = (payload: GameByteArray) =>
      payload.writeByte(1).writeUint32(2).writeUint32(3).writeUint32(4);
    // The numbers count up from field to field, so a field that is left out, swapped or read with
    // a wrong width shows as a wrong number. `isBoss` isn't sent: it follows from `bosstype` 7
    // being above 0.
    const monster = life(head(AnimaType.Monster))
      .writeUTFString('狼')
      .writeUint32(5)
      .writeUint32(6)
      .writeUint32(7);
    monster.writeUint16(8);
    for (let value = 9; value <= 15; value++) monster.writeUint32(value);
    expect(read(monster)).toMatchObject({
      state: 1,
      moveState: 2,
      hp: 3,
      maxhp: 4,
      name: '狼',
      clothtid: 5,
      swordid: 6,
      bosstype: 7,
      isBoss: true,
      level: 8,
      ownerId: 9,
      entry: 10,
      monsterhealthnum: 11,
      belongId: 12,
      movespeed: 13,
      yaoShuangDunId: 14,
      yaoShuangDunTime: 15,
    });
    const hero = life(head(AnimaType.SceneHero))
      .writeUTFString('凤')
      .writeUint32(5)
      .writeUint32(6)
      .writeUint32(7);
    hero.writeUint16(8);
    // Writes ten fields, 9 to 18. The hero's own ones come last: 16, 17 and 18.
    for (let value = 9; value <= 18; value++) hero.writeUint32(value);
    expect(read(hero)).toMatchObject({
      hp: 3,
      name: '凤',
      swordid: 6,
      level: 8,
      ownerId: 9,
      entry: 10,
      movespeed: 13,
      heroEnId: 16,
      heroStar: 17,
      attackSpeed: 18,
    });
    // The values 3 and 4, the zeros and the text `x` aren't compared. They still have to be
    // written in their proper width, or all later fields would be read from the wrong place.
    const pet = head(AnimaType.Pet).writeUint32(1).writeByte(2).writeUint32(3).writeByte(4).writeUint16(5);
    pet
      .writeUint32(6)
      .writeUint32(7)
      .writeUint32(8)
      .writeByte(0)
      .writeByte(0)
      .writeUTFString('x')
      .writeUint32(9);
    pet
      .writeUint16(10)
      .writeUint16(11)
      .writeByte(12)
      .writeUint32(13)
      .writeUint16(0)
      .writeUint32(0)
      .writeUint32(0);
    expect(read(pet.writeUint32(14).writeUint32(15))).toMatchObject({
      heroId: 1,
      state: 2,
      entry: 5,
      hp: 6,
      maxhp: 7,
      level: 8,
      skinId: 9,
      clothtid: 10,
      swordid: 11,
      team: 12,
      guildid: 13,
      ownerId: 14,
      ownerFactionId: 15,
    });
  });

  it('is null for a kind that is never shown, and has the plain fields for a kind without a list', () => {
    // The head alone is enough here, since the kind is checked before anything else is read.
    expect(read(head(AnimaType.MagicMonster))).toBeNull();
    const record = read(head(AnimaType.Skill).writeUint16(31).writeUTFString('x'));
    expect(record).toMatchObject({ type: AnimaType.Skill, resID: 31 });
    expect(record).not.toBeInstanceOf(SceneMonsterPro);
  });
});
