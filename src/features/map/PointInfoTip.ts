import { BaseView } from '../../core/windows/BaseView';
import { type UI_GMItemBtn, UI_PointInfoTip } from '../../gen/Map';
import { MiniMap2 } from '../../play/minimap/MiniMap2';
import { npcPlaces, portPlaces } from './places';
import type { NodeData } from './TreeData';

/** What the list shows. These numbers are the data of the window. */
export const PlaceKind = { npcs: 1, portals: 2 } as const;

/** A small window that lists the NPCs or the portals of the map. A click on a place leads there. */
export class PointInfoTip extends BaseView<UI_PointInfoTip> {
  private places: readonly NodeData[] = [];
  /** Id of the NPC or portal to which the player was led last; 0 for none. */
  private chosenId = 0;

  constructor() {
    super(UI_PointInfoTip);
    this.isClearRes = false;
  }

  override InitUI(): void {
    const { m_list: list, m_closeButton, m_winFrame } = this.view;
    m_closeButton.onClick(this, this.hide);
    m_winFrame.m_closeButton.visible = false;
    list.itemRenderer = (index, item) => this.showPlace(index, item);
    list.listen('clickItem', this, ({ index }) => this.goTo(this.places[index]));
  }

  override onShown(): void {
    const showsNpcs = this.data === PlaceKind.npcs;
    this.view.m_winFrame.title = showsNpcs ? '地图NPC' : '区域入口';
    this.places = (showsNpcs ? npcPlaces() : portPlaces()) ?? [];
    this.chosenId = 0;
    this.view.m_list.numItems = this.places.length;
  }

  private showPlace(index: number, row: UI_GMItemBtn): void {
    const { text, icon, info } = this.places[index];
    row.title = text;
    row.icon = icon;
    row.m_sel.selectedIndex = info.id === this.chosenId ? 1 : 0;
  }

  private goTo({ info }: NodeData): void {
    MiniMap2.curMap.gotoPoint(info.x, info.y);
    this.chosenId = info.id;
    this.view.m_list.refresh();
  }
}
