/*
 * Builds the pictures of the props out of simple solid shapes and keeps them for reuse.
 * `propPicture` turns a prop's seed into one of a few variants, lets the maker for its kind put
 * balls, limbs and lofts into a `Solid`, and draws the result on a canvas. That canvas is stored
 * under kind and variant, so what a maker does may depend only on these two. Chance comes from a
 * generator started from the variant, and surface patterns come from `speck`, which has no state.
 */
import { type Canvas, createCanvas } from '@napi-rs/canvas';
import { shade } from '../../../drawing/figures/colors';
import { HOLE, Solid, type Surface } from '../../../drawing/figures/solid';
import type { Vector } from '../../../drawing/figures/vectors';
import { random } from '../../../drawing/paint';
import type { Prop } from './plan';

/**
 * The makers need results from 0 up to, but not including, 1: `Math.floor(next() * 4)` is used
 * directly as an index into four colors. Each call moves the sequence on, so adding or reordering
 * calls changes the shapes that are made after them.
 */
type Random = () => number;

/** Room of a prop's picture around its foot point. */
const ROOM: [number, number, number, number] = [210, 330, 210, 60];
/** Different shapes of one kind. */
const VARIANTS = 5;

/** A scattering that looks the same at every build. */
const speck = (a: number, b: number, seed: number): number => {
  // The large factor makes neighboring inputs give unrelated results. Unlike `next`, this depends
  // only on its three inputs, so a paint function can ask for the same patch again and get the
  // same shade.
  const value = Math.sin(a * 127.1 + b * 311.7 + seed * 74.7) * 43758.5453;
  // Subtracting the floor keeps the result from 0 to below 1 for negative values too: -2.3 - (-3)
  // is 0.7.
  return value - Math.floor(value);
};

/**
 * The three radii become vectors along the axes, so a ball can be flattened or stretched but not
 * tilted.
 */
const ballAt = (solid: Solid, at: Vector, [x, y, z]: Vector, stuff: Surface) =>
  solid.ball(at, [x, 0, 0], [0, y, 0], [0, 0, z], stuff);

/** The darkness inside a crown, which shows between its leaves. */
const inside = (color: number): Surface => ({ color: shade(color, 0.5) });

/** Tufts of leaves all over a ball; those on top are in the light. */
function foliage(
  solid: Solid,
  next: Random,
  at: Vector,
  [x, y, z]: Vector,
  color: number,
  count: number,
): void {
  // The dark core has 82% of the radius, so the tufts, whose middles lie at the full radius, stand
  // out from it.
  ballAt(solid, at, [x * 0.82, y * 0.82, z * 0.82], inside(color));
  for (let i = 0; i < count; i++) {
    const angle = next() * Math.PI * 2;
    const up = next() * 2 - 1;
    // Height and distance from the axis together give a point on a unit sphere: `up` 0.6 gives
    // `flat` 0.8. Drawing `up` evenly spreads the tufts evenly over the surface.
    const flat = Math.sqrt(Math.max(1 - up * up, 0));
    const size = 3 + next() * 2.6;
    // Tufts are wider than they are high. Their shade runs from 0.54 to 0.9 at the bottom and from
    // 0.94 to 1.3 at the top, so height outweighs chance.
    ballAt(
      solid,
      [at[0] + Math.cos(angle) * flat * x, at[1] + Math.sin(angle) * flat * y, at[2] + up * z],
      [size * 1.3, size, size * 0.8],
      { color: shade(color, 0.74 + up * 0.2 + next() * 0.36) },
    );
  }
}

const bark: Surface = {
  color: 0x6a4a30,
  folds: [0.5, 7],
  // `around` is an angle in degrees and `along` a share of the length. Rounding both down gives
  // all points of a patch one shade, between 0.8 and 1.2.
  paint: (around, along) =>
    shade(0x6e4e34, 0.8 + speck(Math.floor(around / 14), Math.floor(along * 16), 3) * 0.4),
};

