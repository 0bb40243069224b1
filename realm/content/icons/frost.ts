import { itemIcons } from '../../../drawing/icons/items';
import { dyed } from './variants';

const ICE = '#58d8ff';

/** What the pieces of the suit look like in ice. */
export const SUIT = [310_013, 1004, 31, 43, 45, 32].map((icon) => dyed(itemIcons[icon], ICE));

/** The dress of the suit, for the window that shows it. */
export const frozenArmour = SUIT[1];
