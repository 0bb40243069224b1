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
const ICON_WIDTH = 56;
const ROW_HEIGHT = 65;
/** Middle of the columns, from the first at the right to the last at the left. */
const MIDDLES = [256, 186, 116, 46];

/** The icons of the windows, in columns that grow as the player's functions open. */
export class FunctionMenu {
  private readonly columns: SystemOpenBtnRow[][] = Array.from({ length: COLUMNS }, () => []);
  /** Icons are made when the menu first shows them. */
  private readonly icons = new Map<number, UI_MainBtn>();
  /** The windows of the menu, and which of them are open and have a red dot. */
  private readonly windows = new Set<number>();
  private readonly open = new Set<number>();
  private readonly red = new Set<number>();

  /** Where the menu stands while it is open; folding moves it. */
  private readonly home: { x: number; y: number };

  constructor(private readonly place: Component) {
    this.home = { x: place.x, y: place.y };
    const rows = Object.values(ConfigData.ins().SystemOpenBtnInfo).sort(
      (one, other) => one.pos2 - other.pos2,
    );
    for (const row of rows) {
      const { subType, type, line, mid } = row;
      const isListed = subType === 0 && type !== NEVER && line >= 1 && line <= COLUMNS;
      if (!isListed || !registries.windows.get(mid)) continue;
      this.columns[line - 1].push(row);
      this.windows.add(mid);
    }
  }

  /** Whether any of the icons has a red dot. */
  get hasRed(): boolean {
    return this.red.size > 0;
  }

  getIcon(window: number): UI_MainBtn | undefined {
    return this.icons.get(window);
  }

  /** Icons of windows that are still closed leave no gap. */
  arrange(isFolded: boolean): void {
    const corner = this.place.parent?.toStage(this.home.x, this.home.y);
    for (const [column, rows] of this.columns.entries()) {
      const x = MIDDLES[column] - ICON_WIDTH / 2;
      let y = 0;
      for (const row of rows) {
        // Icons of new functions fly to the place that theirs has, or will have, in the open menu.
        if (corner) GConst.ICON_POS[`${row.style}`] = { x: corner.x + x, y: corner.y + y };
        if (!ViewOpenManager.ins().isOpenByWinId(row.mid, row.subType)) continue;
        this.open.add(row.mid);
        if (!isFolded) this.showIcon(row, x, y);
        y += ROW_HEIGHT;
      }
    }
  }

  /** Asks the features whose windows are open for their red marks. */
  checkRed(): void {
    for (const window of this.windows) {
      const isOpen = this.open.has(window);
      if (registries.icons.hasRed(window, isOpen) && isOpen) this.red.add(window);
      else this.red.delete(window);
      this.showRed(window);
    }
  }

  private showIcon(row: SystemOpenBtnRow, x: number, y: number): void {
    const icon = this.icons.get(row.mid) ?? this.makeIcon(row);
    icon?.setXY(x, y);
  }

  private makeIcon(row: SystemOpenBtnRow): UI_MainBtn | null {
    const icon = UI_MainBtn.createInstance();
    if (!icon) return null;
    icon.icon = `ui://Main/btn_menu_${row.mid}`;
    icon.title = row.name;
    icon.data = row;
    icon.onClick(this, () => this.openWindow(row));
    this.icons.set(row.mid, icon);
    this.place.addChild(icon);
    this.showRed(row.mid);
    return icon;
  }

  private showRed(window: number): void {
    const icon = this.icons.get(window);
    if (icon) icon.m_isRed.selectedIndex = this.red.has(window) ? 1 : 0;
  }

  private openWindow(row: SystemOpenBtnRow): void {
    const windows = ViewOpenManager.ins();
    if (windows.isOpenByWinId(row.mid, 0, 0, true) && !registries.icons.runClick(row))
      windows.openWindow(row.mid);
  }
}
