/*
 * Draws one stone tablet shape in several colours, each with its own letter, as pictures for
 * items. `tablet` returns a painter, and the keys of the table are the item numbers under which
 * the pictures are saved.
 */
import { ball, cloth } from '../../../drawing/figures/brush';
import type { Painter, Pictures } from '../../../drawing/icons/fit';
import { text } from '../../../drawing/paint';

const at = (x: number, y: number) => ({ x, y, depth: 0 });

/** A tablet with a letter: an item that opens a dungeon or belongs to it. */
const tablet =
  (color: string, sign: string, light: string): Painter =>
  (pen) => {
    // The outline runs clockwise from the top and mirrors around x = 30, so the ball and the
    // letter, both at x = 30, sit on its axis.
    cloth(
      pen,
      [
        at(30, 3),
        at(44, 9),
        at(48, 20),
        at(48, 50),
        at(40, 57),
        at(20, 57),
        at(12, 50),
        at(12, 20),
        at(16, 9),
      ],
      color,
      0.16,
    );
    ball(pen, at(30, 12), 3, light);
    text(pen, sign, 30, 35, 24, light, 'rgba(0,0,0,0.75)', 3);
  };

export const copyPictures: Pictures = {
  things: {
    950: tablet('#8a5a24', '试', '#ffe9a0'),
    951: tablet('#7a2a1c', '血', '#ffb8a0'),
    952: tablet('#5a5248', '骨', '#f4ecd8'),
    953: tablet('#4a1a5a', '焚', '#ffc060'),
    954: tablet('#1c5a6a', '镜', '#c8f6ff'),
    956: tablet('#6a4a2c', '镖', '#f4d68a'),
    955: tablet('#3a3a5a', '戟', '#d8d8ff'),
    960: tablet('#2a5a3c', '战', '#c8ffd8'),
    961: tablet('#6a4a1c', '扫', '#fff0b8'),
    962: tablet('#6a1c2a', '令', '#ffd0b0'),
  },
};
