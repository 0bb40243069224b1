import type { DisplayNode } from '../../engine';
import type { UiObject } from '../../toolkit';

/** Where something stands at its place, and how large it is there. */
export interface Stance {
  x?: number;
  y?: number;
  /** Below 0 for a mirrored one. */
  scaleX?: number;
  scaleY?: number;
  /** Draws a figure that tall, in place of a scale. */
  height?: number;
}

type Pooled = DisplayNode & { recycle(): void };

/** Holds a pooled figure or effect at a place in a window, and gives it back when the place leaves the screen. */
export abstract class Exhibit<Node extends Pooled> {
  protected node: Node | null = null;
  /** What is shown, to tell an equal look from a new one. */
  protected shown = '';

  constructor(
    protected readonly place: UiObject,
    private readonly stance: Stance = {},
  ) {
    place.listen('hidden', this, this.clear);
  }

  clear(): void {
    const { node } = this;
    this.node = null;
    this.shown = '';
    if (node && !node.destroyed) node.recycle();
  }

  protected abstract make(): Node;

  /** The held node, standing where it shall. */
  protected take(stance: Stance): Node {
    this.node ??= this.make();
    const { x = 0, y = 0, scaleX = 1, scaleY = scaleX } = { ...this.stance, ...stance };
    this.node.position.set(x, y);
    this.node.scale.set(scaleX, scaleY);
    return this.node;
  }
}
