import { ItemConst } from '../../../core/constants/ItemConst';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { ZhanHunEvent } from '../../../core/events/ZhanHunEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Panel } from '../../../core/windows/Panel';
import { UI_FaBaoJiJinPanel } from '../../../gen/ServerStart';
import type { Cost } from '../../../model/item/cost';
import { askToPay, paymentQuestion } from '../../../ui/costs';
import { SoulModel } from '../../growth/souls/SoulModel';
import { InvestModel, RewardState, type SystemInvestRow } from '../../welfare/invest/InvestModel';
import { InvestService } from '../../welfare/invest/InvestService';
import { measureOf } from '../../welfare/invest/measures';
import { TierState } from '../../welfare/recharge/DailyRechargeModel';
import type { Step } from './FaBaoJJNode';
import { FUND_TYPES } from './ServerStartActModel';

const model = () => InvestModel.ins();
/** The order of the rewards: those that can be claimed come first, and claimed ones last. */
const ORDER: readonly number[] = [
  RewardState.claimable,
  RewardState.reachedNotBought,
  RewardState.notReached,
  RewardState.notBought,
  RewardState.claimed,
];

/** The tab of the funds. The player buys a fund once, and gets its rewards when he reaches certain levels. */
export class FaBaoJiJinPanel extends Panel(UI_FaBaoJiJinPanel) {
  /** Type of the fund that is shown. */
  private get type(): number {
    return FUND_TYPES[this.m_c1.selectedIndex];
  }

  protected override onConstruct(): void {
    this.m_c1.listen('change', this, this.upPanelInfo);
    this.m_buyBtn.onClick(this, this.buy);
  }

  override onShown(): void {
    for (const event of [KaiFuEvent.UP_FABAO_JIJIN_INFO, ZhanHunEvent.LEVEL_UPDATE, MyselfEvent.MONEY_CHANGE])
      this.scope.on(event, this.upPanelInfo);
    const fundWithRedDot = FUND_TYPES.findIndex((type) => model().getRedByType(type));
    this.m_c1.selectedIndex = Math.max(fundWithRedDot, 0);
    this.upPanelInfo();
    this.m_list.scrollToTop();
  }

  private upPanelInfo(): void {
    if (!this.isShown) return;
    this.updateTabs();
    const { type } = this;
    this.m_c2.selectedIndex = model().getIsBuy(type) ? 1 : 0;
    this.m_ybTxt.text = `${model().getCostOf(type)?.cost ?? 0}`;
    const rows = sortedRewards(type);
    this.m_list.itemRenderer = (i, cell) => cell.setData(this.stepOf(rows[i]));
    this.m_list.numItems = rows.length;
  }

  private updateTabs(): void {
    for (const [i, tab] of [this.m_tab1, this.m_tab2, this.m_tab3].entries()) {
      tab.title = model().getCostOf(FUND_TYPES[i])?.name ?? '';
      tab.m_isred.selectedIndex = model().getRedByType(FUND_TYPES[i]) ? 1 : 0;
    }
  }

  private stepOf(row: SystemInvestRow): Step {
    const name = model().getCostOf(row.type)?.name ?? '';
    // The first reward needs no level: the player gets it when he buys the fund.
    const needsLevel = row.level > 0;
    return {
      name: needsLevel ? `${name}达到${row.level}级` : `购买${name}基金立得`,
      has: measureOf(row.type, 0),
      needs: row.level,
      state: tierStateOf(row),
      rewards: row.reward,
      go: needsLevel ? () => this.openGrowth(row.type) : undefined,
      claim: () => InvestService.ins().claim(row.id),
    };
  }

  /** Opens the window in which the player levels up what the fund depends on, if he may open it yet. */
  private openGrowth(type: number): void {
    const { mid = 0, subType = 0, tab = 0 } = model().getCostOf(type) ?? {};
    if (mid === GConst.WINDOW_MODULE_GROW && !SoulModel.ins().isOpen(tab + 1, true)) return;
    ViewOpenManager.ins().openWindow(mid, { tab: subType, subTab: tab });
  }

  private buy(): void {
    const { type } = this;
    const fund = model().getCostOf(type);
    if (!fund) return;
    const price: Cost = [ItemConst.YUAN_BAO, fund.cost];
    const question = paymentQuestion(price, `购买${fund.name}基金`);
    askToPay(this, price, question, () => InvestService.ins().invest(type));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FaBaoJiJinPanel.URL]: FaBaoJiJinPanel;
  }
}

/** The rewards of a fund, sorted by level. If the player has bought the fund, their state counts first. */
function sortedRewards(type: number): SystemInvestRow[] {
  const isBought = model().getIsBuy(type);
  const rankOf = (row: SystemInvestRow) => (isBought ? ORDER.indexOf(model().getState(row)) : 0);
  return [...model().getDataByType(type)].sort((a, b) => rankOf(a) - rankOf(b) || a.level - b.level);
}

function tierStateOf(row: SystemInvestRow): number {
  const state = model().getState(row);
  if (state === RewardState.claimed) return TierState.claimed;
  return state === RewardState.claimable ? TierState.due : TierState.short;
}
