import { BaseClass } from '../../core/BaseClass';
import { GConst } from '../../core/GConst';
import type { LoginParamsInfo } from '../../core/records/LoginParamsInfo';
import type { ServerParamsInfo } from '../../core/records/ServerParamsInfo';
import { Host, Storage } from '../../engine';
import { CSSocket } from '../../net/CSSocket';
import { settings } from '../../net/settings';

/** A server that the player can choose. The address holds host, port and server id, separated by commas. */
export type ServerEntry = readonly [name: string, address: string];

/** Completes an address without a host: the server then runs on the machine from which the page was loaded. */
const withHost = ([name, address]: ServerEntry): ServerEntry => [
  name,
  address.startsWith(',') ? `${Host.pageHost}${address}` : address,
];

type LoginParams = Partial<Record<keyof LoginParamsInfo, unknown>>;

/** To which server the client connects: none, the login server, or the game server. */
export enum ServerState {
  None = 0,
  Login = 1,
  Game = 2,
}

/** The client logs in with a JSON text, the "login text". It has these fields, in this order. */
const LOGIN_KEYS = [
  'account',
  'time',
  'client',
  'sign',
  'server',
  'fm',
  'server_id',
  'platform',
  'game',
] as const;
/** More fields of the login text (the JSON text with which the client logs in), by the platform that needs them. */
const PLATFORM_KEYS: Record<string, readonly (keyof LoginParamsInfo)[]> = {
  ruvoh5: ['backurl', 'dwservId', 'loaditems', 'tocken'],
  kelvoh5: ['vip'],
  pelvuh5: ['ext'],
};

/**
 * The login data that the browser stores for the next visit: the storage key, and the field with the value. The
 * password isn't stored.
 */
const REMEMBERED = {
  account: 'account',
  plat: 'platform',
  fcm: 'fm',
  ip: 'server_ip',
  port: 'sport',
  sid: 'svrId',
} as const;

/** The list of servers, and the data of the present login. */
export class LoginModel extends BaseClass {
  static lgPsw = settings.lgPsw;

  serverState = ServerState.None;
  /** The JSON text that the client sends to the game server when it logs in. */
  loginInfo = '';
  currSeverName: string | undefined;
  readonly paramInfo: LoginParamsInfo = GConst.loginParams;
  readonly serverInfo: ServerParamsInfo = GConst.MY_LOGIN_INFO;

  /** Whether the services are there that handle the server's messages. Until then, a login waits. */
  canLogIn = false;
  private servers: readonly ServerEntry[] = settings.serverList.map(withHost);

  constructor() {
    super();
    this.paramInfo.game = settings.game;
    this.serverInfo.zone = settings.zone;
  }

  get serverList(): readonly ServerEntry[] {
    return this.servers;
  }

  set serverList(list: readonly ServerEntry[] | null | undefined) {
    if (list) this.servers = list.map(withHost);
  }

  getDefaultSever(): ServerEntry | undefined {
    return this.servers[0];
  }

  getServerName(host: string, port: string | number, sid: string): string | undefined {
    return this.servers.find(([, address]) => address === `${host},${port},${sid}`)?.[0];
  }

  getServerDataByName(name: string): ServerEntry | undefined {
    return this.servers.find((entry) => entry[0] === name);
  }

  /** Sets the data of a login, and stores them for the next visit. */
  setParamInfo(params: LoginParams): void {
    this.paramInfo.parse(params);
    for (const [key, field] of Object.entries(REMEMBERED)) {
      const value = params[field];
      if (value !== undefined && value !== null) Storage.set(key, `${value}`);
    }
  }

  /** Writes the JSON text for the login, and connects to the login server. */
  loginHandler(): void {
    const { paramInfo } = this;
    const keys = [...LOGIN_KEYS, ...(PLATFORM_KEYS[paramInfo.platform] ?? [])];
    this.loginInfo = JSON.stringify(Object.fromEntries(keys.map((key) => [key, paramInfo[key]])));
    this.loginRequest();
  }

  /** Ends a failed login, so that the player can click the login button again. */
  callOff(): void {
    this.serverState = ServerState.None;
  }

  /** Disconnects from the login server, and connects to the game server whose address it has sent. */
  enterServer(): void {
    const { ip, port } = this.serverInfo;
    this.serverState = ServerState.Game;
    CSSocket.ins().close();
    CSSocket.ins().connect(ip, port);
  }

  /** Connects to the login server, as soon as the client can handle its messages. */
  loginRequest(): void {
    this.serverState = ServerState.Login;
    if (this.canLogIn) this.connectToLoginServer();
  }

  /** Call this when all services have started. Continues a login that has waited for them. */
  allowLogin(): void {
    this.canLogIn = true;
    if (this.serverState === ServerState.Login) this.connectToLoginServer();
  }

  private connectToLoginServer(): void {
    const { sslhost, server_ip, sport } = this.paramInfo;
    CSSocket.ins().connect(sslhost || server_ip, sport);
  }
}
