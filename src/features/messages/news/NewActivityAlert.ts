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

/** How many seconds a function is announced. */
const SECONDS = 4;
/** Distance in pixels between the picture's corner and the point where its flight starts. */
const PICTURE_INSET = 15;
/** Distance in pixels between the middle of the screen and an announcement above it. */
const ABOVE_MIDDLE = 10;
/** Id of the window whose picture doesn't fly to a button. */
const WITHOUT_FLIGHT = 364;

/** Announces a function of the game that has just opened. Then its picture flies to the function's button. */
export class NewActivityAlert extends BaseView<UI_newactivity> {
  /** Whether a function is being announced. The window can stay open for a moment after that. */
  isShow = false;
  private row: SystemOpenRow | undefined;
  private secondsLeft = 0;

  /**
   * `showNext` announces the next function. If something else has closed the window too early, it gets the id of the
   * function, which must be announced again. `isSkillShown` says whether a new skill is being shown: this window then
   * makes room for it.
   */
  constructor(
    private readonly showNext: (interrupted?: number) => void,
    private readonly isSkillShown: () => boolean,
  ) {
    super(UI_newactivity);
    this.name = GConst.POPKEY;
    NewactivityBinder.bindAll();
  }

  /** Announces a function. Returns false if the function has no table row. */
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

  /** Places the window in the middle, or above it if a new skill is shown or the player fights automatically. */
  override onResize(): void {
    const x = Math.floor((Stage.width - this.width) / 2);
    const isMiddleTaken = this.isSkillShown() || OnHookManager.ins().isRunning;
    const offset = isMiddleTaken ? this.height - ABOVE_MIDDLE : this.height / 2;
    this.setXY(x, Stage.height / 2 - offset);
  }

  /** The player has closed the window: he has seen the announcement. */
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
    // While the player reads another window, he doesn't see the announcement.
    if (isReading()) return;
    this.secondsLeft -= turns;
    if (this.secondsLeft <= 0) this.finish();
  }

  private finish(): void {
    if (!this.isShow) return;
    // The next announcement appears in the same place. A double click must not close it.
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
