/*
 * Checks the large and the small map from outside: the tests send game events over the shared bus
 * and then look at the marks that result. Before each test a small world is configured and the
 * player enters it, so the event handlers start from known NPCs, portals and bosses. Pictures and
 * packages load at once through mocks, and game time passes through `Clock.step`. With the mocked
 * picture size a cell is 2 pixels wide and 1 pixel high, which gives the expected positions.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { openMap } from '../../../tests/scene';
import { ConfigData } from '../../core/ConfigData';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { AnimaType } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { textLinks } from '../../core/textLinks';
import { Clock, Loader, Pointer, Stage, Texture } from '../../engine';
import { BossMarks } from '../../features/dungeon/BossMarks';
import { BattleBossModel } from '../../features/dungeon/bosses/BattleBossModel';
import { SceneMonsterPro, ScenePlayerPro } from '../../figures/records';
import type { BossKill } from '../../model/boss/records';
import { RoleModel } from '../../model/role/RoleModel';
import { TeamEvent } from '../../model/team/TeamEvent';
import { Packages } from '../../toolkit';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent, SceneObjEvent } from '../../world/events';
import { SceneService } from '../../world/SceneService';
import { MapManager } from '../MapManager';
import { MiniMap2 } from './MiniMap2';
import { MarkKind, SCALE } from './marks';

const { TYPE_MONSTER, TYPE_NPC, TYPE_PORT, TYPE_YSBOSS_ICON } = MarkKind;
// Added once for the whole run. The list is static, so adding the layer in `beforeEach` would make
// it grow with each test.
MiniMap2.layers.push((map) => new BossMarks(map));
const SCENE = 5;
const MAP = 7;
const bus = Observer.ins();
/**
 * A new record on each call, so that a position changed by one test isn't carried into the next
 * entry.
 */
const me = () => Object.assign(new ScenePlayerPro(), { id: 1, x: 10, y: 20 });
/**
 * Looked up on each call, so that a test gets the map that is current at that moment.
 */
const whole = () => MiniMap2.curMap;
const small = () => MapManager.ins().miniMap;
/**
 * Lets game time pass in steps of 16 ms, so 5 frames are 80 ms. Marks that the map draws later
 * need this before they can be counted.
 */
const frames = (count = 5) => {
  for (let i = 0; i < count; i++) Clock.step(16);
};

/** Brings the player to a map whose picture has 200 × 100 pixels for 100 × 100 cells. */
async function enter(): Promise<void> {
  // Makes both maps wait for their picture and data again, even if an earlier entry has already
  // finished.
  for (const map of [whole(), small()]) map.isLoadMapOver = map.isMyDataOver = false;
  bus.notify(SceneEvent.SCENE_OBJECT_LOAD, [me()]);
  // 5600 × 2800 pixels for 100 × 100 cells makes a cell 56 × 28 pixels.
  bus.notify(operationEvents.CHANGE_MAP, [MAP, 5600, 2800]);
  // A real timer fires after the promise callbacks that are already queued, so these have run
  // before the frames start.
  await new Promise((done) => setTimeout(done));
  frames();
}

beforeEach(async () => {
  openMap();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(Packages, 'load').mockImplementation((_names, done) => done(true));
  vi.spyOn(Loader, 'loadPicture').mockImplementation(({ show }) => show(Texture.WHITE));
  vi.spyOn(MiniMap2.prototype, 'getRealWidth').mockReturnValue(200);
  vi.spyOn(MiniMap2.prototype, 'getRealHeight').mockReturnValue(100);
  BaseSceneManager.isLoaded = true;
  ConfigData.reset();
  // `Index` gives the column of each field in the rows of `Data`. In row 70, `x` is column 2 and
  // therefore 56.
  ConfigData.setConfig({
    CreatureNpc: {
      Index: { id: 0, map: 1, x: 2, y: 3, name: 4, displayId: 5, npcDis: 6, topY: 7 },
      Data: { 70: [70, SCENE, 56, 50, 'smith', 1, 3, 100], 71: [71, SCENE, 57, 50, '', 1, 3, 100] },
    },
    WorldMapJump: {
      Index: { entry: 0, screenId: 1, repopX: 2, repopY: 3, name: 4, jScreenId: 5, jRepopX: 6, jRepopY: 7 },
      Data: { 1: [1, SCENE, 50, 44, 'gate', 6, 10, 12] },
    },
    BossMark: { Index: { mapid: 0, type: 1, entry: 2, x: 3, y: 4 }, Data: { 1: [SCENE, 1, 2008, 30, 30] } },
  });
  // Must come before `enter`, because the current scene decides which NPCs, portals and bosses get
  // marks.
  Object.assign(GConst, { curSceneId: SCENE, curMapId: MAP, mapWidth: 5600, mapHeight: 2800 });
  await enter();
});
// The spies sit on shared objects and prototypes, so they would otherwise stay in place after the
// test.
afterEach(() => void vi.restoreAllMocks());

