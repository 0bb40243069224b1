/** What the GM window asks of other features; each that is there brings its own. */
export const gmTools = {
  sendLine(_line: string): void {},
  drawGrid(_on: boolean): void {},
  showStatistics(_on: boolean): void {},
  /** The own player is free for the next action. */
  actionDone(): void {},
  callTeam(): void {},
};
