import { CollectEvent } from '../../core/events/CollectEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Scope } from '../../core/Scope';
import { TimerManager } from '../../core/TimerManager';
import { Tween } from '../../engine';
import type { SceneUnit } from '../../figures/SceneUnit';
import type { UI_MidProBar } from '../../gen/Main';
import { TargetSelectManager } from '../../play/target/TargetSelectManager';

/** What the progress bar is used for. The numbers are also the pages of its layout. */
export enum BarType {
  /** The player worships a statue, which takes some time. */
  MOBAI = 0,
  /** The player collects an object, which takes some time. */
  CAIJI = 1,
  /** The player's skill works for some time. */
  SKILLGUILD = 2,
}

/** The bar of a skill ends this many milliseconds before the skill does. */
const SKILL_EARLIER_MS = 100;

/**
 * The progress bar in the middle of the screen. It grows while the player worships or collects something, and shrinks
 * while a skill is active.
 */
export class GameProBarPanel {
  /** Width of the full bar, in pixels. */
  readonly Barwidth = 309;
  /** The bar is updated each time after this number of milliseconds. */
  readonly timeInterval = 100;
  /** Whether the bar is moving, because the player collects something or a skill is active. */
  isOpen = false;
  /** Remaining time in milliseconds. */
  caiTimes = 0;
  /** Time that the whole process takes, in milliseconds. */
  caijiToto = 30;
  type = BarType.MOBAI;
  /** The object that the player can collect; null for none. */
  private _coll: SceneUnit | null = null;
  /** The listeners for the present bar. They are removed when it ends. */
  private readonly scope = new Scope(this);

  constructor(private readonly view: UI_MidProBar) {
    view.m_caiBtn.onClick(this, this.collect);
  }

  /** Starts the bar. It reaches its end after `milliseconds`. With 0, hides the bar. */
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
   * Shows a button to collect `thing`, an object near the player; with null, hides it. This is called at each step of
   * the player, so it must not replace a bar of another type.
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

  /** Called when the player has stopped collecting something. */
  onCollHideBar(): void {
    this.onHideBar();
    this.view.m_cbar.fillAmount = 0;
  }

  /** Players can worship only in the safe area. If the player has left it, hides the bar. */
  showIsSafe(): void {
    if (!GConst.ISSAFE) this.onHideBar();
  }

  /** Moves the bar. It shrinks for a skill, and grows in all other cases. */
  private animate(milliseconds: number): void {
    const bar = this.view.m_bar.m_bar;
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
