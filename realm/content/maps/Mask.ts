import { createCanvas } from '@napi-rs/canvas';
import type { Pen } from '../../../drawing/art';

/** Number of map pixels per pixel of a mask, in each direction. Masks are soft, so they need few pixels. */
const PIXELS = 4;

/** Says for each point of a map how much of something is there: 0 for nothing, 1 for full. Its edges are soft. */
export class Mask {
  private readonly columns: number;
  private readonly values: Uint8Array;

  /** `paint` draws the full area in pixels of the map. `blur` is the width of the soft edges. */
  constructor(width: number, height: number, blur: number, paint: (pen: Pen) => void) {
    const canvas = createCanvas(Math.ceil(width / PIXELS) + 2, Math.ceil(height / PIXELS) + 2);
    const pen = canvas.getContext('2d');
    pen.filter = `blur(${blur / PIXELS}px)`;
    pen.scale(1 / PIXELS, 1 / PIXELS);
    pen.fillStyle = '#fff';
    pen.strokeStyle = '#fff';
    pen.lineCap = 'round';
    pen.lineJoin = 'round';
    paint(pen);
    const { data } = pen.getImageData(0, 0, canvas.width, canvas.height);
    this.columns = canvas.width;
    // Only the opacity counts, which is the last of the four bytes of a pixel.
    this.values = Uint8Array.from({ length: canvas.width * canvas.height }, (_, i) => data[i * 4 + 3]);
  }

  /** The value at a point of the map, mixed from the four nearest pixels of the mask. */
  at(x: number, y: number): number {
    const { values, columns } = this;
    const index = Math.floor(y / PIXELS) * columns + Math.floor(x / PIXELS);
    const across = (x % PIXELS) / PIXELS;
    const down = (y % PIXELS) / PIXELS;
    const upper = values[index] * (1 - across) + values[index + 1] * across;
    const lower = values[index + columns] * (1 - across) + values[index + columns + 1] * across;
    return (upper * (1 - down) + lower * down) / 255;
  }

  /** The value at a point of the map, from 0 to 255, without mixing. */
  roughlyAt(x: number, y: number): number {
    return this.values[Math.floor(y / PIXELS) * this.columns + Math.floor(x / PIXELS)];
  }
}
