import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ConfigData } from '../core/ConfigData';
import { MoveType } from '../core/enums';
import { GConst } from '../core/GConst';
import { AnimaType, Direction, SkillStage, StateInputType } from '../core/kinds';
import { Logger, LogLevel } from '../core/Logger';
import { Clock, Sheet, Stage, setFetching, Texture } from '../engine';
import { ZelAstar } from '../grid/ZelAstar';
import { RoleModel } from '../model/role/RoleModel';
import { ExeActionInfo } from './avatar/ExeActionInfo';
import { SceneFightAvatar } from './avatar/SceneFightAvatar';
import { StateInput } from './avatar/StateInput';
import { ModeColorManager } from './ModeColorManager';
import { PoolAnimation } from './PoolAnimation';
import './pooled';
import { AtlasPart } from './parts/AtlasPart';
import { AvatarFilters } from './parts/AvatarFilters';
import { SceneDropItem, SceneMonsterPro, ScenePlayerPro, SScenePetVO } from './records';
import { SceneUnit } from './SceneUnit';
import { FlyText } from './texts/FlyText';

const table = (columns: string[], ...rows: unknown[][]) => ({
  Index: Object.fromEntries(columns.map((name, i) => [name, i])),
  Data: Object.fromEntries(rows.map((row, i) => [i, row])),
});

Logger.Level = LogLevel.Warn;
// Sheets never come: figures must get along without them.
const never = () => new Promise<never>(() => {});
setFetching({ bytes: never, image: never });

beforeEach(() => {
  ConfigData.reset();
  ConfigData.setConfig({
    Buff: table(['id', 'color', 'effect', 'entry'], [1, 1, 0, 7], [2, 2, 0, 0], [3, 0, 0, 9]),
    SoulLevel: table(['key', 'soul', 'soulLevel', 'ghostId', 'changeId'], [1, 5, 2, 1, 2], [2, 5, 1, 81, 82]),
  });
  ZelAstar.initGlobal(GConst.gridWidth, GConst.gridHeight);
  ZelAstar.initMapData(Array.from({ length: 40 }, () => new Uint8Array(40)));
  SceneUnit.checkCreate = PoolAnimation.checkOpen;
  SceneUnit.recycleHandler = PoolAnimation.recycle;
  Object.assign(RoleModel.ins().info, { id: 9, guildid: 3, groupid: 4 });
  GConst.MYID = 9;
});
afterEach(() => {
  vi.restoreAllMocks();
  GConst.pkMode = 0;
});

const monsterAt = (x: number, y: number) =>
  Object.assign(new SceneMonsterPro(), { id: 5, x, y, clothtid: 2005, dir: Direction.bottom });

function showMonster(x = 10, y = 10) {
  const monster = PoolAnimation.createMonster();
  monster.setInfo(monsterAt(x, y));
  return monster;
}

describe('records', () => {
  it('name the sheets of what they show', () => {
    const player = Object.assign(new ScenePlayerPro(), {
      dir: Direction.left,
      actionValue: StateInputType.run,
    });
    expect(player.getClothFileName()).toBe('00000_0_2r');
    player.clothtid = 302043;
    expect([player.getClothFileName(), player.resID]).toEqual(['302043_0_2r', 302043]);
    expect(player.getGostLoopPlayFileName()).toBeNull();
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
    ['nobody owns it', {}, true, true],
    ['its time of protection runs', { belongTime: 10 }, false, false],
    ['the own one', { belong: 9, belongTime: 10 }, true, true],
    ["somebody else's", { belong: 8, belongTime: 10 }, false, false],
    ["a team mate's", { belong: 8, belongTime: 10, groupId: 4 }, false, true],
    ["another server's", { serverId: 77, belongTime: 10 }, false, false],
    ['for the own guild', { serverId: 77, belongTime: 10, guildId: 3 }, true, true],
  ])('tell who may pick a drop up: %s', (_case, fields, byItself, onDemand) => {
    GConst.MY_LOGIN_INFO.serverTime = 5;
    const drop = Object.assign(new SceneDropItem(), fields);
    expect([drop.canPickRightNow(), drop.canPickRightNow(false)]).toEqual([byItself, onDemand]);
  });
});

