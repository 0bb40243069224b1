/**
 * An edict, which is a daily task to kill a boss. Also used for the row in the list of tasks that sums up all edicts.
 */
export class EdictTaskData {
  /** Id of the boss in the table `Boss`; 0 in the row that sums up all edicts. */
  monstreId = 0;
  /** Number of stars. More stars mean a harder task and a better reward. */
  star = 0;
  /**
   * How often the player must kill the boss. In the row that sums up all edicts: how many edicts give a reward each
   * day.
   */
  num = 0;
  /** 1 if the player has accepted the task, 2 if he has claimed the reward. */
  state = 0;
  /** Position in the server's list, counted from 1; 0 in the row that sums up all edicts. */
  index = 0;
}
