import { createCanvas } from '@napi-rs/canvas';
import type { Pen } from '../art';
import { view } from './rig';
import { add, cross, minus, mix, scale, unit, type Vector } from './vectors';

/** How a surface looks. Colours are numbers: 0xRRGGBB. */
export interface Surface {
  color: number;
  /** How much the surface shines, from 0 to 1. With more than 1, it also glows in the dark. */
  gloss?: number;
  /** Folds of cloth around the shape. */
  folds?: [depth: number, count: number];
  /** Turns the surface up for the light. This keeps a chin, for example, out of its own shadow. */
  lift?: number;
  /**
   * The colour of a point, or `HOLE`. `around` is its angle around the shape in degrees (0 right, 90 front), `along` its
   * place between the ends of the shape, from 0 to 1.
   */
  paint?(around: number, along: number): number;
  /** Draws the inside of the shape, too, because the viewer can look into it. */
  open?: boolean;
}

/** `paint` returns this for points where the surface has a hole. */
export const HOLE = -1;

/** A cross-section of a shape: an ellipse. */
export interface Ring {
  /** The middle of the ellipse. */
  at: Vector;
  /** From the middle to the right end of the ellipse. */
  side: Vector;
  /** From the middle to the front end of the ellipse. */
  front: Vector;
}

/** A corner of a triangle in the picture. */
interface Corner {
  x: number;
  y: number;
  /** Larger values are nearer to the viewer. */
  depth: number;
  /** The direction in which the surface faces: right, down, and towards the viewer. */
  normalX: number;
  normalY: number;
  normalZ: number;
  /** The place on the surface, as `Surface.paint` receives it. */
  around: number;
  along: number;
}

const { abs, ceil, cos, floor, max, min, sin, sqrt, PI, round } = Math;

/** Pictures are drawn twice as large and then halved, which makes their edges smooth. */
const FINE = 2;
/** The direction from which the light comes. */
const LIGHT = unit([-0.55, -0.62, 0.62]);
/** A surface that faces this direction reflects the light to the viewer. */
const REFLECTION = unit(add(LIGHT, [0, 0, 1]));
/** Depth of points where nothing is drawn. */
const EMPTY = -1e6;
/** A corner belongs to the far side of a shape if its `normalZ` is below this. */
const FAR_SIDE = -0.1;

const SINES = Float32Array.from({ length: 1024 }, (_, i) => sin((i / 1024) * PI * 2));
/** The sine for a number of full turns. It is read from a table, which is fast and exact enough for folds. */
const wave = (turns: number): number => SINES[(turns * 1024) & 1023];

/** Working data for each point of the picture. All pictures of the same size share these arrays. */
let layers = {
  size: 0,
  depth: new Float32Array(),
  normals: new Float32Array(),
  colors: new Int32Array(),
  gloss: new Float32Array(),
};

/** Draws solid shapes with light and shadow. Add the shapes first; then `draw` puts them on a canvas. */
export class Solid {
  private readonly look: ReturnType<typeof view>;
  private readonly unitsToPixels: number;
  private readonly width: number;
  private readonly height: number;
  private readonly depth: Float32Array;
  private readonly normals: Float32Array;
  private readonly colors: Int32Array;
  private readonly gloss: Float32Array;
  /** The part of the picture that has been drawn on. */
  private readonly used = { left: 1e9, top: 1e9, right: -1, bottom: -1 };

