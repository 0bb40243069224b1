/*
 * Announces rains through the event that `contribute` listens to, lets time pass and checks what
 * opens. The first test replaces the opening of windows and only counts the calls; the second
 * opens the real animation and counts its visible bags. `contribute` runs once for both tests.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, serveTables } from '../../../../tests/items';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { RoleModel } from '../../../model/role/RoleModel';
import { RED_BAGS } from '../../../ui/joinRoutes';
import { contribute } from './contribute';
import type { RedBagRainAniView } from './RedBagRainAniView';

serveTables({
  SystemOpenBtnInfo: { 3: { key: 3, mid: 605, subType: 3, openType: 0, needValue: [], name: '' } },
  DailyAct: { [RED_BAGS]: { id: RED_BAGS, gongneng: 0, mapid: 0 } },
});
bindCells('MainUI', 'DailyTip');
contribute();
const windows = WindowManager.ins();
const RAIN = GConst.WINDOW_MODULE_REDBAGRAINANIVIEW;
const info = GConst.MY_LOGIN_INFO;
/** The server announces a rain that begins in so many seconds. */
const announce = (secondsToStart: number) =>
  Observer.ins().notify(operationEvents.REDBAGRAIN_DOWNTIME, [1, info.serverTime + secondsToStart]);
const wait = (seconds: number) => {
  for (let i = 0; i < seconds * 20; i++) Clock.step(50);
};

beforeEach(() => {
  info.serverTime = 1_700_000_000;
  RoleModel.ins().info.level = 90;
});

// The second row gives a start of exactly 0, since the clock stands at 1,700,000,000. A rain that
// began two seconds ago is still shown, but a reminder is made only for a start in the future.
it.each([
  ['an hour ago', -3600, [false, false], 0],
  ['at time 0, which means never', -1_700_000_000, [false, false], 0],
  ['two seconds ago', -2, [true, true], 0],
  ['in five seconds', 5, [false, true], 1],
])('shows the rain when it begins, and a reminder before: %s', (_when, secondsToStart, rains, reminders) => {
  const opened = vi.spyOn(windows, 'openWindowEx').mockImplementation(() => {});
  const hasOpened = (window: number) => opened.mock.calls.filter(([id]) => id === window).length;
  const rainsAfter = (seconds: number) => {
    wait(seconds);
    return hasOpened(RAIN) > 0;
  };
  announce(secondsToStart);
  expect([rainsAfter(1), rainsAfter(5)]).toEqual(rains);
  expect(hasOpened(GConst.WINDOW_MODULE_DAILY_TIP)).toBe(reminders);
  opened.mockRestore();
});

it('shows the rain only from level 90 on, and hides it after some time', () => {
  const role = RoleModel.ins().info;
  role.level = 89;
  announce(0);
  wait(1);
  // Level 89 is one below the limit, so the announcement must have no effect.
  expect(windows.isShow(RAIN)).toBe(false);
  role.level = 90;
  announce(0);
  wait(1);
  const { view } = windows.getView(RAIN) as RedBagRainAniView;
  const falling = () => view.children.filter(({ visible }) => visible).length;
  wait(2);
  // A wave of 10 bags begins every second, and each bag falls for 10 seconds: after about 3
  // seconds, two or three waves are in the air.
  expect([falling() >= 20, falling() <= 30, windows.isShow(RAIN)]).toEqual([true, true, true]);
  wait(12);
  expect(falling()).toBeGreaterThan(50);
  // The window counts 15 waves and 10 seconds of waiting, then hides on the next beat, after about
  // 26 seconds. By now 28 have passed.
  wait(13);
  expect([falling(), windows.isShow(RAIN)]).toEqual([0, false]);
});
