/*
 * Builds a person out of lofts, limbs and balls, and draws them as one solid. The pose becomes a
 * skeleton of joints, the joints give the axes of the body, and each part is placed by both.
 * Nearly all measures are hundredths of the person's height, multiplied by `size`, so that one set
 * of numbers fits every build. The outfit decides which parts are added and which replace others.
 */
import type { Pen } from '../art';
import { hex, shade } from './colors';
import { addHead } from './head';
import type { Axes, Outfit } from './outfit';
import { type Build, type Pose, type Skeleton, skeleton } from './rig';
import { HOLE, type Ring, Solid, type Surface } from './solid';
import { add, cross, minus, mix, scale, unit } from './vectors';

export const HUMAN: Build = { height: 114, shoulders: 23, hips: 11 };
export const WOMAN: Build = { height: 110, shoulders: 18.5, hips: 11 };
/** The proportions for clothes that both women and men wear. */
export const EITHER: Build = { height: 112, shoulders: 20.5, hips: 11 };

/** Room that a figure needs around the point between its feet: left, up, right, down. */
export const ROOM: [number, number, number, number] = [104, 168, 104, 72];

/**
 * Takes the axes from the finished joints, not from the angles of the pose, so they already
 * contain lean, twist and fall. The order in `cross` matters: with up along z and side along x it
 * gives y, which is forward. Swapped, it would point to the back.
 */
function axesOf(bones: Skeleton, build: Build): Axes {
  const up = unit(minus(bones.neck, bones.hips));
  const side = unit(minus(bones.rightShoulder, bones.leftShoulder));
  return { up, side, front: cross(up, side), size: build.height / 100 };
}

/** Draws a person without his weapon. The point between the feet is at the pen's origin. */
export function drawPerson(
  pen: Pen,
  build: Build,
  outfit: Outfit,
  pose: Pose,
  direction: number,
  zoom = 1,
): void {
  const solid = new Solid(direction, ROOM, zoom);
  addPerson(solid, build, outfit, pose);
  solid.draw(pen);
}

function addPerson(solid: Solid, build: Build, outfit: Outfit, pose: Pose): void {
  const bones = skeleton(build, pose);
  const axes = axesOf(bones, build);
  // A skeleton gets ribs instead of a trunk, and its arms and legs return before any plates are
  // added. So `plate` changes nothing on its trunk and limbs, while a gown or a cape is still
  // added.
  if (outfit.bones) addRibs(solid, bones, axes, outfit);
  else addTrunk(solid, build, bones, axes, outfit);
  for (const half of ['left', 'right'] as const) {
    addLeg(solid, bones, axes, outfit, half);
    addArm(solid, bones, axes, outfit, half);
  }
  if (outfit.gown) addGown(solid, bones, axes, outfit, outfit.gown);
  if (outfit.cape) addCape(solid, build, bones, axes, outfit, outfit.cape);
  addHead(solid, bones, axes, outfit);
}

/**
 * Cross-sections of the body. Each row has a place along the spine (0 at the hips, 1 at the neck), half the width, half
 * the thickness, and how far the section is moved forward.
 */
function spine(bones: Skeleton, { side, front, size }: Axes, rows: readonly number[][]): Ring[] {
  // Places below 0 or above 1 lie beyond the hips or the neck, as for the seat and the throat.
  // With a height of 114, a width of 7.9 becomes 9 pixels on either side of the spine.
  return rows.map(([place, width, thick, ahead = 0]) => ({
    at: add(mix(bones.hips, bones.neck, place), front, ahead * size),
    side: scale(side, width * size),
    front: scale(front, thick * size),
  }));
}

/**
 * Compares angles in degrees across the seam at 360: 350 is near 10 by 25, as 880 % 360 - 180 is
 * -20. If `by` is 0 or negative, no angle is near; the collar and the gap in the gown rely on
 * that.
 */
const isNear = (angle: number, to: number, by: number) => Math.abs(((angle - to + 540) % 360) - 180) < by;

