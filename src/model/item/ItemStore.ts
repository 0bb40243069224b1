import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { Logger } from '../../core/Logger';
import type { ItemCfgRow } from '../../core/ResUrl';
import { Clock } from '../../engine';
import { ContainerId, ItemContainer } from './ItemContainer';
import { isBlank, isMountKind, type SItem } from './SItem';

const CAPACITY: Record<number, number> = {
  [ContainerId.equip]: 50,
  [ContainerId.pack]: 50,
};
/** Rows of `CommonParams`: the cooldown of potions, and the storage's cells: the free ones, and all. */
const [POTION_ROW, STORAGE_ROW] = [2, 3];
const POTION = 1;
const PLAIN_COOLDOWN = 500;

const bySlot = (a: SItem, b: SItem) => (a.index < b.index ? -1 : 1);

/** Keeps what the server says of the own role's containers, and answers what is in them. */
export abstract class ItemStore {
  /** The list of what is worn has come. */
  isWornKnown = false;
  /** Cells of the storage that were bought. */
  storageExpandCount = 0;
  /** Destroying an item asks first. */
  DestroyItemTip = true;

  private readonly containers = new Map<number, ItemContainer>(
    [ContainerId.equip, ContainerId.pack, ContainerId.store, ContainerId.treasure].map((id) => [
      id,
      new ItemContainer(),
    ]),
  );
  /** When kinds of items can be used again, by the client's clock. */
  private readonly ready = new Map<number, number>();
  private readonly redIds = new Set<number>();

  // For the item service alone

  saveContainerList(container: number, items: readonly SItem[]): void {
    const old = this.containers.get(container);
    this.containers.set(container, old?.refill(items) ?? new ItemContainer(items));
    if (container !== ContainerId.pack) return;
    for (const configId of [...this.redIds, ...items.map((item) => item.configId)])
      this.addCheckItemId(configId);
  }

  /** A slot was filled (1) or emptied (0). */
  changeItemByIndex(container: number, slot: number, present: number, item: SItem | null): void {
    if (present === 1 && !item) return;
    this.containers.get(container)?.change(slot, present === 1 ? item : null);
  }

  // Containers

  getContainerList(container: number): SItem[] {
    return [...(this.containers.get(container)?.list ?? [])];
  }

  getConItemGridNum(container: number): number {
    return this.containers.get(container)?.list.length ?? 0;
  }

  /** Cells that are free. */
  getPackLeftNum(container: number): number {
    const cells = container === ContainerId.store ? this.openStorageCells : (CAPACITY[container] ?? 0);
    return cells - this.getConItemGridNum(container);
  }

  residueGridNum(): number {
    return this.getPackLeftNum(ContainerId.pack);
  }

  get openStorageCells(): number {
    return this.storageCells[0] + this.storageExpandCount;
  }

  get storageTotalCount(): number {
    return this.storageCells[1];
  }

  private get storageCells(): readonly number[] {
    return ConfigData.ins().CommonParams[STORAGE_ROW]?.Params ?? [0, 0];
  }

  // Items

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

  /** The one of its kind on the lowest slot. */
  getSItemByConfigId(configId: number, container: number = ContainerId.pack): SItem | undefined {
    return this.getItemListByCfgId(configId, container)?.sort(bySlot)[0];
  }

  getUnzippedItem(configId: number): SItem | undefined {
    return this.getSItemByConfigId(configId);
  }

  getItemCount(configId: number, container: number = ContainerId.pack): number {
    const items = this.getItemListByCfgId(configId, container) ?? [];
    return items.reduce((sum, { num }) => sum + Math.max(num, 0), 0);
  }

  getItemArrByType(type: number, subtype: number, container: number = ContainerId.pack): SItem[] {
    return this.getContainerList(container).filter(
      ({ num, getLocalInfo: row }) => num >= 1 && row?.type === type && row.subtype === subtype,
    );
  }

