import type { Axes, Outfit } from './outfit';
import type { Joint, Skeleton } from './rig';
import { add, HOLE, hex, type Solid, scale, shade, unit } from './solid';

/** Heads are drawn larger than life, so that faces can be told from afar. */
const LARGER = 1.24;

const from = (angle: number, to: number) => Math.abs(((angle - to + 540) % 360) - 180);

/** A face on a head's surface, by the place there. */
function face(skin: number, hair: number, isBone: boolean): (around: number, along: number) => number {
  return (around, along) => {
    const aside = from(around, 90);
    const eye = Math.abs(aside - 27);
    if (isBone) {
      if (eye < 15 && along > 0.44 && along < 0.62) return 0x140c08;
      if (aside < 6 && along > 0.36 && along < 0.43) return 0x2a1c10;
      return along > 0.2 && along < 0.27 && aside < 40 && around % 12 < 5 ? 0x3a2c1c : skin;
    }
    const open = Math.hypot(eye / 13, (along - 0.52) / 0.052);
    if (open < 1) {
      const iris = Math.hypot(eye / 8.5, (along - 0.52) / 0.05);
      if (Math.hypot(eye / 3, (along - 0.545) / 0.013) < 1) return 0xffffff;
      return iris < 0.6 ? 0x180c08 : iris < 1 ? 0x6a4426 : 0xf0e8e0;
    }
    if (open < 1.3 && along > 0.52) return 0x2a1a14;
    // Seen from above, what is level looks bent: the brows rise towards the middle against it.
    if (eye < 14 && Math.abs(along - 0.612 - (27 - aside) * 0.0004) < 0.011) return shade(hair, 0.9);
    if (aside < 13 && Math.abs(along - 0.29 - aside * 0.0018) < 0.014) return 0xa8564a;
    if (aside < 6 && along > 0.37 && along < 0.5) return shade(skin, 1.1);
    if (aside < 9 && along > 0.345 && along < 0.37) return shade(skin, 0.72);
    // The chin would lie in the shadow of the face.
    return along < 0.5 ? shade(skin, 1 + (0.5 - along) * 0.9) : skin;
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
  const at = (x: number, y: number, z: number): Joint =>
    add(add(add(middle, side, x * size), front, y * size), up, z * size);
  const egg = (
    center: Joint,
    [x, y, z]: readonly [number, number, number],
    color: number,
    paint?: (around: number, along: number) => number,
    gloss = 0.1,
  ) =>
    solid.ball(center, scale(side, x * size), scale(front, y * size), scale(up, z * size), {
      color,
      paint,
      gloss,
      open: paint !== undefined,
    });
  const [skin, hair] = [hex(outfit.skin), hex(outfit.hair)];
  egg(at(0, 0.4, 0), [5.9, 6.4, 7.6], skin, face(skin, hair, outfit.bones ?? false));
  if (outfit.bones) return;
  if (outfit.beard)
    solid.limb(at(0, 5.2, -4.6), at(0, 5.6, -12), [3 * size, 2.4 * size, 0.8 * size], {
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
      0.8,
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
    const low: Joint = unit(add(up, [0, 0, 1], 0.6));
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
