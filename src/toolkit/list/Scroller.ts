import { Clock, type DisplayNode, FrameOrder, Pointer, type PointerInfo, Stage, Tween } from '../../engine';
import type { Quad } from '../format';
import type { UiObject } from '../UiObject';
import { UiSettings } from '../UiSettings';

export interface ScrollOptions {
  vertical: boolean;
  horizontal: boolean;
  /** Space between the component's edges and the content: left, top, right, bottom. */
  margin?: Quad;
  /** Whether scrolling always ends at a whole page. */
  paged?: boolean;
}

/** An animated scroll movement. */
interface Glide {
  /** The position where it ends. */
  x: number;
  y: number;
  /** The whole way from the start to the end. */
  distanceX: number;
  distanceY: number;
  /** The share of the way that is left, from 1 to 0. */
  left: number;
  onEnd?: () => void;
}

/** What a scroller needs to know about its scroll bar. */
interface Bar {
  show(scroller: Scroller): void;
}

/** A press into the component, which may become a drag. */
interface Drag {
  pressId: number;
  /** Position of the pointer at the last move. */
  x: number;
  y: number;
  startX: number;
  startY: number;
  /** Whether the pointer has moved far enough to scroll. */
  moving: boolean;
  /** The animated movement that the press has stopped; null for none. */
  stopped: Glide | null;
  /** The page that was shown at the press. */
  page: number;
  /** The last positions of the pointer, from which the speed at the release is computed. */
  trail: { at: number; x: number; y: number }[];
}

/** How many pixels the pointer must move before the content is dragged. */
const DRAG_DISTANCE = 6;
/** The speed at the release is measured over this time. */
const TRAIL_MS = 100;
/** After a release the speed is multiplied by this in each frame. */
const FRICTION = 0.94;
/** Below this speed, in pixels per millisecond, the content stops. */
const MIN_SPEED = 0.02;
const GLIDE_MS = 250;
/** A page turns if the content would move past its half in this time after the release. */
const PAGE_FLICK_MS = 200;
/** Beyond its end the content follows the pointer only by this share. */
const STRETCH = 0.35;
const FRAME_MS = 16.7;
/** How often a position is computed again because rows that come into view have other lengths than expected. */
const MAX_TRIES = 10;

/**
 * Scrolls the content of a component: by dragging, by the wheel, by a scroll bar and by code. Raises 'scroll' on the
 * component whenever the content has moved.
 */
export class Scroller {
  /** If false, the player can't scroll; code still can. */
  enabled = true;

  private contentWidth = 0;
  private contentHeight = 0;
  private posX = 0;
  private posY = 0;
  /** Speed of the content after a release, in pixels per millisecond. */
  private speedX = 0;
  private speedY = 0;
  private drag: Drag | null = null;
  private glide: Glide | null = null;
  private bar: Bar | null = null;
  /** Whether the content's size is measured from its nodes. */
  private isMeasured = false;
  private readonly margin: Quad;

  constructor(
    private readonly owner: UiObject,
    /** The node that cuts off the content. */
    private readonly clip: DisplayNode,
    private readonly content: DisplayNode,
    private readonly options: ScrollOptions,
  ) {
    this.margin = options.margin ?? [0, 0, 0, 0];
    clip.position.set(this.margin[0], this.margin[1]);
    if (options.vertical || options.horizontal) {
      owner.listen('down', this, this.onDown).listen('up', this, this.onUp);
      owner.listen('wheel', this, this.onWheel).listen('hidden', this, this.endDrag);
    }
    this.fitView();
  }

  /** Size of the visible part. */
  get viewWidth(): number {
    return Math.max(this.owner.width - this.margin[0] - this.margin[2], 0);
  }

  get viewHeight(): number {
    return Math.max(this.owner.height - this.margin[1] - this.margin[3], 0);
  }

  /** How far the content is scrolled. */
  get x(): number {
    return this.posX;
  }

  get y(): number {
    return this.posY;
  }

  /** How far the content can be scrolled. */
  get maxX(): number {
    return this.options.horizontal ? Math.max(this.contentWidth - this.viewWidth, 0) : 0;
  }

  get maxY(): number {
    return this.options.vertical ? Math.max(this.contentHeight - this.viewHeight, 0) : 0;
  }

  /** The direction of the scroll bar and the wheel. */
  get isVertical(): boolean {
    return this.options.vertical;
  }

  get atEnd(): boolean {
    return this.posX >= this.maxX - 1 && this.posY >= this.maxY - 1;
  }

  /** Where the content stops when the present animation ends. Without an animation, where it is now. */
  get restX(): number {
    return this.glide?.x ?? this.posX;
  }

  get restY(): number {
    return this.glide?.y ?? this.posY;
  }

  attachBar(bar: Bar): void {
    this.bar = bar;
    this.updateBar();
  }

