import { Container, extensions, Point } from 'pixi.js';
import { Emitter, type Handler } from './Emitter';
import type { PointerInfo } from './PointerInfo';

export interface Rect {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface Spot {
  x: number;
  y: number;
}

/** What the engine adds to every object on display, whatever its class. */
interface NodeMembers {
  name: string;
  data: unknown;
  scaleX: number;
  scaleY: number;
  /** False: neither the node nor anything in it takes the pointer. */
  touchable: boolean;
  touchChildren: boolean;
  /** True: only the node's children take the pointer, not the room between them. */
  through: boolean;
  readonly onStage: boolean;

  /** Calls `handler` on `owner` at every event of that type. The same pair again changes nothing. */
  listen<T = PointerInfo>(type: string, owner: object, handler: Handler<T>): this;
  unlisten<T = PointerInfo>(type: string, owner: object, handler: Handler<T>): this;
  /** Drops the listeners of one owner, of one type, or all. */
  unlistenAll(which?: object | string): this;
  hasListener(type: string): boolean;
  raise(type: string, event?: unknown): void;

  removeSelf(): void;
  toStage(x: number, y: number): Spot;
  fromStage(x: number, y: number): Spot;
  /** Whether the point lies in the box of what is drawn. */
  hitTestPoint(stageX: number, stageY: number): boolean;
  /** Whether the node itself, not its children, takes a pointer at that place of its own. */
  containsLocal(x: number, y: number): boolean;
}

declare global {
  namespace PixiMixins {
    interface Container extends NodeMembers {}
  }
}

/** The top of the display tree. */
export const stageRoot = new Container({ label: 'stage' });

const { listen, unlisten, unlistenAll, hasListener, raise } = Emitter.prototype;
const keepListeners = Reflect.get(Emitter.prototype, 'keepListeners');

const members: ThisType<Container> & Record<string, unknown> = {
  data: undefined,
  touchable: true,
  touchChildren: true,
  through: true,
  listen,
  unlisten,
  unlistenAll,
  hasListener,
  raise,
  keepListeners,

  get scaleX() {
    return this.scale.x;
  },
  set scaleX(value: number) {
    this.scale.x = value;
  },
  get scaleY() {
    return this.scale.y;
  },
  set scaleY(value: number) {
    this.scale.y = value;
  },
  get onStage() {
    let node = this as unknown as Container;
    while (node.parent) node = node.parent;
    return node === stageRoot;
  },

  removeSelf() {
    this.parent?.removeChild(this as unknown as Container);
  },

  toStage(x: number, y: number) {
    return this.toGlobal({ x, y }, new Point());
  },

  fromStage(x: number, y: number) {
    return this.toLocal({ x, y }, undefined, new Point());
  },

  hitTestPoint(stageX: number, stageY: number) {
    const { x, y } = this.fromStage(stageX, stageY);
    return this.getLocalBounds().containsPoint(x, y);
  },

  containsLocal(x: number, y: number) {
    return !this.through && this.getLocalBounds().containsPoint(x, y);
  },
};

extensions.mixin(Container, members);
// The library keeps this name only to warn about it.
Object.defineProperty(Container.prototype, 'name', {
  configurable: true,
  get(this: Container) {
    return this.label ?? '';
  },
  set(this: Container, value: string) {
    this.label = value;
  },
});

/**
 * An object on display. Everything that is drawn, from a figure on the map to a button in a window,
 * is one and stands in the same tree, so each can hold any other.
 */
export { Container as DisplayNode };
