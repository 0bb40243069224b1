import { UI_FurnaceResolvePanel } from '../../../gen/Furnace';
import type { DecomposePanel } from './DecomposePanel';

/** The tab of the furnace on which items are taken apart. */
export class ResolvePanel extends UI_FurnaceResolvePanel {
  onAdd(_tab = -1): void {
    this.panel.initPanel();
    this.panel.onAdd();
  }

  onRemove(): void {
    this.panel.onRemove();
  }

  private get panel(): DecomposePanel {
    return this.m_viewDecompose;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FurnaceResolvePanel.URL]: ResolvePanel;
  }
}
