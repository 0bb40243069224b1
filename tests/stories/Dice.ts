/** Chance that a seed repeats. */
export class Dice {
  constructor(private state: number) {
    // Neighbouring seeds begin alike.
    for (let i = 0; i < 5; i++) this.roll();
  }

  /** From 0 up to, but without, 1. */
  readonly roll = (): number => {
    this.state = (this.state + 0x6d2b79f5) | 0;
    let bits = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state);
    bits = (bits + Math.imul(bits ^ (bits >>> 7), 61 | bits)) ^ bits;
    return ((bits ^ (bits >>> 14)) >>> 0) / 2 ** 32;
  };

  between(least: number, most: number): number {
    return least + Math.floor(this.roll() * (most - least + 1));
  }

  chance(part: number): boolean {
    return this.roll() < part;
  }

  pick<T>(list: readonly T[]): T {
    return list[Math.floor(this.roll() * list.length)];
  }
}
