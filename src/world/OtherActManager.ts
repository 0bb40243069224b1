import { BaseClass } from '../core/BaseClass';
import { MoveType } from '../core/enums';
import { Observer } from '../core/Observer';
import { ExeActionInfo } from '../figures/avatar/ExeActionInfo';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { BaseSceneManager } from './BaseSceneManager';
import { SceneObjEvent } from './events';

/** Plays the moves of everybody else. */
export class OtherActManager extends BaseClass {
  private isStarted = false;

  constructor() {
    super();
    Observer.ins().register(SceneObjEvent.SECENE_MOVE_OTHER, this, this.onMove);
  }

  start(): void {
    this.isStarted = true;
  }

  /** Until the next map is there nobody sees a move: it only puts whoever makes it on his cell. */
  reset(): void {
    this.isStarted = false;
  }

  private onMove(id: number, x: number, y: number, type: MoveType): void {
    const { assets } = BaseSceneManager;
    const avatar = assets.getAvatarCanMove(id);
    if (!avatar) return;
    const { logicPos } = avatar;
    if (type === MoveType.Teleport || !this.isStarted) {
      assets.place(avatar, x, y);
      return;
    }
    assets.moveBlock(avatar, x, y);
    if (logicPos.x !== x || logicPos.y !== y)
      avatar.doMove(ExeActionInfo.step(x, y, type, ZelMapUtil.getDirByXY(logicPos.x, logicPos.y, x, y)));
  }
}