const GREENS = [0x5a8a34, 0x6f9a3c, 0x4a7c3a, 0x86983a, 0x5f8f48];
/**
 * The well and the gate use the first color as well, not only the houses.
 */
const ROOFS = [0x74382a, 0x44566a, 0x6a563a];

/**
 * Adds the parts of one prop to `solid`. The foot point is the origin; x runs to the right, y
 * towards the viewer and z upwards.
 */
type Maker = (solid: Solid, next: Random, variant: number) => void;

/**
 * With five variants and three colors, variants 3 and 4 repeat the colors of 0 and 1 but get other
 * random shapes.
 */
const PINKS = [0xd87c98, 0xe096a8, 0xc86a8c];

/**
 * Takes the palette first and returns the maker, so green and blossoming trees share one shape.
 */
const tree =
  (colors: readonly number[]): Maker =>
  (solid, next, variant) => {
    const color = colors[variant % colors.length];
    const lean = (next() - 0.5) * 16;
    solid.limb([0, 0, 0], [lean * 0.4, 0, 44], [11, 8, 7], bark);
    // Starts 4 below the top of the lower trunk and at the same x, so that no gap shows where the
    // trunk bends.
    solid.limb([lean * 0.4, 0, 40], [lean, 0, 92], [7, 5], bark);
    for (const side of [-1, 1]) solid.limb([lean * 0.5, 0, 54], [lean + side * 26, 4, 92], [5, 3], bark);
    for (let i = 0; i < 30; i++) {
      const angle = next() * Math.PI * 2;
      const up = next();
      // The root spreads the clumps evenly over a disc instead of crowding them in the middle. The
      // sine shapes the crown: the limit is about 29 at the bottom, 46 at two fifths of the height
      // and 14 at the top.
      const reach = Math.sqrt(next()) * 46 * Math.sin(Math.PI * (0.22 + up * 0.68));
      const size = 14 + next() * 8;
      const at: Vector = [lean + Math.cos(angle) * reach * 1.15, Math.sin(angle) * reach, 88 + up * 62];
      foliage(solid, next, at, [size, size, size * 0.78], shade(color, 0.9 + up * 0.34), 54);
    }
  };

const pine: Maker = (solid, next, variant) => {
  const color = [0x2f6a44, 0x3f7a44, 0x35644e][variant % 3];
  solid.limb([0, 0, 0], [0, 0, 40], [7, 5], bark);
  for (let layer = 0; layer < 7; layer++) {
    const reach = 43 - layer * 5.6 + next() * 3;
    // Layers start 21 apart but are 42 high, so each reaches well into the next one. The trunk
    // ends at 40, inside the lowest layer.
    const low = 24 + layer * 21;
    const ring = (z: number, by: number) => ({
      at: [0, 0, z] as Vector,
      side: [reach * by, 0, 0] as Vector,
      front: [0, reach * by, 0] as Vector,
    });
    solid.loft(
      [ring(low, 1), ring(low + 10, 0.66), ring(low + 24, 0.34), ring(low + 42, 0.05)],
      {
        color,
        open: true,
        folds: [0.9, 9],
        paint(around, along) {
          const chance = speck(Math.floor(around / 9), layer, variant);
          // Cuts a ragged lower edge: each strip of 9 degrees has its own notch, up to 30% of the
          // layer's height.
          if (along < chance * 0.3) return HOLE;
          return shade(
            color,
            0.7 + speck(Math.floor(around / 7), Math.floor(along * 7), layer) * 0.5 + layer * 0.03,
          );
        },
      },
      26,
    );
  }
};

const bush: Maker = (solid, next, variant) => {
  for (let i = 0; i < 9; i++) {
    const at: Vector = [(next() - 0.5) * 40, (next() - 0.5) * 26, 7 + next() * 13];
    foliage(solid, next, at, [11 + next() * 4, 10, 9], GREENS[variant % GREENS.length], 34);
  }
};

