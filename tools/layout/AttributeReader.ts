import { colors } from '../../layouts/theme';
import type { Pair, Quad } from '../../src/toolkit/format';
import { type Element, LayoutError } from './xml';

/** Reads the attributes of a file's elements; what can't be read is thrown with its line. */
export class AttributeReader {
  constructor(protected readonly file: string) {}

  protected fail(element: Element, message: string): never {
    throw new LayoutError(this.file, element.line, message);
  }

  protected checkAttributes(element: Element, allowed: string): void {
    const names = allowed.split(' ');
    for (const name of element.attributes.keys()) {
      if (!names.includes(name)) this.fail(element, `<${element.tag}> has no attribute ${name}`);
    }
  }

  protected number(element: Element, name: string): number {
    const value = Number(element.attributes.get(name));
    return Number.isFinite(value) ? value : this.fail(element, `${name} is no number`);
  }

  /** A number that may be left out. */
  protected optional(element: Element, name: string): number | undefined {
    return element.attributes.has(name) ? this.number(element, name) : undefined;
  }

  /** A yes or no that may be left out. */
  protected flag(element: Element, name: string): boolean | undefined {
    const value = element.attributes.get(name);
    return value === undefined ? undefined : value === 'yes';
  }

  protected pair(element: Element, name: string): Pair | undefined {
    const text = element.attributes.get(name);
    if (text === undefined) return undefined;
    const [a, b, ...rest] = text.trim().split(/\s+/).map(Number);
    if (!Number.isFinite(a) || !Number.isFinite(b) || rest.length > 0)
      this.fail(element, `${name} takes two numbers`);
    return [a, b];
  }

  protected quad(element: Element, text: string): Quad {
    const parts = text.trim().split(/\s+/).map(Number);
    if (parts.some((one) => !Number.isFinite(one)) || ![1, 2, 4].includes(parts.length)) {
      this.fail(element, `${text} isn't one, two or four numbers`);
    }
    const [a, b = a, c = a, d = b] = parts;
    return [a, b, c, d];
  }

  protected choice<T extends string>(element: Element, name: string, choices: readonly T[]): T | undefined {
    const value = element.attributes.get(name) as T | undefined;
    if (value !== undefined && !choices.includes(value))
      this.fail(element, `${name} is one of ${choices.join(', ')}`);
    return value;
  }

  protected color(element: Element, name: string): string | undefined {
    const value = element.attributes.get(name);
    if (value === undefined) return undefined;
    if (/^#[0-9a-f]{6}([0-9a-f]{2})?$/i.test(value)) return value;
    return colors[value] ?? this.fail(element, `no colour ${value}`);
  }

  /** What an element says of its size; a side that it leaves open is 0. */
  protected sizeGiven(element: Element): Pair | undefined {
    const pair = this.pair(element, 'size');
    const { attributes } = element;
    const side = (name: string) =>
      /^\d/.test(attributes.get(name) ?? '') ? this.number(element, name) : undefined;
    const width = side('width') ?? pair?.[0];
    const height = side('height') ?? pair?.[1];
    return width === undefined && height === undefined ? undefined : [width ?? 0, height ?? 0];
  }
}

/** Leaves out what isn't said. */
export function clean<T extends object>(value: T): T {
  return Object.fromEntries(Object.entries(value).filter(([, one]) => one !== undefined)) as T;
}
