/*
 * Makes one sheet per guild recipe by giving the picture of the recipe's first result to the
 * forge's floating painter, which draws it at 1/1.3 of its size.
 */
import type { Painter } from '../../../drawing/icons/fit';
import { itemIcons } from '../../../drawing/icons/items';
import { FIRST_LIGHT, recipes } from '../features/guilds';
import { tierPictures } from '../icons/tiers';
import type { SheetPlan } from '../sheets';
import { equipment } from '../tables/equipment';
import { effect, room } from './effect';
import { floating } from './forging';

/**
 * On a shared key, the tier picture replaces the item icon.
 */
const icons: Record<number, Painter> = { ...itemIcons, ...tierPictures.things };

/** The items that guilds can make, floating over the fire. */
export const guildWorks = (): SheetPlan[] =>
  [...recipes.values()].map(({ results }, i) => {
    // When no equipment has this entry, icon 1 is drawn instead.
    const made = equipment.find(({ entry }) => entry === results[0][1]);
    const light = FIRST_LIGHT + i;
    return effect(
      `uieff/${light}/${light}`,
      12,
      100,
      room(150),
      floating(icons[made?.displayId ?? 1], [1.3, 0, 0]),
    );
  });
