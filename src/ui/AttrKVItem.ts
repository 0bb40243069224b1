import { UI_ProValueItem } from '../gen/Common1';
import { plainText } from '../toolkit';

/** Matches a name of two or three Chinese characters, which may end with a colon. */
const SHORT_NAME = /^[\u4e00-\u9fa5]{2,3}(?=[:：]?$)/;
/** Finds the colour in the markup of a name. */
const COLOR = /color=["']([^"']+)["']/;

/** What the row shows: a page of its controller `m_c3`. */
const Layout = { nameAndValue: 0, oneText: 1 } as const;
/**
 * How the name is written: a page of the controller `m_c1`. The characters of a short name stand apart, so that all
 * short names have the same width.
 */
const NamePage = { twoCharacters: 0, threeCharacters: 1, oneText: 2 } as const;

const TEXT_X = -2;
const TEXT_WIDTH = 283;
/** Pixels below a row that has only a text. */
const TEXT_MARGIN = 7;
/** X position of the values. Only after a very long name the value stands farther to the right. */
const VALUE_X = 94;
/** Pixels between a long name and its value. */
const NAME_GAP = 8;

/** A row of a list: the name and value of an attribute, or only a text. */
export class AttrKVItem extends UI_ProValueItem {
  /** Removes the white space around a name. */
  static formatKeyCN(key: string): string {
    return key.trim();
  }

  /** Shows a name and its value. If the value is empty, the name is shown as a text with this position and width. */
  setKeyValue(pair: readonly (string | number)[], x = TEXT_X, width = TEXT_WIDTH): void {
    const [key = '', value = ''] = pair;
    if (value) this.showNameAndValue(`${key}`, `${value}`);
    else this.showText(`${key}`, x, width);
  }

  showValueBg(isShown: boolean): void {
    this.m_c2.selectedIndex = isShown ? 0 : 1;
  }

  private showNameAndValue(name: string, value: string): void {
    this.m_c3.selectedIndex = Layout.nameAndValue;
    this.m_key.text = name;
    this.m_value.text = value;
    this.height = this.m_key.height;
    const [shortName] = SHORT_NAME.exec(plainText(name).trim()) ?? [];
    if (shortName) {
      this.spreadName([...shortName], COLOR.exec(name)?.[1] ?? '');
      this.m_value.x = VALUE_X;
      return;
    }
    this.m_c1.selectedIndex = NamePage.oneText;
    this.m_value.x = Math.max(VALUE_X, this.m_key.textWidth + NAME_GAP);
  }

  /** Writes each character into a field of its own, and a colon after the last one. */
  private spreadName(characters: readonly string[], color: string): void {
    const last = characters.length - 1;
    this.m_c1.selectedIndex = characters.length === 3 ? NamePage.threeCharacters : NamePage.twoCharacters;
    for (const [i, field] of [this.m_key0, this.m_key1, this.m_key2].entries()) {
      const character = characters[i] ?? '';
      field.text = i === last ? `${character}：` : character;
      field.color = color;
    }
  }

  private showText(text: string, x: number, width: number): void {
    this.m_c3.selectedIndex = Layout.oneText;
    this.m_txtOne.width = width;
    this.m_txtOne.text = text;
    this.m_txtOne.x = x;
    this.height = this.m_txtOne.height + TEXT_MARGIN;
  }
}

declare module '../toolkit/Extensions' {
  interface Extensions {
    [UI_ProValueItem.URL]: AttrKVItem;
  }
}
