import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Direction, MovieUIType } from '../../../core/kinds';
import { type EventName, Observer } from '../../../core/Observer';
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
const State = { expanded: 0, collapsed: 1 } as const;
const [UPPER, LOWER, TRACKED] = [1, 2, -1];
const ROWS = [UPPER, LOWER, TRACKED];
const DROPPED = 107;
/** Icons that a row keeps while the bar is folded. */
const KEPT = 2;
const [STEP, SLIDE_MS, SLIDE_OUT] = [68, 50, 100];
/** Where the first line stands, and how far the next ones are below it; further icons would cover the role's head. */
const [TOP, LINE, MOST] = [5, 70, 10];
const LIGHT = { id: 5905, scale: 0.8 };
/** Where the arrow of the guide stands at the hall of bosses, and at the icon of draws. */
const [BOSS_SHIFT, DRAW_SHIFT] = [
  { x: 8, y: -20 },
  { x: 17, y: -20 },
];
/** Frames until a bar that unfolds has its icons. */
const UNFOLDED = 2;

/** Where the line below an icon stands. */
const [LONG_TIME, SHORT_TIME] = [43, 57];

type Icons = Map<number, UI_ActionBtn>;

const isSame = (icons: Icons | undefined, others: Icons | undefined) =>
  icons?.size === others?.size && [...(icons ?? [])].every(([window, icon]) => others?.get(window) === icon);

const rowOf = (button: UI_ActionBtn) => button.data as SystemOpenBtnRow;

/** The icons of activities and offers beside the small map. */
export class ActTopPanel extends UI_Top {
  /** Right edge from which the icons are laid leftwards. */
  baseX = 450;
  private bossComes = false;
  /** On the map of world bosses the fight needs the room, whoever is targeted. */
  private isOnBossMap = false;
  private icons = new Map<number, Icons>(ROWS.map((row) => [row, new Map()]));
  /** Every icon ever made, by the key of its row. */
  private readonly made = new Map<number, UI_ActionBtn>();

