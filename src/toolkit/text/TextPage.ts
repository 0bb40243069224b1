import { type Context2D, canvasTexture, makeCanvas, Rectangle, Texture } from '../../engine';

/** A text to be drawn: its room in drawn pixels, and how it is written into that room's corner. */
export interface Writing {
  width: number;
  height: number;
  write(context: Context2D): void;
  /** The text stands there now. */
  done(texture: Texture, page: TextPage): void;
}

const WIDTH = 1024;
const MOST_HEIGHT = 2048;

interface Placed {
  writing: Writing;
  x: number;
  y: number;
}

/**
 * One picture for all texts that came in the same frame: making a picture takes longer than writing into it,
 * and the renderer draws what lies on one picture in one go. It goes with the last of its texts.
 */
export class TextPage {
  private users = 0;
  private readonly source: Texture['source'];

  constructor(placed: readonly Placed[], width: number, height: number, resolution: number) {
    const canvas = makeCanvas(width, height);
    const context = canvas.getContext('2d', { willReadFrequently: true }) as Context2D;
    this.source = canvasTexture(canvas, resolution).source;
    for (const { writing, x, y } of placed) {
      context.save();
      context.beginPath();
      context.rect(x, y, writing.width, writing.height);
      context.clip();
      context.translate(x, y);
      context.scale(resolution, resolution);
      writing.write(context);
      context.restore();
      const [left, top, wide, high] = [x, y, writing.width, writing.height].map((side) => side / resolution);
      this.users++;
      writing.done(new Texture({ source: this.source, frame: new Rectangle(left, top, wide, high) }), this);
    }
  }

  release(texture: Texture): void {
    texture.destroy();
    this.users--;
    if (this.users === 0) this.source.destroy();
  }
}

/** Draws texts row by row onto as few pages as they need. */
export function writePages(writings: readonly Writing[], resolution: number): void {
  let placed: Placed[] = [];
  let [x, y, row, wide] = [0, 0, 0, 0];
  const finish = () => {
    if (placed.length > 0) new TextPage(placed, wide, y + row, resolution);
    placed = [];
    [x, y, row, wide] = [0, 0, 0, 0];
  };
  for (const writing of writings) {
    if (x > 0 && x + writing.width > WIDTH) {
      y += row;
      [x, row] = [0, 0];
    }
    if (y > 0 && y + writing.height > MOST_HEIGHT) finish();
    placed.push({ writing, x, y });
    x += writing.width;
    row = Math.max(row, writing.height);
    wide = Math.max(wide, x);
  }
  finish();
}
