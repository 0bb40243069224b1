import type { Pen } from '../art';
import { hex, shade } from './colors';
import { ROOM } from './person';
import type { ActionLetter } from './rig';
import { type Ring, Solid, type Surface } from './solid';
import { add, cross, minus, scale, unit, type Vector } from './vectors';

/** An animal on four legs, or a snake when it has none. */
export interface BeastLook {
  length: number;
  height: number;
  bulk: number;
  fur: string;
  belly: string;
  antlers?: string;
  horns?: string;
  /** A pig's, which has its snout and its bristles, too. */
  tusks?: string;
  /** Stripes or spots on the back. */
  marks?: string;
  tail: 'short' | 'long';
  snout: number;
  /** How large its head is, beside its body, and the ears beside that. */
  head?: number;
  ears?: number;
  eyes?: string;
  isSnake?: boolean;
}

const { abs, sin, cos, hypot, PI, min, max } = Math;

/** Strands of hair along a shape, some lighter, some darker. */
function strand(color: number, around: number, along: number): number {
  const row = Math.floor(around / 5);
  const place = along * 12 + ((row * 0.37) % 1);
  const value = sin(row * 12.99 + Math.floor(place) * 78.23) * 43_758.55;
  // Each is lighter towards its end.
  return shade(color, 0.8 + (value - Math.floor(value)) * 0.22 + (place % 1) * 0.2);
}

const hairy = (color: number): Surface => ({
  color,
  paint: (around, along) => strand(color, around, along),
});

/** What a moment of an action does to an animal. */
function motion(action: ActionLetter, t: number) {
  const swing = sin(t * 2 * PI);
  const still = { stride: 0, bounce: 0, head: 0, lunge: 0, fallen: 0, wave: t * 2 * PI };
  switch (action) {
    case 'w':
      return { ...still, stride: swing * 0.55, bounce: cos(t * 4 * PI) * 1.1, head: cos(t * 4 * PI) * 1.4 };
    case 'r':
      return { ...still, stride: swing * 0.95, bounce: cos(t * 4 * PI) * 3, head: 1 };
    case 'a':
      return {
        ...still,
        lunge: sin(t * PI) * 15,
        head: -sin(t * PI) * 6,
        stride: sin(t * PI) * 0.4,
        wave: 0,
      };
    case 'c':
      return { ...still, head: sin(t * PI) * 9, wave: 0 };
    case 'h':
      return { ...still, lunge: -sin(t * PI) * 7, head: sin(t * PI) * 4, wave: 0 };
    case 'd':
      return { ...still, fallen: (1 - cos(PI * min(t / 0.85, 1))) / 2, wave: 0 };
    default:
      return { ...still, bounce: swing * 0.5, head: swing * 1.1 };
  }
}

/**
 * Draws an animal with its foot point at the pen's origin. Its body may stand aside of where it looks, by parts of the
 * angle between two directions.
 */
export function drawBeast(
  pen: Pen,
  beast: BeastLook,
  action: ActionLetter,
  t: number,
  direction: number,
  zoom = 1,
  aside = 0,
): void {
  const solid = new Solid(direction - aside, ROOM, zoom);
  const move = motion(action, t);
  if (beast.isSnake) addSnake(solid, beast, move);
  else addBeast(solid, beast, move, (aside * PI) / 4);
  solid.draw(pen);
}

