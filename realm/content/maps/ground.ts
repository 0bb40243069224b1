import { type Canvas, createCanvas } from '@napi-rs/canvas';
import type { Pen } from '../../../drawing/art';
import { random } from '../../../drawing/paint';
import { CELL_HEIGHT, CELL_WIDTH, center, type MapPlan } from './plan';

/** Masks are painted this much smaller than the map. */
const COARSE = 4;
const SIZE = 512;
const MASK = SIZE - 1;

type Color = readonly [number, number, number];

/** Soft noise that repeats every 512 pixels, 0 to 1. */
function makeNoise(seed: number): Float32Array {
  const next = random(seed);
  const noise = new Float32Array(SIZE * SIZE);
  for (let cells = 8, weight = 0.5; cells <= 256; cells *= 2, weight *= 0.56) {
    const knots = Float32Array.from({ length: cells * cells }, () => next());
    const step = SIZE / cells;
    for (let y = 0; y < SIZE; y++) {
      const [row, fy] = [Math.floor(y / step), (y % step) / step];
      const sy = fy * fy * (3 - 2 * fy);
      const [r0, r1] = [row * cells, ((row + 1) % cells) * cells];
      for (let x = 0; x < SIZE; x++) {
        const [column, fx] = [Math.floor(x / step), (x % step) / step];
        const sx = fx * fx * (3 - 2 * fx);
        const after = (column + 1) % cells;
        const top = knots[r0 + column] + (knots[r0 + after] - knots[r0 + column]) * sx;
        const low = knots[r1 + column] + (knots[r1 + after] - knots[r1 + column]) * sx;
        noise[y * SIZE + x] += (top + (low - top) * sy) * weight;
      }
    }
  }
  let [low, high] = [1, 0];
  for (const value of noise) {
    low = Math.min(low, value);
    high = Math.max(high, value);
  }
  return noise.map((value) => (value - low) / (high - low));
}

/** How much of something is at each place, with soft edges. */
function makeMask(width: number, height: number, blur: number, paint: (pen: Pen) => void): Uint8Array {
  const canvas = createCanvas(Math.ceil(width / COARSE) + 2, Math.ceil(height / COARSE) + 2);
  const pen = canvas.getContext('2d');
  pen.filter = `blur(${blur / COARSE}px)`;
  pen.scale(1 / COARSE, 1 / COARSE);
  pen.fillStyle = pen.strokeStyle = '#fff';
  pen.lineCap = pen.lineJoin = 'round';
  paint(pen);
  const { data } = pen.getImageData(0, 0, canvas.width, canvas.height);
  return Uint8Array.from({ length: canvas.width * canvas.height }, (_, i) => data[i * 4 + 3]);
}

const smooth = (from: number, to: number, value: number): number => {
  const share = Math.min(Math.max((value - from) / (to - from), 0), 1);
  return share * share * (3 - 2 * share);
};

const DARK_GRASS: Color = [54, 84, 38];
const GRASS: Color = [92, 126, 54];
const DRY_GRASS: Color = [138, 146, 74];
const EARTH: Color = [118, 92, 60];
const PATH: Color = [172, 144, 102];
const SAND: Color = [196, 176, 128];
const SHALLOW: Color = [104, 168, 164];
const DEEP: Color = [26, 74, 104];

