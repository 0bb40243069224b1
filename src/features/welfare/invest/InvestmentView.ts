import { ColorConst } from '../../../core/ColorConst';
import { ItemConst } from '../../../core/constants/ItemConst';
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { ForgeEvent } from '../../../core/events/ForgeEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { InvestEvent } from '../../../core/events/InvestEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { StuntEvent } from '../../../core/events/StuntEvent';
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { daysAndClockText } from '../../../core/texts/times';
import { BaseView } from '../../../core/windows/BaseView';
import { investBinder, UI_InvestmentView, UI_InvestNode, type UI_InvestTabBtn } from '../../../gen/invest';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { Packages } from '../../../toolkit';
import { canPay } from '../../../ui/costs';
import { flyFrom, hasRoomFor } from '../../../ui/rewards';
import { type InvestCostRow, InvestModel, RewardState, type SystemInvestRow } from './InvestModel';
import { InvestNode } from './InvestNode';
import { InvestService } from './InvestService';
import { goalTextOf, LOGIN_DAYS, progressTextOf } from './measures';

/** The rewards of a plan are listed in this order of their states. */
const STATE_ORDER: readonly number[] = [
  RewardState.claimable,
  RewardState.reachedNotBought,
  RewardState.notReached,
  RewardState.notBought,
  RewardState.claimed,
];

/** After these events, the window is updated: the player may have reached a goal, or a sale may have ended. */
const UPDATE_EVENTS = [
  ForgeEvent.UPDATE_FORGE_DATA,
  StuntEvent.STUNT_MANA_UPDATE,
  ActivityEvent.GET_SEVEN_DAY_AWARD,
  GameEvent.PLAYER_TURN_LEVEL_UP,
  GameEvent.THE_DAY_UPDATE,
];

const model = () => InvestModel.ins();

/** The window in which the player buys investment plans and claims their rewards. Each plan has a tab. */
export class InvestmentView extends BaseView<UI_InvestmentView> {
  private plans: readonly InvestCostRow[] = [];
  /** The plan that is shown; `undefined` if there is none. */
  private plan: InvestCostRow | undefined;
  /** The rewards of the shown plan, in the order of the list. */
  private rewards: readonly SystemInvestRow[] = [];
  /** Ids of the rewards that the player has claimed, until the server has confirmed it. */
  private readonly claims = new Set<number>();

  constructor() {
    super(UI_InvestmentView);
    this.modal = true;
    investBinder.bindAll();
    Packages.bind(UI_InvestNode.URL, InvestNode);
  }

  override InitUI(): void {
    const { m_tabList, m_list, m_buyBtn } = this.view;
    m_tabList.itemRenderer = (i, tab) => fillTab(tab, this.plans[i]);
    m_tabList.listen('clickItem', this, ({ index }) => this.showPlan(this.plans[index]));
    m_list.itemRenderer = (i, cell) => this.fillReward(cell, this.rewards[i]);
    m_buyBtn.onClick(this, this.buy);
    this.center(true);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(InvestEvent.GET_INVESTMENT_INFO, this.onInvestments);
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.draw);
    scope.on(operationEvents.PLAYER_LEVEL_UP, () => this.listPlans());
    for (const event of UPDATE_EVENTS) scope.on(event, this.listPlans);
    this.claims.clear();
    InvestService.ins().askForInvestments();
    this.plan = undefined;
    this.listPlans();
  }

  private onInvestments(): void {
    for (const id of this.claims) {
      if (!model().isGetRewardById(id)) continue;
      this.claims.delete(id);
      this.flyReward(id);
    }
    this.listPlans();
  }

  /** Shows how the first item of a reward flies to the bag. */
  private flyReward(id: number): void {
    const i = this.rewards.findIndex((row) => row.id === id);
    const cell = this.view.m_list.getItem(i);
    flyFrom(cell?.m_items, this.rewards[i]?.reward[0]?.[0] ?? 0);
  }

  /**
   * Updates the tabs. Keeps the shown plan if it still has a tab. Otherwise shows the first plan with a red dot, or
   * simply the first one. Closes the window if there are no plans.
   */
  private listPlans(): void {
    this.plans = model().getTabs();
    const { plans } = this;
    if (model().hasPanelInfo && plans.length === 0) {
      this.hide();
      return;
    }
    const samePlan = plans.find(({ type }) => type === this.plan?.type);
    const plan = samePlan ?? plans.find((row) => model().isTabRed(row)) ?? plans[0];
    if (plan) this.showPlan(plan);
  }

  private showPlan(plan: InvestCostRow): void {
    this.plan = plan;
    const isFirstLook = model().markSeen(plan.type);
    if (isFirstLook) this.notify(operationEvents.UPDATE_ACTIVITY_ICON);
    this.view.m_tabList.numItems = this.plans.length;
    this.view.m_tabList.selectedIndex = this.plans.indexOf(plan);
    this.draw();
  }

  private draw(): void {
    const { view, plan } = this;
    if (!plan) return;
    const rankOf = (row: SystemInvestRow) => STATE_ORDER.indexOf(model().getState(row));
    this.rewards = [...model().getDataByType(plan.type)].sort((a, b) => rankOf(a) - rankOf(b));
    view.m_list.numItems = this.rewards.length;
    view.m_nameTxt.text = plan.name;
    const isBought = model().getIsBuy(plan.type);
    view.m_c2.selectedIndex = isBought ? 0 : 1;
    view.m_totalTxt.text = progressTextOf(plan.type, model().loginDay);
    view.m_cost.text = `${plan.cost}`;
    view.m_cost.color = RoleModel.ins().info.ingot >= plan.cost ? ColorConst.GREEN : ColorConst.RED;
    if (isBought) this.scope.stopCountdown(this.showSaleTime);
    else this.scope.countdown(model().saleEnd(plan), this.showSaleTime, () => this.listPlans());
  }

  private readonly showSaleTime = (secondsLeft: number): void => {
    this.view.m_time.text = `投资剩余时间：${daysAndClockText(secondsLeft)}`;
  };

  private fillReward(cell: InvestNode, row: SystemInvestRow): void {
    cell.setData(row, goalTextOf(row.type, row.level), {
      claim: () => this.claim(row),
      explain: () => this.explain(),
      buy: () => this.buy(),
    });
  }

  private claim({ id }: SystemInvestRow): void {
    if (!hasRoomFor([id])) {
      notices.tip(Lang.get('invest_7'));
      return;
    }
    this.claims.add(id);
    InvestService.ins().claim(id);
  }

  /**
   * The player has clicked a reward whose goal he hasn't reached. Asks whether he wants to open the window in which
   * he can work on it.
   */
  private explain(): void {
    const { plan } = this;
    if (!plan) return;
    // The player can't do anything for more login days but wait, so no window is offered.
    if (plan.type === LOGIN_DAYS) notices.tip(Lang.get('invest_6'));
    else notices.confirm(Lang.get('invest_5'), this, () => model().openWin(plan));
  }

  private buy(): void {
    const { plan } = this;
    if (!plan || !canPay([[ItemConst.YUAN_BAO, plan.cost]])) return;
    notices.confirm(model().getQuestion(plan), this, () => InvestService.ins().invest(plan.type));
  }
}

function fillTab(tab: UI_InvestTabBtn, plan: InvestCostRow): void {
  const isBought = model().getIsBuy(plan.type);
  tab.title = plan.name;
  tab.m_isBuy.text = isBought ? '已投资' : '未投资';
  tab.m_isBuy.color = isBought ? ColorConst.GREEN : ColorConst.UI_GRAY;
  tab.m_redTip.visible = model().isTabRed(plan);
}
