import { getAttAry } from '../model/item/attributeRows';
import type { Controller, TextField } from '../toolkit';

/** The text fields of one attribute: its name, its value now, and its value at the next level. */
type Line = readonly [name: TextField, value: TextField, next?: TextField];

interface Attribute {
  name: string;
  value: string | number;
  /** The value at the next level. */
  next?: string | number;
}

/** Stands between the lowest and the highest value of an attribute. */
const SEPARATOR = '-';

/** The attributes that a table row gives. */
const attributesOf = (row: object): Attribute[] => getAttAry(row, false, false, SEPARATOR, true);

/**
 * Writes attributes into the lines of a window, and empties the other lines. `lineCount` is the layout's controller for
 * the number of visible lines: its first page shows one line, its second page two, and so on.
 */
export function fillLines(
  lines: readonly Line[],
  lineCount: Controller,
  attributes: readonly Attribute[],
): void {
  lineCount.selectedIndex = Math.min(Math.max(attributes.length, 1), lines.length) - 1;
  for (const [i, [name, value, next]] of lines.entries()) {
    const attribute = attributes[i];
    name.text = attribute ? `${attribute.name}：` : '';
    value.text = `${attribute?.value ?? ''}`;
    if (next) next.text = `${attribute?.next ?? ''}`;
  }
}

/**
 * Compares the attributes of two levels. `now` is undefined before the first level: its values are 0. `next` is
 * undefined at the highest level: only the present values are returned.
 */
export function grownAttributes(now: object | undefined, next: object | undefined): Attribute[] {
  const present = now ? attributesOf(now) : [];
  if (!next) return present;
  return attributesOf(next).map(({ name, value }) => ({
    name,
    value: present.find((attribute) => attribute.name === name)?.value ?? 0,
    next: value,
  }));
}

/** Shows the attributes of a level beside those of the next level, in the lines of a window. */
export class GrowthLines {
  constructor(
    private readonly lines: readonly Line[],
    private readonly lineCount: Controller,
  ) {}

  /** `row` and `next` are the table rows of this level and the next one. Level 0 gives no attributes yet. */
  show(level: number, row: object, next: object | undefined): void {
    fillLines(this.lines, this.lineCount, grownAttributes(level === 0 ? undefined : row, next));
  }
}
