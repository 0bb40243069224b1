import { ConfigData, type Table } from '../../../core/ConfigData';
import { allBy } from '../../../core/lookups';
import { type JsonObject, numberOf } from '../../../core/parseJson';
import type { Reward } from '../../../model/item/SItem';
import { getCheckLv } from './LevelRaces';

/** What those at some place of a ranking get: the first three each, and then the seven behind them. */
interface RankPrizeRow {
  /** The ranking. */
  type: number;
  instructions: string;
  /** What the ranking is by, a colon, and "%u" for the number. */
  awardText: string;
  /** Who has less isn't listed. */
  num: number;
  reward: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    KaiFuCompetitionRank: Table<RankPrizeRow>;
  }
}

interface RankRace {
  ranking: number;
  /** What `getCheckLv` measures for it. */
  measure: number;
  unit: string;
}

/** Rankings by the type of their tab. */
const RACES: Record<number, RankRace> = {
  6: { ranking: 1, measure: 1, unit: '级' },
  7: { ranking: 15, measure: 6, unit: '星' },
  8: { ranking: 16, measure: 7, unit: '星' },
  9: { ranking: 17, measure: 8, unit: '级' },
  10: { ranking: 18, measure: 9, unit: '级' },
  11: { ranking: 19, measure: 10, unit: '' },
  23: { ranking: 20, measure: 11, unit: '级' },
};

export const isRanking = (tab: number) => tab in RACES;

interface Ranked {
  id: number;
  rank: number;
  name: string;
  num: string;
}

/** Before long numbers the server puts two digits of its own. */
const LONGEST_PLAIN = 3;
const plain = (num: unknown) => {
  const digits = `${numberOf(num)}`;
  return digits.length > LONGEST_PLAIN ? digits.slice(2) : digits;
};

const readRanked = ({ id, rank, playername, num }: JsonObject): Ranked => ({
  ...{ id: numberOf(id), rank: numberOf(rank), name: `${playername ?? ''}`, num: plain(num) },
});

/** The ranking at which the player looks. */
export class RankRaces {
  race = RACES[6];
  private players: readonly Ranked[] = [];

  /** Turns to the ranking of a tab. */
  turn(tab: number): RankRace {
    this.race = RACES[tab];
    this.players = [];
    return this.race;
  }

  /** Who is in a ranking; false when the player has turned to another meanwhile. */
  take(race: RankRace, places: readonly JsonObject[]): boolean {
    if (race !== this.race) return false;
    this.players = places.map(readRanked);
    return true;
  }

  get prizes(): readonly RankPrizeRow[] {
    return allBy(ConfigData.ins().KaiFuCompetitionRank, { type: this.race.ranking });
  }

  get ownValue(): number {
    return getCheckLv(this.race.measure);
  }

  playerAt(place: number): Ranked | undefined {
    return this.players.find(({ rank }) => rank === place);
  }

  placeOf(player: number): number | undefined {
    return this.players.find(({ id }) => id === player)?.rank;
  }
}
