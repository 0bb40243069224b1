import { NineSliceSprite, type Texture, TilingSprite } from 'pixi.js';
import { makeCompressedCopy } from './fetching';

/** A picture whose borders (left, top, right, bottom) keep their thickness when it is stretched. */
export class NinePart extends NineSliceSprite {
  constructor(texture: Texture, [leftWidth, topHeight, rightWidth, bottomHeight]: readonly number[]) {
    super({ texture, leftWidth, topHeight, rightWidth, bottomHeight });
  }
}

/** A picture that repeats over its whole size. */
export class TiledSprite extends TilingSprite {
  constructor(texture: Texture) {
    super({ texture, width: texture.width, height: texture.height });
  }
}

/**
 * Frees most of the memory of a picture that isn't shown now. The picture can still be drawn later; it only takes a
 * moment longer to appear.
 */
export async function freeMemory({ source }: Texture): Promise<void> {
  source.unload();
  const picture = source.resource;
  const compressed = await makeCompressedCopy(picture).catch(() => undefined);
  // Another call may have replaced the picture meanwhile.
  if (!compressed || source.resource !== picture) return;
  source.resource = compressed;
  picture.close();
}
