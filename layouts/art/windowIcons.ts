import type { Art } from '../../drawing/art';
import * as features from './icons';
import { menuPictures } from './menu';

/** The icons with which menu and bars lead to windows. */
export const windowIcons: Record<string, Art> = {
  ...menuPictures,
  ...Object.fromEntries(
    Object.values(features).flatMap((icons) =>
      Object.entries(icons).map(([window, icon]) => [`btn_menu_${window}`, icon]),
    ),
  ),
};
