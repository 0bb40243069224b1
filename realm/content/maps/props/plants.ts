/*
 * Builds trees, pines and bushes from the random numbers and the variant it is given. Trees and
 * bushes are heaps of leaf balls made by one shared helper, while a pine is a stack of cones whose
 * paint cuts holes into the lower edges. The helper takes numbers from the same `next` as its
 * caller, so a different count of leaves also changes everything placed after it.
 */
import { shade } from '../../../../drawing/figures/colors';
import { HOLE, type Solid, type Surface } from '../../../../drawing/figures/solid';
import type { Vector } from '../../../../drawing/figures/vectors';
import { addBall, bark, circle, type PropMaker, speck } from './shapes';

const LEAF_COLORS = [0x5a8a34, 0x6f9a3c, 0x4a7c3a, 0x86983a, 0x5f8f48];
const BLOSSOM_COLORS = [0xd87c98, 0xe096a8, 0xc86a8c];
const PINE_COLORS = [0x2f6a44, 0x3f7a44, 0x35644e];

interface Leaves {
  at: Vector;
  /** Half the width, depth and height. */
  size: Vector;
  color: number;
  count: number;
}

/** Adds a ball of leaves: a dark ball, and leaves all over it. The upper ones are lighter. */
function addLeaves(solid: Solid, next: () => number, { at, size, color, count }: Leaves): void {
  const [x, y, z] = size;
  // This core is smaller than the shell of leaves, so the gaps between them look like deep shade.
  addBall(solid, at, [x * 0.82, y * 0.82, z * 0.82], { color: shade(color, 0.5) });
  for (let i = 0; i < count; i++) {
    const angle = next() * Math.PI * 2;
    const up = next() * 2 - 1;
    // An even `up` with this distance spreads the leaves evenly over the ball, without crowding at
    // the poles. For `up` 0.6 the distance is 0.8.
    const distance = Math.sqrt(Math.max(1 - up * up, 0));
    const leafSize = 3 + next() * 2.6;
    addBall(
      solid,
      [at[0] + Math.cos(angle) * distance * x, at[1] + Math.sin(angle) * distance * y, at[2] + up * z],
      [leafSize * 1.3, leafSize, leafSize * 0.8],
      { color: shade(color, 0.74 + up * 0.2 + next() * 0.36) },
    );
  }
}

/** Returns a maker of trees whose leaves have one of these colours. */
const makeTree =
  (colors: readonly number[]): PropMaker =>
  (solid, next, variant) => {
    const color = colors[variant % colors.length];
    // Between -8 and 8. The trunk, the branches and the crown all use it, so they stay joined.
    const lean = (next() - 0.5) * 16;
    solid.limb([0, 0, 0], [lean * 0.4, 0, 44], [11, 8, 7], bark);
    // Starts 4 below the end of the lower part, so the trunk has no gap at the bend.
    solid.limb([lean * 0.4, 0, 40], [lean, 0, 92], [7, 5], bark);
    for (const side of [-1, 1]) solid.limb([lean * 0.5, 0, 54], [lean + side * 26, 4, 92], [5, 3], bark);
    for (let i = 0; i < 30; i++) {
      const angle = next() * Math.PI * 2;
      const up = next();
      // The root spreads the balls evenly over a disc. The sine shapes the crown: its radius is
      // about 29 at the bottom, 46 at 0.41 of the height and 14 at the top.
      const distance = Math.sqrt(next()) * 46 * Math.sin(Math.PI * (0.22 + up * 0.68));
      const size = 14 + next() * 8;
      addLeaves(solid, next, {
        at: [lean + Math.cos(angle) * distance * 1.15, Math.sin(angle) * distance, 88 + up * 62],
        size: [size, size, size * 0.78],
        color: shade(color, 0.9 + up * 0.34),
        count: 54,
      });
    }
  };

export const tree = makeTree(LEAF_COLORS);
export const blossom = makeTree(BLOSSOM_COLORS);

/** The needles of one layer of a pine. The lower edge is uneven. */
const makeNeedles = (color: number, layer: number, variant: number): Surface => ({
  color,
  open: true,
  folds: [0.9, 9],
  paint(around, along) {
    // Each sector of 9 degrees loses up to 30% of its length from below.
    const gap = speck(Math.floor(around / 9), layer, variant) * 0.3;
    if (along < gap) return HOLE;
    const needle = speck(Math.floor(around / 7), Math.floor(along * 7), layer);
    return shade(color, 0.7 + needle * 0.5 + layer * 0.03);
  },
});

/** Seven cones, one above the other. */
export const pine: PropMaker = (solid, next, variant) => {
  const color = PINE_COLORS[variant % PINE_COLORS.length];
  solid.limb([0, 0, 0], [0, 0, 40], [7, 5], bark);
  for (let layer = 0; layer < 7; layer++) {
    const radius = 43 - layer * 5.6 + next() * 3;
    // A layer is 42 high but the next one starts 21 higher, so each overlaps the one below.
    const bottom = 24 + layer * 21;
    const cone = [
      circle([0, 0, bottom], radius),
      circle([0, 0, bottom + 10], radius * 0.66),
      circle([0, 0, bottom + 24], radius * 0.34),
      circle([0, 0, bottom + 42], radius * 0.05),
    ];
    solid.loft(cone, makeNeedles(color, layer, variant), 26);
  }
};

export const bush: PropMaker = (solid, next, variant) => {
  for (let i = 0; i < 9; i++) {
    // The nine balls lie close enough to overlap, so they look like one plant.
    const at: Vector = [(next() - 0.5) * 40, (next() - 0.5) * 26, 7 + next() * 13];
    const size: Vector = [11 + next() * 4, 10, 9];
    addLeaves(solid, next, { at, size, color: LEAF_COLORS[variant % LEAF_COLORS.length], count: 34 });
  }
};
