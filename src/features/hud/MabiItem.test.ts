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
featurePopups.register('NumbnessCardWin', () => ({ show: offer }) as never);
const kept = () => Storage.get(`mabiIconTime${GConst.MYID}`);
beforeEach(() => void offer.mockClear());

it('counts the trial of the paralysis card down, and offers the card at its end and when it is used', () => {
  serveTables({});
  bindCells();
  addLayouts('Main');
  Packages.bind(UI_MabiItem.URL, MabiItem);
  const icon = UI_MabiItem.createInstance() as MabiItem;
  const info = GConst.MY_LOGIN_INFO;
  const tell = (left: number) => {
    GrowModel.ins().timeMabi = info.serverTime + left;
    Observer.ins().notify(GameEvent.TIME_MABI);
  };
  tell(-5);
  expect(icon.visible).toBe(false);
  tell(90);
  Observer.ins().notify(GameEvent.ITEM_USED, 5);
  expect([icon.visible, offer.mock.calls.length]).toEqual([true, 0]);
  Observer.ins().notify(GameEvent.ITEM_USED, GConst.MABI_ITEM_ID);
  expect([offer.mock.calls.length, kept()]).toEqual([1, `${GrowModel.ins().timeMabi}`]);
  info.serverTime += 90;
  for (let i = 0; i < 10; i++) Clock.step(50);
  expect([icon.visible, offer.mock.calls.length, kept()]).toEqual([false, 2, '0']);
});

it.each([
  ['0', 0, '0'],
  ['200000', 0, '200000'],
  ['99', 1, '0'],
])('a trial that ends at %s is told of %i times at the next logins', (end, times, left) => {
  GConst.MY_LOGIN_INFO.serverTime = 1000;
  Storage.set(`mabiIconTime${GConst.MYID}`, end);
  checkTrial();
  checkTrial();
  expect([offer.mock.calls.length, kept()]).toEqual([times, left]);
});
