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

const TOP = -30;
const NAME_GAP = 45;
const SECOND = 1000;

/** Something to dig or gather, or the mark of a place where it will come back. */
export class SceneCollect extends NamedMovie {
  declare info: SceneCollectPro | null;
  /** Server's second at which the countdown ends. */
  private dtime = 0;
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

  /** Only marks count down. */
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
    const above = this.timeBar.height + (this.bar?.height ?? 0);
    this.timeBar.position.set(x - Math.floor(this.timeBar.width / 2), y + TOP - above);
    ConSceneTextManager.ins().addOtherText(this.timeBar);
    this.timeBar.updateName(daysAndClockText(left));
    TimerManager.loop(SECOND, this, this.count);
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
