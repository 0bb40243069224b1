/*
 * Checks how objects on the map behave: names of sprite sheets, rights to pick up drops, pooling,
 * steps, death, buffs, paralysis, name colours, floating texts, missiles, effects and shields.
 * Time passes where a test calls `Clock.step`, so a test makes a change, steps the clock by
 * milliseconds and then reads the figure. Much of the state is global (tables, map, own player,
 * attack mode, object pool), and `beforeEach` and `afterEach` put the parts that tests change back
 * in order. No picture is ever fetched; a test that needs frames places a `Sheet` by hand or
 * replaces the method that requests it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ConfigData } from '../core/ConfigData';
import { MoveType } from '../core/enums';
import { GConst } from '../core/GConst';
import { AnimaType, Direction, SkillStage, StateInputType } from '../core/kinds';
import { Logger, LogLevel } from '../core/Logger';
import { Clock, Loader, Sheet, Stage, setFetching, Texture } from '../engine';
import { ZelAstar } from '../grid/ZelAstar';
import { RoleModel } from '../model/role/RoleModel';
import { ExeActionInfo } from './avatar/ExeActionInfo';
import { SceneFightAvatar } from './avatar/SceneFightAvatar';
import { StateInput } from './avatar/StateInput';
import { ModeColorManager } from './ModeColorManager';
import { UIMovie } from './movies/UIMovie';
import { PoolAnimation } from './PoolAnimation';
import './pooled';
import { AtlasPart } from './parts/AtlasPart';
import { AvatarFilters } from './parts/AvatarFilters';
import { AvatarResUtil } from './parts/AvatarResUtil';
import { SceneDropItem, SceneMonsterPro, ScenePlayerPro, SScenePetVO } from './records';
import { SceneUnit } from './SceneUnit';
import { FlyText } from './texts/FlyText';

/** Builds a table in the form that it has in the configuration file. */
const table = (columns: string[], ...rows: unknown[][]) => ({
  Index: Object.fromEntries(columns.map((name, i) => [name, i])),
  Data: Object.fromEntries(rows.map((row, i) => [i, row])),
});

Logger.Level = LogLevel.Warn;
// Sprite sheets never load: figures must work without them.
const never = () => new Promise<never>(() => {});
// These promises never settle, so a request neither succeeds nor fails by itself. A test that
// needs one of these outcomes has to bring it about.
setFetching({ bytes: never, image: never });

beforeEach(() => {
  ConfigData.reset();
  // The rows are chosen for the tests below. Buff 2 has entry 0 and buff 3 has colour 0, to cover
  // the empty values. Both rows of `SoulLevel` have soul 5, so the level has to decide between
  // them.
  ConfigData.setConfig({
    Buff: table(['id', 'color', 'effect', 'entry'], [1, 1, 0, 7], [2, 2, 0, 0], [3, 0, 0, 9]),
    SoulLevel: table(['key', 'soul', 'soulLevel', 'ghostId', 'changeId'], [1, 5, 2, 1, 2], [2, 5, 1, 81, 82]),
  });
  ZelAstar.initGlobal(GConst.gridWidth, GConst.gridHeight);
  ZelAstar.initMapData(Array.from({ length: 40 }, () => new Uint8Array(40)));
  // Both hooks are static and shared by all figures. They have to be set before every test,
  // because the test of effects without a sheet sets `recycleHandler` to null.
  SceneUnit.checkCreate = PoolAnimation.checkOpen;
  SceneUnit.recycleHandler = PoolAnimation.recycle;
  // The own player has id 9, guild 3 and group 4. The cases for drops and name colours below rely
  // on these numbers.
  Object.assign(RoleModel.ins().info, { id: 9, guildid: 3, groupid: 4 });
  GConst.MYID = 9;
});
afterEach(() => {
  vi.restoreAllMocks();
  GConst.pkMode = 0;
});

const monsterAt = (x: number, y: number) =>
  Object.assign(new SceneMonsterPro(), { id: 5, x, y, clothtid: 2005, dir: Direction.bottom });

/**
 * Takes a monster from the pool, so it may be an object that an earlier test or an earlier line
 * has recycled. The position is given in cells of the grid, not in pixels.
 */
function showMonster(x = 10, y = 10) {
  const monster = PoolAnimation.createMonster();
  monster.setInfo(monsterAt(x, y));
  return monster;
}

