import { createCanvas } from '@napi-rs/canvas';
import type { Pen } from '../art';
import { type Joint, view } from './rig';

/** A surface's look. Colours are numbers, 0xRRGGBB. */
export interface Stuff {
  color: number;
  /** How much it shines, 0 to 1; what goes beyond is light of its own. */
  gloss?: number;
  /** Folds of cloth around a shape: how deep and how many. */
  folds?: [depth: number, count: number];
  /** Lit as if it looked up by so much: what faces down, as a chin does, would lie in its own shadow. */
  lift?: number;
  /** Colour at a place of the shape: degrees around it (0 right, 90 front), and its length from 0 to 1. */
  paint?(around: number, along: number): number;
  /** One can look into it: its inside is drawn, too. */
  open?: boolean;
}

/** What `paint` answers where there is no surface. */
export const HOLE = -1;

/** An ellipse across a shape: its middle and half axes to the right and to the front. */
export interface Ring {
  at: Joint;
  side: Joint;
  front: Joint;
}

const { abs, ceil, cos, floor, max, min, sin, sqrt, PI, round } = Math;

export const add = (a: Joint, b: Joint, by = 1): Joint => [
  a[0] + b[0] * by,
  a[1] + b[1] * by,
  a[2] + b[2] * by,
];
export const mix = (a: Joint, b: Joint, share: number): Joint => [
  a[0] + (b[0] - a[0]) * share,
  a[1] + (b[1] - a[1]) * share,
  a[2] + (b[2] - a[2]) * share,
];
export const scale = (a: Joint, by: number): Joint => [a[0] * by, a[1] * by, a[2] * by];
export const cross = (a: Joint, b: Joint): Joint => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
];
export const unit = (a: Joint): Joint => scale(a, 1 / (sqrt(a[0] * a[0] + a[1] * a[1] + a[2] * a[2]) || 1));
export const minus = (a: Joint, b: Joint): Joint => add(a, b, -1);
export const hex = (color: string): number => Number.parseInt(color.slice(1), 16);

/** Darker (below 1) or lighter. */
export function shade(color: number, by: number): number {
  // Written out: whole surfaces call it point by point.
  const red = min(round(((color >> 16) & 255) * by), 255);
  const green = min(round(((color >> 8) & 255) * by), 255);
  return (red << 16) | (green << 8) | min(round((color & 255) * by), 255);
}

/** Pictures are made twice as large and then halved, for smooth edges. */
const FINE = 2;
const LIGHT = unit([-0.55, -0.62, 0.62]);
const HALFWAY = unit(add(LIGHT, [0, 0, 1]));
const FAR = -1e6;
/** Normals that point further away than this belong to a shape's far side. */
const FAR_SIDE = -0.1;

const WAVE = Float32Array.from({ length: 1024 }, (_, i) => sin((i / 1024) * PI * 2));
/** The sine of so many turns, near enough for folds. */
const wave = (turns: number): number => WAVE[(turns * 1024) & 1023];

/** One set of layers serves all pictures of a size; each picture cleans up what it drew on. */
let layers = {
  size: 0,
  depth: new Float32Array(),
  normals: new Float32Array(),
  colors: new Int32Array(),
  gloss: new Float32Array(),
};

/**
 * A small painter of solid shapes: surfaces lit from the upper left, dark where shapes meet and along the
 * outline, as in pictures made from models.
 */
export class Solid {
  private readonly look: ReturnType<typeof view>;
  private readonly unitsToPixels: number;
  private readonly width: number;
  private readonly height: number;
  private readonly depth: Float32Array;
  private readonly normals: Float32Array;
  private readonly colors: Int32Array;
  private readonly gloss: Float32Array;
  /** What was drawn on: left, top, right, bottom. */
  private readonly used = [1e9, 1e9, -1, -1];

