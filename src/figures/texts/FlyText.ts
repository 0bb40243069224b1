import { GConst } from '../../core/GConst';
import { Direction } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import { FlatNode } from '../../engine';
import { UI_FlyTextMc } from '../../gen/Common1';
import { CardModel } from '../../model/role/CardModel';
import type { TextField } from '../../toolkit';
import { HEIGHTS, labelStyle, numberStyle, SOUL_STRIKE, STATE_MOTIONS, type StateMotion } from './flyStyles';

/**
 * Added to a text's clock in every frame, about twice the milliseconds that a frame takes. All times below are values of
 * this clock. It counts frames, so a text is visible for the same number of frames on a slow machine.
 */
const FRAME = 28;
/** A text stops rising at this time. */
const RISE_END = 200;

/** Value of `state` for a plain hit. */
const PLAIN_HIT = 40;
/** Value of `state` for a text whose number stands at a random height. */
const RANDOM_HEIGHT = 26;
/** Value of `state` for a text whose number stands to the left of the middle. */
const LEFT_OF_MIDDLE = 47;
/** Horizontal position of the number in a heal, by the text's state; 0 for states that are missing. */
const HEAL_X: Readonly<Record<number, number>> = { 10: -20, 50: 35 };

/** The own player's hits stay visible this many times as long as others. */
const OWN_STAY = 1.5;
/** The most characters that are drawn at full size: six digits and a sign. Longer texts are drawn smaller. */
const MOST_CHARACTERS = 7;
/** Size of the text for damage that the own player takes. */
const OWN_DAMAGE_SCALE = 0.7;
/** Largest size of a text that grows and shrinks again. */
const PULSE_SCALE = 1.2;
/** Change of this size in a frame. */
const PULSE_STEP = 0.02;

/** How a text concerns the own player, his companion, his pet or his beast. */
enum AboutMe {
  target = 1,
  attacker = 2,
}

/** Where the number stands inside the text, in pixels. */
interface Place {
  x: number;
  y: number;
}

/** A number that rises from a figure that was hit. It rises, stands still so that it can be read, drifts and fades. */
export class FlyText extends FlatNode {
  /** Base for the horizontal way of a text, in pixels. */
  static readonly MAX_WIDTH = 80;
  /** Base for the vertical way of a text, in pixels. */
  static readonly MAX_HEIGHT = 80;
  /** The number of texts always stays below this limit. */
  static readonly MAX = 100;
  /** Texts that are free, the one that was used longest ago first. */
  static readonly pools: FlyText[] = [];
  /** Number of texts that are in use. */
  static MaxShowNum = 0;

  /** Where the text starts, in pixels of the map. */
  private sx = 0;
  private sy = 0;
  /** Where the rise has ended. A shaken text is moved aside from here. */
  private shakeX = 0;
  /** Horizontal distance that the text moves while `speed` grows by 1: `xWidth` plus `offsetx`, in pixels. */
  private xWidth = 0;
  private offsetx = 0;
  /** Vertical distance that the text moves while `speed` grows by 1, in pixels. */
  private yHeight = 0;
  /** 1 when the text moves to the right, −1 when it moves to the left. */
  private side = 1;
  /** How far the text has come on its way. It grows in every frame in which the text moves. */
  private speed = 0;
  /** The text's clock. */
  private runTime = 0;
  /** When the rise ends; 0 for a text that doesn't rise. */
  private stayValue = 0;
  /** When the shaking ends. */
  private readonly shackTime = 500;
  /** The text stands still until its clock has passed both `maxValue` and `stopTime`. */
  private maxValue = 0;
  private stopTime = 0;
  /** When the text has drifted far enough and begins to fade. */
  private useTime = 0;
  /** Whether the text is a critical hit, which is large and already fades while it drifts. */
  private isBaoji = false;
  /** 1 or 2 for a state that moves in its own way; 0 for the usual way. */
  private isBuffState = 0;
  /** 1 for a text that shakes, 0 for others. */
  private shackRange = 0;
  /** Whether the text grows a little and shrinks again. */
  private isPulsing = true;
  private isShrinking = false;
  /** Whether the text shows damage that the own player takes. It is written small. */
  private isOwnHurt = false;
  /** The layout with all numbers and labels; null until it is needed. */
  private mc: UI_FlyTextMc | null = null;
  /** The field that shows the number. */
  private field: TextField | null = null;

  constructor() {
    super();
    this.touchable = false;
  }

  /** Takes a text from the pool, or creates one. Returns null while too many are in use. */
  static getFlyText(): FlyText | null {
    FlyText.MaxShowNum++;
    const free = FlyText.pools.shift();
    if (free) return free;
    if (FlyText.MaxShowNum < FlyText.MAX) return new FlyText();
    FlyText.MaxShowNum--;
    return null;
  }

