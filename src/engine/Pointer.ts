import type { Container } from 'pixi.js';
import { Clock } from './Clock';
import { stageRoot } from './DisplayNode';
import { hitTest } from './hitTest';
import { PointerInfo } from './PointerInfo';

const DOUBLE_CLICK_MS = 300;
const LONG_PRESS_MS = 500;
/** A release further away than this from its press is a drag, no click. */
const CLICK_REACH = 12;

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
  /** Whose event comes in: each finger's press is one of its own. */
  finger = 0;

  private over: Container[] = [];
  private readonly held = new Map<number, Press>();
  private lastClick: { target: Container; at: number } | null = null;
  /** What answered the last click, when and where. */
  private answered: { by: Container; at: number; x: number; y: number } | null = null;
  private presses = 0;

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
    this.held.set(finger, {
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
    this.travel('down', target, button);
  }

  move(x: number, y: number): void {
    this.place(x, y);
    const { pressed } = this;
    if (pressed && Math.hypot(x - pressed.x, y - pressed.y) > CLICK_REACH) pressed.moved = true;
    const target = this.nodeAt(x, y);
    this.updateOver(target);
    if (this.captor) this.captor.raise('move', this.info('move', this.captor, 0));
    else this.travel('move', target, 0);
  }

  release(x: number, y: number, button = 0): void {
    this.place(x, y);
    const target = this.nodeAt(x, y);
    const { captor, pressed } = this;
    this.held.delete(this.finger);
    if (captor) captor.raise('up', this.info('up', target, button));
    if (!captor || !pathOf(target).includes(captor)) this.travel('up', target, button);
    if (!pressed || pressed.moved || pressed.button !== button) return;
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

  /** Does to a node what a click of the player does, wherever the pointer is. */
  clickNode(node: Container): void {
    this.travel('click', node, 0);
  }

  wheel(x: number, y: number, deltaY: number): void {
    this.place(x, y);
    this.travel('wheel', this.nodeAt(x, y), 0, deltaY);
  }

  /** Until the release, every move goes to this node alone, wherever the pointer is. */
  capture(node: Container): void {
    const { pressed } = this;
    if (!pressed) return;
    pressed.captor = node;
    pressed.moved = true;
  }

  /** The pointer left the page or the page lost it. */
  cancel(): void {
    const { captor, pressed } = this;
    this.held.delete(this.finger);
    if (captor) captor.raise('up', this.info('up', captor, 0));
    else if (pressed) stageRoot.raise('up', this.info('up', stageRoot, 0));
    this.updateOver(stageRoot);
  }

  private get pressed(): Press | undefined {
    return this.held.get(this.finger);
  }

  /**
   * The second half of a double click is meant for what the first one hit. When that has opened or closed a window
   * there, it would press a button that the player hasn't seen.
   */
  private isLeftOver(target: Container, x: number, y: number): boolean {
    const { answered } = this;
    this.answered = null;
    if (!answered || Clock.now - answered.at > DOUBLE_CLICK_MS) return false;
    return Math.hypot(x - answered.x, y - answered.y) <= CLICK_REACH && !pathOf(target).includes(answered.by);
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
    this.travel('click', target, button);
    if (this.lastClick && this.lastClick.target === target && now - this.lastClick.at <= DOUBLE_CLICK_MS) {
      this.lastClick = null;
      this.travel('doubleClick', target, button);
    } else {
      this.lastClick = { target, at: now };
    }
  }

  private watchLongPress(): void {
    const waiting = [...this.held.values()].filter(({ moved, longAt }) => !moved && longAt < Infinity);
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

  private travel(type: string, target: Container, button: number, deltaY = 0): void {
    const info = this.info(type, target, button, deltaY);
    for (const node of pathOf(target)) {
      info.current = node;
      node.raise(type, info);
      if (info.stopped) return;
    }
  }

  private info(type: string, target: Container, button: number, deltaY = 0): PointerInfo {
    const { x, y, ctrl, shift, finger } = this;
    return new PointerInfo(type, target, x, y, button, deltaY, ctrl, shift, finger);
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
