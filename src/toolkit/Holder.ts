import { type DisplayNode, Drawing } from '../engine';
import { childKinds } from './childKinds';
import type { ShapeChild } from './format';
import { UiObject } from './UiObject';

/** Shows one engine node in a window: a figure, an effect or a map. */
export class Holder extends UiObject {
  private held: DisplayNode | null = null;

  /**
   * The node that is shown. Null also when the node has been added elsewhere since, as can happen with reused figures.
   */
  get node(): DisplayNode | null {
    return this.held?.parent === this ? this.held : null;
  }

  /** Replaces the shown node. The old one is removed, not destroyed. */
  set node(node: DisplayNode | null) {
    const before = this.node;
    if (before === node) return;
    before?.removeSelf();
    this.held = node;
    if (!node) return;
    this.addChild(node);
    if (this.isGray && node instanceof UiObject) node.markGray(true);
  }

  override markGray(value: boolean): void {
    super.markGray(value);
    const { node } = this;
    if (node instanceof UiObject) node.markGray(value);
  }
}

/** A rectangle, ellipse or polygon in plain colours. */
export class Shape extends UiObject {
  private readonly drawing = new Drawing();
  private look: Partial<ShapeChild> = {};

  constructor() {
    super();
    this.addChild(this.drawing);
  }

  override get color(): string {
    return this.look.color ?? '';
  }

  override set color(color: string) {
    this.setLook({ ...this.look, color });
  }

  setLook(look: Partial<ShapeChild>): void {
    this.look = look;
    this.redraw();
  }

  protected override onResized(): void {
    this.redraw();
  }

  private redraw(): void {
    const { drawing, width, height } = this;
    const { shape = 'rect', color, line, lineWidth = 1, radius = 0, points } = this.look;
    drawing.clear();
    if (width <= 0 || height <= 0 || (!color && !line)) return;
    if (shape === 'ellipse') drawing.ellipse(width / 2, height / 2, width / 2, height / 2);
    else if (shape === 'polygon' && points) drawing.poly(points);
    else if (radius > 0) drawing.roundRect(0, 0, width, height, radius);
    else drawing.rect(0, 0, width, height);
    if (color) drawing.fill(color);
    if (line) drawing.stroke({ color: line, width: lineWidth, alignment: 1 });
  }
}

childKinds.holder = () => new Holder();
childKinds.shape = (def) => {
  const shape = new Shape();
  shape.setLook(def);
  return shape;
};
