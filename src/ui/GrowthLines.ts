import { getAttAry } from '../model/item/attributeRows';
import type { Controller, TextField } from '../toolkit';

/** The texts of one attribute: its name, what it is now, and what the next level makes of it. */
type Line = readonly [name: TextField, value: TextField, next?: TextField];

interface Attribute {
  name: string;
  value: string | number;
  next?: string | number;
}

const SEPARATOR = '-';

/** Lists attributes one below the other. The pages of `count` show one line more each. */
export function fillLines(lines: readonly Line[], count: Controller, attributes: readonly Attribute[]): void {
  count.selectedIndex = Math.min(Math.max(attributes.length, 1), lines.length) - 1;
  for (const [i, [name, value, next]] of lines.entries()) {
    const one = attributes[i];
    name.text = one ? `${one.name}：` : '';
    value.text = `${one?.value ?? ''}`;
    if (next) next.text = `${one?.next ?? ''}`;
  }
}

/** What something adds now and with its next level; what has no level yet adds nothing, and after the last comes none. */
export function grownAttributes(now: object | undefined, next: object | undefined): Attribute[] {
  const own = now ? getAttAry(now, false, false, SEPARATOR, true) : [];
  if (!next) return own;
  return getAttAry(next, false, false, SEPARATOR, true).map(({ name, value }) => ({
    name,
    value: own.find((one) => one.name === name)?.value ?? 0,
    next: value,
  }));
}

/** Lists what a slot gives at its level and at the next one. */
export class GrowthLines {
  constructor(
    private readonly lines: readonly Line[],
    private readonly count: Controller,
  ) {}

  show(level: number, row: object, next: object | undefined): void {
    fillLines(this.lines, this.count, grownAttributes(level === 0 ? undefined : row, next));
  }
}
