import { GConst } from '../../core/GConst';
import { Direction } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import { FlatNode } from '../../engine';
import { UI_FlyTextMc } from '../../gen/Common1';
import { CardModel } from '../../model/role/CardModel';
import type { TextField } from '../../toolkit';
import { HEIGHTS, labelStyle, numberStyle, SOUL_STRIKE, STATE_MOTIONS, type StateMotion } from './flyStyles';

/** A frame moves a text's clock on by this: it lasts as many frames on every machine. */
const FRAME = 28;
const CELL_WIDTH = 56;

/** One number that rises from a struck figure, holds, drifts and fades. */
export class FlyText extends FlatNode {
  static readonly MAX_WIDTH = 80;
  static readonly MAX_HEIGHT = 80;
  static readonly MAX = 100;
  static readonly pools: FlyText[] = [];
  /** Texts that float now. */
  static MaxShowNum = 0;

  private sx = 0;
  private sy = 0;
  /** From here a shaken text is moved aside. */
  private shakeX = 0;
  private xWidth = 0;
  private offsetx = 0;
  private yHeight = 0;
  private side = 1;
  private speed = 0;
  private runTime = 0;
  private stayValue = 0;
  private readonly shackTime = 500;
  private maxValue = 0;
  private stopTime = 0;
  private useTime = 0;
  private isBaoji = false;
  private isBuffState = 0;
  private shackRange = 0;
  private isPulsing = true;
  private isShrinking = false;
  private isOwnHurt = false;
  private mc: UI_FlyTextMc | null = null;
  private field: TextField | null = null;

  constructor() {
    super();
    this.touchable = false;
  }

  /** The one that has waited longest, or a new one; nothing while too many float. */
  static getFlyText(): FlyText | null {
    FlyText.MaxShowNum++;
    const idle = FlyText.pools.shift();
    if (idle) return idle;
    if (FlyText.MaxShowNum < FlyText.MAX) return new FlyText();
    FlyText.MaxShowNum--;
    return null;
  }

  static recyle(text: FlyText): void {
    FlyText.pools.push(text);
    FlyText.MaxShowNum--;
  }

  static isMax(): boolean {
    return FlyText.pools.length + FlyText.MaxShowNum > FlyText.MAX;
  }

  static destroy(): void {
    for (const text of FlyText.pools.splice(0)) {
      text.mc?.dispose();
      text.removeSelf();
      text.destroy({ children: true });
    }
    FlyText.MaxShowNum = 0;
  }

  moveTo(x: number, y: number): void {
    this.position.set(x, y);
    this.sx = x;
    this.sy = y;
  }

  /** Styles the text and starts its way. */
  flytest(
    text: string,
    type = 2,
    state = -1,
    stateKey: string | null = null,
    direction = Direction.top,
    attacker = 0,
    target = 0,
    aboutMe = 0,
  ): void {
    const isMine = attacker === GConst.MYID;
    const place = { x: this.write(text, type, state, isMine), y: 0 };
    const motion: StateMotion = STATE_MOTIONS[state] ?? {};
    const isNegative = Number(text) < 0;
    this.side = direction < Direction.bottom ? 1 : -1;
    this.begin(motion);
    if (state === 26) place.y = Math.floor(CELL_WIDTH * Math.random()) - 20;
    if (state === 47) Object.assign(place, { x: this.side > 0 ? -80 : -30, y: -10 });
    if (stateKey) this.rise(motion);
    else this.risePlain(type);
    if (this.isBuffState === 1) this.offsetx = -this.xWidth;
    else if (this.isBuffState === 2) this.offsetx = 220 - this.xWidth;
    this.offsetx = 1.5 * this.offsetx - 50;
    if (isMine || aboutMe === 2) this.riseStraight(motion, isNegative && (!stateKey || state === 40), place);
    this.settle(motion, isNegative && (target === GConst.MYID || aboutMe === 1), state, place);
    this.mc?.position.set(place.x, place.y);
    if (isMine) this.useTime *= 1.5;
    this.stopTime = this.useTime;
    this.useTime = Math.floor(1.5 * this.useTime);
    TimerManager.frameLoop(1, this, this.move);
  }

  /** Back to the pool. */
  clear(): void {
    TimerManager.clear(this, this.move);
    this.removeSelf();
    FlyText.recyle(this);
  }

