import { Hook } from '../core/Hook';
import { HookArea } from './HookArea';

/** A run for a task, which ends with it, or one that the player wants. */
export enum OnHookType {
  TASK = 1,
  HOOK = 2,
}

/**
 * What leads the own player just now: a hunt, a path, or a press that is held on the map. OnHookManager and
 * MouseManager write it; whoever stands below them reads it here, and says by the hooks what has happened.
 */
export const lead = {
  type: null as OnHookType | null,
  /** The player's own kind of hunt is on. */
  isRunning: false,
  /** The countdown before a fight holds the player where he stands. */
  isLock: false,
  /** The player follows a path. */
  isAutoPath: false,
  /** Where the hunt stays, if the player wants it to stay anywhere. */
  area: new HookArea(),
  /** A strike goes on by itself after what has interrupted it. */
  continuAttack: false,

  /** A press on the map is held, by either button. */
  isMouseDown: false,
  isMouseDownHold: false,
  /** Where on the stage it points now, whatever other fingers do. */
  pressPlace: { x: 0, y: 0 },
  /** The held press is the right button's. */
  isRightMouseDown: false,
  pressedAt: 0,

  get isAutoDoding(): boolean {
    return lead.isRunning || lead.isAutoPath;
  },

  /** The player himself has begun to go somewhere, or to strike somebody: what was to begin by itself doesn't. */
  begun: new Hook<[goesAway: boolean]>(),
  /** Ends the hunt. */
  stop: new Hook(),
  /** The player begins or ends a walk, for that action. */
  walks: new Hook<[on: boolean, action?: string]>(),
  /** The own figure has begun to do something. */
  acted: new Hook(),
  /** The same, and no hunt will begin by itself when it rests. */
  rests: new Hook(),
  died: new Hook(),
  /** The own health has been low for longer than the player puts up with. */
  hurt: new Hook(),
};
