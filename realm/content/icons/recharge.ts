import { createCanvas } from '@napi-rs/canvas';
import type { Pictures } from '../../../drawing/icons/fit';
import { moneyIcon } from '../../../layouts/art/cells';
import { packs } from '../features/recharge';

const WIDTH = 380;
const HEIGHT = 156;
/** Largest size of an ingot in pixels. */
const LARGEST = 66;
/** How much higher each row lies, as a share of an ingot's size. */
const RISE = 0.5;

/** A pyramid of ingots. `widest` is the number of ingots in its lowest row. */
function heap(widest: number) {
  const canvas = createCanvas(WIDTH, HEIGHT);
  const pen = canvas.getContext('2d');
  const glow = pen.createRadialGradient(WIDTH / 2, HEIGHT * 0.6, 10, WIDTH / 2, HEIGHT * 0.6, WIDTH / 2);
  glow.addColorStop(0, 'rgba(255,208,110,0.5)');
  glow.addColorStop(1, 'rgba(255,208,110,0)');
  pen.fillStyle = glow;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  const size = Math.min(LARGEST, (HEIGHT - 4) / (1 + RISE * (widest - 1)));
  for (let row = 0; row < widest; row++) {
    const count = widest - row;
    for (let i = 0; i < count; i++) {
      pen.save();
      const x = WIDTH / 2 + (i - (count - 1) / 2) * size * 0.78 - size / 2;
      pen.translate(x, HEIGHT - size * (1 + RISE * row));
      moneyIcon('ingot', size).paint(pen, size, size);
      pen.restore();
    }
  }
  return canvas;
}

export const rechargePictures: Pictures = {
  images: () => packs.map(({ id }, i) => [`ui/recharge/bg_cz_img${id}`, heap(i + 1)] as const),
};