  setContentSize(width: number, height: number): void {
    if (width === this.contentWidth && height === this.contentHeight) return;
    this.contentWidth = width;
    this.contentHeight = height;
    this.keepInRange();
    this.updateBar();
  }

  /** Measures the content's size from its nodes, now and whenever one of them is resized, added or removed. */
  followContent(): void {
    const { content } = this;
    this.isMeasured = true;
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

  /** Called when the component was resized. */
  fitView(): void {
    this.keepInRange();
    this.clipContent();
    this.updateBar();
  }

  /** Scrolls to a position at once. Positions beyond the end mean the end. */
  scrollTo(x: number, y: number): void {
    this.halt();
    this.setPosition(this.limitX(x), this.limitY(y));
  }

  /** Scrolls to a position with an animation. `onEnd` runs when it has arrived. */
  glideTo(x: number, y: number, onEnd?: () => void): void {
    this.halt();
    const endX = this.limitX(x);
    const endY = this.limitY(y);
    const glide: Glide = {
      x: endX,
      y: endY,
      distanceX: endX - this.posX,
      distanceY: endY - this.posY,
      left: 1,
      onEnd,
    };
    this.glide = glide;
    Tween.to(glide, { left: 0 }, GLIDE_MS, {
      ease: 'cubicOut',
      onUpdate: () =>
        this.setPosition(glide.x - glide.distanceX * glide.left, glide.y - glide.distanceY * glide.left),
      onEnd: () => {
        this.glide = null;
        onEnd?.();
      },
    });
  }

  scrollBy(x: number, y: number): void {
    this.scrollTo(this.posX + x, this.posY + y);
  }

  /** Scrolls on with an animation. If one is running, the distance counts from its end. */
  glideBy(x: number, y: number): void {
    this.glideTo(this.restX + x, this.restY + y);
  }

  scrollToEnd(): void {
    this.scrollTo(this.maxX, this.maxY);
    // Rows that come into view may be longer than expected. Then the end has moved.
    for (let tries = 0; !this.atEnd && tries < MAX_TRIES; tries++) this.scrollTo(this.maxX, this.maxY);
  }

  /**
   * Called when content before the visible part has grown or shrunk: the visible part keeps its place on the screen.
   */
  shift(x: number, y: number): void {
    if (this.glide) {
      this.glide.x += x;
      this.glide.y += y;
    }
    this.setPosition(this.posX + x, this.posY + y);
  }

  private limitX(x: number): number {
    return Math.min(Math.max(x, 0), this.maxX);
  }

  private limitY(y: number): number {
    return Math.min(Math.max(y, 0), this.maxY);
  }

  private get isBeyondEnd(): boolean {
    const { posX, posY } = this;
    return posX < 0 || posY < 0 || posX > this.maxX || posY > this.maxY;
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

  /** Scrolls back if the position is beyond the end, because the content or the component has another size now. */
  private keepInRange(): void {
    const { glide, maxX, maxY } = this;
    this.setPosition(Math.min(this.posX, maxX), Math.min(this.posY, maxY));
    if (glide && (glide.x > maxX || glide.y > maxY)) this.glideTo(glide.x, glide.y, glide.onEnd);
  }

  private setPosition(x: number, y: number): void {
    if (x === this.posX && y === this.posY) return;
    this.posX = x;
    this.posY = y;
    this.clipContent();
    this.updateBar();
    this.owner.raise('scroll', this);
  }

  private clipContent(): void {
    this.clip.scrollRect = {
      x: Math.round(this.posX),
      y: Math.round(this.posY),
      width: this.viewWidth,
      height: this.viewHeight,
    };
  }

  private updateBar(): void {
    this.bar?.show(this);
  }

  /** Stops every movement. */
  private halt(): void {
    if (this.glide) Tween.kill(this.glide);
    Clock.offFrame(this, this.slowDown);
    this.glide = null;
    this.speedX = 0;
    this.speedY = 0;
  }

  private onDown({ stageX, stageY }: PointerInfo): void {
    // Nodes don't report when they are moved, shown or hidden. So the content is measured again.
    if (this.isMeasured) this.measureContent();
    if (!this.enabled || (this.maxX === 0 && this.maxY === 0)) return;
    const { glide } = this;
    this.halt();
    this.drag = {
      pressId: Pointer.pressId,
      x: stageX,
      y: stageY,
      startX: stageX,
      startY: stageY,
      moving: false,
      stopped: glide,
      page: this.pageAt(this.posX),
      trail: [{ at: Clock.now, x: stageX, y: stageY }],
    };
    // The stage reports all moves. The component wouldn't, if the pointer leaves it right away.
    Stage.root.listen('move', this, this.onMove);
  }

  private onMove(info: PointerInfo): void {
    const { drag } = this;
    if (!drag) return;
    const isReleased = drag.pressId !== Pointer.pressId;
    const isTaken = Pointer.captor !== null && Pointer.captor !== this.owner;
    if (isReleased || isTaken) {
      this.endDrag();
      return;
    }
    if (!drag.moving && this.isDragged(drag, info)) this.beginScrolling(drag);
    if (drag.moving) this.followPointer(drag, info);
  }

  /** Whether the pointer has moved far enough in a direction in which the content can be scrolled. */
  private isDragged({ startX, startY }: Drag, { stageX, stageY }: PointerInfo): boolean {
    const distanceX = this.maxX > 0 ? Math.abs(stageX - startX) : 0;
    const distanceY = this.maxY > 0 ? Math.abs(stageY - startY) : 0;
    return Math.max(distanceX, distanceY) >= Pointer.dragDistance(DRAG_DISTANCE);
  }

  private beginScrolling(drag: Drag): void {
    drag.moving = true;
    drag.stopped = null;
    Pointer.capture(this.owner);
    Stage.root.unlisten('move', this, this.onMove);
    this.owner.listen('move', this, this.onMove);
  }

  private followPointer(drag: Drag, { stageX, stageY }: PointerInfo): void {
    const byX = this.options.horizontal ? drag.x - stageX : 0;
    const byY = this.options.vertical ? drag.y - stageY : 0;
    drag.x = stageX;
    drag.y = stageY;
    drag.trail = drag.trail.filter(({ at }) => at >= Clock.now - TRAIL_MS);
    drag.trail.push({ at: Clock.now, x: stageX, y: stageY });
    this.setPosition(pull(this.posX, byX, this.maxX), pull(this.posY, byY, this.maxY));
  }

  private onUp(): void {
    const { drag } = this;
    this.endDrag();
    if (!drag?.moving) return;
    this.halt();
    this.setSpeed(drag);
    if (this.options.paged) {
      // However fast the release, only one page is turned.
      const page = this.pageAt(this.posX + this.speedX * PAGE_FLICK_MS);
      const next = Math.min(Math.max(page, drag.page - 1), drag.page + 1);
      this.glideTo(next * this.viewWidth, this.posY);
    } else {
      Clock.onFrame(this, this.slowDown, FrameOrder.tweens);
    }
  }

  /** Computes the speed at the release. It is 0 if the pointer rested before. */
  private setSpeed({ trail, x, y }: Drag): void {
    const from = trail.find(({ at }) => at >= Clock.now - TRAIL_MS);
    if (!from) return;
    const { horizontal, vertical } = this.options;
    const time = Math.max(Clock.now - from.at, 16);
    this.speedX = horizontal ? (from.x - x) / time : 0;
    this.speedY = vertical ? (from.y - y) / time : 0;
  }

  /** Ends a press. An animation that the press has stopped goes on, and content beyond its end moves back. */
  private endDrag(): void {
    const { drag, posX, posY } = this;
    this.drag = null;
    if (drag?.stopped) this.glideTo(drag.stopped.x, drag.stopped.y, drag.stopped.onEnd);
    else if (drag && this.isBeyondEnd) this.glideTo(posX, posY);
    Stage.root.unlisten('move', this, this.onMove);
    this.owner.unlisten('move', this, this.onMove);
  }

  /** Moves the content on after a release, more slowly in each frame, until it rests. */
  private slowDown(delta: number): void {
    const { posX, posY } = this;
    const isSlow = Math.hypot(this.speedX, this.speedY) < MIN_SPEED;
    if (isSlow || this.isBeyondEnd) {
      this.glideTo(posX, posY);
      return;
    }
    this.setPosition(posX + this.speedX * delta, posY + this.speedY * delta);
    const factor = FRICTION ** (delta / FRAME_MS);
    this.speedX *= factor;
    this.speedY *= factor;
  }

  private pageAt(x: number): number {
    return Math.round(x / Math.max(this.viewWidth, 1));
  }

  private onWheel(info: PointerInfo): void {
    if (!this.enabled) return;
    if (this.isMeasured) this.measureContent();
    const distance = info.turns * UiSettings.scrollStep;
    const before = this.posX + this.posY;
    if (this.options.paged) this.turnPage(Math.sign(distance));
    else if (this.isVertical) this.scrollBy(0, distance);
    else this.scrollBy(distance, 0);
    // If nothing has moved because the end is reached, a list around this one may scroll instead.
    const hasMoved = this.posX + this.posY !== before;
    if (this.glide || hasMoved) info.stop();
  }

  /** Turns to the next or previous page. While a page is turning, the wheel does nothing. */
  private turnPage(by: number): void {
    const page = this.pageAt(this.posX);
    const next = Math.min(Math.max(page + by, 0), this.pageAt(this.maxX));
    if (!this.glide && next !== page) this.glideTo(next * this.viewWidth, this.posY);
  }
}

/** The new position of content that is pulled by `distance`. Beyond its end it follows only a little. */
function pull(position: number, distance: number, max: number): number {
  const next = position + distance;
  return next < 0 || next > max ? position + distance * STRETCH : next;
}
