import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { type JsonObject, numberOf, objectsOf } from '../../../core/parseJson';

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** What the places of a ranking bring; those of type 1 belong to sponsors. */
    NewRank: Table<{ type: number; nun: number }>;
  }
}

/** A place of a ranking. */
export class RankItemInfo {
  /** Who has it; 0 for nobody. */
  id = 0;
  rank = 0;
  /** What is ranked. */
  num = 0;
  playername = '';
  guild = '';
  /** The turn, on the list of levels. */
  flv = 0;
  /** What the place adds, in percent. */
  job = 0;
}

/** A ranking, with the own place and value in it. */
export interface RankInfo {
  type: number;
  list: RankItemInfo[];
  rank: number;
  num: number;
}

export const SPONSORS = 7;

/** The rankings as the server last told them. */
export class RankModel extends BaseClass {
  readonly rankObj = new Map<number, RankInfo>();
  sponsorData: readonly { nun: number }[] = [];

  setRankListInfo(reply: JsonObject | null): void {
    this.rankObj.delete(SPONSORS);
    const list = objectsOf(reply?.list).map(toPlace);
    const own = list.find(({ id }) => id === GConst.MYID);
    const type = numberOf(reply?.type);
    this.rankObj.set(type, { type, list, rank: own?.rank ?? 0, num: own?.num ?? 0 });
  }

  initRankConfig(): void {
    this.sponsorData = Object.values(ConfigData.ins().NewRank).filter(({ type }) => type === 1);
  }
}

function toPlace(row: JsonObject): RankItemInfo {
  const place = new RankItemInfo();
  for (const key of ['id', 'rank', 'num', 'flv'] as const) place[key] = numberOf(row[key]);
  place.playername = `${row.playername ?? ''}`;
  place.guild = `${row.guild ?? ''}`;
  return place;
}
