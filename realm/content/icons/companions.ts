/*
 * Paints a portrait for each companion from the clothes and build of his look, and puts the same
 * portrait in a golden frame for the item that calls him. The portraits are painters, so nothing
 * is drawn until a pen is given.
 */
import type { Pen } from '../../../drawing/art';
import { armed, cloths } from '../../../drawing/figures/looks';
import { HUMAN } from '../../../drawing/figures/person';
import { type Painter, type Pictures, picture, SIDE } from '../../../drawing/icons/fit';
import { companions } from '../tables/companions';

/** Colours behind the heads, by the companion's quality: middle, then border. */
const GROUNDS = [
  ['#4f86c8', '#0c1a30'],
  ['#9a5ad0', '#1c0c34'],
  ['#e08a34', '#34140a'],
];

/** Portraits of the companions, by their look. */
export const companionHeads: readonly [name: number, paint: Painter][] = companions.map(
  ({ look, quality }) => [
    look,
    (pen) => {
      // Qualities count from 1, the list from 0.
      const [near, far] = GROUNDS[quality - 1];
      const light = pen.createRadialGradient(30, 22, 3, 30, 30, 42);
      light.addColorStop(0, near);
      light.addColorStop(1, far);
      pen.fillStyle = light;
      pen.fillRect(0, 0, SIDE, SIDE);
      const { outfit, build = HUMAN } = cloths[look];
      const zoom = 2.5;
      // Puts the point at 72.5% of the figure's height at y = 36, whatever his build: a height of
      // 40 moves the origin to 36 + 72.5 = 108.5.
      pen.translate(30, 36 + build.height * 0.725 * zoom);
      pen.scale(zoom, zoom);
      armed(pen, { outfit, build }, 's', 0, 4, 6);
    },
  ],
);

/** The cards that call a companion, each with his portrait. */
export const companionPictures: Pictures = {
  things: Object.fromEntries(
    companionHeads.map(([, paint], i) => [
      105 + i,
      (pen: Pen) => {
        pen.drawImage(picture(paint, SIDE * 2), 8, 4, 44, 52);
        pen.strokeStyle = '#2a1808';
        pen.lineWidth = 5;
        pen.strokeRect(8, 4, 44, 52);
        pen.strokeStyle = '#f0c860';
        pen.lineWidth = 3;
        pen.strokeRect(8, 4, 44, 52);
      },
    ]),
  ),
};
