import { BaseClass } from '../core/BaseClass';
import { MoveType } from '../core/enums';
import { Observer } from '../core/Observer';
import { ExeActionInfo } from '../figures/avatar/ExeActionInfo';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { BaseSceneManager } from './BaseSceneManager';
import { SceneObjEvent } from './events';

/** Plays the moves of everybody else. */
export class OtherActManager extends BaseClass {
  start(): void {
    Observer.ins().register(SceneObjEvent.SECENE_MOVE_OTHER, this, this.onMove);
  }

  reset(): void {
    Observer.ins().off(SceneObjEvent.SECENE_MOVE_OTHER, this, this.onMove);
  }

  private onMove(id: number, x: number, y: number, type: MoveType): void {
    const { assets } = BaseSceneManager;
    const avatar = assets.getAvatarCanMove(id);
    if (!avatar) return;
    const { logicPos } = avatar;
    assets.setDynamicBlock2(avatar.type, logicPos.x, logicPos.y, false);
    assets.setDynamicBlock2(avatar.type, x, y, true);
    if (type === MoveType.Teleport) {
      avatar.resetIdle();
      logicPos.x = x;
      logicPos.y = y;
      avatar.updatePos();
    } else if (logicPos.x !== x || logicPos.y !== y) {
      avatar.doMove(ExeActionInfo.step(x, y, type, ZelMapUtil.getDirByXY(logicPos.x, logicPos.y, x, y)));
    }
  }
}