function addTrunk(solid: Solid, build: Build, bones: Skeleton, axes: Axes, outfit: Outfit): void {
  // Half the shoulder width in hundredths of the height: 23 / 114 * 50 is about 10.1. Multiplied
  // by `size`, it is 11.5 pixels again.
  const half = (build.shoulders / build.height) * 50;
  const top = hex(outfit.top);
  const trim = hex(outfit.trim);
  const skin = hex(outfit.skin);
  solid.loft(
    spine(bones, axes, [
      [-0.16, 4, 4],
      [-0.1, 7.4, 5.6],
      [0.02, 7.9, 6],
      [0.22, half * 0.68, 5],
      [0.45, half * 0.78, 5.5, 0.4],
      [0.68, half * 0.93, 6.1, 0.8],
      [0.84, half * 0.94, 5.4, 0.3],
      [0.95, half * 0.62, 4],
      [1.03, 3.2, 3.1],
      [1.2, 2.7, 2.8],
    ]),
    {
      color: top,
      folds: [0.22, 5],
      paint(around, along) {
        if (along > 0.84) return skin;
        if (along > 0.31 && along < 0.39)
          return isNear(around, 90, 14) ? shade(trim, 1.2) : shade(trim, 0.75);
        // The crossed collar, open at the throat.
        const open = (along - 0.5) * 90;
        // The opening widens towards the neck. At 0.7 `open` is 18, so skin shows within 9.9
        // degrees of the front and the collar reaches to 27. Skin must be tested first, as the
        // range of the collar contains it.
        if (along > 0.5 && isNear(around, 90, open * 0.55)) return skin;
        if (along > 0.39 && isNear(around, 90, Math.max(open, 0) + 9)) return trim;
        return top;
      },
    },
  );
  if (!outfit.plate) return;
  const metal = hex(outfit.plate);
  // These sections are wider and thicker than those of the trunk at the same height, so the metal
  // encloses the cloth.
  solid.loft(
    spine(bones, axes, [
      [0.2, half * 0.74, 6],
      [0.42, half * 0.88, 6.8, 0.6],
      [0.66, half * 1.02, 7.6, 1],
      [0.82, half * 0.98, 6.6, 0.5],
      [0.93, half * 0.66, 5],
    ]),
    {
      color: metal,
      gloss: 0.7,
      paint(around, along) {
        if (along < 0.1 || along > 0.9) return trim;
        if (isNear(around, 90, 4) || isNear(around, 270, 4)) return shade(trim, 0.9);
        return Math.abs(along - 0.45) < 0.03 ? shade(metal, 0.5) : metal;
      },
    },
  );
  // Plates that hang from the belt.
  const step = Math.abs(bones.leftFoot[1] - bones.rightFoot[1]) * 0.12;
  // The skirt gets thicker as the feet move apart, most of all at its lower edge, to make room for
  // the legs. Feet 50 pixels apart give a `step` of 6, and the last thickness grows from 9.4 to
  // 15.4.
  solid.loft(
    spine(bones, axes, [
      [0.2, 7.4, 5.8],
      [0, 9, 7.4 + step * 0.3],
      [-0.3, 10.6, 8.6 + step * 0.8],
      [-0.56, 11.4, 9.4 + step],
    ]),
    {
      color: top,
      gloss: 0.3,
      open: true,
      // Eight plates of 45 degrees, in turn cloth and metal, with slits of 3 degrees between them.
      // The cloth in front is tested before the slits and so closes the one at 90 degrees. The
      // slits come before the trim, whose range would otherwise cover them.
      paint(around, along) {
        if (along < 0.14) return trim;
        const place = around % 45;
        if (along > 0.6 && isNear(around, 90, 12)) return top;
        if (place < 3 && along > 0.2) return HOLE;
        if (place < 7 || place > 41 || along > 0.92) return trim;
        return Math.floor(around / 45) % 2 ? metal : top;
      },
    },
  );
}

