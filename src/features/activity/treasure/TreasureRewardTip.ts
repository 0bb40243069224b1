/*
 * Fills up to eight reward slots and a progress bar from the table `TreasureDaily` and the
 * player's state in `TreasureModel`. A click sends a claim through `TreasureService` and changes
 * nothing on screen by itself. The event `UPDATA_TREASURE`, raised when the server's new state
 * arrives, runs `fill` again.
 */
import { ConfigData } from '../../../core/ConfigData';
import { Popup } from '../../../core/windows/Popup';
import { type UI_TreasureRewardItem, UI_TreasureRewardTip } from '../../../gen/Treasure';
import { itemOf } from '../../../model/item/SItem';
import type { DailyTreasure } from './records';
import { TreasureEvent } from './TreasureEvent';
import { TreasureModel } from './TreasureModel';
import { TreasureService } from './TreasureService';

/** How the slot of a reward looks: the pages of its controller `m_c1`. */
const Page = { locked: 0, claimed: 1, claimable: 2 } as const;

/** The pop-up with the rewards for players who draw often enough today. */
export class TreasureRewardTip extends Popup<UI_TreasureRewardTip> {
  constructor() {
    super(UI_TreasureRewardTip);
  }

  override onShown(): void {
    this.scope.on(TreasureEvent.UPDATA_TREASURE, this.fill);
  }

  private get slots() {
    const { m_item1, m_item2, m_item3, m_item4, m_item5, m_item6, m_item7, m_item8 } = this.view;
    return [m_item1, m_item2, m_item3, m_item4, m_item5, m_item6, m_item7, m_item8];
  }

  protected override fill(): void {
    const { view, slots } = this;
    const model = TreasureModel.ins();
    for (const reward of Object.values(ConfigData.ins().TreasureDaily)) {
      // Reward ids count from 1, so id 3 goes into `m_item3`. A reward with an id above 8 finds no
      // slot and is skipped.
      const slot = slots[reward.id - 1];
      if (slot) this.fillSlot(slot, reward);
    }
    const maxDraws = model.getMaxCount();
    // 60 draws of 50 would give 1.2, so the bar is capped at 1. A maximum of 0 gives an empty bar
    // instead of a division by zero.
    view.m_mask.fillAmount = maxDraws > 0 ? Math.min(model.dailyCount / maxDraws, 1) : 0;
    view.m_conTxt.text = `${model.dailyCount}/${maxDraws}`;
    view.m_max.text = `${maxDraws}`;
  }

  private fillSlot(slot: UI_TreasureRewardItem, reward: DailyTreasure): void {
    const cell = slot.m_item;
    const [item, count] = reward.reward[0];
    slot.m_c1.selectedIndex = pageOf(reward);
    slot.m_count.text = `${reward.drawTime}`;
    // A click claims the reward, or shows the tip of the item if the reward can't be claimed.
    cell.isShowClickTips = !TreasureModel.ins().isClaimable(reward);
    cell.setData(itemOf(item, count));
    slot.setClick(this, () => this.claim(reward));
  }

  private claim(reward: DailyTreasure): void {
    // Checked again at the click, so a locked or already claimed reward sends no request.
    if (TreasureModel.ins().isClaimable(reward)) TreasureService.ins().claimDayReward(reward.id);
  }
}

/**
 * Claimable comes first; among the rest, the ids in `rewards` separate claimed from locked.
 */
function pageOf(reward: DailyTreasure): number {
  const model = TreasureModel.ins();
  if (model.isClaimable(reward)) return Page.claimable;
  return model.rewards.includes(reward.id) ? Page.claimed : Page.locked;
}
