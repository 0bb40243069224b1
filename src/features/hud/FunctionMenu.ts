import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import type { SystemOpenBtnRow } from '../../core/opening/openRules';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { registries } from '../../core/registries';
import { UI_MainBtn } from '../../gen/Main';
import type { Component } from '../../toolkit';

const COLUMNS = 4;
/** Value of `type` for functions that have no icon in the menu. */
const WITHOUT_ICON = 999;
const ICON_WIDTH = 56;
const ROW_HEIGHT = 65;
/** The x position of the middle of each column, in pixels. The first column is on the right. */
const COLUMN_MIDDLES = [256, 186, 116, 46];

/**
 * The function menu in the main window: icons that open windows, in four columns. An icon is visible when the player
 * can use its function.
 */
export class FunctionMenu {
  /** The table rows of the icons, for each column from top to bottom. */
  private readonly columns: SystemOpenBtnRow[][] = Array.from({ length: COLUMNS }, () => []);
  /** The icons that were created so far. The key is the id of the window that the icon opens. */
  private readonly icons = new Map<number, UI_MainBtn>();
  /** Ids of all windows that can have an icon in the menu. */
  private readonly windows = new Set<number>();
  /** Ids of the windows that the player can open. */
  private readonly openWindows = new Set<number>();
  /** Ids of the windows whose icons have a red dot. */
  private readonly redWindows = new Set<number>();
  /** Position of the menu when it is open, in pixels. */
  private readonly home: { x: number; y: number };

  constructor(private readonly place: Component) {
    this.home = { x: place.x, y: place.y };
    const rows = Object.values(ConfigData.ins().SystemOpenBtnInfo).sort(
      (a, b) => (a.pos2 || 0) - (b.pos2 || 0),
    );
    for (const row of rows) {
      const { subType, type, line, mid } = row;
      const isListed = subType === 0 && type !== WITHOUT_ICON && line >= 1 && line <= COLUMNS;
      if (!isListed || !registries.windows.get(mid)) continue;
      this.columns[line - 1].push(row);
      this.windows.add(mid);
    }
  }

  /** Whether any icon has a red dot. */
  get hasRed(): boolean {
    return this.redWindows.size > 0;
  }

  getIcon(window: number): UI_MainBtn | undefined {
    return this.icons.get(window);
  }

  /** Places the icons of all functions that the player can use. While the menu is folded, no new icons are created. */
  arrange(isFolded: boolean): void {
    const corner = this.place.parent?.toStage(this.home.x, this.home.y);
    for (const [column, rows] of this.columns.entries()) {
      const x = COLUMN_MIDDLES[column] - ICON_WIDTH / 2;
      let y = 0;
      for (const row of rows) {
        // Store the position for every icon, even if it isn't visible yet. When the function opens, its picture flies
        // there.
        if (corner) GConst.ICON_POS[`${row.style}`] = { x: corner.x + x, y: corner.y + y };
        if (!ViewOpenManager.ins().isOpenByWinId(row.mid, row.subType)) continue;
        this.openWindows.add(row.mid);
        if (!isFolded) this.showIcon(row, x, y);
        y += ROW_HEIGHT;
      }
    }
  }

  /** Updates the red dots on the icons. */
  checkRed(): void {
    for (const window of this.windows) {
      const isOpen = this.openWindows.has(window);
      const isRed = registries.icons.updateRed(window, isOpen);
      if (isOpen && isRed) this.redWindows.add(window);
      else this.redWindows.delete(window);
      this.showRed(window);
    }
  }

  private showIcon(row: SystemOpenBtnRow, x: number, y: number): void {
    const icon = this.icons.get(row.mid) ?? this.addIcon(row);
    icon?.setXY(x, y);
  }

  private addIcon(row: SystemOpenBtnRow): UI_MainBtn | null {
    const icon = UI_MainBtn.createInstance();
    if (!icon) return null;
    icon.icon = `ui://Main/btn_menu_${row.mid}`;
    icon.title = row.name;
    icon.data = row;
    icon.onClick(this, () => this.onIcon(row));
    this.icons.set(row.mid, icon);
    this.place.addChild(icon);
    this.showRed(row.mid);
    return icon;
  }

  private showRed(window: number): void {
    const icon = this.icons.get(window);
    if (icon) icon.m_isRed.selectedIndex = this.redWindows.has(window) ? 1 : 0;
  }

  /** Handles a click on an icon: opens its window, or runs what its feature has registered. */
  private onIcon(row: SystemOpenBtnRow): void {
    const windows = ViewOpenManager.ins();
    if (!windows.isOpenByWinId(row.mid, 0, 0, true)) return;
    const isHandled = registries.icons.runClick(row);
    if (!isHandled) windows.openWindow(row.mid);
  }
}
