import type { MoveType } from '../../core/enums';
import { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';

/**
 * What the own player is after, and what leads there: steps, and the goal itself as the last thing to do. Records
 * that are handed to it go back to the pool here, unless `take` hands them on.
 */
export class Agenda {
  /** What the player is after now; empty for nothing. It is refilled, never replaced. */
  readonly targetAction = new ExeActionInfo();
  private readonly actionLists: ExeActionInfo[] = [];
  /** Asked for during a step: it begins when that is over. */
  private readonly setNextInfo = new ExeActionInfo();
  private isUrgent = false;

  /** How much is left to do, the goal included. */
  get length(): number {
    return this.actionLists.length;
  }

  get next(): Readonly<ExeActionInfo> | undefined {
    return this.actionLists[0];
  }

  /** Sets out for something. */
  begin(record: ExeActionInfo): void {
    this.targetAction.copy(record);
    record.recyle();
  }

  addStep(x: number, y: number, type: MoveType): void {
    this.actionLists.push(ExeActionInfo.step(x, y, type));
  }

  /** The way is known: at its end the goal is done. */
  addGoal(): void {
    this.actionLists.push(this.targetAction);
  }

  /** To be done before all else. */
  putFirst(record: ExeActionInfo): void {
    this.actionLists.unshift(record);
  }

  /** The next thing to do; it belongs to the caller now. */
  take(): ExeActionInfo | undefined {
    return this.actionLists.shift();
  }

  /** Whether the way leads over a cell. */
  passes(x: number, y: number): boolean {
    return this.actionLists.some(({ tx, ty }) => tx === x && ty === y);
  }

  dropWay(): void {
    for (const record of this.actionLists.splice(0)) record.recyle();
  }

  /** The player is after nothing any more. */
  clear(): void {
    this.targetAction.reset();
    this.dropWay();
    this.forgetDelayed();
  }

  /** What is urgent comes before the next step that the player steers. */
  delay(record: ExeActionInfo, isUrgent = false): void {
    this.setNextInfo.copy(record);
    this.isUrgent = isUrgent;
    record.recyle();
  }

  get hasUrgent(): boolean {
    return this.isUrgent && !this.setNextInfo.isEmpty;
  }

  /** What was asked for during the step, if anything; it belongs to the caller now. */
  takeDelayed(): ExeActionInfo | null {
    const { setNextInfo: delayed } = this;
    const copy = delayed.isEmpty ? null : ExeActionInfo.getNewInfo().copy(delayed);
    delayed.reset();
    return copy;
  }

  forgetDelayed(): void {
    this.setNextInfo.reset();
  }
}
