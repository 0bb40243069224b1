/** Writes numbers bit by bit, the highest bit first. */
export class BitWriter {
  readonly bytes: number[] = [];
  /** Number of bits of the last byte that are used. */
  private usedBits = 8;

  /** Writes the lowest `count` bits of a number. */
  write(value: number, count: number): this {
    for (let i = count - 1; i >= 0; i--) {
      if (this.usedBits === 8) {
        this.bytes.push(0);
        this.usedBits = 0;
      }
      // Bit operations would cut off fields of more than 32 bits, so this divides.
      const isSet = Math.floor(value / 2 ** i) % 2 !== 0;
      if (isSet) this.bytes[this.bytes.length - 1] |= 128 >> this.usedBits;
      this.usedBits++;
    }
    return this;
  }
}
