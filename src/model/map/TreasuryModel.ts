import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { eventName } from '../../core/Observer';
import type { Fields } from '../../net/fields';
import type { Reward } from '../item/SItem';

/** A layer of the treasury (a dungeon in which the player goes deeper from layer to layer). */
export interface TreasuryRow {
  /** Number of the layer, from 1. */
  id: number;
  mapId: number;
  mapName: string;
  /** Item that the player pays to enter this layer. */
  item: readonly [itemId: number, count: number];
  /** Ingots that the player pays to enter this layer. */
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
  /** The player has reached another layer, or has killed the guard of his present layer. */
  TreasuryLayerUpdated: eventName('TreasuryLayerUpdated'),
  TreasuryRewardUpdated: eventName('TreasuryRewardUpdated'),
};

/** Fields of a reward that the player has got on a layer. */
export const LAYER_REWARD = 'u32:layer u32:itemId u32:num';

/** The player's visit to the treasury. He must kill the guard of a layer before he can go deeper. */
export class TreasuryModel extends BaseClass {
  /** Number of visits today. */
  usedTimes = 0;
  /** Server second at which the visit ends; 0 when there is none. */
  endTime = 0;
  /** The layer on which the player is; 0 for none. */
  curLayer = 0;
  /** The deepest layer whose guard the player has killed; 0 for none. */
  curPassedLayer = 0;
  /** The rewards that the player has got during this visit. */
  layerRewards: readonly Fields<typeof LAYER_REWARD>[] = [];

  get layers(): number {
    return Object.keys(ConfigData.ins().ImperialTreasures).length;
  }

  /** The table's row for the present layer. */
  get row() {
    return ConfigData.ins().ImperialTreasures[this.curLayer];
  }

  isInTreasuryMap(): boolean {
    return this.endTime > 0 && this.row?.mapId === GConst.curSceneId;
  }

  /** Whether the guard of the present layer is still alive. Until he is dead there are no NPCs on the layer. */
  isInTreasuryMapAndCurLayerNotPass(): boolean {
    return this.isInTreasuryMap() && this.curPassedLayer < this.curLayer;
  }

  /** The visit is over: clears its data. */
  resetData(): void {
    this.endTime = 0;
    this.curLayer = 0;
    this.curPassedLayer = 0;
    this.layerRewards = [];
  }
}