const rock: Maker = (solid, next, variant) => {
  for (let i = 0; i < 3; i++) {
    const size = [24, 14, 9][i];
    // The stones get smaller and nearer to the viewer, at x -12, 8 and 28. Odd variants are
    // mirrored.
    const [x, y] = [(i - 0.6) * 20 * (variant % 2 ? -1 : 1), i * 5];
    const rings = [0, 0.35, 0.75, 1].map((place) => {
      // Each ring gets its own random width, around a taper from 1.05 of the size at the ground to
      // 0.3 at the top.
      const wide = size * (1.05 - place * place * 0.75) * (0.85 + next() * 0.3);
      return {
        at: [x + next() * 4, y, place * size * 1.1] as Vector,
        side: [wide, next() * 5, 0] as Vector,
        front: [next() * 5, wide * 0.8, 0] as Vector,
      };
    });
    // Ends the stone almost in a point, slightly above the last ring, which lies at `size * 1.1`.
    rings.push({ at: [x, y, size * 1.12], side: [1, 0, 0], front: [0, 1, 0] });
    const grey = shade(0x96928a, 0.85 + next() * 0.25);
    // Green patches appear only in the lowest 16%, in those sectors of 20 degrees whose speck is
    // above 0.4.
    const paint = (around: number, along: number) =>
      along < 0.16 && speck(Math.floor(around / 20), 1, i) > 0.4
        ? 0x6a8440
        : shade(grey, 0.9 + speck(Math.floor(around / 12), Math.floor(along * 9), i) * 0.2);
    solid.loft(rings, { color: grey, paint }, 7, 'sharp');
  }
};

/** A box's ring: half width, half depth. */
const box = (at: Vector, wide: number, deep: number) => ({
  at,
  side: [wide, deep, 0] as Vector,
  front: [-wide, deep, 0] as Vector,
});

/** A tiled roof that sweeps up from its eaves to the ridge. */
function roof(solid: Solid, at: Vector, wide: number, deep: number, rise: number, color: number): void {
  const [x, y, z] = at;
  // Each row holds the share of the rise, of the width and of the depth. The depth shrinks quickly
  // at first and slowly later, so the slope gets steeper towards the top. The width stops at 0.64
  // while the depth goes to almost nothing, which leaves a ridge instead of a peak.
  const rows = [
    [0, 1, 1],
    [0.14, 0.9, 0.82],
    [0.36, 0.8, 0.56],
    [0.66, 0.71, 0.28],
    [1, 0.64, 0.03],
  ];
  solid.loft(
    rows.map(([up, w, d]) => box([x, y, z + up * rise], wide * w, deep * d)),
    {
      color,
      paint(around, along) {
        // Counts tiles around the roof. Odd faces run along the depth and even ones along the
        // width, so each uses its own length and tiles are 14 wide at the eaves on all sides: a
        // half width of 152 gives about 21.7 tiles on a face 304 wide.
        const tile = (around / 90) * (Math.floor(around / 90) % 2 ? deep / 7 : wide / 7);
        if (along < 0.05) return shade(color, 0.5);
        if (tile % 1 < 0.24) return shade(color, 0.56);
        return shade(color, (tile % 1 > 0.6 ? 1.18 : 0.96) * ((along * 13) % 1 < 0.16 ? 0.78 : 1));
      },
    },
    4,
    'sharp',
  );
  const trim = { color: shade(color, 0.62), gloss: 0.2 };
  const ridge = z + rise + 2;
  solid.limb([x - wide * 0.66, y, ridge + 5], [x + wide * 0.66, y, ridge + 5], [5, 4, 4, 4, 5], trim);
  for (const side of [-1, 1]) {
    solid.limb([x + side * wide * 0.66, y, ridge + 4], [x + side * wide * 0.74, y, ridge + 16], [4, 2], trim);
    for (const end of [-1, 1]) {
      const corner: Vector = [x + side * wide, y + end * deep, z + 1];
      // The start repeats the third entry of `rows` (0.36, 0.8, 0.56), so the trim lies on the
      // corner edge of the roof. Change both together.
      solid.limb([x + side * wide * 0.8, y + end * deep * 0.56, z + rise * 0.36], corner, [3, 3.4], trim);
      solid.limb(corner, [corner[0] + side * 9, corner[1] + end * 6, z + 13], [3.4, 1.2], trim);
    }
  }
}

