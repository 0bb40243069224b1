import { CollectEvent } from '../../core/events/CollectEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Scope } from '../../core/Scope';
import { TimerManager } from '../../core/TimerManager';
import { Tween } from '../../engine';
import type { SceneUnit } from '../../figures/SceneUnit';
import type { UI_MidProBar } from '../../gen/Main';
import { TargetSelectManager } from '../../play/target/TargetSelectManager';

/** What takes its time; also the page that the bar shows. */
export enum BarType {
  MOBAI = 0,
  CAIJI = 1,
  SKILLGUILD = 2,
}

const SHORTENED_MS = 100;

/** The bar in the middle of the screen: worship and gathering fill it, a held skill empties it. */
export class GameProBarPanel {
  readonly Barwidth = 309;
  readonly timeInterval = 100;
  isOpen = false;
  caiTimes = 0;
  caijiToto = 30;
  type = BarType.MOBAI;
  private _coll: SceneUnit | null = null;
  private readonly scope = new Scope(this);

  constructor(private readonly view: UI_MidProBar) {
    view.m_caiBtn.onClick(this, this.collect);
  }

  /** Starts a bar; a time of 0 ends the one that runs. */
  onShowBar(milliseconds: number, type: BarType): void {
    this.stopTimer();
    this.type = type;
    this.caijiToto = milliseconds;
    if (milliseconds <= 0) {
      this.onHideBar();
      return;
    }
    // A bar that follows another ends with what is its own.
    this.scope.release();
    const { view, Barwidth } = this;
    const { m_bar: bar } = view.m_bar;
    view.visible = true;
    view.m_type.selectedIndex = type;
    const isSkill = type === BarType.SKILLGUILD;
    bar.width = isSkill ? Barwidth : 0;
    Tween.kill(bar);
    Tween.to(bar, { width: isSkill ? 0 : Barwidth }, milliseconds, { onEnd: () => this.onHideBar() });
    if (type === BarType.MOBAI) {
      this.scope.on(operationEvents.SAFE_AREA_CHANGED, this.showIsSafe);
      this.scope.on(operationEvents.CHANGE_MAP, this.onHideBar);
      return;
    }
    this.caiTimes = isSkill ? milliseconds - SHORTENED_MS : milliseconds;
    if (!isSkill) {
      this.scope.on(CollectEvent.STOP_COLLECT, this.onCollHideBar);
      this.scope.on(operationEvents.CHANGE_MAP, this.onHideBar);
      view.m_cbar.fillAmount = 0;
    }
    this.isOpen = true;
    TimerManager.loop(this.timeInterval, this, this.tick);
    this.tick();
  }

  /** Offers to gather what the player stands beside; asked at each step, it leaves other bars alone. */
  onShowBarByType(type: BarType = BarType.CAIJI, thing: object | null = null): void {
    this._coll = thing as SceneUnit | null;
    if (this.view.visible && this.type !== type) return;
    this.type = type;
    if (type === BarType.CAIJI) {
      if (!this.isOpen) this.view.m_cbar.fillAmount = 0;
      this.view.visible = thing !== null;
    }
    this.view.m_type.selectedIndex = type;
  }

  onHideBar(): void {
    Tween.kill(this.view.m_bar.m_bar);
    this.scope.release();
    this.view.visible = false;
    this.stopTimer();
  }

  onCollHideBar(): void {
    this.onHideBar();
    this.view.m_cbar.fillAmount = 0;
  }

  showIsSafe(): void {
    if (!GConst.ISSAFE) this.onHideBar();
  }

  private tick(turns = 1): void {
    this.caiTimes -= this.timeInterval * turns;
    const isOver = this.caiTimes < 0;
    if (isOver) this.stopTimer();
    const { m_timeGuild, m_cbar } = this.view;
    if (this.type === BarType.SKILLGUILD)
      m_timeGuild.text = isOver ? '' : `${(this.caiTimes / 1000).toFixed(1)}s`;
    else m_cbar.fillAmount = isOver ? 1 : 1 - this.caiTimes / this.caijiToto;
  }

  private stopTimer(): void {
    this.isOpen = false;
    TimerManager.clear(this, this.tick);
  }

  private collect(): void {
    if (!this.isOpen && this._coll) TargetSelectManager.ins().mouseClickSceneUnit(this._coll);
  }
}
