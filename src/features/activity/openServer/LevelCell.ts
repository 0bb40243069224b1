import { ColorConst } from '../../../core/ColorConst';
import { UI_LevelCell } from '../../../gen/ServerStart';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { showRewards } from '../../../ui/rewards';
import { type LevelRankRow, SRewardState } from './LevelRaces';
import { OpenServerService } from './OpenServerService';
import { ServerStartActModel } from './ServerStartActModel';

/** Id of the effect on a reward that can be claimed. */
const CLAIMABLE_LIGHT = 2;

/** A reward of a level race. It also shows how many players can still get the reward. */
export class LevelCell extends UI_LevelCell {
  private row!: LevelRankRow;

  protected override onConstruct(): void {
    const claim = () => OpenServerService.ins().claimLevelReward(this.row.id);
    this.m_receviedBtn.onClick(this, claim);
  }

  updateCell(row: LevelRankRow): void {
    this.row = row;
    const { races } = ServerStartActModel.ins();
    const rewardsLeft = races.quotaOf(row);
    const state = races.stateOf(row);
    this.m_c1.selectedIndex = state;
    this.m_title.text = row.awardText.replace('%u', `${row.num}`);
    this.m_count.text = `${rewardsLeft}`;
    this.m_count.color = rewardsLeft > 0 ? ColorConst.UI_GREEN : ColorConst.UI_RED;
    showRewards(this.m_rewardList, row.reward);
    if (state === SRewardState.due) UiEffect.at(this.m_mode).loop(CLAIMABLE_LIGHT);
    else UiEffect.at(this.m_mode).clear();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_LevelCell.URL]: LevelCell;
  }
}
