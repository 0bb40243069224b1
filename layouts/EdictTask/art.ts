/*
 * Offers one picture, the shared panel card, as `card`.
 */
import type { Art } from '../../drawing/art';
import { panelCard } from '../art/cards';

export const pictures: Record<string, Art> = { card: panelCard() };
