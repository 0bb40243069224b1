import type { Container } from 'pixi.js';
import { Clock } from './Clock';
import { stageRoot } from './DisplayNode';
import { hitTest } from './hitTest';
import { PointerInfo } from './PointerInfo';

const DOUBLE_CLICK_MS = 300;
const LONG_PRESS_MS = 500;
/** A release further away than this from its press is a drag, no click. */
const CLICK_REACH = 12;

/** A click that another may belong to: what answered it, when and where. */
interface Click {
  by: Container;
  at: number;
  x: number;
  y: number;
  /** The second half of a double click. */
  isSecond?: boolean;
  /** It has done what a double click is for. */
  isWhole?: boolean;
}

interface Press {
  id: number;
  finger: number;
  /** The node that gets every move until the release. */
  captor: Container | null;
  path: Container[];
  x: number;
  y: number;
  button: number;
  moved: boolean;
  longAt: number;
}

/**
 * The one pointer: finds what lies under it and tells that node and all around it. The page's mouse and
 * touch events come in here, and so do the tests' clicks.
 */
class PointerService {
  x = 0;
  y = 0;
  /** Held modifier keys, kept by the page's events. */
  ctrl = false;
  shift = false;
  /** Whose event comes in: each finger's press is one of its own, and so is that of each button of a mouse. */
  finger = 0;
  /** How many pixels the finger may tremble; none for a mouse. */
  tremble = 0;

  /** The click that is being answered. */
  click: Click | null = null;

  private over: Container[] = [];
  /** In the order in which they have begun. */
  private held: Press[] = [];
  private lastClick: { target: Container; at: number } | null = null;
  /** The last click that wasn't the second half of a double one. */
  private firstHalf: Click | null = null;
  /** The last click that something has answered. */
  private answered: Click | null = null;
  private presses = 0;

  /** How far a press may move before it drags: `forMouse`, or as far as this finger trembles. */
  slack(forMouse: number): number {
    return Math.max(forMouse, this.tremble);
  }

  /** The node that gets every move of this finger until its release. */
  get captor(): Container | null {
    return this.pressed?.captor ?? null;
  }

  /** Number of the finger's press; 0 while it presses nothing. */
  get pressId(): number {
    return this.pressed?.id ?? 0;
  }

  /** What lies under a place of the stage; the root when nothing takes the pointer there. */
  nodeAt(x: number, y: number): Container {
    return hitTest(stageRoot, x, y) ?? stageRoot;
  }

  press(x: number, y: number, button = 0): void {
    this.place(x, y);
    const target = this.nodeAt(x, y);
    const { finger } = this;
    // A press whose release never came is over.
    this.take(button);
    this.held.push({
      id: ++this.presses,
      finger,
      captor: null,
      path: pathOf(target),
      x,
      y,
      button,
      moved: this.isLeftOver(target, x, y),
      longAt: Clock.now + LONG_PRESS_MS,
    });
    Clock.onFrame(this, this.watchLongPress);
    stageRoot.raise('press', this.info('press', target, button));
    this.travel('down', target, button);
  }

  move(x: number, y: number): void {
    this.place(x, y);
    for (const press of this.held)
      if (press.finger === this.finger && Math.hypot(x - press.x, y - press.y) > this.slack(CLICK_REACH))
        press.moved = true;
    const { captor } = this;
    const target = this.nodeAt(x, y);
    this.updateOver(captor ?? target);
    if (captor) captor.raise('move', this.info('move', captor, 0));
    else this.travel('move', target, 0);
  }

  release(x: number, y: number, button = 0): void {
    this.place(x, y);
    const target = this.nodeAt(x, y);
    const pressed = this.take(button);
    const captor = pressed?.captor;
    if (captor) captor.raise('up', this.info('up', target, button));
    if (!captor || !pathOf(target).includes(captor)) this.travel('up', target, button);
    if (!pressed || pressed.moved) return;
    // Press and release may hit two parts of one thing: what holds both was clicked.
    const common = pathOf(target).find((node) => pressed.path.includes(node));
    if (common) this.clicked(common, button);
  }

  /** A whole click at one place. */
  tap(x: number, y: number, button = 0): void {
    this.move(x, y);
    this.press(x, y, button);
    this.release(x, y, button);
  }

  /**
   * The click that is being answered does what must not be done twice: should it become a double click, nobody hears
   * of the second half, whatever stands there by then.
   */
  takeWhole(): void {
    if (this.click) this.click.isWhole = true;
  }

  /** Does to a node what a click of the player does, wherever the pointer is. */
  clickNode(node: Container): void {
    this.raiseClick(node, node, 0);
  }

  wheel(x: number, y: number, turns: number): void {
    this.place(x, y);
    this.travel('wheel', this.nodeAt(x, y), 0, turns);
  }

