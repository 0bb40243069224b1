import { GameTextLink } from '../../core/texts/GameTextLink';
import { SItem } from './SItem';

/** Commas of documents travel as underlines. */
const unpacked = (text: string) => text.replaceAll('_', ',');

/** An item as a link tells of it: its kind and strength, or one that a player shows with all its own values. */
export function linkedItem(type: string, fields: readonly string[]): SItem {
  const item = new SItem();
  item.configId = Number(fields[0]) || 0;
  item.num = 1;
  item.isOther = true;
  if (type !== GameTextLink.LINK_TYPE_ITEM_SHOW) {
    item.sLevel = Number(fields[1]) || 0;
    item.mergeData = fields.slice(2).join(',');
    return item;
  }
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
  item.mergeData = unpacked(merge);
  item.longData = unpacked(long.join(','));
  return item;
}
