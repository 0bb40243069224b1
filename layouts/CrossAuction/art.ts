/*
 * Offers a single picture, a hammer drawn at size 150.
 */
import type { Art } from '../../drawing/art';
import { hammer } from '../art/bank';

export const pictures: Record<string, Art> = { hammer: hammer(150) };
