import { ConfigData } from '../../core/ConfigData';
import type { Monster } from '../../figures/avatar/Monster';
import type { SceneUnit } from '../../figures/SceneUnit';
import type { Cell } from '../../grid/AStar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { BaseSceneManager } from '../../world/BaseSceneManager';

/** A monster belongs to the place of the fight if it is at most this many cells away. */
const NEAR_CELLS = 8;

/** What an automatic fight is for: a kind of monster, or the monsters near the place where the fight began. */
export class FightPurpose {
  /** The player's cell when the fight began. */
  readonly place: Readonly<Cell> = { ...BaseSceneManager.myPlayer.logicPos };
  /** Whether the fight has found a target. */
  hasFoundTarget = false;

  /** `entry` is the kind of monster; 0 for any monster near the place. `isForBoss`: whether it is one certain boss. */
  constructor(
    private readonly entry: number,
    readonly isForBoss = entry in ConfigData.ins().Boss,
  ) {}

  /** Whether the player has left the place of the fight. */
  get isFar(): boolean {
    return !this.isNear(BaseSceneManager.myPlayer.logicPos);
  }

  /** Returns the nearest monster of the kind, or null. Always null if any monster will do. */
  find(): Monster | null {
    return this.entry > 0 ? BaseSceneManager.assets.findNearMonsterByEnetry(this.entry) : null;
  }

  /** Whether the fight is for this kind of monster. Always true if any monster will do. */
  isFor(target: SceneUnit | null | undefined): boolean {
    if (!target) return false;
    return this.entry === 0 || (target as Monster).info?.entry === this.entry;
  }

  /**
   * Whether the player may attack a monster during this fight. He may always attack ordinary monsters. He may attack a
   * boss only if the fight is for it, or if any monster will do and the boss is near the place.
   */
  readonly admits = (unit: SceneUnit): boolean => {
    if (!(unit as Monster).info?.isBoss) return true;
    return this.entry > 0 ? this.isFor(unit) : this.isNear(unit.logicPos);
  };

  private isNear(cell: Readonly<Cell>): boolean {
    return ZelMapUtil.getDistance(cell, this.place) <= NEAR_CELLS;
  }
}
