import { singleton } from '../../core/BaseClass';
import { ContainerId } from './ItemContainer';
import { ItemRules } from './ItemRules';

/** All items of the own role, as the server last told them; only the item service writes here. */
export class BagModel extends ItemRules {
  /** What is worn: the slot is the piece's inventory type. */
  static readonly ID_EQUIP = ContainerId.equip;
  static readonly ID_PACK = ContainerId.pack;
  static readonly ID_STORE = ContainerId.store;
  /** Kept by the jewels' own model. */
  static readonly ID_JEWEL = ContainerId.jewel;
  static readonly ID_JEWEL_BAG = ContainerId.jewelBag;
  static readonly ID_TREASURE = ContainerId.treasure;
  /** Records that windows make for rewards and previews. */
  static readonly ID_OTHER = ContainerId.other;

  static readonly totalNumBag = 50;
  static readonly onePageNum = 50;
  /** A second click within this time makes a double click. */
  static readonly doubletm = 200;
  /** From a click to the item's pop-up, which would swallow a second click. */
  static readonly delayTips = BagModel.doubletm;

  static ins(): BagModel {
    return singleton(BagModel);
  }
}
