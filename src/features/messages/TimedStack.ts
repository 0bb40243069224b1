import { TimerManager } from '../../core/TimerManager';
import { DisplayNode } from '../../engine';

const UPDATE_MS = 100;
const LINE_HEIGHT = 25;

/** A message that knows whether it must still be shown. */
interface TimedLine extends DisplayNode {
  /** Whether the message must still be shown. */
  readonly isShow: boolean;
}

interface StackOptions<T> {
  /** At most this number of messages is visible. If there are more, the oldest one is removed. */
  limit: number;
  /** The y position of the lower edge of the newest message, in pixels. */
  base?: number;
  /** If this is set, a new message appears immediately at this y position. Otherwise it appears at the next update. */
  entryY?: number;
  /** Called when a message has appeared at an update. */
  onShow?: (line: T) => void;
  onRemove: (line: T) => void;
}

/** A column of messages with the newest one at the bottom. Each message disappears when its time is over. */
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
    if (this.lines.length === 0) TimerManager.loop(UPDATE_MS, this, this.update);
    this.lines.push(line);
    const surplus = this.lines.length - limit;
    if (surplus > 0) {
      for (const oldLine of this.lines.splice(0, surplus)) this.remove(oldLine);
    }
  }

  private update(): void {
    const { base = 0, onShow } = this.options;
    const oldLines = this.lines.filter((line) => !line.isShow);
    this.lines = this.lines.filter((line) => line.isShow);
    for (const line of oldLines) this.remove(line);
    for (const [i, line] of this.lines.entries()) {
      line.y = base - LINE_HEIGHT * (this.lines.length - i);
      if (line.parent === this) continue;
      this.addChild(line);
      onShow?.(line);
    }
    if (this.lines.length === 0) TimerManager.clear(this, this.update);
  }

  private remove(line: T): void {
    line.removeSelf();
    this.options.onRemove(line);
  }
}
