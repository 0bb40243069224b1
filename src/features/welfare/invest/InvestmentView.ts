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
import { type ItemClick, Packages } from '../../../toolkit';
import { canPay } from '../../../ui/costs';
import { flyFrom, hasRoomFor } from '../../../ui/rewards';
import { type InvestCostRow, InvestModel, RowState, type SystemInvestRow } from './InvestModel';
import { InvestNode } from './InvestNode';
import { InvestService } from './InvestService';
import { LOGIN_DAYS, measureText, stepText } from './measures';

const ORDER: readonly number[] = [
  ...[RowState.due, RowState.wouldBeDue, RowState.bought, RowState.closed, RowState.claimed],
];
const model = () => InvestModel.ins();
const say = (key: string) => Lang.get(key);

/** Plans that are bought once and pay as the player gets ahead. */
export class InvestmentView extends BaseView<UI_InvestmentView> {
  private tabs: readonly InvestCostRow[] = [];
  private rows: readonly SystemInvestRow[] = [];
  private chosen: InvestCostRow | undefined;
  /** Rewards that were asked for: they fly once they are given. */
  private readonly asked = new Set<number>();

  constructor() {
    super(UI_InvestmentView);
    this.modal = true;
    investBinder.bindAll();
    Packages.bind(UI_InvestNode.URL, InvestNode);
  }

  override InitUI(): void {
    const { m_tabList, m_list, m_buyBtn } = this.view;
    m_tabList.itemRenderer = (i, node) => this.showTab(node as UI_InvestTabBtn, this.tabs[i]);
    m_tabList.listen<ItemClick>('clickItem', this, ({ index }) => this.turn(this.tabs[index]));
    m_list.itemRenderer = (i, cell) => this.showRow(cell as InvestNode, this.rows[i]);
    m_buyBtn.onClick(this, this.buy);
    this.center(true);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(InvestEvent.GET_INVESTMENT_INFO, this.onNews);
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.draw);
    scope.on(operationEvents.PLAYER_LEVEL_UP, () => this.listPlans());
    for (const event of [
      // Whatever the plans measure, and the days of their sale.
      ...[ForgeEvent.UPDATE_FORGE_DATA, StuntEvent.STUNT_MANA_UPDATE, ActivityEvent.GET_SEVEN_DAY_AWARD],
      ...[GameEvent.PLAYER_TURN_LEVEL_UP, GameEvent.THE_DAY_UPDATE],
    ])
      scope.on(event, this.listPlans);
    this.asked.clear();
    InvestService.ins().askForInvestments();
    this.chosen = undefined;
    this.listPlans();
  }

  private onNews(): void {
    for (const id of this.asked) {
      if (!model().isGetRewardById(id)) continue;
      this.asked.delete(id);
      const place = this.rows.findIndex((row) => row.id === id);
      const cell = this.view.m_list.getItem(place) as InvestNode | null;
      flyFrom(cell?.m_items, this.rows[place]?.reward[0]?.[0] ?? 0);
    }
    this.listPlans();
  }

  /** Lists the plans that are left; the chosen one stays while it is among them. */
  private listPlans(): void {
    this.tabs = model().getTabs();
    if (model().hasPanelInfo && this.tabs.length === 0) {
      this.hide();
      return;
    }
    const first = this.tabs.find((row) => model().isTabRed(row)) ?? this.tabs[0];
    const next = this.tabs.find(({ type }) => type === this.chosen?.type) ?? first;
    if (next) this.turn(next);
  }

  private turn(row: InvestCostRow): void {
    this.chosen = row;
    if (model().see(row.type)) this.notify(operationEvents.UPDATE_ACTIVITY_ICON);
    this.view.m_tabList.numItems = this.tabs.length;
    this.view.m_tabList.selectedIndex = this.tabs.indexOf(row);
    this.draw();
  }

  private draw(): void {
    const { view, chosen: row } = this;
    if (!row) return;
    const placeOf = (one: SystemInvestRow) => ORDER.indexOf(model().getState(one));
    this.rows = [...model().getDataByType(row.type)].sort((one, other) => placeOf(one) - placeOf(other));
    view.m_list.numItems = this.rows.length;
    view.m_nameTxt.text = row.name;
    const isBought = model().getIsBuy(row.type);
    view.m_c2.selectedIndex = isBought ? 0 : 1;
    view.m_totalTxt.text = measureText(row.type, model().loginDay);
    view.m_cost.text = `${row.cost}`;
    view.m_cost.color = RoleModel.ins().info.ingot >= row.cost ? ColorConst.GREEN : ColorConst.RED;
    if (isBought) this.scope.stopCountdown(this.showTime);
    else this.scope.countdown(model().saleEnd(row), this.showTime, () => this.listPlans());
  }

  private readonly showTime = (left: number): void => {
    this.view.m_time.text = `投资剩余时间：${daysAndClockText(left)}`;
  };

  private showTab(tab: UI_InvestTabBtn, row: InvestCostRow): void {
    tab.title = row.name;
    const isBought = model().getIsBuy(row.type);
    tab.m_isBuy.text = isBought ? '已投资' : '未投资';
    tab.m_isBuy.color = isBought ? ColorConst.GREEN : ColorConst.UI_GRAY;
    tab.m_redTip.visible = model().isTabRed(row);
  }

  private showRow(cell: InvestNode, row: SystemInvestRow): void {
    cell.setData(row, stepText(row.type, row.level), {
      claim: () => this.claim(row),
      explain: () => this.explain(),
      buy: () => this.buy(),
    });
  }

  private claim({ id }: SystemInvestRow): void {
    if (!hasRoomFor([id])) {
      notices.tip(say('invest_7'));
      return;
    }
    this.asked.add(id);
    InvestService.ins().claim(id);
  }

  /** Days come by themselves; with anything else the player can get ahead. */
  private explain(): void {
    const { chosen: row } = this;
    if (!row) return;
    if (row.type === LOGIN_DAYS) notices.tip(say('invest_6'));
    else notices.confirm(say('invest_5'), this, () => model().openWin(row));
  }

  private buy(): void {
    const { chosen: row } = this;
    if (!row) return;
    if (canPay([[ItemConst.YUAN_BAO, row.cost]]))
      notices.confirm(model().getQuestion(row), this, () => InvestService.ins().invest(row.type));
  }
}
