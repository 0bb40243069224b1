/**
 * Lengths of many rows, most of them the usual one, with the place of any row and the row at any place
 * found in a few steps however many there are.
 */
export class SizeTree {
  private count = 0;
  /** Differences to the usual length, summed up in a binary indexed tree. */
  private sums = new Float64Array(1);
  private own = new Float64Array(0);

  constructor(private usual = 0) {}

  /** Takes another number of rows; lengths that are known stay unless the usual one is another. */
  fit(count: number, usual: number): void {
    if (count === this.count && usual === this.usual) return;
    const own = new Float64Array(count);
    if (usual === this.usual) own.set(this.own.subarray(0, count));
    this.sums = new Float64Array(count + 1);
    for (let i = 1; i <= count; i++) {
      this.sums[i] += own[i - 1];
      const next = i + (i & -i);
      if (next <= count) this.sums[next] += this.sums[i];
    }
    this.own = own;
    this.usual = usual;
    this.count = count;
  }

  dropFirst(rows: number): void {
    this.own = this.own.subarray(rows);
    this.fit(this.count - rows, this.usual);
  }

  get total(): number {
    return this.startOf(this.count);
  }

  sizeOf(row: number): number {
    return this.usual + this.own[row];
  }

  setSize(row: number, size: number): void {
    const by = size - this.usual - this.own[row];
    if (Math.abs(by) < 0.01) return;
    this.own[row] += by;
    for (let i = row + 1; i <= this.count; i += i & -i) this.sums[i] += by;
  }

  /** Where a row starts. */
  startOf(row: number): number {
    let sum = row * this.usual;
    for (let i = row; i > 0; i -= i & -i) sum += this.sums[i];
    return sum;
  }

  /** The row that covers a place. */
  rowAt(place: number): number {
    let row = 0;
    let left = place;
    let step = 1;
    while (step * 2 <= this.count) step *= 2;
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
