/** Chooses the skills of a job when the player fights by itself, and prepares those that it clicks. */
export interface SkillChooser {
  /** The skill to cast next at the locked target; 0 for none. */
  getAutoShowSkill(): number;
  /** Whether a cast would bring nothing new. Whoever clicks the skill gets it all the same. */
  isWasted(skill: number): boolean;
  /** The learned skill of a group when it may be cast now and is worth it, else 0. */
  getReady(group: number): number;
  getGeneralSingleAttackSkill(): number;
  /** Casts the skills that take a road of their own; true when it did. */
  handGeneralAttack(skill: number): boolean;
  getAutoAttackSkillInfo(): number[];
  /** One of the own summons has come (with its entry) or gone (0). */
  setSkillMonster(id: number, entry: number): void;
  /** Group of the skill that summons such creatures; 0 for others. */
  getCallGroup(entry: number): number;
  /** Skills for one target that automatic fights always use. */
  getSingleSkills(): readonly number[];
  /**
   * A clicked skill that is ready, or nearly, waits with its target for the end of the current cast.
   * False when it finds no target.
   */
  handDoSkill(skill: number): boolean;
  /** Another map begins to load. */
  reset(): void;
}

/** Who chooses the skills of each job, and at 0 for those without one. The classes enter themselves. */
export const choosers: Partial<Record<number, () => SkillChooser>> = {};
