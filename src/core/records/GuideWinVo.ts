/** The windows at which a guide points, and a tab in each of them. All lists have one entry for each window. */
export class GuideWinVo {
  /** The state of the main task to which the guide belongs. */
  taskState = 0;
  winIds: number[] = [];
  /** The tab in each of the windows. */
  subIdx: number[] = [];
  winClose: number[] = [];

  hasWin(window: number): boolean {
    return this.winIds.includes(window);
  }

  /** Returns the tab of a window; 0 if the guide doesn't point at that window. */
  getSubIdx(window: number): number {
    return this.subIdx[this.winIds.indexOf(window)] ?? 0;
  }
}
