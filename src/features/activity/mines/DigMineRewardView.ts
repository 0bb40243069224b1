/*
 * Shows what the player's dig has brought and sends his choice to the service: to claim the reward
 * or to fight the robber. `fill` reads the reward from the model again at every reward event and
 * keeps it in a field, which the button for the fight uses later. Without a reward the window
 * closes itself.
 */
import { ConfigData } from '../../../core/ConfigData';
import { dateText } from '../../../core/texts/times';
import { Popup } from '../../../core/windows/Popup';
import { UI_DigMineRewardView } from '../../../gen/digMine';
import { showRewards } from '../../../ui/rewards';
import { DigMineEvent } from './DigMineEvent';
import { DigMineModel } from './DigMineModel';
import { DigMineService } from './DigMineService';
import { lossText } from './lossText';
import { pickaxeUrl } from './pickaxe';
import type { DigReward, MiningRow } from './records';

/** The pages of the window: the robbed page also shows the robber and the loss. */
const Page = { plain: 0, robbed: 1 } as const;

/**
 * The pop-up with the reward of the player's dig. If another player has robbed him, he can fight here to get his loss
 * back.
 */
export class DigMineRewardView extends Popup<UI_DigMineRewardView> {
  /**
   * The reward on show; null while the window is closed.
   */
  private reward: DigReward | null = null;

  constructor() {
    super(UI_DigMineRewardView);
  }

  override InitUI(): void {
    this.view.m_rewardBtn.onClick(this, this.claim);
    this.view.m_robBackBtn.onClick(this, this.takeBack);
  }

  override onShown(): void {
    this.scope.on(DigMineEvent.UPDATE_DIG_MINE_REWARD, this.fill);
  }

  override onHide(): void {
    this.reward = null;
  }

  protected override fill(): void {
    const { view } = this;
    this.reward = DigMineModel.ins().getDigMineRewardInfo();
    const { reward } = this;
    // Without a reward this looks up row 0, but the check below closes the window in that case
    // anyway.
    const row = ConfigData.ins().Mining[reward?.type ?? 0];
    if (!reward || !row) {
      this.hide();
      return;
    }
    view.m_mineTxt.text = row.name;
    view.m_mineIcon.url = pickaxeUrl(row.type);
    view.m_rewardBtn.m_isred.selectedIndex = 1;
    // The list shows the full reward of the row even after a robbery. The loss is shown
    // separately, from `reward3`.
    showRewards(view.m_getRewardList, row.reward);
    const wasRobbed = reward.robTime !== 0;
    view.m_c1.selectedIndex = wasRobbed ? Page.robbed : Page.plain;
    if (wasRobbed) this.showRobbery(reward, row);
  }

  private showRobbery(reward: DigReward, row: MiningRow): void {
    const { view } = this;
    // A time of 0 means that it hasn't happened. The button and the mark of success exclude each
    // other, so he can't fight twice.
    const hasTakenBack = reward.robBackTime !== 0;
    view.m_timeTxt.text = dateText(reward.robTime);
    view.m_palyerName.text = reward.name;
    view.m_mineName.text = row.name;
    view.m_itemTxt.text = lossText(row.reward3);
    view.m_robBackSucc.visible = hasTakenBack;
    view.m_robBackBtn.visible = !hasTakenBack;
    showRewards(view.m_lostRewardList, row.reward3);
  }

  private claim(): void {
    DigMineService.ins().claim();
    this.hide();
  }

  /** Fights against the robber. */
  private takeBack(): void {
    // Read before `hide`, because `onHide` clears the field. If the mine id or the time of the
    // robbery is 0, nothing is sent and the window just closes.
    const { reward } = this;
    if (reward?.mineId && reward.robTime) DigMineService.ins().takeBack(reward.mineId);
    this.hide();
  }
}
