import { UI_CopyContainer } from '../../../gen/Main';
import type { WayOut } from '../../../ui/copies/copyKinds';
import type { CommonExitBtnComp } from './CommonExitBtnComp';

/** The buttons over the map that lead out of where the player is, and what else its feature offers there. */
export class CopyContainer extends UI_CopyContainer {
  private way: WayOut | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_exitBtn.onClick(this, () => this.way?.quit());
  }

  show(way: WayOut | undefined): void {
    const exit = this.m_exitBtn as CommonExitBtnComp;
    const before = this.way?.more;
    this.way = way;
    this.visible = way !== undefined;
    exit.title = way?.title ?? '退出';
    exit.show(way?.endsAt, way?.isLit);
    if (before === way?.more) return;
    before?.hide();
    before?.removeFromParent();
    if (!way?.more) return;
    this.m_more.addChild(way.more);
    way.more.show();
  }
}