it('shows the NPCs and portals of the map, with names only on the large map', () => {
  // Cell (56, 50) becomes pixel (112, 50): 56 × 200 / 100 and 50 × 100 / 100. NPC 71 has an empty
  // name and gets no mark.
  expect(whole().marks.get(TYPE_NPC, 70)?.position).toMatchObject({ x: 112, y: 50 });
  expect(whole().marks.get(TYPE_NPC, 71)).toBeUndefined();
  const named = [whole(), small()].map((map) => map.marks.get(TYPE_PORT, 1)?.hasText('label'));
  expect(named).toEqual([true, false]);
});

it('shows marks in their usual size on a map that doesn’t fit into its window', () => {
  const { marks } = whole();
  // The size on the screen is the mark's own scale times both magnifications. At zoom 0.5 the
  // scale must be 1 / (1.4 × 0.5), about 1.43.
  const sizeIn = (zoom: number, mark = marks.get(TYPE_PORT, 1)) => (mark?.scale.x ?? 0) * SCALE * zoom;
  marks.zoom = 0.5;
  // Added after the zoom has changed, so that new marks are checked as well as those already
  // there.
  const later = marks.add(TYPE_MONSTER, 99, { x: 1, y: 1 }) ?? undefined;
  expect([sizeIn(0.5), sizeIn(0.5, later)]).toEqual([1, 1]);
  marks.zoom = 1;
  expect(sizeIn(1)).toBe(1);
});

it('marks monsters and members of the own guild until they disappear', () => {
  RoleModel.ins().info.guildid = 3;
  const shown = (id: number) => whole().marks.get(TYPE_MONSTER, id) !== undefined;
  const appear = (record: object, id: number, guildid = 0) =>
    bus.notify(SceneEvent.GET_OBJ_APPEAR, [
      Object.assign(record, { id, x: 1, y: 1, guildid }) as ScenePlayerPro,
    ]);
  appear(new SceneMonsterPro(), 11);
  appear(new ScenePlayerPro(), 12, 3);
  appear(new ScenePlayerPro(), 13, 4);
  expect([11, 12, 13].map(shown)).toEqual([true, true, false]);
  bus.notify(SceneObjEvent.SECENE_OBJECT_MOVE, [11, 50, 50, 1]);
  expect(whole().marks.get(TYPE_MONSTER, 11)?.x).toBe(100);
  // The id matches, but the kind is another, so the monster's mark must stay.
  bus.notify(operationEvents.REMOVE_MONSTER, [[AnimaType.Pet, 11]]);
  expect(shown(11)).toBe(true);
  bus.notify(operationEvents.REMOVE_MONSTER, [[AnimaType.Monster, 11]]);
  bus.notify(SceneEvent.GET_OBJ_DEADED, [12, 1, 1, 0, 0]);
  expect([shown(11), shown(12)]).toEqual([false, false]);
});

it('marks the other players of the team until the player leaves it', () => {
  const { children } = whole().marks;
  // Other marks are already there, so the test compares the difference and not the total.
  const before = children.length;
  bus.notify(operationEvents.SHOW_TEAMMATE_POS, [
    '{"data":[{"x":1,"y":2,"name":"a"},{"x":3,"y":4,"name":"b"}]}',
  ]);
  frames(10);
  expect(children.length - before).toBe(2);
  bus.notify(TeamEvent.QUITTHETEAM);
  frames(10);
  expect(children.length).toBe(before);
});

it('marks no monster that has disappeared before the map’s picture has loaded', async () => {
  whole().isLoadMapOver = false;
  for (const id of [11, 12, 13])
    bus.notify(SceneEvent.GET_OBJ_APPEAR, [Object.assign(new SceneMonsterPro(), { id, x: 1, y: 1 })]);
  bus.notify(operationEvents.REMOVE_MONSTER, [[AnimaType.Monster, 11]]);
  bus.notify(SceneEvent.GET_OBJ_DEADED, [12, 1, 1, 0, 0]);
  // The move comes while the mark still waits. It must appear at the new cell, 50 × 2 = 100, and
  // not at pixel 2.
  bus.notify(SceneObjEvent.SECENE_OBJECT_MOVE, [13, 50, 50, 1]);
  whole().isLoadMapOver = true;
  frames(10);
  expect([11, 12, 13].map((id) => whole().marks.get(TYPE_MONSTER, id)?.x)).toEqual([
    undefined,
    undefined,
    100,
  ]);
});

