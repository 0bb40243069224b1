import { hex, shade } from './colors';
import type { Axes, Outfit } from './outfit';
import type { Skeleton } from './rig';
import { HOLE, type Solid } from './solid';
import { add, scale, unit, type Vector } from './vectors';

/** Heads are drawn larger than life, so that faces can be told from afar. */
const LARGER = 1.24;

const from = (angle: number, to: number) => Math.abs(((angle - to + 540) % 360) - 180);

/** Half axes of a head: to its side, to its front and up. */
const SKULL = [5.9, 6.4, 7.6] as const;
/** From how high above the eyes a face is painted on: less than one looks down, as it turns aside, too. */
const PAINTED_FROM = 0.36;

const { abs, cos, sin, PI } = Math;

/** The square of how far it is: many points ask. */
const far = (x: number, y: number): number => x * x + y * y;

function blend(a: number, b: number, share: number): number {
  const part = (shift: number) =>
    Math.round(((a >> shift) & 255) * (1 - share) + ((b >> shift) & 255) * share) << shift;
  return part(16) | part(8) | part(0);
}

/** The face of one who is only bones. */
function skull(bone: number): (around: number, along: number) => number {
  return (around, along) => {
    const aside = from(around, 90);
    if (far((aside - 27) / 17, (along - 0.54) / 0.1) < 1) return 0x140c08;
    if (aside < (0.45 - along) * 90 && along > 0.36) return 0x2a1c10;
    return along > 0.2 && along < 0.27 && aside < 40 && around % 12 < 5 ? 0x3a2c1c : bone;
  };
}

/** A face on a head's surface, by the place there. */
function face(outfit: Outfit): (around: number, along: number) => number {
  const [skin, hair] = [hex(outfit.skin), hex(outfit.hair)];
  const beard = outfit.beard && hex(outfit.beard);
  const brow = shade(hair, 0.9);
  // Only those with horns frown.
  const [slope, bow] = outfit.horns ? [0.42, 0] : [0, 0.13];
  const lips = outfit.longHair ? 0xc0483f : 0xa8564a;
  const blush = blend(skin, 0xf07058, outfit.longHair ? 0.3 : 0.16);
  return (around, along) => {
    const [turn, rise] = [(around / 180) * PI, (along - 0.5) * PI];
    const ahead = sin(turn) * cos(rise);
    if (ahead < 0.15) return skin;
    // Painted on from before it: along the round of the skull, level brows and lips would look bent.
    const x = SKULL[0] * cos(turn) * cos(rise);
    const y = SKULL[2] * sin(rise) * cos(PAINTED_FROM) - SKULL[1] * ahead * sin(PAINTED_FROM);
    const aside = abs(x);
    const [out, over] = [aside - 2.3, y + 1.3];
    if (far(out / 1.3, over / 1.15) < 1) {
      // Both eyes shine on the side of the light.
      if (far(x < 0 ? 0.3 - out : out + 0.3, over - 0.35) < 0.07) return 0xffffff;
      if (over > 0.66 - out * 0.1) return 0x2a1a14;
      const iris = far(out / 0.86, over / 1.05);
      return iris < 0.3 ? 0x180c08 : iris < 1 ? 0x6a4426 : 0xf6f0ea;
    }
    const browAt = 0.7 + (aside - 2.4) * slope - (aside - 2.2) ** 2 * bow;
    if (aside > 1.1 && aside < 3.7 && abs(y - browAt) < 0.19) return brow;
    if (beard && aside < 2.3 && (y < -5.1 || abs(y + 3.75 + aside * 0.3) < 0.3)) return beard;
    if (aside < 1.25 && abs(y + 4.6 - x * x * 0.3) < 0.18) return lips;
    if (aside < 0.42 && abs(y + 3) < 0.15) return shade(skin, 0.78);
    return far(aside - 3.3, (y + 3.1) * 1.3) < 1 ? blush : skin;
  };
}