function addLeg(solid: Solid, bones: Skeleton, axes: Axes, outfit: Outfit, half: 'left' | 'right'): void {
  const { side, size } = axes;
  const hip = bones[`${half}Hip`];
  const knee = bones[`${half}Knee`];
  const foot = bones[`${half}Foot`];
  const r = (...radii: number[]) => radii.map((radius) => radius * size);
  const boots: Surface = { color: hex(outfit.boots), gloss: outfit.plate ? 0.5 : 0.15 };
  // At right angles to the shin, so the foot turns along when the knee bends or the body falls.
  // For a shin that points straight down, this is forward.
  const toe = unit(cross(side, unit(minus(foot, knee))));
  if (outfit.bones) {
    const bone = { color: hex(outfit.skin), gloss: 0.1 };
    solid.limb(hip, knee, r(2.6, 1.7, 1.7, 2.7), bone);
    solid.limb(knee, foot, r(2.5, 1.6, 1.5, 2), bone);
    solid.limb(foot, add(foot, toe, 7 * size), r(2, 1.6), bone);
    return;
  }
  // Where the boot begins. Under a gown only the last quarter of the lower leg is built.
  const shin = mix(knee, foot, outfit.gown ? 0.75 : 0.3);
  if (outfit.gown) {
    // The gown covers the upper part of the leg.
    solid.limb(shin, foot, r(3.4, 3), boots);
    solid.limb(add(foot, toe, -0.5 * size), add(foot, toe, 6.5 * size), r(3, 3, 2.2), boots);
    return;
  }
  solid.limb(hip, knee, r(5.6, 5.2, 4.4, 3.9), { color: hex(outfit.legs), folds: [0.15, 3] });
  solid.limb(knee, foot, r(3.9, 4, 3.2, 2.6), { color: hex(outfit.legs) });
  // The boot is thicker than the trousers inside it, and the cuff below is thicker than the boot.
  // Otherwise the inner layer would show through.
  solid.limb(shin, foot, r(4.6, 4.3, 3.5, 3.1), boots);
  solid.limb(shin, mix(shin, foot, 0.08), r(4.9, 4.9), { color: hex(outfit.trim) });
  solid.limb(add(foot, toe, -0.5 * size), add(foot, toe, 6.5 * size), r(3, 3, 2.2), boots);
  if (outfit.plate) {
    // Moved forward along the toes to sit in front of the knee. A person in a gown never gets
    // here, so his knees have no plates.
    solid.limb(add(knee, toe, 1.4 * size), add(mix(knee, foot, 0.15), toe, 1.4 * size), r(4, 3.4), {
      color: hex(outfit.plate),
      gloss: 0.8,
    });
  }
}

