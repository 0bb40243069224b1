/*
 * Builds a lookup from numeric ids to icons, where `sealed` combines a crown or card with one
 * character before `menuFace` finishes it.
 */
import type { Art } from '../../drawing/art';
import { menuFace, sealed } from './menu';
import { crown, monthCard, supremeCard } from './posters';

export const platformIcons: Record<number, Art> = {
  394: menuFace(sealed(crown, '员')),
  395: menuFace(sealed(supremeCard, '朵')),
  396: menuFace(sealed(monthCard, '厅')),
  433: menuFace(sealed(crown, '超')),
  434: menuFace(sealed(supremeCard, '福')),
  528: menuFace(sealed(monthCard, '礼')),
};
