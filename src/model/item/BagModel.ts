import { singleton } from '../../core/BaseClass';
import { ContainerId } from './ItemContainer';
import { ItemRules } from './ItemRules';

/** All items of the own player, as the server last sent them. Only `ItemService` changes them. */
export class BagModel extends ItemRules {
  /** The container with the worn equipment. The slot of a piece is its `inventorytype`. */
  static readonly ID_EQUIP = ContainerId.equip;
  static readonly ID_PACK = ContainerId.pack;
  static readonly ID_STORE = ContainerId.store;
  /** The container with the jewels that are set into equipment. */
  static readonly ID_JEWEL = ContainerId.jewel;
  static readonly ID_JEWEL_BAG = ContainerId.jewelBag;
  static readonly ID_TREASURE = ContainerId.treasure;
  /** The container number of items that a window makes to show a reward or a preview. They lie in no container. */
  static readonly ID_OTHER = ContainerId.other;

  /** Number of cells in the pack. */
  static readonly totalNumBag = 50;
  /** Number of cells on one page of the pack. */
  static readonly onePageNum = 50;
  /** Two clicks within this many milliseconds are a double click. */
  static readonly doubletm = 200;
  /**
   * Milliseconds between a click on an item and its tip. An earlier tip would catch the second click of a double click.
   */
  static readonly delayTips = BagModel.doubletm;

  static ins(): BagModel {
    return singleton(BagModel);
  }
}
