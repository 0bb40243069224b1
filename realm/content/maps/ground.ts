import { type Canvas, createCanvas } from '@napi-rs/canvas';
import type { Pen } from '../../../drawing/art';
import { random } from '../../../drawing/paint';
import { Mask } from './Mask';
import { easeInOut, Noise } from './Noise';
import { CELL_HEIGHT, CELL_WIDTH, center, type MapPlan } from './plan';

type Color = readonly [red: number, green: number, blue: number];

const DARK_GRASS: Color = [54, 84, 38];
const GRASS: Color = [92, 126, 54];
const DRY_GRASS: Color = [138, 146, 74];
const EARTH: Color = [118, 92, 60];
const PATH: Color = [172, 144, 102];
const LIGHT_PEBBLE: Color = [210, 194, 162];
const DARK_PEBBLE: Color = [98, 78, 52];
const SAND: Color = [196, 176, 128];
const SHALLOW_WATER: Color = [104, 168, 164];
const DEEP_WATER: Color = [26, 74, 104];
const GLITTER: Color = [214, 236, 236];
const FOAM: Color = [236, 242, 228];

/** 0 while `value` is at or before `from`, 1 from `to` on, and a soft transition between them. */
const transition = (from: number, to: number, value: number): number =>
  easeInOut(Math.min(Math.max((value - from) / (to - from), 0), 1));

function drawRoad(pen: Pen, { points, width }: MapPlan['roads'][number]): void {
  const line = points.map(center);
  pen.lineWidth = width;
  pen.beginPath();
  pen.moveTo(line[0].x, line[0].y);
  // The road curves around each point between the first and the last one.
  for (let i = 1; i < line.length - 1; i++) {
    const point = line[i];
    const next = line[i + 1];
    pen.quadraticCurveTo(point.x, point.y, (point.x + next.x) / 2, (point.y + next.y) / 2);
  }
  const last = line[line.length - 1];
  pen.lineTo(last.x, last.y);
  pen.stroke();
}

/** Where the ground is trodden: on roads, and around the paved areas. */
const makeRoadMask = ({ roads, squares }: MapPlan, width: number, height: number): Mask =>
  new Mask(width, height, 26, (pen) => {
    for (const road of roads) drawRoad(pen, road);
    for (const { from, to } of squares) {
      pen.fillRect(
        (from.x - 0.8) * CELL_WIDTH,
        (from.y - 1.4) * CELL_HEIGHT,
        (to.x - from.x + 2.6) * CELL_WIDTH,
        (to.y - from.y + 3.8) * CELL_HEIGHT,
      );
    }
  });

/** Where water is. Its shores are wavy ellipses. */
const makeWaterMask = ({ waters }: MapPlan, width: number, height: number): Mask =>
  new Mask(width, height, 60, (pen) => {
    const corners = 48;
    for (const { x, y, rx, ry, isShallow } of waters) {
      pen.fillStyle = isShallow ? 'rgba(255,255,255,0.6)' : '#fff';
      pen.beginPath();
      for (let i = 0; i <= corners; i++) {
        const angle = (i / corners) * Math.PI * 2;
        const wave = 1 + Math.sin(angle * 3 + x) * 0.06 + Math.sin(angle * 5 + y) * 0.05;
        pen.lineTo(x + Math.cos(angle) * rx * wave, y + Math.sin(angle) * ry * wave);
      }
      pen.fill();
    }
  });

/** Calculates the colour of each pixel of the ground. It keeps the colour in fields, because there are millions of pixels. */
class GroundColor {
  red = 0;
  green = 0;
  blue = 0;
  /** Values from 0 to 1 of the present pixel: wide patches, small clumps, and thin upright lines. */
  private patch = 0;
  private clump = 0;
  private blade = 0;

  constructor(
    private readonly noise: Noise,
    private readonly roads: Mask,
    private readonly waters: Mask,
  ) {}

  /** Calculates the colour of a pixel: first grass, then what covers it. */
  calculate(x: number, y: number): void {
    this.patch = this.noise.at(x >> 3, y >> 2);
    this.clump = this.noise.at(x >> 1, y);
    this.blade = this.noise.at(x * 5, (y * 3) >> 1);
    this.setGrass();
    const road = this.roads.at(x, y);
    if (road > 0.04) this.addRoad(road, this.noise.at(x * 3, y * 4));
    const water = this.waters.at(x, y);
    if (water > 0.03) this.addWater(water, this.noise.at(x >> 1, y * 4 + (x >> 3)));
  }

  private setGrass(): void {
    const { patch, clump, blade } = this;
    const meadow = patch * 0.75 + clump * 0.25;
    const dry = transition(0.56, 0.8, meadow);
    const dark = transition(0.48, 0.24, meadow);
    const light = 0.8 + clump * 0.18 + blade * 0.26;
    this.red = (GRASS[0] + (DRY_GRASS[0] - GRASS[0]) * dry + (DARK_GRASS[0] - GRASS[0]) * dark) * light;
    this.green = (GRASS[1] + (DRY_GRASS[1] - GRASS[1]) * dry + (DARK_GRASS[1] - GRASS[1]) * dark) * light;
    this.blue = (GRASS[2] + (DRY_GRASS[2] - GRASS[2]) * dry + (DARK_GRASS[2] - GRASS[2]) * dark) * light;
  }

  /** Adds earth at the edge of a road, the path in its middle, and pebbles. */
  private addRoad(road: number, gravel: number): void {
    // The noise makes the edge uneven.
    const depth = road + (this.clump - 0.5) * 0.55 + (gravel - 0.5) * 0.2;
    const light = 0.78 + gravel * 0.26 + this.patch * 0.18;
    this.mix(EARTH, transition(0.24, 0.46, depth) * 0.92, light);
    this.mix(PATH, transition(0.46, 0.84, depth) * 0.9, light);
    if (depth > 0.4 && gravel > 0.8) this.mix(LIGHT_PEBBLE, 0.5);
    if (depth > 0.4 && gravel < 0.2) this.mix(DARK_PEBBLE, 0.4);
  }

