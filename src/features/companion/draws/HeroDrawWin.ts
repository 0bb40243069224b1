/*
 * Offers the single and the multiple draw, with their costs and a countdown to the next free one.
 * While it is shown, the window is the `light` of `DrawService`: `reveal` plays an effect with the
 * buttons disabled and then calls back. Item and shop events give a draw that waits for bought
 * items another try. Hiding the window cancels such a draw, but it ends a running reveal at once,
 * callback included.
 */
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
/** Ids of the light effects: `idle` repeats until the player draws, `reveal` plays before a result is shown. */
const Effect = { idle: 51, reveal: 52 } as const;
/** The tab of the shop window with the companions' shop. */
const COMPANION_SHOP = 3;

/** The window in which players draw companions, one or several at a time. */
export class HeroDrawWin extends BaseView<UI_HeroDrawView> implements DrawLight {
  /**
   * True from `reveal` until `endReveal`. The end of the effect and `onHide` both test it, so that
   * only the first of them calls `onRevealed`.
   */
  isRevealing = false;
  private idleLight!: UiEffect;
  private revealLight!: UiEffect;
  private onRevealed: () => void = () => {};

  constructor() {
    super(UI_HeroDrawView);
    this.addSource(new PackageSource('Hero'));
    this.modal = true;
    HeroDrawBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.idleLight = new UiEffect(view.m_model1);
    this.revealLight = new UiEffect(view.m_model2);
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
    scope.on(HeroDrawEvent.UPDATE_DRAW_TOTAL_INFO, this.showFreeDraw);
    DrawService.ins().light = this;
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.showCosts);
    scope.on(ItemEvent.GET_ITEM_CHANGE, this.onItemChange);
    // The shop's answer can come before the bought items. The draw then keeps waiting, and the
    // item event tries again.
    scope.on(ShopEvent.SHOP_DATA_UPDATE, this.drawWaiting);
    this.enableButtons(true);
    this.idleLight.loop(Effect.idle);
    this.showFreeDraw();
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
    this.idleLight.clear();
    this.revealLight.clear();
    DrawService.ins().light = null;
    // The caller of `reveal` still waits for its callback. This step comes last, so the callback
    // finds the effects cleared and `light` already null.
    if (this.isRevealing) this.endReveal();
  }

  private draw(kind: DrawKind): void {
    if (!DrawService.ins().draw(kind)) return;
    // The guide asks for a single draw: the window closes after it.
    if (kind === DrawKind.single && TaskGuideManager.ins().getGuideByWinId(ID)) this.hide();
  }

  private enableButtons(isEnabled: boolean): void {
    this.view.m_drawBtn1.enabled = isEnabled;
    this.view.m_drawBtn2.enabled = isEnabled;
  }

  /** Plays the light effect before the result of a draw, then calls `onEnd`. Meanwhile the player can't draw again. */
  reveal(onEnd: () => void): void {
    this.isRevealing = true;
    this.onRevealed = onEnd;
    this.enableButtons(false);
    this.idleLight.clear();
    this.revealLight.play(Effect.reveal, {}, () => {
      if (this.isRevealing) this.endReveal();
      // The window may be hidden by now, by the player or by the callback. An idle loop started
      // then would play in a closed window, after `onHide` has cleared it.
      if (this.isShowing) this.idleLight.loop(Effect.idle);
    });
  }

  private endReveal(): void {
    // The flag falls before the callback runs: if the callback hides the window, `onHide` must not
    // end the same reveal again.
    this.isRevealing = false;
    this.enableButtons(true);
    this.onRevealed();
  }

  /** Counts down to the next free draw. */
  private showFreeDraw(): void {
    const model = HeroDrawModel.ins();
    // Below reincarnation level 1 there is no countdown, as no free draw will come. At level 1,
    // with `callFreeTime` 2000 and a server time of 1000, the label counts down 1000 seconds; a
    // call at 2000 or later hides it.
    const isCounting = model.isOpenFreeDraw() && !model.isFree(DrawKind.single);
    this.view.m_time.visible = isCounting;
    if (isCounting) this.scope.countdown(model.callFreeTime, this.showTime, this.askForFreeDraws);
    else this.scope.stopCountdown(this.showTime);
    this.showCosts();
  }

  private showTime(left: number): void {
    if (left > 0) this.view.m_time.text = Lang.get('draw_free_tips', clockText(left));
  }

  private askForFreeDraws(): void {
    DrawService.ins().askForFreeDraws();
  }

  private onItemChange([{ configId }]: readonly [{ configId: number }, boolean]): void {
    const model = HeroDrawModel.ins();
    // `costOf` returns the item's id first and the number second. Items that pay for no draw are
    // passed over, so they cause neither a redraw nor a try of the waiting draw.
    const isDrawItem = [DrawKind.single, DrawKind.multi].some((kind) => model.costOf(kind)[0] === configId);
    if (!isDrawItem) return;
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
