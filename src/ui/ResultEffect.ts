import { MovieUIType } from '../core/kinds';
import type { UIMovie } from '../figures/movies/UIMovie';
import { PoolAnimation } from '../figures/PoolAnimation';
import type { Component } from '../toolkit';

/** The effect of success; that of failure follows it. */
const SUCCESS = 82;

/** Shows over a panel how the work on a slot ended. */
export class ResultEffect {
  private movie: UIMovie | null = null;

  constructor(
    private readonly panel: Component,
    private readonly x: number,
    private readonly y: number,
  ) {}

  play(result = 0): void {
    this.stop();
    const movie = PoolAnimation.createUIMovie();
    this.movie = movie;
    movie.onceRecycle = true;
    movie.moveTo(this.x, this.y);
    this.panel.addChild(movie);
    movie.play(SUCCESS + result, MovieUIType.EffUI, false, () => {
      this.movie = null;
    });
  }

  stop(): void {
    this.movie?.recycle();
    this.movie = null;
  }
}
