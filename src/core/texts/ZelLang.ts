import { escapeMarkup } from '../../toolkit';

/** The six digits of a colour, such as "0000ff". */
const hexColor = (value: number) => value.toString(16).padStart(6, '0');

/** The texts of the interface, and markup for colours and links. */
export class ZelLang {
  /** The texts by key. */
  static configs: Record<string, string> = {};

  static initConfig(texts: Record<string, string>): void {
    ZelLang.configs = texts;
  }

  /** Returns a text with its placeholders filled; '' if the key is unknown. */
  static getLang(key: string, ...params: unknown[]): string {
    const text = Object.hasOwn(ZelLang.configs, key) ? ZelLang.configs[key] : '';
    return ZelLang.fill(text, ...params);
  }

  /**
   * Replaces `{0}` to `{9}` by the values. Of a longer number, such as `{12}`, only the last digit counts. A
   * placeholder without a value stays.
   */
  static fill(template: string, ...values: unknown[]): string {
    if (values.length === 0) return template;
    return template.replace(/\{\d*(\d)\}/g, (whole, digit) => `${values[digit] ?? whole}`);
  }

  static toColor(text: string, color: number): string {
    return `<font color='#${hexColor(color)}'>${text}</font>`;
  }

  /** Returns a link. `parts` say what a click does: see `core/textLinks.ts`. */
  static toLinkText(text: string, ...parts: (string | number)[]): string {
    return `<a href='event:${parts.join(',')}'>${text}</a>`;
  }

  /** Colours a text letter by letter, from one colour to another. Markup in the text is shown as it is. */
  static toMultiColor(text: string, start = 0xff0000, end = 0xffff00): string {
    const letters = [...text];
    const steps = Math.max(letters.length - 1, 1);
    /**
     * Returns the red, green or blue part of a letter's colour. `shift` is the position of its lowest bit: 16, 8 or 0.
     */
    const mix = (i: number, shift: number) => {
      const from = (start >> shift) & 255;
      const to = (end >> shift) & 255;
      return Math.trunc(from + (i * (to - from)) / steps) << shift;
    };
    return letters
      .map((letter, i) => ZelLang.toColor(escapeMarkup(letter), mix(i, 16) | mix(i, 8) | mix(i, 0)))
      .join('');
  }
}
