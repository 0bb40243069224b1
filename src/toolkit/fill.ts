import { type DisplayNode, Drawing } from '../engine';
import type { FillKind } from './format';

/** A full circle is drawn with this many corners. */
const CIRCLE_CORNERS = 16;

/** Shows only a part of a picture: from one of its edges, or around its middle like a clock's hand. */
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

  /** Shows a share of the picture, from 0 to 1. `width` and `height` are the size of the whole picture. */
  draw(amount: number, width: number, height: number): void {
    const part = Math.min(Math.max(amount, 0), 1);
    const { shape } = this;
    shape.clear();
    // A mask without any shape would show everything.
    if (part === 0) shape.rect(0, 0, 0.001, 0.001);
    else if (this.kind === 'clock') drawSector(shape, 0, part, width, height);
    else if (this.kind === 'countdown') drawSector(shape, 1 - part, part, width, height);
    else this.drawBar(part, width, height);
    shape.fill(0xffffff);
  }

  remove(): void {
    this.owner.mask = null;
    this.shape.destroy();
  }

  private drawBar(part: number, width: number, height: number): void {
    const { kind, shape } = this;
    const isHorizontal = kind === 'left' || kind === 'right';
    const barWidth = isHorizontal ? width * part : width;
    const barHeight = isHorizontal ? height : height * part;
    const x = kind === 'right' ? width - barWidth : 0;
    const y = kind === 'bottom' ? height - barHeight : 0;
    shape.rect(x, y, barWidth, barHeight);
  }
}

/**
 * Draws the sector that a clock's hand passes. It starts at `start` and is `part` long; both are shares of a full turn,
 * counted from the top.
 */
function drawSector(shape: Drawing, start: number, part: number, width: number, height: number): void {
  if (part === 1) {
    shape.rect(0, 0, width, height);
    return;
  }
  const middle = { x: width / 2, y: height / 2 };
  const radius = Math.hypot(width, height);
  const points = [middle.x, middle.y];
  const steps = Math.max(Math.ceil(part * CIRCLE_CORNERS), 1);
  for (let i = 0; i <= steps; i++) {
    const angle = (start + (i / steps) * part) * 2 * Math.PI;
    points.push(middle.x + Math.sin(angle) * radius, middle.y - Math.cos(angle) * radius);
  }
  shape.poly(points);
}
