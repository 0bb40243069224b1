import { colors } from '../../layouts/theme';
import type { Pair, Quad } from '../../src/toolkit/format';
import { type Element, LayoutError } from './xml';

/**
 * Reads attributes of different types. All methods return `undefined` for a missing attribute unless they say
 * otherwise, and throw a `LayoutError` for a value that they can't read.
 */
export class AttributeReader {
  /** `file` is named in error messages. */
  constructor(protected readonly file: string) {}

  protected fail(element: Element, message: string): never {
    throw new LayoutError(this.file, element.line, message);
  }

  /** Throws if the element has an attribute that isn't in `allowed`, a list of names with spaces between them. */
  protected checkAttributes(element: Element, allowed: string): void {
    const names = allowed.split(' ');
    for (const name of element.attributes.keys()) {
      if (!names.includes(name)) this.fail(element, `<${element.tag}> has no attribute ${name}`);
    }
  }

  /** Throws if the attribute is missing. */
  protected required(element: Element, name: string, message: string): string {
    return element.attributes.get(name) ?? this.fail(element, message);
  }

  protected number(element: Element, name: string): number | undefined {
    if (!element.attributes.has(name)) return undefined;
    const value = Number(element.attributes.get(name));
    return Number.isFinite(value) ? value : this.fail(element, `${name} is no number`);
  }

  /** Whether the attribute says "yes". */
  protected flag(element: Element, name: string): boolean | undefined {
    const value = element.attributes.get(name);
    return value === undefined ? undefined : value === 'yes';
  }

  /** `true` for "yes", and `undefined` for everything else: built files are smaller without the many `false`. */
  protected trueOrNothing(element: Element, name: string): true | undefined {
    return element.attributes.get(name) === 'yes' ? true : undefined;
  }

  /** Two numbers with a space between them. */
  protected pair(element: Element, name: string): Pair | undefined {
    const text = element.attributes.get(name);
    if (text === undefined) return undefined;
    const [first, second, ...rest] = text.trim().split(/\s+/).map(Number);
    if (!Number.isFinite(first) || !Number.isFinite(second) || rest.length > 0)
      this.fail(element, `${name} takes two numbers`);
    return [first, second];
  }

  /** One number or two. A single number stands for both. */
  protected pairOrSingle(element: Element, name: string): Pair | undefined {
    const text = element.attributes.get(name);
    if (!text) return undefined;
    const [first, second = first] = text.trim().split(/\s+/).map(Number);
    return [first, second];
  }

  /**
   * Reads the borders of a box from a text: left, top, right, bottom. One number stands for all four; two stand for left
   * and right, and for top and bottom.
   */
  protected parseBorders(element: Element, text: string): Quad {
    const numbers = text.trim().split(/\s+/).map(Number);
    if (numbers.some((one) => !Number.isFinite(one)) || ![1, 2, 4].includes(numbers.length))
      this.fail(element, `${text} isn't one, two or four numbers`);
    const [left, top = left, right = left, bottom = top] = numbers;
    return [left, top, right, bottom];
  }

  protected choice<T extends string>(element: Element, name: string, choices: readonly T[]): T | undefined {
    const value = element.attributes.get(name) as T | undefined;
    if (value !== undefined && !choices.includes(value))
      this.fail(element, `${name} is one of ${choices.join(', ')}`);
    return value;
  }

  /** Reads a colour of the theme or a code, and returns the code. */
  protected color(element: Element, name: string): string | undefined {
    const value = element.attributes.get(name);
    if (value === undefined) return undefined;
    if (/^#[0-9a-f]{6}([0-9a-f]{2})?$/i.test(value)) return value;
    return colors[value] ?? this.fail(element, `no colour ${value}`);
  }

  /** The size from `size`, `width` and `height`. A side that isn't given is 0. */
  protected givenSize(element: Element): Pair | undefined {
    const size = this.pair(element, 'size');
    const width = this.givenSide(element, 'width') ?? size?.[0];
    const height = this.givenSide(element, 'height') ?? size?.[1];
    return width === undefined && height === undefined ? undefined : [width ?? 0, height ?? 0];
  }

  /** `width` or `height`, if it is a number. It can also be `fill`. */
  private givenSide(element: Element, name: string): number | undefined {
    const startsWithDigit = /^\d/.test(element.attributes.get(name) ?? '');
    return startsWithDigit ? this.number(element, name) : undefined;
  }
}

/** A copy of an object without the keys whose value is `undefined`. */
export function withoutUndefined<T extends object>(value: T): T {
  return Object.fromEntries(Object.entries(value).filter(([, one]) => one !== undefined)) as T;
}
