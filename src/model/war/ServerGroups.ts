import { BaseClass } from '../../core/BaseClass';

/** A server that plays together with the own one; the others are told apart by colours. */
export interface ServerGroupvo {
  serverid: number;
  campid: number;
  groupid: number;
  colorindex: number;
}

/** The servers that meet on common maps. */
export class ServerGroups extends BaseClass {
  serverGroupData: ReadonlyMap<number, ServerGroupvo> = new Map();
  serverIdArr: readonly number[] = [];
  serverCampId = 1;
  serStr = '本服';
  /** The own server once it is known among them; 0 before. */
  crossServerId = 0;
  private own = 0;

  /** The own server plays together with others. */
  get hasKuaFu(): boolean {
    return this.serverIdArr.length > 0;
  }

  take(servers: readonly Omit<ServerGroupvo, 'colorindex'>[]): void {
    this.serverGroupData = new Map(servers.map((one) => [one.serverid, { ...one, colorindex: 0 }]));
    this.serverIdArr = servers.map(({ serverid }) => serverid);
    this.upSerStr();
    this.tellApart();
  }

  /** Which of them is the own one. */
  setOwn(server: number): void {
    this.own = server;
    this.tellApart();
  }

  getSerInfo(server: number): ServerGroupvo | null {
    return this.serverGroupData.get(server) ?? null;
  }

  getSerInfoByCamp(camp: number): ServerGroupvo | null {
    return [...this.serverGroupData.values()].find(({ campid }) => campid === camp) ?? null;
  }

  private upSerStr(): void {
    const ids = [...this.serverIdArr].sort((one, other) => one - other);
    if (this.hasKuaFu) this.serStr = ids.map((id) => `S${id}服`).join(',');
  }

  private tellApart(): void {
    const own = this.serverGroupData.get(this.own);
    this.crossServerId = own?.serverid ?? 0;
    if (own) this.serverCampId = own.campid;
    let colour = 0;
    for (const one of this.serverGroupData.values()) one.colorindex = one === own ? 0 : ++colour;
  }
}
