import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { Popup } from '../../../core/windows/Popup';
import { UI_YaBiaoRewardView, YaBiaoBinder } from '../../../gen/YaBiao';
import type { Cost } from '../../../model/item/cost';
import { EscortResult } from '../../../model/map/EscortModel';
import { askToPay, paymentQuestion } from '../../../ui/costs';
import { EscortService } from './EscortService';
import { showCartRewards } from './showCartRewards';

const [SUCCESS, FAILURE] = [0, 1];

/** Pays for a cart that has arrived or was lost; ingots add something. */
export class YaBiaoRewardView extends Popup<UI_YaBiaoRewardView, { cart: number; result: EscortResult }> {
  constructor() {
    super(UI_YaBiaoRewardView);
    YaBiaoBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_getBtn.onClick(this, () => this.claim(false));
    this.view.m_extraGetBtn.onClick(this, this.claimMore);
  }

  protected override fill(): void {
    const { view, row } = this;
    const isWon = this.data.result === EscortResult.Arrived;
    view.m_c1.selectedIndex = isWon ? SUCCESS : FAILURE;
    view.m_frame.title = isWon ? '镖车送达' : '镖车被劫';
    const extra = isWon ? row?.winadditional : row?.failadditional;
    showCartRewards(view.m_rewardList1, (isWon ? row?.win : row?.fail) ?? []);
    showCartRewards(view.m_extraRewardItem, extra ? [extra] : [], false);
    view.m_extraGetBtn.title = ` ${row?.Yuanbao ?? ''}元宝领取`;
  }

  private get row() {
    return ConfigData.ins().Escort[this.data.cart];
  }

  private claimMore(): void {
    const { row } = this;
    if (!row) return;
    const price: Cost = [ItemConst.YUAN_BAO, row.Yuanbao];
    askToPay(this, price, paymentQuestion(price, '领取额外奖励'), () => this.claim(true));
  }

  private claim(withExtra: boolean): void {
    if (this.row || !withExtra) EscortService.ins().claim(withExtra);
    this.hide();
  }
}
