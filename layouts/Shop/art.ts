/*
 * Supplies the awning, the counter and five ribbon labels. Labels are two characters long; that of
 * `sign_off` begins with a full-width space.
 */
import type { Art } from '../../drawing/art';
import { awning, counter, ribbon } from '../art/trade';

export const pictures: Record<string, Art> = {
  awning: awning(286, 44),
  counter: counter(262, 150),
  sign_limit: ribbon('限购', ['#ff8a5c', '#a32414']),
  sign_deal: ribbon('特惠', ['#ffd35c', '#a8660c']),
  sign_first: ribbon('首充', ['#ff6a8c', '#8f1030']),
  sign_off: ribbon('　折', ['#7ee04a', '#23701c']),
  sign_rare: ribbon('珍品', ['#d89cff', '#5f2499']),
};
