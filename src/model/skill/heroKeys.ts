/** Quick keys for the skills of the companions in the first three slots of the formation. */
export const HERO_KEYS: readonly number[] = [13, 14, 15];
