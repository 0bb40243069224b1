import { GameEvent } from '../../../core/events/GameEvent';
import { notices } from '../../../core/notices';
import { clockText } from '../../../core/texts/times';
import { BaseView } from '../../../core/windows/BaseView';
import { PkDailyBinder, UI_SiegeWarfareNoticeView } from '../../../gen/PkDaily';
import { RewardKind, SiegeEvent, SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { showRewards } from '../../../ui/rewards';
import { GuildModel } from '../../social/guild/GuildModel';
import { SiegeService } from './SiegeService';

/** How many rewards the window has room for. */
const REWARD_CELLS = 4;

/** Invites the player to the siege that has just begun. The window closes by itself when the siege ends. */
export class SiegeWarfareNoticeView extends BaseView<UI_SiegeWarfareNoticeView> {
  constructor() {
    super(UI_SiegeWarfareNoticeView);
    PkDailyBinder.bindAll();
    this.center(true);
  }

  /** Returns false, because the player can go on playing while the invitation is open. */
  override get isBeingRead(): boolean {
    return false;
  }

  override InitUI(): void {
    const { view } = this;
    view.m_closeButton.onClick(this, this.hide);
    view.m_btnGet.onClick(this, this.enter);
  }

  override onShown(): void {
    const model = SiegeWarModel.ins();
    const rewards = model.rewardsOf(RewardKind.Preview).flatMap(({ item }) => item);
    showRewards(this.view.m_list, rewards.slice(0, REWARD_CELLS));
    this.scope.on(SiegeEvent.GET_SEIGE_WARFARE_INFO, this.hideWhenOver);
    this.scope.on(GameEvent.CHANGE_MAP, this.hide);
    this.scope.countdown(model.endsAt, this.showTime, this.hide);
  }

  private hideWhenOver(): void {
    if (!SiegeWarModel.ins().canEnterGuildWarMap()) this.hide();
  }

  private showTime(secondsLeft: number): void {
    this.view.m_txtTime.text = clockText(secondsLeft);
  }

  private enter(): void {
    if (!GuildModel.ins().hasGuild()) {
      notices.tip('未加入公会无法参与攻城战活动');
      return;
    }
    SiegeService.ins().requestEnterGuildWarMap();
    this.hide();
  }
}
