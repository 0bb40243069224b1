import { Clock, type DisplayNode, FrameOrder, Pointer, type PointerInfo, Stage, Tween } from '../../engine';
import type { Quad } from '../format';
import type { UiObject } from '../UiObject';
import { UiSettings } from '../UiSettings';

export interface ScrollOptions {
  vertical: boolean;
  horizontal: boolean;
  margin?: Quad;
  /** Comes to rest at whole pages. */
  paged?: boolean;
}

/** Where the content is gliding to, how far away that was at the start, and which part of the way is left. */
interface Aim {
  x: number;
  y: number;
  farX: number;
  farY: number;
  left: number;
  onEnd?: () => void;
}

/** Shows how far a scroller is. */
interface Gauge {
  show(scroller: Scroller): void;
}

interface Drag {
  press: number;
  x: number;
  y: number;
  startX: number;
  startY: number;
  moving: boolean;
  /** What the press has interrupted. */
  aim: Aim | null;
  /** The page that was seen at the press. */
  page: number;
  /** Where the pointer was lately, which tells how fast it is let go. */
  trail: { at: number; x: number; y: number }[];
}

const DRAG_START = 6;
/** How far back the speed of a release looks. */
const TRAIL_MS = 100;
const FRICTION = 0.94;
const SLOWEST = 0.02;
const GLIDE_MS = 250;
/** How far a released page is thought to run on. */
const PAGE_FLICK_MS = 200;
/** How much of a pull beyond the end the content follows. */
const STRETCH = 0.35;

/**
 * Shows a part of a component's content and moves it: by dragging with a run-out, by the wheel, by a scroll
 * bar and by code. Raises 'scroll' on the component whenever the content moved.
 */
export class Scroller {
  /** Off, only code moves the content. */
  enabled = true;

  private contentWidth = 0;
  private contentHeight = 0;
  private posX = 0;
  private posY = 0;
  private speedX = 0;
  private speedY = 0;
  private drag: Drag | null = null;
  private aim: Aim | null = null;
  private bar: Gauge | null = null;
  private follows = false;
  private readonly margin: Quad;

  constructor(
    private readonly owner: UiObject,
    private readonly clip: DisplayNode,
    private readonly content: DisplayNode,
    private readonly options: ScrollOptions,
  ) {
    this.margin = options.margin ?? [0, 0, 0, 0];
    clip.position.set(this.margin[0], this.margin[1]);
    if (options.vertical || options.horizontal) {
      owner.listen('down', this, this.onDown).listen('up', this, this.onUp);
      owner.listen('wheel', this, this.onWheel).listen('hidden', this, this.letGo);
    }
    this.fitView();
  }

  get viewWidth(): number {
    return Math.max(this.owner.width - this.margin[0] - this.margin[2], 0);
  }

  get viewHeight(): number {
    return Math.max(this.owner.height - this.margin[1] - this.margin[3], 0);
  }

  get x(): number {
    return this.posX;
  }

  get y(): number {
    return this.posY;
  }

  get maxX(): number {
    return this.options.horizontal ? Math.max(this.contentWidth - this.viewWidth, 0) : 0;
  }

  get maxY(): number {
    return this.options.vertical ? Math.max(this.contentHeight - this.viewHeight, 0) : 0;
  }

  /** The part along which the content is longer, for lists that run one way. */
  get isVertical(): boolean {
    return this.options.vertical;
  }

  get atEnd(): boolean {
    return this.posX >= this.maxX - 1 && this.posY >= this.maxY - 1;
  }

  /** Where the content comes to rest: who moves it on while it glides means from there. */
  get restX(): number {
    return this.aim?.x ?? this.posX;
  }

  get restY(): number {
    return this.aim?.y ?? this.posY;
  }

  attachBar(bar: Gauge): void {
    this.bar = bar;
    this.updateBar();
  }

  setContentSize(width: number, height: number): void {
    if (width === this.contentWidth && height === this.contentHeight) return;
    this.contentWidth = width;
    this.contentHeight = height;
    this.keepWithin();
    this.updateBar();
  }

