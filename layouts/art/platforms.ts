import type { Art } from '../../drawing/art';
import { menuFace } from './menu';
import { crown, monthCard, supremeCard } from './posters';

export const platformIcons: Record<number, Art> = {
  394: menuFace(crown),
  395: menuFace(supremeCard),
  396: menuFace(monthCard),
  433: menuFace(crown),
  434: menuFace(supremeCard),
  528: menuFace(monthCard),
};
