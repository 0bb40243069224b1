import { createCanvas } from '@napi-rs/canvas';
import type { Pictures } from '../../../drawing/icons/fit';
import { moneyIcon } from '../../../layouts/art/cells';
import { packs } from '../features/recharge';

const [WIDTH, HEIGHT] = [380, 156];
const INGOT = 66;

/** A heap of ingots, with so many in its lowest row. */
function heap(widest: number) {
  const canvas = createCanvas(WIDTH, HEIGHT);
  const pen = canvas.getContext('2d');
  const glow = pen.createRadialGradient(WIDTH / 2, HEIGHT * 0.6, 10, WIDTH / 2, HEIGHT * 0.6, WIDTH / 2);
  glow.addColorStop(0, 'rgba(255,208,110,0.5)');
  glow.addColorStop(1, 'rgba(255,208,110,0)');
  pen.fillStyle = glow;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  const step = INGOT * 0.72;
  for (let row = 0; row < Math.min(widest, 3); row++) {
    const count = widest - row;
    for (let i = 0; i < count; i++) {
      pen.save();
      pen.translate(WIDTH / 2 + (i - (count - 1) / 2) * step - INGOT / 2, HEIGHT - INGOT * 1.02 - row * 34);
      moneyIcon('ingot', INGOT).paint(pen, INGOT, INGOT);
      pen.restore();
    }
  }
  return canvas;
}

export const rechargePictures: Pictures = {
  images: () => packs.map(({ id }, i) => [`ui/recharge/bg_cz_img${id}`, heap(Math.min(i + 1, 7))] as const),
};
