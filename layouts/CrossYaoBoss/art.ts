/*
 * Passes on one shared picture, `abyss`, under its own name.
 */
import type { Art } from '../../drawing/art';
import { abyss } from '../art/cross';

export const pictures: Record<string, Art> = { abyss };