  /** `direction` is explained at `view`; `room` is the room to the left, above, to the right and below the origin. */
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
        depth: new Float32Array(size).fill(EMPTY),
        normals: new Float32Array(size * 3),
        colors: new Int32Array(size),
        gloss: new Float32Array(size),
      };
    }
    ({ depth: this.depth, normals: this.normals, colors: this.colors, gloss: this.gloss } = layers);
  }

  /** Adds a shape that connects rings, like a hose. `segments` is the number of its sides. */
  loft(rings: readonly Ring[], surface: Surface, segments = 14, edges: 'round' | 'sharp' = 'round'): void {
    const points = rings.map((ring) => pointsOf(ring, segments));
    const turn = facesInwards(points, rings, segments) ? -1 : 1;
    const corners = points.map((row, i) =>
      row.map((point, j) => {
        const place = this.look(point);
        const normal = this.look(scale(normalAt(points, i, j % segments, segments), turn));
        return {
          x: (place.x + this.room[0]) * this.unitsToPixels,
          y: (place.y + this.room[1]) * this.unitsToPixels,
          depth: place.depth,
          normalX: normal.x,
          normalY: normal.y,
          normalZ: normal.depth,
          around: (j / segments) * 360,
          along: i / (rings.length - 1),
        };
      }),
    );
    for (let i = 0; i + 1 < rings.length; i++) {
      for (let j = 0; j < segments; j++) {
        let face = [corners[i][j], corners[i][j + 1], corners[i + 1][j + 1], corners[i + 1][j]];
        if (edges === 'sharp') {
          const normal = unit(
            cross(minus(points[i][j + 1], points[i][j]), minus(points[i + 1][j], points[i][j])),
          );
          face = this.flatten(face, scale(normal, turn));
        }
        this.addTriangle(face[0], face[1], face[2], surface);
        this.addTriangle(face[0], face[2], face[3], surface);
      }
    }
  }

  /** Adds a limb with round ends. `radii` is its thickness at equal distances from one end to the other. */
  limb(from: Vector, to: Vector, radii: readonly number[], surface: Surface): void {
    const way = unit(minus(to, from));
    // A limb without length is a ball.
    const along: Vector = way.some(Boolean) ? way : [0, 0, 1];
    const side = unit(cross(along, abs(along[1]) > 0.9 ? [0, 0, 1] : [0, 1, 0]));
    const front = cross(side, along);
    const ring = (at: Vector, radius: number): Ring => ({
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
      surface,
      10,
    );
  }

  /** Adds a ball, or an egg: `side`, `front` and `up` reach from its middle to its surface. */
  ball(at: Vector, side: Vector, front: Vector, up: Vector, surface: Surface): void {
    const rings: Ring[] = [];
    for (let i = 0; i <= 10; i++) {
      const angle = PI * min(max(i / 10, 0.0005), 0.9995);
      rings.push({
        at: add(at, up, -cos(angle)),
        side: scale(side, sin(angle)),
        front: scale(front, sin(angle)),
      });
    }
    this.loft(rings, surface, 16);
  }

  /** Draws all shapes on a canvas, with the figure's origin at the pen's. Afterwards there are no shapes. */
  draw(pen: Pen): void {
    const { zoom, room, used } = this;
    if (used.right < 0) return;
    const left = max(floor(used.left / FINE), 1);
    const top = max(floor(used.top / FINE), 1);
    const width = min(ceil((used.right + 1) / FINE), this.width / FINE - 1) - left;
    const height = min(ceil((used.bottom + 1) / FINE), this.height / FINE - 1) - top;
    if (width > 0 && height > 0) {
      const canvas = createCanvas(width, height);
      const target = canvas.getContext('2d');
      const image = target.createImageData(width, height);
      this.writePixels(image.data, left, top, width, height);
      target.putImageData(image, 0, 0);
      pen.drawImage(canvas, left / zoom - room[0], top / zoom - room[1], width / zoom, height / zoom);
    }
    for (let y = used.top; y <= used.bottom; y++)
      this.depth.fill(EMPTY, y * this.width + used.left, y * this.width + used.right + 1);
  }

  /** Gives all corners of a face the same normal, so that its edges look sharp. */
  private flatten(face: readonly Corner[], normal: Vector): Corner[] {
    const { x: normalX, y: normalY, depth: normalZ } = this.look(normal);
    return face.map((corner) => ({ ...corner, normalX, normalY, normalZ }));
  }

  /** Notes colour, depth and normal of each point of a triangle, unless another shape is nearer to the viewer. */
  private addTriangle(a: Corner, b: Corner, c: Corner, surface: Surface): void {
    // The far side of a closed shape is never seen.
    const isFar = a.normalZ < FAR_SIDE && b.normalZ < FAR_SIDE && c.normalZ < FAR_SIDE;
    if (isFar && !surface.open) return;
    const { width, height, depth, normals, colors, gloss } = this;
    const area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    if (abs(area) < 1e-6) return;
    const left = max(ceil(min(a.x, b.x, c.x) - 0.5), 0);
    const right = min(floor(max(a.x, b.x, c.x) - 0.5), width - 1);
    const top = max(ceil(min(a.y, b.y, c.y) - 0.5), 0);
    const bottom = min(floor(max(a.y, b.y, c.y) - 0.5), height - 1);
    if (right < left || bottom < top) return;
    this.markUsed(left, top, right, bottom);
    // Each point is a mixture of the three corners. The shares of b and c grow by these steps from point to point.
    const stepXOfB = (c.y - a.y) / area;
    const stepYOfB = (a.x - c.x) / area;
    const stepXOfC = (a.y - b.y) / area;
    const stepYOfC = (b.x - a.x) / area;
    const lift = surface.lift ?? 0;
    for (let y = top; y <= bottom; y++) {
      const dx = left + 0.5 - a.x;
      const dy = y + 0.5 - a.y;
      let shareB = dx * stepXOfB + dy * stepYOfB - stepXOfB;
      let shareC = dx * stepXOfC + dy * stepYOfC - stepXOfC;
      let wasInside = false;
      for (let x = left; x <= right; x++) {
        shareB += stepXOfB;
        shareC += stepXOfC;
        const shareA = 1 - shareB - shareC;
        if (shareA < -1e-4 || shareB < -1e-4 || shareC < -1e-4) {
          if (wasInside) break;
          continue;
        }
        wasInside = true;
        const point = y * width + x;
        const pointDepth = a.depth * shareA + b.depth * shareB + c.depth * shareC;
        if (pointDepth <= depth[point]) continue;
        const around = a.around * shareA + b.around * shareB + c.around * shareC;
        const along = a.along * shareA + b.along * shareB + c.along * shareC;
        const color = surface.paint ? surface.paint(around, along) : surface.color;
        if (color === HOLE) continue;
        depth[point] = pointDepth;
        const fold = surface.folds ? foldAt(surface.folds, around, along) : 0;
        normals[point * 3] = a.normalX * shareA + b.normalX * shareB + c.normalX * shareC + fold;
        normals[point * 3 + 1] = a.normalY * shareA + b.normalY * shareB + c.normalY * shareC - lift;
        normals[point * 3 + 2] = a.normalZ * shareA + b.normalZ * shareB + c.normalZ * shareC;
        colors[point] = color;
        gloss[point] = surface.gloss ?? 0;
      }
    }
  }

  private markUsed(left: number, top: number, right: number, bottom: number): void {
    const { used } = this;
    if (left < used.left) used.left = left;
    if (top < used.top) used.top = top;
    if (right > used.right) used.right = right;
    if (bottom > used.bottom) used.bottom = bottom;
  }

  /** Writes red, green, blue and alpha of each pixel. A pixel is the average of `FINE` × `FINE` points. */
  private writePixels(
    pixels: Uint8ClampedArray,
    left: number,
    top: number,
    width: number,
    height: number,
  ): void {
    const lit: [number, number, number] = [0, 0, 0];
    const { depth } = this;
    for (let y = 0; y < height; y++) {
      for (let x = 0; x < width; x++) {
        let red = 0;
        let green = 0;
        let blue = 0;
        let count = 0;
        let shadow = 0;
        for (let i = 0; i < FINE * FINE; i++) {
          const fineX = (left + x) * FINE + (i & 1);
          const fineY = (top + y) * FINE + (i >> 1);
          const point = fineY * this.width + fineX;
          if (depth[point] === EMPTY) continue;
          if (count === 0) shadow = this.shadowAt(fineX, fineY);
          count++;
          this.lightPoint(point, shadow, lit);
          red += min(lit[0], 255);
          green += min(lit[1], 255);
          blue += min(lit[2], 255);
        }
        if (count === 0) continue;
        const pixel = (y * width + x) * 4;
        pixels[pixel] = red / count;
        pixels[pixel + 1] = green / count;
        pixels[pixel + 2] = blue / count;
        pixels[pixel + 3] = (count * 255) / (FINE * FINE);
      }
    }
  }

  /** How much shadow falls on a point: it counts the points around it that are nearer to the viewer. */
  private shadowAt(x: number, y: number): number {
    const { width, height, depth } = this;
    const pointDepth = depth[y * width + x];
    const reach = round(1.1 * this.unitsToPixels);
    let shadow = 0;
    for (let nearY = y - reach; nearY <= y + reach; nearY += reach) {
      for (let nearX = x - reach; nearX <= x + reach; nearX += reach) {
        if (nearX < 0 || nearY < 0 || nearX >= width || nearY >= height) continue;
        const over = depth[nearY * width + nearX] - pointDepth;
        // Something far in front of the point casts only a weak shadow on it.
        if (over > 1.2) shadow += over < 16 ? min((over - 1.2) * 0.5, 1) : 0.4;
      }
    }
    return shadow;
  }

  /** Writes the colour of a point in the light to `lit`: red, green and blue, which may exceed 255. */
  private lightPoint(point: number, shadow: number, lit: [number, number, number]): void {
    const { normals } = this;
    const color = this.colors[point];
    let normalX = normals[point * 3];
    let normalY = normals[point * 3 + 1];
    let normalZ = normals[point * 3 + 2];
    // Turn the inside of an open shape towards the viewer, and make the normal's length 1.
    const length = sqrt(normalX * normalX + normalY * normalY + normalZ * normalZ) || 1;
    const turn = (normalZ < -0.15 ? -1 : 1) / length;
    normalX *= turn;
    normalY *= turn;
    normalZ *= turn;
    const direct = max(normalX * LIGHT[0] + normalY * LIGHT[1] + normalZ * LIGHT[2], 0);
    const gloss = min(this.gloss[point], 1);
    const glow = this.gloss[point] - gloss;
    let shine = 0;
    if (gloss > 0) {
      const reflected = normalX * REFLECTION[0] + normalY * REFLECTION[1] + normalZ * REFLECTION[2];
      shine = max(reflected, 0) ** 18 * gloss;
    }
    const fromAbove = 0.5 - normalY * 0.5;
    let light = max((0.4 + 0.26 * fromAbove + 0.8 * direct) * (1 - shadow * 0.07), glow);
    light *= this.outlineAt(point);
    // Dark parts get a little blue, light parts a little yellow.
    const warmth = (light - 0.7) * 0.1;
    lit[0] = ((color >> 16) & 255) * (light + warmth) + shine * 150;
    lit[1] = ((color >> 8) & 255) * light + shine * 145;
    lit[2] = (color & 255) * (light - warmth) + shine * 135;
  }

  /** Darkens the outline of the figure, and the edges where one shape covers another. 1 for all other points. */
  private outlineAt(point: number): number {
    const { width, depth } = this;
    const right = depth[point + FINE];
    const left = depth[point - FINE];
    const below = depth[point + width * FINE];
    const above = depth[point - width * FINE];
    if (min(right, left, below, above) === EMPTY) return 0.45;
    return max(right, left, below, above) - depth[point] > 4 ? 0.68 : 1;
  }
}

