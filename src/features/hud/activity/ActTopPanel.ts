import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Direction, MovieUIType } from '../../../core/kinds';
import { Observer } from '../../../core/Observer';
import type { SystemOpenBtnRow } from '../../../core/opening/openRules';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ResUrl } from '../../../core/ResUrl';
import { GuideWinVo } from '../../../core/records/GuideWinVo';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Tween } from '../../../engine';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import { UI_ActionBtn, UI_Top } from '../../../gen/Main';
import { WorldBossModel } from '../../../model/boss/WorldBossModel';
import { BossBloodEvent } from '../../../play/battle/BossBloodEvent';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';

const SECOND = 1000;
/** Pages of `m_state`. */
const State = { expanded: 0, collapsed: 1 } as const;

/** Values of the column `row`: the rows of the bar. */
const UPPER = 1;
const LOWER = 2;
/** Icons with this value are created, but never shown. */
const NOT_PLACED = -1;
const ROWS = [UPPER, LOWER, NOT_PLACED];
/** `sysType` of rows that never get an icon. */
const WITHOUT_ICON = 107;
/** Number of icons that a row keeps while the bar is collapsed. */
const KEPT_ICONS = 2;

/** Places of the icons, in pixels. */
const ICON_WIDTH = 68;
const FIRST_LINE_Y = 5;
const LINE_HEIGHT = 70;
/** More icons in a line would cover the player's picture. */
const ICONS_PER_LINE = 10;

const SLIDE_MS = 50;
/** Distance that a disappearing icon moves. */
const SLIDE_DISTANCE = 100;
/** The light around some icons. */
const LIGHT = { id: 5905, scale: 0.8 };
/** Vertical place of the text below an icon, for a text with two lines and for a text with one line. */
const TWO_LINES_Y = 43;
const ONE_LINE_Y = 57;

/** How far the arrow of a guide is moved at the button of the boss hall, and at the icon of the draws. */
const BOSS_ARROW_SHIFT = { x: 8, y: -20 };
const DRAW_ARROW_SHIFT = { x: 17, y: -20 };
/** Frames until the icons exist, after the bar has been expanded. */
const EXPAND_FRAMES = 2;

/** The icons of one row, by the ids of their windows. */
type Icons = Map<number, UI_ActionBtn>;

function isSame(icons: Icons | undefined, others: Icons | undefined): boolean {
  if (icons?.size !== others?.size) return false;
  return [...(icons ?? [])].every(([window, icon]) => others?.get(window) === icon);
}

const rowOf = (icon: UI_ActionBtn) => icon.data as SystemOpenBtnRow;

/** Whether there is something that a click on the icon could open, and its feature shows the icon now. */
function isIconShown(window: number): boolean {
  const { icons, windows } = registries;
  const canOpen = windows.get(window) !== undefined || icons.hasOwnClick(window);
  return canOpen && icons.isShown(window);
}

/** The icon bar: the icons of activities and offers, beside the small map. */
export class ActTopPanel extends UI_Top {
  /** The right edge of the first icon. The others follow to its left. */
  baseX = 450;
  /** Whether the health of a boss is about to be shown. The bar is collapsed then. */
  private isBossComing = false;
  /** Whether the player is on the map of a world boss. There the bar always stays collapsed. */
  private isOnBossMap = false;
  /** The visible icons, by row. */
  private icons = new Map<number, Icons>(ROWS.map((row) => [row, new Map()]));
  /** All icons that were created so far, by the keys of their table rows. */
  private readonly created = new Map<number, UI_ActionBtn>();