it('draws nothing on the next map that still waits for the picture of the last one', async () => {
  whole().isLoadMapOver = false;
  bus.notify(SceneEvent.GET_OBJ_APPEAR, [Object.assign(new SceneMonsterPro(), { id: 11, x: 1, y: 1 })]);
  // Monster 11 came before this event and is dropped; monster 12 comes after it and belongs to the
  // next map.
  bus.notify(SceneEvent.LOADING, [MAP]);
  bus.notify(SceneEvent.GET_OBJ_APPEAR, [Object.assign(new SceneMonsterPro(), { id: 12, x: 1, y: 1 })]);
  await enter();
  expect([11, 12].map((id) => whole().marks.get(TYPE_MONSTER, id) !== undefined)).toEqual([false, true]);
});

it('adds no second mark when the server sends the list of monsters again', () => {
  vi.spyOn(SceneService.prototype, 'getMonsters').mockReturnValue([
    { x: 3, y: 3, Level: 1, Name: 'wolf' },
    { x: 4, y: 3, Level: 1, Name: 'wolf' },
  ]);
  const before = whole().marks.children.length;
  for (let i = 0; i < 2; i++) bus.notify(SceneEvent.UPDAT_MONSTER, [SCENE]);
  expect(whole().marks.children.length - before).toBe(2);
});

it.each([
  [1, 0],
  [5, 2],
  [8, 4],
])('shows a way of %i cells as %i dots, which disappear when the player reaches them', (length, dots) => {
  const count = () => whole().marks.children.length;
  const before = count();
  // The cells start at x = 11, beside the player at 10. Of 5 cells, those at 11 and 13 get dots:
  // the count is 5 / 2 rounded down.
  bus.notify(operationEvents.NAVIGATION_SHOW, [Array.from({ length }, (_, i) => ({ x: 11 + i, y: 20 }))]);
  expect(count() - before).toBe(dots);
  bus.notify(SceneObjEvent.SECENE_OBJECT_MOVE, [1, 11, 20, 1]);
  // Reaching cell 11 removes the first dot. A way of one cell has none, so the count can't fall
  // below 0.
  expect(count() - before).toBe(Math.max(dots - 1, 0));
  bus.notify(MyselfEvent.DOUBLE_CLICK);
  expect(count()).toBe(before);
});

it('lets the player walk to the cell that was clicked', () => {
  const link = vi.spyOn(textLinks, 'follow').mockImplementation(() => {});
  const map = whole();
  map.visible = true;
  Stage.root.addChild(map);
  const { x, y } = map.toStage(101, 41);
  map.raise('click', { stageX: x, stageY: y });
  map.removeSelf();
  Pointer.cancel();
  // Pixel 101 lies in the middle of cell 50, as 101 / 2 = 50.5 is rounded down.
  expect(link).toHaveBeenCalledWith(`task_track_link_scene,${SCENE},50,41`);
});

it('shows a countdown until a dead boss appears again', () => {
  const kills: BossKill[] = [{ map: SCENE, time: 0, birth: 1003, killer: '' }];
  vi.spyOn(BattleBossModel.ins(), 'getBossKills').mockReturnValue(kills);
  GConst.MY_LOGIN_INFO.serverTime = 1000;
  bus.notify(operationEvents.BOSSFIGHT_BOSSBORN_UPDATE);
  const counts = () =>
    [whole(), small()].map((map) => map.marks.get(TYPE_YSBOSS_ICON, 2008)?.hasText('_time'));
  expect(counts()).toEqual([true, false]);
  // Server time is set by hand to one past the birth at 1003; the clock must then move on before
  // the countdown is looked at again.
  GConst.MY_LOGIN_INFO.serverTime = 1004;
  Clock.step(1100);
  expect(counts()).toEqual([false, false]);
});

it('shows the bosses again when the player returns to the map, but not on the next map', async () => {
  await enter();
  expect(whole().marks.get(TYPE_YSBOSS_ICON, 2008)).toBeDefined();
  // Without the tables the next map has no NPCs, portals or bosses, so a boss mark found there
  // could only be left over.
  ConfigData.reset();
  GConst.curSceneId = SCENE + 1;
  await enter();
  expect(whole().marks.get(TYPE_YSBOSS_ICON, 2008)).toBeUndefined();
  // Only the own player is left.
  expect(whole().marks.children).toHaveLength(1);
});
