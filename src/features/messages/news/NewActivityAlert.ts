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

const SECONDS = 4;
const INTO_PICTURE = 15;
const ABOVE_MIDDLE = 10;
/** The window whose picture stays where it is. */
const STAYS = 364;

/** Announces a function that has just opened; then its picture flies to its button. */
export class NewActivityAlert extends BaseView<UI_newactivity> {
  /** A function is being announced. */
  isShow = false;
  private row: SystemOpenRow | undefined;
  private left = 0;

  constructor(
    /** What something else has closed before its time comes once more. */
    private readonly next: (cutOff?: number) => void,
    /** The notice of a new skill is there: this one goes above the middle. */
    private readonly isBesideSkill: () => boolean,
  ) {
    super(UI_newactivity);
    this.name = GConst.POPKEY;
    NewactivityBinder.bindAll();
  }

  /** False when nobody knows the function. */
  upFunction(id: number): boolean {
    this.row = ConfigData.ins().SystemOpen[id];
    this.isShow = this.row !== undefined;
    if (!this.row) return false;
    this.left = SECONDS;
    SystemService.ins().updateAlertVO(id);
    if (this.isShowing && this.view) this.showFunction();
    return true;
  }

  override InitUI(): void {
    this.view.onClick(this, this.onEnd);
  }

  override onShown(): void {
    this.showFunction();
  }

  /** Stands in the middle, or above it where a new skill shows or the player fights. */
  override onResize(): void {
    const x = Math.floor((Stage.width - this.width) / 2);
    const isBusy = this.isBesideSkill() || OnHookManager.ins().isRunning;
    const above = isBusy ? this.height - ABOVE_MIDDLE : this.height / 2;
    this.setXY(x, Stage.height / 2 - above);
  }

  /** The player has closed it: he has seen it. */
  override onHideAnimation(): void {
    if (this.isShow) this.onEnd();
    else super.onHideAnimation();
  }

  override onHide(): void {
    TimerManager.clear(this, this.tick);
    this.view.m_img.url = '';
    const wasCut = this.isShow;
    this.isShow = false;
    if (wasCut) TimerManager.callLater(this, this.next, [this.row?.id]);
  }

  private showFunction(): void {
    if (!this.row) return;
    this.view.m_img.url = this.picture;
    this.view.m_c1.selectedIndex = this.row.flyType - 1;
    this.onResize();
    TimerManager.loop(1000, this, this.tick);
  }

  private get picture(): string {
    return ResUrl.getUiImageUrl(this.row?.icon ?? '', 'newfuns');
  }

  private tick(turns = 1): void {
    if (isReading()) return;
    this.left -= turns;
    if (this.left <= 0) this.onEnd();
  }

  private onEnd(): void {
    if (!this.isShow) return;
    // The next announcement takes the place of this one.
    Pointer.ignoreSecondClick();
    TimerManager.clear(this, this.tick);
    this.isShow = false;
    this.flyToButton(this.row?.openWin[0]?.[0] ?? 0);
    this.next();
  }

  private flyToButton(window: number): void {
    if (window === STAYS) return;
    const { x, y } = this.view.m_img.toStage(INTO_PICTURE, INTO_PICTURE);
    GameMessage.ins().playOtherEff(this.picture, x, y, placeOfIcon(window));
  }
}