it('uses objects again, and lets none be made past the pool', () => {
  const first = PoolAnimation.createMonster();
  first.recycle();
  first.recycle();
  const [again, other] = [PoolAnimation.createMonster(), PoolAnimation.createMonster()];
  expect(again).toBe(first);
  expect(other).not.toBe(first);
  const type = first.constructor as new () => unknown;
  expect(() => new type()).toThrow('必须通过PoolAnimation创建Monster的实例！');
  expect(() => new SceneFightAvatar(AnimaType.Monster)).toThrow('不被允许直接实例化');
});

describe('a figure', () => {
  const walk = (x: number, y: number, type = MoveType.Walk) =>
    ExeActionInfo.step(x, y, type, Direction.right);

  it('takes as long for a step as its way on the screen is long', () => {
    const monster = showMonster();
    expect(monster.getMoveSpeed(walk(11, 10))).toBe(450);
    expect(monster.getMoveSpeed(walk(10, 11))).toBe(450);
    expect(monster.getMoveSpeed(walk(12, 10, MoveType.Run))).toBe(450);
    monster.x += 28;
    expect(monster.getMoveSpeed(walk(11, 10))).toBe(225);
  });

  it('walks on when the next step follows at once, and stands when none does', () => {
    const monster = showMonster();
    monster.doMove(walk(11, 10));
    Clock.step(470);
    expect(monster.getStateInput()).toBe(StateInputType.walk);
    monster.doMove(walk(12, 10));
    Clock.step(450);
    expect([monster.getStateInput(), monster.x]).toEqual([StateInputType.walk, 12.5 * 56]);
    Clock.step(60);
    expect(monster.getStateInput()).toBe(StateInputType.idle);
  });

  it('is placed at once while the page is hidden', () => {
    GConst.isBackStage = true;
    const monster = showMonster();
    monster.doMove(walk(12, 10));
    GConst.isBackStage = false;
    expect(monster.x).toBe(12.5 * 56);
  });

  it('dies, lies and rises as the server says', () => {
    const monster = showMonster();
    monster.updateState(2);
    expect([monster.isDead(), monster.info?.actionValue]).toEqual([true, StateInputType.dead]);
    monster.doMove(walk(11, 10));
    expect(monster.logicPos.x).toBe(10);
    monster.updateState(0);
    expect(monster.info?.actionValue).toBe(StateInputType.idle);
  });

  it('shows the gravest of its buffs, and the next when that one ends', () => {
    const monster = showMonster();
    const tint = () => monster.parts.body.filters ?? [];
    const record = monster.info;
    if (!record) throw new Error('no record');
    record.buffList = [
      [1, 900, 0],
      [2, 900, 0],
      [3, 900, 0],
    ];
    monster.updateBuffList();
    expect(tint()).toEqual(AvatarFilters.FILTER_MABI);
    expect([monster.hasBuffByEntry(9), monster.hasBuffByEntry(0)]).toEqual([true, false]);
    record.buffList = [[1, 900, 0]];
    monster.updateBuffList();
    expect(tint()).toEqual(AvatarFilters.FILTER_GREEN);
    record.buffList = undefined;
    monster.updateBuffList();
    expect(tint()).toEqual([]);
  });

  it('is frozen by paralysis, but not kept from dying', () => {
    const monster = showMonster();
    monster.setSkillState(1 << 12);
    monster.handState(StateInput.create(StateInputType.attack));
    expect(monster.info?.actionValue).toBe(StateInputType.idle);
    expect([monster.isMabi(), monster.notMoveInStates(), monster.isSilence()]).toEqual([true, true, false]);
    monster.updateState(2);
    expect([monster.info?.actionValue, monster.isMabi()]).toEqual([StateInputType.dead, false]);
  });

  it('carries nothing over into its next life', () => {
    const monster = showMonster();
    monster.dashStep = 1;
    monster.setSkillState(8);
    monster.doMove(walk(11, 10));
    monster.recycle();
    const next = showMonster(3, 3);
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
])('paints names by whom the player may fight: mode %i, %o', (mode, fields, colour) => {
  GConst.pkMode = mode;
  expect(ModeColorManager.getPKColor(Object.assign(new ScenePlayerPro(), fields))).toBe(colour);
});

it('paints the own pet like an ally', () => {
  const pet = Object.assign(new SScenePetVO(), { ownerId: 9 });
  expect(ModeColorManager.getPKColor(pet)).toBe('#24b6fa');
});

describe('floating texts', () => {
  const frames = (count: number) => Clock.step((count * 1000) / 60);

  it('rise, hold and fade', () => {
    const text = FlyText.getFlyText();
    if (!text) throw new Error('none');
    text.moveTo(100, 100);
    text.flytest('-25', 2, -1, null, Direction.right, 9);
    frames(7);
    expect(text.x).toBe(100);
    expect(text.y).toBeCloseTo(100 - 96 * 0.84);
    frames(33);
    expect(text.y).toBeCloseTo(100 - 96 * 0.84);
    frames(25);
    expect(text.alpha).toBeLessThan(1);
    expect(FlyText.pools).not.toContain(text);
    frames(10);
    expect(FlyText.pools).toContain(text);
    FlyText.destroy();
  });

  it('are never more than can be read', () => {
    const texts = Array.from({ length: 101 }, () => FlyText.getFlyText());
    expect(texts.filter(Boolean)).toHaveLength(99);
    FlyText.destroy();
  });
});

it('a missile flies to where its target was when that has gone before it starts', () => {
  const target = showMonster();
  const { x, y } = target;
  const stage = { s: SkillStage.fly, r: 1, n: 1, isEmpty: () => false, getResourceID: () => '1' };
  const missile = PoolAnimation.createSkillEff();
  missile.showSkill(stage, Direction.bottom, 0, 0, x, y, target, false, 300, 200);
  Clock.step(100);
  target.recycle();
  Object.assign(showMonster(30, 30).info ?? {}, { id: 6 });
  Clock.step(210);
  Clock.step(150);
  const part = missile.x / x;
  expect(part).toBeGreaterThan(0.5);
  expect(part).toBeLessThanOrEqual(1);
});

it('an effect whose sheet is missing is over, however often it was to play, unless it has no end', () => {
  SceneUnit.recycleHandler = null;
  vi.spyOn(AtlasPart.prototype, 'request').mockImplementation((_url, ready) => ready(false));
  const stage = { s: SkillStage.target, r: 1, n: 1, isEmpty: () => false, getResourceID: () => '1' };
  const isLeft = [1, 3].map((passes) => {
    const effect = Stage.root.addChild(PoolAnimation.createSkillEff());
    effect.showSkill(stage, Direction.bottom, 0, 0, 5, 5, null, false, 0, passes);
    return effect.parent !== null;
  });
  const endless = Stage.root.addChild(PoolAnimation.createUIMovie());
  endless.play(1, 'effect', true);
  expect([...isLeft, endless.parent !== null]).toEqual([false, false, true]);
  endless.removeSelf();
});

it('something to gather is hit where it is drawn, not on the empty canvas around it', () => {
  const frame = {
    frame: { x: 0, y: 0, w: 40, h: 90 },
    spriteSourceSize: { x: 492, y: 422, w: 40, h: 90 },
    sourceSize: { w: 1024, h: 1024 },
  };
  const herb = Stage.root.addChild(PoolAnimation.createSceneCollect());
  herb.position.set(300, 300);
  herb.parts.body.setSheet(new Sheet({ frames: { a: frame } }, Texture.WHITE.source));
  herb.parts.body.pivot.set(512, 512);
  expect([herb.hitTestPoint(300, 260), herb.hitTestPoint(500, 400)]).toEqual([true, false]);
  herb.removeSelf();
});
