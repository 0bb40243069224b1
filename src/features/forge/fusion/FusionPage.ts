import { ForgeEvent } from '../../../core/events/ForgeEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { Panel } from '../../../core/windows/Panel';
import { UI_merge } from '../../../gen/Furnace';
import { MergeModel } from '../../../model/equipment/MergeModel';
import { Tabs } from '../../../ui/Tabs';

/**
 * The tab of the furnace for fusions (extra attributes that a piece gets from a material). The player makes, recasts
 * and splits them here.
 */
export class FusionPage extends Panel(UI_merge) {
  private tabs!: Tabs;

  override onShown(data?: unknown): void {
    const subTab = (data as { subTab?: number } | null | undefined)?.subTab ?? 0;
    this.tabs.open(this.scope, null, subTab);
    for (const event of [ForgeEvent.UPDATE_RECAST_RED, operationEvents.THE_RED_UPDATE])
      this.scope.on(event, () => this.scope.inNextFrame(this.refreshReds));
  }

  protected override onConstruct(): void {
    this.tabs = new Tabs(this.m_subTab, [
      {
        page: this.m_mergePanel,
        button: this.m_subTab1,
        red: () => MergeModel.ins().hasMergeRed(),
      },
      {
        page: this.m_recastPanel,
        button: this.m_subTab2,
        red: () => MergeModel.ins().getRecastRed(),
      },
      { page: this.m_splitPanel, button: this.m_subTab3 },
    ]);
  }

  /** Updates the red dots of the pages. */
  private refreshReds(): void {
    this.tabs.refresh();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_merge.URL]: FusionPage;
  }
}
