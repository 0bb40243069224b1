import { Container, Graphics } from 'pixi.js';
import type { Rect } from './DisplayNode';

interface ClippedNode extends Container {
  _clip?: { mask: Graphics; rect: Rect };
}

declare global {
  namespace PixiMixins {
    interface Container {
      /**
       * The only part of the node that is drawn, in the node's own units. The upper left corner of this part stands
       * where the node is placed. Null shows everything.
       */
      scrollRect: Rect | null;
    }
  }
}

function removeClip(node: ClippedNode): void {
  if (!node._clip) return;
  node.mask = null;
  node._clip.mask.destroy();
  node._clip = undefined;
  node.pivot.set(0, 0);
}

function addClip(node: ClippedNode, rect: Rect): { mask: Graphics; rect: Rect } {
  // The mask is a square of one pixel, scaled to the rectangle. So another rectangle needs no new drawing.
  const mask = new Graphics().rect(0, 0, 1, 1).fill(0xffffff);
  mask.touchable = false;
  node._clip = { mask, rect };
  node.addChild(mask);
  node.mask = mask;
  return node._clip;
}

Object.defineProperty(Container.prototype, 'scrollRect', {
  configurable: true,
  get(this: ClippedNode): Rect | null {
    return this._clip ? { ...this._clip.rect } : null;
  },
  set(this: ClippedNode, rect: Rect | null) {
    if (!rect) {
      removeClip(this);
      return;
    }
    const clip = this._clip ?? addClip(this, rect);
    clip.rect = { ...rect };
    clip.mask.position.set(rect.x, rect.y);
    clip.mask.scale.set(rect.width, rect.height);
    this.pivot.set(rect.x, rect.y);
  },
});
