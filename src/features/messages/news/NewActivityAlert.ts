import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ResUrl } from '../../../core/ResUrl';
import { TimerManager } from '../../../core/TimerManager';
import { BaseView } from '../../../core/windows/BaseView';
import { Pointer, Stage } from '../../../engine';
import { NewactivityBinder, UI_newactivity } from '../../../gen/Newactivity';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { placeOfIcon } from '../../../ui/placeOfIcon';
import { isReading } from '../../../ui/whenCalm';
import { type SystemOpenRow, SystemService } from '../../task/opening/SystemService';
import { GameMessage } from '../GameMessage';

/** How long a game function is announced, in seconds. */
const SECONDS = 4;
/** The flying picture starts this many pixels inside the announced picture. */
const PICTURE_INSET = 15;
/** If the middle of the screen is occupied, the window is this many pixels above it. */
const ABOVE_MIDDLE = 10;
/** Id of the only window whose picture doesn't fly to a button after the announcement. */
const WITHOUT_FLIGHT = 364;

/**
 * Announces a function of the game that the player can use now. Afterwards, its picture flies to the button that
 * opens it.
 */
export class NewActivityAlert extends BaseView<UI_newactivity> {
  /** Whether a function is being announced. The window may stay visible for a moment after this is false. */
  isShow = false;
  private row: SystemOpenRow | undefined;
  private secondsLeft = 0;

  /**
   * `showNext` is called to announce the next function. If the window was closed too early, it gets the id of the
   * present function, to announce it again. `isSkillShown` says whether a window with a new skill is visible, for
   * which this window makes room.
   */
  constructor(
    private readonly showNext: (interrupted?: number) => void,
    private readonly isSkillShown: () => boolean,
  ) {
    super(UI_newactivity);
    this.name = GConst.POPKEY;
    NewactivityBinder.bindAll();
  }

  /** Announces a function. Returns false if the table has no such function. */
  upFunction(id: number): boolean {
    this.row = ConfigData.ins().SystemOpen[id];
    this.isShow = this.row !== undefined;
    if (!this.row) return false;
    this.secondsLeft = SECONDS;
    SystemService.ins().updateAlertVO(id);
    if (this.isShowing && this.view) this.showFunction();
    return true;
  }

  override InitUI(): void {
    this.view.onClick(this, this.finish);
  }

  override onShown(): void {
    this.showFunction();
  }

  /**
   * Places the window in the middle of the screen. If a new skill is shown there, or the player is fighting
   * automatically, places it higher.
   */
  override onResize(): void {
    const x = Math.floor((Stage.width - this.width) / 2);
    const isMiddleTaken = this.isSkillShown() || OnHookManager.ins().isRunning;
    const offset = isMiddleTaken ? this.height - ABOVE_MIDDLE : this.height / 2;
    this.setXY(x, Stage.height / 2 - offset);
  }

  /** If the player has closed the window himself, the announcement counts as seen. */
  override onHideAnimation(): void {
    if (this.isShow) this.finish();
    else super.onHideAnimation();
  }

  override onHide(): void {
    TimerManager.clear(this, this.countDown);
    this.view.m_img.url = '';
    const wasInterrupted = this.isShow;
    this.isShow = false;
    if (wasInterrupted) TimerManager.callLater(this, this.showNext, [this.row?.id]);
  }

  private showFunction(): void {
    if (!this.row) return;
    this.view.m_img.url = this.picture;
    this.view.m_c1.selectedIndex = this.row.flyType - 1;
    this.onResize();
    TimerManager.loop(1000, this, this.countDown);
  }

  private get picture(): string {
    return ResUrl.getUiImageUrl(this.row?.icon ?? '', 'newfuns');
  }

  private countDown(turns = 1): void {
    // Stop the countdown while the player is reading another window, because he doesn't see the announcement.
    if (isReading()) return;
    this.secondsLeft -= turns;
    if (this.secondsLeft <= 0) this.finish();
  }

  private finish(): void {
    if (!this.isShow) return;
    // The next announcement appears in the same place. Ignore the second click of a double click, which would close
    // it.
    Pointer.ignoreSecondClick();
    TimerManager.clear(this, this.countDown);
    this.isShow = false;
    this.flyToButton(this.row?.openWin[0]?.[0] ?? 0);
    this.showNext();
  }

  private flyToButton(window: number): void {
    if (window === WITHOUT_FLIGHT) return;
    const { x, y } = this.view.m_img.toStage(PICTURE_INSET, PICTURE_INSET);
    GameMessage.ins().playOtherEff(this.picture, x, y, placeOfIcon(window));
  }
}
