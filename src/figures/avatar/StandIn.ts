import { TimerManager } from '../../core/TimerManager';
import type { DisplayNode } from '../../engine';
import { ImageSprite } from '../parts/ImageSprite';

/** A body that is there sooner needs nobody in its place. */
const WAIT_MS = 200;
const TOP = -80;

/** A grey figure that stands in for a body that takes its time. */
export class StandIn {
  static readonly RES_INIT = 'res/image/scene/load_samll.png';

  private image: ImageSprite | null = null;

  constructor(private readonly place: DisplayNode) {}

  show(): void {
    TimerManager.once(WAIT_MS, this, this.load);
  }

  hide(): void {
    TimerManager.clear(this, this.load);
    this.image?.clear();
    this.image?.removeSelf();
  }

  private load(): void {
    this.image ??= new ImageSprite();
    this.place.addChildAt(this.image, 0);
    this.image.load(StandIn.RES_INIT, (image) => image.position.set(-image.width / 2, TOP));
  }
}
