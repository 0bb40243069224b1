import { NineSliceSprite, type Texture, TilingSprite } from 'pixi.js';

/** A picture whose borders (left, top, right, bottom) keep their size when it is stretched. */
export class NinePart extends NineSliceSprite {
  constructor(texture: Texture, [leftWidth, topHeight, rightWidth, bottomHeight]: readonly number[]) {
    super({ texture, leftWidth, topHeight, rightWidth, bottomHeight });
  }
}

/** A picture repeated over its whole size. */
export class TiledSprite extends TilingSprite {
  constructor(texture: Texture) {
    super({ texture, width: texture.width, height: texture.height });
  }
}
