import type { Art } from '../art';
import { menuFace } from './menu';
import { supremeCard } from './posters';

export const offerIcons: Record<number, Art> = { 318: menuFace(supremeCard) };
