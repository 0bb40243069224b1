import { itemOf, type SItem } from '../../../../model/item/SItem';
import type { AuctionRow } from '../records';

/** A piece of the auction as cells show it, strengthened as it is. */
export function pieceOf({ item: [id, count, bind = 0, level = 0] }: AuctionRow, shown = count): SItem {
  return Object.assign(itemOf(id, shown, bind), { sLevel: level });
}
