/*
 * Draws one picture for each of the jobs 1 to 3 and pairs it with a path ending in the job's
 * number. Nothing is drawn until `images` is called, and each call draws all three again.
 */
import { type Canvas, createCanvas } from '@napi-rs/canvas';
import { couple } from '../../../drawing/figures/looks';
import type { Pictures } from '../../../drawing/icons/fit';

const WIDTH = 520;
const HEIGHT = 210;
const LIGHTS = ['#c8583c', '#4c80d0', '#5cae6c'];

/** A woman and a man of a job, with rays of light: the picture of their reincarnation. */
function coupleInLight(job: number): Canvas {
  const canvas = createCanvas(WIDTH, HEIGHT);
  const pen = canvas.getContext('2d');
  const x = WIDTH / 2;
  const y = HEIGHT * 0.6;
  const light = pen.createRadialGradient(x, y, 6, x, y, WIDTH / 2);
  light.addColorStop(0, '#fff2c8');
  // Jobs count from 1, so job 3 takes `LIGHTS[2]`; a further job needs a further colour.
  light.addColorStop(0.18, LIGHTS[job - 1]);
  light.addColorStop(1, 'rgba(10,8,20,0)');
  pen.fillStyle = light;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  pen.strokeStyle = 'rgba(255,240,190,0.35)';
  for (let i = 0; i < 28; i++) {
    const angle = (i / 28) * Math.PI * 2;
    pen.lineWidth = i % 2 ? 1 : 3;
    pen.beginPath();
    pen.moveTo(x + Math.cos(angle) * 70, y + Math.sin(angle) * 50);
    pen.lineTo(x + Math.cos(angle) * 240, y + Math.sin(angle) * 110);
    pen.stroke();
  }
  // Moving before scaling keeps the offset in canvas pixels: the origin lands at (260, 202), not
  // 1.6 times as far.
  pen.translate(x, HEIGHT - 8);
  pen.scale(1.6, 1.6);
  couple(pen, job, 6);
  return canvas;
}

export const turnPictures: Pictures = {
  images: () => [1, 2, 3].map((job) => [`ui/zhuanshen/zs_${job}`, coupleInLight(job)] as const),
};
