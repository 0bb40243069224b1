/*
 * Keeps a single pooled movie in the panel's model node: `show` fetches it when there is none and
 * reuses it for later effects, and `stop` returns it.
 */
import { MovieUIType } from '../../../core/kinds';
import type { UIMovie } from '../../../figures/movies/UIMovie';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import type { UI_Quenching } from '../../../gen/Strength';

const NONE = -1;
/** Scale and place of the effects, by the tab. */
const PLACES = [
  [1, 10, 0],
  [1, -40, -120],
  [0.9, 5, -80],
  [0.8, -10, -210],
  [0.7, 10, -260],
  [0.8, 10, -100],
] as const;

/** The piece that is quenched, floating over the fire. */
export class PieceEffect {
  private movie: UIMovie | null = null;
  private currEffId = NONE;

  constructor(private readonly panel: UI_Quenching) {}

  show(effect: number, tab: number): void {
    if (effect < 0) this.stop();
    // A negative effect means none, and an effect that is already playing isn't started again.
    if (effect < 0 || effect === this.currEffId) return;
    this.currEffId = effect;
    this.movie ??= PoolAnimation.createUIMovie();
    const [scale, x, y] = PLACES[tab];
    this.movie.scale.set(scale);
    this.movie.moveTo(x, y);
    this.movie.play(effect, MovieUIType.Showa, true);
    this.panel.m_model.node = this.movie;
  }

  stop(): void {
    // The node lets go of the movie before the pool gets it back, since the pool may hand it out
    // again.
    this.panel.m_model.node = null;
    this.movie?.recycle();
    this.movie = null;
    this.currEffId = NONE;
  }
}
