/** Chooses the skills of a job in automatic fights, and prepares the skills that the player clicks. */
export interface SkillChooser {
  /** The skill to cast next at the target; 0 for none. */
  getAutoShowSkill(): number;
  /** Whether a cast would have no effect. If the player clicks the skill, it is cast all the same. */
  isWasted(skill: number): boolean;
  /** The learned skill of a group if it can be cast now and would have an effect; otherwise 0. */
  getReady(group: number): number;
  /** The plain attack of the job. */
  getGeneralSingleAttackSkill(): number;
  /** Starts an attack if the skill is one of the warrior's plain attacks. Returns false for all other skills. */
  handGeneralAttack(skill: number): boolean;
  /** A list with the skill of the next automatic attack. */
  getAutoAttackSkillInfo(): number[];
  /** One of the own beasts has come (`entry` is its kind) or gone (0). */
  setSkillMonster(id: number, entry: number): void;
  /** Group of the skill that summons a kind of beast; 0 for other monsters. */
  getCallGroup(entry: number): number;
  /** Skills for one target that automatic fights always use. */
  getSingleSkills(): readonly number[];
  /**
   * Prepares a clicked skill: if it is ready or nearly ready, it waits with its target for the end of the present
   * cast. Returns false if there is no target.
   */
  handDoSkill(skill: number): boolean;
  /** Another map begins to load. */
  reset(): void;
}

/**
 * Functions that return the chooser of each job, by the job's number; 0 is for players without a job. The classes add
 * themselves.
 */
export const choosers: Partial<Record<number, () => SkillChooser>> = {};
