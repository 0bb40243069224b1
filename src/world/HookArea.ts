import type { Cell } from '../grid/AStar';
import { ZelAstar } from '../grid/ZelAstar';
import { ZelMapUtil } from '../grid/ZelMapUtil';

/** Half the width of the area, in cells. */
export const AREA_W = 12;
/** Half the height of the area, in cells. */
export const AREA_H = 12;

/** The round area that the player doesn't leave during an automatic fight. */
export class HookArea {
  /** The cells that the player can walk to. */
  readonly moves: Cell[] = [];
  /**
   * The cells on which monsters can be fought. A cell counts even if a monster or player stands on it now.
   */
  readonly monsters: Cell[] = [];
  middle: Readonly<Cell> = { x: 0, y: 0 };

  /** Whether `layOut` has found cells. */
  get isLaidOut(): boolean {
    return this.moves.length > 0;
  }

  /** Lists the cells of the area around `middle`. */
  layOut(middle: Readonly<Cell>): void {
    this.clear();
    this.middle = { x: middle.x, y: middle.y };
    for (let x = middle.x - AREA_W; x <= middle.x + AREA_W; x++) {
      for (let y = middle.y - AREA_H; y <= middle.y + AREA_H; y++) this.addCell({ x, y });
    }
  }

  has({ x, y }: Readonly<Cell>): boolean {
    return ZelMapUtil.isInCircle(AREA_W, AREA_H, x - this.middle.x, y - this.middle.y);
  }

  clear(): void {
    this.moves.length = 0;
    this.monsters.length = 0;
  }

  private addCell(cell: Cell): void {
    if (!this.has(cell)) return;
    if (!ZelAstar.isBlock(cell)) this.moves.push(cell);
    const isFightingAllowed = !ZelAstar.isSafePoint(cell.x, cell.y);
    if (isFightingAllowed && ZelAstar.isOnHookMonsterPoint(cell)) this.monsters.push(cell);
  }
}
