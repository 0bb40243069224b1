/** An entry of the guild's log. `type` is the kind of event; the meaning of the other fields depends on it. */
export class GuildLogVo {
  /** When the event happened, in Unix seconds. */
  time = 0;
  /** Name of the guild member. */
  name = '';
  type = 0;
  /** An amount of money, a post or the id of an item, depending on `type`. */
  value = 0;
  contri = 0;
  num = 0;
  /** Money that a donation has added to the guild's fund. */
  bangValue = 0;
  /** Name of a second member who was involved; '' for none. */
  nameStr1 = '';
}
