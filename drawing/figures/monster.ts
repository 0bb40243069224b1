import type { Pen } from '../art';
import { drawBeast } from './beast';
import { armed, monsters } from './looks';
import type { ActionLetter } from './rig';

/** A monster or pet by its look, beast or not. */
export function drawMonster(
  pen: Pen,
  look: string | number,
  letter: ActionLetter = 's',
  t = 0,
  direction = 3,
  zoom = 1,
): void {
  const { beast, outfit, build, weapon } = monsters[Number(look)];
  if (beast) drawBeast(pen, beast, letter, t, direction, zoom);
  else if (outfit) armed(pen, { outfit, build, weapon }, letter, t, direction, zoom);
}
