/*
 * Passes on the shared shade picture as the only entry.
 */
import type { Art } from '../../drawing/art';
import { shade } from '../art/cards';

export const pictures: Record<string, Art> = { shade };
