/*
 * Plays a claim through window, service and model, with a hand-written server answer and a clock
 * that moves only in `wait`. Each step builds on the state that the previous one left.
 */
import { expect, it } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { Clock, Stage } from '../../../engine';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import { TierState } from './DailyRechargeModel';
import { DailyRechargeService } from './DailyRechargeService';
import { DailyRechargeView } from './DailyRechargeView';

const tier = (id: number, rmb: number) => [
  id,
  { id, rmb, day: [1, 99_999], items: [], posterPic: '', greaPic: '' },
];
serveTables({ DailyRecharge: Object.fromEntries([tier(1, 600), tier(2, 3000), tier(3, 9800)]) });
bindCells('DailyCharge');
const requests = recordRequests();
const wait = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 50) Clock.step(50);
};

it('claims one reward for a double click, and shows the next one a second later', () => {
  Stage.root.addChild(Root);
  openMap();
  DailyRechargeService.ins();
  // 3000 reaches the amounts of rewards 1 and 2 but not 3, so reward 2 is due after the first
  // claim.
  ActivityModel.ins().setTodayMonryNum(3000);
  const window = new DailyRechargeView();
  window.show();
  const { m_btnGain, m_c1, m_list1 } = window.view;
  /** Clicks the claim button, and returns the ids of all rewards that were claimed so far. */
  const clickClaim = () => {
    m_btnGain.click();
    return requests.to(Commands.C2569).map(([id]) => id);
  };
  const shownReward = () => [m_list1.selectedIndex, m_c1.selectedIndex];
  expect(clickClaim()).toEqual([1]);
  // The byte 1 means granted. The answer has no id, so the service takes it from the open claim.
  receive(Commands.C2569, (bytes) => bytes.writeUint8(1));
  // The window still shows reward 1 here, so this click must not add a request.
  expect([clickClaim(), shownReward()]).toEqual([[1], [0, TierState.claimed]]);
  // 21 steps of 50 ms, just past the 1000 ms before the next reward.
  wait(1050);
  expect(shownReward()).toEqual([1, TierState.due]);
  expect(clickClaim()).toEqual([1, 2]);
  window.hide();
});
