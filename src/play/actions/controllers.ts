/** Manual control: the player holds a walking key, the joystick, or a mouse button on the map. */
interface ManualControl {
  /** Whether the player steers now, with a key, the joystick or the mouse. Then no other action starts. */
  readonly isSteering: boolean;
  /** Takes the next step in the direction in which the player steers. Returns false if he can't go there now. */
  step(): boolean;
}

interface AutoFight {
  /** Looks for the next target. Returns false when no automatic fight is on. */
  checkContinuDo(): boolean;
  /** Whether the last search has found a target. */
  isKillMonster(): boolean;
  /** Returns false when the fight may not go on with its target. The target is given up then. */
  isCanAttTarget(): boolean;
  /**
   * The server has put the player on another cell. `isCleared` says that it was a distant one, so that his goal was
   * forgotten.
   */
  onForcePos(isCleared: boolean): void;
}

/** The automatic pick-up of drops. */
interface PickUp {
  /** Picks up a drop on the cell that the player has reached. */
  autoPickUnderFeet(x: number, y: number): void;
  /** Starts the next pick-up. Returns true when the player is busy with drops and must not fight now. */
  autoOnHookPick(): boolean;
}

/**
 * The parts of the game that may decide on the player's next action when a step, attack or cast has ended. Manual
 * control comes first. The modules for manual control, pick-ups and automatic fights fill this object in. `ActExecuter`
 * can't import those modules, because they import `ActExecuter`.
 */
export const controllers = {
  manual: { isSteering: false, step: () => false } as ManualControl,
  pickUp: null as PickUp | null,
  autoFight: null as AutoFight | null,
};
