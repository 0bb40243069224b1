/*
 * Shows one title at a time in a node that the caller gives: the table row decides between a movie
 * and a still image, and each way of showing first takes the other off. The image object is kept
 * for the next title, while the movie is given up when it is no longer needed.
 */
import { ConfigData, type Table } from '../../core/ConfigData';
import { ResUrl } from '../../core/ResUrl';
import type { DisplayNode } from '../../engine';
import type { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';
import { ImageSprite } from '../parts/ImageSprite';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Fashion: Table<{ avatar: number; resourceType: number }>;
  }
}

const ANIMATED = 1;
const MIDDLE = 30;

/** The title above a player's name: a picture, or one that moves. */
export class PlayerTitle {
  private movie: UIMovie | null = null;
  private image: ImageSprite | null = null;

  /** A title that the table doesn't know changes nothing. */
  show(id: number, place: DisplayNode | undefined): void {
    const row = Object.values(ConfigData.ins.Fashion).find(({ avatar }) => avatar === id);
    if (!row || !place) return;
    if (row.resourceType === ANIMATED) this.play(row.avatar, place);
    else this.load(row.avatar, place);
  }

  hide(): void {
    this.image?.clear();
    this.image?.removeSelf();
    this.movie?.recycle();
    // A recycled movie must not be used again, so the next animated title asks the pool for
    // another.
    this.movie = null;
  }

  private play(id: number, place: DisplayNode): void {
    this.image?.removeSelf();
    this.movie ??= PoolAnimation.createUIMovie();
    const { movie } = this;
    movie.playUrl(ResUrl.getSceneTitleEff(id), true, null, false, () => {
      // The height is known only once the movie has loaded: a height of 41 gives 30 − 20 = 10.
      movie.y = MIDDLE - Math.floor(movie.mainBody.reCallSize().height / 2);
      place.addChild(movie);
    });
  }

  private load(id: number, place: DisplayNode): void {
    this.movie?.recycle();
    this.movie = null;
    this.image ??= new ImageSprite();
    place.addChild(this.image);
    // Centres the picture on the place's origin and stands its bottom edge there: 100 by 40 goes
    // to −50, −40.
    this.image.load(ResUrl.getPlayerTitleUrl(id), (image) =>
      image.position.set(Math.floor(-image.width / 2), -image.height),
    );
  }
}
