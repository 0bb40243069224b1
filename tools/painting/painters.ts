import { type ChildProcess, fork } from 'node:child_process';
import { availableParallelism, freemem } from 'node:os';

/** A module that exports `paint`, and what to call it with. */
export interface PaintTask {
  module: string;
  args: readonly unknown[];
}

/** What a painter answers: what `paint` returned, or why it failed. */
export type PaintAnswer = { result: unknown } | { error: string };

interface Waiting extends PaintTask {
  done(result: unknown): void;
  fail(error: Error): void;
}

const MOST = availableParallelism();
/** Memory that must be free for one more painter. */
const ROOM = 1.5e9;

/** Processes that draw pictures side by side, for all steps of a build. */
class Painters {
  private readonly waiting: Waiting[] = [];
  private readonly idle: ChildProcess[] = [];
  /** Those at their first task, who still take their memory. */
  private readonly fresh = new Set<ChildProcess>();
  private atWork = 0;

  /** Calls `paint` of a module in the next process that is free; arguments and result travel as JSON. */
  paint<Result = void>(module: string, ...args: unknown[]): Promise<Result> {
    return new Promise((done, fail) => {
      this.waiting.push({ module, args, done: done as (result: unknown) => void, fail });
      this.next();
    });
  }

  /** Sends everybody home who has nothing to do. */
  close(): void {
    for (const painter of this.idle.splice(0)) painter.disconnect();
  }

  private next(): void {
    while (this.waiting.length > 0) {
      const room = freemem() - ROOM * this.fresh.size;
      const mayGrow = this.atWork === 0 || (this.atWork < MOST && room > ROOM);
      const painter = this.idle.pop() ?? (mayGrow ? this.hire() : null);
      if (!painter) return;
      this.give(painter, this.waiting.shift() as Waiting);
    }
  }

  private hire(): ChildProcess {
    const painter = fork(`${import.meta.dirname}/painter.ts`, { execArgv: ['--import', 'tsx'] });
    this.fresh.add(painter);
    return painter;
  }

  private give(painter: ChildProcess, { module, args, done, fail }: Waiting): void {
    this.atWork++;
    const end = (settle: () => void) => {
      painter.removeAllListeners();
      this.fresh.delete(painter);
      this.atWork--;
      settle();
      this.next();
    };
    painter.once('message', (answer: PaintAnswer) => {
      this.idle.push(painter);
      end(() => ('error' in answer ? fail(new Error(answer.error)) : done(answer.result)));
    });
    painter.once('exit', (code, signal) =>
      end(() => fail(new Error(`painting ${module} ended with ${signal ?? code}`))),
    );
    painter.send({ module, args } satisfies PaintTask);
  }
}

export const painters = new Painters();