  /** Room as a sheet's frame has it: left, up, right, down of the foot point. */
  constructor(
    direction: number,
    private readonly room: readonly [number, number, number, number],
    private readonly zoom = 1,
  ) {
    this.look = view(direction);
    this.unitsToPixels = zoom * FINE;
    this.width = ceil((room[0] + room[2]) * zoom) * FINE;
    this.height = ceil((room[1] + room[3]) * zoom) * FINE;
    const size = this.width * this.height;
    if (layers.size !== size) {
      layers = {
        size,
        depth: new Float32Array(size).fill(FAR),
        normals: new Float32Array(size * 3),
        colors: new Int32Array(size),
        gloss: new Float32Array(size),
      };
    }
    ({ depth: this.depth, normals: this.normals, colors: this.colors, gloss: this.gloss } = layers);
  }

  /** A skin over rings; `sharp` ones keep their edges. */
  loft(rings: readonly Ring[], stuff: Stuff, segments = 14, sharp = false): void {
    const rows = rings.length;
    const points: Joint[][] = rings.map(({ at, side, front }) => {
      const row: Joint[] = [];
      for (let j = 0; j <= segments; j++) {
        const angle = (j / segments) * PI * 2;
        row.push(add(add(at, side, cos(angle)), front, sin(angle)));
      }
      return row;
    });
    const normalAt = (i: number, j: number): Joint => {
      const around = minus(points[i][(j + 1) % segments], points[i][(j + segments - 1) % segments]);
      const along = minus(points[min(i + 1, rows - 1)][j], points[max(i - 1, 0)][j]);
      return unit(cross(around, along));
    };
    const middle = rows >> 1;
    const outward = minus(points[middle][0], rings[middle].at);
    const n = normalAt(middle, 0);
    const turn = n[0] * outward[0] + n[1] * outward[1] + n[2] * outward[2] < 0 ? -1 : 1;
    const corners = points.map((row, i) =>
      row.map((point, j) => {
        const seen = this.look(point);
        const normal = this.look(scale(normalAt(i, j % segments), turn));
        return [
          (seen.x + this.room[0]) * this.unitsToPixels,
          (seen.y + this.room[1]) * this.unitsToPixels,
          seen.depth,
          normal.x,
          normal.y,
          normal.depth,
          (j / segments) * 360,
          i / (rows - 1),
        ];
      }),
    );
    for (let i = 0; i + 1 < rows; i++) {
      for (let j = 0; j < segments; j++) {
        const [a, b, c, d] = [corners[i][j], corners[i][j + 1], corners[i + 1][j + 1], corners[i + 1][j]];
        if (sharp) {
          const face = unit(
            cross(minus(points[i][j + 1], points[i][j]), minus(points[i + 1][j], points[i][j])),
          );
          const flat = this.look(scale(face, turn));
          const with_ = (corner: number[]) => [
            ...corner.slice(0, 3),
            flat.x,
            flat.y,
            flat.depth,
            corner[6],
            corner[7],
          ];
          this.triangle(with_(a), with_(b), with_(c), stuff);
          this.triangle(with_(a), with_(c), with_(d), stuff);
        } else {
          this.triangle(a, b, c, stuff);
          this.triangle(a, c, d, stuff);
        }
      }
    }
  }

  /** A limb with round ends; its radii are spread evenly from end to end. */
  limb(from: Joint, to: Joint, radii: readonly number[], stuff: Stuff): void {
    const way = unit(minus(to, from));
    // One without length is a ball.
    const along: Joint = way.some(Boolean) ? way : [0, 0, 1];
    const side = unit(cross(along, abs(along[1]) > 0.9 ? [0, 0, 1] : [0, 1, 0]));
    const front = cross(side, along);
    const ring = (at: Joint, radius: number): Ring => ({
      at,
      side: scale(side, radius),
      front: scale(front, radius),
    });
    const first = radii[0];
    const last = radii[radii.length - 1];
    const steps = max(radii.length - 1, 1);
    this.loft(
      [
        ring(add(from, along, -first * 0.98), first * 0.002),
        ring(add(from, along, -first * 0.7), first * 0.7),
        ...radii.map((radius, i) => ring(mix(from, to, i / steps), radius)),
        ring(add(to, along, last * 0.7), last * 0.7),
        ring(add(to, along, last * 0.98), last * 0.002),
      ],
      stuff,
      10,
    );
  }

