import { BaseView } from '../../../core/windows/BaseView';
import { CrossServiceBinder, UI_CrossServiceView, UI_NoticePanel } from '../../../gen/CrossService';
import { Packages } from '../../../toolkit';
import { CrossNoticePanel } from './CrossNoticePanel';

/** The window that previews the cross-server activities, which open when the player's server is old enough. */
export class CrossServiceView extends BaseView<UI_CrossServiceView> {
  constructor() {
    super(UI_CrossServiceView);
    CrossServiceBinder.bindAll();
    Packages.bind(UI_NoticePanel.URL, CrossNoticePanel);
    this.modal = true;
    this.center(true);
  }

  override onShown(): void {
    const panel = this.view.m_noticeView;
    panel.show();
    this.scope.onRelease(() => panel.hide());
  }
}
