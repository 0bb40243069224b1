import { Rectangle, Texture, type TextureSource } from 'pixi.js';

/** The text beside a sheet's picture: where each frame stands on it. */
export interface SheetFile {
  frames: Record<string, SheetFrame>;
  meta?: { image?: string; interval?: number };
}

interface SheetFrame {
  frame: { x: number; y: number; w: number; h: number };
  spriteSourceSize?: { x: number; y: number; w: number; h: number };
  sourceSize?: { w: number; h: number };
}

export const DEFAULT_INTERVAL = 120;

/**
 * A loaded sheet: its frames as textures that keep their place on the untrimmed picture. It counts the movies
 * that show it, so that one that is destroyed goes only when the last of them lets go.
 */
export class Sheet {
  readonly textures: Texture[];
  readonly interval: number;
  private users = 0;
  private isOver = false;

  constructor(
    readonly file: SheetFile,
    readonly source: TextureSource,
  ) {
    this.interval = file.meta?.interval || DEFAULT_INTERVAL;
    this.textures = frameKeys(file).map((key) => frameTexture(file.frames[key], source));
  }

  get isShown(): boolean {
    return this.users > 0;
  }

  hold(): void {
    this.users++;
  }

  letGo(): void {
    this.users--;
    if (this.isOver) this.destroy();
  }

  destroy(): void {
    this.isOver = true;
    if (this.users > 0) return;
    for (const texture of this.textures) texture.destroy();
    // A batch that the renderer keeps may still bind the source: it gives up its memory, but stays whole.
    this.source.unload();
  }
}

/** Frames play in the order of their numbers, whatever the order in the file. */
function frameKeys(file: SheetFile): string[] {
  return Object.keys(file.frames).sort((a, b) => a.localeCompare(b, 'en', { numeric: true }));
}

function frameTexture(entry: SheetFrame, source: TextureSource): Texture {
  const { frame, spriteSourceSize: place, sourceSize: size } = entry;
  return new Texture({
    source,
    frame: new Rectangle(frame.x, frame.y, frame.w, frame.h),
    orig: size && new Rectangle(0, 0, size.w, size.h),
    trim: place && new Rectangle(place.x, place.y, frame.w, frame.h),
  });
}
