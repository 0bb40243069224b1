/** Pages of the window in which NPCs talk. */
export enum TalkPage {
  /** Only a text. */
  talk = 0,
  /** A text with rewards and a button. */
  reward = 1,
  heal = 2,
  /** A text with a button. */
  choice = 3,
  crossBoss = 4,
  treasury = 5,
  /** The task for the second job: a text, with a button that leads to the boss. */
  job = 6,
  /** The statue, which players can worship. */
  statue = 7,
}
