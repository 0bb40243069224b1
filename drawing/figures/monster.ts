import type { Pen } from '../art';
import { drawBeast } from './beast';
import { armed, monsters } from './looks';
import type { ActionLetter } from './rig';

/**
 * Straight from the front a beast is a head before a rump: those that come towards the viewer stand aside and turn only
 * their heads to him, while they walk a little less.
 */
const ASIDE = 0.8;
const ASIDE_WALKING = 0.4;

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
  const aside = side !== 4 || beast?.isSnake ? 0 : 'wr'.includes(letter) ? ASIDE_WALKING : ASIDE;
  if (beast) drawBeast(pen, beast, letter, t, side, zoom, aside);
  else if (outfit) armed(pen, { outfit, build, weapon }, letter, t, side, zoom);
}
