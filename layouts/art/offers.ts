import type { Art } from '../art';
import { menuFace } from './menu';
import { crown, supremeCard } from './posters';
import { trophy } from './treasures';

export const offerIcons: Record<number, Art> = {
  46: menuFace(trophy),
  310: menuFace(crown),
  318: menuFace(supremeCard),
};
