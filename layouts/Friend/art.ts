import type { Art } from '../../drawing/art';
import { groupTab } from '../art/bank';

/**
 * The argument becomes the suffix below: 0 is the closed header, 1 the open one.
 */
const header = (isOpen: boolean) => groupTab(isOpen, [292, 31], [0, 0]);

export const pictures: Record<string, Art> = { btn1_0: header(false), btn1_1: header(true) };
