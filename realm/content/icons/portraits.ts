/*
 * Draws a monster three times enlarged and cuts a close-up from it, with other framing for beasts.
 * A look without an entry in `monsters` throws here, before anything is painted.
 */
import { monsters } from '../../../drawing/figures/looks';
import { drawMonster } from '../../../drawing/figures/monster';
import { closeUp, type Painter } from '../../../drawing/icons/fit';

/** The head of a monster, by its look. */
export function portrait(look: string | number): Painter {
  const whole: Painter = (pen) => {
    pen.scale(3, 3);
    drawMonster(pen, look, 3, 's', 0, 3);
  };
  return monsters[Number(look)].beast ? closeUp(whole, 0.76, 'right') : closeUp(whole, 0.4);
}