const house: Maker = (solid, _next, variant) => {
  // Half width, half depth and wall height. The body is centered at `-deep`, which puts the front
  // wall at y 0, on the foot point.
  const [wide, deep, wall] = [122, 84, 92];
  // True for variants 1 and 4. The roof color uses the same remainder, so tall houses have the
  // second color.
  const isTall = variant % 3 === 1;
  const [plaster, wood, stone] = [0xfff0cc, 0x7a5236, 0xa49c88];
  const paint = (around: number, along: number): number => {
    // The vectors of `box` point at its corners, so each 90 degrees are one wall: 0 is the front,
    // 2 the back, 1 and 3 are the sides.
    const face = Math.floor(around / 90) % 4;
    const across = (around % 90) / 90;
    const x = across - 0.5;
    if (along < 0.14) return shade(stone, 0.8 + speck(Math.floor(across * 13), face, 1) * 0.36);
    // Posts stand at each fifth of a wall. They are tested before the door and the windows and so
    // are drawn over them: the door fits between the posts at 0.4 and 0.6, and those at 0.2 and
    // 0.8 form the middle bars of the windows.
    const post = Math.abs(across * 5 - Math.round(across * 5)) < (face % 2 ? 0.06 : 0.05);
    if (post || along > 0.92 || Math.abs(along - 0.66) < 0.02) return wood;
    if (face !== 0) return plaster;
    // Door and lit windows look towards the viewer.
    if (Math.abs(x) < 0.1 && along < 0.66) {
      if (Math.abs(x) > 0.086 || Math.abs(x) < 0.004 || along > 0.62) return shade(wood, 0.6);
      return Math.abs(Math.abs(x) - 0.018) < 0.006 && Math.abs(along - 0.36) < 0.03 ? 0xf0cc60 : 0x8a3a26;
    }
    // Distance from the middle of the nearer window; using `Math.abs` twice handles both windows
    // and both halves of each.
    const pane = Math.abs(Math.abs(x) - 0.3);
    if (pane < 0.066 && along > 0.32 && along < 0.6) {
      const isFrame =
        pane > 0.058 || along < 0.345 || along > 0.575 || (pane * 50) % 1 < 0.2 || (along * 14) % 1 < 0.2;
      return isFrame ? wood : 0xffdc8c;
    }
    return plaster;
  };
  const body = (low: number, high: number, by: number) =>
    solid.loft(
      [box([0, -deep, low], wide * by, deep * by), box([0, -deep, high], wide * by, deep * by)],
      { color: plaster, paint },
      4,
      'sharp',
    );
  const color = ROOFS[variant % ROOFS.length];
  body(0, wall, 1);
  // Begins 4 below the top of the wall, so no gap shows. A tall house gets a flatter roof here,
  // ending at 130, and its upper floor starts at 110, below that ridge.
  roof(solid, [0, -deep, wall - 4], wide + 30, deep + 26, isTall ? 42 : 78, color);
  if (isTall) {
    body(wall + 18, wall + 78, 0.66);
    roof(solid, [0, -deep, wall + 74], wide * 0.66 + 26, deep * 0.66 + 24, 60, color);
  }
  for (const side of [-1, 1]) {
    // Hangs 12 in front of the wall, under the eaves, which reach out 26.
    const lantern: Vector = [side * wide * 0.62, 12, wall - 20];
    solid.limb([lantern[0], lantern[1], wall], lantern, [0.8], { color: wood });
    ballAt(solid, lantern, [7.5, 7.5, 9], { color: 0xf0502c, gloss: 0.6 });
  }
};

