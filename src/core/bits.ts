/** Whether a bit of a 32-bit number is set. Bit 0 is the lowest. */
export const hasBit = (word: number, bit: number): boolean => bit < 32 && ((word >>> bit) & 1) === 1;

/** Returns the lowest `count` bits of a 32-bit number, beginning with bit 0. */
export const bitsOf = (word: number, count: number): boolean[] =>
  Array.from({ length: Math.min(count, 32) }, (_, bit) => hasBit(word, bit));
