import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { Popup } from '../../../core/windows/Popup';
import { UI_YaBiaoRewardView, YaBiaoBinder } from '../../../gen/YaBiao';
import type { Cost } from '../../../model/item/cost';
import { EscortResult } from '../../../model/map/EscortModel';
import { askToPay, paymentQuestion } from '../../../ui/costs';
import { EscortService } from './EscortService';
import { showCartRewards } from './showCartRewards';

/** The pages for a cart that has arrived, and for one that was lost. */
const Page = { arrived: 0, lost: 1 } as const;

/** The window in which the player claims the reward for a cart. He can pay ingots for an additional reward. */
export class YaBiaoRewardView extends Popup<UI_YaBiaoRewardView, { cart: number; result: EscortResult }> {
  constructor() {
    super(UI_YaBiaoRewardView);
    YaBiaoBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_getBtn.onClick(this, () => this.claim({ withExtra: false }));
    this.view.m_extraGetBtn.onClick(this, this.buyExtra);
  }

  protected override fill(): void {
    const { view, row } = this;
    const hasArrived = this.data.result === EscortResult.Arrived;
    const rewards = hasArrived ? row?.win : row?.fail;
    const extra = hasArrived ? row?.winadditional : row?.failadditional;
    view.m_c1.selectedIndex = hasArrived ? Page.arrived : Page.lost;
    view.m_frame.title = hasArrived ? '镖车送达' : '镖车未送达';
    showCartRewards(view.m_rewardList1, rewards ?? []);
    showCartRewards(view.m_extraRewardItem, extra ? [extra] : [], { canDouble: false });
    view.m_extraGetBtn.title = ` ${row?.Yuanbao ?? ''}元宝领取`;
  }

  /** The table row of the cart. */
  private get row() {
    return ConfigData.ins().Escort[this.data.cart];
  }

  private buyExtra(): void {
    const { row } = this;
    if (!row) return;
    const price: Cost = [ItemConst.YUAN_BAO, row.Yuanbao];
    const question = paymentQuestion(price, '领取额外奖励');
    askToPay(this, price, question, () => this.claim({ withExtra: true }));
  }

  private claim({ withExtra }: { withExtra: boolean }): void {
    // A cart that the table doesn't contain has no additional reward.
    if (this.row || !withExtra) EscortService.ins().claim(withExtra);
    this.hide();
  }
}
