/** How far a soul or an artifact is. */
export enum GrowthState {
  UN_ACT = 0,
  ACT = 1,
  /** No level follows. */
  MAX = 2,
}

export function stateOf(level: number, next: object | undefined): GrowthState {
  if (level <= 0) return GrowthState.UN_ACT;
  return next ? GrowthState.ACT : GrowthState.MAX;
}
