/** Quick keys of the skills of the companions in the three places of the formation. */
export const HERO_KEYS: readonly number[] = [13, 14, 15];
