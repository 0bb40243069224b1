import type { Painter, Pictures } from '../../../drawing/icons/fit';
import { itemIcons } from '../../../drawing/icons/items';
import * as features from './features';

/** Painters of all items, by display id. Every id may have only one painter. */
export const thingIcons: Readonly<Record<string, Painter>> = { ...itemIcons };

for (const { things = {} } of Object.values<Pictures>(features)) {
  for (const id of Object.keys(things)) {
    if (id in thingIcons) throw new Error(`two painters draw thing ${id}`);
    Object.assign(thingIcons, { [id]: things[Number(id)] });
  }
}
