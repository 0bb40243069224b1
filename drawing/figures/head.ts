import { hex, shade } from './colors';
import type { Axes, Outfit } from './outfit';
import type { Skeleton } from './rig';
import { HOLE, type Solid, type Surface } from './solid';
import { add, scale, unit, type Vector } from './vectors';

/** Heads are drawn larger than real ones, so that players can recognise faces. */
const LARGER = 1.24;

/** Half the size of a head: from its middle to its side, to its front and up. */
const SKULL = [5.9, 6.4, 7.6] as const;
/** The face is painted as it looks from this angle above the eyes, in radians. */
const PAINTED_FROM = 0.36;

const { abs, cos, sin, PI } = Math;

type Paint = (around: number, along: number) => number;

/** The angle between two directions, in degrees from 0 to 180. */
const angleBetween = (a: number, b: number) => abs(((a - b + 540) % 360) - 180);

/** The square of the distance from the origin. It is faster than the distance itself. */
const squareDistance = (x: number, y: number): number => x * x + y * y;

/** Mixes two colours: `share` 0 gives the first, 1 the second. */
function blend(a: number, b: number, share: number): number {
  const part = (shift: number) =>
    Math.round(((a >> shift) & 255) * (1 - share) + ((b >> shift) & 255) * share) << shift;
  return part(16) | part(8) | part(0);
}

/** The face of a skeleton: eye sockets, nose and teeth. */
function skullFace(bone: number): Paint {
  return (around, along) => {
    const aside = angleBetween(around, 90);
    const isEye = squareDistance((aside - 27) / 17, (along - 0.54) / 0.1) < 1;
    if (isEye) return 0x140c08;
    const isNose = aside < (0.45 - along) * 90 && along > 0.36;
    if (isNose) return 0x2a1c10;
    const isTooth = along > 0.2 && along < 0.27 && aside < 40 && around % 12 < 5;
    return isTooth ? 0x3a2c1c : bone;
  };
}

/** The colour of a point in an eye, or -1 outside it. `out` and `over` are distances from the middle of the eye. */
function eyeAt(out: number, over: number, isLeft: boolean): number {
  if (squareDistance(out / 1.3, over / 1.15) >= 1) return -1;
  // Both eyes have their white spot on the left, where the light comes from.
  const fromSpot = isLeft ? 0.3 - out : out + 0.3;
  if (squareDistance(fromSpot, over - 0.35) < 0.07) return 0xffffff;
  const isLid = over > 0.66 - out * 0.1;
  if (isLid) return 0x2a1a14;
  const fromMiddle = squareDistance(out / 0.86, over / 1.05);
  if (fromMiddle < 0.3) return 0x180c08;
  return fromMiddle < 1 ? 0x6a4426 : 0xf6f0ea;
}

/** Paints a face on the front of a head. */
function face(outfit: Outfit): Paint {
  const skin = hex(outfit.skin);
  const hair = hex(outfit.hair);
  const beard = outfit.beard && hex(outfit.beard);
  const brow = shade(hair, 0.9);
  // Horned monsters look angry: their eyebrows are slanting. All others have curved ones.
  const browSlope = outfit.horns ? 0.42 : 0;
  const browCurve = outfit.horns ? 0 : 0.13;
  const lips = outfit.longHair ? 0xc0483f : 0xa8564a;
  const blush = blend(skin, 0xf07058, outfit.longHair ? 0.3 : 0.16);
  return (around, along) => {
    const turn = (around / 180) * PI;
    const rise = (along - 0.5) * PI;
    const ahead = sin(turn) * cos(rise);
    if (ahead < 0.15) return skin;
    // Find the point in a flat picture of the face. On the round surface, straight lines would look bent.
    const x = SKULL[0] * cos(turn) * cos(rise);
    const y = SKULL[2] * sin(rise) * cos(PAINTED_FROM) - SKULL[1] * ahead * sin(PAINTED_FROM);
    const aside = abs(x);
    const eye = eyeAt(aside - 2.3, y + 1.3, x < 0);
    if (eye >= 0) return eye;
    const browHeight = 0.7 + (aside - 2.4) * browSlope - (aside - 2.2) ** 2 * browCurve;
    if (aside > 1.1 && aside < 3.7 && abs(y - browHeight) < 0.19) return brow;
    if (beard && aside < 2.3 && (y < -5.1 || abs(y + 3.75 + aside * 0.3) < 0.3)) return beard;
    const isMouth = aside < 1.25 && abs(y + 4.6 - x * x * 0.3) < 0.18;
    if (isMouth) return lips;
    const isNose = aside < 0.42 && abs(y + 3) < 0.15;
    if (isNose) return shade(skin, 0.78);
    return squareDistance(aside - 3.3, (y + 3.1) * 1.3) < 1 ? blush : skin;
  };
}

/** Adds the parts of a head. Points are given from its middle: to the right, forward and up. */
class HeadBuilder {
  private readonly size: number;
  private readonly middle: Vector;

  constructor(
    private readonly solid: Solid,
    bones: Skeleton,
    private readonly axes: Axes,
    private readonly outfit: Outfit,
  ) {
    this.size = axes.size * (outfit.bones ? 1.08 : LARGER);
    this.middle = add(bones.head, axes.up, (this.size - axes.size) * 3);
  }

