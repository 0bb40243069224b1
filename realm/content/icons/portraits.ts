import { drawBeast } from '../../../drawing/figures/beast';
import { armed, monsters } from '../../../drawing/figures/looks';
import { closeUp, type Painter } from '../../../drawing/icons/fit';

/** A monster's head and shoulders, by its look. */
export function portrait(look: string | number): Painter {
  const { beast, outfit, build, weapon } = monsters[Number(look)];
  const whole: Painter = (pen) => {
    pen.scale(3, 3);
    if (beast) drawBeast(pen, beast, 's', 0, 3, 3);
    else if (outfit) armed(pen, { outfit, build, weapon }, 's', 0, 3, 3);
  };
  return beast ? closeUp(whole, 0.76, 'right') : closeUp(whole, 0.4);
}
