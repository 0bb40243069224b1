/*
 * Draws shaded parts on a flat canvas: lines that may taper, balls and pieces of cloth, all with
 * the same dark outline. Each part gets one base colour, from which `tone` makes the lighter and
 * darker ones. The drawing functions leave their stroke, fill and line settings on the pen, so a
 * caller that needs its old ones must save them first.
 */
import type { Pen } from '../art';

interface Dot {
  x: number;
  y: number;
  depth: number;
}

const OUTLINE = 'rgba(18,12,10,0.92)';

/**
 * Needs six hex digits after the `#`. The `rgb(...)` text that `tone` returns parses to NaN, which
 * the shifts turn into 0, so a toned colour cannot be toned again.
 */
function channels(color: string): [number, number, number] {
  const value = Number.parseInt(color.slice(1), 16);
  return [(value >> 16) & 255, (value >> 8) & 255, value & 255];
}

/** Makes a colour lighter (`by` above 1) or darker (below 1). */
export function tone(color: string, by: number): string {
  // Above 1, a channel moves towards 255 by the share `by - 1`: 200 at 1.28 gives 215. Below 1 it
  // is multiplied: 200 at 0.72 gives 144.
  const mixed = channels(color).map((value) =>
    Math.round(by > 1 ? value + (255 - value) * (by - 1) : value * by),
  );
  return `rgb(${mixed.map((value) => Math.min(Math.max(value, 0), 255)).join(',')})`;
}

/** A thick line with round ends, for arms, legs, sticks and straps. Light comes from the upper left. */
export function limb(pen: Pen, from: Dot, to: Dot, width: number, color: string, endWidth = width): void {
  pen.lineCap = 'round';
  // A stroke has one width, so a taper is made of five pieces, each as wide as the taper at its
  // middle: 10 to 5 gives 9.5, 8.5, 7.5, 6.5 and 5.5.
  const steps = Math.abs(endWidth - width) > 0.4 ? 5 : 1;
  const line = (extra: number, dx: number, dy: number, style: string) => {
    pen.strokeStyle = style;
    for (let i = 0; i < steps; i++) {
      const a = i / steps;
      const b = (i + 1) / steps;
      // `extra` depends on the start width, so the sum can be negative at a thin end. A canvas
      // ignores such a width and would keep the previous one.
      pen.lineWidth = Math.max(width + (endWidth - width) * ((a + b) / 2) + extra, 0.6);
      pen.beginPath();
      pen.moveTo(from.x + (to.x - from.x) * a + dx, from.y + (to.y - from.y) * a + dy);
      pen.lineTo(from.x + (to.x - from.x) * b + dx, from.y + (to.y - from.y) * b + dy);
      pen.stroke();
    }
  };
  // The order matters: each pass is narrower and covers part of the one before. The shift to the
  // upper left leaves the dark tone visible at the lower right.
  line(2.2, 0, 0, OUTLINE);
  line(0, 0, 0, tone(color, 0.72));
  line(-width * 0.28, -width * 0.09, -width * 0.1, color);
  line(-width * 0.7, -width * 0.2, -width * 0.2, tone(color, 1.28));
}

export function ball(
  pen: Pen,
  at: { x: number; y: number },
  radius: number,
  color: string,
  squeeze = 1,
): void {
  pen.beginPath();
  pen.ellipse(at.x, at.y, radius, radius * squeeze, 0, 0, Math.PI * 2);
  const shine = pen.createRadialGradient(
    at.x - radius * 0.35,
    at.y - radius * 0.4,
    radius * 0.1,
    at.x,
    at.y,
    radius * 1.1,
  );
  shine.addColorStop(0, tone(color, 1.32));
  shine.addColorStop(0.5, color);
  shine.addColorStop(1, tone(color, 0.62));
  pen.strokeStyle = OUTLINE;
  pen.lineWidth = 2;
  // The fill comes after the stroke and hides its inner half, so 1 of the 2 units of outline stays
  // visible.
  pen.stroke();
  pen.fillStyle = shine;
  pen.fill();
}

/** A filled shape with rounded corners. `soft` says how round they are, from 0 to 1. Light comes from the left. */
export function cloth(
  pen: Pen,
  points: readonly { x: number; y: number }[],
  color: string,
  soft = 0.5,
): void {
  const middle = (a: { x: number; y: number }, b: { x: number; y: number }) => ({
    x: (a.x + b.x) / 2,
    y: (a.y + b.y) / 2,
  });
  pen.beginPath();
  const count = points.length;
  for (let i = 0; i < count; i++) {
    const point = points[i];
    const next = points[(i + 1) % count];
    const half = middle(point, next);
    if (i === 0) {
      // Starting in the middle of the last edge gives the first corner the same kind of curve as
      // the others.
      const before = middle(points[count - 1], point);
      pen.moveTo(before.x, before.y);
    }
    const near = {
      x: point.x + (half.x - point.x) * (1 - soft),
      y: point.y + (half.y - point.y) * (1 - soft),
    };
    pen.quadraticCurveTo(point.x, point.y, near.x, near.y);
    pen.lineTo(half.x, half.y);
  }
  pen.closePath();
  const xs = points.map(({ x }) => x);
  const left = Math.min(...xs);
  const right = Math.max(...xs);
  // A gradient without length paints nothing, so points that share one x still get a length of 1.
  const light = pen.createLinearGradient(left, 0, Math.max(right, left + 1), 0);
  light.addColorStop(0, tone(color, 0.86));
  light.addColorStop(0.32, tone(color, 1.2));
  light.addColorStop(0.62, color);
  light.addColorStop(1, tone(color, 0.55));
  pen.strokeStyle = OUTLINE;
  pen.lineWidth = 2;
  pen.lineJoin = 'round';
  pen.stroke();
  pen.fillStyle = light;
  pen.fill();
}
