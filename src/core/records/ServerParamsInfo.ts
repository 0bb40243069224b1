const DAY = 86_400;

/** The server on which the player plays, and the server's clock. Points in time are Unix seconds. */
export class ServerParamsInfo {
  loginName = '';
  lgSrc1 = '';
  lgSrc2 = '';
  lgFlag = 4;
  /** When the login was sent, by the clock of the player's device. */
  lgTime = 0;
  /** Host and port of the game server. */
  ip = '';
  port = 0;
  /** The login server stamps the login with this time. The client must send it to the game server. */
  loginTime = 0;
  /** When the server was opened. */
  openTime = 0;
  /** When the server was merged with others. */
  unionTime = 0;
  servernum = 0;
  /** How long the player has been online, in seconds. */
  onlineTime = 0;
  totalOnlineTime = 0;
  /** The server's time zone: hours ahead of UTC. */
  zone = 8;

  /** The server's time in its last message. */
  private receivedTime = 0;
  /** When the server's last time arrived, in milliseconds of the device's clock. */
  private receivedAt = 0;

  /**
   * The server's time now: the last one it has sent, and the time that has passed since. Rounded down, so that a time is
   * never reached here before it is reached on the server.
   */
  get serverTime(): number {
    return Math.floor(this.receivedTime + (Date.now() - this.receivedAt) / 1000);
  }

  set serverTime(seconds: number) {
    this.receivedTime = seconds;
    this.receivedAt = Date.now();
  }

  /** The number of days since the server was opened. The first 24 hours are day 1. */
  get openToday(): number {
    return Math.ceil((this.serverTime - this.openTime) / DAY);
  }

  getServerDay(): number {
    return this.openToday;
  }

  /** The time at which the current day of `openToday` began. */
  get todayZeroS(): number {
    return this.openTime + (this.openToday - 1) * DAY;
  }
}