  initPanel(): void {
    const { icons } = registries;
    const hear = <Args extends unknown[]>(name: EventName<Args>, handler: (...args: NoInfer<Args>) => void) =>
      Observer.ins().register(name, this, handler);
    icons.refreshed.add(() => this.upIconList());
    icons.placeOf = (window) => this.getBtnByWinId(window)?.toStage(0, 0);
    hear(BossBloodEvent.UPDATE_ICON_STATE, this.makeRoom);
    hear(GameEvent.CHANGE_MAP, this.onMap);
    hear(GameEvent.GUIDE_NEW_COME, this.onGuide);
    this.m_BattetBoss.onClick(this, () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHT));
    this.m_state.listen('change', this, this.onState);
    TimerManager.loop(SECOND, this, this.onUpdateBtnTime);
    this.onState();
  }

  /** Lists what is open now, with its red marks. */
  upIconList(): void {
    this.list();
    this.upRed();
  }

  private list(): void {
    const isFolded = this.m_state.selectedIndex === State.collapsed;
    const { icons, windows } = registries;
    const open = ViewOpenManager.ins()
      .getActIconList(isFolded)
      .filter(({ sysType, mid, row = 0 }) => {
        // Tables may list windows that there are not.
        const isShown = (windows.get(mid) !== undefined || icons.hasOwnClick(mid)) && icons.isShown(mid);
        if (!isShown) this.hidBtn(mid, row);
        return isShown && sysType !== DROPPED;
      });
    const before = this.icons;
    const next = new Map<number, Icons>();
    for (const place of ROWS) {
      const rows = open.filter(({ row }) => row === place);
      const kept = isFolded && place !== TRACKED ? rows.slice(0, KEPT) : rows;
      const old = before.get(place);
      next.set(place, new Map(kept.map((row) => [row.mid, old?.get(row.mid) ?? this.iconFor(row)])));
    }
    if (ROWS.every((place) => isSame(before.get(place), next.get(place)))) return;
    this.icons = next;
    const stay = new Set([...this.icons.values()].flatMap((icons) => [...icons.values()]));
    for (const icons of before.values())
      for (const icon of icons.values()) if (!stay.has(icon)) this.slideOut(icon);
    this.renderBtn();
  }

  upRed(): void {
    for (const icons of this.icons.values()) for (const icon of icons.values()) this.updateRed(icon);
  }

  updateRed(icon: UI_ActionBtn): void {
    icon.m_isRed.selectedIndex = registries.icons.hasRed(rowOf(icon).mid) ? 1 : 0;
  }

  getBtnByWinId(window: number): UI_ActionBtn | undefined {
    return ROWS.map((row) => this.icons.get(row)?.get(window)).find(Boolean);
  }

  /** Takes an icon away at once. */
  hidBtn(window: number, row: number): void {
    const icon = this.icons.get(row)?.get(window);
    if (!icon) return;
    this.icons.get(row)?.delete(window);
    Tween.kill(icon);
    icon.removeSelf();
    this.renderBtn();
  }

  private onState(): void {
    if (this.m_state.selectedIndex === State.expanded) this.m_t0.play();
    else this.m_t0.playBackwards();
    this.list();
    registries.icons.refresh();
  }

  private iconFor(row: SystemOpenBtnRow): UI_ActionBtn {
    const known = this.made.get(row.key);
    if (known) return known;
    const icon = UI_ActionBtn.createInstance();
    if (!icon) throw new Error('no icon for the activity bar');
    icon.data = row;
    icon.title = row.name;
    icon.icon = ResUrl.getUiImageUrl(`icon_activity_${row.style}_1`, 'main_icon');
    if (row.eff) this.lightUp(icon);
    icon.onClick(this, () => this.open(row));
    this.made.set(row.key, icon);
    return icon;
  }

  private lightUp(icon: UI_ActionBtn): void {
    const movie = PoolAnimation.createUIMovie();
    movie.name = 'eff';
    movie.moveTo(icon.width / 2, icon.height / 2 - 10);
    movie.scale.set(LIGHT.scale);
    movie.play(LIGHT.id, MovieUIType.EffUI, true);
    icon.m_eff.addChild(movie);
  }

  private renderBtn(): void {
    const [upper, lower] = [UPPER, LOWER].map((row) =>
      [...(this.icons.get(row)?.values() ?? [])].sort((one, other) => rowOf(one).pos - rowOf(other).pos),
    );
    const lines = [upper.slice(0, MOST)];
    // What a line has no room for begins the next.
    for (const rest = [...upper.slice(MOST), ...lower]; rest.length > 0; ) lines.push(rest.splice(0, MOST));
    for (const [i, line] of lines.filter(({ length }) => length > 0).entries())
      this.layOut(line, TOP + i * LINE);
  }

  private layOut(icons: readonly UI_ActionBtn[], y: number): void {
    for (const [i, icon] of icons.entries()) {
      const x = this.baseX - STEP * (i + 1);
      Tween.kill(icon);
      icon.alpha = 1;
      if (icon.parent) Tween.to(icon, { x, y }, SLIDE_MS);
      else {
        icon.setXY(x, y);
        this.addChild(icon);
      }
      this.showTime(icon);
    }
  }

  private slideOut(icon: UI_ActionBtn): void {
    if (!icon.parent) return;
    Tween.kill(icon);
    Tween.to(icon, { x: icon.x + SLIDE_OUT, alpha: 0 }, SLIDE_MS, { onEnd: () => icon.removeSelf() });
  }

  private onUpdateBtnTime(): void {
    for (const row of [UPPER, LOWER])
      for (const icon of this.icons.get(row)?.values() ?? []) this.showTime(icon);
  }

  private showTime(icon: UI_ActionBtn): void {
    const { mid, name } = rowOf(icon);
    const text = registries.icons.time(mid);
    // Two lines have room only where the name stands else.
    const isLong = text.includes('<br>');
    icon.title = isLong ? '' : name;
    icon.m_timetxt.y = isLong ? LONG_TIME : SHORT_TIME;
    icon.m_timetxt.text = text;
    icon.m_timetxt.visible = text !== '';
  }

  private open(row: SystemOpenBtnRow): void {
    if (!registries.icons.runClick(row)) ViewOpenManager.ins().openWindow(row.mid);
    const icon = this.getBtnByWinId(row.mid);
    if (icon) this.updateRed(icon);
  }

  // Room for the health of a boss

  private get isBossShown(): boolean {
    return WindowManager.ins().isShow(GConst.WINDOW_MODULE_BOSS_BLOOD);
  }

  private makeRoom(isShown: boolean): void {
    this.bossComes = isShown;
    if (this.isBossShown) this.m_state.selectedIndex = State.collapsed;
    TimerManager.clear(this, this.settle);
    TimerManager.once(SECOND, this, this.settle);
  }

  private onMap(): void {
    const isThere = WorldBossModel.ins().isWorldBossMap();
    if (isThere === this.isOnBossMap) return;
    this.isOnBossMap = isThere;
    this.settle();
  }

  private settle(): void {
    const isFolded = this.bossComes || this.isBossShown || this.isOnBossMap;
    this.m_state.selectedIndex = isFolded ? State.collapsed : State.expanded;
  }

  private onGuide(guide: unknown): void {
    if (!(guide instanceof GuideWinVo)) return;
    if (guide.hasWin(GConst.WINDOW_MODULE_ACT)) TimerManager.frameOnce(UNFOLDED, this, this.pointAtDraws);
    else if (guide.hasWin(GConst.WINDOW_MODULE_BOSSFIGHT)) this.pointAt(this.m_BattetBoss, BOSS_SHIFT);
  }

  private pointAtDraws(): void {
    this.m_state.selectedIndex = State.expanded;
    const icon = this.getBtnByWinId(GConst.WINDOW_HUANGSHENG_DRAW);
    if (icon?.parent) this.pointAt(icon, DRAW_SHIFT);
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
