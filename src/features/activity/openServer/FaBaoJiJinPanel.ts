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
import { InvestModel, RowState, type SystemInvestRow } from '../../welfare/invest/InvestModel';
import { InvestService } from '../../welfare/invest/InvestService';
import { measureOf } from '../../welfare/invest/measures';
import { TierState } from '../../welfare/recharge/DailyRechargeModel';
import type { FaBaoJJNode, Step } from './FaBaoJJNode';
import { FUND_TYPES } from './ServerStartActModel';

const model = () => InvestModel.ins();
/** What can be taken comes first, what was taken last. */
const ORDER: readonly number[] = [
  RowState.due,
  RowState.wouldBeDue,
  RowState.bought,
  RowState.closed,
  RowState.claimed,
];

/** Funds that pay as the war souls rise. */
export class FaBaoJiJinPanel extends Panel(UI_FaBaoJiJinPanel) {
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
    const red = FUND_TYPES.findIndex((type) => model().getRedByType(type));
    this.m_c1.selectedIndex = Math.max(red, 0);
    this.upPanelInfo();
    this.m_list.scrollToTop();
  }

  private upPanelInfo(): void {
    if (!this.isShown) return;
    for (const [i, tab] of [this.m_tab1, this.m_tab2, this.m_tab3].entries()) {
      tab.title = model().getCostOf(FUND_TYPES[i])?.name ?? '';
      tab.m_isred.selectedIndex = model().getRedByType(FUND_TYPES[i]) ? 1 : 0;
    }
    const { type } = this;
    this.m_c2.selectedIndex = model().getIsBuy(type) ? 1 : 0;
    this.m_ybTxt.text = `${model().getCostOf(type)?.cost ?? 0}`;
    const placeOf = (row: SystemInvestRow) => ORDER.indexOf(model().getState(row));
    const isBought = model().getIsBuy(type);
    const rows = [...model().getDataByType(type)].sort(
      (one, other) => (isBought ? placeOf(one) - placeOf(other) : 0) || one.level - other.level,
    );
    this.m_list.itemRenderer = (i, cell) => (cell as FaBaoJJNode).setData(this.stepOf(rows[i]));
    this.m_list.numItems = rows.length;
  }

  private stepOf(row: SystemInvestRow): Step {
    const state = model().getState(row);
    const { name = '' } = model().getCostOf(row.type) ?? {};
    const isClaimed = state === RowState.claimed;
    return {
      name: row.level > 0 ? `${name}达到${row.level}级` : `购买${name}基金立得`,
      has: measureOf(row.type, 0),
      needs: row.level,
      state: isClaimed ? TierState.claimed : state === RowState.due ? TierState.due : TierState.short,
      rewards: row.reward,
      go: row.level > 0 ? () => this.goOn(row.type) : undefined,
      claim: () => InvestService.ins().claim(row.id),
    };
  }

  /** Leads to the war soul. */
  private goOn(type: number): void {
    const { mid = 0, subType = 0, tab = 0 } = model().getCostOf(type) ?? {};
    if (mid === GConst.WINDOW_MODULE_GROW && !SoulModel.ins().isOpen(tab + 1, true)) return;
    ViewOpenManager.ins().openWindow(mid, { tab: subType, subTab: tab });
  }

  private buy(): void {
    const { type } = this;
    const fund = model().getCostOf(type);
    if (!fund) return;
    const price: Cost = [ItemConst.YUAN_BAO, fund.cost];
    askToPay(this, price, paymentQuestion(price, `购买${fund.name}基金`), () =>
      InvestService.ins().invest(type),
    );
  }
}
