import { createCanvas } from '@napi-rs/canvas';
import { type Painter, picture, SIDE } from '../../../drawing/icons/fit';
import { text } from '../../../drawing/paint';

/** The same picture in another colour. Light and dark parts stay. */
export const dyed =
  (paint: Painter, color: string): Painter =>
  (pen) => {
    const shape = picture(paint, SIDE * 2);
    const canvas = createCanvas(shape.width, shape.height);
    const dye = canvas.getContext('2d');
    dye.drawImage(shape, 0, 0);
    for (const [blend, alpha] of [
      ['color', 0.55],
      ['overlay', 0.4],
    ] as const) {
      dye.globalCompositeOperation = blend;
      dye.globalAlpha = alpha;
      dye.fillStyle = color;
      dye.fillRect(0, 0, canvas.width, canvas.height);
    }
    // The colours above also fill the empty parts. Cut them to the shape again.
    dye.globalCompositeOperation = 'destination-in';
    dye.globalAlpha = 1;
    dye.drawImage(shape, 0, 0);
    pen.drawImage(canvas, 0, 0, SIDE, SIDE);
  };

/** The same picture with a letter on it. */
export const engraved =
  (paint: Painter, sign: string, size = 20, y = SIDE / 2): Painter =>
  (pen) => {
    pen.save();
    paint(pen);
    pen.restore();
    text(pen, sign, SIDE / 2, y, size, '#fffbe8', 'rgba(20,10,6,0.85)', size / 5);
  };
