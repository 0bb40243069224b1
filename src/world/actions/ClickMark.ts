/*
 * Plays an effect at a map cell and keeps hold of it, so that each new mark first recycles the one
 * before and an instance holds at most one.
 */
import { AssectFloorEnum } from '../../core/enums';
import { ResUrl } from '../../core/ResUrl';
import { MovieUIType } from '../../scene/kinds';
import type { SceneMovie } from '../../scene/movies/SceneMovie';
import { BaseSceneManager } from '../BaseSceneManager';
import type { Cell } from '../path/AStar';
import { ZelMapUtil } from '../path/ZelMapUtil';

const CLICK_MARK = 21;

/** The mark on the ground where the player has clicked. */
export class ClickMark {
  private movie: SceneMovie | null = null;

  show(cell: Readonly<Cell>): void {
    this.hide();
    const { x, y } = ZelMapUtil.toLocal(cell);
    const url = ResUrl.getAtlasUrl(CLICK_MARK, MovieUIType.SceneEff);
    this.movie = BaseSceneManager.assets.playEffect(url, x, y, true, null, AssectFloorEnum.Bottom);
  }

  hide(): void {
    this.movie?.recycle();
    // Without this, a second call would recycle the same movie again.
    this.movie = null;
  }
}
