/*
 * Supplies one picture, `ground`, made by the shared `glass` drawing.
 */
import type { Art } from '../../drawing/art';
import { glass } from '../art/hud';

export const pictures: Record<string, Art> = { ground: glass() };
