import { itemOf, type SItem } from '../../../../model/item/SItem';
import type { AuctionRow } from '../records';

/** The item of a lot, with its strengthening level, for a cell. `shownCount` replaces the number in the cell. */
export function lotItem({ item: [id, count, bind = 0, level = 0] }: AuctionRow, shownCount = count): SItem {
  return Object.assign(itemOf(id, shownCount, bind), { sLevel: level });
}
