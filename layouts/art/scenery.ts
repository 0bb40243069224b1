import type { Art, Pen } from '../art';
import { art, down, random } from './paint';

/** A ridge of mountains across the picture, higher in its middle. */
function ridge(
  pen: Pen,
  width: number,
  height: number,
  level: number,
  rough: number,
  seed: number,
  fill: CanvasGradient,
): void {
  const next = random(seed);
  const points: number[] = [];
  const steps = 64;
  const build = (from: number, to: number, a: number, b: number, swing: number): void => {
    if (to - from < 2) return;
    const middle = Math.round((from + to) / 2);
    points[middle] = (a + b) / 2 + (next() - 0.5) * swing;
    build(from, middle, a, points[middle], swing * 0.58);
    build(middle, to, points[middle], b, swing * 0.58);
  };
  points[0] = level + next() * rough * 0.3;
  points[steps] = level + next() * rough * 0.3;
  build(0, steps, points[0], points[steps], rough);
  pen.beginPath();
  pen.moveTo(0, height);
  for (let i = 0; i <= steps; i++) pen.lineTo((i / steps) * width, points[i]);
  pen.lineTo(width, height);
  pen.closePath();
  pen.fillStyle = fill as unknown as string;
  pen.fill();
}

function fortress(pen: Pen, x: number, y: number, size: number, color: string, lights: string): void {
  const box = (dx: number, dy: number, w: number, h: number) =>
    pen.fillRect(x + dx * size, y + dy * size, w * size, h * size);
  const roof = (dx: number, dy: number, w: number, h: number) => {
    pen.beginPath();
    pen.moveTo(x + (dx - w * 0.22) * size, y + dy * size);
    pen.quadraticCurveTo(
      x + (dx + w * 0.3) * size,
      y + (dy - h * 0.25) * size,
      x + (dx + w / 2) * size,
      y + (dy - h) * size,
    );
    pen.quadraticCurveTo(
      x + (dx + w * 0.7) * size,
      y + (dy - h * 0.25) * size,
      x + (dx + w * 1.22) * size,
      y + dy * size,
    );
    pen.fill();
  };
  pen.fillStyle = color;
  box(-1.3, -0.35, 2.6, 0.8);
  for (let i = -6; i <= 5; i++) box(i * 0.22, -0.43, 0.12, 0.1);
  for (const [dx, top, w] of [
    [-1.1, -1.0, 0.34],
    [0.76, -1.05, 0.34],
    [-0.34, -1.5, 0.68],
  ]) {
    box(dx, top, w, 1.4);
    roof(dx, top + 0.04, w, 0.24);
    roof(dx, top + 0.38, w, 0.18);
  }
  pen.fillStyle = lights;
  for (const [dx, dy] of [
    [-0.98, -0.5],
    [0.88, -0.52],
    [-0.16, -0.95],
    [0.1, -0.95],
    [-0.02, -0.55],
  ]) {
    box(dx, dy, 0.07, 0.12);
  }
}

/** Mountains at dusk with a fortress, behind the windows before the game. */
export function duskValley(): Art {
  return art(640, 360, (pen, w, h) => {
    pen.fillStyle = down(pen, 0, h, [
      '#0d1530',
      '#2a2b52',
      '#6b3f5e',
      '#c26a4a',
      '#f2b063',
    ]) as unknown as string;
    pen.fillRect(0, 0, w, h);
    const next = random(5);
    for (let i = 0; i < 130; i++) {
      pen.fillStyle = `rgba(255,245,220,${next() * 0.7})`;
      pen.fillRect(next() * w, next() * h * 0.42, 0.7, 0.7);
    }
    const sun = pen.createRadialGradient(w * 0.5, h * 0.62, 4, w * 0.5, h * 0.62, 190);
    for (const [at, color] of [
      [0, 'rgba(255,240,200,1)'],
      [0.13, 'rgba(255,214,140,0.95)'],
      [0.17, 'rgba(255,190,110,0.42)'],
      [1, 'rgba(255,150,80,0)'],
    ] as const) {
      sun.addColorStop(at, color);
    }
    pen.fillStyle = sun;
    pen.fillRect(0, 0, w, h);
    for (let i = 0; i < 9; i++) {
      pen.fillStyle = `rgba(${90 + i * 8},${50 + i * 5},${80},0.13)`;
      pen.beginPath();
      pen.ellipse(next() * w, h * (0.2 + next() * 0.32), 60 + next() * 90, 4 + next() * 7, 0, 0, Math.PI * 2);
      pen.fill();
    }
    ridge(pen, w, h, h * 0.56, 190, 11, down(pen, h * 0.35, h * 0.5, ['#6a4360', '#b9685a']));
    ridge(pen, w, h, h * 0.68, 150, 23, down(pen, h * 0.5, h * 0.4, ['#43304f', '#7d4a52']));
    fortress(pen, w * 0.5, h * 0.74, 42, '#1c1426', '#ffcf6a');
    ridge(pen, w, h, h * 0.8, 60, 31, down(pen, h * 0.65, h * 0.35, ['#241a2c', '#1a121f']));
    pen.fillStyle = down(pen, h * 0.62, h * 0.2, [
      'rgba(255,170,110,0)',
      'rgba(240,150,110,0.2)',
      'rgba(255,170,110,0)',
    ]) as unknown as string;
    pen.fillRect(0, h * 0.62, w, h * 0.2);
    ridge(pen, w, h, h * 0.92, 34, 47, down(pen, h * 0.8, h * 0.2, ['#0f0b12', '#080609']));
    for (let i = 0; i < 70; i++) {
      const x = next() * w;
      const size = 10 + next() * 20;
      const base = h * (0.95 + next() * 0.08);
      pen.fillStyle = '#070508';
      for (let layer = 0; layer < 3; layer++) {
        pen.beginPath();
        pen.moveTo(x, base - size * (1 - layer * 0.22));
        pen.lineTo(x - size * (0.18 + layer * 0.07), base - size * (0.5 - layer * 0.22));
        pen.lineTo(x + size * (0.18 + layer * 0.07), base - size * (0.5 - layer * 0.22));
        pen.fill();
      }
    }
    const shade = pen.createRadialGradient(w / 2, h / 2, h * 0.45, w / 2, h / 2, w * 0.62);
    shade.addColorStop(0, 'rgba(0,0,0,0)');
    shade.addColorStop(1, 'rgba(0,0,0,0.6)');
    pen.fillStyle = shade;
    pen.fillRect(0, 0, w, h);
  });
}
