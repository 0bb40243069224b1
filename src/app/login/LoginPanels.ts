import { LoaderRes } from '../../core/LoaderRes';
import { UI_NoticeView, UI_SeleServerView, type UI_ServerItem } from '../../gen/Login';
import type { ItemClick } from '../../toolkit';
import { LoginModel } from './LoginModel';

/** The list of servers. It is filled when it opens for the first time. */
export class SeleServerPanel extends UI_SeleServerView {
  onHide: () => void = () => {};
  onSelect: (name: string) => void = () => {};
  private filled = false;

  show(): void {
    if (this.filled) return;
    this.filled = true;
    this.m_serverList.numItems = LoginModel.ins().serverList.length;
  }

  protected override onConstruct(): void {
    this.m_serverList.itemRenderer = (i, item) => this.renderServer(i, item);
    this.m_serverList.listen('clickItem', this, ({ item }: ItemClick) => {
      this.onSelect(item.text);
      this.onHide();
    });
    this.m_closeButton.onClick(this, () => this.onHide());
  }

  private renderServer(i: number, item: UI_ServerItem): void {
    item.title = LoginModel.ins().serverList[i][0];
    item.m_state.selectedIndex = 1;
    item.m_srvType.selectedIndex = 1;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_NoticeView.URL]: NoticePanel;
    [UI_SeleServerView.URL]: SeleServerPanel;
  }
}

/** Path of the operator's notice, a text that may contain markup. */
const NOTICE = 'res/notice.txt';

/** Shows the operator's notice. If its file is missing, the greeting of the layout stays. */
export class NoticePanel extends UI_NoticeView {
  onHide: () => void = () => {};

  async show(): Promise<void> {
    const text = await LoaderRes.loadAsync<string>([{ url: NOTICE, cache: 'no-cache' }]);
    if (text && !this.destroyed) this.m_msgList.m_text.text = text;
  }

  protected override onConstruct(): void {
    this.m_btnOk.onClick(this, () => this.onHide());
  }
}
