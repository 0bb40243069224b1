import { SceneService } from '../../../../world/SceneService';

/** A server that plays together with the own one; the others are told apart by colours. */
export interface ServerGroupvo {
  serverid: number;
  campid: number;
  groupid: number;
  colorindex: number;
}

/** The servers that meet on common maps. */
export class ServerGroups {
  serverGroupData: ReadonlyMap<number, ServerGroupvo> = new Map();
  serverIdArr: readonly number[] = [];
  serverCampId = 1;
  serStr = '本服';
  hasKuaFu = false;
  private own = 0;

  take(servers: readonly Omit<ServerGroupvo, 'colorindex'>[]): void {
    this.serverGroupData = new Map(servers.map((one) => [one.serverid, { ...one, colorindex: 0 }]));
    this.serverIdArr = servers.map(({ serverid }) => serverid);
    this.own = 0;
    this.upSerStr();
  }

  upSerStr(): void {
    const ids = [...this.serverGroupData.keys()].sort((one, other) => one - other);
    this.hasKuaFu = ids.length > 0;
    if (this.hasKuaFu) this.serStr = ids.map((id) => `S${id}服`).join(',');
  }

  /** The own server once it is known among them; the others get their colours with that. */
  get crossServerId(): number {
    if (this.own > 0 || this.serverIdArr.length === 0) return this.own;
    const { serverId } = SceneService.ins().mySceneInfo;
    let colour = 0;
    for (const one of this.serverGroupData.values()) {
      if (one.serverid === serverId) {
        this.own = serverId;
        this.serverCampId = one.campid;
      } else {
        one.colorindex = ++colour;
      }
    }
    return this.own;
  }

  getSerInfo(server: number): ServerGroupvo | null {
    return this.serverGroupData.get(server) ?? null;
  }

  getSerInfoByCamp(camp: number): ServerGroupvo | null {
    return [...this.serverGroupData.values()].find(({ campid }) => campid === camp) ?? null;
  }
}