describe('records', () => {
  it('contain the names of the sprite sheets that show an object', () => {
    const player = Object.assign(new ScenePlayerPro(), {
      dir: Direction.left,
      actionValue: StateInputType.run,
    });
    expect(player.getClothFileName()).toBe('00000_0_2r');
    player.clothtid = 302043;
    expect([player.getClothFileName(), player.resID]).toEqual(['302043_0_2r', 302043]);
    expect(player.getGostLoopPlayFileName()).toBeNull();
    // Soul 5 is in both rows of the table. The expected 81 and 82 come from the row with
    // `soulLevel` 1, although the row with level 2 stands first.
    player.cardid = 5;
    expect([player.getGostLoopPlayFileName(), player.getGostGapPlayFileName()]).toEqual([
      '81/81_2',
      '82/82_2',
    ]);
    expect(player.speedAtt).toBeUndefined();
    player.attackSpeedSub = 2000;
    player.attackSpeed = 5000;
    expect(player.speedAtt).toBeCloseTo(1.2);
  });

  it.each([
    ['it belongs to nobody', {}, true, true],
    ['it belongs to nobody, but is still protected', { belongTime: 10 }, false, false],
    ['it is his own', { belong: 9, belongTime: 10 }, true, true],
    ["it is another player's", { belong: 8, belongTime: 10 }, false, false],
    ["it is a team mate's", { belong: 8, belongTime: 10, groupId: 4 }, false, true],
    ['it belongs to another server', { serverId: 77, belongTime: 10 }, false, false],
    ['it belongs to his guild', { serverId: 77, belongTime: 10, guildId: 3 }, true, true],
  ])('say whether the own player may pick up a drop: %s', (_case, fields, automatically, onClick) => {
    // The time is 5, so a drop with `belongTime` 10 is still protected, and one without a
    // `belongTime` is not.
    GConst.MY_LOGIN_INFO.serverTime = 5;
    const drop = Object.assign(new SceneDropItem(), fields);
    // Without an argument the method answers for picking up automatically, and with `false` for a
    // click. The two differ just for the team mate's drop, which needs a click.
    expect([drop.canPickRightNow(), drop.canPickRightNow(false)]).toEqual([automatically, onClick]);
  });
});

it('uses objects again, and refuses objects that the pool has not created', () => {
  const first = PoolAnimation.createMonster();
  first.recycle();
  // The second call must have no effect. If the monster were in the pool twice, `again` and
  // `other` would be the same object, and two figures would share one state.
  first.recycle();
  const again = PoolAnimation.createMonster();
  const other = PoolAnimation.createMonster();
  expect(again).toBe(first);
  expect(other).not.toBe(first);
  const type = first.constructor as new () => unknown;
  expect(() => new type()).toThrow('必须通过PoolAnimation创建Monster的实例！');
  expect(() => new SceneFightAvatar(AnimaType.Monster)).toThrow('不被允许直接实例化');
});

