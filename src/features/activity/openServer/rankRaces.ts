import { ConfigData, type Table } from '../../../core/ConfigData';
import { allBy } from '../../../core/lookups';
import { type JsonObject, numberOf } from '../../../core/parseJson';
import type { Reward } from '../../../model/item/SItem';
import { getCheckLv } from './LevelRaces';

/** The reward for a place of a ranking. The first three places have a row each, and all later ones share the fourth. */
interface RankPrizeRow {
  /** Id of the ranking. */
  type: number;
  /** The rules of the race. */
  instructions: string;
  /** What the race compares, a colon, and "%u" for the player's number. */
  awardText: string;
  /** The lowest number with which a player is listed. */
  num: number;
  reward: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    KaiFuCompetitionRank: Table<RankPrizeRow>;
  }
}

interface RankRace {
  /** Id of the ranking. */
  ranking: number;
  /** What the race compares, as a type for `getCheckLv`. */
  measure: number;
  /** The unit of the number, such as 级 for a level; '' for none. */
  unit: string;
}

/** The ranking races, by the type of their tab. */
const RACES: Record<number, RankRace> = {
  6: { ranking: 1, measure: 1, unit: '级' },
  7: { ranking: 15, measure: 6, unit: '星' },
  8: { ranking: 16, measure: 7, unit: '星' },
  9: { ranking: 17, measure: 8, unit: '级' },
  10: { ranking: 18, measure: 9, unit: '级' },
  11: { ranking: 19, measure: 10, unit: '' },
  23: { ranking: 20, measure: 11, unit: '级' },
};

/** Whether the activities of this type are ranking races. */
export const isRankRace = (tab: number) => tab in RACES;

interface RankedPlayer {
  id: number;
  rank: number;
  name: string;
  /** The player's number in the race, as a text for the screen. */
  num: string;
}

/** A number in a ranking that has more digits begins with two that only the server needs. They aren't shown. */
const MAX_PLAIN_DIGITS = 3;

/** Reads a player's number in a ranking, without the server's own digits. */
function readNumber(num: unknown): string {
  const digits = `${numberOf(num)}`;
  return digits.length > MAX_PLAIN_DIGITS ? digits.slice(2) : digits;
}

function readPlayer({ id, rank, playername, num }: JsonObject): RankedPlayer {
  return { id: numberOf(id), rank: numberOf(rank), name: `${playername ?? ''}`, num: readNumber(num) };
}

/** The ranking races: the players with the highest numbers get a reward at the end. One ranking is shown at a time. */
export class RankRaces {
  /** The race whose ranking is shown. */
  race = RACES[6];
  private players: readonly RankedPlayer[] = [];

  /** Shows the ranking of another tab. It is empty until the server has sent it. */
  select(tab: number): RankRace {
    this.race = RACES[tab];
    this.players = [];
    return this.race;
  }

  /** Stores the players of a ranking. Returns false if another ranking is shown by now. */
  setPlayers(race: RankRace, places: readonly JsonObject[]): boolean {
    if (race !== this.race) return false;
    this.players = places.map(readPlayer);
    return true;
  }

  /** The rewards of the shown race, beginning with the first place. */
  get prizes(): readonly RankPrizeRow[] {
    return allBy(ConfigData.ins().KaiFuCompetitionRank, { type: this.race.ranking });
  }

  /** The player's own number in the shown race. */
  get ownValue(): number {
    return getCheckLv(this.race.measure);
  }

  playerAt(place: number): RankedPlayer | undefined {
    return this.players.find(({ rank }) => rank === place);
  }

  /** The place of a player; `undefined` if he isn't in the ranking. */
  placeOf(player: number): number | undefined {
    return this.players.find(({ id }) => id === player)?.rank;
  }
}