  /** An ellipsoid with its half axes. */
  ball(at: Joint, side: Joint, front: Joint, up: Joint, stuff: Stuff): void {
    const rings: Ring[] = [];
    for (let i = 0; i <= 10; i++) {
      const angle = PI * min(max(i / 10, 0.0005), 0.9995);
      rings.push({
        at: add(at, up, -cos(angle)),
        side: scale(side, sin(angle)),
        front: scale(front, sin(angle)),
      });
    }
    this.loft(rings, stuff, 16);
  }

  private triangle(a: number[], b: number[], c: number[], stuff: Stuff): void {
    // The far side of a closed shape is never seen.
    if (!stuff.open && a[5] < FAR_SIDE && b[5] < FAR_SIDE && c[5] < FAR_SIDE) return;
    const { width, height, depth, normals, colors, gloss } = this;
    const area = (b[0] - a[0]) * (c[1] - a[1]) - (c[0] - a[0]) * (b[1] - a[1]);
    if (abs(area) < 1e-6) return;
    const left = max(ceil(min(a[0], b[0], c[0]) - 0.5), 0);
    const right = min(floor(max(a[0], b[0], c[0]) - 0.5), width - 1);
    const top = max(ceil(min(a[1], b[1], c[1]) - 0.5), 0);
    const bottom = min(floor(max(a[1], b[1], c[1]) - 0.5), height - 1);
    if (right < left || bottom < top) return;
    const { used } = this;
    if (left < used[0]) used[0] = left;
    if (top < used[1]) used[1] = top;
    if (right > used[2]) used[2] = right;
    if (bottom > used[3]) used[3] = bottom;
    // Shares of the corners b and c grow evenly from point to point.
    const bx = (c[1] - a[1]) / area;
    const by = (a[0] - c[0]) / area;
    const cx = (a[1] - b[1]) / area;
    const cy = (b[0] - a[0]) / area;
    const lift = stuff.lift ?? 0;
    for (let y = top; y <= bottom; y++) {
      const dx = left + 0.5 - a[0];
      const dy = y + 0.5 - a[1];
      let wb = dx * bx + dy * by - bx;
      let wc = dx * cx + dy * cy - cx;
      let isInside = false;
      for (let x = left; x <= right; x++) {
        wb += bx;
        wc += cx;
        const wa = 1 - wb - wc;
        if (wa < -1e-4 || wb < -1e-4 || wc < -1e-4) {
          if (isInside) break;
          continue;
        }
        isInside = true;
        const at = y * width + x;
        const z = a[2] * wa + b[2] * wb + c[2] * wc;
        if (z <= depth[at]) continue;
        const around = a[6] * wa + b[6] * wb + c[6] * wc;
        const along = a[7] * wa + b[7] * wb + c[7] * wc;
        const color = stuff.paint ? stuff.paint(around, along) : stuff.color;
        if (color === HOLE) continue;
        depth[at] = z;
        const fold = stuff.folds
          ? wave((around / 360) * stuff.folds[1] + wave(along * 0.8) * 0.13) *
            stuff.folds[0] *
            min(along * 1.6, 1)
          : 0;
        normals[at * 3] = a[3] * wa + b[3] * wb + c[3] * wc + fold;
        normals[at * 3 + 1] = a[4] * wa + b[4] * wb + c[4] * wc - lift;
        normals[at * 3 + 2] = a[5] * wa + b[5] * wb + c[5] * wc;
        colors[at] = color;
        gloss[at] = stuff.gloss ?? 0;
      }
    }
  }

  /** Puts the picture on a pen whose origin is the foot point. The painter is empty afterwards. */
  draw(pen: Pen): void {
    const { zoom, room, used } = this;
    if (used[2] < 0) return;
    const left = max(floor(used[0] / FINE), 1);
    const top = max(floor(used[1] / FINE), 1);
    const width = min(ceil((used[2] + 1) / FINE), this.width / FINE - 1) - left;
    const height = min(ceil((used[3] + 1) / FINE), this.height / FINE - 1) - top;
    if (width > 0 && height > 0) {
      const canvas = createCanvas(width, height);
      const target = canvas.getContext('2d');
      const image = target.createImageData(width, height);
      this.light(image.data, left, top, width, height);
      target.putImageData(image, 0, 0);
      pen.drawImage(canvas, left / zoom - room[0], top / zoom - room[1], width / zoom, height / zoom);
    }
    for (let y = used[1]; y <= used[3]; y++)
      this.depth.fill(FAR, y * this.width + used[0], y * this.width + used[2] + 1);
  }

