import { GrowEvent } from '../../core/events/GrowEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { BaseView } from '../../core/windows/BaseView';
import { BenefitsBinder, UI_BenefitsView } from '../../gen/Benefits';
import { M2666Server } from '../../net/M2666Server';
import { Tabs } from '../../ui/Tabs';
import { BeneFitsExBinder } from './BeneFitsExBinder';
import { BenefitsEvent } from './BenefitsEvent';
import { BenefitsModel } from './BenefitsModel';
import type { ExchargePanel } from './ExchargePanel';
import type { LevelAwardPanel } from './LevelAwardPanel';
import type { OfflineAwardPanel } from './OfflineAwardPanel';
import type { OnlineAwardPanel } from './OnlineAwardPanel';
import type { SignInPanel } from './SignInPanel';

const ONLINE = 3;
const RED_NEWS = [operationEvents.ACTIVITY_RED_UPDATE, GrowEvent.UPDATE_ZHUANSHENG_PROP];

/** The daily rewards, a page for each kind. */
export class BenefitsView extends BaseView<UI_BenefitsView> {
  /** The page to open, counted from 1. */
  declare data: { tab?: number } | null;
  private tabs!: Tabs;

  constructor() {
    super(UI_BenefitsView);
    this.modal = true;
    BenefitsBinder.bindAll();
    BeneFitsExBinder.bindAll();
  }

  override InitUI(): void {
    const { m_c1, m_btn1, m_btn2, m_btn3, m_btn4, m_viewlb1, m_viewlb2, m_viewlb3, m_viewlb4, m_viewlb6 } =
      this.view;
    const model = BenefitsModel.ins();
    const sign = m_viewlb1 as SignInPanel;
    this.tabs = new Tabs(m_c1, [
      {},
      { page: sign, button: m_btn1, red: () => model.hasSignInRed() },
      { page: m_viewlb2 as LevelAwardPanel, button: m_btn2, red: () => model.hasLevelAwardRed() },
      { page: m_viewlb3 as OnlineAwardPanel, button: m_btn3, red: () => model.hasOnlineAwardRed() },
      { page: m_viewlb4 as OfflineAwardPanel, button: m_btn4, red: () => model.hasOfflineRed() },
      {},
      { page: m_viewlb6 as ExchargePanel },
    ]);
    this.view.listen('click', this, () => sign.touchCheckPanel());
    this.center(true);
  }

  override onShown(): void {
    const { scope, tabs } = this;
    for (const event of RED_NEWS) scope.on(event, () => tabs.refresh());
    scope.on(operationEvents.PLAYER_LEVEL_UP, () => tabs.refresh());
    scope.on(BenefitsEvent.CHECK_TAB, (page) => tabs.turnTo(page));
    tabs.open(scope, this.data);
    // The time online marks its tab, whichever is open.
    if (tabs.current !== ONLINE) M2666Server.ins().ask(6, 1);
  }

  override onReopened(): void {
    this.tabs.reopen(this.data);
  }
}
