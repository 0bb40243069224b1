import { BaseView } from '../../../core/BaseView';
import { type Page, ShownPage } from '../../../core/ShownPage';
import { EmailBinder, UI_EmailWin } from '../../../gen/Email';
import { ChatModel } from '../../chat/ChatModel';
import { FriendEvent } from '../friends/FriendEvent';
import { FriendModel } from '../friends/FriendModel';
import { FriendService } from '../friends/FriendService';
import type { FriendOpenData, FriendView } from '../friends/FriendView';
import { EmailEvent } from './EmailEvent';
import { EmailEx } from './EmailEx';
import { EmailModel } from './EmailModel';
import type { EmailView } from './EmailView';

interface Panel extends Page {
  data: unknown;
}

/** The window of friends and mail. */
export class EmailWin extends BaseView<UI_EmailWin> {
  declare data: FriendOpenData | null;
  /** 0 friends, 1 mail. */
  private showIdx = 0;
  private readonly shown = new ShownPage();

  constructor() {
    super(UI_EmailWin);
    EmailBinder.bindAll();
    EmailEx.bindAll();
    this.modal = true;
    this.isClearRes = false;
  }

  override InitUI(): void {
    ChatModel.ins().initQuick();
    FriendService.ins().reqGlobalData();
    this.center();
  }

  override onShown(): void {
    this.scope.on(FriendEvent.GET_CHAT_LIST_RED, this.showRed);
    this.scope.on(EmailEvent.GET_MAILNUM, this.showRed);
    this.takeData();
    const { m_c1 } = this.view;
    m_c1.listen('change', this, this.onTab);
    this.scope.own(() => m_c1.unlisten('change', this, this.onTab));
    this.showRed();
  }

  /** Opened again while it shows. */
  override onUpdate(): void {
    if (this.initedOk && this.isShowing && this.data?.[0] && this.data[0] - 1 !== this.showIdx)
      this.takeData();
  }

  override onHide(): void {
    this.shown.turnTo(null);
    this.showIdx = 0;
    this.data = null;
  }

  private takeData(): void {
    const [tab] = this.data ?? [];
    if (tab) this.showIdx = tab - 1;
    this.view.m_c1.selectedIndex = this.showIdx;
    this.onTab();
  }

  private onTab(): void {
    const { m_c1, m_friendPanel, m_mailPanel } = this.view;
    this.showIdx = m_c1.selectedIndex;
    const panels: readonly Panel[] = [m_friendPanel as FriendView, m_mailPanel as unknown as EmailView];
    const panel = panels[this.showIdx];
    panel.data = this.data;
    this.shown.turnTo(panel);
  }

  private showRed(): void {
    this.view.m_tab0.m_isred.selectedIndex = FriendModel.ins.siliaogRed ? 1 : 0;
    this.view.m_tab1.m_isred.selectedIndex = EmailModel.ins.hasRed() ? 1 : 0;
  }
}
