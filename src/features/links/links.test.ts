/*
 * Follows link texts through `textLinks` and checks what they make the game do. The handlers are
 * the real ones, but the functions at their ends are replaced by recorders, which add their name
 * and arguments to `calls`. An expected value is therefore a list of such records, in the order of
 * the calls. The replacements are made once for all tests, and the state that links read or change
 * is set again before each test.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { serveTables } from '../../../tests/items';
import { ConfigData } from '../../core/ConfigData';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { textLinks } from '../../core/textLinks';
import { WindowManager } from '../../core/windows/WindowManager';
import { RoleModel } from '../../model/role/RoleModel';
import { ActMyseflManager } from '../../play/actions/ActMyseflManager';
import { SceneService } from '../../world/SceneService';
import { WorldBossService } from '../dungeon/bosses/world/WorldBossService';
import { MainTaskManager } from '../task/MainTaskManager';
import { contribute } from './contribute';

/** The functions that were called, with their arguments. */
const calls: unknown[] = [];
/** Creates a function that only records its calls. */
const record =
  (name: string) =>
  (...values: unknown[]): void =>
    void calls.push([name, ...values]);

// The key of the row, 1, differs from its `transId`, 31, to show that a transfer link is matched
// by `transId`. With a single position, the target is certain.
serveTables({ PlayerPanelTrans: { 1: { transId: 31, mapId: 59, randomPos: [[3, 4]] } } });
// The handlers call `ins()` only when a link is followed, so the spies that are set up below still
// reach them.
contribute();
vi.spyOn(console, 'log').mockImplementation(() => {});
vi.spyOn(ActMyseflManager.ins(), 'executeAction').mockImplementation(record('walk'));
vi.spyOn(SceneService.ins(), 'reqInfoTran').mockImplementation(record('transfer'));
vi.spyOn(notices, 'tip').mockImplementation(record('tip'));
const ask = vi.spyOn(notices, 'choose').mockImplementation(() => {});
for (const name of ['openWindow', 'onShowPanel', 'onShowPanelEx'] as const)
  vi.spyOn(ViewOpenManager.ins(), name).mockImplementation(record(name));
const isShown = vi.spyOn(WindowManager.ins(), 'isShow');
afterAll(() => vi.restoreAllMocks());

const bus = Observer.ins();
bus.register(operationEvents.SEND_M2402, calls, record('M2402'));
bus.register(GameEvent.GUIDE_NEW_COME, calls, record('guide'));
vi.spyOn(MainTaskManager.ins(), 'reachTarget').mockImplementation(record('reachTarget'));
ConfigData.ins().BossWorld = { 1: { mapId: 70, index: 4 } } as never;
for (const name of ['askWhoCalls', 'goToHelp'] as const)
  vi.spyOn(WorldBossService.ins(), name).mockImplementation(record(name));

beforeEach(() => {
  // Empties the array in place, because the recorders hold on to this one.
  calls.length = 0;
  isShown.mockReturnValue(false);
  Object.assign(RoleModel.ins().info, { id: 5, guildid: 9 });
  // Any value other than -1 would do: it makes visible that following a link resets the id.
  GConst.curAutoTraceNpcId = 77;
});

const noJump = { jump: '' };
// An empty list means that nothing may be called. NPC 2001 refuses option 2 but takes 4, and NPC
// 2002 takes 2. Parts that a walk link lacks arrive as undefined, and an empty way as null. In
// `operate,320,0,5`, the tab is kept although it is 0, because the text '0' isn't empty. Window 9
// is the furnace: while it is closed, the third number is passed as `data`, not as `subTab`.
test.each<[string, unknown[]]>([
  ['M2402,2001,2', []],
  ['M2402,2001,4', ['M2402', '2001', '4']],
  ['M2402,2002,2', ['M2402', '2002', '2']],
  ['M2411,12,3,4,1,8', ['reachTarget', ['12', '3', '4', '1', '8'], '']],
  [
    'task_track_link_scene,12,30,40',
    ['walk', 'task_track_link_scene', 12, 30, 40, undefined, undefined, null, noJump],
  ],
  ['task_track_link_item,12,3,4,8,9', ['walk', 'task_track_link_item', 12, 3, 4, 8, 9, null, noJump]],
  ['EXECUTE_ACTION_SET_PATHS,0,0,0,8', []],
  ['transfer,31', ['transfer', 59, 3, 4]],
  ['operate,320,0,5', ['onShowPanel', 320, 0, { tab: 0, subTab: 5 }]],
  ['operate,12', ['onShowPanel', 12, undefined, {}]],
  ['operate,9,2,1', ['openWindow', 9, { tab: 2, data: 1 }]],
  ['operate,0,1', []],
  ['operate,x', []],
  ['event:operate,12,1', []],
  ['LINK_NPC_SHOP,1', []],
])('follows the link %s', (link, expected) => {
  textLinks.follow(link);
  expect(calls).toEqual(expected.length > 0 ? [expected] : []);
  expect(GConst.curAutoTraceNpcId).toBe(-1);
});

test('remembers the NPC to whom a link leads, and the link that takes the player there without a walk', () => {
  textLinks.follow('M2411,12,3,4,1,8', [], 'fly');
  // `splice` also empties the list, so the check below sees only the two walks.
  expect(calls.splice(0)).toEqual([['reachTarget', ['12', '3', '4', '1', '8'], 'fly']]);
  textLinks.follow('task_track_link_npc,0,0,0,1234', [], 'fly');
  const way = [{ x: 1, y: 2 }];
  textLinks.follow('EXECUTE_ACTION_SET_PATHS,0,0,0,8', way, 'fly');
  expect(calls).toEqual([
    ['walk', 'task_track_link_npc', 0, 0, 0, 1234, undefined, null, { jump: 'fly' }],
    ['walk', 'EXECUTE_ACTION_SET_PATHS', 0, 0, 0, 8, undefined, way, { jump: 'fly' }],
  ]);
  expect(GConst.curAutoTraceNpcId).toBe(8);
});

test('shows a guide for a window and its tabs', () => {
  // The guide is a `GuideWinVo`, so only the fields that come from the link are compared.
  textLinks.follow('guide_task_link,320,2,1');
  expect(calls).toMatchObject([['guide', { winIds: [320], subIdx: [2, 1] }]]);
});

test('changes nothing in an open window, except the tab of the furnace', () => {
  isShown.mockReturnValue(true);
  textLinks.follow('operate,320,1');
  textLinks.follow('operate,9,2,1');
  // Window 320 was left alone. In the open furnace, the last number is a `subTab` again.
  expect(calls).toEqual([['onShowPanelEx', 9, 2, { tab: 2, subTab: 1 }]]);
});

// 999 is the main window, so these links are calls for help: the map of the boss, then the id of
// the caller. The player has id 5, and the only boss is on map 70.
test.each<[string, string, number, unknown[]]>([
  ['of the player himself', 'operate,999,70,5,Ann', 9, [['tip', '无法协助自己']]],
  ['if the player has no guild', 'operate,999,70,6,Bob', 0, [['tip', '请先加入公会']]],
  ['with an unknown boss', 'operate,999,71,6,Bob', 9, []],
  ['of a member of the guild', 'operate,999,70,6,Bob', 9, [['askWhoCalls'], ['goToHelp', 6, 4]]],
])('answers a call for help %s', (_name, link, guildid, expected) => {
  RoleModel.ins().info.guildid = guildid;
  // Agrees at once by running the first of the two choices, which leads to `goToHelp`.
  ask.mockImplementationOnce((_text, _owner, sure) => sure.run());
  textLinks.follow(link);
  expect(calls).toEqual(expected);
});
