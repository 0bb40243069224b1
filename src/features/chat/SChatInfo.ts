/** A line of the chat, and what is known of who wrote it. */
export class SChatInfo {
  private static readonly pool: SChatInfo[] = [];

  /** The channel. */
  cmdID = 0;
  /** The writer; on a private line the other party. */
  id = 0;
  /** Who wrote a private line. */
  sendId = 0;
  senderName = '';
  job = 1;
  senderSex = -1;
  /** 2 and 5 mark game masters, 4 and 5 private lines of the own player. */
  userType = -1;
  /** Rich text once the line is stored. */
  message = '';
  vip = 0;
  guildName = '';
  /** 0 leads the guild, 3 is a member. */
  guildPost = 3;
  senderLevel = 0;
  serverId = -1;
  /** Number of the mention of the own player; 0 for none. */
  dIdx = 0;
  isGuildNotice = false;
  /** Who was patted. */
  tickleId = 0;
  tickleName = '';

  static getInfo(): SChatInfo {
    return Object.assign(SChatInfo.pool.pop() ?? new SChatInfo(), new SChatInfo());
  }

  recycle(): void {
    if (!SChatInfo.pool.includes(this)) SChatInfo.pool.push(this);
  }
}
