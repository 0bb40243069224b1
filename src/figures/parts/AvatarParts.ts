import { Direction } from '../../core/kinds';
import { AtlasPart } from './AtlasPart';
import { EffParts } from './EffParts';

/** Layers of a figure. */
export enum PartEnum {
  SHADOW = 1,
  BODY = 2,
  WEAPON = 3,
  SHIELD = 4,
  HAT = 5,
  /** Over all of it, such as another shape. */
  OTHER = 6,
}

/** Every frame is drawn on a canvas of this size, with the figure's feet in its middle. */
const FRAME_MIDDLE = 512;

const { SHADOW, BODY, WEAPON, SHIELD, HAT, OTHER } = PartEnum;
const PART_DEPTH: readonly PartEnum[] = [SHADOW, OTHER, SHIELD, BODY, WEAPON, HAT];
const PART_DEPTH_TOP: readonly PartEnum[] = [SHADOW, SHIELD, WEAPON, BODY, HAT, OTHER];
export const PART_DEPTH_BOTTOM: readonly PartEnum[] = [SHADOW, OTHER, BODY, WEAPON, SHIELD, HAT];

const DEPTH_BY_FACING: Partial<Record<number, readonly PartEnum[]>> = {
  [Direction.top]: PART_DEPTH_TOP,
  [Direction.rightTop]: PART_DEPTH_TOP,
  [Direction.leftTop]: PART_DEPTH_TOP,
  [Direction.bottom]: PART_DEPTH_BOTTOM,
  [Direction.rightBottom]: PART_DEPTH_BOTTOM,
  [Direction.leftBottom]: PART_DEPTH_BOTTOM,
};

/** A figure of several layers that move in step. While a layer waits for its sheet, its last picture stands still. */
export class AvatarParts extends EffParts {
  /** Frames of the body's sheet; an action with as many goes on where the last one was. */
  bodyFrameNum = 0;

  private readonly layers = new Map<PartEnum, AtlasPart>([[PartEnum.BODY, this.body]]);
  private pace = 1;
  private onBody: (() => void) | null = null;

  getPart(kind: PartEnum): AtlasPart | undefined {
    return this.layers.get(kind);
  }

  getPartByCreate(kind: PartEnum): AtlasPart {
    let part = this.layers.get(kind);
    if (!part) {
      part = new AtlasPart(this);
      this.layers.set(kind, part);
      this.sortPart(PART_DEPTH);
    }
    return part;
  }

  /** A layer that is off shows nothing and takes no sheet. */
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

  /** `loaded` is the body's: it runs once its new sheet shows. */
  loadAtlasAvatar(url: string | null, kind: PartEnum, direction: Direction, loaded?: () => void): void {
    if (!url) return;
    const part = this.getPartByCreate(kind);
    if (!part.parent) return;
    const isThere = part.urlLoading === url || (part.urlLoaded === url && !part.urlLoading);
    if (part.dir === direction && isThere) return;
    part.dir = direction;
    if (part === this.body) this.onBody = loaded ?? null;
    part.request(url, (ok) => {
      if (ok) this.showPart(part);
      else if (part === this.body) this.playOld();
    });
    // What it shows is of another action, whose end would be taken for this one's.
    if (part.urlLoading) part.gotoAndStop(0);
  }

  /** Playing speed of all layers that show now; 1 is the sheets' own. */
  get speed(): number {
    return this.pace;
  }

  set speed(value: number) {
    const pace = value > 0 ? value : 1;
    if (pace === this.pace) return;
    this.pace = pace;
    for (const part of this.layers.values()) if (isSeen(part)) part.speed = pace;
  }

  playAtFirst(): void {
    if (!this.body.urlLoading) this.body.play(0, this.isRepeat);
    this.syncPlayAvatar();
  }

  override play(repeat = true): void {
    this.isRepeat = repeat;
    for (const part of this.layers.values()) if (isSeen(part) && !part.urlLoading) part.resume(repeat);
  }

  override stop(): void {
    for (const part of this.layers.values()) part.stop();
  }

  gotoAndStop(index: number): void {
    for (const part of this.layers.values()) if (part.enable) part.gotoAndStop(index);
  }

  stopAt(index: number): void {
    this.gotoAndStop(Math.max(0, Math.min(index, this.bodyFrameNum - 1)));
  }

  stopAtLast(): void {
    this.stopAt(this.body.count - 1);
  }

  /** Re-stacks the layers that are there, deepest first. */
  sortPart(order: readonly PartEnum[]): void {
    let depth = 0;
    for (const kind of order) {
      const part = this.layers.get(kind);
      if (!part?.parent) continue;
      if (this.children[depth] !== part) this.setChildIndex(part, depth);
      depth++;
    }
  }

  /** All layers go on at the body's frame. */
  syncPlayAvatar(): void {
    for (const part of this.layers.values())
      if (part !== this.body && part.enable && part.count > 0) part.syncWith(this.body);
  }

  override setParentScX(): void {
    super.setParentScX();
    // Without a weapon nothing hides behind the body.
    if (this.layers.has(PartEnum.WEAPON)) this.sortPart(DEPTH_BY_FACING[this.dir] ?? PART_DEPTH);
  }

  override reset(): void {
    super.reset();
    this.onBody = null;
    for (const part of this.layers.values()) part.recycle();
    this.pace = 1;
    this.bodyFrameNum = 0;
  }

  /** An action whose sheet can't be had still has to end. */
  private playOld(): void {
    const { body, isRepeat } = this;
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
    const run = this.onBody;
    this.onBody = null;
    run?.();
  }
}

const isSeen = (part: AtlasPart) => part.enable && part.parent !== null;
