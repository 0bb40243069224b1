import { SheetMovie } from '../engine';
import { childKinds } from './childKinds';
import { PictureLoader } from './PictureLoader';
import { UiObject } from './UiObject';

/** Plays a sprite sheet in a window. */
export class Movie extends UiObject {
  readonly movie = new SheetMovie();
  private path = '';
  /** Whether the movie plays, or will play when its sheet has been loaded. */
  private wantsPlay = true;

  constructor() {
    super();
    this.addChild(this.movie);
  }

  /** Path of the sheet's file; '' shows nothing. */
  get src(): string {
    return this.path;
  }

  set src(path: string) {
    this.path = path;
    if (!path) {
      this.movie.clear();
      return;
    }
    this.movie.loadSheet(PictureLoader.address(path), () => {
      if (this.wantsPlay) this.movie.play();
    });
  }

  get playing(): boolean {
    return this.movie.playing;
  }

  set playing(value: boolean) {
    this.wantsPlay = value;
    if (value) this.movie.resume();
    else this.movie.stop();
  }
}

childKinds.movie = (def) => {
  const movie = new Movie();
  movie.playing = def.playing ?? true;
  movie.src = def.src;
  return movie;
};
