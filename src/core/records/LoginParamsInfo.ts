/** Fields whose values `parse` computes. It ignores values with these names in its argument. */
const COMPUTED_FIELDS = ['adult', 'clientKind', 'isNumberFromName'];

/** The data of a login. They come from the login window or from the publisher's login. */
export class LoginParamsInfo {
  account = '';
  lgPsw = '';
  /** Host and port of the login server. */
  server_ip = '';
  sport = 0;
  /** Another host to connect to in place of `server_ip`; '' for none. */
  sslhost = '';
  /** Id of the chosen server, such as "s12". */
  svrId = '';
  /** The number in `svrId`. */
  server_id = 0;
  server = '';
  /** The name of the chosen server that players see. */
  zoneName = '';
  /** The publisher's platform, such as "kelvoh5". */
  platform = '';
  game = 'game';
  gameID = '';
  /** 1 or "1" for an adult. */
  fm: number | string = 0;
  time = 0;
  sign = '';
  /** The kind of client. */
  client = 0;
  tocken = '';
  loaditems = '';
  dwservId = '';
  backurl = '';
  ext = '';
  vip: unknown = undefined;

  private adult = false;
  private clientKind = false;
  /** Whether `server_id` is the number in `svrId`. False after a caller has given another number. */
  private isNumberFromName = true;

  /**
   * Copies the values whose names are fields of this class, and computes the other fields. Fields without a value stay
   * as they are.
   */
  parse(params: Partial<Record<keyof LoginParamsInfo, unknown>> | null | undefined): void {
    if (!params) return;
    const fields = this as unknown as Record<string, unknown>;
    for (const [key, value] of Object.entries(params)) {
      if (Object.hasOwn(this, key) && !COMPUTED_FIELDS.includes(key)) fields[key] = value;
    }
    if (params.server_id !== undefined) this.isNumberFromName = !Number(this.server_id);
    if (this.isNumberFromName && this.svrId !== '') this.server_id = readServerNumber(this.svrId);
    this.adult = Number(this.fm) === 1;
    this.clientKind = this.client === (this.platform === 'pelvuh5' ? 2 : 1);
  }

  isAdult(): boolean {
    return this.adult;
  }

  /** Whether `client` is 1. On the platform "pelvuh5", whether it is 2. */
  isClient(): boolean {
    return this.clientKind;
  }
}

/** Returns the number in the id of a server: 12 for "s12" or "c12", and 0 if it has none. */
function readServerNumber(name: string): number {
  const lower = name.toLowerCase();
  return Number.parseInt(lower.replace('s', ''), 10) || Number.parseInt(lower.replace('c', ''), 10) || 0;
}
