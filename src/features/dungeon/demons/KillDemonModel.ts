import { BaseClass } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';

/** Demons that may be called in one copy. */
export const MOST_DEMONS = 20;
/** So long before a copy in which nothing happens ends, the player is told. */
const WARNING = 120;

/** How it stands with the copy in which players call their demons themselves. */
export class KillDemonModel extends BaseClass {
  /** The second at which it ends unless somebody calls another one; 0 when none is set. */
  endTime = 0;
  bossNum = 0;

  /** How many more may be called. */
  get room(): number {
    return Math.max(MOST_DEMONS - this.bossNum, 0);
  }

  get isInCopy(): boolean {
    return GConst.curSceneId === GConst.SCENE_TM_S || GConst.curSceneId === GConst.SCENE_TM_T;
  }

  /** The copy ends soon, and nobody does anything about it. */
  get isIdle(): boolean {
    const left = this.endTime - GConst.MY_LOGIN_INFO.serverTime;
    return this.isInCopy && left > 0 && left <= WARNING;
  }
}
