import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { eventName } from '../../core/Observer';
import type { Fields } from '../../net/fields';
import type { Reward } from '../item/SItem';

/** A layer of the treasury. */
export interface TreasuryRow {
  /** From 1. */
  id: number;
  mapId: number;
  mapName: string;
  /** What coming in or down costs: a thing, and ingots. */
  item: readonly [itemId: number, count: number];
  cost: number;
  reward: readonly Reward[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    ImperialTreasures: Table<TreasuryRow>;
  }
}

export const TreasuryEvent = {
  TreasuryUsedTimesUpdated: eventName('TreasuryUsedTimesUpdated'),
  /** The player is on another layer, or has passed this one. */
  TreasuryLayerUpdated: eventName('TreasuryLayerUpdated'),
  TreasuryRewardUpdated: eventName('TreasuryRewardUpdated'),
};

export const LAYER_REWARD = 'u32:layer u32:itemId u32:num';

/** The player's visit to the treasury: how deep he is, and whether the guard of that layer still lives. */
export class TreasuryModel extends BaseClass {
  usedTimes = 0;
  /** When the visit ends, in server seconds; 0 when there is none. */
  endTime = 0;
  curLayer = 0;
  /** The deepest layer whose guard has fallen. */
  curPassedLayer = 0;
  layerRewards: readonly Fields<typeof LAYER_REWARD>[] = [];

  get layers(): number {
    return Object.keys(ConfigData.ins().ImperialTreasures).length;
  }

  get row() {
    return ConfigData.ins().ImperialTreasures[this.curLayer];
  }

  isInTreasuryMap(): boolean {
    return this.endTime > 0 && this.row?.mapId === GConst.curSceneId;
  }

  /** Nobody else is there until the guard has fallen. */
  isInTreasuryMapAndCurLayerNotPass(): boolean {
    return this.isInTreasuryMap() && this.curPassedLayer < this.curLayer;
  }

  resetData(): void {
    this.endTime = this.curLayer = this.curPassedLayer = 0;
    this.layerRewards = [];
  }
}
