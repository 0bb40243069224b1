/** Random numbers that are the same for the same seed. */
export class Dice {
  constructor(private state: number) {
    // The first numbers of neighbouring seeds are similar.
    for (let i = 0; i < 5; i++) this.roll();
  }

  /** A number from 0 to 1, without 1. */
  readonly roll = (): number => {
    this.state = (this.state + 0x6d2b79f5) | 0;
    let bits = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state);
    bits = (bits + Math.imul(bits ^ (bits >>> 7), 61 | bits)) ^ bits;
    return ((bits ^ (bits >>> 14)) >>> 0) / 2 ** 32;
  };

  /** A whole number; both limits are possible. */
  between(least: number, most: number): number {
    return least + Math.floor(this.roll() * (most - least + 1));
  }

  /** True with the probability `part`. */
  chance(part: number): boolean {
    return this.roll() < part;
  }

  pick<T>(list: readonly T[]): T {
    return list[Math.floor(this.roll() * list.length)];
  }
}
