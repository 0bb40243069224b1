import { operationEvents } from '../../../core/events/operationEvents';
import { Scope } from '../../../core/Scope';
import { UI_FashionTitleView } from '../../../gen/Role';
import { ItemEvent } from '../../../model/item/events';
import { FashionEvent } from '../../../model/role/FashionEvent';
import { FashionModel } from '../../../model/role/FashionModel';
import type { FashionPanel } from './FashionPanel';
import { FashionService } from './FashionService';

/** The tab that is shown first: looks of the weapon. */
const WEAPON_TAB = 1;

/** The tab of the role window with the fashions. It has a tab for each of the four kinds. */
export class FashionTitleView extends UI_FashionTitleView {
  private readonly scope = new Scope(this);

  private get panel(): FashionPanel {
    return this.m_fashionview;
  }

  protected override onConstruct(): void {
    this.m_view.listen('change', this, this.showKind);
  }

  /**
   * `data` is the list with which the window was opened. It contains the number of this tab and, if wanted, the index
   * of a kind of fashions and the id of a fashion.
   */
  show(data?: unknown): void {
    const { scope } = this;
    scope.on(FashionEvent.FASHION_SEVER_INFO, this.updateList);
    scope.on(FashionEvent.UPDAT_FASHION, this.updateList);
    scope.on(operationEvents.UPDATE_MY_TITLE, this.updateList);
    scope.on(FashionEvent.FASHION_RED, this.updateRed);
    scope.on(ItemEvent.GET_ITEM_CHANGE, ([{ configId }]) => this.onBagChange(configId));
    FashionService.ins().askForFashions();
    this.updateRed();
    const [, kind = WEAPON_TAB, fashion = 0] = Array.isArray(data) ? data.map(Number) : [];
    this.m_view.setSilently(kind);
    this.showKind();
    this.panel.selectFashion(fashion);
  }

  hide(): void {
    this.panel.onHide();
    this.scope.release();
  }

  updateRed(): void {
    const { fclothred, fweaponred, titlered, longhunRed } = FashionModel.ins();
    this.m_lb0.m_isred.selectedIndex = fclothred ? 1 : 0;
    this.m_lb1.m_isred.selectedIndex = fweaponred ? 1 : 0;
    this.m_lb2.m_isred.selectedIndex = titlered ? 1 : 0;
    this.m_lb4.m_isred.selectedIndex = longhunRed ? 1 : 0;
  }

  private showKind(): void {
    this.panel.changeType(this.m_view.selectedIndex);
    this.panel.onShow();
  }

  private updateList(): void {
    this.panel.updateList();
  }

  /** Updates the list only for items that activate a fashion, because each update scrolls it to the chosen row. */
  private onBagChange(item: number): void {
    if (FashionModel.ins().isGainedBy(item)) this.updateList();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FashionTitleView.URL]: FashionTitleView;
  }
}
