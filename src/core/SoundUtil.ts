import { Sound } from '../engine';
import { LoaderRes } from './LoaderRes';

/** Plays and stops sounds, by their path in the resource tree. */
export class SoundUtil {
  /** `loops` says how many times the sound is played; 0 plays it until it is stopped. */
  static playSound(path: string, loops = 1): void {
    Sound.play(LoaderRes.getResVar(path), loops);
  }

  static stopSound(path: string): void {
    Sound.stop(LoaderRes.getResVar(path));
  }

  static stopAll(): void {
    Sound.stopAll();
  }

  /** Stops a sound and frees its memory. */
  static destroySound(path: string): void {
    Sound.release(LoaderRes.getResVar(path));
  }
}
