import { UI_ProValueItem } from '../gen/Common1';
import { plainText } from '../toolkit';

/** A name of two or three Chinese letters and nothing else, but for a colon. */
const SHORT = /^[\u4e00-\u9fa5]{2,3}(?=[:：]?$)/;
const COLOR = /color=["']([^"']+)["']/;
/** Pages of how the name is written: spread over two or three places, or as it is. */
const [TWO, THREE, WHOLE] = [0, 1, 2];
const [PAIR, ONE_LINE] = [0, 1];
const LINE_X = -2;
const LINE_WIDTH = 283;
const BELOW_LINE = 7;
/** Where the value stands, unless a long name needs the room. */
const VALUE_X = 94;
const GAP = 8;

/** An attribute's name and value, or a line of text, as a row of a list. */
export class AttrKVItem extends UI_ProValueItem {
  /** A name without the white space around it. */
  static formatKeyCN(key: string): string {
    return key.trim();
  }

  /** Shows a name and its value; without a value, the text alone. */
  setKeyValue(pair: readonly (string | number)[], x = LINE_X, width = LINE_WIDTH): void {
    const [key = '', value = ''] = pair;
    if (value) this.showPair(`${key}`, `${value}`);
    else this.showLine(`${key}`, x, width);
  }

  showValueBg(isShown: boolean): void {
    this.m_c2.selectedIndex = isShown ? 0 : 1;
  }

  private showPair(key: string, value: string): void {
    this.m_c3.selectedIndex = PAIR;
    this.m_key.text = key;
    this.m_value.text = value;
    this.height = this.m_key.height;
    const [letters] = SHORT.exec(plainText(key).trim()) ?? [''];
    const isWhole = letters === '';
    this.m_c1.selectedIndex = isWhole ? WHOLE : letters.length === 3 ? THREE : TWO;
    if (!isWhole) this.spread([...letters], COLOR.exec(key)?.[1] ?? '');
    this.m_value.x = isWhole ? Math.max(VALUE_X, this.m_key.textWidth + GAP) : VALUE_X;
  }

  private spread(letters: readonly string[], color: string): void {
    for (const [i, place] of [this.m_key0, this.m_key1, this.m_key2].entries()) {
      place.text = letters[i] ? `${letters[i]}${i === letters.length - 1 ? '：' : ''}` : '';
      place.color = color;
    }
  }

  private showLine(text: string, x: number, width: number): void {
    this.m_c3.selectedIndex = ONE_LINE;
    this.m_txtOne.width = width;
    this.m_txtOne.text = text;
    this.m_txtOne.x = x;
    this.height = this.m_txtOne.height + BELOW_LINE;
  }
}
