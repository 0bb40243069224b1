import { AtlasPart } from './AtlasPart';
import { EffParts } from './EffParts';
import { Direction } from './kinds';

/** Layers of a figure. */
export enum PartEnum {
  BODY = 2,
  WEAPON = 3,
}

/** Every frame is drawn on a canvas of this size, with the figure's feet in its middle. */
const FRAME_MIDDLE = 512;

const PART_DEPTH = [PartEnum.BODY, PartEnum.WEAPON];
/** Seen from behind, the body hides the weapon. */
const PART_DEPTH_TOP = [PartEnum.WEAPON, PartEnum.BODY];
const FROM_BEHIND = new Set<number>([Direction.top, Direction.rightTop, Direction.leftTop]);

/** A figure of several layers that move in step. A layer keeps its old frames until its new ones are there. */
export class AvatarParts extends EffParts {
  private readonly layers = new Map<PartEnum, AtlasPart>([[PartEnum.BODY, this.body]]);
  private bodyFrameNum = 0;

  getPartByCreate(kind: PartEnum): AtlasPart {
    let part = this.layers.get(kind);
    if (!part) {
      part = new AtlasPart(this);
      this.layers.set(kind, part);
      this.sortPart(PART_DEPTH);
    }
    return part;
  }

  setPartEnable(kind: PartEnum, on: boolean): void {
    const part = on ? this.getPartByCreate(kind) : this.layers.get(kind);
    if (part) part.enable = on;
  }

  loadAtlasAvatar(url: string, kind: PartEnum, direction: Direction): void {
    const part = this.getPartByCreate(kind);
    const isThere = part.urlLoading === url || (part.urlLoaded === url && !part.urlLoading);
    if (part.dir === direction && isThere) return;
    part.dir = direction;
    part.request(url, (ok) => {
      if (ok) this.showPart(part);
    });
  }

  playAtFirst(): void {
    this.body.play(0, this.isRepeat);
    this.followBody();
  }

  stopAtLast(): void {
    this.body.gotoAndStop(this.body.count - 1);
    this.followBody();
  }

  sortPart(order: readonly PartEnum[]): void {
    for (const kind of order) {
      const part = this.layers.get(kind);
      if (part) this.addChild(part);
    }
  }

  override setParentScX(): void {
    super.setParentScX();
    this.sortPart(FROM_BEHIND.has(this.dir) ? PART_DEPTH_TOP : PART_DEPTH);
  }

  override reset(): void {
    super.reset();
    for (const part of this.layers.values()) part.recycle();
    this.bodyFrameNum = 0;
  }

  private showPart(part: AtlasPart): void {
    part.pivot.set(FRAME_MIDDLE, FRAME_MIDDLE);
    if (part !== this.body) {
      part.join(this.body);
      return;
    }
    // Actions with as many frames go on where the last one was.
    const start = part.count === this.bodyFrameNum ? part.index : 0;
    this.bodyFrameNum = part.count;
    this.setParentScX();
    part.play(start, this.isRepeat);
    this.followBody();
  }

  private followBody(): void {
    for (const part of this.layers.values()) if (part !== this.body && part.enable) part.join(this.body);
  }
}
