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
import { askedPart, SiegeWarfareMainView } from './SiegeWarfareMainView';

/** The pages of the siege's tab. */
const Page = { announcement: 0, siege: 1 } as const;
/** The pages of the announcement. */
const AnnouncementPage = { countdown: 0, today: 1 } as const;
/** Seconds of a day. */
const DAY = 86_400;

/** The tab of the siege. It shows the announcement of the first siege until the player has read it. */
export class GuildWarView extends Panel(UI_GuildWarView) {
  private pages!: Tabs;

  protected override onConstruct(): void {
    super.onConstruct();
    this.pages = new Tabs(this.m_c1, [
      { page: lazyPage(this.m_noticePanel, () => makePart(UI_GuildWarNoticeView, GuildWarNoticeView)) },
      { page: lazyPage(this.m_warPanel, () => makePart(UI_SiegeWarfareMainView, SiegeWarfareMainView)) },
    ]);
  }

  override onShown(data?: unknown): void {
    // While players can enter the siege, or get its red bags, an announcement is no longer needed.
    if (SiegeWarModel.ins().canEnterGuildWarMap() || askedPart(data)) SiegeService.ins().setGuildWarOpen();
    this.scope.on(SiegeEvent.SWITCH_TO_SEIGE_PANEL, () => this.pages.turnTo(Page.siege));
    const page = SiegeWarModel.ins().isGuildWarOpen ? Page.siege : Page.announcement;
    this.pages.open(this.scope, data, page);
  }
}

/** The announcement of the next siege, with a countdown to its day. */
class GuildWarNoticeView extends Panel(UI_GuildWarNoticeView) {
  private readonly model = SiegeWarModel.ins();

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_rewardBtn.onClick(this, () => GuildServer.ins().claimReward(SiegeWarModel.PreRewardId));
    this.m_detailBtn.onClick(this, () => GuildWarDetailView.ins().open());
    this.m_goBtn.onClick(this, this.showSiege);
  }

  override onShown(): void {
    this.scope.on(SiegeEvent.SEIGE_REWARD_UPDATE, this.fill);
    this.scope.on(SiegeEvent.GET_SEIGE_WARFARE_INFO, this.fill);
    this.scope.on(operationEvents.THE_RED_UPDATE, this.fill);
    this.fill();
  }

  private showSiege(): void {
    SiegeService.ins().setGuildWarOpen();
    Observer.ins().notify(SiegeEvent.SWITCH_TO_SEIGE_PANEL);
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
    this.scope.countdown(model.isGuildWarDay() ? 0 : this.nextSiegeDay, this.countDown);
  }

  /**
   * The midnight at which the day of the next siege begins, in server seconds. If the server hasn't sent a future siege,
   * it is the day of the first one.
   */
  private get nextSiegeDay(): number {
    const { openTime } = GConst.MY_LOGIN_INFO;
    const firstSiege = openTime + (SiegeWarModel.GuildWarOpenSvcDay - 1) * DAY;
    const nextSiege = this.model.wt;
    return serverTimeAt(serverDate(nextSiege > serverNow() ? nextSiege : firstSiege));
  }

  private countDown(secondsLeft: number): void {
    const isToday = this.model.isGuildWarDay();
    this.m_c1.selectedIndex = isToday ? AnnouncementPage.today : AnnouncementPage.countdown;
    const secondsOfDay = secondsLeft % DAY;
    this.m_t_day.text = twoDigits(Math.floor(secondsLeft / DAY));
    this.m_t_hour.text = twoDigits(Math.floor(secondsOfDay / 3600));
    this.m_t_min.text = twoDigits(Math.floor((secondsOfDay % 3600) / 60));
    this.m_t_ms.text = twoDigits(secondsOfDay % 60);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_GuildWarView.URL]: GuildWarView;
    [UI_GuildWarNoticeView.URL]: GuildWarNoticeView;
  }
}
