/*
 * Shows friends and mail as two tabs of one modal window. The constructor binds the package's
 * classes, `InitUI` builds the tabs once the view exists, and `onShown` opens the tab that `data`
 * asks for. Events of either page only refresh the tabs, whose red dots read the models.
 */
import { BaseView } from '../../../core/windows/BaseView';
import { EmailBinder, UI_EmailWin } from '../../../gen/Email';
import { Tabs } from '../../../ui/Tabs';
import { ChatModel } from '../../chat/ChatModel';
import { FriendEvent } from '../friends/FriendEvent';
import { FriendModel } from '../friends/FriendModel';
import { FriendService } from '../friends/FriendService';
import type { FriendOpenData } from '../friends/FriendView';
import { EmailEvent } from './EmailEvent';
import { EmailEx } from './EmailEx';
import { EmailModel } from './EmailModel';

/** The window for friends and mail. */
export class EmailWin extends BaseView<UI_EmailWin> {
  /**
   * `declare` only narrows the type. It creates no field, so it can't overwrite the value from the
   * base class.
   */
  declare data: FriendOpenData | null;
  private tabs!: Tabs;

  constructor() {
    super(UI_EmailWin);
    EmailBinder.bindAll();
    EmailEx.bindAll();
    this.modal = true;
    this.isClearRes = false;
  }

  override InitUI(): void {
    const { m_c1, m_friendPanel, m_mailPanel, m_tab0, m_tab1 } = this.view;
    this.tabs = new Tabs(m_c1, [
      { page: m_friendPanel, button: m_tab0, red: () => FriendModel.ins().siliaogRed },
      { page: m_mailPanel, button: m_tab1, red: () => EmailModel.ins().hasRed() },
    ]);
    ChatModel.ins().initQuick();
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(FriendEvent.GET_CHAT_LIST_RED, () => this.tabs.refresh());
    this.scope.on(EmailEvent.GET_MAILNUM, () => this.tabs.refresh());
    this.tabs.open(this.scope, this.data);
    FriendService.ins().reqGlobalData();
  }

  override onReopened(): void {
    // Only the tab changes here; the listeners and the request of `onShown` aren't repeated.
    this.tabs.reopen(this.data);
  }
}
