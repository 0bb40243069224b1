import { type UI_MapPlace, UI_TabButton004 } from '../../gen/Map';
import { MiniMap2 } from '../../play/minimap/MiniMap2';
import type { UiObject } from '../../toolkit';
import type { TreeData } from './TreeData';

/** If a group has more places than this, its list can be scrolled. */
const MAX_VISIBLE_PLACES = 7;
/** Pixels below the list of places. */
const GAP = 2;

/** A group of places in the window of the map. When it is open, it lists the places; a click on one leads there. */
export class TabButton004 extends UI_TabButton004 {
  private tree: TreeData | null = null;
  /** Height of the group while it is closed. */
  private closedHeight = 0;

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

  set isOpen(isOpen: boolean) {
    const { m_list: list, m_expanded, closedHeight } = this;
    this.showSelected(isOpen);
    m_expanded.selectedIndex = isOpen ? 1 : 0;
    list.numItems = isOpen ? (this.tree?.datas.length ?? 0) : 0;
    list.resizeToFit(MAX_VISIBLE_PLACES);
    this.height = list.height > 0 ? closedHeight + list.height + GAP : closedHeight;
  }

  /** Whether a point on the stage lies in the list of places. */
  isClickList(stageX: number, stageY: number): boolean {
    const list = this.m_list;
    const { x, y } = list.fromStage(stageX, stageY);
    return x >= 0 && y >= 0 && x < list.width && y < list.height;
  }

  protected override onConstruct(): void {
    this.closedHeight = this.height;
    this.m_list.itemRenderer = (index, item) => this.showPlace(index, item);
  }

  private showPlace(index: number, row: UI_MapPlace & UiObject): void {
    const place = this.tree?.datas[index];
    if (!place) return;
    row.title = place.text;
    row.icon = place.icon;
    row.setClick(this, () => MiniMap2.curMap.gotoPoint(place.info.x, place.info.y));
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_TabButton004.URL]: TabButton004;
  }
}
