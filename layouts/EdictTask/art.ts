import type { Art } from '../art';
import { panelCard } from '../art/cards';

export const pictures: Record<string, Art> = { card: panelCard() };
