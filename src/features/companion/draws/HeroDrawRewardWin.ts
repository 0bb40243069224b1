import { ColorConst } from '../../../core/ColorConst';
import { type DrawReward, HeroDrawEvent } from '../../../core/events/HeroDrawEvent';
import { ShopEvent } from '../../../core/events/ShopEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { HeroDrawBinder, UI_HeroCard } from '../../../gen/HeroDraw';
import { isEnough } from '../../../model/item/cost';
import { ItemEvent } from '../../../model/item/events';
import { itemOf } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { showNeed } from '../../../ui/costs';
import { DrawnList } from './DrawnList';
import { DrawService } from './DrawService';
import { DrawKind, HeroDrawModel } from './HeroDrawModel';

const COLORS = [ColorConst.GREEN, ColorConst.RED] as const;

/** Lists what a draw has brought, and offers the same again. */
export class HeroDrawRewardWin extends BaseView<UI_HeroCard> {
  private list!: DrawnList;
  private kind: DrawKind = DrawKind.single;

  constructor() {
    super(UI_HeroCard);
    this.modal = true;
    HeroDrawBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.list = new DrawnList(view.m_rewardList, (id) =>
      ViewOpenManager.ins.openWindow(GConst.WINDOW_HUANGSHENG_DETAIL_TIPS, id),
    );
    view.m_confirmBtn.onClick(this, this.hide);
    view.m_drawBtn.onClick(this, this.drawAgain);
  }

  override onShown(): void {
    this.fillStage();
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.showCost);
    this.scope.on(ItemEvent.GET_ITEM_CHANGE, () => {
      this.showCost();
      this.drawWaiting();
    });
    this.scope.on(ShopEvent.SHOP_DATA_UPDATE, this.drawWaiting);
    this.scope.on(HeroDrawEvent.UPDATE_DRAW_REWARD_SHOW, this.present);
    this.present((this.data as readonly DrawReward[] | null) ?? []);
  }

  override onResize(): void {
    this.fillStage();
  }

  override onHide(): void {
    this.list.show([]);
    HeroDrawModel.ins.useCurrencyBuyDraw = DrawKind.none;
  }

  private present(rewards: readonly DrawReward[]): void {
    this.kind = rewards.length > 1 ? DrawKind.multi : DrawKind.single;
    this.view.m_c1.selectedIndex = this.kind - 1;
    this.showCost();
    this.list.show(rewards);
  }

  private showCost(): void {
    const cost = HeroDrawModel.ins.costOf(this.kind);
    (this.view.m_item as ItemGrid).setData(itemOf(cost[0]), 0, -1);
    showNeed(this.view.m_cost, cost, { colors: COLORS });
  }

  private drawAgain(): void {
    const { ins: model } = HeroDrawModel;
    if (!isEnough(model.costOf(this.kind))) {
      model.showBuyItemConfirm(this.kind);
      return;
    }
    DrawService.ins().reqCMD2651(this.kind);
    this.hide();
  }

  private drawWaiting(): void {
    const kind = HeroDrawModel.ins.takeWaiting();
    if (kind !== DrawKind.none) DrawService.ins().reqCMD2651(kind);
  }
}
