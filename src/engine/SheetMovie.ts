import { Sprite, Texture } from 'pixi.js';
import { Clock, FrameOrder } from './Clock';
import { guarded } from './guarded';
import { Loader } from './Loader';
import { DEFAULT_INTERVAL, type Sheet } from './Sheet';

/** All movies that play now, moved on by one step of the frame. */
const playing = new Set<SheetMovie>();

function advanceAll(delta: number): void {
  for (const movie of playing) {
    // One that its end handler starts again stands in the set anew, and has had its time already.
    if (movie.movedAt === Clock.frame) continue;
    movie.movedAt = Clock.frame;
    movie.advance(delta);
  }
}

Clock.onFrame(playing, advanceAll, FrameOrder.movies);

/**
 * Plays the frames of a sheet. Raises 'complete' at the end of every pass, looping or not.
 */
export class SheetMovie extends Sprite {
  /** Milliseconds a frame shows; may change while playing. */
  interval = DEFAULT_INTERVAL;
  /** Address of the sheet that shows. */
  key = '';
  /** The frame of the clock that moved it last. */
  movedAt = -1;

  private frames: readonly Texture[] = [];
  private frameIndex = 0;
  private elapsed = 0;
  private looping = true;
  /** Address of the sheet that is wanted; an older one that arrives late is ignored. */
  private wanted = '';

  constructor() {
    super(Texture.EMPTY);
  }

  static hasFrames(url: string): boolean {
    return Loader.has(url);
  }

  static dropFrames(url: string): void {
    Loader.unload(url);
  }

  get index(): number {
    return this.frameIndex;
  }

  get count(): number {
    return this.frames.length;
  }

  get playing(): boolean {
    return playing.has(this);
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
        if (sheet) this.setSheet(sheet, url);
        done?.(sheet !== undefined);
      },
      undefined,
      'sheet',
    );
  }

  setSheet(sheet: Sheet, key = ''): void {
    this.frames = sheet.textures;
    this.interval = sheet.interval;
    this.key = key;
    this.show(0);
  }

  play(start = 0, loop = true): void {
    this.looping = loop;
    this.elapsed = 0;
    this.show(start);
    if (this.frames.length > 0) playing.add(this);
  }

  /** Goes on from the frame that shows. */
  resume(loop = this.looping): void {
    this.looping = loop;
    if (this.frames.length > 0) playing.add(this);
  }

  stop(): void {
    playing.delete(this);
  }

  /** Goes on in step with another movie: at the same moment of the same frame. */
  join(leader: SheetMovie): void {
    this.looping = leader.looping;
    this.interval = leader.interval;
    this.elapsed = leader.elapsed;
    this.movedAt = leader.movedAt;
    this.show(leader.frameIndex);
    if (leader.playing && this.frames.length > 0) playing.add(this);
    else playing.delete(this);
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
    this.key = '';
    this.wanted = '';
    this.texture = Texture.EMPTY;
  }

  advance(delta: number): void {
    this.elapsed += delta;
    if (this.elapsed < this.interval) return;
    const interval = Math.max(this.interval, 1);
    const steps = Math.floor(this.elapsed / interval);
    this.elapsed -= steps * interval;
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

  override destroy(): void {
    this.stop();
    this.wanted = '';
    super.destroy();
  }

  private show(index: number): void {
    const last = Math.max(this.frames.length - 1, 0);
    this.frameIndex = Math.min(Math.max(Math.trunc(index), 0), last);
    this.texture = this.frames[this.frameIndex] ?? Texture.EMPTY;
  }
}
