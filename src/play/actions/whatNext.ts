/** Fights by itself. */
interface Hunter {
  /** Looks for the next to fight; false when the player doesn't fight by itself. */
  checkContinuDo(): boolean;
  /** That search has found somebody. */
  isKillMonster(): boolean;
  /** False when the target is out of bounds; it has been given up then. */
  isCanAttTarget(): boolean;
  onForcePos(isCleared: boolean): void;
}

interface Gatherer {
  autoPickUnderFeet(x: number, y: number): void;
  /** Goes for the next drop; true while the player is busy with that and must not fight. */
  autoOnHookPick(): boolean;
}

/**
 * Who may lead the own player on when a step, a strike or a cast is over. ActExecuter asks them, in its own
 * order; they stand above it.
 */
export const whatNext = {
  /** The joystick takes its next step; true while it is held. */
  joystick: () => false,
  /** The keys take their next step; true when they do. */
  keys: () => false,
  gatherer: null as Gatherer | null,
  hunter: null as Hunter | null,
};
