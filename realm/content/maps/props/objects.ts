/*
 * Builds the smaller props of a map, from stones to a fountain, by adding simple shapes to the
 * solid passed in. Round shapes are stacks of rings, listed from one end to the other, and paint
 * functions colour them by angle in degrees and position from 0 to 1. Uneven stone comes from
 * `speck`, which repeats for the same arguments, while `next` moves on with each call. The order
 * of the calls to `next` is therefore part of how a rock or the crates look.
 */
import { shade } from '../../../../drawing/figures/colors';
import type { Solid, Surface } from '../../../../drawing/figures/solid';
import type { Vector } from '../../../../drawing/figures/vectors';
import { addBall, addBox, circle, type PropMaker, rectangle, speck } from './shapes';

/** Three stones of different sizes, some with moss at their feet. */
export const rock: PropMaker = (solid, next, variant) => {
  for (const [i, size] of [24, 14, 9].entries()) {
    // Gives -12, 8 and 28 for the three stones, and the mirrored places for odd variants.
    const x = (i - 0.6) * 20 * (variant % 2 ? -1 : 1);
    const y = i * 5;
    const rings = [0, 0.35, 0.75, 1].map((up) => {
      // The stone narrows towards its top, faster the higher it gets. For size 24 this is about 25
      // at the foot and 7 at the top, before a random change of up to 15%.
      const width = size * (1.05 - up * up * 0.75) * (0.85 + next() * 0.3);
      const at: Vector = [x + next() * 4, y, up * size * 1.1];
      // The small second numbers here and in `front` skew the ring, so the stone is neither round
      // nor regular.
      const side: Vector = [width, next() * 5, 0];
      const front: Vector = [next() * 5, width * 0.8, 0];
      return { at, side, front };
    });
    // A tiny ring just above the last one closes the top.
    rings.push(circle([x, y, size * 1.12], 1));
    const grey = shade(0x96928a, 0.85 + next() * 0.25);
    const paint = (around: number, along: number) => {
      // Moss is chosen for sectors of 20 degrees. It depends only on the stone, so it grows in the
      // same sectors in all variants.
      const isMoss = along < 0.16 && speck(Math.floor(around / 20), 1, i) > 0.4;
      if (isMoss) return 0x6a8440;
      return shade(grey, 0.9 + speck(Math.floor(around / 12), Math.floor(along * 9), i) * 0.2);
    };
    solid.loft(rings, { color: grey, paint }, 7, 'sharp');
  }
};

/** A street lamp. */
export const lamp: PropMaker = (solid) => {
  solid.limb([0, 0, 2], [0, 0, 84], [4, 3, 2.4], { color: 0x4c3c30, gloss: 0.3 });
  solid.limb([0, 0, 1], [0, 0, 6], [9, 7], { color: 0x8a8474 });
  const light = [rectangle([0, 0, 84], 8, 8), rectangle([0, 0, 106], 10, 10)];
  addBox(solid, light, { color: 0xffdf90, gloss: 0.8 });
  // Starts where the light ends and is 5 wider on each side, so it overhangs the glass.
  const roof = [rectangle([0, 0, 106], 15, 15), rectangle([0, 0, 120], 2, 2)];
  addBox(solid, roof, { color: 0x7a3424 });
};

/** A pole with a long flag that has a golden ring on it. */
export const banner: PropMaker = (solid, _next, variant) => {
  solid.limb([0, 0, 2], [0, 0, 150], [3.4, 2.6], { color: 0x5a3a26 });
  solid.limb([0, 0, 1], [0, 0, 7], [9, 7], { color: 0x8a8474 });
  addBall(solid, [0, 0, 155], [4, 4, 5], { color: 0xe8c050, gloss: 0.9 });
  solid.limb([-3, 2, 142], [44, 2, 142], [2], { color: 0x5a3a26 });
  // Variants 3 and 4 repeat the first two colours.
  const color = [0xa83228, 0x2c5a8c, 0xb07a22][variant % 3];
  const rings = Array.from({ length: 9 }, (_, i) => {
    // The flag becomes narrower at its lower end.
    const halfWidth = i > 6 ? 17 - (i - 6) * 5 : 17;
    // The sine bends the flag forward and back, as if in the wind. The nine rings hang from 140
    // down to 52.
    const at: Vector = [24, 3 + Math.sin(i * 0.9) * 2.4, 140 - i * 11];
    const side: Vector = [halfWidth, 0, 0];
    const front: Vector = [0, 0.8, 0];
    return { at, side, front };
  });
  const paint = (around: number, along: number) => {
    // The cosine turns the angle into a place across the flag, from -1 to 1. Front and back get
    // the same value, so both show the same picture.
    const x = Math.cos((around / 180) * Math.PI);
    const isBorder = Math.abs(x) > 0.82 || along < 0.05;
    if (isBorder) return 0xf0d080;
    // The flag is much longer than it is wide, so the distance along it is stretched by 4.4 to
    // make the ring look nearly round. Its outer edge lies 0.52 / 4.4 = 0.12 above and below the
    // centre.
    const fromMiddle = Math.hypot(x, (along - 0.42) * 4.4);
    return fromMiddle > 0.3 && fromMiddle < 0.52 ? 0xf8e4a8 : color;
  };
  solid.loft(rings, { color, paint }, 16);
};

