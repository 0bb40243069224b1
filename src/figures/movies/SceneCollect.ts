import { ColorConst } from '../../core/ColorConst';
import { operationEvents } from '../../core/events/operationEvents';
import { AnimaType } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { serverNow } from '../../core/serverDate';
import { TimerManager } from '../../core/TimerManager';
import { daysAndClockText } from '../../core/texts/times';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import type { NameHeadBar } from '../bars/NameHeadBar';
import { PoolAnimation } from '../PoolAnimation';
import { AvatarFilters } from '../parts/AvatarFilters';
import type { SceneCollectPro } from '../records';
import { ConSceneTextManager } from '../texts/ConSceneTextManager';
import { NamedMovie } from './NamedMovie';

/** Upper end of the picture, in pixels from the middle of the cell. */
const TOP = -30;
/** Pixels between the picture and the name. */
const NAME_GAP = 45;
const SECOND_MS = 1000;

/** An object that the player can dig up or gather, or a tombstone that marks where such an object will come back. */
export class SceneCollect extends NamedMovie {
  declare info: SceneCollectPro | null;
  /** Server time, in seconds, at which the countdown ends. */
  private dtime = 0;
  /** The text with the remaining time. */
  private timeBar: NameHeadBar | null = null;

  constructor() {
    super(AnimaType.Collection, TOP, NAME_GAP);
  }

  override setInfo(record: SceneCollectPro): void {
    super.setInfo(record);
    this.play(true);
    this.updateHead();
    this.showTimeBar(record.digtime);
  }

  override updateHead(): void {
    super.updateHead();
    this.setNameColor(this.info?.isDeadState ? ColorConst.UI_RED : ColorConst.WHITE);
  }

  /** Shows the time until a tombstone disappears. Other collectables have no countdown. */
  showTimeBar(endTime: number): void {
    const left = endTime - serverNow();
    if (!this.info?.isDeadState || left <= 0) {
      TimerManager.clear(this, this.count);
      this.timeBar?.removeSelf();
      return;
    }
    this.timeBar ??= NamedMovie.makeBar();
    if (!this.timeBar) return;
    this.dtime = endTime;
    this.timeBar.setNameColor(ColorConst.UI_RED);
    const { x, y } = ZelMapUtil.toLocalByXY(this.info.x, this.info.y);
    const textHeight = this.timeBar.height + (this.bar?.height ?? 0);
    this.timeBar.position.set(x - Math.floor(this.timeBar.width / 2), y + TOP - textHeight);
    ConSceneTextManager.ins().addOtherText(this.timeBar);
    this.timeBar.updateName(daysAndClockText(left));
    TimerManager.loop(SECOND_MS, this, this.count);
  }

  override mouseOver(): void {
    this.parts.filters = AvatarFilters.FILTER_LIGHT_WHITE;
  }

  override mouseOut(): void {
    this.parts.filters = [];
  }

  override recycle(): void {
    super.recycle();
    this.showTimeBar(0);
  }

  /** Runs every second. At the end the tombstone is removed. */
  private count(): void {
    const left = this.dtime - serverNow();
    this.timeBar?.updateName(daysAndClockText(Math.max(left, 0)));
    if (left > 0) return;
    const { id } = this;
    this.showTimeBar(0);
    Observer.ins().notify(operationEvents.REMOVE_MONSTER, [[AnimaType.Collection, id]]);
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    SceneCollect: SceneCollect;
  }
}

PoolAnimation.register('SceneCollect', SceneCollect);
