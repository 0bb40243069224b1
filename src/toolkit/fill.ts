import { type DisplayNode, Drawing } from '../engine';
import type { FillKind } from './format';

/** Uncovers a part of a picture, from an edge or like the hand of a clock. */
export class FillMask {
  private readonly shape = new Drawing();

  constructor(
    private readonly owner: DisplayNode,
    private readonly kind: FillKind,
  ) {
    this.shape.touchable = false;
    owner.addChild(this.shape);
    owner.mask = this.shape;
  }

  draw(amount: number, width: number, height: number): void {
    const part = Math.min(Math.max(amount, 0), 1);
    const { shape } = this;
    shape.clear();
    if (part === 0) shape.rect(0, 0, 0.001, 0.001);
    else if (this.kind === 'clock') drawSlice(shape, 0, part, width, height);
    else if (this.kind === 'countdown') drawSlice(shape, 1 - part, part, width, height);
    else {
      const across = this.kind === 'left' || this.kind === 'right';
      const w = across ? width * part : width;
      const h = across ? height : height * part;
      shape.rect(this.kind === 'right' ? width - w : 0, this.kind === 'bottom' ? height - h : 0, w, h);
    }
    shape.fill(0xffffff);
  }

  remove(): void {
    this.owner.mask = null;
    this.shape.destroy();
  }
}

/** The part of a box that a hand passes, from a part of its round on. */
function drawSlice(shape: Drawing, from: number, part: number, width: number, height: number): void {
  if (part === 1) {
    shape.rect(0, 0, width, height);
    return;
  }
  const middle = { x: width / 2, y: height / 2 };
  const reach = Math.hypot(width, height);
  const points = [middle.x, middle.y];
  const steps = Math.max(Math.ceil(part * 16), 1);
  for (let i = 0; i <= steps; i++) {
    const angle = (from + (i / steps) * part) * 2 * Math.PI;
    points.push(middle.x + Math.sin(angle) * reach, middle.y - Math.cos(angle) * reach);
  }
  shape.poly(points);
}
