import type { DisplayNode } from '../../engine';
import type { UiObject } from '../../toolkit';

/** Position and size of a figure or effect, relative to the component in which it is shown. */
export interface Stance {
  x?: number;
  y?: number;
  /** A negative value mirrors the picture. */
  scaleX?: number;
  /** The same as `scaleX` by default. */
  scaleY?: number;
  /** Height in pixels to which a figure is scaled. */
  height?: number;
}

type Pooled = DisplayNode & { recycle(): void };

/**
 * Shows a figure or an effect from the pool at a place in a window. When the place is hidden, the picture returns to
 * the pool, and the window has to show it again when it opens.
 */
export abstract class Exhibit<Node extends Pooled> {
  protected node: Node | null = null;
  /** A text that describes the shown picture, so that the same picture isn't loaded twice; empty for none. */
  protected shown = '';

  /** `stance` holds the default position and size. Each call can replace them. */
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

  /** Takes a new node from the pool. */
  protected abstract make(): Node;

  /** Returns the shown node, or a new one, after moving it to its position. */
  protected take(stance: Stance): Node {
    this.node ??= this.make();
    const { x = 0, y = 0, scaleX = 1, scaleY = scaleX } = { ...this.stance, ...stance };
    this.node.position.set(x, y);
    this.node.scale.set(scaleX, scaleY);
    return this.node;
  }
}