  private light(out: Uint8ClampedArray, left: number, top: number, width: number, height: number): void {
    const lit: [number, number, number] = [0, 0, 0];
    const { depth } = this;
    for (let y = 0; y < height; y++) {
      for (let x = 0; x < width; x++) {
        let r = 0;
        let g = 0;
        let b = 0;
        let count = 0;
        let hidden = 0;
        for (let i = 0; i < FINE * FINE; i++) {
          const fineX = (left + x) * FINE + (i & 1);
          const fineY = (top + y) * FINE + (i >> 1);
          if (depth[fineY * this.width + fineX] === FAR) continue;
          if (count++ === 0) hidden = this.hiddenAt(fineX, fineY);
          this.lightAt(fineY * this.width + fineX, hidden, lit);
          r += min(lit[0], 255);
          g += min(lit[1], 255);
          b += min(lit[2], 255);
        }
        if (count === 0) continue;
        const to = (y * width + x) * 4;
        out[to] = r / count;
        out[to + 1] = g / count;
        out[to + 2] = b / count;
        out[to + 3] = (count * 255) / (FINE * FINE);
      }
    }
  }

  /** How much of what is around a point stands before it. */
  private hiddenAt(x: number, y: number): number {
    const { width, height, depth } = this;
    const z = depth[y * width + x];
    const reach = round(1.1 * this.unitsToPixels);
    let hidden = 0;
    for (let oy = y - reach; oy <= y + reach; oy += reach) {
      for (let ox = x - reach; ox <= x + reach; ox += reach) {
        if (ox < 0 || oy < 0 || ox >= width || oy >= height) continue;
        const over = depth[oy * width + ox] - z;
        if (over > 1.2) hidden += over < 16 ? min((over - 1.2) * 0.5, 1) : 0.4;
      }
    }
    return hidden;
  }

  /** The colour of a point in this light. */
  private lightAt(at: number, hidden: number, out: [number, number, number]): void {
    const { width, depth, normals } = this;
    const z = depth[at];
    const color = this.colors[at];
    let nx = normals[at * 3];
    let ny = normals[at * 3 + 1];
    let nz = normals[at * 3 + 2];
    // The inside of an open shape faces the viewer, too.
    const turn = (nz < -0.15 ? -1 : 1) / (sqrt(nx * nx + ny * ny + nz * nz) || 1);
    nx *= turn;
    ny *= turn;
    nz *= turn;
    const key = max(nx * LIGHT[0] + ny * LIGHT[1] + nz * LIGHT[2], 0);
    const gloss = min(this.gloss[at], 1);
    const own = this.gloss[at] - gloss;
    const shine = gloss > 0 ? max(nx * HALFWAY[0] + ny * HALFWAY[1] + nz * HALFWAY[2], 0) ** 18 * gloss : 0;
    let light = max((0.4 + 0.26 * (0.5 - ny * 0.5) + 0.8 * key) * (1 - hidden * 0.07), own);
    const right = depth[at + FINE];
    const left = depth[at - FINE];
    const below = depth[at + width * FINE];
    const above = depth[at - width * FINE];
    if (min(right, left, below, above) === FAR) light *= 0.45;
    else if (max(right, left, below, above) - z > 4) light *= 0.68;
    // Shadows lean to blue, lights to yellow.
    const warm = (light - 0.7) * 0.1;
    out[0] = ((color >> 16) & 255) * (light + warm) + shine * 150;
    out[1] = ((color >> 8) & 255) * light + shine * 145;
    out[2] = (color & 255) * (light - warm) + shine * 135;
  }
}