  /** Takes the size of what the component holds, now and whenever that changes. */
  followContent(): void {
    const { content } = this;
    this.follows = true;
    for (const child of content.children) child.listen('size', this, this.measureContent);
    content.on('childAdded', (child) => {
      child.listen('size', this, this.measureContent);
      this.measureContent();
    });
    content.on('childRemoved', (child) => {
      child.unlisten('size', this, this.measureContent);
      this.measureContent();
    });
    this.measureContent();
  }

  private measureContent(): void {
    if (this.owner.destroyed) return;
    let right = 0;
    let bottom = 0;
    for (const child of this.content.children) {
      if (!child.visible) continue;
      right = Math.max(right, child.x + child.width);
      bottom = Math.max(bottom, child.y + child.height);
    }
    this.setContentSize(right, bottom);
  }

  /** The component's size changed. */
  fitView(): void {
    this.keepWithin(true);
    this.updateBar();
  }

  scrollTo(x: number, y: number, animated = false, onEnd?: () => void): void {
    this.halt();
    const toX = Math.min(Math.max(x, 0), this.maxX);
    const toY = Math.min(Math.max(y, 0), this.maxY);
    if (!animated) {
      this.put(toX, toY);
      return;
    }
    const aim: Aim = { x: toX, y: toY, farX: toX - this.posX, farY: toY - this.posY, left: 1, onEnd };
    this.aim = aim;
    Tween.to(aim, { left: 0 }, GLIDE_MS, {
      ease: 'cubicOut',
      onUpdate: () => this.put(aim.x - aim.farX * aim.left, aim.y - aim.farY * aim.left),
      onEnd: () => {
        this.aim = null;
        onEnd?.();
      },
    });
  }

  scrollBy(x: number, y: number, animated = false): void {
    if (animated) this.scrollTo(this.restX + x, this.restY + y, true);
    else this.scrollTo(this.posX + x, this.posY + y);
  }

  scrollToEnd(animated = false): void {
    this.scrollTo(this.maxX, this.maxY, animated);
    // What comes into view may turn out longer than it was taken for.
    for (let tries = 0; !animated && !this.atEnd && tries < 10; tries++) this.scrollTo(this.maxX, this.maxY);
  }

  /** Follows content that has grown or shrunk before the part in view. */
  shift(x: number, y: number): void {
    if (this.aim) {
      this.aim.x += x;
      this.aim.y += y;
    }
    this.put(this.posX + x, this.posY + y);
  }

  /** There may be less content, or more room for it. */
  private keepWithin(force = false): void {
    const { aim, maxX, maxY } = this;
    this.put(Math.min(this.posX, maxX), Math.min(this.posY, maxY), force);
    if (aim && (aim.x > maxX || aim.y > maxY)) this.scrollTo(aim.x, aim.y, true, aim.onEnd);
  }

  private put(x: number, y: number, force = false): void {
    if (x === this.posX && y === this.posY && !force) return;
    const moved = x !== this.posX || y !== this.posY;
    this.posX = x;
    this.posY = y;
    this.clip.scrollRect = {
      x: Math.round(x),
      y: Math.round(y),
      width: this.viewWidth,
      height: this.viewHeight,
    };
    if (!moved) return;
    this.updateBar();
    this.owner.raise('scroll', this);
  }

  private updateBar(): void {
    this.bar?.show(this);
  }

  private halt(): void {
    if (this.aim) Tween.kill(this.aim);
    Clock.offFrame(this, this.runOut);
    this.aim = null;
    this.speedX = this.speedY = 0;
  }

  private onDown({ stageX, stageY }: PointerInfo): void {
    // Parts that were moved, shown or hidden told nobody.
    if (this.follows) this.measureContent();
    if (!this.enabled || (this.maxX === 0 && this.maxY === 0)) return;
    const { aim } = this;
    this.halt();
    this.drag = {
      press: Pointer.pressId,
      x: stageX,
      y: stageY,
      startX: stageX,
      startY: stageY,
      moving: false,
      aim,
      page: this.pageAt(this.posX),
      trail: [{ at: Clock.now, x: stageX, y: stageY }],
    };
    // The first moves may already lead out of the component.
    Stage.root.listen('move', this, this.onMove);
  }

