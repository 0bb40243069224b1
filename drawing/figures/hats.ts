import type { Pen } from '../art';
import { glow, TURN } from '../light';

/** Distance from the feet to the top of the head in the picture, as a share of the person's height. */
const CROWN = 0.89;

/** A golden ring of light. */
export function halo(pen: Pen, height: number): void {
  pen.translate(0, -height * CROWN - 8);
  glow(pen, 0, 0, 24, 'rgba(255,214,110,A)', 0.5);
  for (const [color, width] of [
    ['rgba(255,200,80,0.55)', 6],
    ['#ffd860', 3],
    ['#fffbe0', 1.2],
  ] as const) {
    pen.strokeStyle = color;
    pen.lineWidth = width;
    pen.beginPath();
    pen.ellipse(0, 0, 15, 5.4, 0, 0, TURN);
    pen.stroke();
  }
}

/** A circle of small blue flames. */
export function flameCrown(pen: Pen, height: number): void {
  pen.translate(0, -height * CROWN - 4);
  const flames = Array.from({ length: 7 }, (_, i) => (i / 7) * TURN).sort(
    (a, b) => Math.sin(a) - Math.sin(b),
  );
  for (const angle of flames) {
    const x = Math.cos(angle) * 12;
    const y = Math.sin(angle) * 4.4;
    glow(pen, x, y - 4, 9, 'rgba(120,180,255,A)', 0.6);
    for (const [color, size] of [
      ['#4a86f0', 1],
      ['#c8ecff', 0.55],
    ] as const) {
      pen.fillStyle = color;
      pen.beginPath();
      pen.moveTo(x, y - 12 * size);
      pen.quadraticCurveTo(x + 5 * size, y - 2, x, y + 1);
      pen.quadraticCurveTo(x - 5 * size, y - 2, x, y - 12 * size);
      pen.fill();
    }
  }
}
