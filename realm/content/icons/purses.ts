/*
 * Collects the painters of money bags, chests and gifts under their item ids. Some are drawn from
 * basic shapes, while others start from existing item icons: `bound` paints over the ingot, and
 * the last four recolour the chest and put a sign on it. All shapes are painted from back to
 * front, so cords, signs and lids must come after what they lie on.
 */
import { ball, cloth, limb } from '../../../drawing/figures/brush';
import type { Painter, Pictures } from '../../../drawing/icons/fit';
import { itemIcons } from '../../../drawing/icons/items';
import { text } from '../../../drawing/paint';
import { dyed, engraved } from './variants';

const at = (x: number, y: number) => ({ x, y, depth: 0 });
/**
 * The numbers are item ids, not positions: this takes the painters stored under 2 and 27.
 */
const { 2: ingot, 27: chest } = itemIcons;

const ONE_COIN = [[50, 51]];
const TWO_COINS = [
  [9, 51],
  [50, 52],
];

/** A tied bag of coins. One or two coins lie beside it. */
const purse =
  (size: number, color: string): Painter =>
  (pen) => {
    pen.save();
    // The origin moves to the foot of the bag, so scaling leaves the foot at y 55. The tips at -47
    // land near y 18 for size 0.78 and near y 2 for size 1.12.
    pen.translate(30, 55);
    pen.scale(size, size);
    ball(pen, at(0, -18), 19, color, 0.9);
    cloth(pen, [at(-9, -34), at(-13, -47), at(0, -43), at(13, -47), at(9, -34)], color, 0.2);
    limb(pen, at(-9, -34), at(9, -34), 4, '#f0cf86');
    text(pen, '金', 0, -17, 17, '#ffe08a', 'rgba(40,16,4,0.9)', 3);
    pen.restore();
    // The coins are placed after the pen is restored, so they keep one size beside both bags. Size
    // 0.78 gets one coin and 1.12 gets two.
    const coins = size < 1 ? ONE_COIN : TWO_COINS;
    for (const [x, y] of coins) {
      ball(pen, at(x, y), 6.5, '#e8ac2e');
      pen.fillStyle = '#6a400a';
      pen.fillRect(x - 1.8, y - 1.8, 3.6, 3.6);
    }
  };

/** The guild's money chest, full of coins. */
const fund: Painter = (pen) => {
  for (const [x, y] of [
    [16, 24],
    [28, 18],
    [41, 22],
    [34, 27],
  ])
    ball(pen, at(x, y), 8.5, '#e8ac2e');
  // The front of the chest hides the lower part of the coins, so it is painted after them.
  cloth(pen, [at(5, 29), at(55, 29), at(52, 56), at(8, 56)], '#3a5a7a', 0.08);
  limb(pen, at(6, 31), at(54, 31), 4.5, '#d8a23c');
  text(pen, '会', 30, 44, 18, '#ffe9a0', 'rgba(10,16,24,0.9)', 3);
};

/** An ingot with a red cord around it: money that is bound to its owner. */
const bound: Painter = (pen) => {
  ingot(pen);
  for (const [from, to] of [
    [at(13, 30), at(46, 46)],
    [at(47, 30), at(14, 46)],
  ])
    limb(pen, from, to, 4, '#c8281e');
  ball(pen, at(30, 38), 5.5, '#e03a2c');
};

/** A gift in red paper. */
const gift: Painter = (pen) => {
  cloth(pen, [at(9, 29), at(51, 29), at(49, 56), at(11, 56)], '#c8342a', 0.05);
  cloth(pen, [at(5, 19), at(55, 19), at(55, 30), at(5, 30)], '#e0483a', 0.05);
  limb(pen, at(30, 21), at(30, 55), 7, '#f0c65a');
  // `side` mirrors the loop of the bow: its ends lie at x 17 and x 43.
  for (const side of [-1, 1]) limb(pen, at(30, 18), at(30 + side * 13, 8), 7, '#f0c65a', 10);
  ball(pen, at(30, 17), 5, '#ffe08a');
};

export const pursePictures: Pictures = {
  things: {
    100: purse(0.78, '#a8743c'),
    101: purse(1.12, '#8a3a2a'),
    102: fund,
    103: bound,
    124: gift,
    125: engraved(dyed(chest, '#2c2c40'), '王', 22, 42),
    126: engraved(dyed(chest, '#3aa05a'), '谷', 22, 42),
    127: engraved(dyed(chest, '#4a8af0'), '灵', 22, 42),
    138: engraved(dyed(chest, '#b8382a'), '元', 22, 42),
  },
};
