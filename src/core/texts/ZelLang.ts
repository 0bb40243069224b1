const hex = (value: number) => value.toString(16).padStart(6, '0');

/** The interface's texts by key, and the markup of colours and links. */
export class ZelLang {
  static configs: Record<string, string> = {};

  static initConfig(texts: Record<string, string>): void {
    ZelLang.configs = texts;
  }

  /** The text with its placeholders filled; empty for a missing key. */
  static getLang(key: string, ...params: unknown[]): string {
    const text = Object.hasOwn(ZelLang.configs, key) ? ZelLang.configs[key] : '';
    return ZelLang.fill(text, ...params);
  }

  /** Fills `{0}` to `{9}`; a longer number counts by its last digit. Those without a value stay. */
  static fill(template: string, ...values: unknown[]): string {
    if (values.length === 0) return template;
    return template.replace(/\{\d*(\d)\}/g, (whole, digit) => `${values[digit] ?? whole}`);
  }

  static toColor(text: string, color: number): string {
    return `<font color='#${hex(color)}'>${text}</font>`;
  }

  /** A link whose click gives the parts, joined by commas. */
  static toLinkText(text: string, ...parts: (string | number)[]): string {
    return `<a href='event:${parts.join(',')}'>${text}</a>`;
  }

  /** Colours letter by letter from one colour to the other. */
  static toMultiColor(text: string, start = 0xff0000, end = 0xffff00): string {
    const letters = [...text];
    const steps = Math.max(letters.length - 1, 1);
    const mix = (i: number, shift: number) => {
      const from = (start >> shift) & 255;
      const to = (end >> shift) & 255;
      return Math.trunc(from + (i * (to - from)) / steps);
    };
    return letters
      .map((letter, i) => ZelLang.toColor(letter, (mix(i, 16) << 16) | (mix(i, 8) << 8) | mix(i, 0)))
      .join('');
  }
}
