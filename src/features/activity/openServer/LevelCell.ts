import { ColorConst } from '../../../core/ColorConst';
import { UI_LevelCell } from '../../../gen/ServerStart';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { showRewards } from '../../../ui/rewards';
import { type LevelRankRow, SRewardState } from './LevelRaces';
import { OpenServerService } from './OpenServerService';
import { ServerStartActModel } from './ServerStartActModel';

const WAITING = 2;

/** A step of a race, and how many rewards are left for it. */
export class LevelCell extends UI_LevelCell {
  private row!: LevelRankRow;

  protected override onConstruct(): void {
    const claim = () => OpenServerService.ins().claimLevelReward(this.row.id);
    this.m_receviedBtn.onClick(this, claim);
  }

  updateCell(row: LevelRankRow): void {
    this.row = row;
    const { races } = ServerStartActModel.ins();
    const [left, state] = [races.quotaOf(row), races.stateOf(row)];
    this.m_c1.selectedIndex = state;
    this.m_title.text = row.awardText.replace('%u', `${row.num}`);
    this.m_count.text = `${left}`;
    this.m_count.color = left > 0 ? ColorConst.UI_GREEN : ColorConst.UI_RED;
    showRewards(this.m_rewardList, row.reward);
    if (state === SRewardState.due) UiEffect.at(this.m_mode).loop(WAITING);
    else UiEffect.at(this.m_mode).clear();
  }
}
