import type { MoveType } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';

/**
 * What the own player is after, and what leads there: steps, and the goal itself as the last thing to do. Records
 * that are handed to it go back to the pool here, unless `take` hands them on.
 */
export class Agenda {
  /** What the player is after now; empty for nothing. It is refilled, never replaced. */
  readonly targetAction = new ExeActionInfo();
  private readonly actionLists: ExeActionInfo[] = [];
  /** What the player will be after on another scene, and on which. */
  private readonly sceneAction = new ExeActionInfo();
  private nextScene = 0;
  /** Asked for during a step: it begins when that is over. */
  private readonly setNextInfo = new ExeActionInfo();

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

  /** The player is after nothing here any more. */
  clear(): void {
    this.targetAction.reset();
    this.dropWay();
  }

  /** Keeps something for another scene, or for this one when it is there. */
  keep(record: ExeActionInfo, scene: number): void {
    this.sceneAction.copy(record);
    this.nextScene = scene;
  }

  forgetKept(): void {
    this.sceneAction.reset();
  }

  /** What was kept for this scene; nothing when the player has come by another way than he had set out on. */
  takeKept(): ExeActionInfo | null {
    if (this.nextScene !== GConst.curSceneId) this.forgetKept();
    return empty(this.sceneAction);
  }

  delay(record: ExeActionInfo): void {
    this.setNextInfo.copy(record);
    record.recyle();
  }

  takeDelayed(): ExeActionInfo | null {
    return empty(this.setNextInfo);
  }

  forgetDelayed(): void {
    this.setNextInfo.reset();
  }
}

/** Hands on what a record says. */
function empty(record: ExeActionInfo): ExeActionInfo | null {
  const copy = record.isEmpty ? null : ExeActionInfo.getNewInfo().copy(record);
  record.reset();
  return copy;
}
