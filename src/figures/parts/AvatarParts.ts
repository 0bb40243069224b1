import { Direction } from '../../core/kinds';
import { AtlasPart } from './AtlasPart';
import { EffParts } from './EffParts';

/** The layers of a figure. */
export enum PartEnum {
  SHADOW = 1,
  BODY = 2,
  WEAPON = 3,
  SHIELD = 4,
  HAT = 5,
  /** A layer that covers the whole figure, for example with another shape. */
  OTHER = 6,
}

/** Middle of the canvas on which every frame is drawn, in pixels. The figure's feet stand there. */
const FRAME_MIDDLE = 512;

const { SHADOW, BODY, WEAPON, SHIELD, HAT, OTHER } = PartEnum;
/** Order of the layers for a figure that looks to the side, the lowest first. */
const PART_DEPTH: readonly PartEnum[] = [SHADOW, OTHER, SHIELD, BODY, WEAPON, HAT];
/** Order of the layers for a figure that looks away from the player: the body hides weapon and shield. */
const PART_DEPTH_TOP: readonly PartEnum[] = [SHADOW, SHIELD, WEAPON, BODY, HAT, OTHER];
/** Order of the layers for a figure that looks toward the player, the lowest first. */
export const PART_DEPTH_BOTTOM: readonly PartEnum[] = [SHADOW, OTHER, BODY, WEAPON, SHIELD, HAT];

/** The order of the layers by direction. Directions that are missing have the order `PART_DEPTH`. */
const DEPTH_BY_FACING: Partial<Record<number, readonly PartEnum[]>> = {
  [Direction.top]: PART_DEPTH_TOP,
  [Direction.rightTop]: PART_DEPTH_TOP,
  [Direction.leftTop]: PART_DEPTH_TOP,
  [Direction.bottom]: PART_DEPTH_BOTTOM,
  [Direction.rightBottom]: PART_DEPTH_BOTTOM,
  [Direction.leftBottom]: PART_DEPTH_BOTTOM,
};

/**
 * A figure of several layers, which always show the same frame. While the sheet of a layer is loading, its
 * last picture stands still.
 */
export class AvatarParts extends EffParts {
  /** Number of frames of the body's action. If the next action has as many, it goes on at the same frame. */
  bodyFrameNum = 0;

  private readonly layers = new Map<PartEnum, AtlasPart>([[PartEnum.BODY, this.body]]);
  private speedFactor = 1;
  /** Runs once, when the body's next sheet is shown. */
  private onBodyShown: (() => void) | null = null;

  getPart(kind: PartEnum): AtlasPart | undefined {
    return this.layers.get(kind);
  }

  /** Returns a layer, and creates it first if the figure doesn't have it yet. */
  getPartByCreate(kind: PartEnum): AtlasPart {
    let part = this.layers.get(kind);
    if (!part) {
      part = new AtlasPart(this);
      this.layers.set(kind, part);
      this.sortPart(PART_DEPTH);
    }
    return part;
  }

  /** Shows or hides a layer. A hidden layer doesn't take over sheets. */
  setPartEnable(kind: PartEnum, on: boolean): void {
    if (on) {
      const part = this.getPartByCreate(kind);
      part.enable = true;
      if (!part.parent) this.addChild(part);
      return;
    }
    const part = this.layers.get(kind);
    if (!part) return;
    part.enable = false;
    part.removeSelf();
  }

  /** Shows another sheet in a layer. `onLoaded` runs when the sheet is shown, but only for the body. */
  loadAtlasAvatar(url: string | null, kind: PartEnum, direction: Direction, onLoaded?: () => void): void {
    if (!url) return;
    const part = this.getPartByCreate(kind);
    if (!part.parent) return;
    const isLoading = part.urlLoading === url;
    const isShown = part.urlLoaded === url && part.urlLoading === '';
    // The sheet of another action may have failed. The figure has left that action, so the sheet isn't needed any more.
    if (isShown) part.stopRetrying();
    if (part.dir === direction && (isLoading || isShown)) return;
    part.dir = direction;
    if (part === this.body) this.onBodyShown = onLoaded ?? null;
    part.request(url, (ok) => {
      if (ok) this.showPart(part);
      else if (part === this.body) this.endWithoutSheet();
    });
    // The last action stops while the new sheet loads: its end would be taken for the end of the new action.
    if (part.urlLoading) part.gotoAndStop(0);
  }