/**
 * Uses neither chance nor the variant, so all lamps look the same.
 */
const lamp: Maker = (solid) => {
  const iron = { color: 0x4c3c30, gloss: 0.3 };
  solid.limb([0, 0, 2], [0, 0, 84], [4, 3, 2.4], iron);
  solid.limb([0, 0, 1], [0, 0, 6], [9, 7], { color: 0x8a8474 });
  solid.loft([box([0, 0, 84], 8, 8), box([0, 0, 106], 10, 10)], { color: 0xffdf90, gloss: 0.8 }, 4, 'sharp');
  solid.loft([box([0, 0, 106], 15, 15), box([0, 0, 120], 2, 2)], { color: 0x7a3424 }, 4, 'sharp');
};

const well: Maker = (solid) => {
  const ring = (z: number, r: number) => ({
    at: [0, -14, z] as Vector,
    side: [r, 0, 0] as Vector,
    front: [0, r, 0] as Vector,
  });
  // Each of the three courses is shifted by half a stone, 12 degrees, against the one below, as in
  // a real wall.
  const stone = (around: number, along: number) =>
    shade(
      0x9a9280,
      0.76 + speck(Math.floor(around / 24 + Math.floor(along * 3) * 0.5), Math.floor(along * 3), 2) * 0.4,
    );
  solid.loft([ring(0, 32), ring(26, 32)], { color: 0x9a9280, paint: stone }, 22);
  // The rings go over the rim and down inside, then close at the bottom. The first part is painted
  // as stone, the rest as dark water.
  solid.loft(
    [ring(26, 33), ring(27, 24), ring(10, 22), ring(9, 1)],
    { color: 0x26485a, paint: (_a, along) => (along < 0.3 ? 0xb0a894 : 0x1e3c50) },
    22,
  );
  for (const side of [-1, 1]) solid.limb([side * 30, -14, 20], [side * 30, -14, 88], [3.4], bark);
  solid.limb([-30, -14, 70], [30, -14, 70], [3], bark);
  roof(solid, [0, -14, 84], 48, 34, 30, ROOFS[0]);
};

const stall: Maker = (solid, next) => {
  const planks = (around: number) => shade(0x86603c, (around * 0.12) % 1 < 0.12 ? 0.6 : 1);
  solid.loft(
    [box([0, -20, 0], 58, 18), box([0, -20, 36], 60, 20)],
    { color: 0x7a5636, paint: planks },
    4,
    'sharp',
  );
  // Narrows to almost a point within a height of 1, which makes a practically flat table top.
  solid.loft([box([0, -20, 36], 60, 20), box([0, -20, 37], 1, 1)], { color: 0x9a7248 }, 4, 'sharp');
  // Three rows of ten: number 23 is in column 3 of row 2, at x -17 and y -10. The step of 11 is
  // just more than a ball's width of 10.8.
  for (let i = 0; i < 30; i++)
    ballAt(solid, [-50 + (i % 10) * 11, -32 + Math.floor(i / 10) * 11, 41], [5.4, 5.4, 5], {
      color: [0xd8452e, 0xe8a93a, 0x7aa83c, 0xb04a7a][Math.floor(next() * 4)],
      gloss: 0.5,
    });
  for (const x of [-56, 56]) for (const y of [-38, -2]) solid.limb([x, y, 0], [x, y, 100], [2.6], bark);
  // The short sides have half as many stripes as the long ones because they are half as long, so
  // all stripes are equally wide.
  const cloth = (around: number) =>
    (around * (Math.floor(around / 90) % 2 ? 0.05 : 0.1)) % 1 < 0.5 ? 0xc0402c : 0xf2e6cc;
  solid.loft(
    [box([0, -18, 92], 68, 34), box([0, -20, 96], 66, 32), box([0, -24, 118], 58, 4)],
    { color: 0xc0402c, paint: cloth },
    4,
    'sharp',
  );
};

