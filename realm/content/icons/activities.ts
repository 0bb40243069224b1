import { createCanvas } from '@napi-rs/canvas';
import { menuPictures } from '../../../layouts/art/menu';
import { writeIfChanged } from '../../../tools/layout/files';

/** Windows that have an icon in the bar beside the small map; it looks like the one of the menu. */
const WINDOWS = [319, 326, 623];
const SCALE = 2;

export function writeActivityIcons(root: string): void {
  for (const window of WINDOWS) {
    const { size, paint } = menuPictures[`btn_menu_${window}`];
    const canvas = createCanvas(size[0] * SCALE, size[1] * SCALE);
    const pen = canvas.getContext('2d');
    pen.scale(SCALE, SCALE);
    paint(pen, ...size);
    writeIfChanged(`${root}/image/ui/main_icon/icon_activity_${window}_1.png`, canvas.toBuffer('image/png'));
  }
}
