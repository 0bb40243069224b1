import { type Painter, picture, SIDE } from '../../../drawing/icons/fit';
import { TIERS, tierIcon } from '../tables/equipment';

/** The metal of each set. */
const METALS = ['#b06a2c', '#a8b4c4', '#2f6fd0', '#9a3ee0', '#f0501c', '#ffd75a'];

/** The same piece in another metal; its lights and shades stay. */
export const dyed =
  (paint: Painter, color: string): Painter =>
  (pen) => {
    const canvas = picture(paint, SIDE * 2);
    const dye = canvas.getContext('2d');
    dye.setTransform(1, 0, 0, 1, 0, 0);
    dye.globalCompositeOperation = 'source-atop';
    for (const [blend, alpha] of [
      ['color', 0.55],
      ['overlay', 0.4],
    ] as const) {
      dye.globalCompositeOperation = blend;
      dye.globalAlpha = alpha;
      dye.fillStyle = color;
      dye.fillRect(0, 0, canvas.width, canvas.height);
    }
    // Blending colours what was empty, too.
    const shape = picture(paint, SIDE * 2);
    dye.globalCompositeOperation = 'destination-in';
    dye.globalAlpha = 1;
    dye.drawImage(shape, 0, 0);
    pen.drawImage(canvas, 0, 0, SIDE, SIDE);
  };

/** Pictures of the pieces of every set, by display id. */
export const tierIcons = (icons: Record<string, Painter>): Record<string, Painter> =>
  Object.fromEntries(
    TIERS.flatMap((_tier, i) =>
      [31, 32, 33, 41, 42, 43, 44, 45].map((icon) => [tierIcon(i, icon), dyed(icons[icon], METALS[i])]),
    ),
  );
