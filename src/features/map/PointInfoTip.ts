import { BaseView } from '../../core/windows/BaseView';
import { type UI_GMItemBtn, UI_PointInfoTip } from '../../gen/Map';
import { MiniMap2 } from '../../play/minimap/MiniMap2';
import type { ItemClick } from '../../toolkit';
import { npcPlaces, portPlaces } from './places';
import type { NodeData } from './TreeData';

const NPCS = 1;

/** A small list of the map's townspeople (`data` 1) or portals. */
export class PointInfoTip extends BaseView<UI_PointInfoTip> {
  private places: readonly NodeData[] = [];
  /** Of the place that the player goes to. */
  private chosen = 0;

  constructor() {
    super(UI_PointInfoTip);
    this.isClearRes = false;
  }

  override InitUI(): void {
    const { m_list: list, m_closeButton, m_winFrame } = this.view;
    m_closeButton.onClick(this, this.hide);
    m_winFrame.m_closeButton.visible = false;
    list.itemRenderer = (index, item) => this.showPlace(index, item as UI_GMItemBtn);
    list.listen<ItemClick>('clickItem', this, ({ index }) => this.go(this.places[index]));
  }

  override onShown(): void {
    const isNpcs = this.data === NPCS;
    this.view.m_winFrame.title = isNpcs ? '地图NPC' : '区域入口';
    this.places = (isNpcs ? npcPlaces() : portPlaces()) ?? [];
    this.chosen = 0;
    this.view.m_list.numItems = this.places.length;
  }

  private showPlace(index: number, row: UI_GMItemBtn): void {
    const { text, icon, info } = this.places[index];
    row.title = text;
    row.icon = icon;
    row.m_sel.selectedIndex = info.id === this.chosen ? 1 : 0;
  }

  private go({ info }: NodeData): void {
    MiniMap2.curMap.gotoPoint(info.x, info.y);
    this.chosen = info.id;
    this.view.m_list.refresh();
  }
}
