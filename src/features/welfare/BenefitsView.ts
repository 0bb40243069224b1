import { ActivityEvent } from '../../core/events/ActivityEvent';
import { GrowEvent } from '../../core/events/GrowEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { BaseView } from '../../core/windows/BaseView';
import { BenefitsBinder, UI_BenefitsView } from '../../gen/Benefits';
import { MyDetailService } from '../../model/role/MyDetailService';
import { Tabs } from '../../ui/Tabs';
import { BeneFitsExBinder } from './BeneFitsExBinder';
import { BenefitsEvent } from './BenefitsEvent';
import { BenefitsModel } from './BenefitsModel';
import type { LevelAwardPanel } from './LevelAwardPanel';
import type { OfflineAwardPanel } from './OfflineAwardPanel';
import type { OnlineAwardPanel } from './OnlineAwardPanel';
import type { SignInPanel } from './SignInPanel';

const SECOND = 1000;
const ONLINE = 3;

interface BenefitsPanel {
  initPanel(): void;
  updatePanel(): void;
}

/** The daily rewards, a page for each kind. */
export class BenefitsView extends BaseView<UI_BenefitsView> {
  /** The page to open, counted from 1. */
  declare data: { tab?: number } | null;
  private readonly ready = new Set<BenefitsPanel>();
  private tabs!: Tabs;

  constructor() {
    super(UI_BenefitsView);
    this.modal = true;
    BenefitsBinder.bindAll();
    BeneFitsExBinder.bindAll();
  }

  override InitUI(): void {
    const { m_c1, m_btn1, m_btn2, m_btn3, m_btn4, m_viewlb6 } = this.view;
    const model = BenefitsModel.ins();
    const pageOf = (panel: BenefitsPanel) => ({
      show: () => this.prepare(panel).updatePanel(),
      hide: () => {},
    });
    this.tabs = new Tabs(m_c1, [
      {},
      { page: pageOf(this.sign), button: m_btn1, red: () => model.hasSignInRed() },
      { page: pageOf(this.level), button: m_btn2, red: () => model.hasLevelAwardRed() },
      { page: pageOf(this.online), button: m_btn3, red: () => model.hasOnlineAwardRed() },
      { page: pageOf(this.offline), button: m_btn4, red: () => model.hasOfflineRed() },
      {},
      { page: pageOf(m_viewlb6 as unknown as BenefitsPanel) },
    ]);
    this.view.listen('click', this, () => this.sign.touchCheckPanel());
    this.center(true);
  }

  override onShown(): void {
    const { scope, sign, level, online, offline } = this;
    BenefitsModel.ins().isShow = true;
    scope.on(operationEvents.ACTIVITY_RED_UPDATE, () => this.tabs.refresh());
    scope.on(BenefitsEvent.CHECK_TAB, (page) => this.tabs.turnTo(page));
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
    this.tabs.open(scope, this.data);
  }

  override onReopened(): void {
    this.tabs.reopen(this.data);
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

  private onGrown(): void {
    this.tabs.refresh();
    this.prepare(this.level).updateList();
  }

  private tick(): void {
    if (this.tabs.current === ONLINE) this.online.tick();
  }
}