  addAll(): void {
    const { outfit } = this;
    const skin = hex(outfit.skin);
    const paint = outfit.bones ? skullFace(skin) : face(outfit);
    this.egg([0, 0.4, 0], SKULL, { color: skin, paint, gloss: 0.1, lift: 0.5 });
    if (outfit.bones) return;
    if (outfit.beard) this.limb([0, 4.4, -6.4], [0, 5.4, -13], [2.8, 2.4, 0.8], { color: hex(outfit.beard) });
    if (outfit.horns) this.addHorns(hex(outfit.horns));
    if (outfit.helmet) {
      this.addHelmet(hex(outfit.helmet));
      return;
    }
    this.addHair();
    if (outfit.longHair) this.addLongHair();
    else if (outfit.cap) this.addCap(hex(outfit.cap));
    else this.addTopknot();
  }

  private addHorns(color: number): void {
    for (const side of [-1, 1]) this.limb([side * 4, 1, 5], [side * 9, 2, 12], [2, 1.5, 0.5], { color });
  }

  private addHelmet(metal: number): void {
    const { outfit } = this;
    const trim = hex(outfit.trim);
    this.egg([0, -0.3, 0.8], [7.2, 7.7, 8.7], {
      color: metal,
      gloss: 0.8,
      open: true,
      paint(around, along) {
        const aside = angleBetween(around, 90);
        if (aside < 46 && along < 0.63) return HOLE;
        if (along < 0.16) return HOLE;
        if (aside < 54 && along < 0.7) return trim;
        return aside < 5 || aside > 175 ? trim : metal;
      },
    });
    const plume = hex(outfit.cape ?? outfit.top);
    this.limb([0, -1, 9], [0, -2, 13], [1.2, 1.7], { color: trim, gloss: 0.8 });
    this.limb([0, -2, 13], [0, -11, 8], [1.8, 2.6, 1], { color: plume });
  }

  /** Hair on the head. It leaves the face and the ears free. */
  private addHair(): void {
    const hair = hex(this.outfit.hair);
    this.egg([0, -0.7, 0.9], [6.8, 7.2, 8.2], {
      color: hair,
      gloss: 0.1,
      open: true,
      paint(around, along) {
        const aside = angleBetween(around, 90);
        if (aside < 62 && along < 0.7 - aside * 0.0012) return HOLE;
        if (aside < 105 && along < 0.36) return HOLE;
        return around % 18 < 4 ? shade(hair, 1.35) : hair;
      },
    });
  }

  /** Hair that falls down the back and beside the face, and a bun with a hairpin. */
  private addLongHair(): void {
    const { size, outfit } = this;
    const color = hex(outfit.hair);
    const down: Vector = unit(add(this.axes.up, [0, 0, 1], 0.6));
    const end = add(this.at([0, -8, -6]), down, -20 * size);
    this.solid.limb(this.at([0, -4.5, 0]), end, [5.6 * size, 5.4 * size, 4.4 * size, 1.6 * size], {
      color,
      folds: [0.4, 5],
    });
    for (const side of [-1, 1])
      this.limb([side * 5.8, 1.6, 1], [side * 6.2, 2.2, -11], [1.5, 1.5, 0.6], { color });
    this.egg([0, -3, 8.6], [3.6, 3.4, 3], { color, gloss: 0.1 });
    this.limb([-6, -3, 9], [6, -3, 9], [0.7], { color: hex(outfit.trim), gloss: 0.9 });
  }

  private addCap(cap: number): void {
    const trim = hex(this.outfit.trim);
    this.limb([0, -0.8, 7], [0, -1.6, 13], [4.8, 4.4, 3.6], {
      color: cap,
      paint: (_around, along) => (along < 0.4 ? trim : cap),
    });
  }

  private addTopknot(): void {
    const { outfit } = this;
    this.egg([0, -2.2, 9.6], [2.7, 2.7, 2.9], { color: hex(outfit.hair), gloss: 0.1 });
    this.limb([-1.6, -2.2, 8], [1.6, -2.2, 8], [1.5], { color: hex(outfit.trim) });
  }

  private at([right, forward, up]: Vector): Vector {
    const { axes, size } = this;
    return add(
      add(add(this.middle, axes.side, right * size), axes.front, forward * size),
      axes.up,
      up * size,
    );
  }

  private limb(from: Vector, to: Vector, radii: readonly number[], surface: Surface): void {
    const sizes = radii.map((radius) => radius * this.size);
    this.solid.limb(this.at(from), this.at(to), sizes, surface);
  }

  /** Adds an egg. `half` is half its size: to the side, to the front and up. */
  private egg(at: Vector, half: readonly [number, number, number], surface: Surface): void {
    const { axes, size } = this;
    const [side, front, up] = half;
    this.solid.ball(
      this.at(at),
      scale(axes.side, side * size),
      scale(axes.front, front * size),
      scale(axes.up, up * size),
      surface,
    );
  }
}

/** Adds a head with its face, and its hair, helmet or cap. */
export function addHead(solid: Solid, bones: Skeleton, axes: Axes, outfit: Outfit): void {
  new HeadBuilder(solid, bones, axes, outfit).addAll();
}
