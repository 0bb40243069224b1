import { Rectangle, Texture, type TextureSource } from 'pixi.js';
import { decodeAhead, freeMemory } from './pictures';

/** The JSON file of a sprite sheet: the places of its frames in the sheet's picture. */
export interface SheetFile {
  frames: Record<string, SheetFrame>;
  meta?: {
    /** File name of the picture. */
    image?: string;
    /** Milliseconds per frame. */
    interval?: number;
  };
}

/** One frame. Its empty borders were cut off when the sheet was made. */
interface SheetFrame {
  /** Place in the sheet's picture. */
  frame: { x: number; y: number; w: number; h: number };
  /** Place within the frame's original picture. */
  spriteSourceSize?: { x: number; y: number; w: number; h: number };
  /** Size of the original picture. */
  sourceSize?: { w: number; h: number };
}

/** Milliseconds per frame for sheets that name none. */
export const DEFAULT_INTERVAL = 120;

/**
 * A loaded sprite sheet with a texture for each frame. It counts the movies that show it. If it is destroyed while it
 * is shown, its memory is freed when the last movie releases it.
 */
export class Sheet {
  readonly textures: Texture[];
  readonly interval: number;
  private users = 0;
  private isDestroyed = false;

  constructor(
    readonly file: SheetFile,
    readonly source: TextureSource,
  ) {
    this.interval = file.meta?.interval || DEFAULT_INTERVAL;
    this.textures = frameKeys(file).map((key) => makeTexture(file.frames[key], source));
  }

  /** Whether any movie shows the sheet. */
  get isShown(): boolean {
    return this.users > 0;
  }

  addUser(): void {
    if (!this.isShown) void decodeAhead(this.source);
    this.users++;
  }

  removeUser(): void {
    this.users--;
    if (this.isDestroyed) this.destroy();
  }

  destroy(): void {
    this.isDestroyed = true;
    if (this.users > 0) return;
    for (const texture of this.textures) texture.destroy();
    // The renderer may still refer to the source, so its memory is freed, but it isn't destroyed.
    freeMemory(this.source);
  }
}

/** Names of the frames, sorted by the numbers in them: "2" comes before "10". */
function frameKeys(file: SheetFile): string[] {
  return Object.keys(file.frames).sort((a, b) => a.localeCompare(b, 'en', { numeric: true }));
}

function makeTexture(entry: SheetFrame, source: TextureSource): Texture {
  const { frame, spriteSourceSize: place, sourceSize: size } = entry;
  return new Texture({
    source,
    frame: new Rectangle(frame.x, frame.y, frame.w, frame.h),
    orig: size && new Rectangle(0, 0, size.w, size.h),
    trim: place && new Rectangle(place.x, place.y, frame.w, frame.h),
  });
}
