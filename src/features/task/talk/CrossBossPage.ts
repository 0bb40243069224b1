import { ConfigData, type Table } from '../../../core/ConfigData';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import type { UI_talkPanel } from '../../../gen/TalkNpc';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import type { UiObject } from '../../../toolkit';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { SceneService } from '../../../world/SceneService';

interface CrossBossRow {
  id: number;
  mapId: number;
  /** The reincarnation level that a player must have to enter the map. */
  enterMapLv: number;
  /** Ids of the items that the bosses can drop. */
  dropShow: readonly number[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    KuaFuBoss: Table<CrossBossRow>;
  }
}

/** Key of the rule that says when the cross-server bosses open. Players of several servers fight them. */
const CROSS_BOSSES = 119;

/** Colours of the map names: the map that the player may enter, and the others. */
const OPEN = '#22BB11';
const CLOSED = '#999999';

/** A page in the talk with an NPC. It lists the maps of the cross-server bosses, one for each reincarnation level. */
export class CrossBossPage {
  private drops: readonly number[] = [];
  /** Id of the map that the player may enter; 0 for none. */
  private map = 0;

  constructor(private readonly view: UI_talkPanel) {
    view.m_rewardView.renderOwner = this;
    view.m_rewardView.itemRenderer = this.showDrop;
    for (const line of this.lines) line.listen('link', this, () => this.enter(line));
  }

  show(): void {
    const isOpen = ViewOpenManager.ins().isOpenByOnlyId(CROSS_BOSSES);
    const { zslevel } = RoleModel.ins().info;
    const rows = Object.values(ConfigData.ins().KuaFuBoss);
    this.view.m_c3.selectedIndex = isOpen ? 1 : 0;
    this.drops = [];
    this.map = 0;
    for (const [i, line] of this.lines.entries()) {
      const row = rows[i];
      line.visible = row !== undefined;
      if (!row) continue;
      const mayEnter = isOpen && row.enterMapLv === zslevel;
      const name = ConfigData.ins().WorldMapInfo[row.mapId]?.areaName ?? '';
      const label = `${name}（${row.enterMapLv}转可进入）`;
      line.text = `<a href='ee'><font color='${mayEnter ? OPEN : CLOSED}'>${label}</font></a>`;
      line.grayed = !mayEnter;
      if (!mayEnter) continue;
      this.drops = row.dropShow;
      this.map = row.mapId;
    }
    this.view.m_rewardView.numItems = this.drops.length;
  }

  /** The text fields for the maps. */
  private get lines() {
    const { view } = this;
    return [
      view.m_map1,
      view.m_map2,
      view.m_map3,
      view.m_map4,
      view.m_map5,
      view.m_map6,
      view.m_map7,
      view.m_map8,
      view.m_map9,
      view.m_map10,
    ];
  }

  private enter(line: UiObject): void {
    if (!line.grayed && this.map > 0) SceneService.ins().goOtherMap(this.map, 1, 1);
  }

  private showDrop(index: number, cell: ItemGrid): void {
    cell.setData(itemOf(this.drops[index]));
  }
}
