import { ConfigData } from '../../../core/ConfigData';
import { notices } from '../../../core/notices';
import { Popup } from '../../../core/windows/Popup';
import { UI_RewardTaskView } from '../../../gen/Main';
import { BagModel } from '../../../model/item/BagModel';
import { itemOf } from '../../../model/item/SItem';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { TaskService } from '../TaskService';

/** Row of `CommonParams` with the reward. */
const REWARD_ROW = 128;
/** Pixels from one item to the next. */
const CELL_WIDTH = 85;

/** A pop-up with a reward. The player only has to click a button to get it. */
export class RewardTaskAlert extends Popup<UI_RewardTaskView> {
  /** The items of the reward. After each item id follows the number of items. */
  private items: readonly number[] = [];

  constructor() {
    super(UI_RewardTaskView);
  }

  override InitUI(): void {
    const { m_rewardList1, m_getBtn } = this.view;
    m_rewardList1.renderOwner = this;
    m_rewardList1.itemRenderer = this.showItem;
    m_getBtn.onClick(this, this.take);
    this.upData();
  }

  upData(): void {
    if (!this.view) return;
    const row = ConfigData.ins().CommonParams[REWARD_ROW];
    this.items = row?.Params ?? [];
    this.view.m_desc.text = `${row?.Params2?.[0] ?? ''}`;
    this.view.m_rewardList1.numItems = Math.floor(this.items.length / 2);
  }

  override onHide(): void {
    this.view.m_rewardList1.numItems = 0;
  }

  private showItem(index: number, cell: ItemGrid): void {
    cell.setData(itemOf(this.items[index * 2], this.items[index * 2 + 1]), 0, BagModel.ID_PACK);
  }

  /** Accepts the reward, and shows how the items fly into the bag. */
  private take(): void {
    if (!TaskService.ins().takeReward()) return;
    const { m_rewardList1 } = this.view;
    const { x, y } = m_rewardList1.toStage(0, 0);
    for (let i = 0; i < m_rewardList1.numItems; i++)
      notices.flyItem(this.items[i * 2], x + i * CELL_WIDTH, y);
    this.hideImmediately();
  }
}
