import type { Art } from '../art';
import { shade } from '../art/cards';

export const pictures: Record<string, Art> = { shade };
