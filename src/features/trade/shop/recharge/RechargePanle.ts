/*
 * Lists the ingot packs in rows and opens the window with the rewards for total recharges.
 * `onConstruct` sets the renderer once, and `refresh` then sets the number of rows, which makes
 * `showRow` fill them. This happens when the tab is shown and at each `GET_MY_MONEY`, so the cards
 * follow a purchase while the tab is open.
 */
import { bitsOf } from '../../../../core/bits';
import { ActivityEvent } from '../../../../core/events/ActivityEvent';
import { GConst } from '../../../../core/GConst';
import { Panel } from '../../../../core/windows/Panel';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { UI_RechargeView } from '../../../../gen/Shop';
import { ActivityModel } from '../../../../model/day/ActivityModel';
import { ShopModel } from '../../../../model/trade/ShopModel';
import { TimeLimitRechargeModel } from '../../../welfare/recharge/TimeLimitRechargeModel';
import type { RechargeItem } from './RechargeItem';
import { PACKS_PER_ROW, RechargeModel } from './RechargeModel';

/** Number of bits in `firstFlag`, which has one for each pack that the player has bought before. */
const FLAG_BITS = 32;

/** The tab of the shop where players buy ingots with real money. */
export class RechargePanle extends Panel(UI_RechargeView) {
  override onShown(): void {
    this.scope.on(ActivityEvent.GET_MY_MONEY, this.refresh);
    this.refresh();
  }

  protected override onConstruct(): void {
    this.m_list.itemRenderer = (row, cell) => this.showRow(row, cell);
    this.m_rewardBtn.onClick(this, () => WindowManager.ins().openWindow(GConst.RECHARGE_ADDUP_REWARD));
  }

  private showRow(row: number, item: RechargeItem): void {
    const wereCharged = bitsOf(ActivityModel.ins().firstFlag, FLAG_BITS);
    item.m_c1.selectedIndex = row === 0 ? 1 : 0;
    item.setData(RechargeModel.ins().getListArr()[row], wereCharged.slice(row * PACKS_PER_ROW));
  }

  private refresh(): void {
    this.m_offer.visible = TimeLimitRechargeModel.ins().isRunning();
    // `RechargeModel` keeps its rows, so this number doesn't change between calls. Setting it
    // again still renders the rows with the present flags.
    this.m_list.numItems = RechargeModel.ins().getListArr().length;
    // The result serves directly as the page number; 0 means that no reward can be claimed.
    this.m_rewardBtn.m_isred.selectedIndex = ShopModel.ins().getTotalRed();
  }
}

/**
 * Links the component's URL to this class for the type checker only; it has no effect at run time.
 */
declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_RechargeView.URL]: RechargePanle;
  }
}
