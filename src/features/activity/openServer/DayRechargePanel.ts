import { GameEvent } from '../../../core/events/GameEvent';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { GConst } from '../../../core/GConst';
import { DAY_NUMBER_DELAY } from '../../../core/serverDate';
import { Panel } from '../../../core/windows/Panel';
import { UI_DayRechargePanel, UI_DayTaiNode } from '../../../gen/ServerStart';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { PlatHelper } from '../../../model/platform/PlatHelper';
import { Packages } from '../../../toolkit';
import {
  DailyRechargeModel,
  type DailyRechargeRow,
  TierState,
} from '../../welfare/recharge/DailyRechargeModel';
import { DailyRechargeService } from '../../welfare/recharge/DailyRechargeService';
import type { DayTaiNode } from './DayTaiNode';
import type { FaBaoJJNode, Step } from './FaBaoJJNode';

const model = () => DailyRechargeModel.ins();
const ORDER: readonly number[] = [TierState.due, TierState.short, TierState.claimed];

/** Rewards for recharging today, and for many days with a recharge. */
export class DayRechargePanel extends Panel(UI_DayRechargePanel) {
  private nodes: DayTaiNode[] = [];

  override onShown(): void {
    this.scope.on(KaiFuEvent.UP_DAY_RECHARGE_INFO, this.upDayPanel);
    this.scope.on(GameEvent.THE_DAY_UPDATE, () => this.scope.once(DAY_NUMBER_DELAY, this.upDayPanel));
    DailyRechargeService.ins().askForRewards();
    this.upDayPanel();
    this.m_list.scrollToTop();
  }

  private upDayPanel(): void {
    this.showDays();
    const rows = [...model().getDailyRechargeCfg()].sort((one, other) => placeOf(one) - placeOf(other));
    this.m_list.itemRenderer = (i, cell) => (cell as FaBaoJJNode).setData(stepOf(rows[i]));
    this.m_list.numItems = rows.length;
  }

  /** The nodes stand on the bar where their day is. */
  private showDays(): void {
    const rows = model().getDayReWardList();
    const { m_bar } = this.m_dayMc;
    const last = rows.at(-1)?.day ?? 1;
    this.m_dayTxt.text = `${model().days}`;
    m_bar.max = last;
    m_bar.value = Math.min(model().days, last);
    for (const [i, row] of rows.entries()) {
      this.nodes[i] ??= this.m_dayMc.addChild(Packages.create(UI_DayTaiNode.URL) as DayTaiNode);
      const node = this.nodes[i];
      node.setXY(m_bar.x + (m_bar.width * row.day) / last - node.width / 2, 0);
      node.setData(row);
    }
  }
}

const placeOf = (row: DailyRechargeRow) => ORDER.indexOf(model().stateOf(row));

const yuan = (ingots: number) => Math.max(Math.floor(ingots / GConst.YUAN_BAO_BI_LI), 0);

function stepOf(row: DailyRechargeRow): Step {
  return {
    name: `今日充值${yuan(row.rmb)}元`,
    has: yuan(ActivityModel.ins().todayMoney),
    needs: yuan(row.rmb),
    state: model().stateOf(row),
    rewards: row.items,
    go: () => PlatHelper.ins().openRecharge(),
    claim: () => DailyRechargeService.ins().claimToday(row.id),
  };
}
