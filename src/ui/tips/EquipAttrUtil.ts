import { BaseClass } from '../../core/BaseClass';
import { ZelLang } from '../../core/texts/ZelLang';
import { type Attribute, keyMarkup, valueMarkup, valueText } from '../../model/item/attributes';
import { paralysisLine } from '../../model/item/EquipTexts';
import type { SItem } from '../../model/item/SItem';
import { tipAttributes } from '../../model/item/tipAttributes';

/** A row of a tip: name, value and the plain name; or one line of text. */
export type AttributeRow = readonly string[];

const VALUE_COLOR = '#d6ccb4';
/** The text of the branded four tells of it. */
const FOUR_PIECE_SLOT = 35;

/** Writes the attributes of a piece as rows. */
export class EquipAttrUtil extends BaseClass {
  getEquipAttStr(
    item: SItem,
    allowsOther = false,
    keyColor?: string,
    valueColor: string = VALUE_COLOR,
    special = false,
  ): AttributeRow[] {
    const slot = item.getLocalInfo?.inventorytype;
    const isWanted = (column: string, isSpecial: boolean) =>
      isSpecial === special && !(column === 'antiParalysis' && slot === FOUR_PIECE_SLOT);
    return tipAttributes(item, allowsOther, isWanted).map((one) =>
      this.toRow(one, keyColor ?? `#${one.row.colour}`, valueColor),
    );
  }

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
