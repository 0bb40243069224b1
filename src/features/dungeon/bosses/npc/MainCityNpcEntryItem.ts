/*
 * Keeps the id of the map last given to the row, so that one click handler, registered at
 * construction, serves whichever map the row shows.
 */
import { GConst } from '../../../../core/GConst';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { UI_BossnpcListItem } from '../../../../gen/Bossnpc';
import type { BossFightMapRow } from '../../../../model/boss/records';
import { BattleBossModel } from '../BattleBossModel';

/** A row of `BossNpcClickView`: a map to which an NPC leads. */
export class MainCityNpcEntryItem extends UI_BossnpcListItem {
  private map = 0;

  setData({ mapId, name, level }: BossFightMapRow): void {
    this.map = mapId;
    this.m_mapname1.text = name;
    this.m_maplimit1.text = level;
    this.m_c1.selectedIndex = BattleBossModel.ins().canEnter(mapId) ? 1 : 0;
  }

  protected override onConstruct(): void {
    this.m_goBtn.onClick(this, this.openMap);
  }

  /** Opens the window that describes the map. */
  private openMap(): void {
    // `BossnpcView` reads the map at index 1. The third element is absent, so entering can still
    // start a hunt for the boss selected earlier.
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHTNPC, [null, this.map]);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_BossnpcListItem.URL]: MainCityNpcEntryItem;
  }
}
