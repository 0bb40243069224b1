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
/** The window opens by itself this many seconds before the demon god appears. */
const OPENS_BEFORE = 10;

/** The text and the red dot of the demon god's icon. Also opens his window by itself when he appears. */
export class DemonGodSign {
  /** The text below the icon; '' for none. */
  time = '';
  isRed = false;
  /** The day on which the player has clicked the icon last, as the server second of its midnight. */
  private clickedOn = 0;
  /** For which appearance the window has opened by itself last, as a value of `occasion`; 0 for none. */
  private openedFor = 0;
  /** For which appearance the damage ranking was requested last, as a value of `occasion`; 0 for none. */
  private askedFor = 0;

  start(): void {
    TimerManager.loop(SECOND_MS, this, this.update);
  }

  /** Remembers that the player has clicked the icon today, and updates the red dot. */
  click(): void {
    this.clickedOn = dayStart();
    this.update();
  }

  /**
   * Identifies the appearance for which the window opens by itself. On special days, it is the server second at which
   * the demon god appears. On other days, it is midnight, so the window opens only once a day.
   */
  private get occasion(): number {
    const model = CrossModel.ins();
    return model.isYaoFirst() ? model.openYaoTimes : dayStart();
  }

  private update(): void {
    const { isYaoshenDay, openYaoTimes: start, endYaoTimes: end } = CrossModel.ins();
    const now = serverNow();
    const wasClickedToday = this.clickedOn === dayStart();
    if (!isYaoshenDay) {
      this.time = '';
      this.setRed(!wasClickedToday);
    } else if (now > end) {
      this.time = startText(start);
      this.setRed(false);
    } else if (now < start) {
      if (start - now <= OPENS_BEFORE) this.openWindow();
      this.time = startText(start);
      this.setRed(!wasClickedToday);
    } else {
      const isFightOn = this.followFight();
      this.time = '';
      this.setRed(isFightOn || !wasClickedToday);
    }
  }

  /**
   * The demon god should be there now: asks the server for the damage ranking, which shows whether anybody fights him,
   * and opens the window. Returns false if he is dead already and his loot is sold.
   */
  private followFight(): boolean {
    const { occasion } = this;
    if (this.askedFor !== occasion) CrossService.ins().askForAuction(YaoQuestion.ranking);
    this.askedFor = occasion;
    const { yaoActEnd: isOver, haveData } = CrossModel.ins();
    if (!isOver && haveData) this.openWindow();
    return !isOver;
  }

  private setRed(isRed: boolean): void {
    if (isRed !== this.isRed) registries.icons.refresh();
    this.isRed = isRed;
  }

  /** Opens the window as soon as that doesn't disturb the player, unless it has opened for this appearance before. */
  private openWindow(): void {
    const { occasion } = this;
    // A player who is fighting the demon god needs no window, neither now nor when he has left the fight.
    if (isDemonScene()) this.openedFor = occasion;
    if (this.openedFor === occasion || !ViewOpenManager.ins().theYaoShenOpen(WINDOW, 0)) return;
    const start = CrossModel.ins().openYaoTimes;
    const show = () => {
      // If the demon god has gone while the window waited, `CrossModel` already gives the times of his next appearance.
      const { openYaoTimes, yaoActEnd: isOver } = CrossModel.ins();
      if (this.openedFor === occasion || isOver || openYaoTimes !== start) return null;
      this.openedFor = occasion;
      ViewOpenManager.ins().openWindow(WINDOW);
      return WindowManager.ins().getShown(WINDOW);
    };
    whenCalm({ owner: this, view: UI_YaoBoss, show });
  }
}

/** Says at what time the demon god appears; '' if that isn't today. */
const startText = (start: number): string => (isToday(start) ? `${timeText(start)}开启` : '');
