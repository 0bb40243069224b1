import { MovieUIType } from '../../core/kinds';
import { ResUrl } from '../../core/ResUrl';
import type { UIMovie } from '../../figures/movies/UIMovie';
import { PoolAnimation } from '../../figures/PoolAnimation';
import type { UiObject } from '../../toolkit';
import { Exhibit, type Stance } from './Exhibit';

/** An animated effect in a window. It is drawn above everything else at its place. */
export class UiEffect extends Exhibit<UIMovie> {
  private static readonly byPlace = new WeakMap<UiObject, UiEffect>();

  /** The effect at a place; creates one for the first call. For list cells, which can't keep an effect themselves. */
  static at(place: UiObject): UiEffect {
    const effect = UiEffect.byPlace.get(place) ?? new UiEffect(place);
    UiEffect.byPlace.set(place, effect);
    return effect;
  }

  get isPlaying(): boolean {
    return this.node?.parent === this.place;
  }

  /** Plays an effect without end. If it is playing already, it continues. `folder` is where its pictures are. */
  loop(id: number, stance: Stance = {}, folder: MovieUIType = MovieUIType.EffUI): void {
    const movie = this.addMovie(stance);
    const shown = `${folder} ${id}`;
    if (shown === this.shown) return;
    this.shown = shown;
    movie.play(id, folder, true);
  }

  /** Shows the first frame of an effect without playing it. */
  showFirstFrame(id: number, stance: Stance = {}, folder: MovieUIType = MovieUIType.EffUI): void {
    const movie = this.addMovie(stance);
    const shown = `${folder} ${id} at rest`;
    if (shown === this.shown) return;
    this.shown = shown;
    movie.playUrl(ResUrl.getEffByDir(id, folder), true, null, false, () => movie.stop());
  }

  /** Plays an effect once from its beginning, and then removes it. */
  play(id: number, stance: Stance = {}, onEnd?: () => void): void {
    this.shown = '';
    this.addMovie(stance).play(id, MovieUIType.EffUI, false, onEnd);
  }

  protected make(): UIMovie {
    return PoolAnimation.createUIMovie();
  }

  private addMovie(stance: Stance): UIMovie {
    return this.place.addChild(this.take(stance));
  }
}