  initPanel(): void {
    const bus = Observer.ins();
    registries.icons.refreshed.add(() => this.upIconList());
    registries.icons.placeOf = (window) => this.getBtnByWinId(window)?.toStage(0, 0);
    bus.register(BossBloodEvent.UPDATE_ICON_STATE, this, this.onBossHealth);
    bus.register(GameEvent.CHANGE_MAP, this, this.onMap);
    bus.register(GameEvent.GUIDE_NEW_COME, this, this.onGuide);
    this.m_BattetBoss.onClick(this, () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHT));
    this.m_state.listen('change', this, this.onState);
    TimerManager.loop(SECOND, this, this.onUpdateBtnTime);
    this.onState();
  }

  /** Shows the icons that are open now, with their red dots. */
  upIconList(): void {
    this.updateIcons();
    this.upRed();
  }

  upRed(): void {
    for (const icons of this.icons.values()) for (const icon of icons.values()) this.updateRed(icon);
  }

  updateRed(icon: UI_ActionBtn): void {
    icon.m_isRed.selectedIndex = registries.icons.updateRed(rowOf(icon).mid) ? 1 : 0;
  }

  /** Returns the icon that opens a window; `undefined` if it isn't visible. */
  getBtnByWinId(window: number): UI_ActionBtn | undefined {
    return ROWS.map((row) => this.icons.get(row)?.get(window)).find(Boolean);
  }

  /** Removes an icon at once. */
  hidBtn(window: number, row: number): void {
    const icon = this.icons.get(row)?.get(window);
    if (!icon) return;
    this.icons.get(row)?.delete(window);
    Tween.kill(icon);
    icon.removeSelf();
    this.renderBtn();
  }

  /** The bar has been expanded or collapsed. */
  private onState(): void {
    if (this.m_state.selectedIndex === State.expanded) this.m_t0.play();
    else this.m_t0.playBackwards();
    this.updateIcons();
    registries.icons.refresh();
  }

  // Which icons are shown

  private updateIcons(): void {
    const isCollapsed = this.m_state.selectedIndex === State.collapsed;
    const openRows: SystemOpenBtnRow[] = [];
    for (const row of ViewOpenManager.ins().getActIconList(isCollapsed)) {
      if (!isIconShown(row.mid)) this.hidBtn(row.mid, row.row ?? 0);
      else if (row.sysType !== WITHOUT_ICON) openRows.push(row);
    }
    const next = new Map<number, Icons>();
    for (const place of ROWS) {
      const rows = openRows.filter(({ row }) => row === place);
      const shownRows = isCollapsed && place !== NOT_PLACED ? rows.slice(0, KEPT_ICONS) : rows;
      next.set(place, this.getIcons(place, shownRows));
    }
    this.replaceIcons(next);
  }

  /**
   * Returns the icons of these table rows. Those that are visible in this place stay; others are created if necessary.
   */
  private getIcons(place: number, rows: readonly SystemOpenBtnRow[]): Icons {
    const visible = this.icons.get(place);
    return new Map(rows.map((row) => [row.mid, visible?.get(row.mid) ?? this.getIcon(row)]));
  }

  /** Lets the icons that are no longer shown disappear, and places the others. */
  private replaceIcons(next: Map<number, Icons>): void {
    const before = this.icons;
    if (ROWS.every((place) => isSame(before.get(place), next.get(place)))) return;
    this.icons = next;
    const staying = new Set([...next.values()].flatMap((icons) => [...icons.values()]));
    for (const icons of before.values())
      for (const icon of icons.values()) if (!staying.has(icon)) this.slideOut(icon);
    this.renderBtn();
  }

  private getIcon(row: SystemOpenBtnRow): UI_ActionBtn {
    const icon = this.created.get(row.key) ?? this.createIcon(row);
    this.created.set(row.key, icon);
    return icon;
  }

  private createIcon(row: SystemOpenBtnRow): UI_ActionBtn {
    const icon = UI_ActionBtn.createInstance();
    if (!icon) throw new Error('no icon for the activity bar');
    icon.data = row;
    icon.title = row.name;
    icon.icon = ResUrl.getUiImageUrl(`icon_activity_${row.style}_1`, 'main_icon');
    if (row.eff) this.addLight(icon);
    icon.onClick(this, () => this.open(row));
    return icon;
  }

  private addLight(icon: UI_ActionBtn): void {
    const movie = PoolAnimation.createUIMovie();
    movie.name = 'eff';
    movie.moveTo(icon.width / 2, icon.height / 2 - 10);
    movie.scale.set(LIGHT.scale);
    movie.play(LIGHT.id, MovieUIType.EffUI, true);
    icon.m_eff.addChild(movie);
  }

  // Where the icons are

  /** Places all icons. The upper row has the first line. Icons that don't fit into it begin the next line. */
  private renderBtn(): void {
    const upper = this.sortIcons(UPPER);
    const others = [...upper.slice(ICONS_PER_LINE), ...this.sortIcons(LOWER)];
    const lines = [upper.slice(0, ICONS_PER_LINE)];
    for (let start = 0; start < others.length; start += ICONS_PER_LINE)
      lines.push(others.slice(start, start + ICONS_PER_LINE));
    const filledLines = lines.filter(({ length }) => length > 0);
    for (const [i, line] of filledLines.entries()) this.placeLine(line, FIRST_LINE_Y + i * LINE_HEIGHT);
  }

  private sortIcons(row: number): UI_ActionBtn[] {
    return [...(this.icons.get(row)?.values() ?? [])].sort((a, b) => rowOf(a).pos - rowOf(b).pos);
  }

  private placeLine(icons: readonly UI_ActionBtn[], y: number): void {
    for (const [i, icon] of icons.entries()) {
      const x = this.baseX - ICON_WIDTH * (i + 1);
      Tween.kill(icon);
      icon.alpha = 1;
      if (icon.parent) {
        Tween.to(icon, { x, y }, SLIDE_MS);
      } else {
        icon.setXY(x, y);
        this.addChild(icon);
      }
      this.showTime(icon);
    }
  }

  private slideOut(icon: UI_ActionBtn): void {
    if (!icon.parent) return;
    Tween.kill(icon);
    Tween.to(icon, { x: icon.x + SLIDE_DISTANCE, alpha: 0 }, SLIDE_MS, { onEnd: () => icon.removeSelf() });
  }

  // The texts below the icons

  private onUpdateBtnTime(): void {
    for (const row of [UPPER, LOWER])
      for (const icon of this.icons.get(row)?.values() ?? []) this.showTime(icon);
  }

  private showTime(icon: UI_ActionBtn): void {
    const { mid, name } = rowOf(icon);
    const text = registries.icons.time(mid);
    // Two lines need the room of the name.
    const hasTwoLines = text.includes('<br>');
    icon.title = hasTwoLines ? '' : name;
    icon.m_timetxt.y = hasTwoLines ? TWO_LINES_Y : ONE_LINE_Y;
    icon.m_timetxt.text = text;
    icon.m_timetxt.visible = text !== '';
  }

  private open(row: SystemOpenBtnRow): void {
    const isHandled = registries.icons.runClick(row);
    if (!isHandled) ViewOpenManager.ins().openWindow(row.mid);
    const icon = this.getBtnByWinId(row.mid);
    if (icon) this.updateRed(icon);
  }

  // The bar is collapsed where the health of a boss is shown

  private get isBossShown(): boolean {
    return WindowManager.ins().isShow(GConst.WINDOW_MODULE_BOSS_BLOOD);
  }

  private onBossHealth(isShown: boolean): void {
    this.isBossComing = isShown;
    if (this.isBossShown) this.m_state.selectedIndex = State.collapsed;
    TimerManager.clear(this, this.updateState);
    TimerManager.once(SECOND, this, this.updateState);
  }

  private onMap(): void {
    const isOnBossMap = WorldBossModel.ins().isWorldBossMap();
    if (isOnBossMap === this.isOnBossMap) return;
    this.isOnBossMap = isOnBossMap;
    this.updateState();
  }

  private updateState(): void {
    const isCollapsed = this.isBossComing || this.isBossShown || this.isOnBossMap;
    this.m_state.selectedIndex = isCollapsed ? State.collapsed : State.expanded;
  }

  // Arrows of guides

  private onGuide(guide: unknown): void {
    if (!(guide instanceof GuideWinVo)) return;
    if (guide.hasWin(GConst.WINDOW_MODULE_ACT))
      TimerManager.frameOnce(EXPAND_FRAMES, this, this.pointAtDraws);
    else if (guide.hasWin(GConst.WINDOW_MODULE_BOSSFIGHT)) this.pointAt(this.m_BattetBoss, BOSS_ARROW_SHIFT);
  }

  private pointAtDraws(): void {
    this.m_state.selectedIndex = State.expanded;
    const icon = this.getBtnByWinId(GConst.WINDOW_HUANGSHENG_DRAW);
    if (icon?.parent) this.pointAt(icon, DRAW_ARROW_SHIFT);
  }

  private pointAt(icon: UI_ActionBtn, shift: { x: number; y: number }): void {
    const arrow = TaskGuideManager.ins().showGuide(icon, Direction.bottom);
    if (!arrow) return;
    const { x, y } = arrow.toStage(shift.x, shift.y);
    const place = this.fromStage(x, y);
    this.addChild(arrow);
    arrow.setXY(place.x, place.y);
  }
}
