import type { Container } from 'pixi.js';
import { Clock } from './Clock';
import { stageRoot } from './DisplayNode';
import { hitTest } from './hitTest';
import { type PointerEventType, PointerInfo } from './PointerInfo';

const DOUBLE_CLICK_MS = 300;
const LONG_PRESS_MS = 500;
/** A pointer that moves farther than this between press and release drags: there is no click. */
const CLICK_DISTANCE = 12;

interface Click {
  /** The innermost node that listens to the click; the clicked node if none does. */
  node: Container;
  at: number;
  x: number;
  y: number;
  /** Whether this is the second half of a double click. */
  isSecond?: boolean;
  /** Whether the second half of this double click is to be ignored. */
  ignoresSecond?: boolean;
}

/** A finger or mouse button that is held down. */
interface Press {
  id: number;
  finger: number;
  /** The node that gets every move until the release; null for none. */
  captor: Container | null;
  /** The pressed node and all nodes around it. */
  path: Container[];
  x: number;
  y: number;
  button: number;
  /** Whether the release can't be a click any more, usually because the pointer has moved. */
  moved: boolean;
  /** When the press becomes a long press; infinite once it has. */
  longAt: number;
}

/**
 * Turns presses, moves and releases into events of the nodes under the pointer. The page's mouse and touch events come
 * in here, and so do the clicks of tests.
 */
class PointerService {
  x = 0;
  y = 0;
  ctrl = false;
  shift = false;
  /**
   * Number of the finger whose event is handled now. Each finger has a press of its own, and so has each mouse button.
   */
  finger = 0;
  /** How many pixels a finger may move during a click; 0 for a mouse. */
  touchTolerance = 0;

  /** The click whose listeners run now; null between clicks. */
  click: Click | null = null;

  /** The node that the pointer is over, and all nodes around it. */
  private over: Container[] = [];
  /** All presses that haven't been released, the oldest first. */
  private held: Press[] = [];
  /** The last click, if it can still become a double click. */
  private lastClick: { target: Container; at: number } | null = null;
  /** The last click, if it wasn't the second half of a double click. */
  private firstHalf: Click | null = null;
  /** The last click, if a node listened to it and there was no further press. */
  private answered: Click | null = null;
  private pressCount = 0;

  /** How far the pointer may move before it drags: `forMouse` pixels, or more for a finger. */
  dragDistance(forMouse: number): number {
    return Math.max(forMouse, this.touchTolerance);
  }

  /** The node that gets every move of this finger until its release; null for none. */
  get captor(): Container | null {
    return this.pressed?.captor ?? null;
  }

  /** Number of this finger's press; 0 while it isn't pressed. */
  get pressId(): number {
    return this.pressed?.id ?? 0;
  }

  /** The innermost node at a point of the stage; the stage's root when no node takes the pointer there. */
  nodeAt(x: number, y: number): Container {
    return hitTest(stageRoot, x, y) ?? stageRoot;
  }

  press(x: number, y: number, button = 0): void {
    this.setPosition(x, y);
    const target = this.nodeAt(x, y);
    // An earlier press with this button is over, even if its release was never reported.
    this.removePress(button);
    const isMisdirected = this.isMisdirected(target);
    this.answered = null;
    this.held.push({
      id: ++this.pressCount,
      finger: this.finger,
      captor: null,
      path: pathOf(target),
      x,
      y,
      button,
      moved: isMisdirected,
      longAt: Clock.now + LONG_PRESS_MS,
    });
    Clock.onFrame(this, this.checkLongPress);
    stageRoot.raise('press', this.makeInfo('press', target, button));
    this.raiseUpwards('down', target, button);
  }

  move(x: number, y: number): void {
    this.setPosition(x, y);
    const distance = this.dragDistance(CLICK_DISTANCE);
    for (const press of this.held) {
      if (press.finger !== this.finger) continue;
      if (Math.hypot(x - press.x, y - press.y) > distance) press.moved = true;
    }
    const { captor } = this;
    const target = this.nodeAt(x, y);
    this.updateOver(captor ?? target);
    if (captor) captor.raise('move', this.makeInfo('move', captor, 0));
    else this.raiseUpwards('move', target, 0);
  }

  release(x: number, y: number, button = 0): void {
    this.setPosition(x, y);
    const target = this.nodeAt(x, y);
    const press = this.removePress(button);
    const captor = press?.captor;
    if (captor) captor.raise('up', this.makeInfo('up', target, button));
    const hasCaptorHeard = captor && pathOf(target).includes(captor);
    if (!hasCaptorHeard) this.raiseUpwards('up', target, button);
    if (!press || press.moved) return;
    // Press and release may hit different parts of a component. Then the node around both was clicked.
    const common = pathOf(target).find((node) => press.path.includes(node));
    if (common) this.onClicked(common, button);
  }

  /** Moves, presses and releases the pointer at one point. */
  tap(x: number, y: number, button = 0): void {
    this.move(x, y);
    this.press(x, y, button);
    this.release(x, y, button);
  }

  /**
   * Called by a click's listener whose action must not happen twice. If the click becomes a double click, its second
   * half is ignored, even if another node is there by then.
   */
  ignoreSecondClick(): void {
    if (this.click) this.click.ignoresSecond = true;
  }

  /** Clicks a node by code, as if the player had clicked it. */
  clickNode(node: Container): void {
    this.raiseClick(node, node, 0);
  }

  /** Turns the wheel down by a number of notches. */
  wheel(x: number, y: number, turns: number): void {
    this.setPosition(x, y);
    this.raiseUpwards('wheel', this.nodeAt(x, y), 0, turns);
  }

