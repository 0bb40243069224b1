import { ImageSource, NineSliceSprite, type Texture, type TextureSource, TilingSprite } from 'pixi.js';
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
 * The page keeps a loaded picture decoded for this long. By then it has been copied to the graphics card, unless it wasn't
 * needed.
 */
const DECODED_MS = 5000;

/** Makes a source for textures from a loaded picture. With `staysDecoded`, the page also keeps the decoded picture. */
export function makeSource(picture: ImageBitmap | HTMLCanvasElement, staysDecoded = false): ImageSource {
  const source = new ImageSource({ resource: picture });
  if (!staysDecoded) setTimeout(() => compress(source), DECODED_MS);
  return source;
}

/**
 * Frees most of the memory of a picture that isn't shown now. The picture can still be drawn later; it only takes a
 * moment longer to appear.
 */
export function freeMemory(source: TextureSource): void {
  source.unload();
  void compress(source);
}

/**
 * Replaces a decoded picture by its compressed file. This changes nothing on the graphics card; the file is decoded when
 * the picture has to be copied there again.
 */
async function compress(source: TextureSource): Promise<void> {
  const picture = source.resource;
  const compressed = await makeCompressedCopy(picture).catch(() => undefined);
  // Another call may have replaced the picture meanwhile.
  if (!compressed || source.resource !== picture) return;
  source.resource = compressed;
  picture.close();
}
