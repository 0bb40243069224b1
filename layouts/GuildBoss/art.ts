/*
 * Offers one picture, a smithy scene drawn with the `NIGHT` look.
 */
import type { Art } from '../../drawing/art';
import { NIGHT, smithy } from '../art/forge';

export const pictures: Record<string, Art> = { arena: smithy(350, 402, 230, 140, NIGHT) };