/** Head, face, hair and what is worn on it. */
export function addHead(
  solid: Solid,
  bones: Skeleton,
  { side, front, up, size: bodySize }: Axes,
  outfit: Outfit,
): void {
  const size = bodySize * (outfit.bones ? 1.08 : LARGER);
  const middle = add(bones.head, up, (size - bodySize) * 3);
  const at = (x: number, y: number, z: number): Vector =>
    add(add(add(middle, side, x * size), front, y * size), up, z * size);
  const egg = (
    center: Vector,
    [x, y, z]: readonly [number, number, number],
    color: number,
    paint?: (around: number, along: number) => number,
    { gloss = 0.1, lift = 0, open = paint !== undefined } = {},
  ) =>
    solid.ball(center, scale(side, x * size), scale(front, y * size), scale(up, z * size), {
      color,
      paint,
      gloss,
      lift,
      open,
    });
  const [skin, hair] = [hex(outfit.skin), hex(outfit.hair)];
  egg(at(0, 0.4, 0), SKULL, skin, outfit.bones ? skull(skin) : face(outfit), { lift: 0.5, open: false });
  if (outfit.bones) return;
  if (outfit.beard)
    solid.limb(at(0, 4.4, -6.4), at(0, 5.4, -13), [2.8 * size, 2.4 * size, 0.8 * size], {
      color: hex(outfit.beard),
    });
  if (outfit.horns)
    for (const out of [-1, 1])
      solid.limb(at(out * 4, 1, 5), at(out * 9, 2, 12), [2 * size, 1.5 * size, 0.5 * size], {
        color: hex(outfit.horns),
      });
  if (outfit.helmet) {
    const [metal, trim] = [hex(outfit.helmet), hex(outfit.trim)];
    egg(
      at(0, -0.3, 0.8),
      [7.2, 7.7, 8.7],
      metal,
      (around, along) => {
        const aside = from(around, 90);
        if (aside < 46 && along < 0.63) return HOLE;
        if (along < 0.16) return HOLE;
        if (aside < 54 && along < 0.7) return trim;
        return aside < 5 || aside > 175 ? trim : metal;
      },
      { gloss: 0.8 },
    );
    const plume = hex(outfit.cape ?? outfit.top);
    solid.limb(at(0, -1, 9), at(0, -2, 13), [1.2 * size, 1.7 * size], { color: trim, gloss: 0.8 });
    solid.limb(at(0, -2, 13), at(0, -11, 8), [1.8 * size, 2.6 * size, 1 * size], { color: plume });
    return;
  }
  // The hairline runs from the brow to behind the ears.
  egg(at(0, -0.7, 0.9), [6.8, 7.2, 8.2], hair, (around, along) => {
    const aside = from(around, 90);
    if (aside < 62 && along < 0.7 - aside * 0.0012) return HOLE;
    if (aside < 105 && along < 0.36) return HOLE;
    return around % 18 < 4 ? shade(hair, 1.35) : hair;
  });
  if (outfit.longHair) {
    const low: Vector = unit(add(up, [0, 0, 1], 0.6));
    const end = add(at(0, -8, -6), low, -20 * size);
    solid.limb(at(0, -4.5, 0), end, [5.6 * size, 5.4 * size, 4.4 * size, 1.6 * size], {
      color: hair,
      folds: [0.4, 5],
    });
    for (const out of [-1, 1])
      solid.limb(at(out * 5.8, 1.6, 1), at(out * 6.2, 2.2, -11), [1.5 * size, 1.5 * size, 0.6 * size], {
        color: hair,
      });
    egg(at(0, -3, 8.6), [3.6, 3.4, 3], hair);
    solid.limb(at(-6, -3, 9), at(6, -3, 9), [0.7 * size], { color: hex(outfit.trim), gloss: 0.9 });
  } else if (outfit.cap) {
    const cap = hex(outfit.cap);
    solid.limb(at(0, -0.8, 7), at(0, -1.6, 13), [4.8 * size, 4.4 * size, 3.6 * size], {
      color: cap,
      paint: (_a, along) => (along < 0.4 ? hex(outfit.trim) : cap),
    });
  } else {
    egg(at(0, -2.2, 9.6), [2.7, 2.7, 2.9], hair);
    solid.limb(at(-1.6, -2.2, 8), at(1.6, -2.2, 8), [1.5 * size], { color: hex(outfit.trim) });
  }
}
