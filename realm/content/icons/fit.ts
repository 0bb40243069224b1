import { type Canvas, createCanvas } from '@napi-rs/canvas';
import type { Pen } from '../figures/brush';
import { trim } from '../sheets';

export type Painter = (pen: Pen) => void;

/** Side of the square that icon painters draw on. */
export const SIDE = 60;

/** Draws something large and fits what came out into an icon's square. */
export function fitted(paint: Painter, margin = 3): Painter {
  return (pen) => {
    const draft = createCanvas(1000, 1000);
    const large = draft.getContext('2d');
    large.translate(500, 500);
    paint(large);
    const { x, y, w, h } = trim(draft);
    const room = SIDE - margin * 2;
    const by = Math.min(room / w, room / h);
    pen.imageSmoothingQuality = 'high';
    pen.drawImage(draft, x, y, w, h, (SIDE - w * by) / 2, (SIDE - h * by) / 2, w * by, h * by);
  };
}

/** Draws somebody large and shows the upper part of him, in the middle. */
export function closeUp(paint: Painter, part: number): Painter {
  return (pen) => {
    const draft = createCanvas(1000, 1000);
    const large = draft.getContext('2d');
    large.translate(500, 500);
    paint(large);
    const { y, h } = trim(draft);
    const side = h * part;
    pen.imageSmoothingQuality = 'high';
    pen.drawImage(draft, 500 - side / 2, y, side, side, 0, 0, SIDE, SIDE);
  };
}

export function picture(paint: Painter, size: number, height = size): Canvas {
  const canvas = createCanvas(size, height);
  const pen = canvas.getContext('2d');
  pen.scale(size / SIDE, size / SIDE);
  paint(pen);
  return canvas;
}
