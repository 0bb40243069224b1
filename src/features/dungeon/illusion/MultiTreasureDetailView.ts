import { Lang } from '../../../core/texts/Lang';
import { Panel } from '../../../core/windows/Panel';
import { Stage } from '../../../engine';
import { UI_MultiTreasureDetailView } from '../../../gen/Main';

/** Tells the rules of the illusion realm beside the way out of it; a click anywhere puts them away. */
export class MultiTreasureDetailView extends Panel(UI_MultiTreasureDetailView) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_detailTxt.text = Lang.get('boommap_tips');
    this.m_detailBtn.onClick(this, this.turn);
  }

  override onShown(): void {
    this.m_detail.visible = false;
  }

  private turn(): void {
    const isShown = !this.m_detail.visible;
    this.scope.release();
    this.m_detail.visible = isShown;
    if (!isShown) return;
    this.scope.listen(Stage.root, 'press', ({ target }) => {
      if (target !== this.m_detailBtn) this.turn();
    });
  }
}
