import { eventName } from '../../../core/Observer';
import type { RobLog } from './records';

/** Events of the mining activity. */
export const DigMineEvent = {
  /** The server has sent the mines. */
  UPDATE_MINE_INFO: eventName('UPDATE_MINE_INFO'),
  UPDATE_DIG_MINE_LOG: eventName<[log: readonly RobLog[]]>('UPDATE_DIG_MINE_LOG'),
  /** The player's own dig has ended, or he has claimed its reward. */
  UPDATE_DIG_MINE_REWARD: eventName('UPDATE_DIG_MINE_REWARD'),
  /** The server has sent the result of a fight over a mine. */
  ROB_RESULT: eventName('ROB_RESULT'),
  /** The window that plays a fight over a mine was closed. */
  CloseDigMineRobFightAlert: eventName('CloseDigMineRobFightAlert'),
};
