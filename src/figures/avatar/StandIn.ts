import { TimerManager } from '../../core/TimerManager';
import type { DisplayNode } from '../../engine';
import { ImageSprite } from '../parts/ImageSprite';

/** Milliseconds until the grey figure appears. Most bodies have loaded by then. */
const WAIT_MS = 200;
/** Upper edge of the grey figure's picture, in pixels from the feet. */
const TOP = -80;

/** Shows a grey figure while a body is loading. */
export class StandIn {
  static readonly RES_INIT = 'res/image/scene/load_samll.png';

  private image: ImageSprite | null = null;

  /** `place` is the node in which the grey figure is shown. */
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
