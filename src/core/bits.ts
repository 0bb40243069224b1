/** Whether bit i of a word of 32 is set. */
export const hasBit = (word: number, i: number): boolean => i < 32 && ((word >>> i) & 1) === 1;

/** The lowest bits of a word, from bit 0 on. */
export const bitsOf = (word: number, count: number): boolean[] =>
  Array.from({ length: Math.min(count, 32) }, (_, i) => hasBit(word, i));
