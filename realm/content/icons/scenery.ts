import { type Canvas, createCanvas } from '@napi-rs/canvas';
import type { Pen } from '../figures/brush';
import { armed, cloths } from '../figures/looks';
import type { WeaponLook } from '../figures/weapon';

const [WIDTH, HEIGHT] = [1280, 720];

/** Numbers that are the same at every build. */
function dice(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state * 1103515245 + 12345) % 2147483648;
    return state / 2147483648;
  };
}

/** A chain of hills; `rough` ones are mountains. */
function ridge(pen: Pen, base: number, tall: number, rough: number, color: string, seed: number): void {
  const next = dice(seed);
  const waves = Array.from({ length: 7 }, (_, i) => [
    (next() * 2 + 1) * (i + 1) * 0.0022,
    next() * 9,
    tall / (1 + i * (2 - rough)),
  ]);
  pen.beginPath();
  pen.moveTo(0, HEIGHT);
  for (let x = 0; x <= WIDTH; x += 4) {
    const y = waves.reduce((sum, [pace, start, size]) => {
      const wave = Math.sin(x * pace + start);
      return sum - (1 - Math.abs(wave)) * size * rough - wave * size * (1 - rough) * 0.5;
    }, base);
    pen.lineTo(x, y);
  }
  pen.lineTo(WIDTH, HEIGHT);
  pen.closePath();
  const light = pen.createLinearGradient(0, base - tall * 1.6, 0, base + 90);
  light.addColorStop(0, color);
  light.addColorStop(1, 'rgba(226,190,160,0.9)');
  pen.fillStyle = light;
  pen.fill();
}

/** A tower of several roofs. */
function pagoda(pen: Pen, x: number, y: number, size: number, color: string): void {
  pen.fillStyle = color;
  for (let floor = 0; floor < 5; floor++) {
    const half = (46 - floor * 6) * size;
    const top = y - (floor + 1) * 44 * size;
    pen.fillRect(x - half * 0.62, top, half * 1.24, 46 * size);
    pen.beginPath();
    pen.moveTo(x - half * 1.3, top + 4 * size);
    pen.quadraticCurveTo(x - half * 0.7, top, x - half * 0.4, top - 16 * size);
    pen.lineTo(x + half * 0.4, top - 16 * size);
    pen.quadraticCurveTo(x + half * 0.7, top, x + half * 1.3, top + 4 * size);
    pen.lineTo(x + half * 1.1, top + 10 * size);
    pen.lineTo(x - half * 1.1, top + 10 * size);
    pen.fill();
  }
  pen.fillRect(x - 2 * size, y - 268 * size, 4 * size, 40 * size);
}

function landscape(evening: boolean): [Canvas, Pen] {
  const canvas = createCanvas(WIDTH, HEIGHT);
  const pen = canvas.getContext('2d');
  const sky = pen.createLinearGradient(0, 0, 0, 520);
  const colors = evening
    ? ['#141a38', '#5a3a5c', '#d8845a', '#f8cf90']
    : ['#1c3a5c', '#4f7f9c', '#b8cfc8', '#f4e6c0'];
  for (const [i, color] of colors.entries()) sky.addColorStop(i / 3, color);
  pen.fillStyle = sky;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  const sun = pen.createRadialGradient(860, 330, 10, 860, 330, 420);
  sun.addColorStop(0, 'rgba(255,246,214,1)');
  sun.addColorStop(0.1, 'rgba(255,232,176,0.85)');
  sun.addColorStop(1, 'rgba(255,210,150,0)');
  pen.fillStyle = sun;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  const [far, middle, near] = evening ? ['#7a5872', '#4c3a58', '#251f38'] : ['#7c98a4', '#47697a', '#203c48'];
  ridge(pen, 470, 150, 0.8, far, 4);
  ridge(pen, 540, 130, 0.7, middle, 21);
  pagoda(pen, 300, 560, 0.9, near);
  pagoda(pen, 1010, 590, 0.6, near);
  ridge(pen, 620, 70, 0.4, near, 9);
  const next = dice(5);
  for (let i = 0; i < 46; i++) {
    const [x, y, width] = [next() * WIDTH, 430 + next() * 210, 120 + next() * 260];
    const mist = pen.createRadialGradient(x, y, 0, x, y, width);
    mist.addColorStop(0, 'rgba(255,236,214,0.10)');
    mist.addColorStop(1, 'rgba(255,236,214,0)');
    pen.save();
    pen.translate(0, y * 0.82);
    pen.scale(1, 0.18);
    pen.fillStyle = mist;
    pen.fillRect(x - width, y - width, width * 2, width * 2);
    pen.restore();
  }
  const dark = pen.createRadialGradient(640, 340, 320, 640, 360, 820);
  dark.addColorStop(0, 'rgba(8,6,14,0)');
  dark.addColorStop(1, 'rgba(8,6,14,0.78)');
  pen.fillStyle = dark;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  return [canvas, pen];
}

/** Pictures behind login and loading, by their place among the interface pictures. */
export function backdrops(weapons: Record<string, WeaponLook>): Record<string, () => Canvas> {
  return {
    'login/backdrop': () => landscape(true)[0],
    'loading/backdrop': () => {
      const [canvas, pen] = landscape(false);
      for (const [i, job] of [2, 1, 3].entries()) {
        const zoom = i === 1 ? 4.6 : 3.9;
        pen.save();
        pen.translate(400 + i * 240, i === 1 ? 690 : 660);
        pen.scale(zoom, zoom);
        const cloth = cloths[1000 + job + (job === 2 ? 10 : 0)];
        armed(pen, { ...cloth, weapon: weapons[310_010 + job] }, 'b', 0, [3, 4, 4][i], zoom);
        pen.restore();
      }
      return canvas;
    },
  };
}
