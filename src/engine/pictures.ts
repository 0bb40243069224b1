import { NineSliceSprite, type Texture, TilingSprite } from 'pixi.js';
import { packAgain } from './fetching';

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

/**
 * Frees what a picture takes of memory while nobody looks at it. Should it be drawn after all, it comes back by itself,
 * a moment later than others.
 */
export async function layAside({ source }: Texture): Promise<void> {
  source.unload();
  const picture = source.resource;
  const packed = await packAgain(picture).catch(() => undefined);
  if (!packed || source.resource !== picture) return;
  source.resource = packed;
  picture.close();
}
