/*
 * Shows the result of a draw and lets the player repeat it. The rewards come as `data` at the
 * opening, or by event while the window is up, and their number decides which kind of draw the
 * button repeats. If a repetition needs bought items, item and shop events give the waiting draw
 * another try, and hiding the window cancels it.
 */
import { type DrawReward, HeroDrawEvent } from '../../../core/events/HeroDrawEvent';
import { ShopEvent } from '../../../core/events/ShopEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { HeroDrawBinder, UI_HeroCard } from '../../../gen/HeroDraw';
import { ItemEvent } from '../../../model/item/events';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { DrawnList } from './DrawnList';
import { DrawService } from './DrawService';
import { DrawKind, HeroDrawModel } from './HeroDrawModel';
import { showDrawCost } from './showDrawCost';

/** Lists the items that a draw has brought, and offers to draw again. */
export class HeroDrawRewardWin extends BaseView<UI_HeroCard> {
  private list!: DrawnList;
  /** The kind of the last draw. The button repeats it. */
  private kind: DrawKind = DrawKind.single;

  constructor() {
    super(UI_HeroCard);
    this.modal = true;
    HeroDrawBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.list = new DrawnList(view.m_rewardList, (id) =>
      ViewOpenManager.ins().openWindow(GConst.WINDOW_HUANGSHENG_DETAIL_TIPS, id),
    );
    view.m_confirmBtn.onClick(this, this.hide);
    view.m_drawBtn.onClick(this, this.drawAgain);
  }

  override onShown(): void {
    this.fillStage();
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.showCost);
    this.scope.on(ItemEvent.GET_ITEM_CHANGE, this.onItemChange);
    this.scope.on(ShopEvent.SHOP_DATA_UPDATE, this.drawWaiting);
    this.scope.on(HeroDrawEvent.UPDATE_DRAW_REWARD_SHOW, this.showRewards);
    this.showRewards((this.data as readonly DrawReward[] | null) ?? []);
  }

  override onResize(): void {
    this.fillStage();
  }

  override onHide(): void {
    this.list.show([]);
    // Items that arrive after the closing must not start a draw any more. Only the waiting draw is
    // dropped: the model still remembers the item on its way, so another purchase stays blocked.
    HeroDrawModel.ins().useCurrencyBuyDraw = DrawKind.none;
  }

  private showRewards(rewards: readonly DrawReward[]): void {
    // The kind is read from the length: one reward gives `single` and page 0, five give `multi`
    // and page 1. An empty list counts as a single draw.
    this.kind = rewards.length > 1 ? DrawKind.multi : DrawKind.single;
    this.view.m_c1.selectedIndex = this.kind - 1;
    this.showCost();
    this.list.show(rewards);
  }

  private showCost(): void {
    showDrawCost(this.kind, this.view.m_item, this.view.m_cost);
  }

  private onItemChange(): void {
    this.showCost();
    this.drawWaiting();
  }

  private drawWaiting(): void {
    DrawService.ins().drawWaiting();
  }

  private drawAgain(): void {
    if (DrawService.ins().draw(this.kind)) this.hide();
  }
}
