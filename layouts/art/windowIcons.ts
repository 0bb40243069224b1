import type { Art } from '../../drawing/art';
import * as features from './icons';
import { menuPictures } from './menu';

/** All icons of the menu and the bars, by the names `btn_menu_` and the number of the window. */
export const windowIcons: Record<string, Art> = {
  ...menuPictures,
  ...Object.fromEntries(
    Object.values(features).flatMap((icons) =>
      Object.entries(icons).map(([window, icon]) => [`btn_menu_${window}`, icon]),
    ),
  ),
};
