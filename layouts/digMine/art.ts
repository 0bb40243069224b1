/*
 * Joins the pickaxe pictures with two caves of different measures.
 */
import type { Art } from '../../drawing/art';
import { cave, pickaxes } from '../art/mines';

export const pictures: Record<string, Art> = { ...pickaxes, cave: cave(896, 462), arena: cave(676, 436) };
