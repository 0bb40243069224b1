/*
 * Builds the larger props of a map from boxes, limbs and balls that are added to the solid passed
 * in; nothing is drawn here. The fine detail comes from paint functions, which get an angle around
 * the shape in degrees and a position along it from 0 to 1, and return a colour. On a box, 90
 * degrees make one side, and the first quarter is the front. The house, the well and the gate
 * share one roof builder, so a change to it shows on all three. The house differs by variant, and
 * the stall by the random numbers it takes.
 */
import { shade } from '../../../../drawing/figures/colors';
import type { Solid, Surface } from '../../../../drawing/figures/solid';
import type { Vector } from '../../../../drawing/figures/vectors';
import { addBall, addBox, bark, circle, type PropMaker, rectangle, speck } from './shapes';

const ROOF_COLORS = [0x74382a, 0x44566a, 0x6a563a];
const PLASTER = 0xfff0cc;
const WOOD = 0x7a5236;
const FOUNDATION = 0xa49c88;
const GOLD = 0xf0d080;
const LANTERN = { color: 0xf0502c, gloss: 0.6 };

interface Roof {
  /** The middle of the lower edge. */
  at: Vector;
  /**
   * Half sizes are those of the lower edge. The bent corner tips reach 9 further to the side and 6
   * further to the front or back.
   */
  halfWidth: number;
  halfDepth: number;
  height: number;
  color: number;
}

/** The shape of a roof: at each height (0 to 1), the parts of its width and depth that are left. */
const ROOF_PROFILE = [
  { up: 0, width: 1, depth: 1 },
  { up: 0.14, width: 0.9, depth: 0.82 },
  { up: 0.36, width: 0.8, depth: 0.56 },
  { up: 0.66, width: 0.71, depth: 0.28 },
  { up: 1, width: 0.64, depth: 0.03 },
];

/** Tiles in vertical lines, with dark gaps between them and a dark lower edge. */
const makeTiles = ({ color, halfWidth, halfDepth }: Roof): Surface => ({
  color,
  paint(around, along) {
    // Odd sides run along the depth, so they count their columns from it. A column is then 14 wide
    // at the lower edge on all sides: a half width of 152 gives 152 / 7 = 21.7 columns over a
    // width of 304.
    const side = Math.floor(around / 90);
    const tilesOnSide = side % 2 ? halfDepth / 7 : halfWidth / 7;
    const inTile = ((around / 90) * tilesOnSide) % 1;
    if (along < 0.05) return shade(color, 0.5);
    if (inTile < 0.24) return shade(color, 0.56);
    // There are 13 rows of tiles from bottom to top, and the lowest 16% of each row is darker,
    // which makes the rows seem to overlap.
    const isEndOfTile = (along * 13) % 1 < 0.16;
    return shade(color, (inTile > 0.6 ? 1.18 : 0.96) * (isEndOfTile ? 0.78 : 1));
  },
});

/** Adds a tiled roof with a ridge. Its corners are bent up. */
function addRoof(solid: Solid, roof: Roof): void {
  const { at, halfWidth, halfDepth, height, color } = roof;
  const [x, y, z] = at;
  // The depth shrinks much faster than the width, so the top ends in a long ridge and not in a
  // point. With half sizes of 152 and 110, the last ring is left with about 97 and 3.3.
  const rectangles = ROOF_PROFILE.map(({ up, width, depth }) =>
    rectangle([x, y, z + up * height], halfWidth * width, halfDepth * depth),
  );
  addBox(solid, rectangles, makeTiles(roof));
  const edge = { color: shade(color, 0.62), gloss: 0.2 };
  const ridge = z + height + 2;
  // Slightly more than the 0.64 of the width that is left at the top of the profile, so the ridge
  // covers the ends of the upper edge.
  const ridgeEnd = halfWidth * 0.66;
  solid.limb([x - ridgeEnd, y, ridge + 5], [x + ridgeEnd, y, ridge + 5], [5, 4, 4, 4, 5], edge);
  for (const side of [-1, 1]) {
    solid.limb(
      [x + side * halfWidth * 0.66, y, ridge + 4],
      [x + side * halfWidth * 0.74, y, ridge + 16],
      [4, 2],
      edge,
    );
    for (const end of [-1, 1]) {
      const corner: Vector = [x + side * halfWidth, y + end * halfDepth, z + 1];
      // The factors 0.8, 0.56 and 0.36 repeat the third row of `ROOF_PROFILE`, which puts this
      // point on a corner of the tiled surface. Change them together, or the edge leaves the roof.
      const middle: Vector = [x + side * halfWidth * 0.8, y + end * halfDepth * 0.56, z + height * 0.36];
      solid.limb(middle, corner, [3, 3.4], edge);
      solid.limb(corner, [corner[0] + side * 9, corner[1] + end * 6, z + 13], [3.4, 1.2], edge);
    }
  }
}

