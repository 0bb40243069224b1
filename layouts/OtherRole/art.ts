import type { Art } from '../art';
import { glass } from '../art/hud';

export const pictures: Record<string, Art> = { ground: glass() };
