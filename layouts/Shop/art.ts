import type { Art } from '../art';
import { awning, counter, ribbon } from '../art/trade';

export const pictures: Record<string, Art> = {
  awning: awning(286, 44),
  counter: counter(262, 150),
  sign_limit: ribbon('限购', ['#ff8a5c', '#a32414']),
  sign_deal: ribbon('特惠', ['#ffd35c', '#a8660c']),
  sign_rare: ribbon('珍品', ['#d89cff', '#5f2499']),
};
