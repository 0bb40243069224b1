/**
 * The lengths of many rows, of which most have the usual length. Finds the place of a row, and the row at a place, in a
 * few steps, however many rows there are. This is a binary indexed tree (Fenwick tree).
 */
export class SizeTree {
  private count = 0;
  /** For each row, the difference between its length and the usual one. */
  private differences = new Float64Array(0);
  /** The tree: sums of these differences. `sums[i]` covers the `i & -i` rows before row `i`. */
  private sums = new Float64Array(1);

  constructor(private usual = 0) {}

  /** Sets the number of rows and their usual length. If the usual length is new, all rows get it. */
  fit(count: number, usual: number): void {
    if (count === this.count && usual === this.usual) return;
    const differences = new Float64Array(count);
    if (usual === this.usual) differences.set(this.differences.subarray(0, count));
    this.sums = new Float64Array(count + 1);
    for (let i = 1; i <= count; i++) {
      this.sums[i] += differences[i - 1];
      const next = i + (i & -i);
      if (next <= count) this.sums[next] += this.sums[i];
    }
    this.differences = differences;
    this.usual = usual;
    this.count = count;
  }

  /** Removes rows at the beginning. */
  dropFirst(rows: number): void {
    this.differences = this.differences.subarray(rows);
    this.fit(this.count - rows, this.usual);
  }

  /** Length of all rows together. */
  get total(): number {
    return this.startOf(this.count);
  }

  sizeOf(row: number): number {
    return this.usual + this.differences[row];
  }

  setSize(row: number, size: number): void {
    const change = size - this.usual - this.differences[row];
    if (Math.abs(change) < 0.01) return;
    this.differences[row] += change;
    for (let i = row + 1; i <= this.count; i += i & -i) this.sums[i] += change;
  }

  /** The place where a row starts. */
  startOf(row: number): number {
    let sum = row * this.usual;
    for (let i = row; i > 0; i -= i & -i) sum += this.sums[i];
    return sum;
  }

  /** The row at a place. Places beyond the end mean the last row. */
  rowAt(place: number): number {
    let row = 0;
    let left = place;
    let step = 1;
    while (step * 2 <= this.count) step *= 2;
    // Skips as many rows as end before the place: first in large steps, then in smaller ones.
    for (; step > 0; step = Math.floor(step / 2)) {
      const next = row + step;
      if (next > this.count) continue;
      const length = step * this.usual + this.sums[next];
      if (length <= left) {
        row = next;
        left -= length;
      }
    }
    return Math.min(row, Math.max(this.count - 1, 0));
  }
}
