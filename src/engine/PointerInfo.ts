import type { Container } from 'pixi.js';

/** What a pointer event tells its listeners, in stage pixels. */
export class PointerInfo {
  /** The node whose listener runs now. */
  current: Container;
  stopped = false;

  constructor(
    /**
     * `down move up click doubleClick longPress rightClick wheel` travel up to the root; `over out` don't. The root
     * alone hears `press`, before anybody could stop it, and `leave`.
     */
    readonly type: string,
    /** The innermost node under the pointer; the stage's root when it hit nothing. */
    readonly target: Container,
    readonly stageX: number,
    readonly stageY: number,
    readonly button = 0,
    /** How far the wheel was turned down, in notches. */
    readonly turns = 0,
    readonly ctrl = false,
    readonly shift = false,
    /** Which finger it was; the mouse has a number of its own. */
    readonly finger = 0,
  ) {
    this.current = target;
  }

  /** Nodes further up don't hear of it. */
  stop(): void {
    this.stopped = true;
  }
}
