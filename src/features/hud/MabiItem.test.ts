/*
 * Tests the paralysis trial in two steps: the icon's countdown while the player is in the game,
 * and the check at login. The popup is replaced by the mock offer, so its calls count how often
 * the card was offered. Both tests also read the stored end, because offering the card and storing
 * the end go together. The game's time moves only through info.serverTime and Clock.step.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, serveTables } from '../../../tests/items';
import { addLayouts } from '../../../tests/markup';
import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { featurePopups } from '../../core/windows/featurePopups';
import { Clock, Storage } from '../../engine';
import { UI_MabiItem } from '../../gen/Main';
import { Packages } from '../../toolkit';
import { GrowModel } from '../growth/souls/GrowModel';
import { MabiItem } from './MabiItem';
import { checkTrial } from './paralysisTrial';

const offer = vi.fn();
// Registered once for the whole file. The mock keeps its calls between tests, so beforeEach clears
// it.
featurePopups.register('NumbnessCardWin', () => ({ show: offer }) as never);
const getStoredEnd = () => Storage.get(`mabiIconTime${GConst.MYID}`);
beforeEach(() => {
  // Stop the real clock, so that the server's time changes only when a test sets it.
  vi.useFakeTimers({ toFake: ['Date'] });
  offer.mockClear();
  return () => vi.useRealTimers();
});

it('counts down the trial of the paralysis card, and offers the card when it is used and at the end', () => {
  serveTables({});
  bindCells();
  addLayouts('Main');
  Packages.bind(UI_MabiItem.URL, MabiItem);
  const icon = UI_MabiItem.createInstance() as MabiItem;
  const info = GConst.MY_LOGIN_INFO;
  const startTrial = (left: number) => {
    GrowModel.ins().timeMabi = info.serverTime + left;
    Observer.ins().notify(GameEvent.TIME_MABI);
  };
  startTrial(-5);
  expect(icon.visible).toBe(false);
  startTrial(90);
  Observer.ins().notify(GameEvent.ITEM_USED, 5);
  expect([icon.visible, offer.mock.calls.length]).toEqual([true, 0]);
  Observer.ins().notify(GameEvent.ITEM_USED, GConst.MABI_ITEM_ID);
  expect([offer.mock.calls.length, getStoredEnd()]).toEqual([1, `${GrowModel.ins().timeMabi}`]);
  // The server's time now equals timeMabi. The steps let the countdown notice this, which hides
  // the icon, offers the card a second time and stores 0.
  info.serverTime += 90;
  for (let i = 0; i < 10; i++) Clock.step(50);
  expect([icon.visible, offer.mock.calls.length, getStoredEnd()]).toEqual([false, 2, '0']);
});

// With the server's time at 1000, the end 200000 is still ahead and 0 means that no offer is due.
// The end 99 has passed, so the first login offers the card and stores 0, which keeps the second
// login quiet.
it.each([
  ['0', 0, '0'],
  ['200000', 0, '200000'],
  ['99', 1, '0'],
])('after a trial with the end %s, the next two logins offer the card %i times', (end, times, storedEnd) => {
  GConst.MY_LOGIN_INFO.serverTime = 1000;
  Storage.set(`mabiIconTime${GConst.MYID}`, end);
  checkTrial();
  checkTrial();
  expect([offer.mock.calls.length, getStoredEnd()]).toEqual([times, storedEnd]);
});
