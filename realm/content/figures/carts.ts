import type { Pen } from '../../../drawing/art';
import { type BeastLook, drawBeast } from '../../../drawing/figures/beast';
import { hex, shade } from '../../../drawing/figures/colors';
import { ROOM } from '../../../drawing/figures/person';
import { type ActionLetter, view } from '../../../drawing/figures/rig';
import { type Ring, Solid, type Surface } from '../../../drawing/figures/solid';
import type { Vector } from '../../../drawing/figures/vectors';

const { cos, sin, PI } = Math;

/** The colours of a cart. */
interface CartLook {
  wood: string;
  /** The cloth over the load. */
  cloth: string;
  /** The bands that hold the cloth, and the flag. */
  band: string;
}

/** How far the cart has moved in a frame. */
interface Motion {
  /** Angle of the wheels, in radians. */
  roll: number;
  /** How much higher the wagon is than at rest. */
  bounce: number;
}

/** Draws a frame of a cart. `progress` is the time since the action began, from 0 to 1. */
type DrawCart = (pen: Pen, letter: ActionLetter, progress: number, direction: number) => void;

const OX: BeastLook = {
  length: 46,
  height: 38,
  bulk: 25,
  fur: '#7a563a',
  belly: '#b49474',
  tail: 'short',
  snout: 8,
  horns: '#efe6cc',
  head: 0.42,
  ears: 0.3,
};
/** Distance between the middle of the wagon and the ox. */
const OX_DISTANCE = 48;

const WHEEL_RADIUS = 12;
const SPOKES = 6;
/** The rim of a wheel consists of straight parts. */
const RIM_PARTS = 14;

/** Adds a wheel that touches the ground at `x`, `y`. */
function addWheel(solid: Solid, [x, y]: readonly [number, number], roll: number, { wood }: CartLook): void {
  const middle: Vector = [x, y, WHEEL_RADIUS];
  const pointOnRim = (angle: number): Vector => [
    x,
    y + cos(angle) * WHEEL_RADIUS,
    WHEEL_RADIUS + sin(angle) * WHEEL_RADIUS,
  ];
  const rim: Surface = { color: shade(hex(wood), 0.6) };
  for (let i = 0; i < RIM_PARTS; i++) {
    const angle = (i / RIM_PARTS) * 2 * PI;
    solid.limb(pointOnRim(angle), pointOnRim(angle + (2 * PI) / RIM_PARTS), [1.8], rim);
  }
  const spoke: Surface = { color: shade(hex(wood), 1.25) };
  for (let i = 0; i < SPOKES; i++) solid.limb(middle, pointOnRim(roll + (i / SPOKES) * 2 * PI), [1.1], spoke);
  const hub: Surface = { color: hex('#d8a545'), gloss: 0.8 };
  solid.limb([x - 2, y, WHEEL_RADIUS], [x + 2, y, WHEEL_RADIUS], [3], hub);
}

/** A cross-section of the wagon: an upright ellipse with half its width and height. */
const section = (at: Vector, halfWidth: number, halfHeight: number): Ring => ({
  at,
  side: [halfWidth, 0, 0],
  front: [0, 0, halfHeight],
});

/** Adds the wooden body of the wagon. */
function addBody(solid: Solid, bounce: number, look: CartLook): void {
  const wood = hex(look.wood);
  const planks: Surface = {
    color: wood,
    paint: (around, along) => shade(wood, 0.82 + (Math.floor(around / 18 + along * 3) % 3) * 0.14),
  };
  const z = 19 + bounce;
  const sections = [
    section([0, -27, z], 2, 2),
    section([0, -26, z], 17, 7),
    section([0, 24, z], 17, 7),
    section([0, 25, z], 2, 2),
  ];
  solid.loft(sections, planks, 12);
}

/** Adds the load: a cloth that is tied down with bands. */
function addLoad(solid: Solid, bounce: number, look: CartLook): void {
  const cloth = hex(look.cloth);
  const band = hex(look.band);
  const z = 27 + bounce;
  const sections = [
    section([0, -25, z], 3, 3),
    section([0, -24, z], 15, 17),
    section([0, -10, z], 16, 20),
    section([0, 8, z], 16, 20),
    section([0, 22, z], 15, 17),
    section([0, 23, z], 3, 3),
  ];
  const paint = (_around: number, along: number) => {
    const isBand = Math.abs(((along * 4) % 1) - 0.5) < 0.09;
    return isBand ? band : cloth;
  };
  solid.loft(sections, { color: cloth, folds: [0.1, 9], paint }, 18);
}

/** Adds a flag that waves while the cart moves. */
function addFlag(solid: Solid, { roll, bounce }: Motion, look: CartLook): void {
  const pole: Surface = { color: shade(hex(look.wood), 0.7) };
  solid.limb([0, -20, 40 + bounce], [0, -20, 76 + bounce], [1.1], pole);
  for (let i = 0; i < 5; i++) {
    solid.limb(
      [0, -21 - i * 4, 70 + bounce + sin(roll + i) * 1.4],
      [0, -25 - i * 4, 70 + bounce + sin(roll + i + 1) * 1.4],
      [6 - i * 0.9],
      { color: hex(look.band) },
    );
  }
}

function drawWagon(pen: Pen, look: CartLook, motion: Motion, direction: number): void {
  const solid = new Solid(direction, ROOM);
  const { roll, bounce } = motion;
  addBody(solid, bounce, look);
  addLoad(solid, bounce, look);
  const shaft: Surface = { color: shade(hex(look.wood), 0.8) };
  for (const side of [-1, 1]) {
    solid.limb([side * 12, 24, 17 + bounce], [side * 9, OX_DISTANCE + 4, 21], [1.6], shaft);
    for (const y of [-15, 14]) addWheel(solid, [side * 19, y], roll, look);
  }
  addFlag(solid, motion, look);
  solid.draw(pen);
}

/** Returns a function that draws a wagon with an ox in front of it. */
const makeCart =
  (look: CartLook): DrawCart =>
  (pen, letter, progress, direction) => {
    const oxPosition = view(direction)([0, OX_DISTANCE, 0]);
    const drawOx = () => {
      pen.save();
      pen.translate(oxPosition.x, oxPosition.y);
      drawBeast(pen, OX, letter, progress, direction);
      pen.restore();
    };
    // The part that is nearer to the viewer is drawn last.
    const isOxNearer = oxPosition.y > 0;
    if (!isOxNearer) drawOx();
    const isMoving = letter === 'w' || letter === 'r';
    const motion: Motion = isMoving
      ? { roll: (progress * 2 * PI) / SPOKES, bounce: sin(progress * 4 * PI) * 0.8 }
      : { roll: 0, bounce: 0 };
    pen.save();
    // A destroyed cart falls on its side.
    if (letter === 'd') pen.rotate(-0.3 * Math.min(progress * 2, 1));
    drawWagon(pen, look, motion, direction);
    pen.restore();
    if (isOxNearer) drawOx();
  };

/** The carts that players escort, by the id of their look. */
export const carts: Record<string, DrawCart> = {
  5460: makeCart({ wood: '#8a6238', cloth: '#d8cba6', band: '#6f8a4a' }),
  5461: makeCart({ wood: '#6a4a34', cloth: '#5f86b4', band: '#dfe8f4' }),
  5463: makeCart({ wood: '#5a2c20', cloth: '#b8362c', band: '#f0c45a' }),
};

/** The actions of carts: they never attack. */
export const CART_LETTERS: readonly ActionLetter[] = ['s', 'w', 'r', 'h', 'd'];