/** Points on a ring at equal angles. The last point is the first one again. */
function pointsOf({ at, side, front }: Ring, segments: number): Vector[] {
  const points: Vector[] = [];
  for (let j = 0; j <= segments; j++) {
    const angle = (j / segments) * PI * 2;
    points.push(add(add(at, side, cos(angle)), front, sin(angle)));
  }
  return points;
}

/** The direction in which the surface faces at point `j` of ring `i`. */
function normalAt(points: readonly Vector[][], i: number, j: number, segments: number): Vector {
  const around = minus(points[i][(j + 1) % segments], points[i][(j + segments - 1) % segments]);
  const along = minus(points[min(i + 1, points.length - 1)][j], points[max(i - 1, 0)][j]);
  return unit(cross(around, along));
}

/** Whether the normals point into the shape. This depends on the order of the rings. */
function facesInwards(points: readonly Vector[][], rings: readonly Ring[], segments: number): boolean {
  const middle = rings.length >> 1;
  const outwards = minus(points[middle][0], rings[middle].at);
  const normal = normalAt(points, middle, 0, segments);
  return normal[0] * outwards[0] + normal[1] * outwards[1] + normal[2] * outwards[2] < 0;
}

/** How far a fold turns the surface to the right at a point. */
function foldAt(folds: readonly [depth: number, count: number], around: number, along: number): number {
  return wave((around / 360) * folds[1] + wave(along * 0.8) * 0.13) * folds[0] * min(along * 1.6, 1);
}
