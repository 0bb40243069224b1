import { TimerManager } from '../../core/TimerManager';
import { DisplayNode } from '../../engine';

const TICK_MS = 100;
const LINE_HEIGHT = 25;

/** Something to read that knows when its time is over. */
interface TimedLine extends DisplayNode {
  readonly isShow: boolean;
}

interface StackOptions<T> {
  limit: number;
  /** Height from which the lines go up. */
  base?: number;
  /** A line shows here at once, not only with the next tick. */
  entryY?: number;
  onShow?: (line: T) => void;
  onRemove: (line: T) => void;
}

/** Lines that stand above each other, the newest at the bottom, and go after some seconds. */
export class TimedStack<T extends TimedLine> extends DisplayNode {
  private lines: T[] = [];

  constructor(private readonly options: StackOptions<T>) {
    super();
    this.touchable = false;
  }

  push(line: T): void {
    const { limit, entryY } = this.options;
    if (entryY !== undefined) {
      line.y = entryY;
      this.addChild(line);
    }
    if (this.lines.length === 0) TimerManager.loop(TICK_MS, this, this.tick);
    this.lines.push(line);
    for (const old of this.lines.splice(0, this.lines.length - limit)) this.drop(old);
  }

  private tick(): void {
    const { base = 0, onShow } = this.options;
    const old = this.lines.filter((line) => !line.isShow);
    this.lines = this.lines.filter((line) => line.isShow);
    for (const line of old) this.drop(line);
    for (const [i, line] of this.lines.entries()) {
      line.y = base - LINE_HEIGHT * (this.lines.length - i);
      if (line.parent === this) continue;
      this.addChild(line);
      onShow?.(line);
    }
    if (this.lines.length === 0) TimerManager.clear(this, this.tick);
  }

  private drop(line: T): void {
    line.removeSelf();
    this.options.onRemove(line);
  }
}