/** The door of a house. `x` is the distance from the middle of the wall, compared with its width. */
function paintDoor(x: number, along: number): number {
  // The two halves of the door mirror each other, so one distance serves both: the gap is in the
  // middle, and each half has a handle 0.018 away from it.
  const distance = Math.abs(x);
  const isFrameOrGap = distance > 0.086 || distance < 0.004 || along > 0.62;
  if (isFrameOrGap) return shade(WOOD, 0.6);
  const isHandle = Math.abs(distance - 0.018) < 0.006 && Math.abs(along - 0.36) < 0.03;
  return isHandle ? 0xf0cc60 : 0x8a3a26;
}

/** A lit window with a lattice. `x` is the distance from its middle. */
function paintWindow(x: number, along: number): number {
  const isFrame = x > 0.058 || along < 0.345 || along > 0.575;
  // The lattice has a bar every 0.02 of the wall's width and every 1/14 of its height.
  const isLattice = (x * 50) % 1 < 0.2 || (along * 14) % 1 < 0.2;
  return isFrame || isLattice ? WOOD : 0xffdc8c;
}

/** The walls of a house. The front one has a door and two windows. */
function paintWall(around: number, along: number): number {
  // The remainder turns an angle of 360 back into wall 0.
  const wall = Math.floor(around / 90) % 4;
  const across = (around % 90) / 90;
  if (along < 0.14) return shade(FOUNDATION, 0.8 + speck(Math.floor(across * 13), wall, 1) * 0.36);
  // Posts stand at every fifth of a wall, corners included. The limit is larger on the side walls
  // because they are shorter: 0.05 / 5 of 244 is 2.4, and 0.06 / 5 of 168 is 2.0, so the posts
  // look about equally wide.
  const isPost = Math.abs(across * 5 - Math.round(across * 5)) < (wall % 2 ? 0.06 : 0.05);
  const isBeam = along > 0.92 || Math.abs(along - 0.66) < 0.02;
  // This comes before the door and the windows, so the woodwork is painted over them. The posts at
  // 0.4 and 0.6 also border the door.
  if (isPost || isBeam) return WOOD;
  const isFront = wall === 0;
  if (!isFront) return PLASTER;
  const x = across - 0.5;
  if (Math.abs(x) < 0.1 && along < 0.66) return paintDoor(x, along);
  // Folding twice around the middle gives both windows with one test: their centres are at 0.2 and
  // 0.8 of the wall. For 0.75, x is 0.25 and the distance is 0.05, which is still inside.
  const fromWindow = Math.abs(Math.abs(x) - 0.3);
  if (fromWindow < 0.066 && along > 0.32 && along < 0.6) return paintWindow(fromWindow, along);
  return PLASTER;
}

