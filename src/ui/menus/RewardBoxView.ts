/*
 * Keeps its own copy of a reward list and draws one cell for each reward. New rewards are drawn at
 * once only while the window is showing, and hiding it empties the list.
 */
import { Popup } from '../../core/windows/Popup';
import { UI_RewardBoxView } from '../../gen/Common1';
import type { SItem } from '../../model/item/SItem';

declare module '../../core/windows/featurePopups' {
  interface FeaturePopups {
    RewardBoxView: RewardBoxView;
  }
}

/** Lists the rewards that the player has just received. */
export class RewardBoxView extends Popup<UI_RewardBoxView> {
  private rewards: readonly SItem[] = [];

  constructor() {
    super(UI_RewardBoxView);
  }

  override InitUI(): void {
    const { m_rewardList1, m_getBtn, m_frame1 } = this.view;
    m_rewardList1.itemRenderer = (i, cell) => cell.setData(this.rewards[i]);
    m_getBtn.onClick(this, this.hide);
    this.setCloseButton(m_frame1.m_closeButton);
  }

  upData(rewards: readonly SItem[]): void {
    this.rewards = [...rewards];
    if (this.view && this.isShowing) this.fill();
  }

  override onHide(): void {
    // Must come before `fill`, which takes the number of cells from this array: here it becomes 0.
    this.rewards = [];
    this.fill();
  }

  protected override fill(): void {
    this.view.m_rewardList1.numItems = this.rewards.length;
  }
}
