import type { Art } from '../art';
import { menuFace } from './menu';
import { crown, supremeCard } from './posters';

export const offerIcons: Record<number, Art> = { 310: menuFace(crown), 318: menuFace(supremeCard) };
