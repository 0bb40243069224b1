import { ItemConst } from '../../../core/constants/ItemConst';
import { GOperation } from '../../../core/GOperation';
import { notices } from '../../../core/notices';
import { BaseView } from '../../../core/windows/BaseView';
import { PkDailyBinder, UI_SiegeWarfareNoticeView } from '../../../gen/PkDaily';
import { SiegeEvent, SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { showRewards } from '../../../ui/rewards';
import { GuildModel } from '../../social/guild/GuildModel';
import { SiegeService } from './SiegeService';

/** The notice stands so long after the siege has begun. */
const LASTS = 2400;
const CELLS = 4;

/** Calls the player to the siege. */
export class SiegeWarfareNoticeView extends BaseView<UI_SiegeWarfareNoticeView> {
  constructor() {
    super(UI_SiegeWarfareNoticeView);
    PkDailyBinder.bindAll();
    this.center(true);
  }

  override InitUI(): void {
    const { view } = this;
    showRewards(
      view.m_list,
      Array.from({ length: CELLS }, () => [ItemConst.YUAN_BAO, 1] as const),
    );
    view.m_closeButton.onClick(this, this.hide);
    view.m_btnGet.onClick(this, this.enter);
  }

  override onShown(): void {
    this.scope.on(SiegeEvent.GET_SEIGE_WARFARE_INFO, () => {
      if (!SiegeWarModel.ins().canEnterGuildWarMap()) this.hide();
    });
    this.scope.countdown(SiegeWarModel.ins().wt + LASTS, this.showTime, this.hide);
  }

  private showTime(left: number): void {
    this.view.m_txtTime.text = GOperation.getClockTime(left);
  }

  private enter(): void {
    if (!GuildModel.ins.hasGuild()) {
      notices.tip('未加入公会无法参与攻城战活动');
      return;
    }
    SiegeService.ins().requestEnterGuildWarMap();
    this.hide();
  }
}
