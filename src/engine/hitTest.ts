import { type Container, Matrix, Point } from 'pixi.js';

/** One matrix for all nodes, so that a test needn't make new ones. */
const matrix = new Matrix();

/**
 * Returns the innermost node that takes the pointer at a point, or null. The point is in the units of `node`'s parent.
 */
export function hitTest(node: Container, x: number, y: number): Container | null {
  if (!node.visible || !node.touchable) return null;
  node.updateLocalTransform();
  matrix.copyFrom(node.localTransform);
  const hasNoArea = matrix.a * matrix.d === matrix.b * matrix.c;
  if (hasNoArea) return null;
  const local = matrix.applyInverse({ x, y }, new Point());
  const clip = node.scrollRect;
  if (clip && !isInside(local, clip)) return null;
  const mask = node.mask as Container | undefined;
  if (mask && !clip && !isInMask(node, mask, local)) return null;
  if (node.touchChildren) {
    // The last child is drawn on top.
    for (let i = node.children.length - 1; i >= 0; i--) {
      const hit = hitTest(node.children[i], local.x, local.y);
      if (hit) return hit;
    }
  }
  return node.containsLocal(local.x, local.y) ? node : null;
}

function isInside({ x, y }: Point, rect: { x: number; y: number; width: number; height: number }): boolean {
  return x >= rect.x && y >= rect.y && x < rect.x + rect.width && y < rect.y + rect.height;
}

function isInMask(node: Container, mask: Container, local: Point): boolean {
  const { x, y } = mask.toLocal(local, node);
  return mask.getLocalBounds().containsPoint(x, y);
}
