import { Sound } from '../engine';
import { LoaderRes } from './LoaderRes';

/** The game's sounds, by resource path. */
export class SoundUtil {
  /** Plays once, as often as said, or endlessly with 0. */
  static playSound(path: string, loops = 1): void {
    Sound.play(LoaderRes.getResVar(path), loops);
  }

  static stopSound(path: string): void {
    Sound.stop(LoaderRes.getResVar(path));
  }

  static stopAll(): void {
    Sound.stopAll();
  }

  static destroySound(path: string): void {
    Sound.release(LoaderRes.getResVar(path));
  }
}
