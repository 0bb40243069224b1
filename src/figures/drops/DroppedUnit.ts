import { AnimaType, MovieUIType } from '../../core/kinds';
import type { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';
import { ImageSprite } from '../parts/ImageSprite';
import type { SceneDropItem } from '../records';
import { SceneUnit } from '../SceneUnit';

/** Where the effect under the picture lies, in pixels below the middle of the cell. */
const GLOW_Y = 12;

/** Base of drops and of the glow under them: both have the drop's data, and can show an effect. */
export abstract class DroppedUnit extends SceneUnit {
  declare info: SceneDropItem | null;
  /** The cell as a key in the lists of `SceneAssets`, for example `51_50`. */
  posData = '';
  protected readonly icon = this.addChild(new ImageSprite());
  protected glow: UIMovie | null = null;

  constructor() {
    super(AnimaType.ITEM);
  }

  /** Stores the drop's data. The `type` of this object stays, because the one in the data is wrong. */
  override setInfo(record: SceneDropItem): void {
    this.info = record;
    if (!record.item) return;
    this.createEff();
    record.name = record.item.name1;
    this.logicPos.x = record.x;
    this.logicPos.y = record.y;
  }

  /** Shows the effect that belongs to the item, if it has one. */
  abstract createEff(): void;

  /** Shows an effect under the picture until it is replaced. 0 shows none. */
  showEff(effect = 0): void {
    if (effect <= 0) {
      this.glow?.recycle();
      this.glow = null;
      return;
    }
    this.glow ??= PoolAnimation.createUIMovie();
    this.glow.moveTo(0, GLOW_Y);
    this.addChildAt(this.glow, 0);
    this.glow.play(effect, MovieUIType.EffUI, true);
  }

  /** Only the picture can be clicked, and only when it has loaded. */
  override hitTestPoint(stageX: number, stageY: number): boolean {
    return this.icon.width > 1 && this.icon.hitTestPoint(stageX, stageY);
  }

  override reset(): void {
    this.icon.clear();
    this.posData = '';
    super.reset();
  }

  override recycle(): void {
    this.info = null;
    this.showEff();
    super.recycle();
  }
}
