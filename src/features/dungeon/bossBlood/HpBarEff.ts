import { GConst } from '../../../core/GConst';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import type { UI_BossBloodView } from '../../../gen/BossBlood';
import type { UiObject } from '../../../toolkit';

/** Number of bars in the layout. They have different colours and lie on top of each other. */
const SLOTS = 5;
/** Layer on the screen before the health of a boss is drawn for the first time. */
const FIRST_LAYER = 20;
/** Width of a full bar in pixels, if the window gives none. */
const WIDTH = 275;
/** Milliseconds for which lost health stays marked before the mark shrinks. */
const WAIT_MS = 300;
/** By how many pixels the mark shrinks in each frame on the layer where the animation ends. Layer 1 is an exception. */
const LAST_SPEED = 8;
/** By how many pixels the mark shrinks in each frame if the boss is dead. */
const DEADLY_SPEED = 150;

/** A bar of the layout. */
interface LayerBar {
  /** The coloured part: the remaining health. */
  fill: UiObject;
  /** The light part behind the coloured one: health that was just lost. */
  mark: UiObject;
}

/** The number of the bar that shows a layer: layers 1 and 6 use the first bar, 5 and 10 the last one. */
const slotOf = (layer: number): number => layer % SLOTS || SLOTS;

/**
 * Animates the health bar of a boss. The health is divided into layers, and the bar shows one of them. Lost health
 * stays marked for a moment. Then the mark shrinks, layer after layer, until the bar shows the present health.
 */
export class HpBarEff {
  /** Present width of the mark. */
  private mwidth: number;
  /** By how many pixels the mark shrinks in each frame. */
  private speed = 1;
  /** The layer on the screen. */
  private curfloor = FIRST_LAYER;
  /** The layer in which the boss's health is now. */
  private tofloor = FIRST_LAYER;
  /** The boss's health within that layer. */
  private chp = 0;
  /** The health of a full layer. */
  private phasehp = 1;
  /** When the animation began, in milliseconds of the clock. */
  private st = 0;
  private isAni = false;
  /** The bar that is animated. */
  private target: LayerBar | null = null;

  constructor(
    private readonly view: UI_BossBloodView,
    private readonly maskW = WIDTH,
  ) {
    this.mwidth = maskW;
  }

  /**
   * Shows the boss's new health: `chp` of `phasehp` in the layer `floor`. `last` is the part of a layer, from 0 to 1,
   * that was left before. With `isStill` there is no animation.
   */
  drawFff3(chp: number, phasehp: number, floor: number, last: number, isStill: boolean): void {
    const { maskW } = this;
    const part = chp / phasehp;
    const isHealed = floor > this.curfloor;
    // While the animation goes through lost layers, a new hit must not refill the mark. In a busy fight, the mark would
    // never disappear, and the bar would show the same layer until the end.
    const widestMark = this.curfloor > this.tofloor ? this.mwidth : maskW;
    let hasLostLayer = false;
    this.chp = chp;
    this.phasehp = phasehp;
    this.tofloor = floor;
    // A running animation goes through the lost layers one by one. Otherwise the bar shows the new layer at once.
    if (!this.isAni || isStill || isHealed) {
      hasLostLayer = this.curfloor - floor === 1 && part >= last;
      this.curfloor = floor;
    }
    const bar = this.showFloor(this.curfloor);
    this.target = bar;
    if (isStill) {
      this.stop();
      bar.fill.width = part * maskW;
      bar.mark.width = 0;
      this.mwidth = 1;
      return;
    }
    const layersLeft = this.curfloor - floor;
    const to = layersLeft > 0 ? 0 : part;
    let from = last;
    // A boss that has healed into a higher layer has lost nothing of it.
    if (isHealed) from = part;
    if (hasLostLayer || layersLeft > 0) from = 1;
    this.mwidth = from * maskW;
    // The animation is already on the layer above the new one. Its mark disappears at once.
    if (layersLeft === 1 && this.isAni) this.mwidth = 1;
    if (layersLeft > 0) this.mwidth = Math.min(this.mwidth, widestMark);
    bar.fill.width = to * maskW;
    bar.mark.width = this.mwidth;
    const factor = layersLeft > 1 ? 4 * layersLeft : 2;
    this.speed = Math.max(factor * (from - to), 1);
    this.start();
  }

  /** Runs for every frame of the animation. */
  drawAni(): void {
    const { target } = this;
    if (!target || Clock.now - this.st < WAIT_MS) return;
    if (this.mwidth > 0) {
      this.mwidth -= this.speed;
      target.mark.width = Math.max(this.mwidth, 0);
    } else if (this.curfloor > this.tofloor) this.toNextFloor();
    else {
      const isDead = this.curfloor === 1 && this.chp <= 0;
      if (isDead) WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BOSS_BLOOD);
      this.destroy();
    }
  }

  /** Stops the animation, so that the bar can show another boss. */
  destroy(): void {
    this.stop();
    this.target = null;
    this.speed = 1;
    this.mwidth = this.maskW;
  }

  /** The bar of the layout that shows a layer. */
  barOf(layer: number): LayerBar {
    const { m_pb1, m_pb2, m_pb3, m_pb4, m_pb5 } = this.view;
    const bar = [m_pb1, m_pb2, m_pb3, m_pb4, m_pb5][slotOf(layer) - 1];
    return { fill: bar.getChild('bar') as UiObject, mark: bar.m_mask };
  }

  /** The mark of a lost layer has disappeared: the layer below it is next. */
  private toNextFloor(): void {
    const { maskW } = this;
    let left = 0;
    this.curfloor = Math.max(this.curfloor - 1, 1);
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

  /** Shows the bar of a layer and its number. Behind the bar of the last layer, no other bar is visible. */
  private showFloor(layer: number): LayerBar {
    const { m_xuetiao, m_pb1, m_txtMaxBloodNum } = this.view;
    m_xuetiao.selectedIndex = slotOf(layer) - 1;
    m_pb1.m_last.selectedIndex = layer === 1 ? 1 : 0;
    m_txtMaxBloodNum.text = `${layer}`;
    return this.barOf(layer);
  }

  private start(): void {
    if (this.isAni) return;
    this.isAni = true;
    this.st = Clock.now;
    TimerManager.frameLoop(1, this, this.drawAni);
  }

  private stop(): void {
    TimerManager.clear(this, this.drawAni);
    this.isAni = false;
    this.st = 0;
  }
}
