/*
 * Keeps one ground effect at a time, placed at the clicked cell's local coordinates.
 */
import { AssectFloorEnum } from '../../core/enums';
import { MovieUIType } from '../../core/kinds';
import { ResUrl } from '../../core/ResUrl';
import type { SceneMovie } from '../../figures/movies/SceneMovie';
import type { Cell } from '../../grid/AStar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { BaseSceneManager } from '../../world/BaseSceneManager';

/** Id of the mark's sprite sheet. */
const CLICK_MARK = 21;

/** The mark on the ground where the player has clicked. */
export class ClickMark {
  private movie: SceneMovie | null = null;

  /**
   * Hides the old mark first, since overwriting the field would lose the reference needed to
   * recycle it.
   */
  show(cell: Readonly<Cell>): void {
    this.hide();
    const { x, y } = ZelMapUtil.toLocal(cell);
    const url = ResUrl.getAtlasUrl(CLICK_MARK, MovieUIType.SceneEff);
    this.movie = BaseSceneManager.assets.playEffect(url, x, y, true, null, AssectFloorEnum.Bottom);
  }

  /**
   * Does nothing without a mark; clearing the field keeps a repeated call from recycling the same
   * movie twice.
   */
  hide(): void {
    this.movie?.recycle();
    this.movie = null;
  }
}