function addBeast(solid: Solid, beast: BeastLook, move: ReturnType<typeof motion>, turned: number): void {
  const { length, height, bulk } = beast;
  const { stride, bounce, head, lunge, fallen } = move;
  const roll = (fallen * PI) / 2.1;
  const turn = ([x, y, z]: Vector): Vector => [
    x * cos(roll) + z * sin(roll),
    y,
    z * cos(roll) - x * sin(roll),
  ];
  const at = (x: number, y: number, z: number): Vector => {
    const point = turn([x, y + lunge, z + bounce * (1 - fallen)]);
    return [point[0] - fallen * height * 0.35, point[1], point[2] + fallen * bulk * 0.5];
  };
  const [fur, belly] = [hex(beast.fur), hex(beast.belly)];
  const marks = beast.marks ? hex(beast.marks) : fur;
  const ridge = shade(fur, beast.tusks ? 0.55 : 0.8);
  const coat: Surface = {
    color: fur,
    folds: [0.14, 11],
    paint(around, along) {
      // Below is the belly, above the marks of the back.
      const below = abs(((around - 270 + 540) % 360) - 180);
      if (below < 48) return strand(belly, around, along);
      const row = along * 11;
      const spot = (around * 0.052 + Math.floor(row) * 0.5) % 1;
      if (beast.marks && below > 100 && ((row % 1) - 0.5) ** 2 + (spot - 0.5) ** 2 < 0.058) return marks;
      return strand(below > 150 ? ridge : fur, around, along);
    },
  };
  const body = height * 0.68;
  const half = length / 2;
  const ring = (y: number, z: number, wide: number, tall: number): Ring => ({
    at: at(0, y * half, body + z * bulk),
    side: turn([wide * bulk * 0.5, 0, 0]),
    front: turn([0, 0, tall * bulk * 0.5]),
  });
  solid.loft(
    [
      ring(-0.98, 0.12, 0.1, 0.1),
      ring(-0.92, 0.1, 0.6, 0.66),
      ring(-0.7, 0.04, 0.94, 1.08),
      ring(-0.3, 0.02, 0.84, 0.94),
      ring(0.12, -0.02, 0.92, 1.08),
      ring(0.5, 0, 1.02, 1.28),
      ring(0.8, 0.1, 0.8, 1.08),
      ring(1, 0.24, 0.46, 0.66),
      ring(1.08, 0.3, 0.1, 0.1),
    ],
    coat,
    18,
  );
  for (const [side, end, swing] of [
    [-1, 1, stride],
    [1, 1, -stride],
    [-1, -1, -stride],
    [1, -1, stride],
  ]) {
    const x = side * bulk * 0.3;
    const y = end * half * 0.68;
    const reach = sin(swing) * height * 0.3;
    const bend = end < 0 ? -height * 0.09 : height * 0.03;
    const hip = at(x, y, body * 0.98);
    const knee = at(x, y + reach * 0.4 - bend, body * 0.52);
    const hock = at(x, y + reach * 0.75 + bend, body * 0.26);
    const foot = at(x, y + reach, 2);
    solid.limb(hip, knee, [bulk * (end < 0 ? 0.34 : 0.28), bulk * 0.2, bulk * 0.15], hairy(fur));
    solid.limb(knee, hock, [bulk * 0.14, bulk * 0.1], { color: shade(fur, 0.9) });
    solid.limb(hock, foot, [bulk * 0.1, bulk * 0.09], { color: shade(fur, 0.8) });
    solid.limb(foot, at(x, y + reach + bulk * 0.16, 1.6), [bulk * 0.12], { color: shade(fur, 0.45) });
  }
  const rump = at(0, -half * 0.92, body + bulk * 0.2);
  if (beast.tail === 'long') {
    const sway = sin(move.wave) * 4;
    const middle = at(sway * 0.5, -half * 1.3, body);
    solid.limb(rump, middle, [bulk * 0.12, bulk * 0.2], hairy(fur));
    solid.limb(middle, at(sway, -half * 1.62, body * 0.62), [bulk * 0.21, bulk * 0.17, bulk * 0.05], {
      color: fur,
      paint: (around, along) => strand(along > 0.62 ? belly : fur, around, along),
    });
  } else {
    solid.limb(rump, at(0, -half * 1.12, body + bulk * 0.12), [bulk * 0.13, bulk * 0.08], { color: belly });
  }
  addBeastHead(solid, beast, at, body, half, head, turned);
}

function addBeastHead(
  solid: Solid,
  beast: BeastLook,
  at: (x: number, y: number, z: number) => Vector,
  body: number,
  half: number,
  nod: number,
  turned: number,
): void {
  const { bulk, height, snout, ears = 1 } = beast;
  const [fur, belly] = [hex(beast.fur), hex(beast.belly)];
  const top = height + nod;
  const y = half * 1.28;
  const size = bulk * (beast.head ?? 0.4);
  // The head's own places, in its own size: to its right, ahead and up.
  const on = (right: number, ahead: number, up: number): Vector =>
    at(
      (right * cos(turned) + ahead * sin(turned)) * size,
      y + (ahead * cos(turned) - right * sin(turned)) * size,
      top + up * size,
    );
  const r = (...radii: number[]) => radii.map((radius) => radius * size);
  const long = 0.7 + snout / size;
  solid.limb(
    at(0, half * 0.74, body + bulk * 0.12),
    on(0, -0.3, -0.25),
    [bulk * 0.5, bulk * 0.42, size * 0.86],
    { ...hairy(fur), folds: [0.2, 7] },
  );
  // Light cheeks and throat below the eyes.
  solid.limb(on(0, 0, -0.04), on(0, 0, 0.04), r(0.92), {
    color: fur,
    lift: 0.25,
    paint: (around, along) => strand(along < 0.46 ? belly : fur, around, along),
  });
  solid.limb(on(0, 0.5, -0.24), on(0, long, -0.38), r(0.6, 0.46, 0.34), { color: belly, lift: 0.25 });
  solid.limb(on(0, 0.6, 0.08), on(0, long, -0.2), r(0.5, 0.4, 0.28), { color: fur, lift: 0.25 });
  const nose = on(0, long + 0.2, -0.2);
  if (beast.tusks) {
    const disc = on(0, long + 0.26, -0.36);
    const axis = (right: number, ahead: number, up: number) =>
      minus(on(right, long + 0.26 + ahead, up - 0.36), disc);
    const color = shade(belly, 1.2);
    solid.ball(disc, axis(0.36, 0, 0), axis(0, 0.14, 0), axis(0, 0, 0.32), {
      color,
      // Two nostrils.
      paint: (around, along) =>
        hypot((abs(around - 90) - 22) / 13, (along - 0.5) / 0.12) < 1 ? 0x2c1a14 : color,
    });
  } else solid.limb(nose, nose, r(0.2), { color: 0x1c1410, gloss: 0.8 });
  for (const side of [-1, 1]) {
    solid.limb(on(side * 0.52, -0.15, 0.6), on(side * 0.8, -0.25, 0.8 + 0.8 * ears), r(0.36, 0.28, 0.04), {
      color: shade(fur, 0.75),
    });
    const eye = on(side * 0.5, 0.74, 0.12);
    solid.limb(eye, eye, r(0.18), { color: beast.eyes ? hex(beast.eyes) : 0x140c08, gloss: 1 });
    const pupil = on(side * 0.53, 0.86, 0.13);
    if (beast.eyes) solid.limb(pupil, pupil, r(0.1), { color: 0x140c08 });
    if (beast.tusks)
      solid.limb(on(side * 0.4, long - 0.3, -0.5), on(side * 0.62, long, 0.25), r(0.16, 0.03), {
        color: hex(beast.tusks),
      });
    if (beast.horns) {
      const tip = { color: hex(beast.horns) };
      solid.limb(on(side * 0.4, 0, 0.7), on(side * 1.2, 0.1, 0.9), r(0.22, 0.18), tip);
      solid.limb(on(side * 1.2, 0.1, 0.9), on(side * 1.4, 0.4, 1.6), r(0.18, 0.04), tip);
    }
    if (!beast.antlers) continue;
    const horn = { color: hex(beast.antlers) };
    const fork = (x: number, dy: number, z: number) => on((side * x) / size, (dy - 4) / size, z / size);
    solid.limb(fork(3, 0, 5), fork(9, -5, 15), [1.5, 1.3], horn);
    solid.limb(fork(9, -5, 15), fork(11, -1, 27), [1.3, 0.5], horn);
    solid.limb(fork(7, -3, 11), fork(8, 6, 18), [1.1, 0.4], horn);
    solid.limb(fork(10, -4, 19), fork(16, -8, 25), [1.1, 0.4], horn);
  }
}