  /** How fast all visible layers play; 1 is the speed of their sheets. */
  get speed(): number {
    return this.speedFactor;
  }

  set speed(value: number) {
    const factor = value > 0 ? value : 1;
    if (factor === this.speedFactor) return;
    this.speedFactor = factor;
    for (const part of this.layers.values()) {
      if (isVisible(part)) part.speed = factor;
    }
  }

  /** Plays the body's action from its first frame, and all other layers with it. */
  playAtFirst(): void {
    if (!this.body.urlLoading) this.body.play(0, this.isRepeat);
    this.syncPlayAvatar();
  }

  /** Lets all layers go on where they have stopped. */
  override play(repeat = true): void {
    this.isRepeat = repeat;
    for (const part of this.layers.values()) {
      if (isVisible(part) && !part.urlLoading) part.resume(repeat);
    }
  }

  override stop(): void {
    for (const part of this.layers.values()) part.stop();
  }

  gotoAndStop(index: number): void {
    for (const part of this.layers.values()) {
      if (part.enable) part.gotoAndStop(index);
    }
  }

  /** Stops all layers at a frame, or at the last one if the action has fewer frames. */
  stopAt(index: number): void {
    this.gotoAndStop(Math.max(0, Math.min(index, this.bodyFrameNum - 1)));
  }

  stopAtLast(): void {
    this.stopAt(this.body.count - 1);
  }

  /** Puts the layers in an order, the lowest first. */
  sortPart(order: readonly PartEnum[]): void {
    let depth = 0;
    for (const kind of order) {
      const part = this.layers.get(kind);
      if (!part?.parent) continue;
      if (this.children[depth] !== part) this.setChildIndex(part, depth);
      depth++;
    }
  }

  /** All layers continue at the frame of the body. */
  syncPlayAvatar(): void {
    for (const part of this.layers.values()) {
      if (part !== this.body && part.enable && part.count > 0) part.syncWith(this.body);
    }
  }

  /** Mirrors the figure and puts its layers in order, as its direction needs. */
  override setParentScX(): void {
    super.setParentScX();
    // A figure that never had a weapon keeps the order of its layers.
    if (this.layers.has(PartEnum.WEAPON)) this.sortPart(DEPTH_BY_FACING[this.dir] ?? PART_DEPTH);
  }

  override reset(): void {
    super.reset();
    this.onBodyShown = null;
    for (const part of this.layers.values()) part.recycle();
    this.speedFactor = 1;
    this.bodyFrameNum = 0;
  }

  /**
   * The body's sheet couldn't be loaded: plays the last one in its place, because other code waits for the end of the
   * action.
   */
  private endWithoutSheet(): void {
    const { body, isRepeat } = this;
    if (!isRepeat) body.stopRetrying();
    if (body.count > 0) body.play(0, isRepeat);
    else if (!isRepeat) body.raise('complete');
  }

  private showPart(part: AtlasPart): void {
    part.pivot.set(FRAME_MIDDLE, FRAME_MIDDLE);
    if (part !== this.body) {
      part.syncWith(this.body);
      return;
    }
    const start = part.count === this.bodyFrameNum ? part.index : 0;
    this.bodyFrameNum = part.count;
    this.setParentScX();
    part.play(start, this.isRepeat);
    this.syncPlayAvatar();
    const { onBodyShown } = this;
    this.onBodyShown = null;
    onBodyShown?.();
  }
}

const isVisible = (part: AtlasPart) => part.enable && part.parent !== null;
