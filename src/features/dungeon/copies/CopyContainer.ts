import { UI_CopyContainer } from '../../../gen/Main';
import type { WayOut } from '../../../ui/copies/copyKinds';

/** The exit button over the map, and the buttons that a feature shows beside it. */
export class CopyContainer extends UI_CopyContainer {
  private way: WayOut | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_exitBtn.onClick(this, () => this.way?.quit());
  }

  /** Shows the exit of the present map, or hides everything if there is none. */
  show(way: WayOut | undefined): void {
    const exit = this.m_exitBtn;
    const oldButtons = this.way?.more;
    this.way = way;
    this.visible = way !== undefined;
    exit.title = way?.title ?? '退出';
    exit.show(way?.endsAt, way?.isLit);
    if (oldButtons === way?.more) return;
    oldButtons?.hide();
    oldButtons?.removeFromParent();
    if (!way?.more) return;
    this.m_more.addChild(way.more);
    way.more.show();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_CopyContainer.URL]: CopyContainer;
  }
}
