/*
 * Fills one table that leads from an item id to the painter of its picture. `card` and `ticket`
 * keep a colour and a sign and give back a painter that uses them later, while `pelt` and `key`
 * are painters already, so building the table draws nothing. The shapes use fixed coordinates
 * between 0 and 60 and are laid down from back to front, so the order of calls decides what stays
 * visible.
 */
import { ball, cloth, limb } from '../../../drawing/figures/brush';
import type { Painter, Pictures } from '../../../drawing/icons/fit';
import { text } from '../../../drawing/paint';

const at = (x: number, y: number) => ({ x, y, depth: 0 });

/** A coloured card with a letter. */
const card =
  (color: string, sign: string): Painter =>
  (pen) => {
    cloth(pen, [at(5, 12), at(55, 12), at(55, 48), at(5, 48)], color, 0.06);
    pen.strokeStyle = '#f0cf86';
    pen.lineWidth = 2;
    pen.strokeRect(9, 16, 42, 28);
    text(pen, sign, 30, 31, 23, '#fff3cc', 'rgba(20,8,4,0.8)', 4);
  };

/** A paper ticket with a letter. */
const ticket =
  (color: string, sign: string): Painter =>
  (pen) => {
    cloth(pen, [at(4, 16), at(56, 16), at(56, 45), at(4, 45)], '#ecdcb4', 0.04);
    // This coloured stub covers the left 15 units of the sheet, from x 4 to 19, so it has to
    // follow the sheet.
    cloth(pen, [at(4, 16), at(19, 16), at(19, 45), at(4, 45)], color, 0.04);
    pen.strokeStyle = 'rgba(90,50,20,0.7)';
    pen.lineWidth = 1.6;
    pen.setLineDash([3, 3]);
    pen.beginPath();
    pen.moveTo(44, 18);
    pen.lineTo(44, 44);
    pen.stroke();
    // The dash pattern stays with the pen until it is changed, so without this reset later
    // outlines would be dashed too.
    pen.setLineDash([]);
    text(pen, sign, 32, 31, 20, color, '#fff6d8', 3);
  };

/** An animal's skin. */
const pelt: Painter = (pen) => {
  const head = [at(21, 15), at(24, 5), at(36, 5), at(39, 15)];
  const rightLegs = [at(56, 12), at(51, 24), at(42, 27), at(44, 38), at(55, 50), at(43, 51)];
  const tail = [at(34, 45), at(30, 58), at(26, 45)];
  const leftLegs = [at(17, 51), at(5, 50), at(16, 38), at(18, 27), at(9, 24), at(4, 12)];
  // The four groups join into one outline that runs clockwise from the head. Another order of
  // groups or points would make it cross itself.
  cloth(pen, [...head, ...rightLegs, ...tail, ...leftLegs], '#747c8a', 0.12);
  cloth(pen, [at(25, 17), at(35, 17), at(37, 38), at(30, 45), at(23, 38)], '#a8aeb8', 0.3);
  for (const x of [26, 34]) limb(pen, at(x, 8), at(x, 3), 4, '#5a616e', 2);
};

/** A golden key. */
const key: Painter = (pen) => {
  limb(pen, at(24, 27), at(50, 53), 6, '#d8a23c');
  // Both teeth start on the shaft, which runs down at 45 degrees: (41, 44) is 17 steps from (24,
  // 27). Adding 7 and taking away 7 sets them at a right angle to it.
  for (const [x, y] of [
    [41, 44],
    [48, 51],
  ])
    limb(pen, at(x, y), at(x + 7, y - 7), 5, '#d8a23c');
  ball(pen, at(18, 20), 14, '#e8b848');
  ball(pen, at(18, 20), 6, '#c8342a');
};

export const paperPictures: Pictures = {
  things: {
    16: pelt,
    957: key,
    17: card('#2a4a8a', '名'),
    18: card('#2f6a3a', '仓'),
    121: card('#7a2a6a', '会'),
    122: card('#1f4a5a', '职'),
    123: card('#8a6a14', '麻'),
    128: ticket('#2a6a8a', '二'),
    129: ticket('#8a2a3a', '三'),
  },
};
