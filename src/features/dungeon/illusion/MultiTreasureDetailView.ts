import { Lang } from '../../../core/texts/Lang';
import { Panel } from '../../../core/windows/Panel';
import { type PointerInfo, Stage } from '../../../engine';
import { UI_MultiTreasureDetailView } from '../../../gen/Main';

/** A button beside the exit of the illusion realm that shows the rules. The next click anywhere hides them. */
export class MultiTreasureDetailView extends Panel(UI_MultiTreasureDetailView) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_detailTxt.text = Lang.get('boommap_tips');
    this.m_detailBtn.onClick(this, this.showOrHide);
  }

  override onShown(): void {
    this.m_detail.visible = false;
  }

  private showOrHide(): void {
    const isShown = !this.m_detail.visible;
    this.scope.release();
    this.m_detail.visible = isShown;
    if (isShown) this.scope.listen(Stage.root, 'press', this.onPress);
  }

  /** A press outside of the button hides the rules. The button hides them itself when it is clicked. */
  private onPress({ target }: PointerInfo): void {
    if (target !== this.m_detailBtn) this.showOrHide();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_MultiTreasureDetailView.URL]: MultiTreasureDetailView;
  }
}
