import { reportCaught } from './runSafely';

/** The steps of a frame, in the order in which they run. */
export const FrameOrder = { timers: 0, tweens: 1, movies: 2, logic: 3, beforeRender: 4, render: 5 } as const;

interface FrameHandler {
  owner: object;
  run: (delta: number) => void;
  order: number;
}

const FRAME_MS = 1000 / 60;
/** A frame may come this much too early, because the frames of a 60 Hz display aren't quite regular. */
const EARLY_MS = 2;
/** The most time that a frame can count. The real pause is longer when the computer was asleep. */
const LONGEST_FRAME_MS = 60_000;

/**
 * The client's frame loop. It runs at most 60 times a second, however fast the display is. It also runs while the page
 * is hidden: then a worker drives it, because browsers stop the animation frames of hidden pages and slow down their
 * timers.
 */
class ClockService {
  /** Number of the current frame. */
  frame = 0;
  /** Milliseconds that the loop has run. Changes of the system's clock don't affect it. */
  now = 0;
  /** Milliseconds between the last frame and this one. */
  delta = 0;

  private handlers: FrameHandler[] = [];
  /** When the last frame ran, in the browser's time. */
  private last = 0;
  /** When the next frame is due, in the browser's time. */
  private due = 0;
  private running = false;
  /** Drives the loop while the page is hidden. */
  private hiddenTimer: { stop(): void } | null = null;

  /** Calls `run` on `owner` every frame until `offFrame`. The same pair is added only once. */
  onFrame(owner: object, run: (delta: number) => void, order: number = FrameOrder.logic): void {
    if (this.handlers.some((handler) => handler.owner === owner && handler.run === run)) return;
    const index = this.handlers.findIndex((handler) => handler.order > order);
    // The list is copied, because a frame may be going through the old one.
    const next = [...this.handlers];
    next.splice(index < 0 ? next.length : index, 0, { owner, run, order });
    this.handlers = next;
  }

  offFrame(owner: object, run: (delta: number) => void): void {
    this.handlers = this.handlers.filter((handler) => handler.owner !== owner || handler.run !== run);
  }

  /** Starts the loop in a page. */
  start(): void {
    if (this.running) return;
    this.running = true;
    this.last = performance.now();
    const onAnimationFrame = () => {
      requestAnimationFrame(onAnimationFrame);
      if (!document.hidden) this.tick();
    };
    requestAnimationFrame(onAnimationFrame);
    const onVisibility = () => {
      this.hiddenTimer?.stop();
      this.hiddenTimer = document.hidden ? startWorkerTimer(FRAME_MS, () => this.tick()) : null;
    };
    document.addEventListener('visibilitychange', onVisibility);
    onVisibility();
  }

  /** Runs all frames of a period at once; for tests. */
  step(milliseconds = FRAME_MS): void {
    let left = milliseconds;
    while (left > 0.001) {
      const delta = Math.min(FRAME_MS, left);
      left -= delta;
      this.run(delta);
    }
  }

  /** Runs a frame if it is due. */
  private tick(): void {
    const now = performance.now();
    if (now < this.due - EARLY_MS) return;
    // The next frame is due one interval after this one was due, not after it came. Otherwise a display with 75 or 100
    // Hz would skip too many frames.
    this.due = Math.max(this.due + FRAME_MS, now);
    const delta = now - this.last;
    this.last = now;
    this.run(Math.min(delta, LONGEST_FRAME_MS));
  }

  private run(delta: number): void {
    this.frame++;
    this.now += delta;
    this.delta = delta;
    const { handlers } = this;
    for (const handler of handlers) {
      // An earlier handler may have removed this one during the frame.
      if (handlers !== this.handlers && !this.handlers.includes(handler)) continue;
      try {
        handler.run.call(handler.owner, delta);
      } catch (error) {
        reportCaught(error);
      }
    }
  }
}

/** Calls `run` at a fixed interval, also in hidden pages: browsers don't slow down the timers of a worker. */
function startWorkerTimer(milliseconds: number, run: () => void): { stop(): void } {
  const source = `setInterval(() => postMessage(0), ${milliseconds})`;
  const address = URL.createObjectURL(new Blob([source], { type: 'text/javascript' }));
  try {
    const worker = new Worker(address);
    worker.onmessage = run;
    return { stop: () => worker.terminate() };
  } catch {
    const timer = setInterval(run, milliseconds);
    return { stop: () => clearInterval(timer) };
  } finally {
    URL.revokeObjectURL(address);
  }
}

export const Clock = new ClockService();
