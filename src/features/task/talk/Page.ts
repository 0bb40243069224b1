/** Pages of the talk's window. */
export enum Page {
  talk = 0,
  reward = 1,
  heal = 2,
  choice = 3,
  crossBoss = 4,
  treasury = 5,
  job = 6,
  statue = 7,
}
