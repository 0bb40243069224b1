/**
 * What leads the own player on when a step, a strike or a cast is over. ActExecuter asks, in its own order;
 * whoever knows an answer enters it here.
 */
export const whatNext = {
  /** Picks up what lies on the cell. */
  pickUnderFeet: (_x: number, _y: number): void => {},
  /** Takes the next step that the joystick asks for; true while it is held. */
  joystick: () => false,
  /** Takes the next step that the keys ask for; true while one is held. */
  keys: () => false,
  /** Goes for the next drop; true while the player is busy with that and must not fight. */
  pickUp: () => false,
  /** Looks for the next to fight; false when the player doesn't fight by itself. */
  hunt: () => false,
  /** That search has found somebody. */
  isKillMonster: () => false,
  /** False when the target is out of bounds; it has been given up then. */
  isCanAttTarget: () => true,
  /** The server has put the player somewhere; cleared, it forgets what it was after. */
  onForcePos: (_isCleared: boolean): void => {},
};
