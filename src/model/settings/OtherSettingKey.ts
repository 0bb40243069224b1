/** Keys of the single numbers that the server keeps for the client. */
export enum OtherSettingKey {
  /** When the player last looked at its own auctions, in the server's seconds. */
  KEY_10001 = 10001,
}
