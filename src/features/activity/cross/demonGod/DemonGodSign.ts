import { GConst } from '../../../../core/GConst';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { registries } from '../../../../core/registries';
import { TimerManager } from '../../../../core/TimerManager';
import { Utils } from '../../../../core/Utils';
import { UI_YaoBoss } from '../../../../gen/CrossYaoBoss';
import { whenCalm } from '../../../../ui/whenCalm';
import { isDemonScene } from '../CrossAuction';
import { CrossModel } from '../CrossModel';
import { CrossService, YaoQuestion } from '../CrossService';
import { now } from '../periods';

const WINDOW = GConst.WINDOW_MODULE_CROSS_YAO;
const SECOND_MS = 1000;
/** So long before he comes the window opens by itself. */
const SOON = 10;

/** What the icon of the demon god shows, and the window that opens by itself when he comes. */
export class DemonGodSign {
  time = '';
  isRed = false;
  private isClicked = false;
  /** The window has opened by itself for this time. */
  private hasOpened = false;
  private hasAsked = false;

  start(): void {
    TimerManager.loop(SECOND_MS, this, this.check);
  }

  click(): void {
    this.isClicked = true;
    this.check();
  }

  private check(): void {
    const { ins: model } = CrossModel;
    if (!model.isYaoshenDay || now() > model.endYaoTimes) model.hasYaoRed();
    const { openYaoTimes: open, endYaoTimes: end } = model;
    const isRunning = open <= now() && now() <= end;
    model.yaoShenActing = model.isYaoshenDay && isRunning;
    const isLate = model.isYaoshenDay && now() > end;
    if (model.isYaoshenDay && now() < open && open - now() <= SOON) this.openWindow();
    const isFighting = model.yaoShenActing && this.watchFight();
    this.time = model.isYaoshenDay && !isRunning && Utils.isTheSameDay(open) ? Utils.getHuoStr(open) : '';
    this.show(isFighting || (!isLate && !this.isClicked));
  }

  /** He is there: false once he is beaten and his spoils are sold. */
  private watchFight(): boolean {
    const service = CrossService.ins();
    if (!this.hasAsked) service.reqM2519(YaoQuestion.ranking);
    this.hasAsked = true;
    if (!CrossModel.ins.yaoActEnd) {
      if (service.haveData) this.openWindow();
      return true;
    }
    if (CrossModel.ins.hasNextYao()) this.hasOpened = false;
    return false;
  }

  private show(isRed: boolean): void {
    if (isRed !== this.isRed) registries.icons.ask();
    this.isRed = isRed;
  }

  private openWindow(): void {
    if (this.hasOpened || !ViewOpenManager.ins.theYaoShenOpen(WINDOW, 0)) return;
    whenCalm(this, UI_YaoBoss, () => {
      const isOver = now() > CrossModel.ins.endYaoTimes || CrossModel.ins.yaoActEnd;
      if (this.hasOpened || isOver || isDemonScene()) return;
      this.hasOpened = true;
      ViewOpenManager.ins.openWindow(WINDOW);
    });
  }
}
