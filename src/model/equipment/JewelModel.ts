import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { allBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { columnOf } from '../item/attributes';
import { BagModel } from '../item/BagModel';
import type { SItem } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';

/** A hole that takes a jewel; 0 when it is empty. */
export interface SJewelItem {
  slot: number;
  jewel: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** The kind of each jewel. */
    JewelType: Table<{ jewelType: number }>;
    /** Which kind each hole of a slot takes. */
    SetJewel: Table<{ positionId: number; holeId: number; jewelType: number }>;
  }
}

const kindOf = (itemId: number): number => ConfigData.ins().JewelType[itemId]?.jewelType ?? 0;
const levelOf = ({ getLocalInfo: row }: SItem): number => row?.itemlevel ?? 0;

/** Knows the jewels in the holes of worn equipment, and those that wait in their bag. */
export class JewelModel extends BaseClass {
  readonly positionSlotMax = 4;
  readonly positionMax = 9;
  /** Cells of the jewel bag. */
  readonly onePageNum = 160;
  readonly curJewelSlotArr = new Map<number, SJewelItem>();
  /** What has come since the player last looked. */
  private newAddJewelArr: SItem[] = [];
  /** Jewels that have been in a hole: out of it they aren't new. */
  private readonly recordEmbedJewelArr = new Map<number, SItem>();
  /** Jewels of other players, by their owner. */
  private readonly others = new Map<number, readonly SItem[]>();

  // Holes

  setJewelSlotInfo(holes: ReadonlyMap<number, SJewelItem>): void {
    for (const [slot, hole] of holes) this.curJewelSlotArr.set(slot, hole);
  }

  /** The filled holes of a position. */
  getPositionEmbedInfo(position: number): SJewelItem[] {
    return this.holesOf(position).filter(({ jewel }) => jewel > 0);
  }

  /** One of the positions has an opened hole without a jewel. */
  hasHoldNotEmbeded(positions: readonly number[] = []): boolean {
    return positions.some((position) => this.holesOf(position).some(({ jewel }) => jewel === 0));
  }

  /** Positions that take a kind of jewels. */
  getEquipPosByJewelType(kind: number): number[] {
    const rows = allBy(ConfigData.ins().SetJewel, { jewelType: kind });
    return [...new Set(rows.map(({ positionId }) => positionId))];
  }

  // Jewels

  getJewelBagContainerList(): SItem[] {
    return BagModel.ins()
      .getContainerList(BagModel.ID_JEWEL_BAG)
      .sort((a, b) => levelOf(a) - levelOf(b) || kindOf(a.configId) - kindOf(b.configId));
  }

  /** Those that raise an attribute. */
  getJewelSortsByAttr(column: string): SItem[] {
    return this.getJewelBagContainerList().filter(
      ({ getLocalInfo: row }) => row && columnOf(row, column) !== 0,
    );
  }

  getJewelContainerList(): SItem[] {
    const jewels = BagModel.ins().getContainerList(BagModel.ID_JEWEL);
    for (const jewel of jewels)
      if (!this.recordEmbedJewelArr.has(jewel.id)) this.recordEmbedJewelArr.set(jewel.id, jewel);
    return jewels;
  }

  /** A jewel of the same kind in some hole is weaker. */
  checkJewelMoreLevel(itemId: number): boolean {
    const [kind, level] = [kindOf(itemId), BagModel.ins().getItemCfg(itemId)?.itemlevel ?? 0];
    return this.getJewelContainerList().some(
      (jewel) => kindOf(jewel.configId) === kind && levelOf(jewel) < level,
    );
  }

  // New ones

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

  // Other players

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

  /** What tips of a worn piece list. */
  getJewels(position: number, player: number): number[] {
    const isOwn = player === 0 || player === RoleModel.ins().info.id;
    return isOwn
      ? this.getPositionEmbedInfo(position).map(({ jewel }) => jewel)
      : this.getOtherJewelDataByPos(player, position).map(({ configId }) => configId);
  }

  private positionOf(hole: number): number {
    return Math.floor((hole - 1) / this.positionSlotMax) + 1;
  }

  private holesOf(position: number): SJewelItem[] {
    const first = this.positionSlotMax * (position - 1) + 1;
    return Array.from({ length: this.positionSlotMax }, (_, i) => this.curJewelSlotArr.get(first + i)).filter(
      (hole) => hole !== undefined,
    );
  }
}