/** A stone lion with a golden ball, sitting on a block. */
export const lion: PropMaker = (solid, _next, variant) => {
  const stone = (color: number): Surface => ({
    color,
    gloss: 0.15,
    paint: (around, along) =>
      shade(color, 0.86 + speck(Math.floor(around / 16), Math.floor(along * 9), variant) * 0.24),
  });
  const grey = stone(0xa8a294);
  // The variant changes only this side and the pattern of the stone.
  const ballSide = variant % 2 ? 1 : -1;
  // The block.
  addBox(solid, [rectangle([0, -10, 0], 20, 15), rectangle([0, -10, 24], 18, 13)], stone(0x8e8878));
  addBox(solid, [rectangle([0, -10, 24], 22, 16), rectangle([0, -10, 29], 22, 16)], stone(0xb4ae9e));
  // The body and the front legs.
  addBall(solid, [0, -14, 42], [13, 11, 15], grey);
  solid.limb([-8, -2, 50], [-9, 2, 31], [5, 4, 4.4], grey);
  solid.limb([8, -2, 50], [9, 2, 31], [5, 4, 4.4], grey);
  // The head and the mane.
  addBall(solid, [0, -4, 66], [13, 12, 13], grey);
  for (let i = 0; i < 14; i++) {
    const angle = (i / 14) * Math.PI * 2;
    // The mane is a circle of balls 5 behind the middle of the head, so it frames the face without
    // covering it.
    addBall(solid, [Math.cos(angle) * 13, -9, 66 + Math.sin(angle) * 13], [5, 5, 5], stone(0x989282));
  }
  // The snout, the nose and the eyes.
  addBall(solid, [0, 7, 62], [7.5, 6, 6], grey);
  addBall(solid, [0, 12.6, 64], [2.4, 1.8, 1.6], { color: 0x4a463c });
  for (const side of [-1, 1]) addBall(solid, [side * 5.4, 6, 71], [2, 2, 2], { color: 0x2c2820, gloss: 0.8 });
  addBall(solid, [ballSide * 14, 4, 34], [6, 6, 6], { color: 0xc8a24a, gloss: 0.7 });
};

function addBarrel(solid: Solid, x: number, y: number): void {
  // The sine makes the barrel bulge: the radius is 9 at both ends, 11 at the iron rings and 12.4
  // in the middle.
  const rings = [0, 0.2, 0.5, 0.8, 1].map((up) => circle([x, y, up * 32], 9 + Math.sin(up * Math.PI) * 3.4));
  const paint = (around: number, along: number) => {
    // Folding around the middle gives two rings with one test, at 0.2 and 0.8.
    const isIronRing = Math.abs(Math.abs(along - 0.5) - 0.3) < 0.05;
    if (isIronRing) return 0x4a4640;
    const isGap = around % 24 < 3;
    return shade(0x8a5c34, isGap ? 0.6 : 1);
  };
  solid.loft(rings, { color: 0x8a5c34, paint });
}

/** Three crates and two barrels. */
export const crates: PropMaker = (solid, next) => {
  const paint = (around: number, along: number) => {
    const isFrame = along < 0.1 || along > 0.9 || around % 90 < 9 || around % 90 > 81;
    if (isFrame) return 0x6a4628;
    const isGap = (along * 4) % 1 < 0.1;
    return shade(0xa87a48, isGap ? 0.6 : 1);
  };
  // The third crate stands on the first, so its `z` of 30 must stay twice the first one's size of
  // 15.
  const boxes = [
    { x: -16, y: -12, z: 0, size: 15 },
    { x: 16, y: -16, z: 0, size: 13 },
    { x: -10, y: -14, z: 30, size: 12 },
  ];
  for (const { x, y, z, size } of boxes) {
    const ends = [rectangle([x, y, z], size, size * 0.8), rectangle([x, y, z + size * 2], size, size * 0.8)];
    addBox(solid, ends, { color: 0xa87a48, paint });
  }
  // This is the only random number used here, so the pictures of crates differ only in the place
  // of this barrel.
  addBarrel(solid, 10 + next() * 3, 6);
  addBarrel(solid, 34, -4);
};

/** A round basin with a bowl on a pillar. The moving water is an effect that the client shows above it. */
export const fountain: PropMaker = (solid) => {
  // The centre lies 44 behind the foot, so the basin, with a radius of 80, reaches 36 in front of
  // it.
  const ring = (z: number, radius: number) => circle([0, -44, z], radius);
  const marble: Surface = {
    color: 0xb4ac98,
    paint: (around, along) =>
      shade(0xb4ac98, 0.82 + speck(Math.floor(around / 12), Math.floor(along * 4), 6) * 0.26),
    gloss: 0.2,
  };
  // The sine makes about four light and dark rings between the edge and the middle.
  const paintWater = (_around: number, along: number) => shade(0x3a7a94, 0.92 + 0.1 * Math.sin(along * 26));
  // The basin and its water.
  solid.loft([ring(0, 80), ring(5, 80), ring(6, 76), ring(22, 74)], marble, 40);
  // The rim goes outwards, up, and down again inside to below the top of the basin wall.
  solid.loft([ring(22, 78), ring(26, 78), ring(26.5, 68), ring(20, 66)], marble, 40);
  // The water is slightly wider than the inner ring of 66, so its edge disappears in the marble
  // and leaves no gap.
  solid.loft([ring(20, 67), ring(20.5, 1)], { color: 0x3a7a94, paint: paintWater, gloss: 0.6 }, 40);
  // The pillar, the bowl and its water.
  solid.loft([ring(18, 15), ring(30, 10), ring(52, 8), ring(62, 14)], marble, 20);
  solid.loft([ring(60, 12), ring(66, 30), ring(74, 37), ring(76, 35)], marble, 28);
  solid.loft([ring(75, 34), ring(75.5, 1)], { color: 0x4a90a8, paint: paintWater, gloss: 0.7 }, 28);
  solid.loft([ring(74, 5), ring(92, 4), ring(94, 9), ring(98, 2)], marble, 14);
};
