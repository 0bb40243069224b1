import { expect, it } from 'vitest';
import { bindCells, receive, serveTables } from '../../../../tests/items';
import { Clock } from '../../../engine';
import { RechargeService } from '../../../model/day/RechargeService';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { SponsorGiftWin } from './SponsorGiftWin';

bindCells('Sponsorgift');
const modelRight = [
  [1, 11, 21, 20, 5],
  [2, 12, 0, 30, 6],
];
const gift = { items: [[7, 1, 1, 1]], modelId: [1, 0], modelRight };
serveTables({ FirstRecharge: { 1: gift, 2: gift, 3: gift } });
RechargeService.ins();
const reached = (day: number, taken: number) =>
  receive(Commands.C2506, (bytes) => bytes.writeInt32(day).writeInt32(taken));

it('opens on the day that is reached, turns to the first gift that waits, and shows who helps in turn', () => {
  RoleModel.ins().info.job = 1;
  reached(2, 0);
  const window = new SponsorGiftWin();
  window.show();
  const { m_first, m_second, m_pecent, m_c3 } = window.view;
  const chosen = () => [m_first, m_second].findIndex(({ selected }) => selected) + 1;
  expect(chosen()).toBe(2);
  reached(2, 0);
  expect([chosen(), m_pecent.text, m_c3.selectedIndex]).toEqual([1, '+20%', 0]);
  for (let passed = 0; passed < 4500; passed += 50) Clock.step(50);
  expect([m_pecent.text, m_c3.selectedIndex]).toEqual(['+30%', 1]);
  reached(3, 7);
  expect(window.isShowing).toBe(false);
});
