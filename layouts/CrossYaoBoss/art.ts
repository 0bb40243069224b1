import type { Art } from '../art';
import { abyss } from '../art/cross';

export const pictures: Record<string, Art> = { abyss };
