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
/** Pages of the bar's layout (`m_state`). */
const State = { expanded: 0, collapsed: 1 } as const;

/** Values of the column `row`, which says in which row of the bar an icon is. */
const UPPER = 1;
const LOWER = 2;
/** Value of the column `row` for icons that are created but never shown. */
const NOT_PLACED = -1;
const ROWS = [UPPER, LOWER, NOT_PLACED];
/** Value of `sysType` for functions that have no icon. */
const WITHOUT_ICON = 107;
/** While the bar is collapsed, each row still shows this number of icons. */
const KEPT_ICONS = 2;

/** Sizes and positions of the icons, in pixels. */
const ICON_WIDTH = 68;
const FIRST_LINE_Y = 5;
const LINE_HEIGHT = 70;
/** Number of icons in a line. With more, they would cover the player's picture. */
const ICONS_PER_LINE = 10;

const SLIDE_MS = 50;
/** An icon moves this many pixels while it disappears. */
const SLIDE_DISTANCE = 100;
/** Id and size of the animation around some icons. */
const LIGHT = { id: 5905, scale: 0.8 };
/** The y position of the text below an icon, in pixels. It depends on whether the text has two lines or one. */
const TWO_LINES_Y = 43;
const ONE_LINE_Y = 57;

/**
 * How far the arrow of a guide is moved from its normal position, in pixels: at the button for bosses, and at the
 * icon for draws.
 */
const BOSS_ARROW_SHIFT = { x: 8, y: -20 };
const DRAW_ARROW_SHIFT = { x: 17, y: -20 };
/** Number of frames that pass between the expansion of the bar and the creation of its icons. */
const EXPAND_FRAMES = 2;

/** The icons in one row. The key is the id of the window that the icon opens. */
type Icons = Map<number, UI_ActionBtn>;

function isSame(icons: Icons | undefined, others: Icons | undefined): boolean {
  if (icons?.size !== others?.size) return false;
  return [...(icons ?? [])].every(([window, icon]) => others?.get(window) === icon);
}

const rowOf = (icon: UI_ActionBtn) => icon.data as SystemOpenBtnRow;

/** Whether an icon is shown: a click on it must be able to open something, and its feature must want to show it now. */
function isIconShown(window: number): boolean {
  const { icons, windows } = registries;
  const canOpen = windows.get(window) !== undefined || icons.hasOwnClick(window);
  return canOpen && icons.isShown(window);
}

/** The icon bar at the top of the main window, with icons for activities and offers. */
export class ActTopPanel extends UI_Top {
  /** The x position of the right edge of the first icon. The next icons are to the left of it. */
  baseX = 450;
  /** True if the health of a boss will be shown in a moment. The bar is collapsed to make room. */
  private isBossComing = false;
  /** Whether the player is on the map of a world boss. The bar is always collapsed there. */
  private isOnBossMap = false;
  /** The visible icons of each row. */
  private icons = new Map<number, Icons>(ROWS.map((row) => [row, new Map()]));
  /** All icons that were created so far. The key is the key of the icon's table row. */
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

  /** Updates which icons are visible, and their red dots. */
  upIconList(): void {
    this.updateIcons();
    this.upRed();
  }

  upRed(): void {
    for (const icons of this.icons.values()) {
      for (const icon of icons.values()) this.updateRed(icon);
    }
  }

  updateRed(icon: UI_ActionBtn): void {
    icon.m_isRed.selectedIndex = registries.icons.updateRed(rowOf(icon).mid) ? 1 : 0;
  }

  /** The icon that opens this window; undefined if it isn't visible. */
  getBtnByWinId(window: number): UI_ActionBtn | undefined {
    return ROWS.map((row) => this.icons.get(row)?.get(window)).find(Boolean);
  }

  /** Removes an icon immediately, without an animation. */
  hidBtn(window: number, row: number): void {
    const icon = this.icons.get(row)?.get(window);
    if (!icon) return;
    this.icons.get(row)?.delete(window);
    Tween.kill(icon);
    icon.removeSelf();
    this.renderBtn();
  }

  /** Called when the bar was expanded or collapsed. */
  private onState(): void {
    if (this.m_state.selectedIndex === State.expanded) this.m_t0.play();
    else this.m_t0.playBackwards();
    this.updateIcons();
    registries.icons.refresh();
  }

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
   * Returns the icons for these table rows. Uses the icons that are already visible in this row of the bar, and
   * creates the others if necessary.
   */
  private getIcons(place: number, rows: readonly SystemOpenBtnRow[]): Icons {
    const visible = this.icons.get(place);
    return new Map(rows.map((row) => [row.mid, visible?.get(row.mid) ?? this.getIcon(row)]));
  }

  /**
   * Replaces the visible icons: those that aren't needed any more disappear, and the others move to their new
   * positions.
   */
  private replaceIcons(next: Map<number, Icons>): void {
    const before = this.icons;
    if (ROWS.every((place) => isSame(before.get(place), next.get(place)))) return;
    this.icons = next;
    const staying = new Set([...next.values()].flatMap((icons) => [...icons.values()]));
    for (const icons of before.values()) {
      for (const icon of icons.values()) {
        if (!staying.has(icon)) this.slideOut(icon);
      }
    }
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

  /**
   * Moves all icons to their positions. The upper row of icons fills the first line. Icons that don't fit there
   * continue in the next line.
   */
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

  private onUpdateBtnTime(): void {
    for (const row of [UPPER, LOWER]) {
      for (const icon of this.icons.get(row)?.values() ?? []) this.showTime(icon);
    }
  }

  private showTime(icon: UI_ActionBtn): void {
    const { mid, name } = rowOf(icon);
    const text = registries.icons.time(mid);
    // A text with two lines also needs the place where the icon's name normally is.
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

  // The next methods collapse the bar when the health of a boss is shown in its place.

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

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Top.URL]: ActTopPanel;
  }
}
