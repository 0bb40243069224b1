import type { Pen } from '../art';
import { drawBeast } from './beast';
import { armed, monsters } from './looks';
import type { ActionLetter } from './rig';

/** A monster or pet by its look, beast or not; from where it looks best unless a direction is named. */
export function drawMonster(
  pen: Pen,
  look: string | number,
  zoom = 1,
  letter: ActionLetter = 's',
  t = 0,
  direction?: number,
): void {
  const { beast, outfit, build, weapon } = monsters[Number(look)];
  const side = direction ?? (beast?.isSnake ? 4 : 3);
  if (beast) drawBeast(pen, beast, letter, t, side, zoom);
  else if (outfit) armed(pen, { outfit, build, weapon }, letter, t, side, zoom);
}
