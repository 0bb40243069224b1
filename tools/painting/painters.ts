import { type ChildProcess, fork } from 'node:child_process';
import { availableParallelism, freemem } from 'node:os';

/** A call of a module's function `paint`. */
export interface PaintTask {
  /** Path of the module. */
  module: string;
  args: readonly unknown[];
}

/** What a painter sends back: the value that `paint` returned, or the text of its error. */
export type PaintAnswer = { result: unknown } | { error: string };

interface WaitingTask extends PaintTask {
  resolve(result: unknown): void;
  reject(error: Error): void;
}

const MAX_PAINTERS = availableParallelism();
/** Bytes of memory that a painter may need. */
const PAINTER_MEMORY = 1.5e9;

/** Draws pictures in several processes at once. All parts of the build share these processes. */
class Painters {
  private readonly waiting: WaitingTask[] = [];
  private readonly idle: ChildProcess[] = [];
  /** Painters that haven't finished their first task. The free memory doesn't show yet how much they will need. */
  private readonly fresh = new Set<ChildProcess>();
  private busyCount = 0;

  /**
   * Calls the function `paint` of a module in the next free process. Returns its result. The arguments and the result
   * are sent as JSON.
   */
  paint<Result = void>(module: string, ...args: unknown[]): Promise<Result> {
    return new Promise((resolve, reject) => {
      this.waiting.push({ module, args, resolve: resolve as (result: unknown) => void, reject });
      this.startWaitingTasks();
    });
  }

  /** Ends all processes that have nothing to do. */
  close(): void {
    for (const painter of this.idle.splice(0)) painter.disconnect();
  }

  private startWaitingTasks(): void {
    while (this.waiting.length > 0) {
      const painter = this.idle.pop() ?? this.startPainter();
      if (!painter) return;
      this.runTask(painter, this.waiting.shift() as WaitingTask);
    }
  }

  /** Starts another process. Returns `null` if there are enough, or if the memory is short. */
  private startPainter(): ChildProcess | null {
    if (!this.hasRoomForPainter()) return null;
    const painter = fork(`${import.meta.dirname}/painter.ts`, { execArgv: ['--import', 'tsx'] });
    this.fresh.add(painter);
    return painter;
  }

  private hasRoomForPainter(): boolean {
    // One painter must work in any case, or the build would never end.
    if (this.busyCount === 0) return true;
    const unclaimedMemory = freemem() - PAINTER_MEMORY * this.fresh.size;
    return this.busyCount < MAX_PAINTERS && unclaimedMemory > PAINTER_MEMORY;
  }

  private runTask(painter: ChildProcess, { module, args, resolve, reject }: WaitingTask): void {
    this.busyCount++;
    const finish = () => {
      painter.removeAllListeners();
      this.fresh.delete(painter);
      this.busyCount--;
    };
    painter.once('message', (answer: PaintAnswer) => {
      this.idle.push(painter);
      finish();
      if ('error' in answer) reject(new Error(answer.error));
      else resolve(answer.result);
      this.startWaitingTasks();
    });
    painter.once('exit', (code, signal) => {
      finish();
      reject(new Error(`painting ${module} ended with ${signal ?? code}`));
      this.startWaitingTasks();
    });
    painter.send({ module, args } satisfies PaintTask);
  }
}

export const painters = new Painters();
