import type { Pen } from '../art';
import { hex, shade } from './colors';
import { ROOM } from './person';
import type { ActionLetter } from './rig';
import { type Ring, Solid, type Surface } from './solid';
import { add, cross, minus, scale, unit, type Vector } from './vectors';

/** The look of an animal with four legs, or of a snake. Sizes are in pixels. */
export interface BeastLook {
  length: number;
  height: number;
  /** Thickness of the body. */
  bulk: number;
  fur: string;
  belly: string;
  /** Colour of the antlers. Animals without this colour have none; the same holds for horns and tusks. */
  antlers?: string;
  horns?: string;
  /** An animal with tusks is a pig: it also has a flat snout and a dark back. */
  tusks?: string;
  /** Colour of the spots on the back. */
  marks?: string;
  tail: 'short' | 'long';
  snout: number;
  /** Size of the head, as a share of `bulk`. */
  head?: number;
  /** Length of the ears; 1 is usual. */
  ears?: number;
  eyes?: string;
  isSnake?: boolean;
}

/** How an animal moves at one moment of an action. */
interface Motion {
  /** How far the legs swing. */
  stride: number;
  /** How far the body rises. */
  bounce: number;
  /** How far the head rises. */
  head: number;
  /** How far the body moves forward. */
  lunge: number;
  /** 0 for an animal that stands, 1 for one that lies on its side. */
  fallen: number;
  /** The phase of the tail's or the snake's movement, in radians. */
  wave: number;
}

/** Finds a place in the picture of the body: to the right, forward and up from the point between the feet. */
type Place = (right: number, forward: number, up: number) => Vector;

const NOSE = 0x1c1410;
const PUPIL = 0x140c08;

const { abs, sin, cos, hypot, PI, min, max } = Math;

/** Colours a point like hair: short strands, some lighter, some darker. Each is lighter at its end. */
function strand(color: number, around: number, along: number): number {
  const row = Math.floor(around / 5);
  const place = along * 12 + ((row * 0.37) % 1);
  const value = sin(row * 12.99 + Math.floor(place) * 78.23) * 43_758.55;
  return shade(color, 0.8 + (value - Math.floor(value)) * 0.22 + (place % 1) * 0.2);
}

const hairy = (color: number): Surface => ({
  color,
  paint: (around, along) => strand(color, around, along),
});

