import { type JsonObject, numberOf, objectsOf } from '../../../../core/parseJson';

/** A game of the knockout. An odd result is a win of the higher side, an even one of the lower; 0 isn't played yet. */
export interface Game {
  higher_id: number;
  lower_id: number;
  higher_guild: string;
  lower_guild: string;
  result: number;
}

/** How far the knockout is. */
const MatchPhase = { first: 1, second: 2, third: 3, thirdDone: 4, finalDone: 5 } as const;
/** How the own server came out of the qualification. */
export const Qualified = { unknown: 0, out: 1, in: 2 } as const;

/** The bracket as the own server sees it. */
export interface Bracket {
  /** By stage and number: "1_1" to "3_2", "4_1" for the final and "4_2" for the third place. */
  games: Record<string, Game>;
  phase: number;
  /** It begins with sixteen servers. */
  has16: boolean;
  state: number;
  /** The own server's place once it is out; 0 while it plays. */
  rank: number;
}

export const isHigherWinner = ({ result }: Game): boolean => result % 2 === 1;
const hasSide = ({ higher_id, lower_id }: Game, server: number): boolean =>
  higher_id === server || lower_id === server;
const isWinner = (game: Game, server: number): boolean =>
  isHigherWinner(game) ? game.higher_id === server : game.lower_id === server;

const readGame = (game: JsonObject): Game => ({
  ...{
    higher_id: numberOf(game.higher_id),
    lower_id: numberOf(game.lower_id),
    result: numberOf(game.result),
  },
  ...{ higher_guild: `${game.higher_guild ?? ''}`, lower_guild: `${game.lower_guild ?? ''}` },
});

/** Stages by the number of their games: their key, the phase of a played game, and the place of who loses. */
const stageOf = (games: number) => {
  if (games > 2) return { key: 1, played: MatchPhase.second, lost: 16 };
  if (games === 2) return { key: 2, played: MatchPhase.third, lost: 8 };
  return { key: 3, played: MatchPhase.thirdDone, lost: 0 };
};

/** Reads the halves of the bracket, the final and the game for the third place. */
export function readBracket(record: JsonObject, server: number): Bracket {
  const bracket: Bracket = {
    ...{ games: {}, phase: MatchPhase.first, has16: false, state: Qualified.unknown, rank: 0 },
  };
  if (!record.east) return bracket;
  const counts: Record<number, number> = {};
  for (const half of [record.east, record.west])
    for (const stage of Array.isArray(half) ? half : []) {
      const games = objectsOf(stage).map(readGame);
      const { key, played, lost } = stageOf(games.length);
      if (key === 1) bracket.has16 = true;
      for (const game of games) {
        counts[key] = (counts[key] ?? 0) + 1;
        bracket.games[`${key}_${counts[key]}`] = game;
        if (game.result > 0) bracket.phase = played;
        else if (key === 2) bracket.phase = MatchPhase.second;
        if (key === 3 || !hasSide(game, server)) continue;
        bracket.state = Qualified.in;
        if (game.result > 0 && !isWinner(game, server)) bracket.rank = lost;
      }
    }
  for (const [name, key, best] of [
    ['first', '4_1', 1],
    ['third', '4_2', 3],
  ] as const) {
    const [record_] = objectsOf([record[name]]);
    if (!record_) continue;
    const game = readGame(record_);
    bracket.games[key] = game;
    if (game.result === 0) continue;
    if (best === 1) bracket.phase = MatchPhase.finalDone;
    if (hasSide(game, server)) bracket.rank = isWinner(game, server) ? best : best + 1;
  }
  return bracket;
}
