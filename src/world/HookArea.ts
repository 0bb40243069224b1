import type { Cell } from '../grid/AStar';
import { ZelAstar } from '../grid/ZelAstar';
import { ZelMapUtil } from '../grid/ZelMapUtil';

/** Half its width and height, in cells. */
export const AREA_W = 12;
export const AREA_H = 12;

/** The round area that the player keeps to while it fights by itself. */
export class HookArea {
  /** Where the player can go. */
  readonly moves: Cell[] = [];
  /** Where monsters can stand and be fought: others may stand there now. */
  readonly monsters: Cell[] = [];
  middle: Readonly<Cell> = { x: 0, y: 0 };

  get isLaidOut(): boolean {
    return this.moves.length > 0;
  }

  layOut({ x, y }: Readonly<Cell>): void {
    this.clear();
    this.middle = { x, y };
    for (let s = 0; s <= 2 * AREA_W; s++) {
      for (let n = 0; n <= 2 * AREA_H; n++) {
        const cell = { x: x + s - AREA_W, y: y + n - AREA_H };
        if (!this.has(cell)) continue;
        if (!ZelAstar.isBlock(cell)) this.moves.push(cell);
        if (ZelAstar.isOnHookMonsterPoint(cell) && !ZelAstar.isSafePoint(cell.x, cell.y))
          this.monsters.push(cell);
      }
    }
  }

  has({ x, y }: Readonly<Cell>): boolean {
    return ZelMapUtil.isInCircle(AREA_W, AREA_H, x - this.middle.x, y - this.middle.y);
  }

  clear(): void {
    this.moves.length = this.monsters.length = 0;
  }
}
