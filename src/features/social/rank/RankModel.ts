import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { type JsonObject, numberOf, objectsOf } from '../../../core/parseJson';

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /**
     * The bonus for each place in a ranking, in percent (`nun`). Rows with type 1 are for sponsors, the players who
     * pay the most.
     */
    NewRank: Table<{ type: number; nun: number }>;
  }
}

/** One place in a ranking, with its player. */
export class RankItemInfo {
  /** Id of the player; 0 if nobody has this place. */
  id = 0;
  /** The place, counted from 1. */
  rank = 0;
  /** The value by which the players are ranked, for example the level. */
  num = 0;
  playername = '';
  /** Name of the player's guild; '' for none. */
  guild = '';
  /** Reincarnation level. Only the ranking of levels has it. */
  flv = 0;
  /** Bonus for this place in percent. Only the ranking of sponsors has it, and no window shows it. */
  job = 0;
}

/** A ranking, as the server last sent it. */
export interface RankInfo {
  type: number;
  list: RankItemInfo[];
  /** The own player's place; 0 if he isn't in the list. */
  rank: number;
  /** The own player's value; 0 if he isn't in the list. */
  num: number;
}

/** Type of the ranking of sponsors: the players who have paid the most. */
export const SPONSORS = 7;

/** Stores the rankings that the server has sent. */
export class RankModel extends BaseClass {
  /** The rankings by their type. */
  readonly rankObj = new Map<number, RankInfo>();
  /** The bonuses for the best sponsors (the players who pay the most), first place first. */
  sponsorData: readonly { nun: number }[] = [];

  /** Stores a ranking. Always deletes the ranking of sponsors, so that it is asked for again each time. */
  setRankListInfo(reply: JsonObject | null): void {
    this.rankObj.delete(SPONSORS);
    const list = objectsOf(reply?.list).map(toPlace);
    const own = list.find(({ id }) => id === GConst.MYID);
    const type = numberOf(reply?.type);
    this.rankObj.set(type, { type, list, rank: own?.rank ?? 0, num: own?.num ?? 0 });
  }

  /** Reads the bonuses for the best sponsors from the table. */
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
