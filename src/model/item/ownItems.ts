import { BagModel } from './BagModel';
import { ItemService } from './ItemService';

/** What is asked most about the pack, by the kind of item. */
export const ownItems = {
  hasItem: (itemId: number): boolean => BagModel.ins().getItemCount(itemId) > 0,
  /** Uses one; false when there is none or it is refused. */
  useItem(itemId: number): boolean {
    const item = BagModel.ins().getUnzippedItem(itemId);
    return item !== undefined && ItemService.ins().reqUseItem(item.id);
  },
  hasFreeCell: (): boolean => BagModel.ins().residueGridNum() > 0,
};