function addArm(solid: Solid, bones: Skeleton, axes: Axes, outfit: Outfit, half: 'left' | 'right'): void {
  const { side, front, up, size } = axes;
  const shoulder = bones[`${half}Shoulder`];
  const elbow = bones[`${half}Elbow`];
  const hand = bones[`${half}Hand`];
  const r = (...radii: number[]) => radii.map((radius) => radius * size);
  const skin = hex(outfit.skin);
  const top = hex(outfit.top);
  const trim = hex(outfit.trim);
  if (outfit.bones) {
    solid.limb(shoulder, elbow, r(2.6, 1.5, 1.5, 2.2), { color: skin });
    solid.limb(elbow, hand, r(2.1, 1.4, 1.4, 1.9), { color: skin });
    solid.limb(hand, add(hand, unit(minus(hand, elbow)), 2.5 * size), r(2.2, 1.8), { color: skin });
    return;
  }
  const low = add(shoulder, up, -1.6 * size);
  solid.limb(low, elbow, r(4.4, 4.1, 3.4, 2.9), { color: outfit.bareArms ? skin : top, folds: [0.12, 3] });
  const along = unit(minus(hand, elbow));
  solid.limb(hand, add(hand, along, 2.4 * size), r(2.3, 2.1), { color: skin });
  if (outfit.gown) {
    // Wide sleeves that hang down a little.
    const cuff = add(add(hand, along, -1 * size), [0, 0, -1], 2.4 * size);
    // The sleeve widens towards the hand. Its end is lowered along the z axis of the world, not
    // along the body, so it hangs to the ground even when the body leans or falls.
    solid.limb(elbow, cuff, r(3.2, 3.9, 4.8, 5.6), {
      color: top,
      folds: [0.3, 4],
      paint: (_around, place) => (place > 0.72 ? trim : top),
    });
  } else {
    // Under plates, bare arms still get a sleeve below the elbow; the upper arm stays bare.
    const isPlain = outfit.bareArms && !outfit.plate;
    solid.limb(elbow, hand, r(2.9, 3, 2.5, 2.1), { color: isPlain ? skin : top });
    solid.limb(mix(elbow, hand, 0.35), mix(elbow, hand, 0.88), r(3.5, 3.1, 2.8), {
      color: outfit.plate ? hex(outfit.plate) : shade(hex(outfit.boots), 1.1),
      gloss: outfit.plate ? 0.7 : 0.1,
    });
  }
  // Shoulder plates are added over a gown as well, unlike the plates on the lower arms and knees.
  if (!outfit.plate) return;
  const metal = hex(outfit.plate);
  const out = half === 'left' ? -1 : 1;
  // Two overlapping plates for each shoulder: a small one 3 below the joint and a larger one 1.2
  // above it.
  for (const [drop, radius] of [
    [4.6, 5.6],
    [0.4, 6.9],
  ]) {
    const center = add(add(shoulder, side, out * 1.8 * size), up, (1.6 - drop) * size);
    // `out` mirrors the slope, so that both plates fall away from the neck. The tilts of the first
    // and third axis are opposite, which keeps the two at right angles.
    solid.ball(
      center,
      scale(unit(add(side, up, -0.35 * out)), radius * size),
      scale(front, radius * 0.95 * size),
      scale(unit(add(up, side, 0.35 * out)), radius * 0.74 * size),
      {
        color: metal,
        gloss: 0.8,
        open: true,
        paint: (_a, place) => (place < 0.3 ? HOLE : place < 0.44 ? trim : metal),
      },
    );
  }
}

/**
 * Whether a point lies in one of the small flowers on the cloth. Every second row of flowers is shifted by half a step.
 */
function isFlower(around: number, along: number): boolean {
  // Eight rows with a flower every 36 degrees; a row counts as 22 units high. At angle 0 and 0.2
  // along, the row is 1, `across` is 18 and the height is 2.2 off the middle, so the point lies in
  // a flower.
  const row = Math.floor(along * 8);
  const across = (around + (row % 2) * 18) % 36;
  return Math.hypot(across - 18, ((along * 8) % 1) * 22 - 11) < 4.4;
}

function addGown(solid: Solid, bones: Skeleton, axes: Axes, outfit: Outfit, color: string): void {
  const { side, front, size, up } = axes;
  const ankles = mix(bones.leftFoot, bones.rightFoot, 0.5);
  // Measured along the front of the body, including z, since the feet of a fallen person are apart
  // in height as well.
  const stride = Math.abs(
    (bones.leftFoot[1] - bones.rightFoot[1]) * front[1] + (bones.leftFoot[2] - bones.rightFoot[2]) * front[2],
  );
  const gown = hex(color);
  const trim = hex(outfit.trim);
  const lining = hex(outfit.legs);
  const waist = add(bones.hips, up, 6 * size);
  const hem = add(ankles, unit(minus(bones.hips, ankles)), 3 * size);
  // Only the thickness follows the stride, more so further down, so that the cloth reaches around
  // both legs. A stride of 20 hundredths makes the hem 20 thick instead of 10.4.
  const rows = [
    [0, 7.2, 5.6],
    [0.14, 8.2, 6.6],
    [0.4, 9.4, 8 + (stride / size) * 0.16],
    [0.7, 11.2, 9 + (stride / size) * 0.34],
    [1, 13, 10.4 + (stride / size) * 0.48],
  ];
  solid.loft(
    rows.map(([place, width, thick]) => ({
      at: mix(waist, hem, place),
      side: scale(side, width * size),
      front: scale(front, thick * size),
    })),
    {
      color: gown,
      folds: [0.5, 9],
      paint(around, along) {
        if (along > 0.93) return trim;
        if (along < 0.1) return shade(trim, 0.8);
        // A sash in front, and below it a gap that shows the lining.
        if (isNear(around, 90, 11) && along < 0.62) return along > 0.56 ? shade(trim, 0.7) : trim;
        // Above 0.55 the width is negative and nothing matches. Further down the gap widens, to 8
        // degrees on either side at 0.75.
        if (isNear(around, 90, (along - 0.55) * 40)) return lining;
        // Large flowers above the hem, small ones everywhere else.
        if (along > 0.82 && Math.hypot(((around + 9) % 18) - 9, (along - 0.87) * 150) < 4.6) return trim;
        if (isFlower(around, along)) return shade(gown, 1.28);
        return gown;
      },
    },
    28,
  );
}

