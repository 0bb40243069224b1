import { type JsonObject, numberOf, objectsOf } from '../../../../core/parseJson';

/** A game of the knockout between the guilds of two servers. */
export interface Game {
  higher_id: number;
  lower_id: number;
  higher_guild: string;
  lower_guild: string;
  /** 0 before the game; an odd number if the higher side has won, and an even one if the lower side has. */
  result: number;
}

/** How far the knockout has come. Its stages have eight, four and two games; then come the last two games. */
const MatchPhase = { first: 1, second: 2, third: 3, thirdDone: 4, finalDone: 5 } as const;
/** Whether the player's server has qualified for the knockout. */
export const Qualified = { unknown: 0, out: 1, in: 2 } as const;

/** The knockout, with the progress of the player's server. */
export interface Bracket {
  /** The games by stage and number: "1_1" to "3_2", "4_1" for the final, and "4_2" for the third place. */
  games: Record<string, Game>;
  /** How far the knockout has come, as in `MatchPhase`. */
  phase: number;
  /** Whether there is a first stage, with sixteen servers. */
  has16: boolean;
  /** Whether the player's server has qualified, as in `Qualified`. */
  state: number;
  /** The place of the player's server; 0 while it is still playing. */
  rank: number;
}

export const isHigherWinner = ({ result }: Game): boolean => result % 2 === 1;

/** Reads the whole knockout. `server` is the player's server. */
export function readBracket(record: JsonObject, server: number): Bracket {
  const bracket: Bracket = {
    games: {},
    phase: MatchPhase.first,
    has16: false,
    state: Qualified.unknown,
    rank: 0,
  };
  if (!record.east) return bracket;
  for (const half of [record.east, record.west]) {
    const stages = Array.isArray(half) ? half : [];
    for (const stage of stages) addStage(bracket, objectsOf(stage).map(readGame), server);
  }
  addLastGame(bracket, record.first, { key: '4_1', winnerRank: 1, server });
  addLastGame(bracket, record.third, { key: '4_2', winnerRank: 3, server });
  return bracket;
}

function readGame(game: JsonObject): Game {
  return {
    higher_id: numberOf(game.higher_id),
    lower_id: numberOf(game.lower_id),
    higher_guild: `${game.higher_guild ?? ''}`,
    lower_guild: `${game.lower_guild ?? ''}`,
    result: numberOf(game.result),
  };
}

/** Adds the games of one stage. Each half of the knockout has its own part of the stage. */
function addStage(bracket: Bracket, games: readonly Game[], server: number): void {
  const { stage, playedPhase, loserRank } = stageWith(games.length);
  if (stage === 1) bracket.has16 = true;
  for (const game of games) {
    bracket.games[`${stage}_${countGames(bracket, stage) + 1}`] = game;
    const isPlayed = game.result > 0;
    if (isPlayed) bracket.phase = playedPhase;
    else if (stage === 2) bracket.phase = MatchPhase.second;
    // The losers of the third stage go on to play for the third place.
    if (stage === 3 || !takesPart(game, server)) continue;
    bracket.state = Qualified.in;
    if (isPlayed && !hasWon(game, server)) bracket.rank = loserRank;
  }
}

/**
 * Describes the stage that has `gameCount` games in each half of the knockout: its number, the phase of the knockout
 * after its games, and the place of the servers that lose in it.
 */
function stageWith(gameCount: number): { stage: number; playedPhase: number; loserRank: number } {
  if (gameCount > 2) return { stage: 1, playedPhase: MatchPhase.second, loserRank: 16 };
  if (gameCount === 2) return { stage: 2, playedPhase: MatchPhase.third, loserRank: 8 };
  return { stage: 3, playedPhase: MatchPhase.thirdDone, loserRank: 0 };
}

const countGames = ({ games }: Bracket, stage: number): number =>
  Object.keys(games).filter((key) => key.startsWith(`${stage}_`)).length;

/** Adds the final or the game for the third place. Its loser gets the place after the winner's. */
function addLastGame(
  bracket: Bracket,
  record: unknown,
  { key, winnerRank, server }: { key: string; winnerRank: number; server: number },
): void {
  const [fields] = objectsOf([record]);
  if (!fields) return;
  const game = readGame(fields);
  bracket.games[key] = game;
  if (game.result === 0) return;
  if (winnerRank === 1) bracket.phase = MatchPhase.finalDone;
  if (takesPart(game, server)) bracket.rank = hasWon(game, server) ? winnerRank : winnerRank + 1;
}

const takesPart = ({ higher_id, lower_id }: Game, server: number): boolean =>
  higher_id === server || lower_id === server;

const hasWon = (game: Game, server: number): boolean =>
  isHigherWinner(game) ? game.higher_id === server : game.lower_id === server;