describe('a figure', () => {
  const walk = (x: number, y: number, type = MoveType.Walk) =>
    ExeActionInfo.step(x, y, type, Direction.right);

  it('needs time for a step in proportion to the distance on the screen', () => {
    const monster = showMonster();
    expect(monster.getMoveSpeed(walk(11, 10))).toBe(450);
    expect(monster.getMoveSpeed(walk(10, 11))).toBe(450);
    // Running covers two cells in the time in which walking covers one.
    expect(monster.getMoveSpeed(walk(12, 10, MoveType.Run))).toBe(450);
    // A cell is 56 pixels wide. Half a cell of the way is already done, so half of the 450
    // milliseconds remains: 450 × 28 / 56 = 225.
    monster.x += 28;
    expect(monster.getMoveSpeed(walk(11, 10))).toBe(225);
  });

  it('walks on if the next step follows at once, and otherwise stands still', () => {
    const monster = showMonster();
    monster.doMove(walk(11, 10));
    // The step takes 450 milliseconds. For the 20 that follow, the monster keeps its walking
    // state, so that a next step which comes a little late doesn't make it stop in between.
    Clock.step(470);
    expect(monster.getStateInput()).toBe(StateInputType.walk);
    monster.doMove(walk(12, 10));
    Clock.step(450);
    // A figure stands in the middle of its cell: cell 12 is at 12.5 × 56 = 700 pixels.
    expect([monster.getStateInput(), monster.x]).toEqual([StateInputType.walk, 12.5 * 56]);
    // No step has followed for 60 milliseconds, which is longer than the monster waits.
    Clock.step(60);
    expect(monster.getStateInput()).toBe(StateInputType.idle);
  });

  it('moves without an animation while the page is hidden', () => {
    GConst.isBackStage = true;
    const monster = showMonster();
    monster.doMove(walk(12, 10));
    // Set back before the expectation, so that a failure doesn't leave the page hidden for the
    // following tests. The clock isn't stepped: the monster has to be at its goal as soon as
    // `doMove` returns.
    GConst.isBackStage = false;
    expect(monster.x).toBe(12.5 * 56);
  });

  it('dies and is revived as the server says', () => {
    const monster = showMonster();
    monster.updateState(2);
    expect([monster.isDead(), monster.info?.actionValue]).toEqual([true, StateInputType.dead]);
    // A dead monster ignores the step, so its logical position stays at cell 10.
    monster.doMove(walk(11, 10));
    expect(monster.logicPos.x).toBe(10);
    monster.updateState(0);
    expect(monster.info?.actionValue).toBe(StateInputType.idle);
  });

  it('has the colour of its most important buff, and then that of the next one', () => {
    const monster = showMonster();
    const bodyFilters = () => monster.parts.body.filters ?? [];
    const record = monster.info;
    if (!record) throw new Error('no record');
    record.buffList = [
      [1, 900, 0],
      [2, 900, 0],
      [3, 900, 0],
    ];
    // Changing the record alone shows nothing; the filters follow when `updateBuffList` is called.
    // Buff 2 wins here although it is neither the first nor the last in the list.
    monster.updateBuffList();
    expect(bodyFilters()).toEqual(AvatarFilters.FILTER_MABI);
    // Buff 2 has entry 0 in the table, but 0 means that a buff has no entry, so asking for it
    // finds nothing.
    expect([monster.hasBuffByEntry(9), monster.hasBuffByEntry(0)]).toEqual([true, false]);
    record.buffList = [[1, 900, 0]];
    monster.updateBuffList();
    expect(bodyFilters()).toEqual(AvatarFilters.FILTER_GREEN);
    record.buffList = undefined;
    monster.updateBuffList();
    expect(bodyFilters()).toEqual([]);
  });

  it('can only die while it is paralysed', () => {
    const monster = showMonster();
    // Bit 12 of the skill state is the paralysis. It stops actions and movement, but it isn't the
    // same as silence.
    monster.setSkillState(1 << 12);
    monster.handState(StateInput.create(StateInputType.attack));
    expect(monster.info?.actionValue).toBe(StateInputType.idle);
    expect([monster.isMabi(), monster.notMoveInStates(), monster.isSilence()]).toEqual([true, true, false]);
    monster.updateState(2);
    expect([monster.info?.actionValue, monster.isMabi()]).toEqual([StateInputType.dead, false]);
  });

  it('freezes while it is paralysed, and then stands, or goes on with what it was doing', () => {
    const frame = { frame: { x: 0, y: 0, w: 1, h: 1 } };
    const addSheet = (action: StateInputType, frames: number) => {
      const file = { frames: Object.fromEntries(Array(frames).fill(frame).entries()) };
      // Keeps the sheet under the name that the mocked method below returns for this action, so
      // the figure finds it without fetching. The sheets differ in their number of frames, which
      // lets `pose` tell them apart.
      Loader.keep(`frozen ${action}`, new Sheet(file, Texture.WHITE.source));
    };
    vi.spyOn(AvatarResUtil.ins(), 'getClothUrlByInfo').mockImplementation(
      ({ actionValue }) => `frozen ${actionValue}`,
    );
    addSheet(StateInputType.idle, 6);
    addSheet(StateInputType.attack, 8);
    const monster = showMonster();
    const { body } = monster.parts;
    const pose = () => [body.count, body.index, body.playing];
    const paralyse = (on: boolean) => monster.setSkillState(on ? 1 << 12 : 0);

    // The sheet of the step arrives only after the paralysis has begun. The step ends, and the monster is hit.
    monster.doMove(walk(11, 10));
    paralyse(true);
    Loader.cancel(`frozen ${StateInputType.walk}`);
    addSheet(StateInputType.walk, 4);
    Clock.step(4100);
    monster.handState(StateInput.create(StateInputType.stuck));
    Clock.step(150);
    // Still the first frame of the walking sheet with its 4 frames, and not playing: the end of
    // the step and the hit have changed nothing that can be seen.
    expect(pose()).toEqual([4, 0, false]);
    paralyse(false);
    expect(pose()).toEqual([6, 0, true]);

    monster.handState(StateInput.create(StateInputType.attack));
    Clock.step(300);
    paralyse(true);
    Clock.step(1000);
    // The attack had reached frame 2 when the paralysis began, and a whole second has not moved it
    // on. Afterwards it continues from there with frame 3 instead of starting again.
    expect(pose()).toEqual([8, 2, false]);
    paralyse(false);
    Clock.step(130);
    expect(pose()).toEqual([8, 3, true]);
    Clock.step(1000);
    expect(monster.getStateInput()).toBe(StateInputType.idle);

    // A paralysed monster falls when it dies.
    paralyse(true);
    addSheet(StateInputType.dead, 5);
    Stage.root.addChild(monster);
    monster.updateState(1);
    Clock.step(1000);
    // The fall has played to the last of its 5 frames, index 4, and stays there.
    expect(pose()).toEqual([5, 4, false]);
    monster.removeSelf();
  });

  it('is reset before the pool gives it out again', () => {
    const monster = showMonster();
    monster.dashStep = 1;
    monster.setSkillState(8);
    monster.doMove(walk(11, 10));
    monster.recycle();
    const next = showMonster(3, 3);
    // Longer than a step of 450 milliseconds. If the old step were still running, it would move
    // the monster away from cell 3 in this time.
    Clock.step(500);
    expect(next).toBe(monster);
    expect([next.dashStep, next.isSilence(), next.x]).toEqual([0, false, 3.5 * 56]);
  });
});

