/** What is worked out here and not given. */
const OWN = ['adult', 'clientKind', 'isNumberFromName'];

/** What a login is made with; the login window or the publisher's login gives it. */
export class LoginParamsInfo {
  account = '';
  lgPsw = '';
  server_ip = '';
  sport = 0;
  /** Host to reach in place of `server_ip`. */
  sslhost = '';
  svrId = '';
  server_id = 0;
  server = '';
  zoneName = '';
  platform = '';
  game = 'game';
  gameID = '';
  /** 1 or "1" for an adult. */
  fm: number | string = 0;
  time = 0;
  sign = '';
  client = 0;
  tocken = '';
  loaditems = '';
  dwservId = '';
  backurl = '';
  ext = '';
  vip: unknown = undefined;

  private adult = false;
  private clientKind = false;
  /** The server's number comes from its name, and changes with it. */
  private isNumberFromName = true;

  /** Takes every value that has a field here. */
  parse(params: Partial<Record<keyof LoginParamsInfo, unknown>> | null | undefined): void {
    if (!params) return;
    const fields = this as unknown as Record<string, unknown>;
    for (const [key, value] of Object.entries(params)) {
      if (Object.hasOwn(this, key) && !OWN.includes(key)) fields[key] = value;
    }
    if (params.server_id !== undefined) this.isNumberFromName = !Number(this.server_id);
    if (this.isNumberFromName && this.svrId !== '') this.server_id = readServerNumber(this.svrId);
    this.adult = Number(this.fm) === 1;
    this.clientKind = this.client === (this.platform === 'pelvuh5' ? 2 : 1);
  }

  isAdult(): boolean {
    return this.adult;
  }

  isClient(): boolean {
    return this.clientKind;
  }
}

/** The number in a server's name: s12 and c12 are 12. A name without one gives 0. */
function readServerNumber(name: string): number {
  const lower = name.toLowerCase();
  return Number.parseInt(lower.replace('s', ''), 10) || Number.parseInt(lower.replace('c', ''), 10) || 0;
}
