import type { MoveType } from '../../core/enums';
import { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';

/**
 * The goal of the own player, and the steps that lead there. The goal is the last entry of the list. Records that are
 * passed to this class return to the pool here; records that it returns belong to the caller.
 */
export class Agenda {
  /** The present goal; empty for none. The object is always the same. */
  readonly targetAction = new ExeActionInfo();
  private readonly actionLists: ExeActionInfo[] = [];
  /** An action that waits for the end of the present step; empty for none. */
  private readonly setNextInfo = new ExeActionInfo();
  /** Whether that action comes before the next step that the player steers. */
  private isUrgent = false;

  /** Number of steps that are left, with the goal. */
  get length(): number {
    return this.actionLists.length;
  }

  get next(): Readonly<ExeActionInfo> | undefined {
    return this.actionLists[0];
  }

  setGoal(record: ExeActionInfo): void {
    this.targetAction.copy(record);
    record.recyle();
  }

  addStep(x: number, y: number, type: MoveType): void {
    this.actionLists.push(ExeActionInfo.step(x, y, type));
  }

  /** Adds the goal as the last entry, after all steps. */
  addGoal(): void {
    this.actionLists.push(this.targetAction);
  }

  /** Adds an entry at the front of the list. */
  putFirst(record: ExeActionInfo): void {
    this.actionLists.unshift(record);
  }

  /** Removes the first entry and returns it. */
  takeNext(): ExeActionInfo | undefined {
    return this.actionLists.shift();
  }

  /** Whether one of the steps ends on a cell. */
  passes(x: number, y: number): boolean {
    return this.actionLists.some(({ tx, ty }) => tx === x && ty === y);
  }

  clearSteps(): void {
    for (const record of this.actionLists.splice(0)) record.recyle();
  }

  /** Forgets the goal, all steps and the waiting action. */
  clear(): void {
    this.targetAction.reset();
    this.clearSteps();
    this.forgetDelayed();
  }

  /** Lets an action wait for the end of the present step. It replaces one that waits already. */
  delay(record: ExeActionInfo, isUrgent = false): void {
    this.setNextInfo.copy(record);
    this.isUrgent = isUrgent;
    record.recyle();
  }

  get hasUrgentAction(): boolean {
    return this.isUrgent && !this.setNextInfo.isEmpty;
  }

  /** Removes the waiting action and returns it; null if none waits. */
  takeDelayed(): ExeActionInfo | null {
    const { setNextInfo } = this;
    const copy = setNextInfo.isEmpty ? null : ExeActionInfo.getNewInfo().copy(setNextInfo);
    setNextInfo.reset();
    return copy;
  }

  forgetDelayed(): void {
    this.setNextInfo.reset();
  }
}
