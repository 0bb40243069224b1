/** One entry of the guild's log; its type decides how it is told. */
export class GuildLogVo {
  /** Unix seconds. */
  time = 0;
  name = '';
  type = 0;
  /** An amount, a position or an item, by the type. */
  value = 0;
  contri = 0;
  num = 0;
  /** Contribution gained for the guild. */
  bangValue = 0;
  /** Another member that it is about. */
  nameStr1 = '';
}
