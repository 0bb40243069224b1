import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { firstBy } from '../../../core/lookups';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { type Cost, firstMissing } from '../../../model/item/cost';
import { GrowthState, stateOf } from './growthState';

/** The states of an artifact, which `getState` returns. */
export const ARTIFACT_STATE = GrowthState;

export interface ArtifactRow {
  id: number;
  level: number;
  /** Experience that the player needs for this level. */
  exp: number;
  costItem1: readonly Cost[];
  goldCost: number;
  artifactName: string;
  /** Id of the effect that shows the artifact. */
  inShow: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    Artifact: Table<ArtifactRow>;
  }
}

/** Ids of the artifacts. */
export const ARTIFACTS = [1, 2, 3];

/** Three artifacts, each with its level and experience. */
export class ArtifactModel extends BaseClass {
  /** Number of the first artifact's opening rule. The other artifacts have the next numbers. */
  static readonly shenQi = 125;

  /** The id, level and experience of each artifact, by its id. */
  readonly _data = new Map<number, readonly number[]>();

  getLvById(id: number): number {
    return this._data.get(id)?.[1] ?? 0;
  }

  getExpById(id: number): number {
    return this._data.get(id)?.[2] ?? 0;
  }

  getState(id: number): GrowthState {
    const level = this.getLvById(id);
    return stateOf(level, this.getConfig(id, level + 1));
  }

  getConfig(id: number, level: number): ArtifactRow | undefined {
    return firstBy(ConfigData.ins().Artifact, { id, level });
  }

  /** The effect that shows an artifact at a certain level; 0 for none. */
  getModeRes(id: number, level: number): number {
    return this.getConfig(id, level)?.inShow ?? 0;
  }

  /** Whether the player may use an artifact yet. If he may not and `tells` is true, it also shows him the reason. */
  isOpen(id: number, tells = false): boolean {
    return ViewOpenManager.ins().isOpenByOnlyId(ArtifactModel.shenQi + id - 1, tells);
  }

  /** Whether the player has what the next level of an artifact costs. */
  canRaise(id: number): boolean {
    if (!this.isOpen(id)) return false;
    const next = this.getConfig(id, this.getLvById(id) + 1);
    return next !== undefined && firstMissing(costsOf(next)) === undefined;
  }

  /** The first artifact that the player can raise; 0 for none. */
  isHasRedDot(): number {
    return ARTIFACTS.find((id) => this.canRaise(id)) ?? 0;
  }
}

/** Everything that a level of an artifact costs. */
export const costsOf = ({ costItem1, goldCost }: ArtifactRow): Cost[] => [
  ...costItem1,
  [ItemConst.JIN_BI, goldCost],
];
