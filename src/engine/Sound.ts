interface Playing {
  element: HTMLAudioElement;
  /** Passes left; endless below 0. */
  left: number;
}

/** Plays sounds by address. Browsers allow the first only after the player has clicked or typed. */
class SoundService {
  private volumeValue = 1;
  private readonly playing = new Map<string, Playing>();
  private waiting = false;

  get volume(): number {
    return this.volumeValue;
  }

  /** 0 to 1. */
  set volume(value: number) {
    this.volumeValue = Math.min(Math.max(value, 0), 1);
    for (const { element } of this.playing.values()) element.volume = this.volumeValue;
  }

  /** Plays that many times; 0 goes on until stopped. */
  play(url: string, loops = 1): void {
    if (typeof Audio === 'undefined') return;
    this.stop(url);
    const element = new Audio(url);
    element.volume = this.volumeValue;
    const entry: Playing = { element, left: loops === 0 ? -1 : loops };
    this.playing.set(url, entry);
    element.addEventListener('ended', () => {
      if (entry.left > 0) entry.left--;
      if (entry.left === 0) this.release(url);
      else this.begin(entry);
    });
    element.addEventListener('error', () => this.release(url));
    this.begin(entry);
  }

  stop(url: string): void {
    this.release(url);
  }

  stopAll(): void {
    for (const url of [...this.playing.keys()]) this.release(url);
  }

  release(url: string): void {
    const entry = this.playing.get(url);
    if (!entry) return;
    this.playing.delete(url);
    entry.element.pause();
    entry.element.removeAttribute('src');
  }

  private begin(entry: Playing): void {
    entry.element.currentTime = 0;
    entry.element.play().catch(() => this.waitForGesture());
  }

  private waitForGesture(): void {
    if (this.waiting) return;
    this.waiting = true;
    const retry = () => {
      removeEventListener('pointerdown', retry);
      removeEventListener('keydown', retry);
      this.waiting = false;
      for (const { element } of this.playing.values()) void element.play().catch(() => {});
    };
    addEventListener('pointerdown', retry);
    addEventListener('keydown', retry);
  }
}

export const Sound = new SoundService();
