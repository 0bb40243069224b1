import { BaseClass } from '../../core/BaseClass';

/** A server in the player's group of servers. */
export interface ServerGroupvo {
  serverid: number;
  campid: number;
  groupid: number;
  /** Number of the colour in which the names of this server's players are shown; 0 for the player's own server. */
  colorindex: number;
}

/** The group of servers whose players meet on common maps. */
export class ServerGroups extends BaseClass {
  /** The servers by id. */
  serverGroupData: ReadonlyMap<number, ServerGroupvo> = new Map();
  serverIdArr: readonly number[] = [];
  /** Number of the camp to which the player's own server belongs. */
  serverCampId = 1;
  /** Names of all servers in the group. */
  serStr = '本服';
  /** Id of the player's own server, if it belongs to the group; otherwise 0. */
  crossServerId = 0;
  /** Id of the player's own server; 0 until it is known. */
  private own = 0;

  /** Whether the player's server belongs to a group. */
  get hasKuaFu(): boolean {
    return this.serverIdArr.length > 0;
  }

  /** Sets the servers of the group. */
  take(servers: readonly Omit<ServerGroupvo, 'colorindex'>[]): void {
    this.serverGroupData = new Map(servers.map((server) => [server.serverid, { ...server, colorindex: 0 }]));
    this.serverIdArr = servers.map(({ serverid }) => serverid);
    this.upSerStr();
    this.setColours();
  }

  setOwn(server: number): void {
    this.own = server;
    this.setColours();
  }

  getSerInfo(server: number): ServerGroupvo | null {
    return this.serverGroupData.get(server) ?? null;
  }

  getSerInfoByCamp(camp: number): ServerGroupvo | null {
    return [...this.serverGroupData.values()].find(({ campid }) => campid === camp) ?? null;
  }

  private upSerStr(): void {
    const ids = [...this.serverIdArr].sort((a, b) => a - b);
    if (this.hasKuaFu) this.serStr = ids.map((id) => `S${id}服`).join(',');
  }

  /** Gives each server its colour, and finds the player's own one in the group. */
  private setColours(): void {
    const own = this.serverGroupData.get(this.own);
    this.crossServerId = own?.serverid ?? 0;
    if (own) this.serverCampId = own.campid;
    let lastColour = 0;
    for (const server of this.serverGroupData.values()) {
      if (server === own) {
        server.colorindex = 0;
        continue;
      }
      lastColour++;
      server.colorindex = lastColour;
    }
  }
}
