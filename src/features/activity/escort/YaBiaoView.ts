import { Direction } from '../../../core/kinds';
import { notices } from '../../../core/notices';
import { BaseView } from '../../../core/windows/BaseView';
import { UI_YaBiao, YaBiaoBinder } from '../../../gen/YaBiao';
import { firstMissing } from '../../../model/item/cost';
import { itemOf } from '../../../model/item/SItem';
import { BiaoCheEvents, EscortModel, type EscortRow } from '../../../model/map/EscortModel';
import { showNeed } from '../../../ui/costs';
import { bossLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { helpOnClick } from '../../../ui/helpOnClick';
import { TipManager } from '../../../ui/tips/TipManager';
import { EscortService } from './EscortService';
import { showCartRewards } from './showCartRewards';

/** The pictures of the three carts. */
const PICTURES = [5460, 5461, 5463];
const SCALE = 0.7;
/** Colours of a price that the player can pay, and of one that he can't. */
const COST_COLORS = ['#00FF00', '#FF0000'] as const;

/** The window in which the player chooses a cart and hires it. */
export class YaBiaoView extends BaseView<UI_YaBiao> {
  /** Whether the player has chosen a cart himself since the window opened. Until then, the best one is selected. */
  private hasChosen = false;
  private readonly model = EscortModel.ins();

  constructor() {
    super(UI_YaBiao);
    YaBiaoBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    const { view } = this;
    helpOnClick(view.m_btnTips);
    view.m_gobtn.onClick(this, this.hire);
    for (const [i, { touch }] of this.parts.entries()) touch.onClick(this, () => this.selectByClick(i));
  }

  override onShown(): void {
    this.hasChosen = false;
    this.scope.on(BiaoCheEvents.UPDATE_YABIAO_INFO, this.fill);
    EscortService.ins().askForCart();
    for (const [i, { model }] of this.parts.entries()) {
      const look = { ...bossLook({ mod: PICTURES[i] }), facing: Direction.rightBottom };
      UiFigure.at(model).show(look, { scaleX: SCALE });
    }
    this.fill();
  }

  /** The parts of the layout for each of the three carts. */
  private get parts() {
    const { m_touch1, m_touch2, m_touch3, m_model1, m_model2, m_model3 } = this.view;
    const { m_costItem1, m_costItem2, m_costItem3, m_costLb1, m_costLb2, m_costLb3 } = this.view;
    return [
      { touch: m_touch1, model: m_model1, item: m_costItem1, label: m_costLb1 },
      { touch: m_touch2, model: m_model2, item: m_costItem2, label: m_costLb2 },
      { touch: m_touch3, model: m_model3, item: m_costItem3, label: m_costLb3 },
    ];
  }

  private get selectedCart(): EscortRow | undefined {
    return this.model.carts[this.view.m_c1.selectedIndex];
  }

  private fill(): void {
    const { model, view } = this;
    view.m_timesLb.text = `${model.getLeftYaBiaoTimes()}/${model.maxYabiaoTimes}`;
    view.m_jbNum.text = `${model.getLeftRobTimes()}/${model.maxRobTimes}`;
    this.showCosts();
    // The carts are sorted by price, and the most expensive one brings the most.
    const bestAffordable = model.carts.findLastIndex(({ cost }) => firstMissing([cost]) === undefined);
    this.select(this.hasChosen ? view.m_c1.selectedIndex : Math.max(bestAffordable, 0));
  }

  private showCosts(): void {
    for (const [i, { touch, item, label }] of this.parts.entries()) {
      const cart = this.model.carts[i];
      if (!cart) continue;
      const { cost } = cart;
      touch.title = cart.name;
      item.setData(itemOf(...cost));
      showNeed(label, cost, { colors: COST_COLORS });
    }
  }

  private selectByClick(index: number): void {
    this.hasChosen = true;
    this.select(index);
  }

  private select(index: number): void {
    this.view.m_c1.selectedIndex = index;
    showCartRewards(this.view.m_rewardList, this.selectedCart?.win ?? []);
  }

  /** Hires the selected cart, or tells the player why he can't have it. */
  private hire(): void {
    const { selectedCart: cart, model } = this;
    if (!cart) return;
    if (!model.isYaBiaoOpenTime()) notices.tip('运镖活动时间未到');
    else if (model.isYaBiaoing()) notices.tip('当前正在运镖');
    else if (model.getLeftYaBiaoTimes() <= 0) notices.tip('运镖次数不足');
    else if (firstMissing([cart.cost]) !== undefined) {
      notices.tip('材料不足');
      TipManager.ins().showObtainAlert(cart.cost[0]);
    } else {
      EscortService.ins().hire(cart.id);
      this.hide();
    }
  }
}
