import type { Art } from '../../drawing/art';
import { armed, cloths, weapons } from '../../drawing/figures/looks';
import { art } from '../../drawing/paint';
import { paintValley } from '../../drawing/valley';

/** Windows enlarge the pictures to the whole screen. */
const WIDTH = 640;
const HEIGHT = 360;

/** The valley behind the login window and the creation of a character. */
export const valley: Art = art(WIDTH, HEIGHT, paintValley);

/** One player of each job before the valley. The lower edge is dark, because text covers it. */
export const heroes: Art = art(WIDTH, HEIGHT, (pen) => {
  paintValley(pen);
  for (const [job, x, y, zoom, direction] of [
    [2, 195, 330, 2.05, 3],
    [3, 445, 330, 2.05, 5],
    [1, 320, 350, 2.45, 4],
  ]) {
    pen.save();
    pen.translate(x, y);
    pen.scale(zoom, zoom);
    const cloth = cloths[1000 + job + (job === 2 ? 10 : 0)];
    armed(pen, { ...cloth, weapon: weapons[310_010 + job] }, 's', 0, direction, 2 * zoom);
    pen.restore();
  }
  const dark = pen.createLinearGradient(0, 220, 0, 310);
  dark.addColorStop(0, 'rgba(6,4,12,0)');
  dark.addColorStop(0.6, 'rgba(6,4,12,0.82)');
  dark.addColorStop(1, 'rgba(6,4,12,0.96)');
  pen.fillStyle = dark;
  pen.fillRect(0, 220, WIDTH, HEIGHT - 220);
});
