import { MovieUIType } from '../../core/kinds';
import { ResUrl } from '../../core/ResUrl';
import type { UIMovie } from '../../figures/movies/UIMovie';
import { PoolAnimation } from '../../figures/PoolAnimation';
import type { UiObject } from '../../toolkit';
import { Exhibit, type Stance } from './Exhibit';

/** An effect that plays in a window, before what else stands at its place. */
export class UiEffect extends Exhibit<UIMovie> {
  private static readonly known = new WeakMap<UiObject, UiEffect>();

  /** The effect at a place that belongs to nobody for long, as in the cells of a list. */
  static at(place: UiObject): UiEffect {
    const effect = UiEffect.known.get(place) ?? new UiEffect(place);
    UiEffect.known.set(place, effect);
    return effect;
  }

  get isPlaying(): boolean {
    return this.node?.parent === this.place;
  }

  /** Plays it on and on; one that plays already isn't begun anew. Mounts stand in the folder `Showc`. */
  loop(id: number, stance: Stance = {}, folder: MovieUIType = MovieUIType.EffUI): void {
    const movie = this.stand(stance);
    const shown = `${folder} ${id}`;
    if (shown === this.shown) return;
    this.shown = shown;
    movie.play(id, folder, true);
  }

  /** Shows its first picture alone: it sleeps. */
  showFirstFrame(id: number, stance: Stance = {}, folder: MovieUIType = MovieUIType.EffUI): void {
    const movie = this.stand(stance);
    const shown = `${folder} ${id} at rest`;
    if (shown === this.shown) return;
    this.shown = shown;
    movie.playUrl(ResUrl.getEffByDir(id, folder), true, null, false, () => movie.stop());
  }

  /** Plays it once from its beginning, and takes it off then. */
  play(id: number, stance: Stance = {}, onEnd?: () => void): void {
    this.shown = '';
    this.stand(stance).play(id, MovieUIType.EffUI, false, onEnd);
  }

  protected make(): UIMovie {
    return PoolAnimation.createUIMovie();
  }

  private stand(stance: Stance): UIMovie {
    return this.place.addChild(this.take(stance));
  }
}
