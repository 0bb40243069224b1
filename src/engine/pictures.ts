import { ImageSource, NineSliceSprite, type Texture, type TextureSource, TilingSprite } from 'pixi.js';
import { decodeCopy, makeCompressedCopy } from './fetching';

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

/** Sources whose pictures have been removed from the graphics card. */
const unloaded = new WeakSet<TextureSource>();

/** Makes a source for textures from a loaded picture. With `staysDecoded`, the page also keeps the decoded picture. */
export function makeSource(picture: ImageBitmap | HTMLCanvasElement, staysDecoded = false): ImageSource {
  const source = new ImageSource({ resource: picture });
  if (staysDecoded) return source;
  source.on('unload', () => unloaded.add(source));
  setTimeout(() => compress(source), DECODED_MS);
  return source;
}

/**
 * Call this shortly before a picture is shown again. If it has left the graphics card, it is decoded in the background.
 * Otherwise, the browser would decode it while a frame is drawn: a crowd that comes back would delay that frame. The
 * returned promise ends when the picture can be drawn, also if the decoding has failed. Returns nothing if no decoding was
 * necessary, or if it is already going on.
 */
export function decodeAhead(source: TextureSource): Promise<void> | undefined {
  return unloaded.delete(source) ? decodeAgain(source) : undefined;
}

async function decodeAgain(source: TextureSource): Promise<void> {
  const compressed = source.resource;
  const picture = await decodeCopy(compressed).catch(() => undefined);
  if (!picture) return;
  if (source.resource !== compressed) {
    // Another call has replaced the picture meanwhile.
    picture.close();
    return;
  }
  source.resource = picture;
  setTimeout(() => compress(source), DECODED_MS);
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
