import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { Logger } from '../../core/Logger';
import type { ItemCfgRow } from '../../core/ResUrl';
import { Clock } from '../../engine';
import { ContainerId, ItemContainer } from './ItemContainer';
import { isBlank, isMountKind, type SItem } from './SItem';

/** Numbers of cells, by container. The storage isn't listed: the player can buy cells for it. */
const CAPACITY: Record<number, number> = {
  [ContainerId.equip]: 50,
  [ContainerId.pack]: 50,
};
/** The row of `CommonParams` with the cooldown of potions. */
const POTION_ROW = 2;
/**
 * The row of `CommonParams` with two numbers of storage cells: those that every player has, and the most that he can
 * have.
 */
const STORAGE_ROW = 3;
/** The `subtype` of potions. */
const POTION = 1;
/** Cooldown of items that aren't potions, in milliseconds. */
const ORDINARY_COOLDOWN = 500;

const bySlot = (a: SItem, b: SItem) => (a.index < b.index ? -1 : 1);

/** Keeps the containers of the own player, and finds items in them. */
export abstract class ItemStore {
  /** Whether the server has sent the worn equipment. */
  isWornKnown = false;
  /** Number of storage cells that the player has bought. */
  storageExpandCount = 0;
  /** Whether the player is asked before an item is destroyed. */
  DestroyItemTip = true;

  private readonly containers = new Map<number, ItemContainer>(
    [ContainerId.equip, ContainerId.pack, ContainerId.store, ContainerId.treasure].map((id) => [
      id,
      new ItemContainer(),
    ]),
  );
  /** The times, as in `Clock.now`, at which the player can use items again. The key is the item's configuration id. */
  private readonly cooldownEnds = new Map<number, number>();
  /** Configuration ids of the items in the pack that give experience. While there are any, the bag has a red dot. */
  private readonly experienceIds = new Set<number>();

  // Methods that change the items. Only `ItemService` calls them.

  /** Replaces all items of a container. */
  saveContainerList(container: number, items: readonly SItem[]): void {
    const old = this.containers.get(container);
    this.containers.set(container, old?.refill(items) ?? new ItemContainer(items));
    if (container !== ContainerId.pack) return;
    for (const configId of [...this.experienceIds, ...items.map((item) => item.configId)])
      this.addCheckItemId(configId);
  }

  /** Fills a slot (`present` is 1) or empties it (0). */
  changeItemByIndex(container: number, slot: number, present: number, item: SItem | null): void {
    if (present === 1 && !item) return;
    this.containers.get(container)?.change(slot, present === 1 ? item : null);
  }

  getContainerList(container: number): SItem[] {
    return [...(this.containers.get(container)?.list ?? [])];
  }

  /** The number of items in a container. */
  getConItemGridNum(container: number): number {
    return this.containers.get(container)?.list.length ?? 0;
  }

  /** The number of free cells in a container. */
  getPackLeftNum(container: number): number {
    const cells = container === ContainerId.store ? this.openStorageCells : (CAPACITY[container] ?? 0);
    return cells - this.getConItemGridNum(container);
  }

  /** The number of free cells in the pack. */
  residueGridNum(): number {
    return this.getPackLeftNum(ContainerId.pack);
  }

  /** The number of storage cells that the player can use, filled or not. */
  get openStorageCells(): number {
    return this.storageCells[0] + this.storageExpandCount;
  }

  /** The number of storage cells that the player can have if he buys all of them. */
  get storageTotalCount(): number {
    return this.storageCells[1];
  }

  private get storageCells(): readonly number[] {
    return ConfigData.ins().CommonParams[STORAGE_ROW]?.Params ?? [0, 0];
  }

  getItemInfoByIndex(container: number, slot: number): SItem | undefined {
    return this.containers.get(container)?.bySlot.get(slot);
  }

  getItemInfoById(id: number, container: number = ContainerId.pack): SItem | undefined {
    return this.containers.get(container)?.byId.get(id);
  }

  getItemInfoByInventorytype(container: number, type: number): SItem | undefined {
    return this.containers.get(container)?.byType.get(type)?.[0];
  }

  getItemListByCfgId(configId: number, container: number = ContainerId.pack): SItem[] | undefined {
    return this.containers.get(container)?.byConfig.get(configId);
  }

  /** The item with a configuration id. If there are several, the one in the first slot. */
  getSItemByConfigId(configId: number, container: number = ContainerId.pack): SItem | undefined {
    return this.getItemListByCfgId(configId, container)?.sort(bySlot)[0];
  }

  getUnzippedItem(configId: number): SItem | undefined {
    return this.getSItemByConfigId(configId);
  }

  /** How many of an item lie in a container, in all slots together. */
  getItemCount(configId: number, container: number = ContainerId.pack): number {
    const items = this.getItemListByCfgId(configId, container) ?? [];
    return items.reduce((sum, { num }) => sum + Math.max(num, 0), 0);
  }

