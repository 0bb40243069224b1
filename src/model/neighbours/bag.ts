import { GConst } from '../../core/GConst';
import type { RecycleSettings } from '../settings/RecycleSettings';

/** Settings of features that are not there yet: saving must not lose them. */
const kept: { other: object; recycling: RecycleSettings } = {
  other: {},
  recycling: { isAuto: false, isPremium: false, isSet: false },
};

/** The pack and what is in it. */
export const bag = {
  /** What the player can show in the chat, and how it travels there. */
  shownItems: (): { configId: number; name: string }[] => [],
  itemMarker: (_configId: number) => '',
  /** Uses one item of that kind; false when there is none or it is refused. */
  useItem: (_itemId: number) => false,
  hasItem: (_itemId: number) => false,
  checkAutoBuyItem: (_itemId: number): void => {},
  hasFreeCell: () => true,
  getItemCount: (_itemId: number) => 0,
  /** The stacks of one kind of item. */
  getItemListByCfgId: (_itemId: number): { id: number; num: number }[] => [],
  reqItemEquipProp: (_item: { id: number; configId: number }): void => {},
  /** Uses so many of a stack. */
  reqUseItem: (_id: number, _count: number): void => {},
  /** Ranks from which the recycler and the storekeeper serve anywhere. */
  tq1Vip: 0,
  quickStorageVip: 0,
  /** Milliseconds before another item of the kind can be used. */
  getItemCd: (_itemId: number): number => GConst.CD_ITEM_CONST,
  /** What other features keep among the stored settings: as it came, until they own it. */
  getOtherLocal: (): object => kept.other,
  initLocalStorage: (other: object): void => {
    kept.other = other;
  },
  getLogcal: (): RecycleSettings => ({ ...kept.recycling, isSet: true }),
  initLocal: (recycling: RecycleSettings): void => {
    kept.recycling = recycling;
  },
};