  /** Until the release, every move goes to this node alone, wherever the pointer is. */
  capture(node: Container): void {
    const { pressed } = this;
    if (!pressed) return;
    pressed.captor = node;
    pressed.moved = true;
    // What lies within it is pressed no more.
    this.updateOver(node);
  }

  /** The page has taken this finger away, in the middle of what it did. */
  cancel(): void {
    for (let { pressed } = this; pressed; pressed = this.pressed) {
      this.take(pressed.button);
      const node = pressed.captor ?? stageRoot;
      node.raise('up', this.info('up', node, pressed.button));
    }
    this.leave();
  }

  /** Nothing points at the stage any more: the mouse is elsewhere, or the finger was lifted. */
  leave(): void {
    this.updateOver(stageRoot);
    stageRoot.raise('leave');
  }

  /** The latest press of this finger. */
  private get pressed(): Press | undefined {
    return this.held.findLast(({ finger }) => finger === this.finger);
  }

  /** Ends this finger's press with that button. */
  private take(button: number): Press | undefined {
    const press = this.held.find((one) => one.finger === this.finger && one.button === button);
    this.held = this.held.filter((one) => one !== press);
    return press;
  }

  /**
   * The second half of a double click is meant for what the first one hit. When that has opened or closed a window
   * there, it would press a button that the player hasn't seen.
   */
  private isLeftOver(target: Container, x: number, y: number): boolean {
    const { answered } = this;
    this.answered = null;
    return answered !== null && this.follows(answered, x, y) && !pathOf(target).includes(answered.by);
  }

  /** Whether a click there and now is the second half of a double one. */
  private follows(first: Click, x: number, y: number): boolean {
    const isSoon = Clock.now - first.at <= DOUBLE_CLICK_MS;
    return isSoon && Math.hypot(x - first.x, y - first.y) <= this.slack(CLICK_REACH);
  }

  private clicked(target: Container, button: number): void {
    if (button !== 0) {
      this.travel('rightClick', target, button);
      return;
    }
    const { x, y } = this;
    const { now } = Clock;
    const by = pathOf(target).find((node) => node.hasListener('click'));
    this.answered = by ? { by, at: now, x, y } : null;
    this.raiseClick(target, by ?? target, button);
    if (this.lastClick && this.lastClick.target === target && now - this.lastClick.at <= DOUBLE_CLICK_MS) {
      this.lastClick = null;
      this.travel('doubleClick', target, button);
    } else {
      this.lastClick = { target, at: now };
    }
  }

  private raiseClick(target: Container, by: Container, button: number): void {
    const { firstHalf, x, y } = this;
    // Elsewhere it is another click, though the same list answers it.
    const isSecond = firstHalf?.by === by && this.follows(firstHalf, x, y);
    const click: Click = { by, at: Clock.now, x, y, isSecond };
    this.firstHalf = isSecond ? null : click;
    if (isSecond && firstHalf.isWhole) return;
    const before = this.click;
    this.click = click;
    try {
      this.travel('click', target, button);
    } finally {
      this.click = before;
    }
  }

  private watchLongPress(): void {
    const waiting = this.held.filter(({ moved, longAt }) => !moved && longAt < Infinity);
    if (waiting.length === 0) Clock.offFrame(this, this.watchLongPress);
    for (const press of waiting) if (Clock.now >= press.longAt) this.longPressed(press);
  }

  private longPressed(press: Press): void {
    press.longAt = Number.POSITIVE_INFINITY;
    // Whoever answers a long press takes the click that would follow.
    if (press.path.some((node) => node.hasListener('longPress'))) press.moved = true;
    this.finger = press.finger;
    this.place(press.x, press.y);
    this.travel('longPress', press.path[0], press.button);
  }

  private place(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }

  private travel(type: string, target: Container, button: number, turns = 0): void {
    const info = this.info(type, target, button, turns);
    for (const node of pathOf(target)) {
      info.current = node;
      node.raise(type, info);
      if (info.stopped) return;
    }
  }

  private info(type: string, target: Container, button: number, turns = 0): PointerInfo {
    const { x, y, ctrl, shift, finger } = this;
    return new PointerInfo(type, target, x, y, button, turns, ctrl, shift, finger);
  }

  private updateOver(target: Container): void {
    const path = pathOf(target);
    const left = this.over.filter((node) => !path.includes(node));
    const entered = path.filter((node) => !this.over.includes(node));
    this.over = path;
    for (const [type, nodes] of [
      ['out', left],
      ['over', entered],
    ] as const)
      for (const node of nodes)
        node.raise(type, Object.assign(this.info(type, target, 0), { current: node }));
  }
}

/** The node and everything around it, innermost first. */
function pathOf(target: Container): Container[] {
  const path: Container[] = [];
  for (let node: Container | null = target; node; node = node.parent) path.push(node);
  return path;
}

export const Pointer = new PointerService();