it.each([
  [GConst.PK_MODE0, { color: 3 }, '#FF0000'],
  [GConst.PK_MODE4, { guildid: 3 }, '#24b6fa'],
  [GConst.PK_MODE4, { guildid: 8, color: 3 }, '#f3b650'],
  [GConst.PK_MODE5, { groupid: 4, color: 3 }, '#00ff00'],
  [GConst.PK_MODE5, { groupid: 4, color: 3, id: 9 }, '#FF0000'],
  [GConst.PK_MODE5, { groupid: 0, color: 1 }, '#FFFF00'],
  [GConst.PK_MODE3, {}, ''],
])('paints the name of a player by attack mode: mode %i, player %o, colour %s', (mode, fields, colour) => {
  GConst.pkMode = mode;
  expect(ModeColorManager.getPKColor(Object.assign(new ScenePlayerPro(), fields))).toBe(colour);
});

it('paints the name of the own pet in the colour of allies', () => {
  const pet = Object.assign(new SScenePetVO(), { ownerId: 9 });
  expect(ModeColorManager.getPKColor(pet)).toBe('#24b6fa');
});

describe('floating texts', () => {
  // Texts count frames and not milliseconds, so the tests convert: 60 frames are one second.
  const passFrames = (count: number) => Clock.step((count * 1000) / 60);

  it('rise, stand still and fade', () => {
    const text = FlyText.getFlyText();
    if (!text) throw new Error('none');
    text.moveTo(100, 100);
    text.flytest('-25', 2, -1, null, Direction.right, 9);
    // The clock of the text grows by 28 a frame and stands at 196, just below the end of the rise
    // at 200. Seven frames of 0.12 give a `speed` of 0.84. A plain hit by the own player (attacker
    // 9) rises straight up with a height of 96, so `x` doesn't change.
    passFrames(7);
    expect(text.x).toBe(100);
    expect(text.y).toBeCloseTo(100 - 96 * 0.84);
    // After 40 frames the clock is at 1120. The own player's hits stand still until 1.5 × 750 =
    // 1125, so the text hasn't moved since the rise.
    passFrames(33);
    expect(text.y).toBeCloseTo(100 - 96 * 0.84);
    // The text drifts up to frame 60, and from frame 61 (1708, past 1687) it loses 0.1 of its
    // alpha in each frame. At frame 65 about half is left, so it isn't back in the pool yet.
    passFrames(25);
    expect(text.alpha).toBeLessThan(1);
    expect(FlyText.pools).not.toContain(text);
    passFrames(10);
    expect(FlyText.pools).toContain(text);
    // Empties the pool and sets the count of used texts to 0. The next test counts from there.
    FlyText.destroy();
  });

  it('are at most 99 at a time', () => {
    const texts = Array.from({ length: 101 }, () => FlyText.getFlyText());
    // `getFlyText` raises the count first and creates a text while the count is below 100. The
    // 99th call passes, and the 100th and 101st return null.
    expect(texts.filter(Boolean)).toHaveLength(99);
    FlyText.destroy();
  });
});

it('a missile flies to where its target was if the target has gone before it starts', () => {
  const target = showMonster();
  const { x, y } = target;
  const stage = { s: SkillStage.fly, r: 1, n: 1, isEmpty: () => false, getResourceID: () => '1' };
  const missile = PoolAnimation.createSkillEff();
  missile.showSkill(stage, Direction.bottom, 0, 0, x, y, target, false, 300, 200);
  Clock.step(100);
  target.recycle();
  // The pool gives out the target's object again, now as another monster far away. A missile that
  // followed the object instead of the remembered place would fly towards cell 30, and its share
  // of the way could exceed 1.
  Object.assign(showMonster(30, 30).info ?? {}, { id: 6 });
  Clock.step(210);
  Clock.step(150);
  const shareOfWay = missile.x / x;
  expect(shareOfWay).toBeGreaterThan(0.5);
  expect(shareOfWay).toBeLessThanOrEqual(1);
});

