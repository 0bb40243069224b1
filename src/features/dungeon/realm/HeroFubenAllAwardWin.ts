/*
 * Fills a list with one cell per entry of the model's stage rewards and sends a claim when a
 * cell's button is clicked. Showing the window copies the model's list into a field and sets the
 * cell count; the renderer then reads that field by index. UPDATE_FACE_INFO repeats this while the
 * window is shown.
 */
import { HeroCopyEvent } from '../../../core/events/HeroCopyEvent';
import { BaseView } from '../../../core/windows/BaseView';
import { HeroFubenBinder, type UI_Reward, UI_RewardView } from '../../../gen/HeroFuben';
import type { Reward } from '../../../model/item/SItem';
import type { List } from '../../../toolkit';
import { flyFrom, requireRoomFor, showRewards } from '../../../ui/rewards';
import { HeroCopyService } from './HeroCopyService';
import { type HeroLayerVo, MiJingTowerModel } from './MiJingTowerModel';

/** Lists the floors of the secret realm with an additional reward. The player can claim the rewards here. */
export class HeroFubenAllAwardWin extends BaseView<UI_RewardView> {
  private stages: readonly HeroLayerVo[] = [];

  constructor() {
    super(UI_RewardView);
    HeroFubenBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    this.view.m_rewardList.itemRenderer = (i, cell) => this.showStage(this.stages[i], cell);
  }

  override onShown(): void {
    this.scope.on(HeroCopyEvent.UPDATE_FACE_INFO, this.fill);
    this.fill();
  }

  private fill(): void {
    // The renderer indexes this field, so it must be replaced before the count is set; otherwise a
    // longer new list would be read past the end of the old one.
    this.stages = MiJingTowerModel.ins().getAllStageReaward();
    this.view.m_rewardList.numItems = this.stages.length;
  }

  private showStage(
    { layers, name, isStageReward: rewards, hasStageReward }: HeroLayerVo,
    cell: UI_Reward,
  ): void {
    cell.m_limit.text = `通关${name}的奖励`;
    cell.m_c1.selectedIndex = hasStageReward;
    showRewards(cell.m_rewardList, rewards);
    // The handler keeps the floor and rewards from this rendering, so a click claims what the cell
    // shows.
    cell.m_getGift.setClick(this, () => this.claim(layers, rewards, cell.m_rewardList));
  }

  /** Claims the reward of a floor. Its last item flies into the bag. */
  private claim(floor: number, rewards: readonly Reward[], list: List): void {
    if (!requireRoomFor(rewards) || !HeroCopyService.ins().receiveAward(floor)) return;
    // With three rewards, this takes cell 2 and the id of the third reward; an empty list gives id
    // 0.
    flyFrom(list.getItem(rewards.length - 1), rewards.at(-1)?.[0] ?? 0);
  }
}
