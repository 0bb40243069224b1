import { Container, extensions, Point } from 'pixi.js';
import { Emitter, type Handler, type NodeEvent } from './Emitter';
import type { EventTypes } from './EventTypes';

export interface Rect {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** A point, in the units of a node or of the stage. */
export interface Spot {
  x: number;
  y: number;
}

/** Members that the engine adds to all display nodes. */
interface NodeMembers {
  name: string;
  /** Any value that belongs to the node, for example the data of a list's row. */
  data: unknown;
  scaleX: number;
  scaleY: number;
  /** If false, the pointer ignores the node and all nodes in it. */
  touchable: boolean;
  /** If false, the pointer ignores the nodes in this one. */
  touchChildren: boolean;
  /** If true, the pointer ignores the node itself: only the nodes in it take the pointer. */
  through: boolean;
  readonly onStage: boolean;
  /** Whether the node is on the stage, and neither the node itself nor any node around it is hidden. */
  readonly isVisibleOnStage: boolean;

  /** Calls `handler` on `owner` at every event of a type. The same pair is added only once. */
  listen<Name extends NodeEvent<this>>(type: Name, owner: object, handler: Handler<this, Name>): this;
  unlisten<Name extends NodeEvent<this>>(type: Name, owner: object, handler: Handler<this, Name>): this;
  /** Removes the listeners of an event type (a string) or of an owner (an object); without an argument, all. */
  unlistenAll(which?: object | NodeEvent<this>): this;
  hasListener(type: NodeEvent<this>): boolean;
  raise<Name extends NodeEvent<this>>(type: Name, event?: Partial<EventTypes<this>[Name]>): void;

  /** Removes the node from its parent, if it has one. */
  removeSelf(): void;
  /** Converts a point of the node to a point of the stage. */
  toStage(x: number, y: number): Spot;
  /** Converts a point of the stage to a point of the node. */
  fromStage(x: number, y: number): Spot;
  /** Whether a point of the stage lies within the rectangle around everything that the node draws. */
  hitTestPoint(stageX: number, stageY: number): boolean;
  /** Whether the node itself, without the nodes in it, takes the pointer at a point in its own units. */
  containsLocal(x: number, y: number): boolean;
}

declare global {
  namespace PixiMixins {
    interface Container extends NodeMembers {}
  }
}

/** The node that contains all others. */
export const stageRoot = new Container({ label: 'stage' });

const { listen, unlisten, unlistenAll, hasListener, raise, keepListeners } = Emitter.prototype;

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
  get isVisibleOnStage() {
    let node = this as unknown as Container;
    while (node.visible && node.parent) node = node.parent;
    return node.visible && node === stageRoot;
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
// The graphics library has a `name` of its own that only prints a warning. This one replaces it.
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
 * The base of everything that is drawn, from a figure on the map to a button in a window. Any node can contain any
 * other.
 */
export { Container as DisplayNode };
