import { BaseClass } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';

/** The highest number of demons that can be summoned in one hunt. */
export const MOST_DEMONS = 20;
/** The players are warned this many seconds before the hunt ends. */
const WARNING_SECONDS = 120;

/** The state of the demon hunt: a dungeon in which players summon the demons that they fight. */
export class KillDemonModel extends BaseClass {
  /** Server second at which the hunt ends unless a player summons more demons before; 0 for no end. */
  endTime = 0;
  /** Number of demons that were summoned in this hunt. */
  bossNum = 0;

  /** How many more demons can be summoned. */
  get room(): number {
    return Math.max(MOST_DEMONS - this.bossNum, 0);
  }

  get isInCopy(): boolean {
    return GConst.curSceneId === GConst.SCENE_TM_S || GConst.curSceneId === GConst.SCENE_TM_T;
  }

  /** Whether the hunt ends soon because nobody has summoned demons for a long time. */
  get isIdle(): boolean {
    const left = this.endTime - GConst.MY_LOGIN_INFO.serverTime;
    return this.isInCopy && left > 0 && left <= WARNING_SECONDS;
  }
}
