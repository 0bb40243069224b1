import { ConfigData } from '../../../core/ConfigData';
import { Popup } from '../../../core/windows/Popup';
import { UI_TreasureRewardTip } from '../../../gen/Treasure';
import { itemOf } from '../../../model/item/SItem';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { TreasureEvent } from './TreasureEvent';
import { TreasureModel } from './TreasureModel';
import { TreasureService } from './TreasureService';

const Page = { closed: 0, claimed: 1, claimable: 2 } as const;

/** What the draws of the day are rewarded with. */
export class TreasureRewardTip extends Popup<UI_TreasureRewardTip> {
  constructor() {
    super(UI_TreasureRewardTip);
  }

  override onShown(): void {
    this.scope.on(TreasureEvent.UPDATA_TREASURE, this.fill);
  }

  protected override fill(): void {
    const { view } = this;
    const model = TreasureModel.ins();
    const { m_item1, m_item2, m_item3, m_item4, m_item5, m_item6, m_item7, m_item8 } = view;
    const slots = [m_item1, m_item2, m_item3, m_item4, m_item5, m_item6, m_item7, m_item8];
    for (const row of Object.values(ConfigData.ins().TreasureDaily)) {
      const slot = slots[row.id - 1];
      if (!slot) continue;
      const isClaimable = model.isClaimable(row);
      const isClaimed = model.rewards.includes(row.id);
      slot.m_c1.selectedIndex = isClaimable ? Page.claimable : isClaimed ? Page.claimed : Page.closed;
      slot.m_count.text = `${row.drawTime}`;
      const cell = slot.m_item as ItemBigGrid;
      cell.isShowClickTips = !isClaimable;
      const [item, count] = row.reward[0];
      cell.setData(itemOf(item, count));
      slot.setClick(this, () => {
        if (model.isClaimable(row)) TreasureService.ins().claimDayReward(row.id);
      });
    }
    const most = model.getMaxCount();
    view.m_mask.fillAmount = most > 0 ? Math.min(model.dailyCount / most, 1) : 0;
    view.m_conTxt.text = `${model.dailyCount}/${most}`;
    view.m_max.text = `${most}`;
  }
}
