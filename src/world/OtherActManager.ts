import { BaseClass } from '../core/BaseClass';
import { MoveType } from '../core/enums';
import { Observer } from '../core/Observer';
import { ExeActionInfo } from '../figures/avatar/ExeActionInfo';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { BaseSceneManager } from './BaseSceneManager';
import { SceneObjEvent } from './events';

/** Moves the figures of other players, monsters, companions and pets, as the server says. */
export class OtherActManager extends BaseClass {
  /** False while a map is loading. */
  private isStarted = false;

  constructor() {
    super();
    Observer.ins().register(SceneObjEvent.SECENE_MOVE_OTHER, this, this.onMove);
  }

  /** The map is there: moves are shown from now on. */
  start(): void {
    this.isStarted = true;
  }

  /** Another map begins to load: until `start`, a figure that moves appears on its new cell at once. */
  reset(): void {
    this.isStarted = false;
  }

  private onMove(id: number, x: number, y: number, type: MoveType): void {
    const { assets } = BaseSceneManager;
    const avatar = assets.getAvatarCanMove(id);
    if (!avatar) return;
    if (type === MoveType.Teleport || !this.isStarted) {
      assets.place(avatar, x, y);
      return;
    }
    assets.moveBlock(avatar, x, y);
    const { logicPos } = avatar;
    if (logicPos.x === x && logicPos.y === y) return;
    const direction = ZelMapUtil.getDirByXY(logicPos.x, logicPos.y, x, y);
    avatar.doMove(ExeActionInfo.step(x, y, type, direction));
  }
}
