import { BaseClass } from '../../../core/BaseClass';

/** The player's progress today in the boss home, and the conditions for entering it. */
export class BossHomeModel extends BaseClass {
  /** Number of bosses that the player has killed today. */
  killNum = 0;
  /** Number of bosses that the player must have killed today before he may enter. */
  totalNum = 0;
  /** How often the player can still enter today. */
  entryTimes = 0;
  /** Reincarnation level that the player needs. */
  entryLevel = 0;
  /** Number of living bosses in the home. */
  bossNum = 0;
}
