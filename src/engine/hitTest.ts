import { type Container, Matrix, Point } from 'pixi.js';

const toParent = new Matrix();

/** The innermost node that takes a pointer at a place given in the units of `node`'s parent. */
export function hitTest(node: Container, x: number, y: number): Container | null {
  if (!node.visible || !node.touchable) return null;
  node.updateLocalTransform();
  toParent.copyFrom(node.localTransform);
  if (toParent.a * toParent.d === toParent.b * toParent.c) return null;
  const local = toParent.applyInverse({ x, y }, new Point());
  const clip = node.scrollRect;
  if (clip && !within(local, clip)) return null;
  const mask = node.mask as Container | undefined;
  if (mask && !clip && !maskContains(node, mask, local)) return null;
  if (node.touchChildren) {
    for (let i = node.children.length - 1; i >= 0; i--) {
      const hit = hitTest(node.children[i], local.x, local.y);
      if (hit) return hit;
    }
  }
  return node.containsLocal(local.x, local.y) ? node : null;
}

function within(point: Point, rect: { x: number; y: number; width: number; height: number }): boolean {
  return (
    point.x >= rect.x && point.y >= rect.y && point.x < rect.x + rect.width && point.y < rect.y + rect.height
  );
}

function maskContains(node: Container, mask: Container, local: Point): boolean {
  const inMask = mask.toLocal(local, node);
  return mask.getLocalBounds().containsPoint(inMask.x, inMask.y);
}
