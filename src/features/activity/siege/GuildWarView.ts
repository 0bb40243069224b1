import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { serverDate, serverNow, serverTimeAt } from '../../../core/serverDate';
import { twoDigits } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import { UI_GuildWarNoticeView, UI_GuildWarView, UI_SiegeWarfareMainView } from '../../../gen/PkDaily';
import { SiegeEvent, SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { makePart } from '../../../ui/copies/makePart';
import { lazyPage } from '../../../ui/lazyPage';
import { Tabs } from '../../../ui/Tabs';
import { GuildServer } from '../../social/guild/GuildServer';
import { GuildWarDetailView } from './GuildWarDetailView';
import { SiegeService } from './SiegeService';
import { SiegeWarfareMainView } from './SiegeWarfareMainView';

const [NOTICE, MAIN] = [0, 1];
const [COUNTS, TODAY] = [0, 1];
const DAY = 86_400;

/** The page of the siege: a notice before the first one, then the siege itself. */
export class GuildWarView extends Panel(UI_GuildWarView) {
  private pages!: Tabs;

  protected override onConstruct(): void {
    super.onConstruct();
    this.pages = new Tabs(this.m_c1, [
      { page: lazyPage(this.m_noticePanel, () => makePart(UI_GuildWarNoticeView, GuildWarNoticeView)) },
      { page: lazyPage(this.m_warPanel, () => makePart(UI_SiegeWarfareMainView, SiegeWarfareMainView)) },
    ]);
  }

  override onShown(): void {
    // Whoever may go to a siege needs no notice of the first one.
    if (SiegeWarModel.ins().canEnterGuildWarMap()) SiegeService.ins().setGuildWarOpen();
    this.scope.on(SiegeEvent.SWITCH_TO_SEIGE_PANEL, () => this.pages.turnTo(MAIN));
    this.pages.open(this.scope, null, SiegeWarModel.ins().isGuildWarOpen ? MAIN : NOTICE);
  }
}

/** Says when the next siege is, and counts down to its day. */
class GuildWarNoticeView extends Panel(UI_GuildWarNoticeView) {
  private readonly model = SiegeWarModel.ins();

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_rewardBtn.onClick(this, () => GuildServer.ins().claimReward(SiegeWarModel.PreRewardId));
    this.m_detailBtn.onClick(this, () => GuildWarDetailView.ins().open());
    this.m_goBtn.onClick(this, () => {
      SiegeService.ins().setGuildWarOpen();
      Observer.ins().notify(SiegeEvent.SWITCH_TO_SEIGE_PANEL);
    });
  }

  override onShown(): void {
    this.scope.on(SiegeEvent.SEIGE_REWARD_UPDATE, this.fill);
    this.scope.on(SiegeEvent.GET_SEIGE_WARFARE_INFO, this.fill);
    this.scope.on(operationEvents.THE_RED_UPDATE, this.fill);
    this.fill();
  }

  private fill(): void {
    const { model } = this;
    const { month, day, hours, minutes } = serverDate(model.wt);
    this.m_dayTimeTxt.text = `${hours}：${twoDigits(minutes)}`;
    this.m_monTxt.text = `${month}`;
    this.m_dayTxt.text = `${day}`;
    this.m_rewardBtn.enabled = model.preRewardCanGet;
    this.m_rewardBtn.m_isred.selectedIndex = model.preRewardCanGet ? 1 : 0;
    this.m_detailBtn.m_isred.selectedIndex = model.guildWarDetailRed ? 1 : 0;
    this.scope.countdown(model.isGuildWarDay() ? 0 : this.nextDay, this.countDown);
  }

  /**
   * The midnight at which the day of the next siege begins. Until the server names a siege, it is the day of the
   * first one.
   */
  private get nextDay(): number {
    const { openTime } = GConst.MY_LOGIN_INFO;
    const first = openTime + (SiegeWarModel.GuildWarOpenSvcDay - 1) * DAY;
    const { wt } = this.model;
    return serverTimeAt(serverDate(wt > serverNow() ? wt : first));
  }

  private countDown(left: number): void {
    this.m_c1.selectedIndex = this.model.isGuildWarDay() ? TODAY : COUNTS;
    const [days, rest] = [Math.floor(left / DAY), left % DAY];
    this.m_t_day.text = twoDigits(days);
    this.m_t_hour.text = twoDigits(Math.floor(rest / 3600));
    this.m_t_min.text = twoDigits(Math.floor((rest % 3600) / 60));
    this.m_t_ms.text = twoDigits(rest % 60);
  }
}