/** A pole with a long flag. */
const banner: Maker = (solid, _next, variant) => {
  solid.limb([0, 0, 2], [0, 0, 150], [3.4, 2.6], { color: 0x5a3a26 });
  solid.limb([0, 0, 1], [0, 0, 7], [9, 7], { color: 0x8a8474 });
  ballAt(solid, [0, 0, 155], [4, 4, 5], { color: 0xe8c050, gloss: 0.9 });
  solid.limb([-3, 2, 142], [44, 2, 142], [2], { color: 0x5a3a26 });
  const color = [0xa83228, 0x2c5a8c, 0xb07a22][variant % 3];
  // The sine makes the cloth wave. The last two rows narrow from 17 to 12 and 7, which gives the
  // flag its pointed end.
  const rows = Array.from({ length: 9 }, (_, i) => ({
    at: [24, 3 + Math.sin(i * 0.9) * 2.4, 140 - i * 11] as Vector,
    side: [17 - (i > 6 ? (i - 6) * 5 : 0), 0, 0] as Vector,
    front: [0, 0.8, 0] as Vector,
  }));
  solid.loft(
    rows,
    {
      color,
      paint(around, along) {
        // Turns the angle into the place across the cloth, from -1 to 1, so that front and back
        // get the same pattern.
        const x = Math.cos((around / 180) * Math.PI);
        if (Math.abs(x) > 0.82 || along < 0.05) return 0xf0d080;
        // A ring around a point at 42% of the length. The factor 4.4 makes up for the cloth being
        // much longer than wide; without it the ring would be stretched.
        return Math.hypot(x, (along - 0.42) * 4.4) < 0.52 && Math.hypot(x, (along - 0.42) * 4.4) > 0.3
          ? 0xf8e4a8
          : color;
      },
    },
    16,
  );
};

/** A stone lion on its block. */
const lion: Maker = (solid, _next, variant) => {
  const stone = (color: number): Surface => ({
    color,
    gloss: 0.15,
    paint: (around, along) =>
      shade(color, 0.86 + speck(Math.floor(around / 16), Math.floor(along * 9), variant) * 0.24),
  });
  const grey = stone(0xa8a294);
  // The side of the golden ball. Two lions in `town` show the effect: at (72, 99) the seed 83313
  // gives variant 3, ball to the right; at (78, 99) the seed 89175 gives variant 0, ball to the
  // left. So both balls are on the inner side.
  const out = variant % 2 ? 1 : -1;
  solid.loft([box([0, -10, 0], 20, 15), box([0, -10, 24], 18, 13)], stone(0x8e8878), 4, 'sharp');
  solid.loft([box([0, -10, 24], 22, 16), box([0, -10, 29], 22, 16)], stone(0xb4ae9e), 4, 'sharp');
  ballAt(solid, [0, -14, 42], [13, 11, 15], grey);
  solid.limb([-8, -2, 50], [-9, 2, 31], [5, 4, 4.4], grey);
  solid.limb([8, -2, 50], [9, 2, 31], [5, 4, 4.4], grey);
  ballAt(solid, [0, -4, 66], [13, 12, 13], grey);
  // The mane is a circle of balls around the middle of the head, a little behind it so that the
  // face stays free.
  for (let i = 0; i < 14; i++) {
    const angle = (i / 14) * Math.PI * 2;
    ballAt(solid, [Math.cos(angle) * 13, -9, 66 + Math.sin(angle) * 13], [5, 5, 5], stone(0x989282));
  }
  ballAt(solid, [0, 7, 62], [7.5, 6, 6], grey);
  ballAt(solid, [0, 12.6, 64], [2.4, 1.8, 1.6], { color: 0x4a463c });
  for (const side of [-1, 1]) ballAt(solid, [side * 5.4, 6, 71], [2, 2, 2], { color: 0x2c2820, gloss: 0.8 });
  ballAt(solid, [out * 14, 4, 34], [6, 6, 6], { color: 0xc8a24a, gloss: 0.7 });
};

