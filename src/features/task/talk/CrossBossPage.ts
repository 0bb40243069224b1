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
  /** The turn for which the map is. */
  enterMapLv: number;
  dropShow: readonly number[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    KuaFuBoss: Table<CrossBossRow>;
  }
}

/** Key of the opening rule of these bosses. */
const FUNCTION = 119;
const [OWN, OTHERS] = ['#22BB11', '#999999'];

/** Maps with bosses that players of all servers hunt: each turn has its own. */
export class CrossBossPage {
  private drops: readonly number[] = [];
  private map = 0;

  constructor(private readonly view: UI_talkPanel) {
    view.m_rewardView.renderOwner = this;
    view.m_rewardView.itemRenderer = this.showDrop;
    for (const line of this.lines) line.listen('link', this, () => this.go(line));
  }

  show(): void {
    const isOpen = ViewOpenManager.ins().isOpenByOnlyId(FUNCTION);
    const turn = RoleModel.ins().info.zslevel;
    const rows = Object.values(ConfigData.ins().KuaFuBoss);
    this.view.m_c3.selectedIndex = isOpen ? 1 : 0;
    this.drops = [];
    this.map = 0;
    for (const [i, line] of this.lines.entries()) {
      const row = rows[i];
      line.visible = row !== undefined;
      if (!row) continue;
      const isOwn = isOpen && row.enterMapLv === turn;
      const name = ConfigData.ins().WorldMapInfo[row.mapId]?.areaName ?? '';
      line.text = `<a href='ee'><font color='${isOwn ? OWN : OTHERS}'>${name}（${row.enterMapLv}转可进入）</font></a>`;
      line.grayed = !isOwn;
      if (!isOwn) continue;
      this.drops = row.dropShow;
      this.map = row.mapId;
    }
    this.view.m_rewardView.numItems = this.drops.length;
  }

  private get lines() {
    const { view } = this;
    return [
      ...[view.m_map1, view.m_map2, view.m_map3, view.m_map4, view.m_map5],
      ...[view.m_map6, view.m_map7, view.m_map8, view.m_map9, view.m_map10],
    ];
  }

  private go(line: UiObject): void {
    if (!line.grayed && this.map > 0) SceneService.ins().goOtherMap(this.map, 1, 1);
  }

  private showDrop(index: number, cell: UiObject): void {
    (cell as ItemGrid).setData(itemOf(this.drops[index]));
  }
}
