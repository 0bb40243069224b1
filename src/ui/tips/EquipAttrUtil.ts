import { BaseClass } from '../../core/BaseClass';
import { ZelLang } from '../../core/texts/ZelLang';
import { type Attribute, keyMarkup, valueMarkup, valueText } from '../../model/item/attributes';
import { paralysisLine } from '../../model/item/EquipTexts';
import type { SItem } from '../../model/item/SItem';
import { tipAttributes } from '../../model/item/tipAttributes';

/** A row about an attribute: its name and its value as rich text, and its name as plain text. */
type NameAndValue = readonly [nameMarkup: string, valueMarkup: string, name: string];
/** A row that is a whole sentence. Its second text is always empty. */
type Sentence = readonly [text: string, noValue: ''];
/** A row of a tip. The tip shows the first two texts side by side. */
type AttributeRow = NameAndValue | Sentence;

const VALUE_COLOR = '#d6ccb4';
/**
 * Equipment slot of a piece that protects against paralysis. The description of the piece says so, and the list of its
 * attributes doesn't repeat it.
 */
const PARALYSIS_SLOT = 35;

/** Writes the attributes of an item as rows for its tip. */
export class EquipAttrUtil extends BaseClass {
  /**
   * Returns the rows for an item's attributes.
   *
   * @param allowsOther Also returns rows for items that aren't equipment. Otherwise, these have none.
   * @param keyColor Colour of the names. Without it, each attribute has a colour of its own.
   * @param valueColor Colour of the values.
   * @param special Returns only the attributes that tips list as special effects. Otherwise, returns only the others.
   */
  getEquipAttStr(
    item: SItem,
    allowsOther = false,
    keyColor?: string,
    valueColor: string = VALUE_COLOR,
    special = false,
  ): AttributeRow[] {
    const slot = item.getLocalInfo?.inventorytype;
    const isListed = (column: string, isSpecial: boolean) =>
      isSpecial === special && !(column === 'antiParalysis' && slot === PARALYSIS_SLOT);
    return tipAttributes(item, allowsOther, isListed).map((attribute) =>
      this.toRow(attribute, keyColor ?? `#${attribute.row.colour}`, valueColor),
    );
  }

  /**
   * Returns the row for one attribute.
   *
   * @param low The value, or the lower end of a range.
   * @param high The higher end of a range, which is shown as "5 - 9"; 0 if the value isn't a range.
   * @param keyColor Colour of the name.
   * @param valueColor Colour of the value.
   * @param isPercent Whether the value is in hundredths of a percent: 250 is shown as "2.5%".
   */
  getKVFormateStr(
    name: string,
    low: number,
    high = 0,
    keyColor = '#958262',
    valueColor: string = VALUE_COLOR,
    isPercent = false,
  ): NameAndValue {
    return [keyMarkup(name, keyColor), valueMarkup(valueText(low, high, isPercent), valueColor), name];
  }

  /** Returns the row for one attribute. Two attributes are described by a sentence, the others by name and value. */
  private toRow({ row, name, value, high }: Attribute, keyColor: string, valueColor: string): AttributeRow {
    const isPercent = row.isPer2 === 1;
    switch (row.name2) {
      case 'paralysisReincarnation':
        return [paralysisLine(value, keyColor, valueColor), ''];
      case 'zhansha':
        return [ZelLang.fill(name, isPercent ? Math.floor(value) / 100 : value), ''];
      case 'cutCoefficient':
        // This value is always shown as a plain number.
        return this.getKVFormateStr(name, value, 0, keyColor, valueColor);
      default:
        return this.getKVFormateStr(name, value, high, keyColor, valueColor, isPercent);
    }
  }
}
