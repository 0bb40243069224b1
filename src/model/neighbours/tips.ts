/** What explains things to the player. */
export const tips = {
  /** Shows that a skill has awakened. */
  alertSkillAlert: (_skill: number, _awakened: number): void => {},
  /** A level of −1 is the own player's; `forCompanions` offers to put the skill into their slots. */
  showSkillTip: (_skill: number, _level = -1, _place = 'center', _forCompanions = false): void => {},
  /** Another map begins: whatever explains a thing closes. */
  hideAllTip: (): void => {},
  /** Hides the tips of skills and companions. */
  hideOthers: (): void => {},
};