  /** The piece of the highest stage that the player has for a slot, worn or not. */
  getComItemByType(subtype: number, inventoryType: number): SItem | undefined {
    const worn = this.getContainerList(ContainerId.equip);
    const carried = this.getEquipListPack();
    const [best] = [...worn, ...carried]
      .filter(({ getLocalInfo: row }) => row?.subtype === subtype && row.inventorytype === inventoryType)
      .sort((a, b) => (b.getLocalInfo?.advance ?? 0) - (a.getLocalInfo?.advance ?? 0));
    return best;
  }

  isMyEquip(id: number): boolean {
    return this.getItemInfoById(id, ContainerId.equip) !== undefined;
  }

  getItemCfg(configId: number): ItemCfgRow | undefined {
    return ConfigData.ins().ItemCfg[configId];
  }

  sortByIndex(a: SItem, b: SItem): number {
    return bySlot(a, b);
  }

  // Choices that the forging windows list

  getMergeListBody(): SItem[] {
    return this.choose(ContainerId.equip, isFused);
  }

  getMergeEqupListPack(): SItem[] {
    return this.choose(ContainerId.pack, isFusedEquipment);
  }

  getEquipListPack(): SItem[] {
    return this.choose(ContainerId.pack, isEquipment);
  }

  getMergeEquipListPack(): SItem[] {
    return this.choose(ContainerId.pack, isMergeMaterial);
  }

  // Cooldowns

  /** How long an item can't be used after one of its kind was. */
  getItemCd(configId: number): number {
    if (!configId) return PLAIN_COOLDOWN;
    const row = this.getItemCfg(configId);
    if (!row) Logger.log('缺少物品配置信息，getItemCd 物品id:', configId);
    const isPotion = row?.type === ItemConst.BIG_TYPE_0 && row.subtype === POTION;
    return (isPotion && ConfigData.ins().CommonParams[POTION_ROW]?.Params?.[0]) || PLAIN_COOLDOWN;
  }

  /** What is left of it; 0 and less for nothing. */
  getItemCdById(configId: number): number {
    const time = this.ready.get(configId);
    return time === undefined ? 0 : Math.round(time - Clock.now);
  }

  setItemCdById({ cd, itemId }: { cd: number; itemId: number }): void {
    this.ready.set(itemId, Clock.now + cd);
  }

  // Red points of the bag

  /** Notes whether the pack still holds a gift that waits to be opened. */
  addCheckItemId(configId: number): void {
    if (!this.isGift(configId)) return;
    if (this.getItemCount(configId) > 0) this.redIds.add(configId);
    else this.redIds.delete(configId);
  }

  checkBagItemRed(): boolean {
    return this.redIds.size > 0;
  }

  getcheckItemId(configId: number): boolean {
    return this.isGift(configId) && this.getItemCount(configId) > 0;
  }

  /** Rings are of the same subtype. */
  private isGift(configId: number): boolean {
    const { type, subtype } = this.getItemCfg(configId) ?? {};
    return type === ItemConst.BIG_TYPE_0 && subtype === ItemConst.SUBTYPE_0_12;
  }

  private choose(container: number, belongs: (item: SItem) => boolean): SItem[] {
    return this.containers.get(container)?.choose(belongs) ?? [];
  }
}

const isEquipment = (item: SItem) => item.getLocalInfo?.type === ItemConst.BIG_TYPE_1;
const isFused = (item: SItem) => !isMountKind(item.getLocalInfo) && !isBlank(item.mergeData);
const isFusedEquipment = (item: SItem) => isEquipment(item) && isFused(item);

/** Materials that can be melted into a piece of equipment. */
export function isMergeMaterial(item: SItem): boolean {
  const row = item.getLocalInfo;
  if (row?.type !== ItemConst.BIG_TYPE_2 || isMountKind(row)) return false;
  return row.inventorytype >= 1 && row.inventorytype <= 12;
}
