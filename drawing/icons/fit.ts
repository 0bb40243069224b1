import { type Canvas, createCanvas } from '@napi-rs/canvas';
import type { Art, Pen } from '../art';
import { lettering } from '../letters';
import { text } from '../paint';
import { trim } from '../trim';

export type Painter = (pen: Pen) => void;

/** Side of the square that icon painters draw on. Their pictures are scaled from it. */
export const SIDE = 60;

/** Draws a picture in any size around the origin, and scales it so that it fills an icon. It is drawn only once. */
export function fitted(paint: Painter, margin = 3): Painter {
  let drawn: Canvas | undefined;
  const draw = () => {
    const draft = createCanvas(1000, 1000);
    const large = draft.getContext('2d');
    large.translate(500, 500);
    paint(large);
    const { x, y, w, h } = trim(draft);
    const cut = createCanvas(w, h);
    cut.getContext('2d').drawImage(draft, -x, -y);
    return cut;
  };
  return (pen) => {
    drawn ??= draw();
    const { width: w, height: h } = drawn;
    const room = SIDE - margin * 2;
    const by = Math.min(room / w, room / h);
    pen.imageSmoothingQuality = 'high';
    pen.drawImage(drawn, (SIDE - w * by) / 2, (SIDE - h * by) / 2, w * by, h * by);
  };
}

/**
 * Draws a figure around the origin, and shows only its upper `part` (0 to 1): the middle, or the right side, where
 * animals have their head.
 */
export function closeUp(paint: Painter, part: number, from: 'middle' | 'right' = 'middle'): Painter {
  return (pen) => {
    const draft = createCanvas(1000, 1000);
    const large = draft.getContext('2d');
    large.translate(500, 500);
    paint(large);
    const { x, y, w, h } = trim(draft);
    const side = h * part;
    const left = from === 'middle' ? 500 - side / 2 : x + w - side;
    pen.imageSmoothingQuality = 'high';
    pen.drawImage(draft, left, y, side, side, 0, 0, SIDE, SIDE);
  };
}

/** Draws a picture of the interface on a new canvas. */
export function canvasOf({ size: [width, height], paint }: Art): Canvas {
  const canvas = createCanvas(width, height);
  paint(canvas.getContext('2d'), width, height);
  return canvas;
}

export function picture(paint: Painter, size: number, height = size): Canvas {
  const canvas = createCanvas(size, height);
  const pen = canvas.getContext('2d');
  pen.scale(size / SIDE, size / SIDE);
  paint(pen);
  return canvas;
}

const faded =
  (paint: Painter): Painter =>
  (pen) => {
    pen.globalAlpha = 0.22;
    pen.filter = 'grayscale(1)';
    pen.drawImage(picture(paint, 120), 6, 6, SIDE - 12, SIDE - 12);
  };

/** The pictures of an empty equipment slot, large and small: a faded, grey picture of an item that belongs there. */
export const slotPictures = (slot: string | number, paint: Painter): [path: string, picture: Canvas][] => [
  [`ui/role/equip_${slot}`, picture(faded(paint), 90)],
  [`ui/role/s_equip_${slot}`, picture(faded(paint), 60)],
];

/** Letters with an edge around them. They are golden unless `fill` is given. */
export function writing(letters: string, size: number, fill?: string, edge = '#2a1206'): Canvas {
  const draft = createCanvas(1, 1).getContext('2d');
  draft.font = lettering(size);
  const canvas = createCanvas(Math.ceil(draft.measureText(letters).width) + 12, size + 14);
  const pen = canvas.getContext('2d');
  const gold = pen.createLinearGradient(0, 4, 0, size + 6);
  gold.addColorStop(0, '#fff6d8');
  gold.addColorStop(1, '#e0a848');
  // Small letters need a narrower edge, or it would cover them.
  const edgeWidth = Math.min(5, size / 5);
  text(pen, letters, canvas.width / 2, canvas.height / 2, size, fill ?? gold, edge, edgeWidth);
  return canvas;
}

/** The pictures that one feature draws. */
export interface Pictures {
  /** Items by display id, on a square of 60. */
  things?: Record<number, Painter>;
  /** All other pictures, by their path below `image/`. A path without an ending becomes a PNG. */
  images?(): readonly (readonly [path: string, picture: Canvas])[];
}