  private onMove(info: PointerInfo): void {
    const { drag } = this;
    if (!drag) return;
    // Released elsewhere, or dragged by something inside or around.
    if (drag.press !== Pointer.pressId || (Pointer.captor && Pointer.captor !== this.owner)) {
      this.letGo();
      return;
    }
    const { horizontal, vertical } = this.options;
    const farX = horizontal && this.maxX > 0 ? Math.abs(info.stageX - drag.startX) : 0;
    const farY = vertical && this.maxY > 0 ? Math.abs(info.stageY - drag.startY) : 0;
    if (!drag.moving) {
      if (Math.max(farX, farY) < Pointer.slack(DRAG_START)) return;
      drag.moving = true;
      drag.aim = null;
      Pointer.capture(this.owner);
      Stage.root.unlisten('move', this, this.onMove);
      this.owner.listen('move', this, this.onMove);
    }
    const byX = horizontal ? drag.x - info.stageX : 0;
    const byY = vertical ? drag.y - info.stageY : 0;
    drag.x = info.stageX;
    drag.y = info.stageY;
    drag.trail = drag.trail.filter(({ at }) => at >= Clock.now - TRAIL_MS);
    drag.trail.push({ at: Clock.now, x: info.stageX, y: info.stageY });
    this.put(stretched(this.posX, byX, this.maxX), stretched(this.posY, byY, this.maxY));
  }

  private onUp(): void {
    const { drag } = this;
    this.letGo();
    if (!drag?.moving) return;
    this.halt();
    const { horizontal, vertical } = this.options;
    const from = drag.trail.find(({ at }) => at >= Clock.now - TRAIL_MS);
    const time = from ? Math.max(Clock.now - from.at, 16) : 0;
    this.speedX = from && horizontal ? (from.x - drag.x) / time : 0;
    this.speedY = from && vertical ? (from.y - drag.y) / time : 0;
    if (this.options.paged) {
      // However strong the flick, it turns one page.
      const page = this.pageAt(this.posX + this.speedX * PAGE_FLICK_MS);
      const to = Math.min(Math.max(page, drag.page - 1), drag.page + 1);
      this.scrollTo(to * this.viewWidth, this.posY, true);
    } else {
      Clock.onFrame(this, this.runOut, FrameOrder.tweens);
    }
  }

  /** The press is over, or somebody else's: the content goes on to where it was gliding. */
  private letGo(): void {
    const { drag, posX, posY } = this;
    this.drag = null;
    const isBeyond = posX < 0 || posY < 0 || posX > this.maxX || posY > this.maxY;
    if (drag?.aim) this.scrollTo(drag.aim.x, drag.aim.y, true, drag.aim.onEnd);
    else if (drag && isBeyond) this.scrollTo(posX, posY, true);
    Stage.root.unlisten('move', this, this.onMove);
    this.owner.unlisten('move', this, this.onMove);
  }

  private runOut(delta: number): void {
    const { posX, posY, maxX, maxY } = this;
    const beyond = posX < 0 || posY < 0 || posX > maxX || posY > maxY;
    const slow = Math.hypot(this.speedX, this.speedY) < SLOWEST;
    if (beyond || slow) {
      this.scrollTo(posX, posY, true);
      return;
    }
    this.put(posX + this.speedX * delta, posY + this.speedY * delta);
    const slower = FRICTION ** (delta / 16.7);
    this.speedX *= slower;
    this.speedY *= slower;
  }

  private pageAt(x: number): number {
    return Math.round(x / Math.max(this.viewWidth, 1));
  }

  private onWheel(info: PointerInfo): void {
    if (!this.enabled) return;
    if (this.follows) this.measureContent();
    const by = info.turns * UiSettings.scrollStep;
    const before = this.posX + this.posY;
    if (this.options.paged) this.turnPage(Math.sign(by));
    else if (this.isVertical) this.scrollBy(0, by);
    else this.scrollBy(by, 0);
    // At its end a list lets the one around it go on.
    if (this.aim || this.posX + this.posY !== before) info.stop();
  }

  /** One page after the other, however fast the wheel turns. */
  private turnPage(by: number): void {
    const page = this.pageAt(this.posX);
    const to = Math.min(Math.max(page + by, 0), this.pageAt(this.maxX));
    if (!this.aim && to !== page) this.scrollTo(to * this.viewWidth, this.posY, true);
  }
}

/** Beyond an end the content follows the pull only a little. */
function stretched(at: number, by: number, max: number): number {
  const next = at + by;
  return next < 0 || next > max ? at + by * STRETCH : next;
}
