import type { Painter, Pictures } from '../../../drawing/icons/fit';
import { itemIcons } from '../../../drawing/icons/items';
import { tierIcon } from '../tables/equipment';
import { dyed } from './variants';

/** Colours of the equipment sets, from the lowest. */
const METALS = ['#b06a2c', '#a8b4c4', '#2f6fd0', '#9a3ee0', '#f0501c', '#ffd75a', '#3fd8b8'];
const PIECES = [31, 32, 33, 41, 42, 43, 44, 45];
/**
 * Decorations and mount equipment from their second stage on: new display id, the item that is recoloured, and the
 * colour.
 */
const STAGES = [
  [51, 52, 53, 54, 55, 56].flatMap((icon) => [
    [100 + icon, icon, '#4a9af0'],
    [200 + icon, icon, '#f0b82c'],
  ]),
  [66, 67, 68, 69].map((icon) => [100 + icon, icon, '#8a5af0']),
].flat() as [id: number, icon: number, color: string][];
/** Weapons and clothes that are recoloured, too. */
const RARE: typeof STAGES = [
  [115, 310_013, '#e07ac8'],
  [116, 310_015, '#e02a1c'],
  [117, 310_013, '#ffc83a'],
  [118, 310_013, '#3fd8b8'],
  [119, 1004, '#f0501c'],
  [120, 1004, '#3fd8b8'],
];

/** Equipment that looks the same in every set except for its colour. */
export const tierPictures: Pictures = {
  things: Object.fromEntries([
    ...METALS.flatMap((metal, tier) =>
      PIECES.map((icon): [number, Painter] => [tierIcon(tier, icon), dyed(itemIcons[icon], metal)]),
    ),
    ...[...STAGES, ...RARE].map(([id, icon, color]) => [id, dyed(itemIcons[icon], color)]),
  ]),
};
