import { Loader } from './Loader';

interface Playing {
  element: HTMLAudioElement;
  /** Passes left; endless below 0. */
  left: number;
}

/** Phones refuse to play after some forty elements. */
const MOST_ELEMENTS = 30;

/** Plays sounds by address. Browsers allow the first only after the player has clicked or typed. */
class SoundService {
  private volumeValue = 1;
  private readonly playing = new Map<string, Playing>();
  /** One for each address, the one asked for last at the end. */
  private readonly elements = new Map<string, HTMLAudioElement>();
  private waiting = false;

  get volume(): number {
    return this.volumeValue;
  }

  /** 0 to 1. Phones with one loudness for all know only on and off: at 0 nothing plays. */
  set volume(value: number) {
    const wasSilent = this.isSilent;
    this.volumeValue = Math.min(Math.max(value, 0), 1);
    for (const [url, entry] of [...this.playing]) {
      entry.element.volume = this.volumeValue;
      if (this.isSilent) this.hush(url, entry);
      else if (wasSilent) this.begin(entry);
    }
  }

  /** Plays that many times; 0 goes on until stopped, and isn't begun anew by who asks again. */
  play(url: string, loops = 1): void {
    if (typeof Audio === 'undefined') return;
    const playing = this.playing.get(url);
    if (loops === 0 && playing && playing.left < 0) return;
    const entry: Playing = { element: this.elementOf(url), left: loops === 0 ? -1 : loops };
    entry.element.volume = this.volumeValue;
    this.playing.set(url, entry);
    if (this.isSilent) this.hush(url, entry);
    else this.begin(entry);
  }

  stop(url: string): void {
    this.playing.get(url)?.element.pause();
    this.playing.delete(url);
  }

  stopAll(): void {
    for (const url of [...this.playing.keys()]) this.stop(url);
  }

  /** Stops a sound and forgets it. */
  release(url: string): void {
    this.stop(url);
    this.elements.get(url)?.removeAttribute('src');
    this.elements.delete(url);
  }

  private get isSilent(): boolean {
    return this.volumeValue === 0;
  }

  /** What goes on until it is stopped waits for the sound to be switched on; all else is over. */
  private hush(url: string, { element, left }: Playing): void {
    if (left < 0) element.pause();
    else this.stop(url);
  }

  private elementOf(url: string): HTMLAudioElement {
    const element = this.elements.get(url) ?? this.makeElement(url);
    this.elements.delete(url);
    this.elements.set(url, element);
    return element;
  }

  /** In the place of the one that was heard longest ago, when there are many. */
  private makeElement(url: string): HTMLAudioElement {
    const oldest = [...this.elements.keys()].find((one) => !this.playing.has(one));
    if (this.elements.size >= MOST_ELEMENTS && oldest !== undefined) this.release(oldest);
    const element = new Audio(Loader.resolve(url));
    element.addEventListener('ended', () => {
      const entry = this.playing.get(url);
      if (!entry) return;
      if (entry.left > 0) entry.left--;
      if (entry.left === 0) this.stop(url);
      else this.begin(entry);
    });
    element.addEventListener('error', () => this.release(url));
    return element;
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
      if (this.isSilent) return;
      for (const { element } of this.playing.values()) void element.play().catch(() => {});
    };
    addEventListener('pointerdown', retry);
    addEventListener('keydown', retry);
  }
}

export const Sound = new SoundService();
