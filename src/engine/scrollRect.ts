import { Container, Graphics } from 'pixi.js';
import type { Rect } from './DisplayNode';

interface Clipped extends Container {
  _clip?: { mask: Graphics; rect: Rect };
}

declare global {
  namespace PixiMixins {
    interface Container {
      /** Shows only this part of the node, in the node's own units, and moves it to the node's place. */
      scrollRect: Rect | null;
    }
  }
}

Object.defineProperty(Container.prototype, 'scrollRect', {
  configurable: true,
  get(this: Clipped): Rect | null {
    return this._clip ? { ...this._clip.rect } : null;
  },
  set(this: Clipped, rect: Rect | null) {
    if (!rect) {
      if (!this._clip) return;
      this.mask = null;
      this._clip.mask.destroy();
      this._clip = undefined;
      this.pivot.set(0, 0);
      return;
    }
    if (!this._clip) {
      const mask = new Graphics().rect(0, 0, 1, 1).fill(0xffffff);
      mask.touchable = false;
      this._clip = { mask, rect: { ...rect } };
      this.addChild(mask);
      this.mask = mask;
    }
    const { mask } = this._clip;
    this._clip.rect = { ...rect };
    mask.position.set(rect.x, rect.y);
    mask.scale.set(rect.width, rect.height);
    this.pivot.set(rect.x, rect.y);
  },
});