const crates: Maker = (solid, next) => {
  const planks = (around: number, along: number) =>
    along < 0.1 || along > 0.9 || around % 90 < 9 || around % 90 > 81
      ? 0x6a4628
      : shade(0xa87a48, (along * 4) % 1 < 0.1 ? 0.6 : 1);
  // The third crate stands on the first: a size of 15 makes that one 30 high, which is the third
  // one's z.
  for (const [x, y, z, size] of [
    [-16, -12, 0, 15],
    [16, -16, 0, 13],
    [-10, -14, 30, 12],
  ])
    solid.loft(
      [box([x, y, z], size, size * 0.8), box([x, y, z + size * 2], size, size * 0.8)],
      { color: 0xa87a48, paint: planks },
      4,
      'sharp',
    );
  const barrel = (x: number, y: number) =>
    solid.loft(
      [0, 0.2, 0.5, 0.8, 1].map((at) => {
        // Bulges from 9 at both ends to 12.4 in the middle.
        const wide = 9 + Math.sin(at * Math.PI) * 3.4;
        return { at: [x, y, at * 32] as Vector, side: [wide, 0, 0] as Vector, front: [0, wide, 0] as Vector };
      }),
      {
        color: 0x8a5c34,
        // Hoops lie around 20% and 80% of the height.
        paint: (around, along) =>
          Math.abs(Math.abs(along - 0.5) - 0.3) < 0.05
            ? 0x4a4640
            : shade(0x8a5c34, around % 24 < 3 ? 0.6 : 1),
      },
    );
  barrel(10 + next() * 3, 6);
  barrel(34, -4);
};

/** A round basin with a bowl on its pillar; the water itself is an effect of the scene. */
const fountain: Maker = (solid) => {
  // The middle lies 44 behind the foot point, so the basin of radius 80 reaches 36 in front of it.
  const ring = (z: number, r: number): { at: Vector; side: Vector; front: Vector } => ({
    at: [0, -44, z],
    side: [r, 0, 0],
    front: [0, r, 0],
  });
  const stone = (around: number, along: number) =>
    shade(0xb4ac98, 0.82 + speck(Math.floor(around / 12), Math.floor(along * 4), 6) * 0.26);
  const marble: Surface = { color: 0xb4ac98, paint: stone, gloss: 0.2 };
  const water = (_around: number, along: number) => shade(0x3a7a94, 0.92 + 0.1 * Math.sin(along * 26));
  solid.loft([ring(0, 80), ring(5, 80), ring(6, 76), ring(22, 74)], marble, 40);
  solid.loft([ring(22, 78), ring(26, 78), ring(26.5, 68), ring(20, 66)], marble, 40);
  // The water lies at 20, below the rim at 26. The pillar starts at 18, under the surface, so it
  // seems to rise from the water.
  solid.loft([ring(20, 67), ring(20.5, 1)], { color: 0x3a7a94, paint: water, gloss: 0.6 }, 40);
  solid.loft([ring(18, 15), ring(30, 10), ring(52, 8), ring(62, 14)], marble, 20);
  solid.loft([ring(60, 12), ring(66, 30), ring(74, 37), ring(76, 35)], marble, 28);
  solid.loft([ring(75, 34), ring(75.5, 1)], { color: 0x4a90a8, paint: water, gloss: 0.7 }, 28);
  solid.loft([ring(74, 5), ring(92, 4), ring(94, 9), ring(98, 2)], marble, 14);
};

