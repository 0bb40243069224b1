import { BagModel } from './BagModel';
import { ItemService } from './ItemService';

/** Finds and uses items in the own player's pack. */
export const ownItems = {
  hasItem: (itemId: number): boolean => BagModel.ins().getItemCount(itemId) > 0,
  /** Uses one item. Returns false when the player has none or can't use it now. */
  useItem(itemId: number): boolean {
    const item = BagModel.ins().getUnzippedItem(itemId);
    return item !== undefined && ItemService.ins().reqUseItem(item.id);
  },
  hasFreeCell: (): boolean => BagModel.ins().residueGridNum() > 0,
};