it('an effect without a sprite sheet ends at once, unless it was to play without an end', () => {
  SceneUnit.recycleHandler = null;
  // Reports at once that the sheet is missing, whereas the fetching set up above would leave the
  // request open for ever.
  vi.spyOn(AtlasPart.prototype, 'request').mockImplementation((_url, ready) => ready(false));
  const stage = { s: SkillStage.target, r: 1, n: 1, isEmpty: () => false, getResourceID: () => '1' };
  const isStillShown = [1, 3].map((passes) => {
    const effect = Stage.root.addChild(PoolAnimation.createSkillEff());
    effect.showSkill(stage, Direction.bottom, 0, 0, 5, 5, null, false, 0, passes);
    return effect.parent !== null;
  });
  const endless = Stage.root.addChild(PoolAnimation.createUIMovie());
  endless.play(1, 'effect', true);
  expect([...isStillShown, endless.parent !== null]).toEqual([false, false, true]);
  endless.removeSelf();
});

it('only the drawn pixels of a collectable can be clicked, not its transparent canvas', () => {
  const frame = {
    frame: { x: 0, y: 0, w: 40, h: 90 },
    spriteSourceSize: { x: 492, y: 422, w: 40, h: 90 },
    sourceSize: { w: 1024, h: 1024 },
  };
  const herb = Stage.root.addChild(PoolAnimation.createSceneCollect());
  herb.position.set(300, 300);
  herb.parts.body.setSheet(new Sheet({ frames: { a: frame } }, Texture.WHITE.source));
  herb.parts.body.pivot.set(512, 512);
  // The pivot moves the canvas by 300 − 512 = −212, so the drawn pixels cover 280 to 320 across
  // and 210 to 300 down. The first point lies inside them. The second is at (712, 612) on the
  // canvas, where nothing is drawn.
  expect([herb.hitTestPoint(300, 260), herb.hitTestPoint(500, 400)]).toEqual([true, false]);
  herb.removeSelf();
});

it('a branded shield breaks, recovers at the time that the server has sent, and stands again', async () => {
  ConfigData.reset();
  ConfigData.setConfig({ Rimeglowsuit: table(['id', 'eff'], [1, [30, 31, 32]]) });
  const played = vi.spyOn(UIMovie.prototype, 'play');
  // Returns the effects played since the last call and empties the list, so each expectation sees
  // just what is new.
  const effects = () => played.mock.calls.splice(0).map(([effect]) => effect);
  // The server's time and the clock are independent and have to advance together. The awaited
  // promise lets callbacks of settled promises run before the test goes on.
  const passSeconds = async (seconds: number) => {
    GConst.MY_LOGIN_INFO.serverTime += seconds;
    Clock.step(seconds * 1000);
    await Promise.resolve();
  };
  GConst.MY_LOGIN_INFO.serverTime = 100;
  const monster = showMonster();
  Object.assign(monster.info ?? {}, { yaoShuangDunId: 1, yaoShuangDunTime: 90 });
  monster.checkShield(true);
  expect(effects()).toEqual([31]);
  // Ends the effect that was started last. `effects` empties `calls` but not `contexts`, so the
  // movie can still be found here.
  const endEffect = () => (played.mock.contexts.at(-1) as UIMovie).mainBody.raise('complete');
  Object.assign(monster.info ?? {}, { yaoShuangDunTime: 110 });
  monster.checkShield(true);
  // The second check finds the shield already broken and must not play the breaking again.
  monster.checkShield(true);
  expect(effects()).toEqual([32]);
  endEffect();
  await passSeconds(10);
  expect(effects()).toEqual([31]);

  const newcomer = showMonster(11, 11);
  Object.assign(newcomer.info ?? {}, { yaoShuangDunId: 1, yaoShuangDunTime: 120 });
  newcomer.checkShield(true);
  // This shield was already broken when the monster appeared, so no breaking is shown. At 120 it
  // plays its recovery, 30, and the standing shield, 31, follows when that has ended.
  expect(effects()).toEqual([]);
  await passSeconds(10);
  expect(effects()).toEqual([30]);
  endEffect();
  await Promise.resolve();
  expect(effects()).toEqual([31]);
  newcomer.updateState(2);
  await passSeconds(10);
  expect(effects()).toEqual([]);
});