  /** Adds, from the shore to the middle: earth, sand, foam, and water that becomes deeper. */
  private addWater(water: number, ripple: number): void {
    const { clump, blade } = this;
    const shore = water + (clump - 0.5) * 0.16;
    this.mix(EARTH, transition(0.14, 0.3, shore) * 0.7, 0.9 + blade * 0.2);
    this.mix(SAND, transition(0.26, 0.42, shore), 0.86 + blade * 0.2);
    const wet = transition(0.44, 0.49, shore);
    if (wet === 0) return;
    const depth = transition(0.46, 0.98, water);
    this.mix(SHALLOW_WATER, wet, 0.9 + ripple * 0.24);
    this.mix(DEEP_WATER, wet * depth * 0.94, 0.86 + ripple * 0.34);
    if (ripple > 0.72 && clump > 0.5) this.mix(GLITTER, wet * (clump - 0.5) * 0.7);
    this.mix(FOAM, transition(0.46, 0.49, shore) * transition(0.54, 0.5, shore) * 0.55);
  }

  /** Mixes another colour into the present one. A `share` of 1 replaces it. `light` makes the other colour brighter. */
  private mix(color: Color, share: number, light = 1): void {
    this.red += (color[0] * light - this.red) * share;
    this.green += (color[1] * light - this.green) * share;
    this.blue += (color[2] * light - this.blue) * share;
  }
}

/** Paints the ground of a map: grass, roads, shores and water. */
export function paintGround(plan: MapPlan): Canvas {
  const width = plan.columns * CELL_WIDTH;
  const height = plan.rows * CELL_HEIGHT;
  const roads = makeRoadMask(plan, width, height);
  const waters = makeWaterMask(plan, width, height);
  const color = new GroundColor(new Noise(plan.seed), roads, waters);
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext('2d');
  const image = pen.createImageData(width, height);
  const { data } = image;
  let index = 0;
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      color.calculate(x, y);
      data[index] = color.red;
      data[index + 1] = color.green;
      data[index + 2] = color.blue;
      data[index + 3] = 255;
      index += 4;
    }
  }
  pen.putImageData(image, 0, 0);
  const isMeadow = (x: number, y: number) => roads.roughlyAt(x, y) < 90 && waters.roughlyAt(x, y) < 40;
  new GrassPainter(pen, { width, height }, random(plan.seed + 3), isMeadow).paint();
  return canvas;
}

/** Blades of grass. There is one for each `area` pixels of meadow. */
const BLADES = [
  { color: 'rgba(38,66,24,0.3)', area: 110, height: 7 },
  { color: 'rgba(58,92,34,0.34)', area: 90, height: 8 },
  { color: 'rgba(124,164,70,0.3)', area: 90, height: 8 },
  { color: 'rgba(168,196,98,0.28)', area: 150, height: 7 },
  { color: 'rgba(214,226,140,0.3)', area: 700, height: 8 },
];
const BLADES_IN_CLUMP = 4;
const TUFT_COLORS = ['rgba(176,204,104,0.6)', 'rgba(34,60,24,0.5)', 'rgba(120,160,66,0.7)'];
/** There is a tuft of each colour for so many pixels of meadow. */
const TUFT_AREA = 3600;

/** Draws single blades of grass on the meadows. */
class GrassPainter {
  constructor(
    private readonly pen: Pen,
    private readonly size: { width: number; height: number },
    private readonly next: () => number,
    private readonly isMeadow: (x: number, y: number) => boolean,
  ) {}

  paint(): void {
    this.pen.lineWidth = 1.2;
    for (const blades of BLADES) this.paintClumps(blades);
    for (const color of TUFT_COLORS) this.paintTufts(color);
  }

  /** Draws blades in clumps of four that lean in the same direction. */
  private paintClumps({ color, area, height }: (typeof BLADES)[number]): void {
    const { pen, next, size } = this;
    pen.strokeStyle = color;
    pen.beginPath();
    for (let i = 0; i < (size.width * size.height) / area / BLADES_IN_CLUMP; i++) {
      // A single stroke with all blades would take three times as long.
      if (i % 500 === 499) {
        pen.stroke();
        pen.beginPath();
      }
      const x = next() * size.width;
      const y = next() * size.height;
      const lean = next() * 6 - 3;
      if (!this.isMeadow(x, y)) continue;
      for (let n = 0; n < BLADES_IN_CLUMP; n++) {
        this.addBlade(
          x + next() * 14 - 7,
          y + next() * 8 - 4,
          lean + next() * 2,
          height * (0.6 + next() * 0.6),
        );
      }
    }
    pen.stroke();
  }

  /** Draws tufts of four blades that spread from one point. */
  private paintTufts(color: string): void {
    const { pen, next, size } = this;
    pen.strokeStyle = color;
    pen.beginPath();
    for (let i = 0; i < (size.width * size.height) / TUFT_AREA; i++) {
      const x = next() * size.width;
      const y = next() * size.height;
      if (!this.isMeadow(x, y)) continue;
      for (const lean of [-4, -1.5, 1, 4]) this.addBlade(x + lean * 0.4, y, lean, 6 + next() * 6);
    }
    pen.stroke();
  }

  /** `lean` is how far the tip is to the right of the foot. */
  private addBlade(x: number, y: number, lean: number, height: number): void {
    this.pen.moveTo(x, y);
    this.pen.quadraticCurveTo(x + lean * 0.2, y - height * 0.6, x + lean, y - height);
  }
}
