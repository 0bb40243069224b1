/*
 * Redraws the menu icons of the windows opened from the activity bar at double size and saves
 * them.
 */
import { createCanvas } from '@napi-rs/canvas';
import { windowIcons } from '../../../layouts/art/windowIcons';
import { savePng } from '../../../tools/painting/pictures';
import { openings } from '../tables/opening';
import { BAR } from '../tables/openingRows';

const SCALE = 2;

/** Writes the icons of the activity bar. They are the menu's icons, enlarged. */
export function writeActivityIcons(root: string): void {
  for (const { mid: window, type } of openings) {
    const icon = windowIcons[`btn_menu_${window}`];
    if (type !== BAR) continue;
    // Only bar entries require an icon; a missing one stops the run.
    if (!icon) throw new Error(`window ${window} has no icon`);
    const { size, paint } = icon;
    const canvas = createCanvas(size[0] * SCALE, size[1] * SCALE);
    const pen = canvas.getContext('2d');
    pen.scale(SCALE, SCALE);
    // The painter gets the original size, because the pen already doubles it.
    paint(pen, ...size);
    savePng(`${root}/image/ui/main_icon/icon_activity_${window}_1.png`, canvas);
  }
}
