import { operationEvents } from '../../../core/events/operationEvents';
import { Scope } from '../../../core/Scope';
import { UI_FashionTitleView } from '../../../gen/Role';
import { BagEvent } from '../../../model/item/events';
import { FashionEvent } from '../../../model/role/FashionEvent';
import { FashionModel } from '../../../model/role/FashionModel';
import type { FashionPanel } from './FashionPanel';
import { FashionService } from './FashionService';

/** The kind that shows first. */
const WEAPONS = 1;

/** Fashions of four kinds, one of which may be worn of each. */
export class FashionTitleView extends UI_FashionTitleView {
  private readonly scope = new Scope(this);

  private get panel(): FashionPanel {
    return this.m_fashionview as FashionPanel;
  }

  protected override onConstruct(): void {
    this.m_view.listen('change', this, this.showKind);
  }

  /** The data of the window name the tab of the fashions, and may go on with a kind, counted from 0, and a fashion. */
  show(data?: unknown): void {
    const { scope } = this;
    const refresh = () => this.panel.updateList();
    scope.on(FashionEvent.FASHION_SEVER_INFO, refresh);
    scope.on(FashionEvent.UPDAT_FASHION, refresh);
    scope.on(operationEvents.UPDATE_MY_TITLE, refresh);
    scope.on(FashionEvent.FASHION_RED, this.updateRed);
    // The list would jump back to the chosen row with every potion.
    scope.on(BagEvent.BAG_DATA_UPDATE, ({ data }) => {
      if (data && FashionModel.ins().isGainedBy(data.configId)) refresh();
    });
    FashionService.ins().askForFashions();
    this.updateRed();
    const [, kind = WEAPONS, fashion = 0] = Array.isArray(data) ? data.map(Number) : [];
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
    const tabs = [this.m_lb0, this.m_lb1, this.m_lb2, this.m_lb4];
    for (const [i, isRed] of [fclothred, fweaponred, titlered, longhunRed].entries())
      tabs[i].m_isred.selectedIndex = isRed ? 1 : 0;
  }

  private showKind(): void {
    this.panel.changeType(this.m_view.selectedIndex);
    this.panel.onShow();
  }
}
