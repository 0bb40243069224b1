import type { Painter, Pictures } from '../../../drawing/icons/fit';
import { itemIcons } from '../../../drawing/icons/items';
import * as features from './features';

/** All things by their display id. No two painters draw the same: one would stand for what the other means. */
export const thingIcons: Readonly<Record<string, Painter>> = { ...itemIcons };

for (const { things = {} } of Object.values<Pictures>(features))
  for (const id of Object.keys(things)) {
    if (id in thingIcons) throw new Error(`two painters draw thing ${id}`);
    Object.assign(thingIcons, { [id]: things[Number(id)] });
  }
