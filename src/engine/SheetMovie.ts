import { Sprite, Texture } from 'pixi.js';
import { Clock, FrameOrder } from './Clock';
import { Loader } from './Loader';
import { runSafely } from './runSafely';
import { DEFAULT_INTERVAL, type Sheet } from './Sheet';

/** When a movie shows its next frame. A small object of its own, because all of them are checked every frame. */
interface Schedule {
  readonly movie: SheetMovie;
  /** The value of `time` at which the next frame is due. */
  due: number;
}

/** Sums of fractions aren't exact: a frame that is due within this time is shown now. */
const TOLERANCE_MS = 0.001;

/** The schedules of all movies that play now. */
const playing = new Set<Schedule>();
/** Milliseconds that movies have played since the client started. */
let time = 0;

function advanceAll(delta: number): void {
  time += delta;
  for (const schedule of playing) {
    if (schedule.due <= time + TOLERANCE_MS) schedule.movie.showNext();
  }
}

Clock.onFrame(playing, advanceAll, FrameOrder.movies);

/** Plays the frames of a sprite sheet. Raises 'complete' after each pass, also when it starts again. */
export class SheetMovie extends Sprite {
  private sheet: Sheet | null = null;
  private frames: readonly Texture[] = [];
  private frameIndex = 0;
  private frameMs = DEFAULT_INTERVAL;
  private readonly schedule: Schedule = { movie: this, due: 0 };
  /** How much longer the current frame shows when a stopped movie resumes. */
  private remainingMs = DEFAULT_INTERVAL;
  private looping = true;
  /** Address of the sheet that was requested last. Older ones that arrive late are ignored. */
  private wantedUrl = '';

  constructor() {
    super(Texture.EMPTY);
  }

  /** Milliseconds per frame. It may change while the movie plays. */
  get interval(): number {
    return this.frameMs;
  }

  set interval(value: number) {
    const interval = Math.max(value, 1);
    this.schedule.due += interval - this.frameMs;
    this.remainingMs += interval - this.frameMs;
    this.frameMs = interval;
  }

  /** Number of the current frame, from 0. */
  get index(): number {
    return this.frameIndex;
  }

  /** Number of frames; 0 without a sheet. */
  get count(): number {
    return this.frames.length;
  }

  get playing(): boolean {
    return playing.has(this.schedule);
  }

  /** Texture of the current frame. */
  get frame(): Texture | undefined {
    return this.frames[this.frameIndex];
  }

  /**
   * Loads a sheet and shows it; within the call if it was loaded before. `done` runs after a failure, too, but not if
   * another sheet was requested meanwhile.
   */
  loadSheet(url: string, done?: (ok: boolean) => void): void {
    this.wantedUrl = url;
    const isWanted = () => this.wantedUrl === url && !this.destroyed;
    const onLoaded = (ok: boolean) => {
      if (!isWanted()) return;
      const sheet = ok ? Loader.get<Sheet>(url) : undefined;
      if (sheet) this.setSheet(sheet);
      done?.(sheet !== undefined);
    };
    Loader.load(url, { type: 'sheet', done: onLoaded, isWanted });
  }

  /** Shows the first frame of a sheet. Raises 'sheet'. */
  setSheet(sheet: Sheet): void {
    const before = this.sheet;
    sheet.addUser();
    this.sheet = sheet;
    this.frames = sheet.textures;
    this.interval = sheet.interval;
    this.show(0);
    before?.removeUser();
    this.raise('sheet');
  }

  play(start = 0, loop = true): void {
    this.looping = loop;
    this.show(start);
    this.schedule.due = time + this.frameMs;
    if (this.frames.length > 0) playing.add(this.schedule);
  }

  /** Continues a stopped movie at the current frame. */
  resume(loop = this.looping): void {
    this.looping = loop;
    if (this.playing || this.frames.length === 0) return;
    this.schedule.due = time + this.remainingMs;
    playing.add(this.schedule);
  }

  stop(): void {
    if (playing.delete(this.schedule)) this.remainingMs = this.schedule.due - time;
  }

  /** Continues in step with another movie: both change their frames at the same moments. */
  syncWith(leader: SheetMovie): void {
    this.looping = leader.looping;
    this.interval = leader.interval;
    this.schedule.due = leader.schedule.due;
    this.remainingMs = leader.remainingMs;
    this.show(leader.frameIndex);
    if (leader.playing && this.frames.length > 0) playing.add(this.schedule);
    else playing.delete(this.schedule);
  }

  gotoAndStop(index: number): void {
    this.stop();
    this.show(index);
  }

  /** Releases the sheet and shows nothing. A sheet that is still loading won't be shown. */
  clear(): void {
    this.stop();
    this.frames = [];
    this.frameIndex = 0;
    this.wantedUrl = '';
    this.texture = Texture.EMPTY;
    this.sheet?.removeUser();
    this.sheet = null;
  }

  /** Moves only this movie forward, by a number of milliseconds. */
  advance(delta: number): void {
    this.schedule.due -= delta;
    if (this.schedule.due <= time + TOLERANCE_MS) this.showNext();
  }

  /** Shows the frame that is due now. Frames whose time has already passed are skipped. */
  showNext(): void {
    const steps = Math.floor((time - this.schedule.due + TOLERANCE_MS) / this.frameMs) + 1;
    this.schedule.due += steps * this.frameMs;
    const next = this.frameIndex + steps;
    if (next < this.frames.length) {
      this.show(next);
      return;
    }
    if (this.looping) {
      this.show(next % this.frames.length);
    } else {
      this.stop();
      this.show(this.frames.length - 1);
    }
    if (this.hasListener('complete')) runSafely(() => this.raise('complete'));
  }

  /** Tests the visible part of the frame, without the empty borders of its original picture. */
  override hitTestPoint(stageX: number, stageY: number): boolean {
    const { x, y } = this.fromStage(stageX, stageY);
    const { minX, maxX, minY, maxY } = this.visualBounds;
    return x >= minX && x < maxX && y >= minY && y < maxY;
  }

  override destroy(): void {
    if (!this.destroyed) this.clear();
    super.destroy();
  }

  /** Shows a frame. Numbers beyond the first or last frame mean that frame. */
  private show(index: number): void {
    const last = Math.max(this.frames.length - 1, 0);
    this.frameIndex = Math.min(Math.max(Math.trunc(index), 0), last);
    this.texture = this.frames[this.frameIndex] ?? Texture.EMPTY;
  }
}