/** Grass, paths, shores and water of a map, mixed point by point. */
export function paintGround(plan: MapPlan): Canvas {
  const width = plan.columns * CELL_WIDTH;
  const height = plan.rows * CELL_HEIGHT;
  const noise = makeNoise(plan.seed);
  const roads = makeMask(width, height, 26, (pen) => {
    for (const { points, width: wide } of plan.roads) {
      const line = points.map(center);
      pen.lineWidth = wide;
      pen.beginPath();
      pen.moveTo(line[0].x, line[0].y);
      for (let i = 1; i < line.length - 1; i++)
        pen.quadraticCurveTo(
          line[i].x,
          line[i].y,
          (line[i].x + line[i + 1].x) / 2,
          (line[i].y + line[i + 1].y) / 2,
        );
      pen.lineTo(line[line.length - 1].x, line[line.length - 1].y);
      pen.stroke();
    }
    for (const { from, to } of plan.squares)
      pen.fillRect(
        (from.x - 0.8) * CELL_WIDTH,
        (from.y - 1.4) * CELL_HEIGHT,
        (to.x - from.x + 2.6) * CELL_WIDTH,
        (to.y - from.y + 3.8) * CELL_HEIGHT,
      );
  });
  const waters = makeMask(width, height, 60, (pen) => {
    for (const { x, y, rx, ry, isShallow } of plan.waters) {
      pen.fillStyle = isShallow ? 'rgba(255,255,255,0.6)' : '#fff';
      pen.beginPath();
      for (let i = 0; i <= 48; i++) {
        const angle = (i / 48) * Math.PI * 2;
        const wave = 1 + Math.sin(angle * 3 + x) * 0.06 + Math.sin(angle * 5 + y) * 0.05;
        pen.lineTo(x + Math.cos(angle) * rx * wave, y + Math.sin(angle) * ry * wave);
      }
      pen.fill();
    }
  });
  const stride = Math.ceil(width / COARSE) + 2;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext('2d');
  const image = pen.createImageData(width, height);
  const { data } = image;
  const sample = (mask: Uint8Array, at: number, fx: number, fy: number) =>
    (mask[at] * (1 - fx) + mask[at + 1] * fx) * (1 - fy) +
    (mask[at + stride] * (1 - fx) + mask[at + stride + 1] * fx) * fy;
  let [r, g, b] = [0, 0, 0];
  // Made once: millions of points mix their colours with it.
  const mix = (color: Color, share: number, by: number) => {
    r += (color[0] * by - r) * share;
    g += (color[1] * by - g) * share;
    b += (color[2] * by - b) * share;
  };
  for (let y = 0, to = 0; y < height; y++) {
    const coarseRow = Math.floor(y / COARSE) * stride;
    const fy = (y % COARSE) / COARSE;
    for (let x = 0; x < width; x++, to += 4) {
      const at = coarseRow + ((x / COARSE) | 0);
      const fx = (x % COARSE) / COARSE;
      // Wide patches, clumps, and blades that are taller than wide.
      const wide = noise[((y >> 2) & MASK) * SIZE + ((x >> 3) & MASK)];
      const clump = noise[(y & MASK) * SIZE + ((x >> 1) & MASK)];
      const blade = noise[(((y * 3) >> 1) & MASK) * SIZE + ((x * 5) & MASK)];
      const meadow = wide * 0.75 + clump * 0.25;
      const dry = smooth(0.56, 0.8, meadow);
      const dark = smooth(0.48, 0.24, meadow);
      const light = 0.8 + clump * 0.18 + blade * 0.26;
      r = (GRASS[0] + (DRY_GRASS[0] - GRASS[0]) * dry + (DARK_GRASS[0] - GRASS[0]) * dark) * light;
      g = (GRASS[1] + (DRY_GRASS[1] - GRASS[1]) * dry + (DARK_GRASS[1] - GRASS[1]) * dark) * light;
      b = (GRASS[2] + (DRY_GRASS[2] - GRASS[2]) * dry + (DARK_GRASS[2] - GRASS[2]) * dark) * light;
      const road = sample(roads, at, fx, fy) / 255;
      if (road > 0.04) {
        const gravel = noise[((y * 4) & MASK) * SIZE + ((x * 3) & MASK)];
        const edge = road + (clump - 0.5) * 0.55 + (gravel - 0.5) * 0.2;
        const grain = 0.78 + gravel * 0.26 + wide * 0.18;
        mix(EARTH, smooth(0.24, 0.46, edge) * 0.92, grain);
        mix(PATH, smooth(0.46, 0.84, edge) * 0.9, grain);
        // Pebbles.
        if (edge > 0.4 && gravel > 0.8) mix([210, 194, 162], 0.5, 1);
        if (edge > 0.4 && gravel < 0.2) mix([98, 78, 52], 0.4, 1);
      }
      const water = sample(waters, at, fx, fy) / 255;
      if (water > 0.03) {
        const shore = water + (clump - 0.5) * 0.16;
        mix(EARTH, smooth(0.14, 0.3, shore) * 0.7, 0.9 + blade * 0.2);
        mix(SAND, smooth(0.26, 0.42, shore), 0.86 + blade * 0.2);
        const wet = smooth(0.44, 0.49, shore);
        if (wet > 0) {
          const ripple = noise[((y * 4 + (x >> 3)) & MASK) * SIZE + ((x >> 1) & MASK)];
          const depth = smooth(0.46, 0.98, water);
          mix(SHALLOW, wet, 0.9 + ripple * 0.24);
          mix(DEEP, wet * depth * 0.94, 0.86 + ripple * 0.34);
          if (ripple > 0.72 && clump > 0.5) mix([214, 236, 236], wet * (clump - 0.5) * 0.7, 1);
          mix([236, 242, 228], smooth(0.46, 0.49, shore) * smooth(0.54, 0.5, shore) * 0.55, 1);
        }
      }
      data[to] = r;
      data[to + 1] = g;
      data[to + 2] = b;
      data[to + 3] = 255;
    }
  }
  pen.putImageData(image, 0, 0);
  paintGrass(pen, width, height, plan.seed, (x, y) => {
    const at = Math.floor(y / COARSE) * stride + Math.floor(x / COARSE);
    return roads[at] < 90 && waters[at] < 40;
  });
  return canvas;
}

