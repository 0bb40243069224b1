/*
 * Shows the reward steps in a list that is filled on opening and again at each `GET_MY_MONEY`.
 * `refresh` fetches the sorted steps and sets the item count, and the renderer then hands each row
 * its step.
 */
import { ActivityEvent } from '../../../../core/events/ActivityEvent';
import { BaseView } from '../../../../core/windows/BaseView';
import { ShopBinder, UI_RechargeAddUp, UI_RechargeItem } from '../../../../gen/Shop';
import { type RechargeStep, ShopModel } from '../../../../model/trade/ShopModel';
import { Packages } from '../../../../toolkit';
import { RechargeAddUpItem } from './RechargeAddUpItem';

/** The window with the rewards for the total of the player's recharges. */
export class RechargeAddUpWin extends BaseView<UI_RechargeAddUp> {
  private steps: readonly RechargeStep[] = [];

  constructor() {
    super(UI_RechargeAddUp);
    this.modal = true;
    ShopBinder.bindAll();
    // Without this binding the rows would lack `setData`, which the renderer calls.
    Packages.bind(UI_RechargeItem.URL, RechargeAddUpItem);
  }

  override InitUI(): void {
    this.view.m_list.itemRenderer = (i, item) => {
      item.data = this.steps[i];
      item.setData();
    };
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ActivityEvent.GET_MY_MONEY, this.refresh);
    this.refresh();
  }

  private refresh(): void {
    // The steps are replaced before `numItems` is set, because the renderer reads them by index.
    this.steps = ShopModel.ins().getTotalSort();
    this.view.m_list.numItems = this.steps.length;
  }
}
