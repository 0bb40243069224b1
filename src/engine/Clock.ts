/** Steps of a frame, in the order in which they run. */
export const FrameOrder = { timers: 0, tweens: 1, movies: 2, logic: 3, beforeRender: 4, render: 5 } as const;

interface FrameHandler {
  owner: object;
  run: (delta: number) => void;
  order: number;
}

const FRAME_MS = 1000 / 60;
/** How much too early a frame may come: those of a display of 60 Hz aren't quite even. */
const EARLY_MS = 2;
/** A frame that comes later than this counts no more: the page slept. */
const LONGEST_FRAME_MS = 60_000;

/**
 * The client's one frame loop: 60 frames a second at most, however many the display has, counted, each with the
 * milliseconds since the last. It goes on while the page is hidden, driven by a worker, because browsers stop a
 * hidden page's animation frames and let its timers run once a minute.
 */
class ClockService {
  /** Number of the current frame. */
  frame = 0;
  /** Milliseconds the loop has run, steady whatever the system's clock does. */
  now = 0;
  delta = 0;

  private handlers: FrameHandler[] = [];
  private last = 0;
  /** When the next frame is due. */
  private due = 0;
  private running = false;
  private hiddenTimer: { stop(): void } | null = null;

  /** Calls `run` on `owner` every frame until taken off. */
  onFrame(owner: object, run: (delta: number) => void, order: number = FrameOrder.logic): void {
    if (this.handlers.some((one) => one.owner === owner && one.run === run)) return;
    const at = this.handlers.findIndex((one) => one.order > order);
    const next = [...this.handlers];
    next.splice(at < 0 ? next.length : at, 0, { owner, run, order });
    this.handlers = next;
  }

  offFrame(owner: object, run: (delta: number) => void): void {
    this.handlers = this.handlers.filter((one) => one.owner !== owner || one.run !== run);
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
      this.hiddenTimer = document.hidden ? steadyTimer(FRAME_MS, () => this.tick()) : null;
    };
    document.addEventListener('visibilitychange', onVisibility);
    onVisibility();
  }

  /** Runs the frames of that many milliseconds at once. */
  step(milliseconds = FRAME_MS): void {
    let left = milliseconds;
    while (left > 0.001) {
      const delta = Math.min(FRAME_MS, left);
      left -= delta;
      this.run(delta);
    }
  }

  private tick(): void {
    const now = performance.now();
    if (now < this.due - EARLY_MS) return;
    // Counted from when it was due, not from when it came: else a faster display would leave out too many.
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
    for (const one of handlers) {
      // Taken off by an earlier step of this frame.
      if (handlers !== this.handlers && !this.handlers.includes(one)) continue;
      try {
        one.run.call(one.owner, delta);
      } catch (error) {
        console.error(error);
      }
    }
  }
}

/** A timer that browsers don't slow down in hidden pages: a worker's. */
function steadyTimer(milliseconds: number, run: () => void): { stop(): void } {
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
