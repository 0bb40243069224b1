import type { Controller, TextField } from '../toolkit';
import { getAttAry } from './attributeRows';

/** The texts of one attribute: its name, what it is now, and what the next level makes of it. */
type Line = readonly [name: TextField, value: TextField, next: TextField];

const SEPARATOR = '-';

/** Lists what a slot gives at its level and at the next one. */
export class GrowthLines {
  constructor(
    private readonly lines: readonly Line[],
    /** Its pages show one line more each. */
    private readonly count: Controller,
  ) {}

  show(level: number, row: object, next: object | undefined): void {
    // A slot without a level has nothing yet: it lists what it will have.
    const named = getAttAry(level === 0 && next ? next : row, false, false, SEPARATOR, true);
    const coming = next ? getAttAry(next, false, false, SEPARATOR, true) : [];
    this.count.selectedIndex = Math.min(Math.max(named.length, 1), this.lines.length) - 1;
    for (const [i, [name, value, after]] of this.lines.entries()) {
      const one = named[i];
      name.text = one ? `${one.name}：` : '';
      value.text = !one ? '' : level === 0 ? '0' : `${one.value}`;
      after.text = `${coming.find((row) => row.name === one?.name)?.value ?? ''}`;
    }
  }
}