  /** Sends every move to this node alone until the release, wherever the pointer is. The release is no click. */
  capture(node: Container): void {
    const { pressed } = this;
    if (!pressed) return;
    pressed.captor = node;
    pressed.moved = true;
    // Nodes within the captor receive 'out', so that buttons no longer look pressed.
    this.updateOver(node);
  }

  /** The browser has taken over this finger, for example for a system gesture: there is no release and no click. */
  cancel(): void {
    for (let { pressed } = this; pressed; pressed = this.pressed) {
      this.removePress(pressed.button);
      const node = pressed.captor ?? stageRoot;
      node.raise('up', this.makeInfo('up', node, pressed.button));
    }
    this.leave();
  }

  /** Called when the mouse has left the stage, or the finger was lifted. */
  leave(): void {
    this.updateOver(stageRoot);
    stageRoot.raise('leave');
  }

  /** The latest press of this finger. */
  private get pressed(): Press | undefined {
    return this.held.findLast(({ finger }) => finger === this.finger);
  }

  /** Removes and returns this finger's press with a button. */
  private removePress(button: number): Press | undefined {
    const press = this.held.find((other) => other.finger === this.finger && other.button === button);
    this.held = this.held.filter((other) => other !== press);
    return press;
  }

  /**
   * Whether a press is meant for something that isn't there any more. The first half of a double click may open or
   * close a window; then the second half would press a button that the player hasn't seen.
   */
  private isMisdirected(target: Container): boolean {
    const { answered } = this;
    return answered !== null && this.isDoubleClickWith(answered) && !pathOf(target).includes(answered.node);
  }

  /** Whether a click at this moment and place forms a double click with an earlier one. */
  private isDoubleClickWith(first: Click): boolean {
    const isSoon = Clock.now - first.at <= DOUBLE_CLICK_MS;
    return isSoon && Math.hypot(this.x - first.x, this.y - first.y) <= this.dragDistance(CLICK_DISTANCE);
  }

  private onClicked(target: Container, button: number): void {
    if (button !== 0) {
      this.raiseUpwards('rightClick', target, button);
      return;
    }
    const { x, y } = this;
    const { now } = Clock;
    const listening = pathOf(target).find((node) => node.hasListener('click'));
    this.answered = listening ? { node: listening, at: now, x, y } : null;
    this.raiseClick(target, listening ?? target, button);
    const { lastClick } = this;
    if (lastClick && lastClick.target === target && now - lastClick.at <= DOUBLE_CLICK_MS) {
      this.lastClick = null;
      this.raiseUpwards('doubleClick', target, button);
    } else {
      this.lastClick = { target, at: now };
    }
  }

  private raiseClick(target: Container, listening: Container, button: number): void {
    const { firstHalf, x, y } = this;
    // Two quick clicks on different rows reach the same list, but they are no double click: their places differ.
    const isSecond = firstHalf?.node === listening && this.isDoubleClickWith(firstHalf);
    const click: Click = { node: listening, at: Clock.now, x, y, isSecond };
    this.firstHalf = isSecond ? null : click;
    if (isSecond && firstHalf.ignoresSecond) return;
    const before = this.click;
    this.click = click;
    try {
      this.raiseUpwards('click', target, button);
    } finally {
      this.click = before;
    }
  }

  /** Finds presses that have become long presses. Runs every frame while something is pressed. */
  private checkLongPress(): void {
    const waiting = this.held.filter(({ moved, longAt }) => !moved && longAt < Infinity);
    if (waiting.length === 0) Clock.offFrame(this, this.checkLongPress);
    for (const press of waiting) {
      if (Clock.now >= press.longAt) this.onLongPress(press);
    }
  }

  private onLongPress(press: Press): void {
    press.longAt = Infinity;
    // A node that listens to the long press gets no click afterwards.
    if (press.path.some((node) => node.hasListener('longPress'))) press.moved = true;
    this.finger = press.finger;
    this.setPosition(press.x, press.y);
    this.raiseUpwards('longPress', press.path[0], press.button);
  }

  private setPosition(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }

  /** Raises an event on the target, then on all nodes around it, until a listener stops it. */
  private raiseUpwards(type: PointerEventType, target: Container, button: number, turns = 0): void {
    const info = this.makeInfo(type, target, button, turns);
    for (const node of pathOf(target)) {
      info.current = node;
      node.raise(type, info);
      if (info.stopped) return;
    }
  }

  private makeInfo(type: PointerEventType, target: Container, button: number, turns = 0): PointerInfo {
    const { x, y, ctrl, shift, finger } = this;
    return new PointerInfo(type, target, x, y, button, turns, ctrl, shift, finger);
  }

  /** Raises 'out' on the nodes that the pointer has left, and 'over' on those that it has entered. */
  private updateOver(target: Container): void {
    const path = pathOf(target);
    const left = this.over.filter((node) => !path.includes(node));
    const entered = path.filter((node) => !this.over.includes(node));
    this.over = path;
    for (const node of left) this.raiseOn(node, 'out', target);
    for (const node of entered) this.raiseOn(node, 'over', target);
  }

  private raiseOn(node: Container, type: PointerEventType, target: Container): void {
    const info = this.makeInfo(type, target, 0);
    info.current = node;
    node.raise(type, info);
  }
}

/** The node and all nodes around it, the innermost first. */
function pathOf(target: Container): Container[] {
  const path: Container[] = [];
  for (let node: Container | null = target; node; node = node.parent) path.push(node);
  return path;
}

export const Pointer = new PointerService();