/** The motion at a time from 0 to 1 of an action. */
function motion(action: ActionLetter, t: number): Motion {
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
 * Draws an animal. The point between its feet is at the pen's origin. Its head looks in `direction`; `aside` turns its
 * body away from there, where 1 is the angle between two directions.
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

/** Adds an animal with four legs. `headTurn` is the angle between its body and its head. */
function addBeast(solid: Solid, beast: BeastLook, move: Motion, headTurn: number): void {
  const { height, bulk } = beast;
  const { bounce, lunge, fallen } = move;
  // A dead animal has rolled on its side.
  const roll = (fallen * PI) / 2.1;
  const turn = ([x, y, z]: Vector): Vector => [
    x * cos(roll) + z * sin(roll),
    y,
    z * cos(roll) - x * sin(roll),
  ];
  const at: Place = (x, y, z) => {
    const point = turn([x, y + lunge, z + bounce * (1 - fallen)]);
    return [point[0] - fallen * height * 0.35, point[1], point[2] + fallen * bulk * 0.5];
  };
  addBody(solid, beast, at, turn);
  addLegs(solid, beast, at, move.stride);
  addTail(solid, beast, at, move.wave);
  addHead(solid, beast, at, { nod: move.head, turn: headTurn });
}

/** Height of the middle of the body. */
const bodyHeight = ({ height }: BeastLook): number => height * 0.68;

function addBody(solid: Solid, beast: BeastLook, at: Place, turn: (point: Vector) => Vector): void {
  const { length, bulk } = beast;
  const ring = (y: number, z: number, wide: number, tall: number): Ring => ({
    at: at(0, (y * length) / 2, bodyHeight(beast) + z * bulk),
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
    coatOf(beast),
    18,
  );
}

/** The fur of the body: a light belly, spots on the back, and a dark line along the spine. */
function coatOf(beast: BeastLook): Surface {
  const fur = hex(beast.fur);
  const belly = hex(beast.belly);
  const marks = beast.marks ? hex(beast.marks) : fur;
  const spine = shade(fur, beast.tusks ? 0.55 : 0.8);
  return {
    color: fur,
    folds: [0.14, 11],
    paint(around, along) {
      // Degrees from the lowest point of the body.
      const fromBelow = abs(((around - 270 + 540) % 360) - 180);
      if (fromBelow < 48) return strand(belly, around, along);
      const row = along * 11;
      const column = (around * 0.052 + Math.floor(row) * 0.5) % 1;
      const isSpot = ((row % 1) - 0.5) ** 2 + (column - 0.5) ** 2 < 0.058;
      if (beast.marks && fromBelow > 100 && isSpot) return marks;
      return strand(fromBelow > 150 ? spine : fur, around, along);
    },
  };
}

function addLegs(solid: Solid, beast: BeastLook, at: Place, stride: number): void {
  const { length, height, bulk } = beast;
  const fur = hex(beast.fur);
  const body = bodyHeight(beast);
  // Side (-1 left), end (1 front) and swing of each leg.
  for (const [side, end, swing] of [
    [-1, 1, stride],
    [1, 1, -stride],
    [-1, -1, -stride],
    [1, -1, stride],
  ]) {
    const x = side * bulk * 0.3;
    const y = ((end * length) / 2) * 0.68;
    const reach = sin(swing) * height * 0.3;
    const bend = end < 0 ? -height * 0.09 : height * 0.03;
    const hip = at(x, y, body * 0.98);
    const knee = at(x, y + reach * 0.4 - bend, body * 0.52);
    const ankle = at(x, y + reach * 0.75 + bend, body * 0.26);
    const foot = at(x, y + reach, 2);
    solid.limb(hip, knee, [bulk * (end < 0 ? 0.34 : 0.28), bulk * 0.2, bulk * 0.15], hairy(fur));
    solid.limb(knee, ankle, [bulk * 0.14, bulk * 0.1], { color: shade(fur, 0.9) });
    solid.limb(ankle, foot, [bulk * 0.1, bulk * 0.09], { color: shade(fur, 0.8) });
    solid.limb(foot, at(x, y + reach + bulk * 0.16, 1.6), [bulk * 0.12], { color: shade(fur, 0.45) });
  }
}

function addTail(solid: Solid, beast: BeastLook, at: Place, wave: number): void {
  const { bulk } = beast;
  const half = beast.length / 2;
  const fur = hex(beast.fur);
  const belly = hex(beast.belly);
  const body = bodyHeight(beast);
  const root = at(0, -half * 0.92, body + bulk * 0.2);
  if (beast.tail === 'short') {
    solid.limb(root, at(0, -half * 1.12, body + bulk * 0.12), [bulk * 0.13, bulk * 0.08], { color: belly });
    return;
  }
  const sway = sin(wave) * 4;
  const middle = at(sway * 0.5, -half * 1.3, body);
  solid.limb(root, middle, [bulk * 0.12, bulk * 0.2], hairy(fur));
  solid.limb(middle, at(sway, -half * 1.62, body * 0.62), [bulk * 0.21, bulk * 0.17, bulk * 0.05], {
    color: fur,
    paint: (around, along) => strand(along > 0.62 ? belly : fur, around, along),
  });
}

/** Adds neck and head. `nod` is how far the head rises, `turn` the angle between body and head. */
function addHead(
  solid: Solid,
  beast: BeastLook,
  at: Place,
  { nod, turn }: { nod: number; turn: number },
): void {
  const { bulk, height, snout } = beast;
  const half = beast.length / 2;
  const fur = hex(beast.fur);
  const belly = hex(beast.belly);
  const top = height + nod;
  const y = half * 1.28;
  const size = bulk * (beast.head ?? 0.4);
  // A place in the head, in head sizes from its middle.
  const on: Place = (right, ahead, up) =>
    at(
      (right * cos(turn) + ahead * sin(turn)) * size,
      y + (ahead * cos(turn) - right * sin(turn)) * size,
      top + up * size,
    );
  const sized = (...radii: number[]) => radii.map((radius) => radius * size);
  const long = 0.7 + snout / size;
  const neck = at(0, half * 0.74, bodyHeight(beast) + bulk * 0.12);
  solid.limb(neck, on(0, -0.3, -0.25), [bulk * 0.5, bulk * 0.42, size * 0.86], {
    ...hairy(fur),
    folds: [0.2, 7],
  });
  // The skull. Cheeks and throat are light.
  solid.limb(on(0, 0, -0.04), on(0, 0, 0.04), sized(0.92), {
    color: fur,
    lift: 0.25,
    paint: (around, along) => strand(along < 0.46 ? belly : fur, around, along),
  });
  // The lower and the upper jaw.
  solid.limb(on(0, 0.5, -0.24), on(0, long, -0.38), sized(0.6, 0.46, 0.34), { color: belly, lift: 0.25 });
  solid.limb(on(0, 0.6, 0.08), on(0, long, -0.2), sized(0.5, 0.4, 0.28), { color: fur, lift: 0.25 });
  const nose = on(0, long + 0.2, -0.2);
  if (beast.tusks) addPigSnout(solid, on, long, shade(belly, 1.2));
  else solid.limb(nose, nose, sized(0.2), { color: NOSE, gloss: 0.8 });
  for (const side of [-1, 1]) {
    addEarAndEye(solid, beast, on, side, size);
    if (beast.tusks) {
      solid.limb(on(side * 0.4, long - 0.3, -0.5), on(side * 0.62, long, 0.25), sized(0.16, 0.03), {
        color: hex(beast.tusks),
      });
    }
    if (beast.horns) {
      const horn = { color: hex(beast.horns) };
      solid.limb(on(side * 0.4, 0, 0.7), on(side * 1.2, 0.1, 0.9), sized(0.22, 0.18), horn);
      solid.limb(on(side * 1.2, 0.1, 0.9), on(side * 1.4, 0.4, 1.6), sized(0.18, 0.04), horn);
    }
    if (beast.antlers) addAntler(solid, on, side, size, hex(beast.antlers));
  }
}

/** The flat, round end of a pig's snout, with two nostrils. */
function addPigSnout(solid: Solid, on: Place, long: number, color: number): void {
  const middle = on(0, long + 0.26, -0.36);
  const axis = (right: number, ahead: number, up: number) =>
    minus(on(right, long + 0.26 + ahead, up - 0.36), middle);
  solid.ball(middle, axis(0.36, 0, 0), axis(0, 0.14, 0), axis(0, 0, 0.32), {
    color,
    paint(around, along) {
      const isNostril = hypot((abs(around - 90) - 22) / 13, (along - 0.5) / 0.12) < 1;
      return isNostril ? 0x2c1a14 : color;
    },
  });
}

/** `side` is -1 for the left and 1 for the right side. */
function addEarAndEye(solid: Solid, beast: BeastLook, on: Place, side: number, size: number): void {
  const { ears = 1 } = beast;
  const sized = (...radii: number[]) => radii.map((radius) => radius * size);
  const tip = on(side * 0.8, -0.25, 0.8 + 0.8 * ears);
  solid.limb(on(side * 0.52, -0.15, 0.6), tip, sized(0.36, 0.28, 0.04), {
    color: shade(hex(beast.fur), 0.75),
  });
  const eye = on(side * 0.5, 0.74, 0.12);
  solid.limb(eye, eye, sized(0.18), { color: beast.eyes ? hex(beast.eyes) : PUPIL, gloss: 1 });
  const pupil = on(side * 0.53, 0.86, 0.13);
  if (beast.eyes) solid.limb(pupil, pupil, sized(0.1), { color: PUPIL });
}

/** An antler with four points. */
function addAntler(solid: Solid, on: Place, side: number, size: number, color: number): void {
  const point = (x: number, y: number, z: number) => on((side * x) / size, (y - 4) / size, z / size);
  solid.limb(point(3, 0, 5), point(9, -5, 15), [1.5, 1.3], { color });
  solid.limb(point(9, -5, 15), point(11, -1, 27), [1.3, 0.5], { color });
  solid.limb(point(7, -3, 11), point(8, 6, 18), [1.1, 0.4], { color });
  solid.limb(point(10, -4, 19), point(16, -8, 25), [1.1, 0.4], { color });
}

/** Adds a snake that has raised its head to bite. */
function addSnake(solid: Solid, beast: BeastLook, move: Motion): void {
  const { length, height, bulk } = beast;
  const skin = hex(beast.fur);
  const belly = hex(beast.belly);
  const marks = hex(beast.marks ?? beast.belly);
  // 1 while the head is raised, 0 when the snake lies dead on the ground.
  const up = 1 - move.fallen;
  /** A point of the body: `s` is 0 at the tail and 1 at the head. */
  const point = (s: number): Vector => {
    // How far the point lies along the raised part, and along the part on the ground.
    const rise = max(s - 0.62, 0) / 0.38;
    const ground = min(s, 0.62) / 0.62;
    return [
      sin(ground * 9 - move.wave) * length * 0.17 * (1 - rise * 0.9) * (0.4 + ground * 0.6),
      // The raised part bends backwards, which shows the hood from above, too. A dead snake lies straight.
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
    // The wide hood behind the head.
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
