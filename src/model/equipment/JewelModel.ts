import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { allBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { columnOf } from '../item/attributes';
import { BagModel } from '../item/BagModel';
import type { SItem } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';

/** An opened hole in the player's equipment, into which he can set a jewel. */
export interface SJewelItem {
  /** Number of the hole. The holes of all slots of equipment are counted together, from 1. */
  slot: number;
  /** Configuration id of the jewel; 0 if the hole is empty. */
  jewel: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** The kind of each jewel, by its configuration id. */
    JewelType: Table<{ jewelType: number }>;
    /** The kind of jewel that fits into each hole. */
    SetJewel: Table<{ positionId: number; holeId: number; jewelType: number }>;
  }
}

const kindOf = (itemId: number): number => ConfigData.ins().JewelType[itemId]?.jewelType ?? 0;
const levelOf = ({ getLocalInfo: row }: SItem): number => row?.itemlevel ?? 0;

/**
 * The jewels that are set into holes of the worn equipment, and those in the jewel bag. Each slot of equipment has four
 * holes. `position` is the number of such a slot.
 */
export class JewelModel extends BaseClass {
  /** Number of holes in one slot of equipment. */
  readonly positionSlotMax = 4;
  /** Number of slots of equipment that have holes. */
  readonly positionMax = 9;
  /** Number of cells in the jewel bag. */
  readonly onePageNum = 160;
  /** The opened holes, by number. */
  readonly curJewelSlotArr = new Map<number, SJewelItem>();
  /** Jewels that the player has got since he last opened the jewel bag. */
  private newAddJewelArr: SItem[] = [];
  /** Jewels that were set into a hole once, by id. They don't count as new when they return to the jewel bag. */
  private readonly recordEmbedJewelArr = new Map<number, SItem>();
  /** Jewels that other players have set into their equipment, by the id of the player. */
  private readonly others = new Map<number, readonly SItem[]>();

  setJewelSlotInfo(holes: ReadonlyMap<number, SJewelItem>): void {
    for (const [slot, hole] of holes) this.curJewelSlotArr.set(slot, hole);
  }

  /** The holes in a slot of equipment that contain a jewel. */
  getPositionEmbedInfo(position: number): SJewelItem[] {
    return this.holesOf(position).filter(({ jewel }) => jewel > 0);
  }

  /** Whether any of the given slots of equipment has an opened hole without a jewel. */
  hasHoldNotEmbeded(positions: readonly number[] = []): boolean {
    return positions.some((position) => this.holesOf(position).some(({ jewel }) => jewel === 0));
  }

  /** The slots of equipment that have a hole for a kind of jewel. */
  getEquipPosByJewelType(kind: number): number[] {
    const rows = allBy(ConfigData.ins().SetJewel, { jewelType: kind });
    return [...new Set(rows.map(({ positionId }) => positionId))];
  }

  /** The jewels in the jewel bag, sorted by level and kind. */
  getJewelBagContainerList(): SItem[] {
    return BagModel.ins()
      .getContainerList(BagModel.ID_JEWEL_BAG)
      .sort((a, b) => levelOf(a) - levelOf(b) || kindOf(a.configId) - kindOf(b.configId));
  }

  /** The jewels in the jewel bag that raise an attribute. */
  getJewelSortsByAttr(column: string): SItem[] {
    return this.getJewelBagContainerList().filter(
      ({ getLocalInfo: row }) => row && columnOf(row, column) !== 0,
    );
  }

  /** The jewels that are set into holes. They are remembered, so that they don't count as new later. */
  getJewelContainerList(): SItem[] {
    const jewels = BagModel.ins().getContainerList(BagModel.ID_JEWEL);
    for (const jewel of jewels) {
      if (!this.recordEmbedJewelArr.has(jewel.id)) this.recordEmbedJewelArr.set(jewel.id, jewel);
    }
    return jewels;
  }

  /** Whether a hole contains a jewel of the same kind that has a lower level. */
  checkJewelMoreLevel(itemId: number): boolean {
    const kind = kindOf(itemId);
    const level = BagModel.ins().getItemCfg(itemId)?.itemlevel ?? 0;
    return this.getJewelContainerList().some(
      (jewel) => kindOf(jewel.configId) === kind && levelOf(jewel) < level,
    );
  }

  // New jewels, which the jewel bag marks

  addNewAddJewel(jewel: SItem): void {
    if (!this.recordEmbedJewelArr.has(jewel.id)) this.newAddJewelArr.push(jewel);
  }

  isNewAdd(id: number): boolean {
    return this.newAddJewelArr.some((jewel) => jewel.id === id);
  }

  resetNewAddJewel(): void {
    if (this.newAddJewelArr.length === 0) return;
    this.newAddJewelArr = [];
    Observer.ins().notify(operationEvents.THE_RED_UPDATE);
  }

  // Jewels of other players

  pushOtherJewelData(player: number, jewels: ReadonlyMap<number, SItem>): void {
    this.others.set(player, [...jewels.values()]);
  }

  getOtherJewelDataByPos(player: number, position: number): SItem[] {
    return (this.others.get(player) ?? [])
      .filter(({ index }) => this.positionOf(index) === position)
      .sort((a, b) => a.index - b.index);
  }

  resetOtherJewelData(player: number): void {
    this.others.delete(player);
  }

  /**
   * Configuration ids of the jewels in one slot of equipment. `player` is the id of their owner; 0 stands for the own
   * player.
   */
  getJewels(position: number, player: number): number[] {
    const isOwn = player === 0 || player === RoleModel.ins().info.id;
    return isOwn
      ? this.getPositionEmbedInfo(position).map(({ jewel }) => jewel)
      : this.getOtherJewelDataByPos(player, position).map(({ configId }) => configId);
  }

  private positionOf(hole: number): number {
    return Math.floor((hole - 1) / this.positionSlotMax) + 1;
  }

  /** The opened holes in one slot of equipment. */
  private holesOf(position: number): SJewelItem[] {
    const first = this.positionSlotMax * (position - 1) + 1;
    return Array.from({ length: this.positionSlotMax }, (_, i) => this.curJewelSlotArr.get(first + i)).filter(
      (hole) => hole !== undefined,
    );
  }
}
