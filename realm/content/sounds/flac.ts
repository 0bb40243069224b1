/** Samples a second of every sound here. */
export const RATE = 22_050;
const RATE_CODE = 6;
const BLOCK = 4096;
const BITS = 16;

/** Writes numbers bit by bit. */
class BitWriter {
  readonly bytes: number[] = [];
  private filled = 8;

  put(value: number, count: number): this {
    for (let i = count - 1; i >= 0; i--) {
      if (this.filled === 8) {
        this.bytes.push(0);
        this.filled = 0;
      }
      // Division, because some fields are wider than 32 bits.
      if (Math.floor(value / 2 ** i) % 2 !== 0) this.bytes[this.bytes.length - 1] |= 128 >> this.filled;
      this.filled++;
    }
    return this;
  }
}

/** The check sum of a polynomial. */
export function checksum(bytes: ArrayLike<number>, width: 8 | 16 | 32, polynomial: number): number {
  const top = 2 ** (width - 1);
  let sum = 0;
  for (let i = 0; i < bytes.length; i++) {
    sum = (sum ^ (bytes[i] * 2 ** (width - 8))) >>> 0;
    for (let bit = 0; bit < 8; bit++)
      sum = ((sum & top ? (sum << 1) ^ polynomial : sum << 1) >>> 0) % 2 ** width;
  }
  return sum;
}

/** What a decoder must know first. */
export function streamInfo(samples: number): Uint8Array {
  const bits = new BitWriter().put(BLOCK, 16).put(BLOCK, 16).put(0, 24).put(0, 24);
  bits
    .put(RATE, 20)
    .put(0, 3)
    .put(BITS - 1, 5)
    .put(samples, 36);
  for (let i = 0; i < 16; i++) bits.put(0, 8);
  return Uint8Array.from(bits.bytes);
}

/** Lossless frames of one channel: each sample is foretold from the two before it, and only the error kept. */
export function* frames(samples: Int16Array): Iterable<{ data: Uint8Array; end: number }> {
  for (let start = 0, number = 0; start < samples.length; start += BLOCK, number++) {
    const block = samples.subarray(start, start + BLOCK);
    const bits = new BitWriter();
    // Sounds here are shorter than 128 blocks: one byte is enough for a frame's number.
    bits.put(0xfff8, 16).put(7, 4).put(RATE_CODE, 4).put(0, 4).put(4, 3).put(0, 1).put(number, 8);
    bits.put(block.length - 1, 16);
    bits.put(checksum(bits.bytes, 8, 0x07), 8);
    const order = Math.min(2, block.length);
    bits.put(8 + order, 7).put(0, 1);
    for (let i = 0; i < order; i++) bits.put(block[i] & 0xffff, BITS);
    const errors = Array.from(block.subarray(order), (sample, i) => sample - 2 * block[i + 1] + block[i]);
    const folded = errors.map((error) => (error >= 0 ? error * 2 : -error * 2 - 1));
    const mean = folded.reduce((sum, value) => sum + value, 0) / Math.max(folded.length, 1);
    const low = Math.min(Math.max(Math.round(Math.log2(mean + 1)), 0), 14);
    bits.put(0, 6).put(low, 4);
    for (const value of folded) {
      const high = value >> low;
      bits
        .put(0, high)
        .put(1, 1)
        .put(value & (2 ** low - 1), low);
    }
    const data = Uint8Array.from([...bits.bytes, 0, 0]);
    const sum = checksum(bits.bytes, 16, 0x8005);
    data.set([sum >> 8, sum & 255], bits.bytes.length);
    yield { data, end: start + block.length };
  }
}
