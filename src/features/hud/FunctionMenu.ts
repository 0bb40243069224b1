import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import type { SystemOpenBtnRow } from '../../core/opening/openRules';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { registries } from '../../core/registries';
import { UI_MainBtn } from '../../gen/Main';
import type { Component } from '../../toolkit';

const COLUMNS = 4;
/** Kind of rows that are never in the menu. */
const NEVER = 999;
const ROW_HEIGHT = 65;
/** Middle of the columns, from the first at the right to the last at the left. */
const MIDDLES = [256, 186, 116, 46];

/** The icons of the windows, in columns that grow as the player's functions open. */
export class FunctionMenu {
  private readonly columns: SystemOpenBtnRow[][] = Array.from({ length: COLUMNS }, () => []);
  private readonly icons = new Map<number, UI_MainBtn>();

  /** Where the menu stands while it is open; folding moves it. */
  private readonly home: { x: number; y: number };

  constructor(private readonly place: Component) {
    this.home = { x: place.x, y: place.y };
    const rows = Object.values(ConfigData.ins.SystemOpenBtnInfo).sort((one, other) => one.pos2 - other.pos2);
    for (const row of rows) {
      const { subType, type, line, mid } = row;
      const isListed = subType === 0 && type !== NEVER && line >= 1 && line <= COLUMNS;
      if (!isListed || !registries.windows.get(mid)) continue;
      const icon = UI_MainBtn.createInstance();
      if (!icon) continue;
      icon.icon = `ui://Main/btn_menu_${mid}`;
      icon.title = row.name;
      icon.data = row;
      icon.onClick(this, () => this.open(row));
      this.columns[line - 1].push(row);
      this.icons.set(mid, icon);
    }
  }

  /** Whether any of the icons has a red dot. */
  get hasRed(): boolean {
    return [...this.icons.values()].some((icon) => icon.m_isRed.selectedIndex === 1);
  }

  getIcon(window: number): UI_MainBtn | undefined {
    return this.icons.get(window);
  }

  /** Icons of windows that are still closed leave no gap. */
  arrange(): void {
    for (const [column, rows] of this.columns.entries()) {
      const open = rows.filter(({ mid, subType }) => ViewOpenManager.ins.isOpenByWinId(mid, subType));
      for (const [k, { mid }] of open.entries()) {
        const icon = this.icons.get(mid);
        if (!icon) continue;
        this.place.addChild(icon);
        icon.setXY(MIDDLES[column] - icon.width / 2, ROW_HEIGHT * k);
      }
    }
    this.publishPlaces();
  }

  /** Asks the features whose windows are open for their red marks. */
  checkRed(): void {
    for (const [window, icon] of this.icons) {
      const isSeen = icon.parent !== null;
      const isRed = registries.icons.hasRed(window, isSeen);
      icon.m_isRed.selectedIndex = isSeen && isRed ? 1 : 0;
    }
  }

  /** Where icons of new functions fly to: the place that theirs has while the menu is open. */
  private publishPlaces(): void {
    const { home, place } = this;
    for (const icon of this.icons.values()) {
      const at = place.parent?.toStage(home.x + icon.x, home.y + icon.y);
      if (at) GConst.ICON_POS[`${(icon.data as SystemOpenBtnRow).style}`] = at;
    }
  }

  private open(row: SystemOpenBtnRow): void {
    const { ins: windows } = ViewOpenManager;
    if (windows.isOpenByWinId(row.mid, 0, 0, true) && !registries.icons.open(row))
      windows.openWindow(row.mid);
  }
}
