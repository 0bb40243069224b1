import { type Context2D, canvasTexture, makeCanvas, Rectangle, Texture } from '../../engine';

/** A text that must be drawn. */
export interface DrawRequest {
  /** Size of the drawn text, in pixels of the screen. */
  width: number;
  height: number;
  /** Draws the text with its upper left corner at 0, 0. The units are design pixels. */
  draw(context: Context2D): void;
  /** Called when the text is drawn. `texture` shows only this text. */
  done(texture: Texture, page: TextPage): void;
}

/** A full row of texts is at most this wide, in pixels. */
const MAX_WIDTH = 1024;
const MAX_HEIGHT = 2048;

interface PlacedRequest {
  request: DrawRequest;
  x: number;
  y: number;
}

/**
 * A picture with many texts. New texts of a frame are drawn onto one page, because making a picture takes longer than
 * drawing a text, and because the renderer is faster if texts share a picture. The page is destroyed when none of its
 * texts is used.
 */
export class TextPage {
  private users = 0;
  private readonly source: Texture['source'];

  constructor(placed: readonly PlacedRequest[], width: number, height: number, resolution: number) {
    const canvas = makeCanvas(width, height);
    const context = canvas.getContext('2d', { willReadFrequently: true }) as Context2D;
    this.source = canvasTexture(canvas, resolution).source;
    for (const { request, x, y } of placed) {
      context.save();
      context.beginPath();
      context.rect(x, y, request.width, request.height);
      context.clip();
      context.translate(x, y);
      context.scale(resolution, resolution);
      request.draw(context);
      context.restore();
      const frame = new Rectangle(
        x / resolution,
        y / resolution,
        request.width / resolution,
        request.height / resolution,
      );
      this.users++;
      request.done(new Texture({ source: this.source, frame }), this);
    }
  }

  /** Destroys the texture of one text. */
  release(texture: Texture): void {
    texture.destroy();
    this.users--;
    if (this.users === 0) this.source.destroy();
  }
}

/** Places texts in rows on pages. */
class PageBuilder {
  private placed: PlacedRequest[] = [];
  /** Where the next text is placed. */
  private x = 0;
  private y = 0;
  private rowHeight = 0;
  private width = 0;

  constructor(private readonly resolution: number) {}

  add(request: DrawRequest): void {
    if (this.x > 0 && this.x + request.width > MAX_WIDTH) this.startRow();
    if (this.y > 0 && this.y + request.height > MAX_HEIGHT) this.finishPage();
    this.placed.push({ request, x: this.x, y: this.y });
    this.x += request.width;
    this.rowHeight = Math.max(this.rowHeight, request.height);
    this.width = Math.max(this.width, this.x);
  }

  /** Draws the texts that were added since the last page. */
  finishPage(): void {
    if (this.placed.length > 0)
      new TextPage(this.placed, this.width, this.y + this.rowHeight, this.resolution);
    this.placed = [];
    this.x = 0;
    this.y = 0;
    this.rowHeight = 0;
    this.width = 0;
  }

  private startRow(): void {
    this.y += this.rowHeight;
    this.x = 0;
    this.rowHeight = 0;
  }
}

/** Draws texts onto as few pages as possible. */
export function drawPages(requests: readonly DrawRequest[], resolution: number): void {
  if (requests.length === 0) return;
  const builder = new PageBuilder(resolution);
  for (const request of requests) builder.add(request);
  builder.finishPage();
}
