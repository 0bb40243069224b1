/** Tells windows which of them, and which of their tabs, the guide points at. */
export class GuideWinVo {
  /** State of the main task that it belongs to. */
  taskState = 0;
  winIds: number[] = [];
  /** The tab of each window. */
  subIdx: number[] = [];
  /** A mark of each window. */
  winClose: number[] = [];

  hasWin(window: number): boolean {
    return this.winIds.includes(window);
  }

  getSubIdx(window: number): number {
    return this.subIdx[this.winIds.indexOf(window)] ?? 0;
  }
}
