/** What the player holds to lead his figure: a walking key, the joystick, or a button on the map. */
interface Hands {
  /** Somebody steers: nothing else goes on meanwhile. */
  readonly isSteering: boolean;
  /** Takes the next step that they ask for; false when there is none, or not yet. */
  step(): boolean;
}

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
 * Who may lead the own player on when a step, a strike or a cast is over, his hands first. ActExecuter asks them;
 * they stand above it.
 */
export const whatNext = {
  hands: { isSteering: false, step: () => false } as Hands,
  gatherer: null as Gatherer | null,
  hunter: null as Hunter | null,
};
