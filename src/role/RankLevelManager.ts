import { BaseClass } from '../core/BaseClass';
import { SoulRankService } from './SoulRankService';

const MAX_LEVEL = 50;
/** Levels that share a picture. */
const LEVELS_A_PICTURE = 5;

/** The own official rank, as the server last told it. */
export class RankLevelManager extends BaseClass {
  readonly MAX_LEVEL = MAX_LEVEL;
  private rank = 0;
  private started = false;

  get level(): number {
    return this.rank;
  }

  get isTop(): boolean {
    return this.rank === MAX_LEVEL;
  }

  /** Asks for the level, once; says whether it did. */
  start(): boolean {
    if (this.started) return false;
    this.started = true;
    this.reqLevel();
    return true;
  }

  reqLevel(): void {
    SoulRankService.ins().reqM2685();
  }

  onResLevel(level: number): void {
    this.rank = level;
  }

  upgrade(): void {
    SoulRankService.ins().reqM2684();
  }

  /** Number of the rank's picture. */
  upIcon(): number {
    return Math.ceil(this.rank / LEVELS_A_PICTURE);
  }
}
