/*
 * The caller passes a mine when it opens the pop-up, and `fill` combines its data with the row of
 * the table `Mining` for the type of the mine. The button hands the id of the mine to the service,
 * which checks the robberies left.
 */
import { ConfigData } from '../../../core/ConfigData';
import { Popup } from '../../../core/windows/Popup';
import { UI_DigMineRobView } from '../../../gen/digMine';
import { showHead } from '../../../ui/exhibits/playerHead';
import { showRewards } from '../../../ui/rewards';
import { DigMineService } from './DigMineService';
import type { Mine } from './records';

/** The pop-up for the mine of another player: its owner, and what the player gets if he robs it. */
export class DigMineRobView extends Popup<UI_DigMineRobView, Mine> {
  constructor() {
    super(UI_DigMineRobView);
  }

  override InitUI(): void {
    this.view.m_robBtn.onClick(this, this.rob);
  }

  protected override fill(): void {
    const { view, data: mine } = this;
    const row = ConfigData.ins().Mining[mine.type];
    showHead(view.m_playerIcon, mine);
    view.m_playerName.text = mine.name;
    view.m_guildName.text = mine.guildName || '暂无公会';
    view.m_power.text = `${mine.power}`;
    // A type without a row in the table gives an empty title and no rewards.
    view.m_titleTxt.text = row?.name ?? '';
    showRewards(view.m_rewardList, row?.reward2 ?? []);
  }

  private rob(): void {
    DigMineService.ins().rob(this.data.mineId);
    // Closes also when the service has only shown a tip because no robberies are left.
    this.hide();
  }
}
