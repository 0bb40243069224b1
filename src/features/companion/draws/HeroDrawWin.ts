import { HeroDrawEvent } from '../../../core/events/HeroDrawEvent';
import { ShopEvent } from '../../../core/events/ShopEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { clockText } from '../../../core/texts/times';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { HeroDrawBinder, UI_HeroDrawView } from '../../../gen/HeroDraw';
import { ItemEvent } from '../../../model/item/events';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { type DrawLight, DrawService } from './DrawService';
import { DrawKind, HeroDrawModel } from './HeroDrawModel';
import { showDrawCost } from './showDrawCost';

const ID = GConst.WINDOW_HUANGSHENG_DRAW;
/** The light that waits, and the one in which somebody comes. */
const Effect = { waiting: 51, coming: 52 } as const;
const COMPANION_SHOP = 3;

/** Calls companions, one or many at a time. */
export class HeroDrawWin extends BaseView<UI_HeroDrawView> implements DrawLight {
  /** The light plays that comes before a result. */
  isRevealing = false;
  private idle!: UiEffect;
  private coming!: UiEffect;
  private onRevealed: () => void = () => {};

  constructor() {
    super(UI_HeroDrawView);
    this.addSource(new PackageSource('Hero'));
    this.modal = true;
    HeroDrawBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.idle = new UiEffect(view.m_model1);
    this.coming = new UiEffect(view.m_model2);
    view.m_drawBtn1.onClick(this, () => this.draw(DrawKind.single));
    view.m_drawBtn2.onClick(this, () => this.draw(DrawKind.multi));
    view.m_shopBtn.onClick(this, () =>
      ViewOpenManager.ins().openWindow(GConst.WINDOW_SHOP, [COMPANION_SHOP]),
    );
    view.m_rewardBtn.onClick(this, () =>
      ViewOpenManager.ins().openWindow(GConst.WINDOW_HUANGSHENG_DRAW_REWARD_PREVIEW),
    );
    this.center(true);
  }

  override onShown(): void {
    const { scope, view } = this;
    scope.on(HeroDrawEvent.UPDATE_DRAW_TOTAL_INFO, this.onNews);
    DrawService.ins().light = this;
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.showCosts);
    scope.on(ItemEvent.GET_ITEM_CHANGE, this.onItem);
    scope.on(ShopEvent.SHOP_DATA_UPDATE, this.drawWaiting);
    this.setBusy(false);
    this.idle.loop(Effect.waiting);
    this.onNews();
    DrawService.ins().askForFreeDraws();
    if (TaskGuideManager.ins().getGuideByWinId(ID)) TaskGuideManager.ins().showGuide(view.m_drawBtn1);
  }

  override onHide(): void {
    HeroDrawModel.ins().useCurrencyBuyDraw = DrawKind.none;
    const guide = TaskGuideManager.ins();
    if (guide.getGuideByWinId(ID)) {
      guide.stopGuide(this.view.m_drawBtn1);
      guide.clearCurrData();
    }
    this.idle.clear();
    this.coming.clear();
    DrawService.ins().light = null;
    if (this.isRevealing) this.endReveal();
  }

  private draw(kind: DrawKind): void {
    if (!DrawService.ins().draw(kind)) return;
    if (kind === DrawKind.single && TaskGuideManager.ins().getGuideByWinId(ID)) this.hide();
  }

  /** What a draw brings is shown before the next. */
  private setBusy(isBusy: boolean): void {
    for (const button of [this.view.m_drawBtn1, this.view.m_drawBtn2]) button.enabled = !isBusy;
  }

  // What was drawn

  reveal(onEnd: () => void): void {
    this.isRevealing = true;
    this.onRevealed = onEnd;
    this.setBusy(true);
    this.idle.clear();
    this.coming.play(Effect.coming, {}, () => {
      if (this.isRevealing) this.endReveal();
      if (this.isShowing) this.idle.loop(Effect.waiting);
    });
  }

  private endReveal(): void {
    this.isRevealing = false;
    this.setBusy(false);
    this.onRevealed();
  }

  // What it costs

  private onNews(): void {
    const model = HeroDrawModel.ins();
    const isCounting = model.isOpenFreeDraw() && !model.isFree(DrawKind.single);
    this.view.m_time.visible = isCounting;
    if (isCounting)
      this.scope.countdown(model.callFreeTime, this.showTime, () => DrawService.ins().askForFreeDraws());
    else this.scope.stopCountdown(this.showTime);
    this.showCosts();
  }

  private readonly showTime = (left: number): void => {
    if (left > 0) this.view.m_time.text = Lang.get('draw_free_tips', clockText(left));
  };

  private onItem([{ configId }]: readonly [{ configId: number }, boolean]): void {
    const model = HeroDrawModel.ins();
    if (![DrawKind.single, DrawKind.multi].some((kind) => model.costOf(kind)[0] === configId)) return;
    this.showCosts();
    this.drawWaiting();
  }

  private showCosts(): void {
    const { view } = this;
    showDrawCost(DrawKind.single, view.m_item1, view.m_cost1);
    showDrawCost(DrawKind.multi, view.m_item2, view.m_cost2);
  }

  private drawWaiting(): void {
    DrawService.ins().drawWaiting();
  }
}
