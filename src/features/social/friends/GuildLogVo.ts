/** An entry of the guild's log. `type` says what has happened, and so what the other fields mean. */
export class GuildLogVo {
  /** Unix seconds. */
  time = 0;
  /** Name of the member. */
  name = '';
  type = 0;
  /** An amount, a post or the id of an item. */
  value = 0;
  contri = 0;
  num = 0;
  /** Amount that a donation has added to the guild's fund. */
  bangValue = 0;
  /** Name of another member who takes part; '' for none. */
  nameStr1 = '';
}
