/*
 * Joins the set of rune pictures with a valley in one table.
 */
import type { Art } from '../../drawing/art';
import { runes, valley } from '../art/cross';

export const pictures: Record<string, Art> = { ...runes, valley };
