import { AnimaType, MovieUIType } from '../../core/kinds';
import type { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';
import { ImageSprite } from '../parts/ImageSprite';
import type { SceneDropItem } from '../records';
import { SceneUnit } from '../SceneUnit';

const GLOW_Y = 12;

/** What an item on the ground and the light under it have in common: the record, and a glow. */
export abstract class DroppedUnit extends SceneUnit {
  declare info: SceneDropItem | null;
  /** Cell by which the registry finds it. */
  posData = '';
  protected readonly icon = this.addChild(new ImageSprite());
  protected glow: UIMovie | null = null;

  constructor() {
    super(AnimaType.ITEM);
  }

  /** Its kind stays: the record's says nothing. */
  override setInfo(record: SceneDropItem): void {
    this.info = record;
    if (!record.item) return;
    this.createEff();
    record.name = record.item.name1;
    this.logicPos.x = record.x;
    this.logicPos.y = record.y;
  }

  abstract createEff(): void;

  /** An endless glow below the icon; 0 for none. */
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

  /** Only the picture counts, where it is drawn. */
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
