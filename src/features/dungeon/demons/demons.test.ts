/*
 * Tests the demon hunt from the outside: server answers arrive as packets, the player acts through
 * clicks and blur events, and time passes by stepping the clock. The setup at the top runs once,
 * and the model, the bag and the scene id keep their values from test to test. Tests therefore set
 * the state they depend on before they look at windows, notices or recorded requests.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { addMonster, openMap } from '../../../../tests/scene';
import { KillDemonEvent } from '../../../core/events/KillDemonEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { Commands } from '../../../net/Commands';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { sceneEntered } from '../../../play/sceneWindows';
import { contribute } from './contribute';
import { DemonGuardView } from './DemonGuardView';
import { HideTipsView } from './HideTipsView';

serveTables({});
bindCells('KillDemon');
contribute();
// `contribute` merely adds the start function; running the services registers the handler for
// C2382 and the listener for appearing monsters.
registries.services.run();
const sent = recordRequests();
const tip = vi.spyOn(notices, 'tip');
const choose = vi.spyOn(notices, 'choose').mockImplementation(() => {});
const openWindow = vi.spyOn(WindowManager.ins(), 'openWindowEx').mockImplementation(() => {});
vi.spyOn(WindowManager.ins(), 'closeWindow').mockImplementation(() => {});
/**
 * Writes the end time before the count, the order in which `onState` reads them.
 */
const sendState = (endTime: number, summoned: number) =>
  receive(Commands.C2382, (bytes) => bytes.writeInt32(endTime).writeInt32(summoned));
const TOO_FEW_TOKENS = '当前已拥有的召唤令数量有限！';
const TOO_MANY_DEMONS = '当前副本剩余可召唤BOSS数量有限！';

beforeEach(() => {
  // Clears the recorded calls but keeps the replaced implementations.
  for (const spy of [tip, choose, openWindow]) spy.mockClear();
  sent.clear();
});

it('starts the automatic fight when a demon appears, but not for a beast that a player has summoned', () => {
  const start = vi.spyOn(OnHookManager.ins(), 'start').mockImplementation(() => {});
  openMap();
  GConst.curSceneId = GConst.SCENE_TM_T;
  const startsAfter = (id: number, ownerId: number) => {
    Observer.ins().notify(KillDemonEvent.SHOW_EFFMOV, [addMonster(id, 50, 50, { ownerId })]);
    // 300 ms in total, enough for the 200 ms delay before the fight begins.
    for (let passed = 0; passed < 300; passed += 50) Clock.step(50);
    return start.mock.calls.length;
  };
  // The second call for id 6 adds nothing, because that demon has already appeared.
  expect([startsAfter(5, 70), startsAfter(6, 0), startsAfter(6, 0)]).toEqual([0, 1, 1]);
  start.mockRestore();
});

it('summons only as many demons as the tokens and the dungeon allow', () => {
  put(1, 1, 1, 13_998, 3);
  const window = new DemonGuardView();
  window.show();
  const { m_btnAdd1, m_btnSub1, m_btnCall1, m_btnCall2, m_txtNum1 } = window.view;
  const type = (text: string) => {
    m_txtNum1.text = text;
    m_txtNum1.raise('blur', m_txtNum1);
    return m_txtNum1.text;
  };
  // 18 of 20 demons are summoned, so room is 2 although the player owns 3 tokens.
  sendState(0, 18);
  m_btnSub1.click();
  m_btnAdd1.click();
  m_btnAdd1.click();
  expect([m_txtNum1.text, tip.mock.calls]).toEqual(['2', [['召唤怪物数量已达最小'], [TOO_MANY_DEMONS]]]);
  m_btnCall1.click();
  // Two little-endian integers: 13,998 is 0x36AE, followed by the count 2.
  expect(sent.to(Commands.C2380)).toEqual([[0xae, 0x36, 0, 0, 2, 0, 0, 0]]);
  // 9 is cut to the room of 2; 0 and the NaN from "x" fall back to 1, -3 is raised to 1, and 1.9
  // is rounded down.
  expect(['9', '0', '-3', 'x', '1.9'].map(type)).toEqual(['2', '1', '1', '1', '1']);
  // Room grows to 15, so the 3 owned tokens become the limit. This packet also answers the pending
  // request.
  sendState(0, 5);
  expect(type('9')).toBe('3');
  m_btnAdd1.click();
  expect(tip).toHaveBeenLastCalledWith(TOO_FEW_TOKENS);
  // Other members of the team have summoned demons meanwhile.
  sendState(0, 20);
  m_btnCall1.click();
  expect([tip.mock.lastCall, sent.to(Commands.C2380).length]).toEqual([[TOO_MANY_DEMONS], 1]);
  m_btnCall2.click();
  const buy = choose.mock.lastCall?.[2];
  buy?.run.call(choose.mock.lastCall?.[1]);
  // The tab on which other players sell, not the one for the player's own goods.
  expect([buy?.label, openWindow.mock.lastCall]).toEqual([
    '前往购买',
    [GConst.WINDOW_MODULE_TRADE_BLANK, { tab: 1 }],
  ]);
});

it('hides the warning when a player summons demons again', () => {
  GConst.curSceneId = GConst.SCENE_TM_S;
  const now = GConst.MY_LOGIN_INFO.serverTime;
  sendState(now + 100, 1);
  const warning = new HideTipsView();
  warning.show();
  // 90 seconds are still within the 120 of the warning; 600 are not.
  sendState(now + 90, 1);
  expect(warning.isShowing).toBe(true);
  sendState(now + 600, 2);
  expect(warning.isShowing).toBe(false);
});

it('warns once when nobody summons demons any more, and only in the dungeon', () => {
  const now = GConst.MY_LOGIN_INFO.serverTime;
  const warnings = (scene: number, left: number) => {
    GConst.curSceneId = scene;
    sceneEntered.run(scene);
    sendState(now + left, 1);
    // 2.5 seconds, so the check that runs every second would warn twice if it didn't stop itself.
    for (let i = 0; i < 50; i++) Clock.step(50);
    // `splice(0)` also empties the list, so each call counts its own warnings.
    return openWindow.mock.calls.splice(0).length;
  };
  expect([warnings(12, 100), warnings(GConst.SCENE_TM_S, 200), warnings(GConst.SCENE_TM_T, 100)]).toEqual([
    0, 0, 1,
  ]);
});
