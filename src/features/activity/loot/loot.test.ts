/*
 * Checks the loot map by feeding it server messages and comparing the model, the requests sent and
 * the notices shown. The tables, the service and the model are set up once and shared by the
 * tests. Before each test the clock and the map are put back to the same start: 20:10, two boxes
 * and one box already collected. The current map id isn't reset, so a test that depends on it sets
 * it itself.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { EnumPlayerAction } from '../../../core/enums';
import { CollectEvent } from '../../../core/events/CollectEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { UI_LootPanel } from '../../../gen/PkDaily';
import { PKLootModel } from '../../../model/map/PKLootModel';
import { PKLootService } from '../../../model/map/PKLootService';
import { Commands } from '../../../net/Commands';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { goToLoot } from '../../../play/goToLoot';
import { makePart } from '../../../ui/copies/makePart';
import { contribute } from './contribute';
import { LootPanel } from './LootPanel';

/** Entry of a box on the loot map. */
const CHEST = 19_010;
/** Entry of a monster on the loot map. */
const THIEF = 21;
/** Type of the task to collect boxes. */
const BOXES = 3;
/** Type of the task to kill thieves. */
const THIEVES = 1;
/** A place where boxes or monsters appear. */
const spot = (clientType: number, monsterId: number, x: number) => ({
  clientType,
  monsterId,
  x,
  y: 9,
  name: 'n',
});
const task = (id: number, name: string, modeIds: number[], times: number) => ({
  id,
  name,
  modeIds,
  times,
  reward: [[1, id]],
  model: 1,
});
// The box entry also stands in `modeIds` of task 2, so the tests can tell whether a collected box
// is counted for the wrong task.
serveTables({
  PkTask: { 1: task(1, '宝箱', [CHEST], 2), 2: task(2, '悍匪', [THIEF, CHEST], 5) },
  PkActivity: { 1: spot(BOXES, CHEST, 10), 2: spot(BOXES, CHEST, 20), 3: spot(THIEVES, THIEF, 30) },
  CommonParams: { 83: { Params: [2000, 2030] } },
  ItemCfg: { 1: { entry: 1 } },
  Lang: { lootTips1: { des: 'closed' }, lootTips2: { des: 'there' }, lootTips3: { des: 'far' } },
});
bindCells('PkDaily');
contribute();
// `contribute` has only stored how to create the service. It must exist before the first message
// is received.
registries.services.run();
const sent = recordRequests();
const model = PKLootModel.ins();
const info = GConst.MY_LOGIN_INFO;
const setClock = (hours: number, minutes: number) => {
  // The 24 hours keep the time positive when the zone is ahead of the hour: hour 0 in zone 8 gives
  // 16 × 3600. Adding the zone again leads to the same time of day.
  info.serverTime = (hours - info.zone + 24) * 3600 + minutes * 60;
};
type Lists = readonly [
  counts: [entry: number, count: number][],
  present: [uid: number, entry: number, x: number, y: number][],
  respawns: [place: number, time: number, x: number, y: number][],
  done: [entry: number, times: number][],
];
/** The server sends what is on the map (2553) or what has changed there (2554). */
const sendMap = (command: Commands, lists: Lists) =>
  receive(command, (bytes) => {
    // Each list is sent as its length and then its bare values, so `[[CHEST, 2]]` becomes 1,
    // 19010, 2. The order of the four lists is part of the format.
    for (const list of lists) {
      bytes.writeInt32(list.length);
      for (const value of list.flat()) bytes.writeInt32(value);
    }
  });

beforeEach(() => {
  setClock(20, 10);
  sendMap(Commands.C2553, [
    [[CHEST, 2]],
    [
      [8, CHEST, 20, 9],
      [7, CHEST, 10, 9],
    ],
    [],
    [[CHEST, 1]],
  ]);
  // Comes last, so that a test counts only the requests it causes itself.
  sent.clear();
});

// The table holds 2000 and 2030. The last minute still counts, so 20:30 is open and 20:31 is
// closed.
it.each([
  [19, 59, false],
  [20, 0, true],
  [20, 30, true],
  [20, 31, false],
])('is open until the end of its last minute: %i:%i', (hours, minutes, isOpen) => {
  setClock(hours, minutes);
  expect([model.isPKLootTiming, model.getPkLootRed()]).toEqual([isOpen, isOpen]);
});

