import { GameEvent } from '../../../core/events/GameEvent';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { GConst } from '../../../core/GConst';
import { DAY_NUMBER_DELAY } from '../../../core/serverDate';
import { Panel } from '../../../core/windows/Panel';
import { UI_DayRechargePanel, UI_DayTaiNode } from '../../../gen/ServerStart';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { PlatHelper } from '../../../model/platform/PlatHelper';
import {
  DailyRechargeModel,
  type DailyRechargeRow,
  TierState,
} from '../../welfare/recharge/DailyRechargeModel';
import { DailyRechargeService } from '../../welfare/recharge/DailyRechargeService';
import type { DayTaiNode } from './DayTaiNode';
import type { Step } from './FaBaoJJNode';

const model = () => DailyRechargeModel.ins();
/** The order of the rewards: those that can be claimed come first, and claimed ones last. */
const ORDER: readonly number[] = [TierState.due, TierState.short, TierState.claimed];

/** The tab with the rewards for recharging today, and for recharging on several days. */
export class DayRechargePanel extends Panel(UI_DayRechargePanel) {
  /** The nodes on the bar of days. They are created once and used again. */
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
    const rows = [...model().getDailyRechargeCfg()].sort((a, b) => rankOf(a) - rankOf(b));
    this.m_list.itemRenderer = (i, cell) => cell.setData(stepOf(rows[i]));
    this.m_list.numItems = rows.length;
  }

  /** Shows the bar of days with a recharge. Each reward has a node on it, at the number of days that it needs. */
  private showDays(): void {
    const rows = model().getDayReWardList();
    const { m_bar } = this.m_dayMc;
    const lastDay = rows.at(-1)?.day ?? 1;
    this.m_dayTxt.text = `${model().days}`;
    m_bar.max = lastDay;
    m_bar.value = Math.min(model().days, lastDay);
    for (const [i, row] of rows.entries()) {
      this.nodes[i] ??= this.m_dayMc.addChild(UI_DayTaiNode.createInstance()!);
      const node = this.nodes[i];
      node.setXY(m_bar.x + (m_bar.width * row.day) / lastDay - node.width / 2, 0);
      node.setData(row);
    }
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_DayRechargePanel.URL]: DayRechargePanel;
  }
}

const rankOf = (row: DailyRechargeRow) => ORDER.indexOf(model().stateOf(row));

/** The price of ingots in yuan. Returns 0 for −1, which means that the number isn't known yet. */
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
