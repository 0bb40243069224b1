import type { Art } from '../../drawing/art';
import { itemIcons } from '../../drawing/icons/items';
import { art } from '../../drawing/paint';
import { starIcon } from '../art/cells';
import { word } from '../art/digits';
import { setting, smithy } from '../art/forge';

const GOLD = ['#fff6d8', '#f0c674', '#b8782c'];

/** Equipment slots: the name, and the item whose picture stands for the slot. */
const SLOTS: Record<number, [name: string, icon: number]> = {
  1: ['武器', 310011],
  2: ['衣服', 1001],
  3: ['头盔', 31],
  4: ['项链', 41],
  5: ['手镯', 42],
  6: ['护手', 43],
  7: ['戒指', 33],
  8: ['指环', 44],
  9: ['腰带', 45],
  10: ['靴子', 32],
};
/** Items that stand for the decorations, which can be quenched. */
const DECORATIONS = [51, 52, 53, 54, 55, 56];

/** The picture of an item, enlarged to `size`. */
const piece = (icon: number, size: number): Art =>
  art(size, size, (pen, w) => {
    pen.scale(w / 60, w / 60);
    itemIcons[icon](pen);
  });

export const pictures: Record<string, Art> = {
  smithy: smithy(560, 562, 281, 206),
  furnace: smithy(440, 562, 222, 150),
  setting: setting(158),
  star: starIcon(88),
  ...Object.fromEntries(
    Object.entries(SLOTS).flatMap(([slot, [name, icon]]) => [
      [`equip_${slot}`, piece(icon, 100)],
      [`font_${slot}`, word(name, 26, GOLD)],
    ]),
  ),
  ...Object.fromEntries(DECORATIONS.map((icon, i) => [`quench_${i + 1}`, piece(icon, 64)])),
};
