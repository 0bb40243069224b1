import { BaseView } from '../../core/BaseView';
import { ActivityEvent } from '../../core/events/ActivityEvent';
import { GrowEvent } from '../../core/events/GrowEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { BenefitsBinder, UI_BenefitsView } from '../../gen/Benefits';
import { MyDetailService } from '../../model/role/MyDetailService';
import { BeneFitsExBinder } from './BeneFitsExBinder';
import { BenefitsEvent } from './BenefitsEvent';
import { BenefitsModel } from './BenefitsModel';
import type { LevelAwardPanel } from './LevelAwardPanel';
import type { OfflineAwardPanel } from './OfflineAwardPanel';
import type { OnlineAwardPanel } from './OnlineAwardPanel';
import type { SignInPanel } from './SignInPanel';

const SECOND = 1000;
const Page = { home: 0, sign: 1, level: 2, online: 3, offline: 4, code: 6 } as const;

interface BenefitsPanel {
  initPanel(): void;
  updatePanel(): void;
}

/** The daily rewards, a page for each kind. */
export class BenefitsView extends BaseView<UI_BenefitsView> {
  /** The page to open, counted from 1. */
  declare data: { tab?: number } | null;
  private readonly ready = new Set<BenefitsPanel>();

  constructor() {
    super(UI_BenefitsView);
    this.modal = true;
    BenefitsBinder.bindAll();
    BeneFitsExBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_c1.listen('change', this, this.onPage);
    this.view.listen('click', this, () => this.sign.touchCheckPanel());
    this.center();
  }

  override onShown(): void {
    const { scope, sign, level, online, offline } = this;
    BenefitsModel.ins().isShow = true;
    scope.on(operationEvents.ACTIVITY_RED_UPDATE, this.showRed);
    scope.on(BenefitsEvent.CHECK_TAB, this.turnTo);
    scope.on(operationEvents.PLAYER_LEVEL_UP, this.onGrown);
    scope.on(GrowEvent.UPDATE_ZHUANSHENG_PROP, this.onGrown);
    for (const event of [MyDetailService.MYDETAIL_INFO_UPDATE, operationEvents.GRADEGIFT_RECEIVE_REWARD])
      scope.on(event, () => this.prepare(level).updateList());
    for (const event of [BenefitsEvent.GET_SIGN_PANEL_UPDATE, ActivityEvent.GET_MY_MONEY])
      scope.on(event, () => this.prepare(sign).onUpdateSign());
    scope.on(BenefitsEvent.GET_SIGN_RESULT, (code) => sign.getResult(code));
    scope.on(BenefitsEvent.GET_SIGN_PANEL_AWARD, () => this.prepare(sign).onUpdateSignAward());
    scope.on(BenefitsEvent.GET_SIGN_AWARD_RESULT, (code) => sign.onUpdateSignAwardResult(code));
    scope.on(operationEvents.UPDATE_SIGN_AGAIN, (value) => sign.updateAgainReqard(value));
    scope.on(BenefitsEvent.GET_ONLINE_AWAED_MESSAGE, () => online.onUpdatePanel());
    scope.on(operationEvents.OFFLINE_PANEL_UPDATE, () => this.prepare(offline).onUpdatePanel());
    scope.loop(SECOND, this.tick);
    this.prepare(online).updatePanel();
    this.openPage();
    this.showRed();
  }

  override onReopened(): void {
    this.openPage();
  }

  override onHide(): void {
    BenefitsModel.ins().isShow = false;
  }

  private get sign(): SignInPanel {
    return this.view.m_viewlb1 as SignInPanel;
  }

  private get level(): LevelAwardPanel {
    return this.view.m_viewlb2 as LevelAwardPanel;
  }

  private get online(): OnlineAwardPanel {
    return this.view.m_viewlb3 as OnlineAwardPanel;
  }

  private get offline(): OfflineAwardPanel {
    return this.view.m_viewlb4 as OfflineAwardPanel;
  }

  /** Sets a panel up before it is first used. */
  private prepare<Panel extends BenefitsPanel>(panel: Panel): Panel {
    if (!this.ready.has(panel)) {
      this.ready.add(panel);
      panel.initPanel();
    }
    return panel;
  }

  private openPage(): void {
    this.turnTo(Page.home);
    if (this.data?.tab) this.turnTo(this.data.tab - 1);
  }

  private turnTo(page: number): void {
    this.view.m_c1.selectedIndex = page;
  }

  private onPage(): void {
    const panels: Record<number, BenefitsPanel> = {
      [Page.sign]: this.sign,
      [Page.level]: this.level,
      [Page.online]: this.online,
      [Page.offline]: this.offline,
      [Page.code]: this.view.m_viewlb6 as unknown as BenefitsPanel,
    };
    const panel = panels[this.view.m_c1.selectedIndex];
    if (panel && BenefitsModel.ins().isShow) this.prepare(panel).updatePanel();
  }

  private onGrown(): void {
    this.showRed();
    this.prepare(this.level).updateList();
  }

  private tick(): void {
    if (this.view.m_c1.selectedIndex === Page.online) this.online.tick();
  }

  private showRed(): void {
    const { m_btn0, m_btn1, m_btn2, m_btn3, m_btn4 } = this.view;
    const model = BenefitsModel.ins();
    const reds = [
      false,
      model.hasSignInRed(),
      model.hasLevelAwardRed(),
      model.hasOnlineAwardRed(),
      model.hasOfflineRed(),
    ];
    for (const [i, button] of [m_btn0, m_btn1, m_btn2, m_btn3, m_btn4].entries())
      button.m_isred.selectedIndex = reds[i] ? 1 : 0;
  }
}