/** A house. Every third variant has a second floor. */
export const house: PropMaker = (solid, _next, variant) => {
  const halfWidth = 122;
  const halfDepth = 84;
  const wallHeight = 92;
  // Of the variants 0 to 4, this holds for 1 and 4. Both also get the second roof colour, because
  // that list has three entries too.
  const hasSecondFloor = variant % 3 === 1;
  const color = ROOF_COLORS[variant % ROOF_COLORS.length];
  // The middle lies half a depth behind the foot, so the front of the ground floor stands exactly
  // at y = 0. Both floors use the same paint, which scales with the height of the walls.
  const addWalls = (bottom: number, top: number, scale: number) =>
    addBox(
      solid,
      [
        rectangle([0, -halfDepth, bottom], halfWidth * scale, halfDepth * scale),
        rectangle([0, -halfDepth, top], halfWidth * scale, halfDepth * scale),
      ],
      { color: PLASTER, paint: paintWall },
    );
  addWalls(0, wallHeight, 1);
  // The roof begins 4 below the top of the walls, so no gap shows between them. Under a second
  // floor it is flatter.
  addRoof(solid, {
    at: [0, -halfDepth, wallHeight - 4],
    halfWidth: halfWidth + 30,
    halfDepth: halfDepth + 26,
    height: hasSecondFloor ? 42 : 78,
    color,
  });
  if (hasSecondFloor) {
    addWalls(wallHeight + 18, wallHeight + 78, 0.66);
    addRoof(solid, {
      at: [0, -halfDepth, wallHeight + 74],
      halfWidth: halfWidth * 0.66 + 26,
      halfDepth: halfDepth * 0.66 + 24,
      height: 60,
      color,
    });
  }
  for (const side of [-1, 1]) {
    // Hangs 12 in front of the wall but still under the roof, whose lower edge reaches 26 forward.
    const lantern: Vector = [side * halfWidth * 0.62, 12, wallHeight - 20];
    solid.limb([lantern[0], lantern[1], wallHeight], lantern, [0.8], { color: WOOD });
    addBall(solid, lantern, [7.5, 7.5, 9], LANTERN);
  }
};

/** A round stone wall with water inside, under a roof on two posts. */
export const well: PropMaker = (solid) => {
  const ring = (z: number, radius: number) => circle([0, -14, z], radius);
  const paintStones = (around: number, along: number) => {
    const row = Math.floor(along * 3);
    // Half a stone is added per row, so the joints are staggered: at 20 degrees, row 0 is still in
    // stone 0, but row 1 is already in stone 1.
    return shade(0x9a9280, 0.76 + speck(Math.floor(around / 24 + row * 0.5), row, 2) * 0.4);
  };
  solid.loft([ring(0, 32), ring(26, 32)], { color: 0x9a9280, paint: paintStones }, 22);
  // The rings go over the rim and then down inside, ending in a ring of radius 1 that closes the
  // surface of the water.
  const inside = [ring(26, 33), ring(27, 24), ring(10, 22), ring(9, 1)];
  const paintInside = (_around: number, along: number) => (along < 0.3 ? 0xb0a894 : 0x1e3c50);
  solid.loft(inside, { color: 0x26485a, paint: paintInside }, 22);
  // The posts begin below the top of the wall and end inside the roof, which hides both ends.
  for (const side of [-1, 1]) solid.limb([side * 30, -14, 20], [side * 30, -14, 88], [3.4], bark);
  solid.limb([-30, -14, 70], [30, -14, 70], [3], bark);
  addRoof(solid, { at: [0, -14, 84], halfWidth: 48, halfDepth: 34, height: 30, color: ROOF_COLORS[0] });
};

