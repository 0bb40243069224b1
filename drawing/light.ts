import type { Pen } from './art';

export const TURN = Math.PI * 2;

/**
 * Fills in the strength of a light. Colours of lights are texts like `rgba(255,200,80,A)`; the `A` is replaced by
 * `alpha`.
 */
export const tint = (color: string, alpha: number): string =>
  color.replace('A', `${Math.min(Math.max(alpha, 0), 1)}`);

/** Rises from 0 to 1 and falls back to 0 while `t` goes from 0 to 1. */
export const swell = (t: number): number => Math.sin(Math.PI * Math.min(Math.max(t, 0), 1));

export function glow(pen: Pen, x: number, y: number, radius: number, color: string, alpha: number): void {
  const reach = Math.max(radius, 0.5);
  const light = pen.createRadialGradient(x, y, 0, x, y, reach);
  light.addColorStop(0, tint(color, alpha));
  light.addColorStop(0.45, tint(color, alpha * 0.42));
  light.addColorStop(1, tint(color, 0));
  pen.fillStyle = light;
  pen.beginPath();
  pen.arc(x, y, reach, 0, TURN);
  pen.fill();
}

/** A flat light on the ground. */
export function pool(pen: Pen, x: number, y: number, radius: number, color: string, alpha: number): void {
  pen.save();
  pen.translate(x, y);
  pen.scale(1, 0.45);
  glow(pen, 0, 0, radius, color, alpha);
  pen.restore();
}

export function ring(pen: Pen, radius: number, flat: number, color: string, width: number, y = 0): void {
  pen.beginPath();
  pen.ellipse(0, y, Math.max(radius, 0.5), Math.max(radius * flat, 0.5), 0, 0, TURN);
  pen.strokeStyle = color;
  pen.lineWidth = width;
  pen.stroke();
}

/** A shining line: a wide, faint stroke in its colour, and a thin white one on top. */
export function shine(pen: Pen, color: string, width: number, alpha: number, path: (pen: Pen) => void): void {
  pen.lineCap = 'round';
  pen.lineJoin = 'round';
  for (const [share, style, strength] of [
    [3, color, 0.22],
    [1.7, color, 0.5],
    [0.7, 'rgba(255,255,255,A)', 0.9],
  ] as const) {
    pen.strokeStyle = tint(style, strength * alpha);
    pen.lineWidth = width * share;
    pen.beginPath();
    path(pen);
    pen.stroke();
  }
}

/** Sparks that rise from a circle on the ground. `t` is the time, from 0 to 1. */
export function sparks(
  pen: Pen,
  t: number,
  count: number,
  reach: number,
  height: number,
  color: string,
): void {
  for (let i = 0; i < count; i++) {
    const angle = (i / count) * TURN + i * 1.7;
    const age = (t + i * 0.37) % 1;
    const x = Math.cos(angle) * reach * (0.6 + 0.4 * Math.sin(i * 5));
    const y = Math.sin(angle) * reach * 0.4 - age * height;
    glow(pen, x, y, 4.2 * (1 - age) + 0.8, color, 0.95 * (1 - age));
  }
}

/** Flames on a stretch of ground. */
export function flames(
  pen: Pen,
  t: number,
  [wide, deep, tall]: readonly [number, number, number],
  [outer, core]: readonly [string, string],
  count = 34,
  strength = 1,
): void {
  pen.globalCompositeOperation = 'lighter';
  for (let i = 0; i < count; i++) {
    // Every flame rises a whole number of times, so that the last frame leads back to the first.
    const age = (t * (1 + (i % 2)) + i * 0.137) % 1;
    const x = Math.sin(i * 12.9) * wide * (1 - age * 0.45) + Math.sin(age * 7 + i) * 3;
    const y = Math.cos(i * 7.7) * deep - age * tall;
    glow(pen, x, y, (tall / 4) * (1 - age) + 3, i % 3 ? outer : core, 0.62 * (1 - age) * strength);
  }
  pen.globalCompositeOperation = 'source-over';
}
