import { BaseClass } from '../../core/BaseClass';
import { GConst } from '../../core/GConst';
import type { LoginParamsInfo } from '../../core/records/LoginParamsInfo';
import type { ServerParamsInfo } from '../../core/records/ServerParamsInfo';
import { Host, Storage } from '../../engine';
import { CSSocket } from '../../net/CSSocket';
import { settings } from '../../net/settings';

/** A server to play on: its name, and host, port and server id joined by commas. */
export type ServerEntry = readonly [name: string, address: string];

/** An address without a host means the page's own. */
const withHost = ([name, address]: ServerEntry): ServerEntry => [
  name,
  address.startsWith(',') ? `${Host.pageHost}${address}` : address,
];

type LoginParams = Partial<Record<keyof LoginParamsInfo, unknown>>;

/** Where the connection is on its way. */
export enum ServerState {
  None = 0,
  Login = 1,
  Game = 2,
}

/** What the login text holds, in this order; and what single platforms add. */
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
const PLATFORM_KEYS: Record<string, readonly (keyof LoginParamsInfo)[]> = {
  ruvoh5: ['backurl', 'dwservId', 'loaditems', 'tocken'],
  kelvoh5: ['vip'],
  pelvuh5: ['ext'],
};

/** The last login, remembered under these keys. The password is no part of it. */
const REMEMBERED = {
  account: 'account',
  plat: 'platform',
  fcm: 'fm',
  ip: 'server_ip',
  port: 'sport',
  sid: 'svrId',
} as const;

/** The servers on offer, and the login that is under way. */
export class LoginModel extends BaseClass {
  static lgPsw = settings.lgPsw;

  serverState = ServerState.None;
  loginInfo = '';
  currSeverName: string | undefined;
  readonly paramInfo: LoginParamsInfo = GConst.loginParams;
  readonly serverInfo: ServerParamsInfo = GConst.MY_LOGIN_INFO;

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

  setParamInfo(params: LoginParams): void {
    this.paramInfo.parse(params);
    for (const [key, field] of Object.entries(REMEMBERED)) {
      const value = params[field];
      if (value !== undefined && value !== null) Storage.set(key, `${value}`);
    }
  }

  /** Writes the login text and sets out for the login server. */
  loginHandler(): void {
    const { paramInfo } = this;
    const keys = [...LOGIN_KEYS, ...(PLATFORM_KEYS[paramInfo.platform] ?? [])];
    this.loginInfo = JSON.stringify(Object.fromEntries(keys.map((key) => [key, paramInfo[key]])));
    this.loginRequest();
  }

  /** The connection that was asked for leads on no more: the next click starts anew. */
  callOff(): void {
    this.serverState = ServerState.None;
  }

  /** The login server has named the game server. */
  enterServer(): void {
    const { ip, port } = this.serverInfo;
    this.serverState = ServerState.Game;
    CSSocket.ins().close();
    CSSocket.ins().connect(ip, port);
  }

  loginRequest(): void {
    const { sslhost, server_ip, sport } = this.paramInfo;
    this.serverState = ServerState.Login;
    CSSocket.ins().connect(sslhost || server_ip, sport);
  }
}