/** Blades by colour: how many pixels of meadow have one, and how tall they are. */
const BLADES: readonly [color: string, area: number, tall: number][] = [
  ['rgba(38,66,24,0.3)', 110, 7],
  ['rgba(58,92,34,0.34)', 90, 8],
  ['rgba(124,164,70,0.3)', 90, 8],
  ['rgba(168,196,98,0.28)', 150, 7],
  ['rgba(214,226,140,0.3)', 700, 8],
];

/** Grass is drawn blade by blade, in clumps that lean together; some tufts stand out. */
function paintGrass(
  pen: Pen,
  width: number,
  height: number,
  seed: number,
  grows: (x: number, y: number) => boolean,
): void {
  const next = random(seed + 3);
  const blade = (x: number, y: number, lean: number, tall: number) => {
    pen.moveTo(x, y);
    pen.quadraticCurveTo(x + lean * 0.2, y - tall * 0.6, x + lean, y - tall);
  };
  pen.lineWidth = 1.2;
  for (const [color, area, tall] of BLADES) {
    pen.strokeStyle = color;
    pen.beginPath();
    for (let i = 0; i < (width * height) / area / 4; i++) {
      // Strokes of some blades each: one of them all takes three times as long.
      if (i % 500 === 499) {
        pen.stroke();
        pen.beginPath();
      }
      const [x, y, lean] = [next() * width, next() * height, next() * 6 - 3];
      if (!grows(x, y)) continue;
      for (let n = 0; n < 4; n++)
        blade(x + next() * 14 - 7, y + next() * 8 - 4, lean + next() * 2, tall * (0.6 + next() * 0.6));
    }
    pen.stroke();
  }
  for (const color of ['rgba(176,204,104,0.6)', 'rgba(34,60,24,0.5)', 'rgba(120,160,66,0.7)']) {
    pen.strokeStyle = color;
    pen.beginPath();
    for (let i = 0; i < (width * height) / 3600; i++) {
      const [x, y] = [next() * width, next() * height];
      if (grows(x, y)) for (const lean of [-4, -1.5, 1, 4]) blade(x + lean * 0.4, y, lean, 6 + next() * 6);
    }
    pen.stroke();
  }
}
