import type { Monster } from '../../figures/avatar/Monster';
import type { SceneUnit } from '../../figures/SceneUnit';
import type { Cell } from '../../grid/AStar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { BaseSceneManager } from '../../world/BaseSceneManager';

/** As far around its place a fight belongs there. */
const NEAR_CELLS = 8;

/** What a fight is for: the monsters of a kind, or those of the place where it began. */
export class Aim {
  readonly place: Readonly<Cell> = { ...BaseSceneManager.myPlayer.logicPos };

  /** Without an entry any monster of the place will do. */
  constructor(private readonly entry: number) {}

  get isFar(): boolean {
    return !this.isNear(BaseSceneManager.myPlayer.logicPos);
  }

  find(): Monster | null {
    return this.entry > 0 ? BaseSceneManager.assets.findNearMonsterByEnetry(this.entry) : null;
  }

  isMetBy(target: SceneUnit | null | undefined): boolean {
    return Boolean(target) && (this.entry === 0 || (target as Monster).info?.entry === this.entry);
  }

  /** Whom the player may fight meanwhile: no boss but his own, or one of the place where any will do. */
  readonly admits = (one: SceneUnit): boolean =>
    !(one as Monster).info?.isBoss || (this.entry > 0 ? this.isMetBy(one) : this.isNear(one.logicPos));

  private isNear(cell: Readonly<Cell>): boolean {
    return ZelMapUtil.getDistance(cell, this.place) <= NEAR_CELLS;
  }
}
