import { type DisplayNode, Stage } from '../../src/engine';
import { Root, type TextInput } from '../../src/toolkit';

// Functions in the client's page use these to wait for something, and to click and type like a player.

const MAX_WAIT_SECONDS = 40;
const CHECK_INTERVAL_MS = 50;
const MAX_CLICKS = 20;

declare global {
  /** Clicks a point of the page with the mouse. Tests add this function to their pages. */
  function clickPage(x: number, y: number): Promise<void>;
  /** Types a text in place of the old one in the text field with the focus. Tests add this function to their pages. */
  function typeText(text: string): Promise<void>;
}

/** Finds a node of the stage. It may not exist yet. */
export type FindNode = () => DisplayNode | null | undefined;

export const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** Waits until `find` returns something else than false, 0, '', null or undefined. Returns it. */
export async function waitFor<T>(find: () => T, maxSeconds = MAX_WAIT_SECONDS): Promise<NonNullable<T>> {
  for (let waited = 0; waited < maxSeconds * 1000; waited += CHECK_INTERVAL_MS) {
    const found = find();
    if (found) return found;
    await pause(CHECK_INTERVAL_MS);
  }
  throw new Error(`never came: ${find}`);
}

/** The content of a window; undefined while the window is closed or loads. `Window` is its class. */
export function contentOf<View>(
  Window: abstract new (...args: never[]) => { view: View; initedOk: boolean },
): View | undefined {
  for (const window of Root.shownWindows) {
    if (window instanceof Window && window.initedOk) return window.view;
  }
  return undefined;
}

/** A point of the page on a node, near its upper left corner. */
export function pointOn(node: DisplayNode): { x: number; y: number } {
  const { x, y } = node.toStage(30, 20);
  return Stage.toPage(x, y);
}

/** Clicks a node as soon as it has stopped moving. Returns false if there is no such node. */
async function clickIfThere(find: FindNode): Promise<boolean> {
  let previous = { x: -1, y: -1 };
  for (let node = find(); node; node = find()) {
    const point = pointOn(node);
    if (point.x === previous.x && point.y === previous.y) {
      await clickPage(point.x, point.y);
      return true;
    }
    previous = point;
    await pause(150);
  }
  return false;
}

/** Waits for a node and clicks it. */
export async function click(find: FindNode): Promise<void> {
  do await waitFor(find);
  while (!(await clickIfThere(find)));
}

/** Clicks a text field, and types a text in place of the old one. */
export async function typeInto(find: () => TextInput | undefined, text: string): Promise<void> {
  await click(find);
  await waitFor(() => find()?.focused);
  await typeText(text);
  await waitFor(() => find()?.text === text);
}

/** Clicks a node again and again until a condition is true. A pop-up may cover the node for a moment. */
export async function clickUntil(find: FindNode, isDone: () => boolean): Promise<void> {
  for (let clicks = 0; !isDone(); clicks++) {
    if (clicks === MAX_CLICKS) throw new Error(`no click led to: ${isDone}`);
    await clickIfThere(find);
    await pause(1000);
  }
}
