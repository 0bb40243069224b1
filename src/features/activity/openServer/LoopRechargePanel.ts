/*
 * Lists the rewards of the current recharge round with a countdown to its end. The model supplies
 * the rows, the recharged amount and the states; stepOf turns each row into a Step, which the
 * list's cells draw. News about the recharge redraws only the rewards, while a new day also sets
 * the countdown again, since the end may have moved to the next round.
 */
import { GameEvent } from '../../../core/events/GameEvent';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { GConst } from '../../../core/GConst';
import { DAY_NUMBER_DELAY } from '../../../core/serverDate';
import { daysAndUnitsText } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import { UI_LoopRechargePanel } from '../../../gen/ServerStart';
import type { CommercialActivityRow } from '../../../model/day/ActivityModel';
import { PlatHelper } from '../../../model/platform/PlatHelper';
import { TierState } from '../../welfare/recharge/DailyRechargeModel';
import type { Step } from './FaBaoJJNode';
import { OpenServerService } from './OpenServerService';
import { type LoopReVo, ServerStartActModel } from './ServerStartActModel';

const model = () => ServerStartActModel.ins();

/**
 * The tab with the rewards for the money that the player recharges within one round. A round lasts several days; then the
 * next one begins at 0.
 */
export class LoopRechargePanel extends Panel(UI_LoopRechargePanel) {
  private activity!: CommercialActivityRow;

  override onShown(activity: unknown): void {
    this.activity = activity as CommercialActivityRow;
    this.scope.on(KaiFuEvent.UPDATE_LOOPRE_INFO, this.showRewards);
    this.scope.on(GameEvent.THE_DAY_UPDATE, this.onNewDay);
    this.showRound();
    // Runs after showRound, so that the list has its rows before it scrolls. If nothing can be
    // claimed, findIndex gives −1, and the list starts at row 0.
    const firstClaimable = model().loopReData.findIndex((row) => model().stateOfLoop(row) === TierState.due);
    this.m_list.scrollTo(Math.max(firstClaimable, 0));
  }

  private onNewDay(): void {
    this.showRound();
    // The second pass picks up values that change only after the day event, during the delay;
    // without it, the tab could keep showing the old round.
    this.scope.once(DAY_NUMBER_DELAY, this.showRound);
  }

  private showRound(): void {
    this.scope.countdown(model().endOf(this.activity), this.showTime);
    this.showRewards();
  }

  private readonly showTime = (secondsLeft: number): void => {
    this.m_time.text = daysAndUnitsText(secondsLeft);
  };

  /**
   * Doesn't scroll, so the player isn't sent back to the first claimable reward after each claim
   * or recharge.
   */
  private showRewards(): void {
    const rows = model().loopReData;
    this.m_list.itemRenderer = (i, cell) => cell.setData(stepOf(rows[i]));
    this.m_list.numItems = rows.length;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_LoopRechargePanel.URL]: LoopRechargePanel;
  }
}

/** The price of ingots in yuan. */
const yuan = (ingots: number) => Math.floor(ingots / GConst.YUAN_BAO_BI_LI);

/**
 * Both amounts are rounded down to whole yuan for display, but the state comes from the model and
 * not from these rounded numbers. If a yuan were 10 ingots, 65 ingots would show as 6.
 */
const stepOf = (row: LoopReVo): Step => ({
  name: `累计充值${yuan(row.rmb)}元`,
  has: yuan(model().loopReNum),
  needs: yuan(row.rmb),
  state: model().stateOfLoop(row),
  rewards: row.items,
  go: () => PlatHelper.ins().openRecharge(),
  claim: () => OpenServerService.ins().claimRoundReward(row.id),
});
