import type { Cell } from '../../src/grid/AStar';
import type { Hands } from './Hands';
import { say, type Tale } from './Tale';

/** Two presses that follow each other faster are a double click. */
const DOUBLE_CLICK_MS = 250;

/** Every so often the thumb moves on by such an angle: a whole turn takes six seconds. */
const [TURN_MS, TURN] = [50, Math.PI / 60];

/** Something to steer with, which way it leads, and how it is taken. */
interface Grip {
  name: string;
  way: Readonly<Cell>;
  take(hands: Hands): unknown;
  /** Set for a key. */
  key?: number;
}

const key = (name: string, code: number, x: number, y: number): Grip => ({
  name: `the key ${name}`,
  way: { x, y },
  take: (hands) => hands.hold(code),
  key: code,
});
export const KEYS = [key('W', 87, 0, -1), key('A', 65, -1, 0), key('S', 83, 0, 1), key('D', 68, 1, 0)];

const WAYS = [-1, 0, 1].flatMap((x) => [-1, 0, 1].map((y) => ({ x, y }))).filter(({ x, y }) => x || y);
const joystick = (way: Cell): Grip => ({
  name: `the joystick towards ${say(way)}`,
  way,
  take: (hands) => hands.push(way.x * 60, way.y * 60),
});

/** The thumb goes round with the joystick for a while, or trembles between two of its ways. */
export async function turnThumb(tale: Tale, ms: number): Promise<void> {
  const { dice, hands } = tale;
  const trembles = dice.chance(0.5);
  tale.tell(trembles ? 'His thumb trembles.' : 'His thumb turns.');
  let angle = dice.roll() * 2 * Math.PI;
  for (let left = ms; left > 0; left -= TURN_MS) {
    angle += trembles ? dice.pick([-0.4, 0.4]) : TURN;
    hands.turn(60 * Math.cos(angle), 60 * Math.sin(angle));
    await tale.wait(TURN_MS);
  }
}

/** A mouse button on the ground, some cells away from the player; nothing where that isn't free. */
function findButton(tale: Tale, way: Cell, mayBeLeft: boolean): Grip | null {
  const isLeft = mayBeLeft && tale.dice.chance(0.5);
  const { x, y } = tale.cell;
  const spot = tale.spotOf({ x: x + 4 * way.x, y: y + 6 * way.y });
  return tale.isOn(spot)
    ? {
        name: `the ${isLeft ? 'left' : 'right'} button towards ${say(way)}`,
        way,
        take: (hands) => hands.press(spot, isLeft ? 0 : 2),
      }
    : null;
}

/**
 * The player takes something to steer with. A button doesn't steer while he is led by himself; the left one begins
 * with a click, which may lead farther than it is held.
 */
export async function takeHold(tale: Tale, mayClick = true): Promise<Grip> {
  const { dice, hands } = tale;
  const kind = dice.between(0, 2);
  const way = dice.pick(WAYS);
  if (kind === 2) await tale.wait(DOUBLE_CLICK_MS);
  const straight = way.x && way.y ? { x: way.x, y: 0 } : way;
  const button = kind === 2 && !tale.isLed ? findButton(tale, straight, mayClick) : null;
  const grip = kind === 0 ? dice.pick(KEYS) : (button ?? joystick(way));
  tale.tell(`He holds ${grip.name}.`);
  await grip.take(hands);
  return grip;
}
