/** The pages of the window in which NPCs talk to the player. */
export enum TalkPage {
  /** A page that shows only a text. */
  talk = 0,
  /** A text with rewards and a button. */
  reward = 1,
  heal = 2,
  /** A text with a button. */
  choice = 3,
  crossBoss = 4,
  treasury = 5,
  /** The task for the second job: a text, and a button that takes the player to the boss. */
  job = 6,
  /** A statue that players can worship. */
  statue = 7,
}