  /** Gives a text back to the pool. */
  static recyle(text: FlyText): void {
    FlyText.pools.push(text);
    FlyText.MaxShowNum--;
  }

  /** Whether too many texts exist to show another one. */
  static isMax(): boolean {
    return FlyText.pools.length + FlyText.MaxShowNum > FlyText.MAX;
  }

  /** Destroys all texts in the pool. */
  static destroy(): void {
    for (const text of FlyText.pools.splice(0)) {
      text.mc?.dispose();
      text.removeSelf();
      text.destroy({ children: true });
    }
    FlyText.MaxShowNum = 0;
  }

  /** Sets where the text starts. */
  moveTo(x: number, y: number): void {
    this.position.set(x, y);
    this.sx = x;
    this.sy = y;
  }

  /**
   * Writes the text and starts its movement. `type` and `state` are keys of the tables in `flyStyles`. `direction` leads
   * from the attacker to the target; both are given by their ids.
   */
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
    const isNegative = Number(text) < 0;
    const isOwnDamage = isNegative && (target === GConst.MYID || aboutMe === AboutMe.target);
    const motion: StateMotion = STATE_MOTIONS[state] ?? {};
    this.side = direction < Direction.bottom ? 1 : -1;
    const place = this.placeNumber(state, this.write(text, type, state, isMine));
    this.begin(motion);
    if (stateKey) this.setRiseOfState(motion);
    else this.setRiseOfHit(type);
    this.adjustOffset();
    if (isMine || aboutMe === AboutMe.attacker) {
      const isPlainHit = isNegative && (!stateKey || state === PLAIN_HIT);
      this.riseStraight(motion, isPlainHit, place);
    }
    this.stayValue = RISE_END;
    if (isOwnDamage) this.showOwnDamage(place);
    else if (motion.iszhiliao) this.showHeal(state, place);
    this.mc?.position.set(place.x, place.y);
    this.stopTime = isMine ? OWN_STAY * this.useTime : this.useTime;
    this.useTime = Math.floor(1.5 * this.stopTime);
    TimerManager.frameLoop(1, this, this.move);
  }

  /** Gives the text back to the pool. */
  clear(): void {
    TimerManager.clear(this, this.move);
    this.removeSelf();
    FlyText.recyle(this);
  }

  /** Shows the number and its label. Returns the x at which both together stand around the middle. */
  private write(text: string, type: number, state: number, isMine: boolean): number {
    this.mc ??= this.createLayout();
    const { mc } = this;
    if (!mc) return 0;
    const isSoulStrike = type === SOUL_STRIKE || state === SOUL_STRIKE;
    // Soul strikes of the own player look like the cards that he wears.
    const card = isMine && isSoulStrike ? CardModel.ins().getZhanHunIdx() : 0;
    const [fieldName, numberPage, characterWidth] = numberStyle(type, card);
    const [labelPage, labelWidth] = labelStyle(state, card);
    mc.m_c1.selectedIndex = numberPage;
    mc.m_c2.selectedIndex = labelPage;
    // Several pages show the same field: without this, the last number would appear next to the new one.
    if (this.field) this.field.text = '';
    this.field = mc.getChild(fieldName) as TextField;
    this.field.text = text;
    const size = Math.min(MOST_CHARACTERS / text.length, 1);
    mc.scale.set(size);
    const textWidth = text.length * characterWidth;
    if (labelWidth === textWidth) return 0;
    return size * (labelWidth > textWidth ? textWidth / 2 : (labelWidth - textWidth) / 2);
  }

  private createLayout(): UI_FlyTextMc | null {
    const mc = UI_FlyTextMc.createInstance();
    if (mc) this.content.addChild(mc);
    return mc;
  }

  /** Where the number stands if nothing else moves it. Two states have places of their own. */
  private placeNumber(state: number, x: number): Place {
    if (state === RANDOM_HEIGHT) return { x, y: Math.floor(56 * Math.random()) - 20 };
    if (state === LEFT_OF_MIDDLE) return { x: this.side > 0 ? -80 : -30, y: -10 };
    return { x, y: 0 };
  }

  /** Forgets the last movement, and takes over the values of the new state. */
  private begin(motion: StateMotion): void {
    this.isBaoji = motion.isBaoji ?? false;
    this.isBuffState = motion.isBuffState ?? 0;
    this.offsetx = motion.offsetx ?? 88;
    this.useTime = motion.useTime ?? 750;
    this.maxValue = motion.maxValue ?? 600;
    this.shackRange = motion.shackRange ?? 0;
    this.shakeX = this.sx;
    this.isPulsing = true;
    this.isShrinking = false;
    this.isOwnHurt = false;
    this.alpha = 1;
    this.scale.set(1);
    this.runTime = 0;
    this.speed = 0;
  }

  /** Sets how a text with a state rises. */
  private setRiseOfState({ height }: StateMotion): void {
    this.xWidth = 0;
    if (this.isBaoji) {
      this.yHeight = 112;
      this.shrinkFrom(2);
    } else if (this.isBuffState === 2) {
      this.yHeight = 112;
    } else if (height) {
      this.yHeight = HEIGHTS[height];
    } else {
      this.yHeight = 48;
      if (this.isBuffState === 0) this.shrinkFrom(1.8);
    }
  }

  /** Sets how a text without a state rises. */
  private setRiseOfHit(type: number): void {
    this.xWidth = 0.7 * FlyText.MAX_WIDTH;
    this.yHeight = (type === 5 ? 0.2 : 0.9) * FlyText.MAX_HEIGHT;
    this.offsetx += 40;
    this.shrinkFrom(1.8);
  }

  private adjustOffset(): void {
    if (this.isBuffState === 1) this.offsetx = -this.xWidth;
    else if (this.isBuffState === 2) this.offsetx = 220 - this.xWidth;
    this.offsetx = 1.5 * this.offsetx - 50;
  }

  /** Lets the text begin large and shrink to its size, in place of pulsing. */
  private shrinkFrom(scale: number): void {
    this.scale.set(scale);
    this.isPulsing = false;
  }

  /** A hit by the own player: some texts rise straight up. */
  private riseStraight({ height, isOwn }: StateMotion, isPlainHit: boolean, place: Place): void {
    if (height === 'cut') {
      place.y = -5;
    } else if (isPlainHit || isOwn) {
      place.x = 0;
      place.y = 10;
    } else {
      return;
    }
    this.offsetx = -this.xWidth;
    this.yHeight = 96;
  }

  /** Damage of the own player is small, whatever its length. It stays where it is, and then drifts straight up. */
  private showOwnDamage(place: Place): void {
    this.mc?.scale.set(1);
    this.stayValue = 0;
    this.isOwnHurt = true;
    this.scale.set(OWN_DAMAGE_SCALE);
    this.offsetx = -this.xWidth;
    this.yHeight = 50;
    place.x = 0;
    place.y = -25;
  }

  /** A heal stays where it is, and then drifts straight up. */
  private showHeal(state: number, place: Place): void {
    this.stayValue = 0;
    this.scale.set(1);
    this.offsetx = -this.xWidth;
    this.yHeight = 100;
    place.x = HEAL_X[state] ?? 0;
    place.y = -20;
  }

  /** Runs in every frame. */
  private move(): void {
    this.runTime += FRAME;
    this.resize();
    const { runTime } = this;
    if (runTime < this.stayValue) this.rise();
    else if (runTime < this.shackTime) this.shake();
    else if (this.isStandingStill()) return;
    else if (runTime < this.useTime) this.drift();
    else this.fade();
  }

  private isStandingStill(): boolean {
    return this.runTime < Math.max(this.maxValue, this.stopTime);
  }

  private rise(): void {
    this.speed += 0.12;
    this.followWay();
    this.shakeX = this.x;
  }

  private shake(): void {
    if (this.shackRange > 0) this.x = this.shakeX + this.speed * this.shackRange;
  }

  private drift(): void {
    if (this.isBuffState === 2) {
      this.y += this.speed;
      this.speed += 0.7;
      this.x += this.side * (this.xWidth + this.offsetx) - this.side * 200;
      this.alpha -= 0.02;
      return;
    }
    if (this.isBaoji) this.alpha -= 0.02;
    this.followWay();
    this.speed += 0.05;
  }

  private fade(): void {
    this.alpha -= 0.1;
    if (this.alpha <= 0) this.clear();
  }

  /** Moves the text along its way. `speed` says how far it has come. */
  private followWay(): void {
    const { speed } = this;
    const width = this.side * (this.xWidth + this.offsetx);
    this.position.set(this.sx + width * speed, this.sy - this.yHeight * speed);
  }

  private resize(): void {
    if (this.isPulsing) this.pulse();
    else if (this.isOwnHurt) this.scale.set(OWN_DAMAGE_SCALE);
    else this.scale.set(Math.max(this.scale.x - 0.08, 1));
  }

  /** Lets the text grow to `PULSE_SCALE`, and then shrink back. */
  private pulse(): void {
    const scale = this.scale.x;
    if (!this.isShrinking) {
      this.scale.set(scale + PULSE_STEP);
      this.isShrinking = scale + PULSE_STEP > PULSE_SCALE;
    } else if (scale > 1) {
      this.scale.set(Math.max(scale - PULSE_STEP, 1));
    }
  }
}