/** An arch of red posts and tiled roofs over the road. */
const gate: Maker = (solid) => {
  const red: Surface = {
    color: 0x9c3024,
    gloss: 0.25,
    paint: (around, along) => shade(0x9c3024, along < 0.05 ? 0.5 : 0.9 + ((around * 0.05) % 1) * 0.12),
  };
  const beam = (z: number, half: number, color: number, deep = 7, tall = 13) =>
    solid.loft(
      [box([0, 0, z], half, deep), box([0, 0, z + tall], half, deep)],
      {
        color,
        paint: (around, along) =>
          Math.abs(along - 0.5) > 0.38 || (around * 0.18) % 1 < 0.08 ? 0xe0b454 : color,
      },
      4,
      'sharp',
    );
  // The posts stand 112 from the middle, which is two cells of 56 pixels. These are the cells that
  // the gate's footprint blocks, while the three between them stay open. Moving the posts means
  // changing `passageCells` or `sideCells` in the plan too.
  for (const side of [-1, 1]) {
    solid.limb([side * 112, 0, 4], [side * 112, 0, 172], [8.5, 8, 7.5], red);
    solid.limb([side * 112, 0, 0], [side * 112, 0, 12], [14, 12], { color: 0x9a9484 });
    ballAt(solid, [side * 78, 4, 128], [8.5, 8.5, 10], { color: 0xf0502c, gloss: 0.6 });
    solid.limb([side * 78, 4, 138], [side * 78, 4, 148], [0.8], { color: 0x5a3a26 });
  }
  beam(146, 124, 0x2c5a6c);
  beam(172, 130, 0x7c2820, 8, 11);
  // The sign's front is at y 9, just before the beams, whose fronts are at 7 and 8; further back
  // they would hide it.
  solid.loft(
    [box([0, 6, 158], 34, 3), box([0, 6, 186], 34, 3)],
    {
      color: 0x1c3a5c,
      paint: (around, along) =>
        Math.abs(along - 0.5) > 0.4 || around % 90 < 6 || around % 90 > 84 ? 0xf0d080 : 0x1c3a5c,
    },
    4,
    'sharp',
  );
  roof(solid, [0, 0, 186], 146, 30, 34, ROOFS[0]);
};

const MAKERS: Partial<Record<Prop['kind'], Maker>> = {
  tree: tree(GREENS),
  blossom: tree(PINKS),
  pine,
  bush,
  rock,
  house,
  lamp,
  well,
  stall,
  banner,
  lion,
  crates,
  fountain,
  gate,
};
/**
 * Holds at most 70 pictures, five for each of the 14 kinds with a maker, and keeps them as long as
 * the program runs.
 */
const made = new Map<string, Canvas>();

/** The picture of a prop, its foot point at `FOOT`; none for what is only painted on the ground. */
export function propPicture({ kind, seed }: Prop): Canvas | null {
  const maker = MAKERS[kind];
  if (!maker) return null;
  // The seed must be a whole number that isn't negative, since the variant is used as an index
  // into the palettes. A seed of 88864 gives 4, and for a well the key `well4`.
  const variant = seed % VARIANTS;
  const key = `${kind}${variant}`;
  let picture = made.get(key);
  if (!picture) {
    const solid = new Solid(4, ROOM);
    // The generator starts from the variant and not from the prop's own seed. Otherwise a stored
    // picture would depend on which prop happened to ask first.
    maker(solid, random(variant * 97 + 5), variant);
    picture = createCanvas(ROOM[0] + ROOM[2], ROOM[1] + ROOM[3]);
    const pen = picture.getContext('2d');
    // Moves the origin to the foot point, around which the makers build.
    pen.translate(ROOM[0], ROOM[1]);
    solid.draw(pen);
    made.set(key, picture);
  }
  // Props with the same key share this canvas, so drawing on it would change all of them. The
  // prop's `size` isn't applied here.
  return picture;
}

/**
 * Where the foot point lies in a picture, measured from its top left corner. It follows `ROOM`, so
 * the pictures and their placing stay in step when the room changes.
 */
export const FOOT = { x: ROOM[0], y: ROOM[1] };
