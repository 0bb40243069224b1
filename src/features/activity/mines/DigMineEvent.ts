import { eventName } from '../../../core/Observer';
import type { RobLog } from './records';

/** Mines, and who robs whom. */
export const DigMineEvent = {
  UPDATE_MINE_INFO: eventName('UPDATE_MINE_INFO'),
  UPDATE_DIG_MINE_LOG: eventName<[log: readonly RobLog[]]>('UPDATE_DIG_MINE_LOG'),
  /** The own dig is over, or its reward was taken. */
  UPDATE_DIG_MINE_REWARD: eventName('UPDATE_DIG_MINE_REWARD'),
  /** It is known what came of a fight over a mine. */
  ROB_RESULT: eventName('ROB_RESULT'),
  CloseDigMineRobFightAlert: eventName('CloseDigMineRobFightAlert'),
};
