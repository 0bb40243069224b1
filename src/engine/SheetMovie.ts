import { Sprite, Texture } from 'pixi.js';
import { Clock, FrameOrder } from './Clock';
import { guarded } from './guarded';
import { Loader } from './Loader';
import { DEFAULT_INTERVAL, type Sheet } from './Sheet';

/** When a movie shows its next frame. Small, because all of them are looked at every frame. */
interface Beat {
  readonly movie: SheetMovie;
  due: number;
}

/** Fractions of a frame add up: this much early is in time. */
const SLACK_MS = 0.001;

/** All movies that play now, and the milliseconds they have been moved on. */
const playing = new Set<Beat>();
let time = 0;

function advanceAll(delta: number): void {
  time += delta;
  for (const beat of playing) if (beat.due <= time + SLACK_MS) beat.movie.showNext();
}

Clock.onFrame(playing, advanceAll, FrameOrder.movies);

/**
 * Plays the frames of a sheet. Raises 'complete' at the end of every pass, looping or not.
 */
export class SheetMovie extends Sprite {
  private sheet: Sheet | null = null;
  private frames: readonly Texture[] = [];
  private frameIndex = 0;
  private frameMs = DEFAULT_INTERVAL;
  private readonly beat: Beat = { movie: this, due: 0 };
  /** What is left of the frame that a stopped movie shows. */
  private left = DEFAULT_INTERVAL;
  private looping = true;
  /** Address of the sheet that is wanted; an older one that arrives late is ignored. */
  private wanted = '';

  constructor() {
    super(Texture.EMPTY);
  }

  /** Milliseconds a frame shows; may change while playing. */
  get interval(): number {
    return this.frameMs;
  }

  set interval(value: number) {
    const wanted = Math.max(value, 1);
    this.beat.due += wanted - this.frameMs;
    this.left += wanted - this.frameMs;
    this.frameMs = wanted;
  }

  get index(): number {
    return this.frameIndex;
  }

  get count(): number {
    return this.frames.length;
  }

  get playing(): boolean {
    return playing.has(this.beat);
  }

  /** The texture of the frame that shows. */
  get frame(): Texture | undefined {
    return this.frames[this.frameIndex];
  }

  /**
   * Takes the frames of a sheet, within the same call when it is there already. `done` hears of a failure
   * too, so that whoever waits goes on; it doesn't run when another sheet was asked for meanwhile.
   */
  loadSheet(url: string, done?: (ok: boolean) => void): void {
    this.wanted = url;
    Loader.load(
      url,
      (ok) => {
        if (this.wanted !== url || this.destroyed) return;
        const sheet = ok ? Loader.get<Sheet>(url) : undefined;
        if (sheet) this.setSheet(sheet);
        done?.(sheet !== undefined);
      },
      undefined,
      'sheet',
    );
  }

  setSheet(sheet: Sheet): void {
    const { sheet: before } = this;
    sheet.hold();
    this.sheet = sheet;
    this.frames = sheet.textures;
    this.interval = sheet.interval;
    this.show(0);
    before?.letGo();
    this.raise('sheet');
  }

  play(start = 0, loop = true): void {
    this.looping = loop;
    this.show(start);
    this.beat.due = time + this.frameMs;
    if (this.frames.length > 0) playing.add(this.beat);
  }

  /** Goes on from the frame that shows. */
  resume(loop = this.looping): void {
    this.looping = loop;
    if (this.playing || this.frames.length === 0) return;
    this.beat.due = time + this.left;
    playing.add(this.beat);
  }

  stop(): void {
    if (playing.delete(this.beat)) this.left = this.beat.due - time;
  }

  /** Goes on in step with another movie: at the same moment of the same frame. */
  join(leader: SheetMovie): void {
    this.looping = leader.looping;
    this.interval = leader.interval;
    this.beat.due = leader.beat.due;
    this.left = leader.left;
    this.show(leader.frameIndex);
    if (leader.playing && this.frames.length > 0) playing.add(this.beat);
    else playing.delete(this.beat);
  }

  gotoAndStop(index: number): void {
    this.stop();
    this.show(index);
  }

  /** Shows nothing and forgets what it waited for. */
  clear(): void {
    this.stop();
    this.frames = [];
    this.frameIndex = 0;
    this.wanted = '';
    this.texture = Texture.EMPTY;
    this.sheet?.letGo();
    this.sheet = null;
  }

  /** Moves this movie on by itself. */
  advance(delta: number): void {
    this.beat.due -= delta;
    if (this.beat.due <= time + SLACK_MS) this.showNext();
  }

  /** Shows the frame that is due; one that comes late passes over those between. */
  showNext(): void {
    const steps = Math.floor((time - this.beat.due + SLACK_MS) / this.frameMs) + 1;
    this.beat.due += steps * this.frameMs;
    const next = this.frameIndex + steps;
    if (next < this.frames.length) {
      this.show(next);
      return;
    }
    if (this.looping) this.show(next % this.frames.length);
    else {
      this.stop();
      this.show(this.frames.length - 1);
    }
    if (this.hasListener('complete')) guarded(() => this.raise('complete'));
  }

  /** A frame lies somewhere on a large canvas: only its own box counts. */
  override hitTestPoint(stageX: number, stageY: number): boolean {
    const { x, y } = this.fromStage(stageX, stageY);
    const { minX, maxX, minY, maxY } = this.visualBounds;
    return x >= minX && x < maxX && y >= minY && y < maxY;
  }

  override destroy(): void {
    if (!this.destroyed) this.clear();
    super.destroy();
  }

  private show(index: number): void {
    const last = Math.max(this.frames.length - 1, 0);
    this.frameIndex = Math.min(Math.max(Math.trunc(index), 0), last);
    this.texture = this.frames[this.frameIndex] ?? Texture.EMPTY;
  }
}
