import type { Pen } from '../art';
import { drawBeast } from './beast';
import { armed, monsters } from './looks';
import type { ActionLetter } from './rig';

/**
 * An animal that looks at the viewer turns its body aside by this much, where 1 is the angle between two directions.
 * Straight from the front, its head would hide its body.
 */
const ASIDE = 0.8;
/** How far an animal turns aside while it walks or runs to the viewer; 1 is the angle between two directions. */
const ASIDE_WALKING = 0.4;

const TO_VIEWER = 4;

/** Draws a monster or a pet. Without a direction, it is shown from its best side. */
export function drawMonster(
  pen: Pen,
  look: string | number,
  zoom = 1,
  letter: ActionLetter = 's',
  t = 0,
  direction?: number,
): void {
  const { beast, outfit, build, weapon } = monsters[Number(look)];
  const facing = direction ?? (beast?.isSnake ? TO_VIEWER : 3);
  if (!beast) {
    if (outfit) armed(pen, { outfit, build, weapon }, letter, t, facing, zoom);
    return;
  }
  let aside = 0;
  if (facing === TO_VIEWER && !beast.isSnake) aside = 'wr'.includes(letter) ? ASIDE_WALKING : ASIDE;
  drawBeast(pen, beast, letter, t, facing, zoom, aside);
}
