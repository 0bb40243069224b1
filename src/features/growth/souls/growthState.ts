/** The state of a war soul or an artifact. */
export enum GrowthState {
  /** The soul or artifact is still locked. */
  UN_ACT = 0,
  ACT = 1,
  /** The soul or artifact has its highest level. */
  MAX = 2,
}

/** `next` is the table row of the next level; `undefined` if there is none. */
export function stateOf(level: number, next: object | undefined): GrowthState {
  if (level <= 0) return GrowthState.UN_ACT;
  return next ? GrowthState.ACT : GrowthState.MAX;
}
