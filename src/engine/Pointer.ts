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
  /** The node that gets every move until the release. */
  captor: Container | null = null;
  /** Number of the press that goes on; 0 while nothing is pressed. */
  pressId = 0;
  private presses = 0;

  /** What lies under a place of the stage; the root when nothing takes the pointer there. */
  nodeAt(x: number, y: number): Container {
    return hitTest(stageRoot, x, y) ?? stageRoot;
  }

  press(x: number, y: number, button = 0): void {
    this.place(x, y);
    const target = this.nodeAt(x, y);
    this.pressId = ++this.presses;
    const longAt = Clock.now + LONG_PRESS_MS;
    this.held.set(this.finger, { path: pathOf(target), x, y, button, moved: false, longAt });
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
    this.captor = null;
    this.held.delete(this.finger);
    this.pressId = 0;
    Clock.offFrame(this, this.watchLongPress);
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
    this.captor = node;
    if (this.pressed) this.pressed.moved = true;
  }

  /** The pointer left the page or the page lost it. */
  cancel(): void {
    if (this.captor) this.captor.raise('up', this.info('up', this.captor, 0));
    else if (this.pressed) stageRoot.raise('up', this.info('up', stageRoot, 0));
    this.captor = null;
    this.held.delete(this.finger);
    this.pressId = 0;
    Clock.offFrame(this, this.watchLongPress);
    this.updateOver(stageRoot);
  }

  private get pressed(): Press | undefined {
    return this.held.get(this.finger);
  }

  private clicked(target: Container, button: number): void {
    if (button !== 0) {
      this.travel('rightClick', target, button);
      return;
    }
    this.travel('click', target, button);
    const { now } = Clock;
    if (this.lastClick && this.lastClick.target === target && now - this.lastClick.at <= DOUBLE_CLICK_MS) {
      this.lastClick = null;
      this.travel('doubleClick', target, button);
    } else {
      this.lastClick = { target, at: now };
    }
  }

  private watchLongPress(): void {
    const { pressed } = this;
    if (!pressed || pressed.moved) Clock.offFrame(this, this.watchLongPress);
    else if (Clock.now >= pressed.longAt) {
      Clock.offFrame(this, this.watchLongPress);
      // Whoever answers a long press takes the click that would follow.
      if (pressed.path.some((node) => node.hasListener('longPress'))) pressed.moved = true;
      this.travel('longPress', pressed.path[0], pressed.button);
    }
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
    for (const node of left) node.raise('out', this.info('out', target, 0));
    for (const node of entered) node.raise('over', this.info('over', target, 0));
  }
}

/** The node and everything around it, innermost first. */
function pathOf(target: Container): Container[] {
  const path: Container[] = [];
  for (let node: Container | null = target; node; node = node.parent) path.push(node);
  return path;
}

export const Pointer = new PointerService();
