import { Loader } from './Loader';

interface Playing {
  element: HTMLAudioElement;
  /** How many times the sound still plays, this one included; `ENDLESS` until it is stopped. */
  left: number;
}

const ENDLESS = -1;

/** Phones refuse to play sounds after about forty audio elements. */
const MAX_ELEMENTS = 30;

/** Plays sounds by address. Browsers allow no sound before the player's first click or key press. */
class SoundService {
  private volumeValue = 1;
  private readonly playing = new Map<string, Playing>();
  /** The audio element of each address. The one that was used last is at the end. */
  private readonly elements = new Map<string, HTMLAudioElement>();
  /** Whether sounds wait for the player's first click or key press. */
  private waiting = false;

  get volume(): number {
    return this.volumeValue;
  }

  /** Volume from 0 to 1. At 0 all sounds stop, because some phones ignore the volume of a page. */
  set volume(value: number) {
    const wasSilent = this.isSilent;
    this.volumeValue = Math.min(Math.max(value, 0), 1);
    for (const [url, entry] of [...this.playing]) {
      entry.element.volume = this.volumeValue;
      if (this.isSilent) this.silence(url, entry);
      else if (wasSilent) this.start(entry);
    }
  }

  /** Plays a sound `loops` times; 0 for endless. An endless sound that already plays goes on. */
  play(url: string, loops = 1): void {
    if (typeof Audio === 'undefined' || Loader.isMissing(url)) return;
    const playing = this.playing.get(url);
    const isEndless = loops === 0;
    if (isEndless && playing && playing.left < 0) return;
    const entry: Playing = { element: this.elementOf(url), left: isEndless ? ENDLESS : loops };
    entry.element.volume = this.volumeValue;
    this.playing.set(url, entry);
    if (this.isSilent) this.silence(url, entry);
    else this.start(entry);
  }

  stop(url: string): void {
    this.playing.get(url)?.element.pause();
    this.playing.delete(url);
  }

  stopAll(): void {
    for (const url of [...this.playing.keys()]) this.stop(url);
  }

  /** Stops a sound and frees its memory. */
  release(url: string): void {
    this.stop(url);
    this.elements.get(url)?.removeAttribute('src');
    this.elements.delete(url);
  }

  private get isSilent(): boolean {
    return this.volumeValue === 0;
  }

  /** Pauses an endless sound until the volume is turned up again. Other sounds end. */
  private silence(url: string, { element, left }: Playing): void {
    if (left < 0) element.pause();
    else this.stop(url);
  }

  private elementOf(url: string): HTMLAudioElement {
    const element = this.elements.get(url) ?? this.makeElement(url);
    // Moves the element to the end of the map.
    this.elements.delete(url);
    this.elements.set(url, element);
    return element;
  }

  /** Makes an audio element. If there are too many, the one that was used least recently is released. */
  private makeElement(url: string): HTMLAudioElement {
    const oldest = [...this.elements.keys()].find((other) => !this.playing.has(other));
    if (this.elements.size >= MAX_ELEMENTS && oldest !== undefined) this.release(oldest);
    const element = new Audio(Loader.resolve(url));
    element.addEventListener('ended', () => this.onEnded(url));
    element.addEventListener('error', () => this.onError(url));
    return element;
  }

  /**
   * The browser can't load or play a sound, and doesn't say why. The sound isn't requested again for some minutes:
   * otherwise a missing footstep would cause a request with each step.
   */
  private onError(url: string): void {
    this.release(url);
    Loader.markMissing(url);
  }

  private onEnded(url: string): void {
    const entry = this.playing.get(url);
    if (!entry) return;
    if (entry.left > 0) entry.left--;
    if (entry.left === 0) this.stop(url);
    else this.start(entry);
  }

  private start(entry: Playing): void {
    entry.element.currentTime = 0;
    entry.element.play().catch(() => this.waitForPlayer());
  }

  /** Called when the browser has refused a sound. All sounds then start at the player's first click or key press. */
  private waitForPlayer(): void {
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
