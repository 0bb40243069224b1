/** A line of the chat, with the data of the player who wrote it. */
export class SChatInfo {
  /** Records that can be used again. */
  private static readonly pool: SChatInfo[] = [];

  /** The channel. */
  cmdID = 0;
  /** Id of the writer; 0 for a text of the game. On a private line, the id of the other player. */
  id = 0;
  /** Id of the writer of a private line. */
  sendId = 0;
  /** Name of the player whose id is `id`. */
  senderName = '';
  job = 1;
  /** −1 if the sex isn't known. */
  senderSex = -1;
  /** 2 and 5 for a game master, 4 and 5 for a private line of the own player. */
  userType = -1;
  /** The text. When the line is stored, its markers are replaced by rich text. */
  message = '';
  /** VIP level. */
  vip = 0;
  guildName = '';
  /** Rank in the guild, from 0 (leader) to 3 (member). */
  guildPost = 3;
  senderLevel = 0;
  /** The writer's server on the channel of several servers; −1 on other channels. */
  serverId = -1;
  /** Number of the mention if the line mentions the own player; 0 if it doesn't. */
  dIdx = 0;
  isGuildNotice = false;
  /** Id of the patted player; 0 if the line is no pat. */
  tickleId = 0;
  /** Name of the patted player. */
  tickleName = '';

  /** Returns an empty record. */
  static getInfo(): SChatInfo {
    return Object.assign(SChatInfo.pool.pop() ?? new SChatInfo(), new SChatInfo());
  }

  /** Gives back a record that wasn't stored. */
  recycle(): void {
    if (!SChatInfo.pool.includes(this)) SChatInfo.pool.push(this);
  }
}
