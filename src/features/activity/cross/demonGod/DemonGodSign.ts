import { GConst } from '../../../../core/GConst';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { registries } from '../../../../core/registries';
import { dayStart, isToday, serverNow } from '../../../../core/serverDate';
import { TimerManager } from '../../../../core/TimerManager';
import { timeText } from '../../../../core/texts/times';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { UI_YaoBoss } from '../../../../gen/CrossYaoBoss';
import { whenCalm } from '../../../../ui/whenCalm';
import { isDemonScene } from '../CrossAuction';
import { CrossModel } from '../CrossModel';
import { CrossService, YaoQuestion } from '../CrossService';

const WINDOW = GConst.WINDOW_MODULE_CROSS_YAO;
const SECOND_MS = 1000;
/** So long before he comes the window opens by itself. */
const SOON = 10;

/** What the icon of the demon god shows, and the window that opens by itself when he comes. */
export class DemonGodSign {
  time = '';
  isRed = false;
  /** The day on which the player has clicked the icon. */
  private clickedOn = 0;
  /** The occasions for which the window has opened by itself, and for which it was asked who fights him. */
  private openedFor = 0;
  private askedFor = 0;

  start(): void {
    TimerManager.loop(SECOND_MS, this, this.check);
  }

  click(): void {
    this.clickedOn = dayStart();
    this.check();
  }

  /** His day; on the first days each time that he comes. */
  private get occasion(): number {
    const model = CrossModel.ins();
    return model.isYaoFirst() ? model.openYaoTimes : dayStart();
  }

  private check(): void {
    const { isYaoshenDay: isHisDay, openYaoTimes: open, endYaoTimes: end } = CrossModel.ins();
    const wait = open - serverNow();
    const isRunning = isHisDay && wait <= 0 && serverNow() <= end;
    const isLate = isHisDay && serverNow() > end;
    if (isHisDay && wait > 0 && wait <= SOON) this.openWindow();
    const isFighting = isRunning && this.watchFight();
    this.time = isHisDay && !isRunning && isToday(open) ? `${timeText(open)}开启` : '';
    this.show(isFighting || (!isLate && this.clickedOn !== dayStart()));
  }

  /** He is there: false once he is beaten and his spoils are sold. */
  private watchFight(): boolean {
    const { occasion } = this;
    if (this.askedFor !== occasion) CrossService.ins().askForAuction(YaoQuestion.ranking);
    this.askedFor = occasion;
    const { yaoActEnd: isOver, haveData } = CrossModel.ins();
    if (!isOver && haveData) this.openWindow();
    return !isOver;
  }

  private show(isRed: boolean): void {
    if (isRed !== this.isRed) registries.icons.refresh();
    this.isRed = isRed;
  }

  private openWindow(): void {
    const { occasion } = this;
    // Who is with him already needn't be called when he comes home.
    if (isDemonScene()) this.openedFor = occasion;
    if (this.openedFor === occasion || !ViewOpenManager.ins().theYaoShenOpen(WINDOW, 0)) return;
    whenCalm({
      owner: this,
      view: UI_YaoBoss,
      show: () => {
        if (this.openedFor === occasion || CrossModel.ins().yaoActEnd) return null;
        this.openedFor = occasion;
        ViewOpenManager.ins().openWindow(WINDOW);
        return WindowManager.ins().getShown(WINDOW);
      },
    });
  }
}
