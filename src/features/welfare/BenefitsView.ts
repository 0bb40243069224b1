import { GrowEvent } from '../../core/events/GrowEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { BaseView } from '../../core/windows/BaseView';
import { BenefitsBinder, UI_BenefitsView } from '../../gen/Benefits';
import { M2666Server } from '../../net/M2666Server';
import { Tabs } from '../../ui/Tabs';
import { BeneFitsExBinder } from './BeneFitsExBinder';
import { BenefitsEvent } from './BenefitsEvent';
import { BenefitsModel } from './BenefitsModel';

/** Index of the page with the gifts for time online. */
const ONLINE_PAGE = 3;
/** After these events, the red dots of the tabs are updated. */
const RED_DOT_EVENTS = [operationEvents.ACTIVITY_RED_UPDATE, GrowEvent.UPDATE_ZHUANSHENG_PROP];

/** The window of the daily rewards, with a page for each kind. */
export class BenefitsView extends BaseView<UI_BenefitsView> {
  /** Number of the page that opens first; 1 is the first one. */
  declare data: { tab?: number } | null;
  private tabs!: Tabs;

  constructor() {
    super(UI_BenefitsView);
    this.modal = true;
    BenefitsBinder.bindAll();
    BeneFitsExBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    const model = BenefitsModel.ins();
    const signInPage = view.m_viewlb1;
    const levelPage = view.m_viewlb2;
    const onlinePage = view.m_viewlb3;
    const offlinePage = view.m_viewlb4;
    const codePage = view.m_viewlb6;
    // Two entries are empty: the start page needs no code, and one page isn't used.
    this.tabs = new Tabs(view.m_c1, [
      {},
      { page: signInPage, button: view.m_btn1, red: () => model.hasSignInRed() },
      { page: levelPage, button: view.m_btn2, red: () => model.hasLevelAwardRed() },
      { page: onlinePage, button: view.m_btn3, red: () => model.hasOnlineAwardRed() },
      { page: offlinePage, button: view.m_btn4, red: () => model.hasOfflineRed() },
      {},
      { page: codePage },
    ]);
    view.listen('click', this, () => signInPage.touchCheckPanel());
    this.center(true);
  }

  override onShown(): void {
    const { scope, tabs } = this;
    for (const event of RED_DOT_EVENTS) scope.on(event, () => tabs.refresh());
    scope.on(BenefitsEvent.CHECK_TAB, (page) => tabs.turnTo(page));
    tabs.open(scope, this.data);
    // Ask for the gifts for time online, so that their tab can show a red dot. The page itself sends the same request
    // when it opens.
    if (tabs.current !== ONLINE_PAGE) M2666Server.ins().ask(6, 1);
  }

  override onReopened(): void {
    this.tabs.reopen(this.data);
  }
}