/** A snake that has risen to strike. */
function addSnake(solid: Solid, beast: BeastLook, move: ReturnType<typeof motion>): void {
  const { length, height, bulk } = beast;
  const [skin, belly, marks] = [hex(beast.fur), hex(beast.belly), hex(beast.marks ?? beast.belly)];
  const up = 1 - move.fallen;
  const point = (s: number): Vector => {
    const rise = max(s - 0.62, 0) / 0.38;
    const ground = min(s, 0.62) / 0.62;
    return [
      sin(ground * 9 - move.wave) * length * 0.17 * (1 - rise * 0.9) * (0.4 + ground * 0.6),
      // In a bend from the ground up, then back a little, so that the hood is seen from above, too; fallen, straight on.
      (ground - 0.72 + 0.6 * up * rise * (1 - rise) ** 5) * length * 0.9 -
        up * rise * rise * (45 - rise * 30) +
        rise * (move.lunge + move.fallen * 24),
      bulk * 0.4 + (hypot(rise, 0.18) - 0.18) * 1.2 * (height + move.head) * up,
    ];
  };
  const rings: Ring[] = [];
  for (let i = 0; i <= 44; i++) {
    const s = i / 44;
    const along = unit(minus(point(min(s + 0.02, 1)), point(max(s - 0.02, 0))));
    const side = unit(cross(along, s > 0.64 ? [0, -up, 1.2 - up] : [0, 0, 1]));
    const width = bulk * 0.5 * min(s * 4 + 0.08, 1) * (s > 0.97 ? 0.6 : 1);
    // The hood spreads below the head.
    const hood = up * max(0, sin(((s - 0.74) / 0.2) * PI)) * (s > 0.74 && s < 0.94 ? 1.5 : 0);
    rings.push({
      at: point(s),
      side: scale(side, width * (1 + hood)),
      front: scale(cross(side, along), width * (1 - hood * 0.2)),
    });
  }
  solid.loft(
    rings,
    {
      color: skin,
      gloss: 0.5,
      paint: (around, along) => {
        const front = abs(((around - 90 + 540) % 360) - 180);
        if (front > 125) return (along * 60) % 1 < 0.2 ? shade(belly, 0.8) : belly;
        return (along * 14 + abs(front - 60) * 0.006) % 1 < 0.34 ? marks : skin;
      },
    },
    16,
  );
  const top = point(1);
  const nose = add(top, [0, 9, -2 * up]);
  solid.limb(top, nose, [bulk * 0.46, bulk * 0.42, bulk * 0.26], { color: skin, gloss: 0.5 });
  for (const side of [-1, 1]) {
    const eye = add(top, [side * bulk * 0.34, 5, bulk * 0.2]);
    solid.limb(eye, eye, [bulk * 0.11], { color: 0xffc830, gloss: 1 });
  }
  solid.limb(nose, add(nose, [0, 9, 1]), [0.6, 0.4], { color: 0xc0202a });
}
