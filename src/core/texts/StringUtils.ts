/*
 * Measures, tests, cleans and parses texts without keeping state between calls. The width count,
 * the Chinese test and the name limit share one pattern for a single character, and both list
 * parsers share one converter, so a change to either reaches several methods. The name limit also
 * shows a tip to the player.
 */
import { notices } from '../notices';

const CHINESE = /^[\u4e00-\u9fa5]$/;
const MOST_DIGITS = 2;

/**
 * A piece with the prefix 0x is read as hexadecimal, so "0x1f" gives 31 while "010" gives 10.
 * Pieces without a leading number, also empty ones, become 0 and keep their place in the list.
 */
const integer = (piece: string) => Number.parseInt(piece, /^\s*[+-]?0x/i.test(piece) ? 16 : 10) || 0;

export class StringUtils {
  static trimSpace<T extends string | null | undefined>(text: T): T | string {
    return text ? text.trim() : text;
  }

  /** Width on screen: a Chinese character counts double. */
  static getStringLength(text: string | null | undefined): number {
    let width = 0;
    for (const unit of text?.split('') ?? []) width += CHINESE.test(unit) ? 2 : 1;
    return width;
  }

  static isChinese(text: string): boolean {
    return text !== '' && text.split('').every((unit) => CHINESE.test(unit));
  }

  /** Cuts a team's name to what is allowed and says what was dropped. */
  static limitToChinese(text: string, limit = 12): string {
    let width = 0;
    let digits = 0;
    let kept = '';
    let tooLong = false;
    let tooManyDigits = false;
    for (const letter of text) {
      const isDigit = /^\d$/.test(letter);
      if (isDigit && digits === MOST_DIGITS) {
        tooManyDigits = true;
        // A surplus digit is skipped before its width is added, so it takes no room from later
        // letters.
        continue;
      }
      const size = CHINESE.test(letter) ? 2 : letter.length;
      if (width + size <= limit) {
        kept += letter;
        if (isDigit) digits++;
      } else {
        tooLong = true;
      }
      // The width also grows for a dropped letter. With limit 12, a Chinese character at width 11
      // raises it to 13, so a narrower letter after it can't slip in.
      width += size;
    }
    if (tooManyDigits) notices.tip('队伍名称中最多两个数字');
    else if (tooLong) notices.tip('队伍名称过长，最多只能输入6个汉字或12个字母');
    return kept;
  }

  static isNumber(text: string | null | undefined): boolean {
    return typeof text === 'string' && !Number.isNaN(Number(text));
  }

  static replaceBrByN(text: string, br = '<br/>'): string {
    return text.replaceAll('\n', br);
  }

  static replaceU(text: string): string {
    return text.replace(/<\/?u>/g, '');
  }

  /** Fills `{0}` to `{9}`; a longer number counts by its last digit. Those without a value stay. */
  static repalceString(template: string, ...values: unknown[]): string {
    if (values.length === 0) return template;
    // A null value also leaves the placeholder as it is.
    return template.replace(/\{\d*(\d)\}/g, (whole, digit) => `${values[digit] ?? whole}`);
  }

  static SplitToIntArray(text: string, separator = ','): number[] {
    return text.split(separator).map(integer);
  }

  static stringToNumberArray(text: string | null | undefined, separator = ','): number[] {
    return text ? StringUtils.SplitToIntArray(text, separator) : [];
  }

  /** Cuts a number down to that many decimals. */
  static valToFixed(value: number, digits = 2): number {
    const power = 10 ** digits;
    return Math.floor(value * power) / power;
  }
}
