import { BaseClass } from '../../core/BaseClass';
import { ZelLang } from '../../core/texts/ZelLang';
import { type Attribute, keyMarkup, valueMarkup, valueText } from '../../model/item/attributes';
import { paralysisLine } from '../../model/item/EquipTexts';
import type { SItem } from '../../model/item/SItem';
import { tipAttributes } from '../../model/item/tipAttributes';

/** A row of a tip: the markup of the name and of the value, and the name without markup. Or a text and an empty value. */
export type AttributeRow = readonly string[];

const VALUE_COLOR = '#d6ccb4';
/** A branded piece in this slot protects against paralysis. Its description says so; the list leaves it out. */
const PARALYSIS_SLOT = 35;

/** Writes the attributes of an item as rows for its tip. */
export class EquipAttrUtil extends BaseClass {
  /**
   * The rows of an item: the special attributes if `special` is set, or else the ordinary ones. Items that aren't
   * equipment have rows only with `allowsOther`. Without `keyColor`, each attribute has a colour of its own.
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

  /** The row of one attribute. If `high` is above 0, the value is a range: "5 - 9". */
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
