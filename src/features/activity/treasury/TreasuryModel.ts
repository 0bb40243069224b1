import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { AnimaType } from '../../../core/kinds';
import { eventName, Observer } from '../../../core/Observer';
import { Scope } from '../../../core/Scope';
import { SceneMonsterPro } from '../../../figures/records';
import type { Reward } from '../../../model/item/SItem';
import type { Fields } from '../../../net/fields';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { ClientMovieManager } from '../../../world/ClientMovieManager';
import { SceneEvent } from '../../../world/events';

declare module '../../task/talk/TreasuryPage' {
  interface TreasuryRow {
    mapId: number;
    mapName: string;
    reward: readonly Reward[];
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
  private guard = 0;
  private readonly scope = new Scope(this);

  get layers(): number {
    return Object.keys(ConfigData.ins.ImperialTreasures).length;
  }

  get row() {
    return ConfigData.ins.ImperialTreasures[this.curLayer];
  }

  isInTreasuryMap(): boolean {
    return this.endTime > 0 && this.row?.mapId === GConst.curSceneId;
  }

  /** Nobody else is there until the guard has fallen. */
  isInTreasuryMapAndCurLayerNotPass(): boolean {
    return this.isInTreasuryMap() && this.curPassedLayer < this.curLayer;
  }

  addEvent(): void {
    this.removeEvent();
    this.scope.on(SceneEvent.GET_OBJ_APPEAR, (record) => {
      if (record instanceof SceneMonsterPro && this.isInTreasuryMap()) this.guard = record.id;
    });
    this.scope.on(SceneEvent.GET_OBJ_DEADED, (...[id]) => {
      if (id !== this.guard || !this.isInTreasuryMap()) return;
      this.curPassedLayer = this.curLayer;
      this.guard = 0;
      Observer.ins().notify(TreasuryEvent.TreasuryLayerUpdated);
      ClientMovieManager.ins().mgrNpc(BaseSceneManager.cells);
    });
  }

  /** The guard may have come into sight before the server told the layer. */
  seeGuard(): void {
    if (!this.isInTreasuryMap()) return;
    const alive = BaseSceneManager.assets
      .getObjsByType(AnimaType.Monster)
      .flatMap(({ info }) => (info instanceof SceneMonsterPro && info.hp > 0 ? info.id : []));
    this.guard = alive.at(-1) ?? this.guard;
  }

  removeEvent(): void {
    this.scope.release();
  }

  resetData(): void {
    this.endTime = this.curLayer = this.curPassedLayer = this.guard = 0;
    this.layerRewards = [];
    this.removeEvent();
  }
}
