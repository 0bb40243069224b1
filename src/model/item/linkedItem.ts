import { GameTextLink } from '../../core/texts/GameTextLink';
import { SItem } from './SItem';

/** Restores JSON from a link. Links separate their fields by commas, so the commas of JSON are sent as underlines. */
const restoreJson = (text: string) => text.replaceAll('_', ',');

/**
 * Makes the item that a link in a text describes. Most links contain only the item's id and level. A link by which a
 * player shows one of his own items contains all its values.
 */
export function linkedItem(type: string, fields: readonly string[]): SItem {
  const item = new SItem();
  item.configId = Number(fields[0]) || 0;
  item.num = 1;
  item.isOther = true;
  if (type === GameTextLink.LINK_TYPE_ITEM_SHOW) {
    readShownItem(item, fields);
    return item;
  }
  item.sLevel = Number(fields[1]) || 0;
  item.mergeData = fields.slice(2).join(',');
  return item;
}

function readShownItem(item: SItem, fields: readonly string[]): void {
  const [, , sLevel, keepTime, bind, num, , map, time, monster, killer, source, merge = '', ...long] = fields;
  item.sLevel = Number(sLevel) || 0;
  item.keepTime = Number(keepTime) || 0;
  item.bind = Number(bind) || 0;
  item.num = Number(num) || 1;
  item.dropMapId = Number(map) || 0;
  item.dropTime = Number(time) || 0;
  item.dropMonsterName = monster;
  item.killerName = killer;
  item.dropSourType = Number(source) || 0;
  item.mergeData = restoreJson(merge);
  item.longData = restoreJson(long.join(','));
}
