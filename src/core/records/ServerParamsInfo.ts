const DAY = 86_400;

/** The server that the role plays on, and its clock. */
export class ServerParamsInfo {
  loginName = '';
  lgSrc1 = '';
  lgSrc2 = '';
  lgFlag = 4;
  lgTime = 0;
  ip = '';
  port = 0;
  loginTime = 0;
  /** Unix seconds. */
  openTime = 0;
  unionTime = 0;
  servernum = 0;
  onlineTime = 0;
  totalOnlineTime = 0;
  /** Hours that the server's calendar is ahead of UTC. */
  zone = 8;

  private heard = 0;
  private heardAt = 0;

  /** Unix seconds on the server: the last time it told, and what has passed since. */
  get serverTime(): number {
    return Math.round(this.heard + (Date.now() - this.heardAt) * 0.001);
  }

  set serverTime(seconds: number) {
    this.heard = seconds;
    this.heardAt = Date.now();
  }

  /** Day since the server opened; the first 24 hours are day 1. */
  get openToday(): number {
    return Math.ceil((this.serverTime - this.openTime) / DAY);
  }

  getServerDay(): number {
    return this.openToday;
  }

  /** First second of the current server day. */
  get todayZeroS(): number {
    return this.openTime + (this.openToday - 1) * DAY;
  }
}
