/*
 * Paints a menu icon, a red banner with a star under a golden bar, with its shapes given in parts
 * of `size` so that they scale with it.
 */
import type { Art, Pen } from '../../drawing/art';
import { down, fillStroke, tone } from '../../drawing/paint';
import { METAL, menuFace } from './menu';

/** A red banner with a star, on a golden pole. */
function banner(pen: Pen, size: number): void {
  const at = (x: number, y: number) => [size * x, size * y] as const;
  pen.beginPath();
  pen.rect(size * 0.08, size * 0.1, size * 0.84, size * 0.08);
  fillStroke(pen, down(pen, size * 0.1, size * 0.08, METAL), tone.edge, 1.2);
  pen.beginPath();
  pen.moveTo(...at(0.18, 0.18));
  pen.lineTo(...at(0.82, 0.18));
  pen.lineTo(...at(0.82, 0.94));
  // The middle ends at 0.76 and the corners at 0.94, which cuts the swallowtail.
  pen.lineTo(...at(0.5, 0.76));
  pen.lineTo(...at(0.18, 0.94));
  pen.closePath();
  fillStroke(pen, down(pen, size * 0.18, size * 0.76, ['#e8543c', '#8c1f1c']), tone.edge, 1.4);
  pen.beginPath();
  for (let i = 0; i < 10; i++) {
    // Even points reach 0.19 and odd ones 0.08: five tips, the first straight up.
    const reach = size * (i % 2 ? 0.08 : 0.19);
    const angle = (i / 10) * Math.PI * 2 - Math.PI / 2;
    pen.lineTo(size * 0.5 + Math.cos(angle) * reach, size * 0.46 + Math.sin(angle) * reach);
  }
  pen.closePath();
  fillStroke(pen, down(pen, size * 0.28, size * 0.36, METAL), tone.edge, 1);
}

export const guildIcons: Record<number, Art> = { 6: menuFace(banner) };
