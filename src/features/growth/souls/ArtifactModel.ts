import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { firstBy } from '../../../core/lookups';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { type Cost, firstMissing } from '../../../model/item/cost';
import { GrowthState, stateOf } from './growthState';

export const ARTIFACT_STATE = GrowthState;

export interface ArtifactRow {
  id: number;
  level: number;
  /** Experience that it takes to reach the level. */
  exp: number;
  costItem1: readonly Cost[];
  goldCost: number;
  artifactName: string;
  /** Its effect. */
  inShow: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    Artifact: Table<ArtifactRow>;
  }
}

export const ARTIFACTS = [1, 2, 3];

/** Three artifacts, each with its level and experience. */
export class ArtifactModel extends BaseClass {
  /** The opening of the first artifact; those of the others follow. */
  static readonly shenQi = 125;

  /** By artifact: its number, level and experience. */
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

  getModeRes(id: number, level: number): number {
    return this.getConfig(id, level)?.inShow ?? 0;
  }

  isOpen(id: number, tells = false): boolean {
    return ViewOpenManager.ins().isOpenByOnlyId(ArtifactModel.shenQi + id - 1, tells);
  }

  canRaise(id: number): boolean {
    const next = this.isOpen(id) ? this.getConfig(id, this.getLvById(id) + 1) : undefined;
    return next !== undefined && firstMissing(costsOf(next)) === undefined;
  }

  /** The first that can be raised; 0 for none. */
  isHasRedDot(): number {
    return ARTIFACTS.find((id) => this.canRaise(id)) ?? 0;
  }
}

/** What it takes to reach a level. */
export const costsOf = ({ costItem1, goldCost }: ArtifactRow): Cost[] => [
  ...costItem1,
  [ItemConst.JIN_BI, goldCost],
];