  getItemArrByType(type: number, subtype: number, container: number = ContainerId.pack): SItem[] {
    return this.getContainerList(container).filter(
      ({ num, getLocalInfo: row }) => num >= 1 && row?.type === type && row.subtype === subtype,
    );
  }

  /** The piece with the highest grade that the player has for a slot, worn or in the pack. */
  getComItemByType(subtype: number, inventoryType: number): SItem | undefined {
    const worn = this.getContainerList(ContainerId.equip);
    const carried = this.getEquipListPack();
    const [best] = [...worn, ...carried]
      .filter(({ getLocalInfo: row }) => row?.subtype === subtype && row.inventorytype === inventoryType)
      .sort((a, b) => (b.getLocalInfo?.advance ?? 0) - (a.getLocalInfo?.advance ?? 0));
    return best;
  }

  /** Whether the player wears the item with this id. */
  isMyEquip(id: number): boolean {
    return this.getItemInfoById(id, ContainerId.equip) !== undefined;
  }

  getItemCfg(configId: number): ItemCfgRow | undefined {
    return ConfigData.ins().ItemCfg[configId];
  }

  /** Sorts items by slot. */
  sortByIndex(a: SItem, b: SItem): number {
    return bySlot(a, b);
  }

  // Lists for the windows of the furnace

  /** Worn pieces into which another item has been fused. */
  getMergeListBody(): SItem[] {
    return this.filter(ContainerId.equip, hasFusion);
  }

  /** Pieces in the pack into which another item has been fused. */
  getMergeEqupListPack(): SItem[] {
    return this.filter(ContainerId.pack, isEquipmentWithFusion);
  }

  /** All equipment in the pack. */
  getEquipListPack(): SItem[] {
    return this.filter(ContainerId.pack, isEquipment);
  }

  /** Items in the pack that can be fused into a piece. */
  getMergeEquipListPack(): SItem[] {
    return this.filter(ContainerId.pack, isMergeMaterial);
  }

  // Cooldowns of items

  /** Milliseconds that the player must wait after he has used an item, before he can use the same item again. */
  getItemCd(configId: number): number {
    if (!configId) return ORDINARY_COOLDOWN;
    const row = this.getItemCfg(configId);
    if (!row) Logger.log('缺少物品配置信息，getItemCd 物品id:', configId);
    const isPotion = row?.type === ItemConst.BIG_TYPE_0 && row.subtype === POTION;
    if (!isPotion) return ORDINARY_COOLDOWN;
    return ConfigData.ins().CommonParams[POTION_ROW]?.Params?.[0] || ORDINARY_COOLDOWN;
  }

  /** Milliseconds until the player can use an item again. 0 or less if he can use it now. */
  getItemCdById(configId: number): number {
    const end = this.cooldownEnds.get(configId);
    return end === undefined ? 0 : Math.round(end - Clock.now);
  }

  /** Starts the cooldown of an item. `cd` is its length in milliseconds. */
  setItemCdById({ cd, itemId }: { cd: number; itemId: number }): void {
    this.cooldownEnds.set(itemId, Clock.now + cd);
  }

  // Red dots of the bag

  /** Updates the red dot of the bag after an item has come into the pack or left it. */
  addCheckItemId(configId: number): void {
    if (!this.givesExperience(configId)) return;
    if (this.getItemCount(configId) > 0) this.experienceIds.add(configId);
    else this.experienceIds.delete(configId);
  }

  /** Whether the bag has a red dot. */
  checkBagItemRed(): boolean {
    return this.experienceIds.size > 0;
  }

  /** Whether an item in the bag has a red dot. */
  getcheckItemId(configId: number): boolean {
    return this.givesExperience(configId) && this.getItemCount(configId) > 0;
  }

  /** Whether an item gives experience. Its type is checked, too, because special rings have the same subtype. */
  private givesExperience(configId: number): boolean {
    const { type, subtype } = this.getItemCfg(configId) ?? {};
    return type === ItemConst.BIG_TYPE_0 && subtype === ItemConst.SUBTYPE_0_12;
  }

  private filter(container: number, filter: (item: SItem) => boolean): SItem[] {
    return this.containers.get(container)?.filter(filter) ?? [];
  }
}

const isEquipment = (item: SItem) => item.getLocalInfo?.type === ItemConst.BIG_TYPE_1;
const hasFusion = (item: SItem) => !isMountKind(item.getLocalInfo) && !isBlank(item.mergeData);
const isEquipmentWithFusion = (item: SItem) => isEquipment(item) && hasFusion(item);

/** Whether an item can be fused into a piece of equipment. */
export function isMergeMaterial(item: SItem): boolean {
  const row = item.getLocalInfo;
  if (row?.type !== ItemConst.BIG_TYPE_2 || isMountKind(row)) return false;
  return row.inventorytype >= 1 && row.inventorytype <= 12;
}
