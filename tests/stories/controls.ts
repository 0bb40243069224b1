import type { Cell } from '../../src/grid/AStar';
import type { PlayerInput } from './PlayerInput';
import { format, type Story } from './Story';

/** Two presses within this time are a double click. */
const DOUBLE_CLICK_MS = 250;

/** Milliseconds between two moves of the thumb on the joystick. */
const TURN_MS = 50;
/** Angle of each move in radians: a whole turn takes six seconds. */
const TURN = Math.PI / 60;

/** A key, mouse button or joystick that moves the player. */
interface Control {
  name: string;
  /** The direction in which it moves the player, as an offset in cells. */
  way: Readonly<Cell>;
  take(input: PlayerInput): unknown;
  /** Key code; only for keys. */
  key?: number;
}

const key = (name: string, code: number, x: number, y: number): Control => ({
  name: `the key ${name}`,
  way: { x, y },
  take: (input) => input.hold(code),
  key: code,
});
export const KEYS = [key('W', 87, 0, -1), key('A', 65, -1, 0), key('S', 83, 0, 1), key('D', 68, 1, 0)];

/** The eight directions. */
const WAYS = [-1, 0, 1].flatMap((x) => [-1, 0, 1].map((y) => ({ x, y }))).filter(({ x, y }) => x || y);
const joystick = (way: Cell): Control => ({
  name: `the joystick towards ${format(way)}`,
  way,
  take: (input) => input.push(way.x * 60, way.y * 60),
});

/** Turns the joystick for some time, either steadily or in small random moves. */
export async function turnJoystick(story: Story, ms: number): Promise<void> {
  const { dice, input } = story;
  const trembles = dice.chance(0.5);
  story.tell(trembles ? 'His thumb trembles.' : 'His thumb turns.');
  let angle = dice.roll() * 2 * Math.PI;
  for (let left = ms; left > 0; left -= TURN_MS) {
    angle += trembles ? dice.pick([-0.4, 0.4]) : TURN;
    input.turn(60 * Math.cos(angle), 60 * Math.sin(angle));
    await story.wait(TURN_MS);
  }
}

/**
 * Returns a mouse button that is pressed on the ground, some cells away from the player in the direction `way`.
 * Returns null if an object is there.
 */
function findButton(story: Story, way: Cell, mayBeLeft: boolean): Control | null {
  const isLeft = mayBeLeft && story.dice.chance(0.5);
  const { x, y } = story.cell;
  const spot = story.spotOf({ x: x + 4 * way.x, y: y + 6 * way.y });
  return story.isOn(spot)
    ? {
        name: `the ${isLeft ? 'left' : 'right'} button towards ${format(way)}`,
        way,
        take: (input) => input.press(spot, isLeft ? 0 : 2),
      }
    : null;
}

/**
 * The player begins to hold a control, which is returned. During automatic actions, a mouse button doesn't steer. The
 * left button also counts as a click, after which the player may walk on when he has released it; `mayClick` allows
 * it.
 */
export async function holdControl(story: Story, mayClick = true): Promise<Control> {
  const { dice, input } = story;
  const kind = dice.between(0, 2);
  const way = dice.pick(WAYS);
  if (kind === 2) await story.wait(DOUBLE_CLICK_MS);
  const straight = way.x && way.y ? { x: way.x, y: 0 } : way;
  const button = kind === 2 && !story.isAutomatic ? findButton(story, straight, mayClick) : null;
  const control = kind === 0 ? dice.pick(KEYS) : (button ?? joystick(way));
  story.tell(`He holds ${control.name}.`);
  await control.take(input);
  return control;
}
