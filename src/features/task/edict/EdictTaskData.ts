/** A bounty on a boss. */
export class EdictTaskData {
  /** Row of the boss in its table; 0 in the entry that stands for all tasks. */
  monstreId = 0;
  star = 0;
  /** Kills needed. */
  num = 0;
  /** 1 taken, 2 finished. */
  state = 0;
  /** Place in the server's list, from 1; 0 marks the entry that stands for all. */
  index = 0;
}
