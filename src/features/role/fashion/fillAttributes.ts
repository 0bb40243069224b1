/*
 * Turns the attributes found in a row into lines of name and value, which the renderer reads by
 * index, so the list must have exactly one cell per line.
 */
import type { UI_AttrBaseItem } from '../../../gen/Role';
import { EquipTexts } from '../../../model/item/EquipTexts';
import type { List } from '../../../toolkit';
import { AttrKVItem } from '../../../ui/AttrKVItem';

/** Fills a list with the attributes of a table row. */
export function fillAttributes(list: List<UI_AttrBaseItem>, row: object): void {
  const lines = EquipTexts.ins().getHasAttrDatas(row);
  list.itemRenderer = (i, cell) => {
    const { m_attrName, m_attrVal } = cell;
    m_attrName.text = `${AttrKVItem.formatKeyCN(lines[i].attrName)}：`;
    m_attrVal.text = lines[i].attrVal;
  };
  list.numItems = lines.length;
}
