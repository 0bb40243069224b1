/** For each alignment, the share of the free space that comes before the aligned thing. */
export const SPACE_BEFORE = { left: 0, top: 0, center: 0.5, middle: 0.5, right: 1, bottom: 1 } as const;
