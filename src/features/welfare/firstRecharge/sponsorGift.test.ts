/*
 * Drives the gift window through one whole visit, with server replies and a clock that the test
 * moves by hand.
 */
import { expect, it } from 'vitest';
import { bindCells, receive, serveTables } from '../../../../tests/items';
import { Clock } from '../../../engine';
import { RechargeService } from '../../../model/day/RechargeService';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { SponsorGiftWin } from './SponsorGiftWin';

bindCells('Sponsorgift');
/**
 * In the second row the second line is 0, so that companion uses the layout page for one line, 1;
 * the first row uses page 0.
 */
const modelRight = [
  [1, 11, 21, 20, 5],
  [2, 12, 0, 30, 6],
];
const gift = { items: [[7, 1, 1, 1]], modelId: [1, 0], modelRight };
serveTables({ FirstRecharge: { 1: gift, 2: gift, 3: gift } });
RechargeService.ins();
/** The server sends the day that the player has reached, and the claimed gifts (one bit for each). */
const receiveGifts = (day: number, claimed: number) =>
  receive(Commands.C2506, (bytes) => bytes.writeInt32(day).writeInt32(claimed));

it('opens on the reached day, changes to the first gift that can be claimed, and shows the companions in turn', () => {
  RoleModel.ins().info.job = 1;
  receiveGifts(2, 0);
  const window = new SponsorGiftWin();
  window.show();
  const { m_first, m_second, m_pecent, m_c3 } = window.view;
  const shownDay = () => [m_first, m_second].findIndex(({ selected }) => selected) + 1;
  expect(shownDay()).toBe(2);
  // Same data, but the window is open now: `onGiftsChanged` picks the first claimable day, 1,
  // while opening picked the reached day, 2.
  receiveGifts(2, 0);
  expect([shownDay(), m_pecent.text, m_c3.selectedIndex]).toEqual([1, '+20%', 0]);
  // 4500 ms covers the wait of 3000 ms and the glide, but ends before another full wait could
  // pass.
  for (let passed = 0; passed < 4500; passed += 50) Clock.step(50);
  expect([m_pecent.text, m_c3.selectedIndex]).toEqual(['+30%', 1]);
  // All three bits are set, so no gift is left and the window hides itself.
  receiveGifts(3, 0b111);
  expect(window.isShowing).toBe(false);
});
