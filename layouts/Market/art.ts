/*
 * Supplies one picture, a price tag of 66 by 30.
 */
import type { Art } from '../../drawing/art';
import { priceTag } from '../art/market';

export const pictures: Record<string, Art> = { tag: priceTag(66, 30) };
