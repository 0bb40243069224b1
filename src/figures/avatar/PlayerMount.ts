import { type Direction, MovieUIType, type StateInputType } from '../../core/kinds';
import { ResUrl } from '../../core/ResUrl';
import type { DisplayNode } from '../../engine';
import type { SceneMovie } from '../movies/SceneMovie';
import { PoolAnimation } from '../PoolAnimation';
import type { UIAvatar } from './UIAvatar';

/** Id of the effect that plays when a player gets on a mount. */
const MOUNTING = 11;
/** Id of the effect that plays when a player gets off a mount. */
const DISMOUNTING = 12;

export class PlayerMount {
  private figure: UIAvatar | null = null;
  private rideOnOffEff: SceneMovie | null = null;

  /**
   * `body` is the node into which the mount is put. `showsEffect` says whether mounting and dismounting show
   * an effect now.
   */
  constructor(
    private readonly body: DisplayNode,
    private readonly showsEffect: () => boolean,
  ) {}

  get isShown(): boolean {
    return Boolean(this.figure?.parent);
  }

  show(id: number, direction: Direction, action: StateInputType): void {
    this.figure ??= PoolAnimation.createUIAvatar();
    const { figure } = this;
    if (!figure.parent) {
      this.body.addChildAt(figure, 0);
      this.playMountOnOff(true);
    }
    figure.setClothId(id, MovieUIType.MonsterUI, direction, action);
    figure.setShadowId(id, MovieUIType.MonsterUI, direction, action);
    if (!figure.isPlaying()) figure.play();
  }

  hide(): void {
    if (!this.figure?.parent) return;
    this.figure.stop();
    this.figure.removeSelf();
    this.playMountOnOff(false);
  }

  recycle(): void {
    this.figure?.recycle();
    this.rideOnOffEff?.recycle();
    this.figure = null;
    this.rideOnOffEff = null;
  }

  private playMountOnOff(on: boolean): void {
    if (!this.showsEffect()) return;
    this.rideOnOffEff?.recycle();
    this.rideOnOffEff = this.body.addChild(PoolAnimation.createSceneMovie());
    const url = ResUrl.getEffByDir(on ? MOUNTING : DISMOUNTING, MovieUIType.SceneEff);
    this.rideOnOffEff.playUrl(url, false, () => {
      this.rideOnOffEff = null;
    });
  }
}
