/** Keys of single numbers that the server stores for the client. */
export enum OtherSettingKey {
  /** Server second at which the player last looked at his own auctions. */
  KEY_10001 = 10001,
}
