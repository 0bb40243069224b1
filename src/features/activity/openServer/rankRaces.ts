import { ConfigData, type Table } from '../../../core/ConfigData';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { allBy } from '../../../core/lookups';
import { Observer } from '../../../core/Observer';
import { type JsonObject, numberOf, objectsOf } from '../../../core/parseJson';
import type { Reward } from '../../../model/item/SItem';
import { getCheckLv } from './LevelRaces';

/** What those at some place of a ranking get: the first three each, and then the seven behind them. */
export interface RankPrizeRow {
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

export interface Ranked {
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

/** The ranking that the player looks at. */
export const rankRace = {
  race: RACES[6],
  players: [] as readonly Ranked[],
  /** Its answer is on the way; others ask for rankings too. */
  isAwaited: false,

  /** Turns to the ranking of a tab; returns its number. */
  turn(tab: number): number {
    rankRace.race = RACES[tab];
    rankRace.players = [];
    rankRace.isAwaited = true;
    return rankRace.race.ranking;
  },

  take(reply: JsonObject | null): void {
    if (!reply || !rankRace.isAwaited) return;
    rankRace.isAwaited = false;
    rankRace.players = objectsOf(reply.list).map(readRanked);
    Observer.ins().notify(KaiFuEvent.UPDATE_RANK_PANEL_INFO);
  },

  get prizes(): readonly RankPrizeRow[] {
    return allBy(ConfigData.ins.KaiFuCompetitionRank, { type: rankRace.race.ranking });
  },

  ownValue: () => getCheckLv(rankRace.race.measure),

  playerAt: (rank: number): Ranked | undefined => rankRace.players.find((one) => one.rank === rank),
};
