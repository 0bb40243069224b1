import { CollectEvent } from '../../core/events/CollectEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Scope } from '../../core/Scope';
import { TimerManager } from '../../core/TimerManager';
import { Tween } from '../../engine';
import type { SceneUnit } from '../../figures/SceneUnit';
import type { UI_MidProBar } from '../../gen/Main';
import { TargetSelectManager } from '../../play/target/TargetSelectManager';

/** What the bar measures. The numbers are also the pages of its layout. */
export enum BarType {
  /** The player worships a statue. */
  MOBAI = 0,
  /** The player collects something. */
  CAIJI = 1,
  /** A skill is active for some time. */
  SKILLGUILD = 2,
}

/** Time between the end of a skill's countdown and the end of the skill. */
const SKILL_EARLIER_MS = 100;

/** The progress bar: worship and collecting fill it, an active skill empties it. */
export class GameProBarPanel {
  /** Width of the full bar, in pixels. */
  readonly Barwidth = 309;
  /** Milliseconds between two updates. */
  readonly timeInterval = 100;
  /** Whether the countdown of a skill, or the circle of collecting, is running. */
  isOpen = false;
  /** Milliseconds that are left. */
  caiTimes = 0;
  /** Milliseconds that the bar takes in total. */
  caijiToto = 30;
  type = BarType.MOBAI;
  /** The object that the player can collect; null for none. */
  private _coll: SceneUnit | null = null;
  /** Holds the listeners of the current bar. */
  private readonly scope = new Scope(this);

  constructor(private readonly view: UI_MidProBar) {
    view.m_caiBtn.onClick(this, this.collect);
  }

  /** Starts a bar that is full, or empty, after `milliseconds`. 0 hides the current bar. */
  onShowBar(milliseconds: number, type: BarType): void {
    this.stopTimer();
    this.type = type;
    this.caijiToto = milliseconds;
    if (milliseconds <= 0) {
      this.onHideBar();
      return;
    }
    this.scope.release();
    this.view.visible = true;
    this.view.m_type.selectedIndex = type;
    this.animate(milliseconds);
    if (type === BarType.MOBAI) {
      this.scope.on(operationEvents.SAFE_AREA_CHANGED, this.showIsSafe);
      this.scope.on(operationEvents.CHANGE_MAP, this.onHideBar);
      return;
    }
    if (type === BarType.SKILLGUILD) {
      this.caiTimes = milliseconds - SKILL_EARLIER_MS;
    } else {
      this.caiTimes = milliseconds;
      this.scope.on(CollectEvent.STOP_COLLECT, this.onCollHideBar);
      this.scope.on(operationEvents.CHANGE_MAP, this.onHideBar);
      this.view.m_cbar.fillAmount = 0;
    }
    this.isOpen = true;
    TimerManager.loop(this.timeInterval, this, this.countDown);
    this.countDown();
  }

  /**
   * Offers to collect `thing`, which is beside the player. Null hides the offer. This runs at each step of the player,
   * so it doesn't replace a bar of another type.
   */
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

  /** The player has stopped collecting. */
  onCollHideBar(): void {
    this.onHideBar();
    this.view.m_cbar.fillAmount = 0;
  }

  /** Hides the bar when the player has left the safe area: he can worship only there. */
  showIsSafe(): void {
    if (!GConst.ISSAFE) this.onHideBar();
  }

  /** Lets the bar grow or, for a skill, shrink. */
  private animate(milliseconds: number): void {
    const { m_bar: bar } = this.view.m_bar;
    const isShrinking = this.type === BarType.SKILLGUILD;
    bar.width = isShrinking ? this.Barwidth : 0;
    const width = isShrinking ? 0 : this.Barwidth;
    Tween.kill(bar);
    Tween.to(bar, { width }, milliseconds, { onEnd: () => this.onHideBar() });
  }

  private countDown(turns = 1): void {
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
    TimerManager.clear(this, this.countDown);
  }

  private collect(): void {
    if (!this.isOpen && this._coll) TargetSelectManager.ins().mouseClickSceneUnit(this._coll);
  }
}
