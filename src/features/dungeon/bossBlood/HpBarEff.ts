import { GConst } from '../../../core/GConst';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import type { UI_BossBloodView } from '../../../gen/BossBlood';
import type { UiObject } from '../../../toolkit';

const SLOTS = 5;
const MOST_LAYERS = 20;
const WIDTH = 275;
const WAIT_MS = 300;
/** Pixels a tick of the trailing mark: on the last of several layers, and for the killing blow. */
const LAST_SPEED = 8;
const DEADLY_SPEED = 150;

/** One colour of the health bar, with the mark that trails behind a loss. */
interface LayerBar {
  fill: UiObject;
  mark: UiObject;
}

const slotOf = (layer: number): number => layer % SLOTS || SLOTS;

/** Drains a health bar of many layers: what was lost stays marked for a moment and then melts away. */
export class HpBarEff {
  /** How long the mark is. */
  private mwidth: number;
  private speed = 1;
  /** The layer on the screen, and the one to get to. */
  private curfloor = MOST_LAYERS;
  private tofloor = MOST_LAYERS;
  /** Health within that layer, and of a full one. */
  private chp = 0;
  private phasehp = 1;
  private st = 0;
  private isAni = false;
  private target: LayerBar | null = null;

  constructor(
    private readonly view: UI_BossBloodView,
    private readonly maskW = WIDTH,
  ) {
    this.mwidth = maskW;
  }

  /** Shows what is left after a blow: `last` is the part of the layer that was drawn before. */
  drawFff3(chp: number, phasehp: number, floor: number, last: number, isStill: boolean): void {
    const { maskW } = this;
    let left = chp / phasehp;
    let from = last;
    this.chp = chp;
    this.phasehp = phasehp;
    this.tofloor = floor;
    let hasCrossed = false;
    const isHealed = floor > this.curfloor;
    if (!this.isAni || isStill || isHealed) {
      hasCrossed = this.curfloor - floor === 1 && left >= from;
      this.curfloor = floor;
    }
    const bar = this.showFloor(this.curfloor);
    this.target = bar;
    if (isStill) {
      this.stop();
      bar.fill.width = left * maskW;
      bar.mark.width = 0;
      this.mwidth = 1;
      return;
    }
    // A boss that has healed into a higher layer has lost nothing of it.
    if (isHealed) from = left;
    const behind = this.curfloor - floor;
    if (hasCrossed) {
      from = 1;
      this.mwidth = maskW;
    } else if (behind > 0) {
      from = 1;
      left = 0;
      this.mwidth = behind === 1 && this.isAni ? 1 : maskW;
    } else this.mwidth = from * maskW;
    bar.fill.width = left * maskW;
    bar.mark.width = this.mwidth;
    const factor = behind === 1 ? 2 : Math.max(4 * behind, 2);
    this.speed = Math.max(factor * (from - left), 1);
    if (this.isAni) return;
    this.isAni = true;
    this.st = Clock.now;
    TimerManager.frameLoop(1, this, this.drawAni);
  }

  drawAni(): void {
    const { target } = this;
    if (!target || Clock.now - this.st < WAIT_MS) return;
    if (this.mwidth > 0) {
      this.mwidth -= this.speed;
      target.mark.width = Math.max(this.mwidth, 0);
    } else if (this.curfloor > this.tofloor) this.toNextFloor();
    else {
      if (this.curfloor === 1 && this.chp <= 0)
        WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BOSS_BLOOD);
      this.destroy();
    }
  }

  destroy(): void {
    this.stop();
    this.target = null;
    this.speed = 1;
    this.mwidth = this.maskW;
  }

  barOf(layer: number): LayerBar {
    const { m_pb1, m_pb2, m_pb3, m_pb4, m_pb5 } = this.view;
    const bar = [m_pb1, m_pb2, m_pb3, m_pb4, m_pb5][slotOf(layer) - 1];
    return { fill: bar.getChild('bar') as UiObject, mark: bar.m_mask };
  }

  private toNextFloor(): void {
    const { maskW } = this;
    this.curfloor = Math.max(this.curfloor - 1, 1);
    let left = 0;
    if (this.curfloor <= this.tofloor) {
      this.curfloor = this.tofloor;
      left = this.chp / this.phasehp;
      if (this.curfloor !== 1) this.speed = LAST_SPEED;
    }
    if (this.tofloor === 1 && this.chp === 0) this.speed = DEADLY_SPEED;
    this.target = this.showFloor(this.curfloor);
    this.target.fill.width = left * maskW;
    this.mwidth = maskW;
    this.target.mark.width = maskW;
  }

  /** Each layer has the colour of its slot; nothing shines through the last. */
  private showFloor(layer: number): LayerBar {
    const { m_xuetiao, m_pb1, m_txtMaxBloodNum } = this.view;
    m_xuetiao.selectedIndex = slotOf(layer) - 1;
    m_pb1.m_last.selectedIndex = layer === 1 ? 1 : 0;
    m_txtMaxBloodNum.text = `${layer}`;
    return this.barOf(layer);
  }

  private stop(): void {
    TimerManager.clear(this, this.drawAni);
    this.isAni = false;
    this.st = 0;
  }
}
