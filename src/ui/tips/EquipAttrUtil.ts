import { BaseClass } from '../../core/BaseClass';
import { ZelLang } from '../../core/texts/ZelLang';
import { type Attribute, keyMarkup, valueMarkup, valueText } from '../../model/item/attributes';
import { paralysisLine } from '../../model/item/EquipTexts';
import type { SItem } from '../../model/item/SItem';
import { tipAttributes } from '../../model/item/tipAttributes';

/**
 * A row of a tip. For an attribute: the name and the value as rich text, and the name as plain text. For a plain line:
 * the text and an empty value.
 */
export type AttributeRow = readonly string[];

const VALUE_COLOR = '#d6ccb4';
/**
 * Equipment slot of a piece that protects against paralysis. The description of the piece says so, and the list of its
 * attributes doesn't repeat it.
 */
const PARALYSIS_SLOT = 35;

/** Writes the attributes of an item as rows for its tip. */
export class EquipAttrUtil extends BaseClass {
  /**
   * Returns the rows for an item's attributes: the special ones if `special` is true, otherwise the ordinary ones.
   * Items that aren't equipment have rows only if `allowsOther` is true. Without `keyColor`, each attribute has a
   * colour of its own.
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

  /** Returns the row for one attribute. If `high` is above 0, the value is a range: "5 - 9". */
  getKVFormateStr(
    name: string,
    low: number,
    high = 0,
    keyColor = '#958262',
    valueColor: string = VALUE_COLOR,
    isPercent = false,
  ): AttributeRow {
    return [keyMarkup(name, keyColor), valueMarkup(valueText(low, high, isPercent), valueColor), name];
  }

  private toRow({ row, name, value, high }: Attribute, keyColor: string, valueColor: string): AttributeRow {
    const isPercent = row.isPer2 === 1;
    switch (row.name2) {
      case 'paralysisReincarnation':
        return [paralysisLine(value, keyColor, valueColor), ''];
      case 'zhansha':
        return [ZelLang.fill(name, isPercent ? Math.floor(value) / 100 : value), ''];
      case 'cutCoefficient':
        return this.getKVFormateStr(name, value, 0, keyColor, valueColor);
      default:
        return this.getKVFormateStr(name, value, high, keyColor, valueColor, isPercent);
    }
  }
}
