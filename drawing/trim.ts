import type { Canvas } from '@napi-rs/canvas';

export interface Trimmed {
  x: number;
  y: number;
  w: number;
  h: number;
  data: Canvas;
}

/** Finds the smallest rectangle that holds everything on the canvas. An empty canvas gives a single pixel. */
export function trim(canvas: Canvas): Trimmed {
  const { width, height } = canvas;
  const { data } = canvas.getContext('2d').getImageData(0, 0, width, height);
  let x1 = width;
  let y1 = height;
  let x2 = -1;
  let y2 = -1;
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (data[(y * width + x) * 4 + 3] < 4) continue;
      if (x < x1) x1 = x;
      if (x > x2) x2 = x;
      if (y < y1) y1 = y;
      if (y > y2) y2 = y;
    }
  }
  if (x2 < 0) return { x: 0, y: 0, w: 1, h: 1, data: canvas };
  return { x: x1, y: y1, w: x2 - x1 + 1, h: y2 - y1 + 1, data: canvas };
}
