import type { Container } from 'pixi.js';

/** Events of the mouse or a finger. `PointerInfo.type` says which nodes receive them. */
export type PointerEventType =
  | 'down'
  | 'move'
  | 'up'
  | 'click'
  | 'doubleClick'
  | 'longPress'
  | 'rightClick'
  | 'wheel'
  | 'over'
  | 'out'
  | 'press';

/** What a pointer event tells its listeners, in stage pixels. */
export class PointerInfo {
  /** The node whose listener runs now. */
  current: Container;
  /** Whether a listener has called `stop`. */
  stopped = false;

  constructor(
    /**
     * `down`, `move`, `up`, `click`, `doubleClick`, `longPress`, `rightClick` and `wheel` go to the target, then to all
     * nodes around it. `over` and `out` go only to the node that the pointer enters or leaves. `press` goes only to the
     * stage's root, and comes before `down`, so that nobody can stop it.
     */
    readonly type: PointerEventType,
    /** The innermost node under the pointer; the stage's root when no node is hit. */
    readonly target: Container,
    readonly stageX: number,
    readonly stageY: number,
    /** As in a browser's mouse event: 0 left, 1 middle, 2 right. */
    readonly button = 0,
    /** How far the wheel was turned down, in notches. */
    readonly turns = 0,
    readonly ctrl = false,
    readonly shift = false,
    /** Number of the finger; the mouse has a number of its own. */
    readonly finger = 0,
  ) {
    this.current = target;
  }

  /** Ends the event: the nodes around the current one don't receive it. */
  stop(): void {
    this.stopped = true;
  }
}
