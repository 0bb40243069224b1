/** A chat message, with data about the player who wrote it. */
export class SChatInfo {
  /** Objects that are no longer used. `getInfo` returns them again, so that fewer objects are created. */
  private static readonly pool: SChatInfo[] = [];

  /** Number of the channel, see `Chat`. */
  cmdID = 0;
  /**
   * Id of the writer; 0 for a system message. For a private message, the id of the other player, even if the own
   * player wrote it.
   */
  id = 0;
  /** Id of the writer of a private message. */
  sendId = 0;
  /** Name of the player with the id `id`. */
  senderName = '';
  job = 1;
  /** −1 if unknown. */
  senderSex = -1;
  /**
   * 2 or 5 for a game master (a member of the game's staff). 4 or 5 for a private message that the own player wrote.
   */
  userType = -1;
  /** The text. When the message is stored, codes for items, places and emojis are replaced with links and pictures. */
  message = '';
  /** VIP level. */
  vip = 0;
  guildName = '';
  /** The writer's post in the guild, from 0 (leader) to 3 (member). */
  guildPost = 3;
  senderLevel = 0;
  /** Number of the writer's server, in the channel for several servers; −1 in other channels. */
  serverId = -1;
  /** If the message mentions the own player, the number of this mention; otherwise 0. */
  dIdx = 0;
  isGuildNotice = false;
  /** Id of the player who was patted (a friendly tap); 0 if the message isn't about a pat. */
  tickleId = 0;
  /** Name of the player who was patted. */
  tickleName = '';

  /** Returns an empty message object. It may be one that was used before. */
  static getInfo(): SChatInfo {
    return Object.assign(SChatInfo.pool.pop() ?? new SChatInfo(), new SChatInfo());
  }

  /**
   * Marks this object as unused, so that `getInfo` can return it again. Only call this for messages that weren't
   * stored.
   */
  recycle(): void {
    if (!SChatInfo.pool.includes(this)) SChatInfo.pool.push(this);
  }
}
