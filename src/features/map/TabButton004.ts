import { type UI_MapPlace, UI_TabButton004 } from '../../gen/Map';
import { MiniMap2 } from '../../play/minimap/MiniMap2';
import type { UiObject } from '../../toolkit';
import type { TreeData } from './TreeData';

/** More places than these scroll. */
const MOST_ROWS = 7;
const GAP = 2;

/** A group of places in the map's window: it folds out to show them, and a click on one leads there. */
export class TabButton004 extends UI_TabButton004 {
  private tree: TreeData | null = null;
  private headHeight = 0;

  get value(): TreeData | null {
    return this.tree;
  }

  set datas(tree: TreeData) {
    this.tree = tree;
    this.title = tree.text;
    this.icon = tree.icon;
    this.isOpen = false;
  }

  get isOpen(): boolean {
    return this.selected;
  }

  set isOpen(value: boolean) {
    const { m_list: list, m_expanded, headHeight } = this;
    this.showSelected(value);
    m_expanded.selectedIndex = value ? 1 : 0;
    list.numItems = value ? (this.tree?.datas.length ?? 0) : 0;
    list.resizeToFit(MOST_ROWS);
    this.height = headHeight + (list.height > 0 ? list.height + GAP : 0);
  }

  /** Whether a click was on one of the places. */
  isClickList(stageX: number, stageY: number): boolean {
    const { m_list: list } = this;
    const { x, y } = list.fromStage(stageX, stageY);
    return x >= 0 && y >= 0 && x < list.width && y < list.height;
  }

  protected override onConstruct(): void {
    this.headHeight = this.height;
    this.m_list.itemRenderer = (index, item) => this.showPlace(index, item as UI_MapPlace);
  }

  private showPlace(index: number, row: UI_MapPlace & UiObject): void {
    const place = this.tree?.datas[index];
    if (!place) return;
    row.title = place.text;
    row.icon = place.icon;
    row.setClick(this, () => MiniMap2.curMap.gotoPoint(place.info.x, place.info.y));
  }
}
