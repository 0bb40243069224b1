import { BaseClass } from '../../../core/BaseClass';

/** What the home of the bosses asks for, and what the player has of it today. */
export class BossHomeModel extends BaseClass {
  /** Bosses that were killed today, and how many it takes. */
  killNum = 0;
  totalNum = 0;
  /** Entries that are left, and the turn that it takes. */
  entryTimes = 0;
  entryLevel = 0;
  /** Bosses that still live there. */
  bossNum = 0;
}
