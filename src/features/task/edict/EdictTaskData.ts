/** An edict: a daily task to kill a boss. Or the summary of all edicts, which the list of tasks shows. */
export class EdictTaskData {
  /** Id of the boss in the table `Boss`; 0 in the summary. */
  monstreId = 0;
  /** How difficult the task is. It decides on the reward. */
  star = 0;
  /** Kills that the task asks for. In the summary: how many edicts are rewarded each day. */
  num = 0;
  /** 1 when the player has taken the task, 2 when he has claimed the reward. */
  state = 0;
  /** Place in the server's list, from 1; 0 in the summary. */
  index = 0;
}
