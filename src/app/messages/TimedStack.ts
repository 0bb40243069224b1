import { TimerManager } from '../../core/TimerManager';
import { Clock, DisplayNode } from '../../engine';

const TICK_MS = 100;
const LIFE_MS = 6000;
const LINE_HEIGHT = 25;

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
export class TimedStack<T extends DisplayNode> extends DisplayNode {
  private lines: { line: T; end: number }[] = [];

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
    this.lines.push({ line, end: Clock.now + LIFE_MS });
    for (const { line: old } of this.lines.splice(0, this.lines.length - limit)) this.drop(old);
  }

  private tick(): void {
    const { base = 0, onShow } = this.options;
    const old = this.lines.filter(({ end }) => end <= Clock.now);
    this.lines = this.lines.filter(({ end }) => end > Clock.now);
    for (const { line } of old) this.drop(line);
    this.lines.forEach(({ line }, i) => {
      line.y = base - LINE_HEIGHT * (this.lines.length - i);
      if (line.parent === this) return;
      this.addChild(line);
      onShow?.(line);
    });
    if (this.lines.length === 0) TimerManager.clear(this, this.tick);
  }

  private drop(line: T): void {
    line.removeSelf();
    this.options.onRemove(line);
  }
}