  /** @returns where the number begins, so that it and its label stand around the middle. */
  private write(text: string, type: number, state: number, isMine: boolean): number {
    this.mc ??= this.addPages();
    const { mc } = this;
    if (!mc) return 0;
    const isSoul = type === SOUL_STRIKE || state === SOUL_STRIKE;
    const card = isMine && isSoul ? CardModel.ins().getZhanHunIdx() : 0;
    const [child, page, each] = numberStyle(type, card);
    const [label, labelWidth] = labelStyle(state, card);
    mc.m_c1.selectedIndex = page;
    mc.m_c2.selectedIndex = label;
    // Pages share fields: the last number would show beside this one.
    if (this.field) this.field.text = '';
    this.field = mc.getChild(child) as TextField;
    this.field.text = text;
    const width = text.length * each;
    const xueWidth = labelWidth > width ? width / 2 : (labelWidth - width) / 2;
    return labelWidth === width ? 0 : xueWidth;
  }

  private addPages(): UI_FlyTextMc | null {
    const mc = UI_FlyTextMc.createInstance();
    if (mc) this.content.addChild(mc);
    return mc;
  }

  private begin(motion: StateMotion): void {
    this.isBaoji = motion.isBaoji ?? false;
    this.isBuffState = motion.isBuffState ?? 0;
    this.offsetx = motion.offsetx ?? 88;
    this.useTime = motion.useTime ?? 750;
    this.maxValue = motion.maxValue ?? 600;
    this.shackRange = motion.shackRange ?? 0;
    this.shakeX = this.sx;
    this.isPulsing = true;
    this.isShrinking = this.isOwnHurt = false;
    this.alpha = 1;
    this.scale.set(1);
    this.runTime = this.speed = 0;
  }

  private rise({ height }: StateMotion): void {
    this.xWidth = 0;
    if (this.isBaoji) {
      this.yHeight = 112;
      this.grow(2);
    } else if (this.isBuffState === 2) {
      this.yHeight = 112;
    } else if (height) {
      this.yHeight = HEIGHTS[height];
    } else {
      this.yHeight = 48;
      if (this.isBuffState === 0) this.grow(1.8);
    }
  }

  private risePlain(type: number): void {
    this.xWidth = CELL_WIDTH;
    this.yHeight = type === 5 ? 16 : 72;
    this.offsetx += 40;
    this.grow(1.8);
  }

  /** Begins large and shrinks to its size. */
  private grow(scale: number): void {
    this.scale.set(scale);
    this.isPulsing = false;
  }

  private riseStraight(
    { height, isOwn }: StateMotion,
    isPlainHit: boolean,
    place: { x: number; y: number },
  ): void {
    if (height === 'cut') place.y = -5;
    else if (isPlainHit || isOwn) Object.assign(place, { x: 0, y: 10 });
    else return;
    this.offsetx = -this.xWidth;
    this.yHeight = 96;
  }

  private settle(
    { iszhiliao }: StateMotion,
    isOwnHurt: boolean,
    state: number,
    place: { x: number; y: number },
  ): void {
    this.stayValue = isOwnHurt || iszhiliao ? 0 : 200;
    if (isOwnHurt) {
      this.isOwnHurt = true;
      this.scale.set(0.7);
      this.yHeight = 50;
      Object.assign(place, { x: 0, y: -25 });
    } else if (iszhiliao) {
      this.scale.set(1);
      this.yHeight = 100;
      const x = state === 50 ? 35 : 0;
      Object.assign(place, { x: state === 10 ? -20 : x, y: -20 });
    } else {
      return;
    }
    this.offsetx = -this.xWidth;
  }

  private move(): void {
    this.runTime += FRAME;
    this.resize();
    const { runTime, isBuffState } = this;
    const across = this.side * (this.xWidth + this.offsetx);
    if (runTime < this.stayValue) {
      this.speed += 0.12;
      this.position.set(this.sx + across * this.speed, this.sy - this.yHeight * this.speed);
      this.shakeX = this.x;
    } else if (runTime < this.shackTime) {
      if (this.shackRange > 0) this.x = this.shakeX + this.speed * this.shackRange;
    } else if (runTime < Math.max(this.maxValue, this.stopTime)) {
      // It holds, so that it can be read.
    } else if (runTime < this.useTime) {
      if (isBuffState === 2) {
        this.y += this.speed;
        this.speed += 0.7;
        this.x += across - this.side * 200;
        this.alpha -= 0.02;
      } else {
        if (this.isBaoji) this.alpha -= 0.02;
        this.position.set(this.sx + across * this.speed, this.sy - this.yHeight * this.speed);
        this.speed += 0.05;
      }
    } else {
      this.alpha -= 0.1;
      if (this.alpha <= 0) this.clear();
    }
  }

  private resize(): void {
    const { x } = this.scale;
    if (this.isPulsing) {
      if (!this.isShrinking) {
        this.scale.set(x + 0.02);
        this.isShrinking = x + 0.02 > 1.2;
      } else if (x > 1) {
        this.scale.set(Math.max(x - 0.02, 1));
      }
    } else if (this.isOwnHurt) {
      this.scale.set(0.7);
    } else {
      this.scale.set(Math.max(x - 0.08, 1));
    }
  }
}
