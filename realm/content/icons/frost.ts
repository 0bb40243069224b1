import { itemIcons } from '../../../drawing/icons/items';
import { dyed } from './variants';

const ICE = '#58d8ff';

/** The pieces of the branded suit: usual equipment, coloured like ice. */
export const SUIT = [310_013, 1004, 31, 43, 45, 32].map((icon) => dyed(itemIcons[icon], ICE));

/** The clothes of the branded suit. */
export const frozenArmour = SUIT[1];