it('finds the nearest box, and counts boxes that are collected and appear again', () => {
  const nearest = (x: number) => model.getNearbyByType(BOXES, { x, y: 9 })?.uid;
  // Box 7 stands at x 10 and box 8 at x 20. From 15 both are 5 away, and box 7 is expected
  // although the server listed 8 first.
  expect([nearest(0), nearest(15), nearest(30)]).toEqual([7, 7, 8]);
  expect(model.getNearbyByType(THIEVES, { x: 0, y: 0 })).toBeUndefined();
  expect(model.lootMapAry.map(({ type, num }) => [type, num])).toEqual([
    [BOXES, 2],
    [THIEVES, 0],
  ]);
  // The message names no box, only place 1, whose row lies at x 10 where box 7 stands. So box 7 is
  // gone, 8 is the nearest and one place is waiting.
  sendMap(Commands.C2554, [[], [], [[1, info.serverTime + 60, 12, 9]], [[CHEST, 1]]]);
  const living = () => model.lootMapAry.map(({ num }) => num);
  expect([nearest(0), model.refreshData.size, living()]).toEqual([8, 1, [1, 0]]);
  // The times done are added up: 2 − 1 − 1 leaves 0 for task 1, which drops out of the list. Task
  // 2 keeps all 5.
  expect([model.getHasTimes(1), model.getHasTimes(2), model.actTaskList.map(({ id }) => id)]).toEqual([
    0,
    5,
    [2],
  ]);
  // The collected box appears again with a new id.
  sendMap(Commands.C2554, [[[2, 5]], [[9, CHEST, 10, 9]], [], []]);
  // Box 9 at place 1 ends the wait there. The counts are replaced and not merged, so only `[2, 5]`
  // is left.
  expect([nearest(0), model.refreshData.size, living(), [...model.boxMapAry]]).toEqual([
    9,
    0,
    [2, 0],
    [[2, 5]],
  ]);
});

it('leads the player to a chest to dig it up, and to a monster to attack it', () => {
  openMap(25, 9);
  // The stub records the actions without carrying them out.
  const act = vi.spyOn(ActMyseflManager.ins(), 'executeAction').mockReturnValue();
  // This command adds to what is there, so the boxes from the start remain beside the thief.
  sendMap(Commands.C2554, [[], [[5, THIEF, 30, 9]], [], []]);
  GConst.curSceneId = GConst.SCENE_LOOT_MAP;
  expect([BOXES, THIEVES, 7].map(goToLoot)).toEqual([true, true, false]);
  const { TEXTLINK_TRACE_COLLECT, TEXTLINK_TRACE_AUTOFIGHT } = EnumPlayerAction;
  // A box is passed by its own id, 8, but a monster by its entry. Box 8 is nearest only if the
  // player stands beyond x 15. Type 7 has no target and causes no action.
  expect(act.mock.calls).toEqual([
    [TEXTLINK_TRACE_COLLECT, GConst.SCENE_LOOT_MAP, 20, 9, 8],
    [TEXTLINK_TRACE_AUTOFIGHT, GConst.SCENE_LOOT_MAP, 30, 9, THIEF],
  ]);
});

it('asks what is on the loot map whenever the player enters it', () => {
  for (const map of [GConst.SCENE_LOOT_MAP, GConst.SCENE_MAIN_CITY, GConst.SCENE_LOOT_MAP]) {
    GConst.curSceneId = map;
    Observer.ins().notify(GameEvent.CHANGE_MAP);
  }
  // Three changes of map, but the main city asks for nothing.
  expect(sent.to(Commands.C1512)).toHaveLength(2);
});

it('announces how long it takes to collect a box, and when that ends', () => {
  const announced: unknown[][] = [];
  const bus = Observer.ins();
  bus.register(operationEvents.NOTIFY_PROGRESS_BAR, announced, (...args) => announced.push(args));
  bus.register(CollectEvent.STOP_COLLECT, announced, () => announced.push([]));
  PKLootService.ins().reqCollectTime(7);
  receive(Commands.C2551, (bytes) => bytes.writeUint32(3000));
  receive(Commands.C2552, () => {});
  // The request holds the box id 7 as four bytes, lowest first. The answer comes under the same
  // command with the duration, 3000.
  expect([sent.to(Commands.C2551), announced]).toEqual([[[7, 0, 0, 0]], [[3000, 1], []]]);
});

it('tells the player why he can’t go to the loot map now', () => {
  const tip = vi.spyOn(notices, 'tip');
  const panel = makePart(UI_LootPanel, LootPanel);
  panel.show();
  expect([panel.m_timeTxt.text, panel.m_timeTxt1.text]).toEqual(['20:00-20:30', '1/2']);
  const go = (scene: number) => {
    GConst.curSceneId = scene;
    panel.m_goBtn.click();
    // Gives the latest notice, even an old one if the click showed none. The three expected texts
    // differ, so each click has to show its own.
    return tip.mock.lastCall?.[0];
  };
  expect([go(GConst.SCENE_LOOT_MAP), go(101)]).toEqual(['there', 'far']);
  setClock(12, 0);
  // The opening hours are checked before the map, so the map id doesn't matter here.
  expect(go(12)).toBe('closed');
  panel.hide();
});
