/*
 * Maps names to both states of two kinds of tab and to one hammer.
 */
import type { Art } from '../../drawing/art';
import { groupTab, hammer, memberTab } from '../art/bank';

export const pictures: Record<string, Art> = {
  btn1_0: groupTab(false),
  btn1_1: groupTab(true),
  btn2_0: memberTab(false),
  btn2_1: memberTab(true),
  nothing: hammer(150),
};