/** A table with fruit under a striped cloth. */
export const stall: PropMaker = (solid, next) => {
  const paintPlanks = (around: number) => shade(0x86603c, (around * 0.12) % 1 < 0.12 ? 0.6 : 1);
  addBox(solid, [rectangle([0, -20, 0], 58, 18), rectangle([0, -20, 36], 60, 20)], {
    color: 0x7a5636,
    paint: paintPlanks,
  });
  // Shrinks almost to a point within a height of 1, which makes a nearly flat lid for the table.
  const tableTop = [rectangle([0, -20, 36], 60, 20), rectangle([0, -20, 37], 1, 1)];
  addBox(solid, tableTop, { color: 0x9a7248 });
  const fruitColors = [0xd8452e, 0xe8a93a, 0x7aa83c, 0xb04a7a];
  for (let i = 0; i < 30; i++) {
    // Three rows of ten, resting on the table: the middle is at 41 and half the height is 5.
    // Number 23 lies in column 3 of the last row, at x = -17 and y = -10.
    const at: Vector = [-50 + (i % 10) * 11, -32 + Math.floor(i / 10) * 11, 41];
    const color = fruitColors[Math.floor(next() * fruitColors.length)];
    addBall(solid, at, [5.4, 5.4, 5], { color, gloss: 0.5 });
  }
  for (const x of [-56, 56]) {
    for (const y of [-38, -2]) solid.limb([x, y, 0], [x, y, 100], [2.6], bark);
  }
  const paintStripes = (around: number) => {
    // The cloth is half as deep as it is wide, so its sides get half as many stripes: 136 / 9 and
    // 68 / 4.5 are both about 15 per pair.
    const stripesPerDegree = Math.floor(around / 90) % 2 ? 0.05 : 0.1;
    return (around * stripesPerDegree) % 1 < 0.5 ? 0xc0402c : 0xf2e6cc;
  };
  // The middle moves back as the cloth rises, so the front slopes more gently than the back.
  const cloth = [
    rectangle([0, -18, 92], 68, 34),
    rectangle([0, -20, 96], 66, 32),
    rectangle([0, -24, 118], 58, 4),
  ];
  addBox(solid, cloth, { color: 0xc0402c, paint: paintStripes });
};

interface Beam {
  bottom: number;
  height: number;
  halfWidth: number;
  halfDepth: number;
  color: number;
}

/** Adds a painted beam with golden edges between the posts of the gate. */
function addBeam(solid: Solid, { bottom, height, halfWidth, halfDepth, color }: Beam): void {
  const ends = [
    rectangle([0, 0, bottom], halfWidth, halfDepth),
    rectangle([0, 0, bottom + height], halfWidth, halfDepth),
  ];
  addBox(solid, ends, {
    color,
    paint(around, along) {
      // Gold covers the lowest and highest 12% of the beam, and a thin line about every 5.6
      // degrees.
      const isGolden = Math.abs(along - 0.5) > 0.38 || (around * 0.18) % 1 < 0.08;
      return isGolden ? 0xe0b454 : color;
    },
  });
}

/** A gate over the road: two red posts, two beams with a sign, and a roof. */
export const gate: PropMaker = (solid) => {
  const redPost: Surface = {
    color: 0x9c3024,
    gloss: 0.25,
    paint: (around, along) => shade(0x9c3024, along < 0.05 ? 0.5 : 0.9 + ((around * 0.05) % 1) * 0.12),
  };
  for (const side of [-1, 1]) {
    solid.limb([side * 112, 0, 4], [side * 112, 0, 172], [8.5, 8, 7.5], redPost);
    solid.limb([side * 112, 0, 0], [side * 112, 0, 12], [14, 12], { color: 0x9a9484 });
    addBall(solid, [side * 78, 4, 128], [8.5, 8.5, 10], LANTERN);
    // The cord ends at 148, just inside the lower beam, which begins at 146.
    solid.limb([side * 78, 4, 138], [side * 78, 4, 148], [0.8], { color: 0x5a3a26 });
  }
  addBeam(solid, { bottom: 146, height: 13, halfWidth: 124, halfDepth: 7, color: 0x2c5a6c });
  addBeam(solid, { bottom: 172, height: 11, halfWidth: 130, halfDepth: 8, color: 0x7c2820 });
  const sign = 0x1c3a5c;
  // The front of the sign is at y = 9, just before the beams at 7 and 8, so they don't cover it.
  // It spans from the lower beam to the edge of the roof.
  addBox(solid, [rectangle([0, 6, 158], 34, 3), rectangle([0, 6, 186], 34, 3)], {
    color: sign,
    paint(around, along) {
      const isFrame = Math.abs(along - 0.5) > 0.4 || around % 90 < 6 || around % 90 > 84;
      return isFrame ? GOLD : sign;
    },
  });
  addRoof(solid, { at: [0, 0, 186], halfWidth: 146, halfDepth: 30, height: 34, color: ROOF_COLORS[0] });
};