function addCape(
  solid: Solid,
  build: Build,
  bones: Skeleton,
  axes: Axes,
  outfit: Outfit,
  color: string,
): void {
  const { side, front, up, size } = axes;
  const half = (build.shoulders / build.height) * 50;
  const top = mix(bones.leftShoulder, bones.rightShoulder, 0.5);
  const stride = Math.abs(bones.leftFoot[1] - bones.rightFoot[1]) / size;
  const cape = hex(color);
  const trim = hex(outfit.trim);
  // Each row holds the distance below the shoulders, half the width, and the distance behind them.
  // A stride of 30 moves the lower edge from 12.5 to 27.5 behind the body, as if the cape were
  // blown back.
  const rows = [
    [-2, half * 0.8, 5.4],
    [8, half * 1.02, 7.6],
    [26, half * 1.1, 9 + stride * 0.1],
    [48, half * 1.25, 11 + stride * 0.28],
    [66, half * 1.4, 12.5 + stride * 0.5],
  ];
  solid.loft(
    rows.map(([down, width, back]) => ({
      at: add(add(top, up, -down * size), front, -back * size),
      side: scale(side, width * size),
      front: scale(front, 1.3 * size),
    })),
    { color: cape, folds: [0.55, 8], paint: (_a, along) => (along > 0.95 ? trim : cape) },
    24,
  );
}

function addRibs(solid: Solid, bones: Skeleton, axes: Axes, outfit: Outfit): void {
  const bone = hex(outfit.skin);
  const r = (...radii: number[]) => radii.map((radius) => radius * axes.size);
  solid.limb(bones.hips, add(bones.neck, axes.up, 5 * axes.size), r(2, 1.7, 1.7, 1.7), { color: bone });
  solid.limb(bones.leftShoulder, bones.rightShoulder, r(1.8, 1.5, 1.8), { color: bone });
  solid.limb(bones.leftHip, bones.rightHip, r(3.6, 2.6, 3.6), { color: bone });
  solid.loft(
    spine(bones, axes, [
      [0.3, 5.2, 4],
      [0.5, 7.4, 5.6, 0.5],
      [0.72, 7.8, 5.8, 0.6],
      [0.92, 4.4, 3.6],
    ]),
    {
      color: bone,
      open: true,
      // Six ribs, each with a gap before it; the cosine bends them. Halfway through a rib at 0.25
      // along, the side (0 degrees) gives 0.62 and is bone, while the front (90 degrees) gives
      // 0.38 and is a gap.
      paint: (around, along) =>
        (along * 6 + Math.cos((around / 180) * Math.PI * 2) * 0.12) % 1 < 0.42 ? HOLE : bone,
    },
    20,
  );
  // Rags around the hips.
  const rag = hex(outfit.top);
  solid.loft(
    spine(bones, axes, [
      [0.1, 6.6, 5],
      [-0.1, 7.8, 6],
      [-0.55, 9, 7],
    ]),
    {
      color: rag,
      open: true,
      folds: [0.4, 7],
      // The lower edge varies between 0.5 and 0.94. The factor 0.21 makes almost exactly 12 waves
      // in 360 degrees, so the tatters meet at the seam with hardly a step.
      paint: (around, along) => (along > 0.72 + Math.sin(around * 0.21) * 0.22 ? HOLE : rag),
    },
    20,
  );
}
