import { Hook } from '../core/Hook';
import { HookArea } from './HookArea';

/** The two kinds of automatic fights. `src/play/auto/README.md` says how they begin and end. */
export enum OnHookType {
  /** A fight that serves a task, and ends with it. */
  TASK = 1,
  /** 挂机: a fight that goes on until the player ends it or leaves the map. */
  HOOK = 2,
}

/**
 * What the own player is doing: an automatic fight, a walk along a path, or a walk toward the pointer. `OnHookManager`,
 * `MouseManager` and others in `src/play` write these values. Lower layers can't import those classes: they read the
 * values here, and report through the hooks what has happened.
 */
export const lead = {
  /** The kind of automatic fight that is going on; null for none. */
  type: null as OnHookType | null,
  /** Whether the player can't walk, because the countdown before a fight is running. */
  isLock: false,
  /** Whether the player is following a path. */
  isAutoPath: false,
  /** The area that the player doesn't leave during an automatic fight. It has no cells when he may go anywhere. */
  area: new HookArea(),
  /** Whether the player goes on attacking after an interruption, for example by a special skill. */
  continuAttack: false,

  /** Whether a mouse button or finger is pressed on the map. */
  isMouseDown: false,
  /** Whether the press has lasted so long that the player walks toward the pointer. */
  isMouseDownHold: false,
  /** Position on the stage of the finger or pointer that is pressed on the map. Other fingers don't change it. */
  pressPlace: { x: 0, y: 0 },
  /** Whether the right button is pressed. */
  isRightMouseDown: false,
  /** When the last press on the map began, in milliseconds of the clock. It tells double clicks from single ones. */
  pressedAt: 0,

  /** Whether an automatic fight of the kind `HOOK` is going on. */
  get isRunning(): boolean {
    return lead.type === OnHookType.HOOK;
  },

  /** Whether the player is moving on his own: he follows a path, or fights automatically. */
  get isAutoDoding(): boolean {
    return lead.isRunning || lead.isAutoPath;
  },

  /**
   * Runs when the player himself has started to walk or attack. The listeners cancel what was going to start
   * automatically. `goesAway` is true when he leaves his place, and `goesOn` when he has only clicked the goal again to
   * which he is travelling.
   */
  begun: new Hook<[goesAway: boolean, goesOn?: boolean]>(),
  /** Running this hook ends the automatic fight. */
  stop: new Hook(),
  /** Runs when the player starts or ends a walk. `action` is what he walks for. */
  walks: new Hook<[on: boolean, action?: string]>(),
  /** Runs when the own player's figure starts any action, also when it starts to stand still. */
  acted: new Hook(),
  /**
   * Runs when the own player's figure starts any action, and when he can act on a new map: his main task may continue
   * when he is idle.
   */
  rests: new Hook(),
  /** Runs when the own player dies. */
  died: new Hook(),
  /** Runs when the own player's health has been low for the time that he has set. He is healed then. */
  hurt: new Hook(),
};
