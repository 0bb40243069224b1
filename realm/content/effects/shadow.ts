import { createCanvas } from '@napi-rs/canvas';
import { savePng } from '../../../tools/painting/pictures';

/** Writes the shadow for figures that don't have one in their own pictures. */
export function writeShadow(root: string): void {
  const canvas = createCanvas(64, 30);
  const pen = canvas.getContext('2d');
  const soft = pen.createRadialGradient(32, 32, 2, 32, 32, 30);
  soft.addColorStop(0, 'rgba(0,0,0,0.5)');
  soft.addColorStop(1, 'rgba(0,0,0,0)');
  pen.scale(1, 0.47);
  pen.fillStyle = soft;
  pen.fillRect(0, 0, 64, 64);
  savePng(`${root}/atlas/effect/0/0.png`, canvas);
}
