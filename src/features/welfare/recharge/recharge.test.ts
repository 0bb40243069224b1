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
  for (let gone = 0; gone < milliseconds; gone += 50) Clock.step(50);
};

it('gives one reward for a double click, and lets it be seen before the next comes in its place', () => {
  Stage.root.addChild(Root);
  openMap();
  DailyRechargeService.ins();
  ActivityModel.ins().setTodayMonryNum(3000);
  const window = new DailyRechargeView();
  window.show();
  const { m_btnGain, m_c1, m_list1 } = window.view;
  const claimed = () => {
    m_btnGain.click();
    return requests.to(Commands.C2569).map(([id]) => id);
  };
  const seen = () => [m_list1.selectedIndex, m_c1.selectedIndex];
  expect(claimed()).toEqual([1]);
  receive(Commands.C2569, (bytes) => bytes.writeUint8(1));
  expect([claimed(), seen()]).toEqual([[1], [0, TierState.claimed]]);
  wait(1050);
  expect(seen()).toEqual([1, TierState.due]);
  expect(claimed()).toEqual([1, 2]);
  window.hide();
});
